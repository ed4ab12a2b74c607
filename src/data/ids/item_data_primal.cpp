/*
 * Converts between short reward texts, their parsed form and RewardData. The id stays one string
 * and is split again whenever type or form is asked for. Both list readers return an empty list
 * when the JSON cannot be read, but they treat a bad entry differently.
 */
#include "data/ids/item_data_primal.h"

#include "data/catalogue/item_config.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/text/split.h"

namespace talmo {

// Without a "|" the id stays empty, which IsValid() reports. An unreadable quantity becomes 0 and
// the item still counts as valid.
ItemDataPrimal::ItemDataPrimal(std::string_view text) {
    const auto pieces = Split(text, '|');
    if (pieces.size() < 2) return;
    id = pieces[0];
    quantity = ParseInt(pieces[1]).value_or(0);
}

std::vector<std::string> ItemDataPrimal::ItemParamsStr() const {
    const auto pieces = Split(id, '_');
    return {pieces.begin(), pieces.end()};
}

bool ItemDataPrimal::IsValid() const {
    if (id.empty()) Log::Error("Cannot deserialize ItemDataPrimal cause id is empty");
    return !id.empty();
}

talmo::RewardItemType ItemDataPrimal::RewardItemType() const {
    // A type that is no number becomes 0; the number is not checked against the enum.
    if (IsValid()) return talmo::RewardItemType(ParseInt(Split(id, '_')[0]).value_or(0));
    Log::Error("Cannot get RewardItemType! Fallback default value");
    return talmo::RewardItemType::None;
}

int ItemDataPrimal::Form() const {
    const auto pieces = Split(id, '_');
    if (IsValid() && pieces.size() >= 2) return ParseInt(pieces[1]).value_or(-1);
    Log::Error("Cannot get SubType! Fallback default value");
    return -1;
}

bool ItemDataPrimal::IsTimeItem() const { return ItemConfig::IsTimeItem(RewardItemType()); }
bool ItemDataPrimal::IsExclusiveItem() const { return ItemConfig::IsExclusiveItem(RewardItemType()); }

// Coins show the bare number, other items an "x" before it; types that show neither time nor
// quantity get an empty text.
Words ItemDataPrimal::QuantityString() const {
    const auto type = RewardItemType();
    if (!ItemConfig::IsTimeItem(type) && !ItemConfig::IsShowingQuantityItem(type)) return "";
    return ItemConfig::GetRewardItemQuantityString(type, quantity, type == talmo::RewardItemType::Coin ? "" : "x", "");
}

std::string ItemDataPrimal::ToRawData() const { return id + '|' + std::to_string(quantity); }

namespace ItemUtils {

// The "_" is written even without a form: type 3 with form -1 gives "3_".
std::string GetItemId(RewardItemType type, int form) {
    return std::to_string(int(type)) + '_' + (form < 0 ? "" : std::to_string(form));
}

ItemDataPrimal ToItemDataPrimal(const RewardData& reward) {
    const RewardItemType type = reward.GetRewardItemType();
    ItemDataPrimal item;
    // Only exclusive items keep their form; for the others it is lost, and converting back gives
    // -1.
    item.id = GetItemId(type, ItemConfig::IsExclusiveItem(type) ? reward.form : -1);
    item.quantity = reward.quantity;
    return item;
}

RewardData ToRewardData(const ItemDataPrimal& item) {
    return RewardData(item.RewardItemType(), item.quantity, item.Form());
}

std::vector<ItemDataPrimal> GetItemDataPrimalListFromJson(std::string_view json) {
    std::vector<std::string> texts;
    // Json::Read() returns an error, so true means failure.
    if (Json::Read(json, texts)) return {};
    std::vector<ItemDataPrimal> items;
    for (const std::string& text : texts) {
        ItemDataPrimal item(text);
        if (item.IsValid()) items.push_back(std::move(item));
    }
    return items;
}

// Skips only empty texts. An entry without "|" still yields a reward, of type None with quantity 0
// and form -1, where GetItemDataPrimalListFromJson() would drop it.
std::vector<RewardData> ToRewardsData(std::string_view json) {
    std::vector<std::string> texts;
    if (Json::Read(json, texts)) return {};
    std::vector<RewardData> rewards;
    for (const std::string& text : texts)
        if (!text.empty()) rewards.push_back(ToRewardData(ItemDataPrimal(text)));
    return rewards;
}

}  // namespace ItemUtils
}  // namespace talmo
