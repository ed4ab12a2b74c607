#pragma once
// Asks a player with a made-up name for one of his own, and pays for it once.
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text_field.h"

namespace talmo {

class LBEditNamePopup : public InGamePopupBase {
    COMPONENT(LBEditNamePopup, InGamePopupBase);
    static constexpr std::string_view File = "EditName Popup";
    FIELD(Ref<GameObject>, closeButton);
    FIELD(Ref<TextField>, inputName);
    FIELD(Ref<Text>, rwTmp);

    void BtnEditNameClick() { inputName->Focus(); }
    void BtnClaim();
    OPERATION(BtnEditNameClick);
    OPERATION(BtnClaim);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnNameSubmit(const std::string& text);
};

}  // namespace talmo
