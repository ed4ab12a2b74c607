#pragma once
// A player's name, and the style that he won for it. One template brings both:
//
//     - Name: {use: base/player_name}
//
//     row.name->Init(player.code, player.displayName, 16);
//     row.nameStyle->SetNameStyle(isLocalPlayer, player.nameStyleData);
#include "data/save/cosmetics.h"
#include "engine/ui/text.h"

namespace talmo {

ENUM(NameStyle, Default, Golden)

// Cut to so many characters. The local player's is always the one on this device, and follows when he changes it.
class NameDisplay : public Component {
    COMPONENT(NameDisplay, Component);
    FIELD(Ref<Text>, nameTmp);

    void Init(int code, const std::string& name, int maxLength = 99);
    void ChangeMyName();
    std::string DisplayName() const { return nameTmp->text; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Show(const std::string& name);
    int code_ = -1, maxLength_ = 99;
};

// Draws a label in a name style; the default one is the look that the label has by itself.
class PlayerNameController : public Component {
    COMPONENT(PlayerNameController, Component);
    FIELD(Ref<Text>, nameTmp);
    FIELD(NameStyle, autoActiveNameStyle) = NameStyle::Default;  // worn from the start, by samples
    FIELD(bool, localized) = false;  // words of the game, which wear no style

    void SetData(const std::string& name, const NameStyleData& style);
    void SetNameStyle(const NameStyleData& style);
    void SetNameStyle(bool isLocalPlayer, const NameStyleData& style);
    void SetPlainStyle(const std::string& textStyle);  // of a name without one, from the next SetNameStyle on

protected:
    void OnEnable() override;

private:
    void ShowGolden(bool golden);
    std::optional<ContentName<TextStyleNames>> ownStyle_;
};

}  // namespace talmo
