/*
 * Turns a reward into what is seen: an avatar frame, a skin, or an icon with a quantity. Init
 * stores the data, hides every part and then shows those that the type needs, so one view can be
 * filled again and again. ShowQuantity reads the stored data, which must therefore be set before
 * it.
 */
#include "app/rewards/reward_ui_base.h"

#include "app/widgets/skin_ui.h"
#include "data/catalogue/item_config.h"
#include "data/catalogue/own_currency.h"
#include "engine/core/templates.h"

namespace talmo {

DESCRIBE(RewardUIBase)

void RewardUIBase::Init(const RewardData& reward, const std::string& prefix, bool coloured) {
    data = reward;
    if (reward.rewardType.empty() || reward.rewardType == "None") return Log::Error("Reward null!");
    const RewardItemType type = reward.GetRewardItemType();
    // Own currencies may have no RewardItemType; they pass here and take the default branch below.
    // A type unknown to both leaves the view as it was.
    const bool isOwn = OwnCurrency::Find(reward.rewardType);
    if (type == RewardItemType::None && !isOwn) return;

    if (frameUi) frameUi->Owner().SetActive(type == RewardItemType::AvatarFrame);
    if (icon) icon->Owner().SetActive(false);
    if (txtQuantity) txtQuantity->Owner().SetActive(false);
    if (skin_) skin_->Owner().SetActive(false);

    const Color white, green(163 / 255.f, 1, 122 / 255.f, 1);
    switch (type) {
        case RewardItemType::Skin: return ShowSkin(reward.form);
        case RewardItemType::AvatarFrame:
            if (frameUi) frameUi->SetFrameImage(reward.form, -1, -1);
            return;
        case RewardItemType::CardPack:
            // An empty colour leaves the text with the one it already has.
            ShowQuantity(type, prefix, coloured ? std::optional(white) : std::nullopt);
            return ShowIcon(ItemConfig::GetCardPackSprite(reward.form));
        default:
            ShowQuantity(type, type == RewardItemType::Coin ? "" : prefix,
                         !coloured ? std::nullopt : std::optional(ItemConfig::IsTimeItem(type) ? green : white));
            ShowIcon(reward.GetIcon());
    }
}

Words RewardUIBase::GetQuantityString(RewardItemType type, int quantity, const std::string& prefix) const {
    return ItemConfig::GetRewardItemQuantityString(type, quantity, prefix, "");
}

void RewardUIBase::ShowIcon(const std::string& sprite) {
    if (!icon) return;
    icon->Owner().SetActive(true);
    icon->color.a = 1;
    icon->sprite = Sprite::Exists(sprite) ? Sprite::Get(sprite) : Sprite();
}

void RewardUIBase::ShowSkin(int form) {
    if (!icon) return;
    ShowIcon("");
    // The skin hangs under the icon, which must stay active but unseen. ShowIcon sets alpha to 1,
    // so this has to follow it.
    icon->color.a = 0;
    // Made at the first skin, then kept and only hidden or shown.
    if (!skin_) skin_ = Templates::Create<SkinUI>("app/skin", &icon->Owner());
    skin_->Owner().SetActive(true);
    skin_->Show(form);
}

void RewardUIBase::ShowQuantity(RewardItemType type, const std::string& prefix, std::optional<Color> color) {
    if (!txtQuantity) return;
    txtQuantity->Owner().SetActive(true);
    txtQuantity->text = GetQuantityString(type, data.quantity, prefix);
    if (color) txtQuantity->color = *color;
}

}  // namespace talmo
