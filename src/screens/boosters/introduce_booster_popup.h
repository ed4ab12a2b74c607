#pragma once
#include "app/popups/in_game_popup_base.h"
#include "data/catalogue/item_types.h"

namespace talmo {

class Image;
class Text;

// A booster that the player sees for the first time, and how many come with it.
class IntroduceBoosterPopup : public InGamePopupBase {
    COMPONENT(IntroduceBoosterPopup, InGamePopupBase);
    static constexpr std::string_view File = "IntroduceBooster Popup";
    FIELD(Ref<Image>, boosterImage);
    FIELD(Ref<Text>, boosterName);
    FIELD(Ref<Text>, boosterDescription);
    FIELD(Ref<Text>, boosterQuantity);

    void Init(Booster_PowerUp_Type boosterType, int quantity);
    void ShowSample() override;
};

}  // namespace talmo
