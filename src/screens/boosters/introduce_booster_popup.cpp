/*
 * Fills the popup with one booster's picture, name, description and quantity; Init only writes the
 * fields, so it goes before OnShow, as in ShowSample.
 */
#include "screens/boosters/introduce_booster_popup.h"

#include "data/catalogue/item_config.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "screens/boosters/booster_service.h"

namespace talmo {

DESCRIBE(IntroduceBoosterPopup)

void IntroduceBoosterPopup::Init(Booster_PowerUp_Type boosterType, int quantity) {
    const BoosterService::BoosterInfo info = BoosterService::GetInfo(boosterType);
    // The cast needs each booster to have the same number in both enums.
    boosterImage->sprite = Sprite::Get(ItemConfig::GetRewardItemSprite(RewardItemType(boosterType)));
    boosterName->text = info.name;
    boosterDescription->text = info.description;
    boosterQuantity->text = "x" + std::to_string(quantity);
}

void IntroduceBoosterPopup::ShowSample() {
    Init(Booster_PowerUp_Type::SizeUp, 1);
    OnShow();
}

}  // namespace talmo
