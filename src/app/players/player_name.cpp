/*
 * Puts a player's name on a label, cut to a length, and switches the label between its own look
 * and the golden one. NameDisplay keeps the code given to Init and listens to ChangeNameAction
 * while it is enabled, so a label with the local player's code is rewritten from the saved user
 * data. PlayerNameController notes the label's own style before it first changes it, so that the
 * golden look can be taken off again.
 */
#include "app/players/player_name.h"

#include "app/text_styles/text_effects.h"
#include "data/save/data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/characters.h"

namespace talmo {

DESCRIBE(NameDisplay)
DESCRIBE(PlayerNameController)

void NameDisplay::Init(int code, const std::string& name, int maxLength) {
    code_ = code;
    maxLength_ = maxLength;
    Show(name);
    ChangeMyName();
}

void NameDisplay::ChangeMyName() {
    const UserData& user = DataManager::Instance().User();
    if (code_ == user.code) Show(user.displayName);
}

void NameDisplay::Show(const std::string& name) {
    nameTmp->tags = false;  // a player may call himself "<size=900>"
    // The dots come on top of the limit: with maxLength_ 16, a name of 20 characters becomes 16
    // characters and "...", 19 in all.
    nameTmp->text = CharacterCount(name) > maxLength_ ? std::string(FirstCharacters(name, maxLength_)) + "..." : name;
}

void NameDisplay::OnEnable() {
    EventManager::Instance().ChangeNameAction.Add(this, &NameDisplay::ChangeMyName);
    // A disabled label doesn't hear of a new name, so it catches up here. Before Init code_ is -1
    // and there is nothing to refresh.
    if (code_ >= 0) ChangeMyName();
}
void NameDisplay::OnDisable() {
    if (!EventManager::IsNull()) EventManager::Instance().ChangeNameAction.Remove(this, &NameDisplay::ChangeMyName);
}

// --------------------------------------------------------------------------------------------------

void PlayerNameController::SetData(const std::string& name, const NameStyleData& style) {
    SetNameStyle(style);
    nameTmp->text = name;
}

void PlayerNameController::SetNameStyle(const NameStyleData& style) {
    // A localized label keeps its look whatever the style; for others, a golden style that has
    // expired counts as the default one.
    if (!localized) ShowGolden(NameStyle(style.form) == NameStyle::Golden && !style.IsExpired());
}

void PlayerNameController::SetNameStyle(bool isLocalPlayer, const NameStyleData& style) {
    SetNameStyle(isLocalPlayer ? DataManager::Instance().Game().nameStyleOwned.UsingNameStyle() : style);
}

void PlayerNameController::SetPlainStyle(const std::string& textStyle) {
    ownStyle_.emplace();
    *ownStyle_ = textStyle;
}

void PlayerNameController::OnEnable() {
    if (autoActiveNameStyle == NameStyle::Golden) ShowGolden(true);
}

void PlayerNameController::ShowGolden(bool golden) {
    // Taken once, before the first change: on a later call the label may already be golden, and
    // that would pass for its own style.
    if (!ownStyle_) ownStyle_ = nameTmp->style;
    nameTmp->style = golden ? TMPStyle_MaterialPresetAssets::MaterialOf(TMPMaterialPresetType::Golden) : *ownStyle_;
    UIEffect& light = *nameTmp->Owner().GetOrAddComponent<UIEffect>();
    light.SetEnabled(golden);
    if (!golden) return;
    TMPStyle_UIEffect effect;
    effect.SetNewType(TMPUIEffectType::Golden);
    if (effect.Effect()) light.LoadPreset(*effect.Effect());
}

}  // namespace talmo
