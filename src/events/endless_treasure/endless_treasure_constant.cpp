/*
 * Holds the fixed chain of 42 boxes and answers which box stands at a given place or belongs to a
 * given product. The list is built once and then stays unchanged; lookups hand out copies, in
 * which card packs may have become coins by the state of the card collection at that moment.
 * Conditions and products are tied by position alone, so the product table, the enum and the
 * indexes that callers use must keep the same order.
 */
#include "events/endless_treasure/endless_treasure_constant.h"

#include <algorithm>
#include <array>

#include "app/localization/texts.h"
#include "events/card_collection/collection_controller.h"
#include "shop/purchase/purchaser.h"

namespace talmo {
namespace {

// Counted from the end of the list, so a box added there shifts the whole repeating stretch. With
// 42 boxes it starts at index 36, the IAP6 box, and takes in the five free ones after it.
constexpr int kTail = 6;  // boxes that come again without end
// The product at position n belongs to ETCondition n + 1: position 0 is IAP1, position 5 is IAP6.
// Reordering this table without the enum would sell one box for the price of another.
constexpr std::array<std::string_view, 6> kProducts{"roze_vadovez_izivuzid_2_99",  "roze_vadovez_izivuzid_5_99",
                                                    "roze_vadovez_izivuzid_7_99",  "roze_vadovez_izivuzid_12_99",
                                                    "roze_vadovez_izivuzid_14_99", "roze_vadovez_izivuzid_19_99"};

const std::vector<EndlessTreasureItemData>& ItemDataList() {
    using enum ETCondition;
    using enum RewardItemType;
    // The colour goes in as the reward's form, which NormalizeItemData later turns into an amount
    // of coins.
    const auto pack = [](CardPackType colour) { return RewardData(CardPack, 1, int(colour)); };
    const auto green = pack(CardPackType::CardPackGreen), blue = pack(CardPackType::CardPackBlue), red = pack(CardPackType::CardPackRed);
    struct Box {
        ETCondition condition;
        std::vector<RewardData> rewards;
    };
    // Runs at the first call only. Later calls return the same vector, so references and iterators
    // into it stay valid.
    static const std::vector<EndlessTreasureItemData> list = [&] {
        const std::vector<Box> boxes{
            {Free, {{LivesUnlimited, 15}}},
            {Free, {{Coin, 50}}},
            {Free, {green}},
            {IAP1, {{Coin, 3000}, {Magnet, 1}, {SizeUp, 1}}},
            {Free, {{SpeedUp, 1}}},
            {Free, {{Compass, 1}}},
            {Free, {{Coin, 100}, {LightningUnlimited, 15}, {Chrono, 1}}},
            {Free, {blue}},
            {Free, {{ChronoUnlimited, 15}}},
            {IAP2, {{Magnet, 3}, {SizeUp, 3}, {Compass, 3}}},
            {Free, {{Coin, 200}, {Freeze, 1}, {SpeedUp, 1}}},
            {Free, {blue}},
            {Free, {{Chrono, 1}}},
            {Free, {{SizeUp, 1}}},
            {Free, {{LightningUnlimited, 30}}},
            {IAP3, {{Coin, 6000}, {Magnet, 2}, {SizeUp, 2}}},
            {Free, {blue}},
            {Free, {{Compass, 1}, {Freeze, 1}, {SpeedUp, 1}}},
            {Free, {{Coin, 400}}},
            {Free, {{LivesUnlimited, 10}, {LightningUnlimited, 10}, {ChronoUnlimited, 10}}},
            {Free, {{Freeze, 1}}},
            {Free, {{SpeedUp, 1}}},
            {IAP4, {{Coin, 15000}, {LightningUnlimited, 60}, {ChronoUnlimited, 60}}},
            {Free, {blue}},
            {Free, {{Compass, 1}}},
            {Free, {{SpeedUp, 1}}},
            {Free, {{SizeUp, 2}, {Magnet, 2}, {Freeze, 2}}},
            {Free, {{Coin, 600}}},
            {IAP5, {{Coin, 20000}, {LivesUnlimited, 60}, red}},
            {Free, {{Compass, 2}}},
            {Free, {{SizeUp, 2}}},
            {Free, {{ChronoUnlimited, 15}}},
            {Free, {{Chrono, 1}}},
            {Free, {{LightningUnlimited, 15}}},
            {Free, {{Magnet, 1}}},
            {Free, {{Coin, 800}}},
            {IAP6, {{Coin, 25000}, {Magnet, 5}, {SizeUp, 5}, {Compass, 5}}},
            {Free, {{Lightning, 5}}},
            {Free, {{Chrono, 5}}},
            {Free, {{Coin, 1000}}},
            {Free, {{SpeedUp, 5}}},
            {Free, {{Freeze, 5}}}};
        std::vector<EndlessTreasureItemData> made;
        // The chest type follows from the number of rewards as listed: three or more give a golden
        // chest. It is settled before any card pack turns into coins, so a box that ends up with
        // fewer rewards keeps it.
        for (const Box& box : boxes)
            made.push_back({box.condition, box.rewards.size() > 2 ? ChestType::GoldenChest : ChestType::None, box.rewards});
        return made;
    }();
    return list;
}

bool AreCardsCollected() { return CollectionController::IsUnlocked() && CollectionDataFunction::GetTimeLeft() > 0; }

// Takes the box by value, so the shared list keeps its card packs and the choice is made afresh at
// each lookup.
EndlessTreasureItemData NormalizeItemData(EndlessTreasureItemData box) {
    if (AreCardsCollected()) return box;
    bool isChanged = false;
    for (RewardData& reward : box.rewards) {
        if (reward.GetRewardItemType() != RewardItemType::CardPack) continue;
        // A form of 0 gives 50 coins, a form of 2 gives 150.
        reward = {RewardItemType::Coin, 50 * (reward.form + 1)};
        isChanged = true;
    }
    if (!isChanged) return box;
    // The new coins may stand beside coins that the box held already, as in the IAP5 box, so a
    // changed box is collapsed before it is returned.
    MultipleRewardData merged("", std::move(box.rewards));
    merged.Collapse();
    box.rewards = std::move(merged.rewardDatas);
    return box;
}

}  // namespace

std::string EndlessTreasureItemData::GetIAPKey() const { return EndlessTreasureConstant::GetIAPKeyByCondition(condition); }

Words EndlessTreasureItemData::GetLocalizePrice() const {
    if (condition == ETCondition::Free) return ZeroZuzirizo_Shared::UpString("Free");
    return Purchaser::GetLocalizedPrice(GetIAPKey());
}

namespace EndlessTreasureConstant {

// Indexes count from 0, and a negative one means the first box. Past the end they wrap within the
// tail: 42 gives 36 + 6 % 6 = 36, and 47 gives 36 + 11 % 6 = 41.
int NormalizeIndex(int index) {
    const int count = int(ItemDataList().size()), tail = count - kTail;
    return index < count ? std::max(index, 0) : tail + (index - tail) % kTail;
}

EndlessTreasureItemData GetItemData(int tier) {
    // Tiers below 1 count as 1, which is index 0.
    return NormalizeItemData(ItemDataList()[std::size_t(NormalizeIndex(std::max(tier, 1) - 1))]);
}

std::optional<EndlessTreasureItemData> GetItemDataByIAPKey(std::string_view productId) {
    // Each paid condition stands in the list once, so the first match is the box that the product
    // pays for.
    const auto box = std::ranges::find(ItemDataList(), GetConditionByIAPKey(productId), &EndlessTreasureItemData::condition);
    return box == ItemDataList().end() ? std::nullopt : std::optional(NormalizeItemData(*box));
}

std::vector<std::string> IAPKeys() { return {kProducts.begin(), kProducts.end()}; }

ETCondition GetConditionByIAPKey(std::string_view productId) {
    const auto product = std::ranges::find(kProducts, productId);
    // The 1 skips Free, which has the value 0: the third product has the offset 2 and gives IAP3.
    return product == kProducts.end() ? ETCondition::Free : ETCondition(product - kProducts.begin() + 1);
}

std::string GetIAPKeyByCondition(ETCondition condition) {
    const int number = int(condition);
    // The range check keeps Free, and numbers beyond the table, from reading outside it.
    return number >= 1 && number <= std::ssize(kProducts) ? std::string(kProducts[std::size_t(number - 1)]) : "";
}

}  // namespace EndlessTreasureConstant
}  // namespace talmo
