/*
 * Picks one place's record, counting from 0, and has ItemConfig read its rewards: place 1 of
 * "1+80,11+15|1+40" is a chest with 40 coins. Negative places give nothing.
 */
#include "data/catalogue/ranked_chests.h"

#include "data/catalogue/item_config.h"
#include "foundation/text/split.h"

namespace talmo {

std::optional<MultipleRewardData> RankedChest(std::string_view config, int place, const std::vector<std::string>& chestTypes) {
    const auto records = Split(config, '|');
    if (place < 0 || place >= std::ssize(records)) return std::nullopt;
    const std::string chest = place < std::ssize(chestTypes) ? chestTypes[std::size_t(place)] : "WoodenChest";
    return MultipleRewardData(chest, ItemConfig::GetListRewardDataFromStringConfig(records[std::size_t(place)]));
}

}  // namespace talmo
