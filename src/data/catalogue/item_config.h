#pragma once
// The catalogue of rewardable things: tests, texts and pictures by type, and the reader of reward texts.
// What things look like stands in content/catalogue/.
#include <functional>
#include <map>

#include "data/catalogue/reward_data.h"
#include "engine/core/words.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class ItemConfig : public SingletonDontDestroy<ItemConfig> {
    COMPONENT(ItemConfig, SingletonDontDestroy<ItemConfig>);
    FIELD(std::vector<std::string>, listFrame);  // templates of the avatar frames, by form

    using RewardItemType = talmo::RewardItemType;
    using Booster_PowerUp_Type = talmo::Booster_PowerUp_Type;
    using RewardTitleType = talmo::RewardTitleType;
    using ChestType = talmo::ChestType;
    using CardPackType = talmo::CardPackType;

    // --- Reward texts: "type+quantity" or "type+quantity+form"; "1+80" is 80 coins.
    static std::optional<RewardData> GetRewardDataFromStringConfig(std::string_view text,
                                                                   char separator = '+');
    // Entries that are no rewards are left out.
    static std::vector<RewardData> GetListRewardDataFromStringConfig(std::string_view text,
                                                                     char separator = ',');

    // --- Kinds of items
    static bool IsBoosterInGame(RewardItemType type);
    static bool IsShowingQuantityItem(RewardItemType type);
    static bool IsCollapsable(RewardItemType type) { return IsShowingQuantityItem(type); }
    static bool IsExclusiveItem(RewardItemType type);
    static bool IsCurrencyItem(RewardItemType type) { return type == RewardItemType::Coin; }
    static bool IsTimeItem(RewardItemType type);
    static bool Is_RewardByTime_Type(RewardItemType type);
    static bool IsCardItem(RewardItemType) { return false; }
    static bool HasExpirationItem(RewardItemType) { return false; }
    static int DollarCostIndex(RewardItemType type);  // 1-based place in ITEM_DOLAR_COST; 0 for none

    // --- Texts
    static Words GetRewardItemQuantityString(RewardItemType type, int quantity,
                                                   std::string_view normalPrefix,
                                                   std::string_view timePrefix);
    static Words GetRewardItemQuantityStringCollapsed(
        RewardItemType type, int quantity, std::string_view normalPrefix, std::string_view timePrefix,
        bool coinWithoutPrefix);
    static Words GetRewardTittle(RewardTitleType title);
    static std::string GetSpriteAssetStr(RewardItemType) { return "<sprite=0>"; }
    static std::string SplitCamelCase(std::string_view text);
    static std::string GetCountryName(std::string_view code);  // "None" when there is no such country
    static std::string GetChestSkinName(std::string_view chestType);  // of the chest animation
    static CardPackType GetCardPackType(int form);

    // --- Pictures by name, as an Image takes them; empty when there is none
    static std::string GetBackgroundSpr(int number);
    static std::string GetNationFlagSprite(std::string_view code);
    static std::string GetRewardAvatarSprite(int avatarId);
    static std::string GetRewardAvatarFrameSprite(int frameId);
    static std::string GetRewardItemSprite(std::string_view typeName);
    static std::string GetRewardItemSprite(RewardItemType type) { return GetRewardItemSprite(NameOf(type)); }
    static std::string GetRewardItemSpriteNoBow(RewardItemType type);
    static std::string GetRewardItemSpriteShareIcon(RewardItemType type);
    static std::string GetRewardItemSharedSprite(RewardItemType type);
    static std::string GetRewardItemSharedSprite(RewardItemType type, int form);
    static std::string GetRefRewardItemSharedSprite(std::string_view name);
    static std::string GetCardPackSprite(int form);
    static std::string GetChestSprite(ChestType type);
    static std::string GetChestSpriteHasBow(std::string_view name);
    static std::string GetChestSpriteNoBow(std::string_view name);
    static std::string GetSkinTemplate(int form);  // of what the hole wears; empty when there is none

    // --- The catalogue object
    static std::vector<std::string> ListFrame();  // with the frames that were loaded from elsewhere
    static std::vector<int> ListSkinForm();
    static bool IsValidSkinForm(int form);
    // From the asset-delivery service; empty after a failure.
    void GetIconSprite(RewardItemType type, std::function<void(const std::string& sprite)> onComplete);
    void SetRemoteFrame(int form, std::string frameTemplate);

private:
    Task LoadIcon(RewardItemType type);

    std::map<int, std::string> remoteFrames_;
    struct Icon {
        std::string sprite;
        bool loading = false;
        std::vector<std::function<void(const std::string&)>> waiting;
    };
    std::map<RewardItemType, Icon> icons_;
};

}  // namespace talmo
