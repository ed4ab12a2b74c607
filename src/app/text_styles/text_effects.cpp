/*
 * Gives names their look: a text style looked up by type, a light that runs over a text or
 * picture, and the shared effect that holds the light's settings. TMPStyle_UIEffect finds the
 * effect of its type among the templates or in a bundle and raises onCompleteLoadAsset when the
 * search is over. UIEffect copies such settings with LoadPreset and works out the shine in each
 * update from the unscaled time since it was shown.
 */
#include "app/text_styles/text_effects.h"

#include <map>

#include "app/downloads/resource_manager.h"
#include "engine/core/assets.h"
#include "engine/core/content.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"

namespace talmo {

DESCRIBE(UIEffect)
namespace {

using Looks = std::vector<TMPStyle_MaterialPresetAssetData>;
const Looks& NameLooks() {
    static const Looks looks = Content::Read<Looks>("name_looks.yaml");
    return looks;
}
const ContentKind nameLooks("name_looks.yaml", [](const std::string&) { NameLooks(); });

const UIEffect* EffectOf(GameObject* asset) { return asset ? asset->GetComponent<UIEffect>() : nullptr; }

}  // namespace

std::string TMPStyle_MaterialPresetAssets::MaterialOf(TMPMaterialPresetType type) {
    const auto found = std::ranges::find(NameLooks(), type, &TMPStyle_MaterialPresetAssetData::type);
    // A type without an entry in the table falls back to the default preset.
    const auto preset = found == NameLooks().end() ? LocalizeMaterialPreset::Default : found->fontMaterialPreset;
    return LocalizeDataSource::fontDataSO().GetMaterialOf(preset, "en");
}

// --- The light

void UIEffect::LoadPreset(const UIEffect& preset) {
    delay = preset.delay;
    duration = preset.duration;
    interval = preset.interval;
    curve = preset.curve;
    // The new settings start a fresh run, with their delay first.
    shownAt_ = Time::UnscaledNow();
}

void UIEffect::OnEnable() { shownAt_ = Time::UnscaledNow(); }
void UIEffect::OnDisable() { Show(-1); }

void UIEffect::OnUpdate() {
    // With delay 1, duration 0.5 and interval 2, a run starts every 2.5 seconds. At 3.75 seconds,
    // 2.75 have passed, which is 0.25 into the second run, so the curve is read at 0.5. Past the
    // duration the light is off until the next run.
    const double passed = Time::UnscaledNow() - shownAt_ - delay;
    // A duration of 0 has to leave here, before it is divided by. A shine of -1 stands for no
    // light.
    if (duration <= 0 || passed < 0) return Show(-1);
    const float at = float(std::fmod(passed, duration + interval)) / duration;
    Show(at < 1 ? curve.At(at) : -1);
}

void UIEffect::Show(float shine) {
    // Where the object has both a text and an image, only the text shines.
    if (auto* text = GetComponent<Text>()) text->shine = shine;
    else if (auto* image = GetComponent<Image>()) image->shine = shine;
}

// --- Shared effects

const UIEffect* TMPStyle_UIEffect::Effect() {
    // While there is no effect, each call goes through Refresh and may raise onCompleteLoadAsset
    // again.
    if (!uiEffect_) Refresh();
    return uiEffect_;
}

void TMPStyle_UIEffect::SetNewType(TMPUIEffectType newType) {
    type_ = newType;
    Refresh();
}

void TMPStyle_UIEffect::Refresh() {
    // typeDirty_ is the type last looked up. An unchanged type isn't looked up again, even if its
    // effect was missing, but the signal is still raised.
    if (type_ != typeDirty_) {
        typeDirty_ = type_;
        if (isAddressableAsset_) {
            // Returns without raising the signal here; the callback does so, at once if the effect
            // is already shared.
            return GetUIEffectSharedAssetAddressable([this](const UIEffect* effect) {
                uiEffect_ = effect;
                onCompleteLoadAsset();
            });
        }
        const std::string name = "effects/" + UIEffectAssetName();
        uiEffect_ = Templates::Exists(name) ? EffectOf(&Templates::Get(name)) : nullptr;
        if (!uiEffect_) Log::Error("UI Effect Asset " + UIEffectAssetName() + " not exist!");
    }
    onCompleteLoadAsset();
}

void TMPStyle_UIEffect::GetUIEffectSharedAssetAddressable(std::function<void(const UIEffect*)> onLoaded) {
    static std::map<TMPUIEffectType, const UIEffect*> shared;
    // The type may change while its effect is on the way: what comes belongs to the one that was asked for.
    const TMPUIEffectType type = type_;
    if (const auto known = shared.find(type); known != shared.end()) return onLoaded(known->second);
    // This object already waits for that type, and the callback of the first request will serve
    // it.
    if (!loadingKeys_->insert(type).second) return;
    const std::string key = UIEffectAssetName();
    // Lets the callback notice that the set is gone, and leave before it touches this.
    const std::weak_ptr alive = loadingKeys_;
    const auto download = Assets::Download(key);
    download->onDone.Add([this, alive, type, key, onLoaded = std::move(onLoaded)] {
        const UIEffect* effect = EffectOf(Assets::LoadTemplate(key));
        // Kept before the check for a waiting owner, so a finished download serves later requests
        // either way. A missing effect isn't kept and can be asked for again.
        if (effect) shared.emplace(type, effect);
        else Log::Error("There is no UI effect " + key + " in the bundles");
        const auto loadingKeys = alive.lock();
        if (!loadingKeys) return;  // nobody waits any more
        loadingKeys->erase(type);
        // If the type went from Golden to Default meanwhile, the golden effect stays in the shared
        // map but isn't handed over.
        if (type == type_) onLoaded(effect);
    });
}

}  // namespace talmo
