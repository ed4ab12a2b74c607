/*
 * Turns a text of comma-separated entries, each a code, a quantity and for card packs a form, into
 * rewards.
 */
#include "home/chests/coded_rewards.h"

#include <array>

#include "foundation/text/split.h"

namespace talmo {

std::optional<std::vector<RewardData>> CodedRewards::Read(std::string_view text) {
    using enum RewardItemType;
    // The position is the code: "8+15" is LightningUnlimited with quantity 15. Reordering the
    // array would change what existing lists mean.
    constexpr std::array kTypes{Coin, LivesUnlimited, Lightning, Chrono, SizeUp, Magnet,
                                Compass, Freeze, LightningUnlimited, ChronoUnlimited, CardPack};
    std::vector<RewardData> rewards;
    if (text.empty()) return rewards;
    for (std::string_view entry : Split(text, ',')) {
        const auto pieces = Split(entry, '+');
        const auto code = ParseInt(pieces[0]);
        const auto quantity = pieces.size() > 1 ? ParseInt(pieces[1]) : std::nullopt;
        if (!code || !quantity) return std::nullopt;
        // An unknown code costs only its own entry, while an unreadable number rejects the whole
        // text.
        if (*code < 0 || *code >= std::ssize(kTypes)) continue;
        const RewardItemType type = kTypes[std::size_t(*code)];
        const auto form = type != CardPack ? 0 : pieces.size() > 2 ? ParseInt(pieces[2]) : std::nullopt;
        if (!form) return std::nullopt;
        rewards.emplace_back(type, *quantity, *form);
    }
    return rewards;
}

}  // namespace talmo
