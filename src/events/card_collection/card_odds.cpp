// What card packs bring: ./play --tool CardOdds 10000 7
#include <iomanip>
#include <map>
#include <sstream>

#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/script/developer_tool.h"
#include "events/card_collection/collection_controller.h"
#include "foundation/text/any_text.h"

namespace talmo {
namespace {

using Collection = CollectionController;

// The streaks of the five pack colours live in the same data as the cards, so a new start resets
// both.
void StartAnew() { Collection::Data() = CollectionData(); }

// Levels of all cards and how many of them were new, over packs opened by a player who starts anew whenever he has all.
std::string Report(CardPackType colour, int packs) {
    // Packs are counted in forThisOne until a collection is full and then move to forAll.
    // Collections finished after 120 and 140 packs average 130; packs of an unfinished one at the
    // end stay out of it.
    int levels[kCardLevels] = {}, cards = 0, fresh = 0, collections = 0, forThisOne = 0, forAll = 0;
    std::map<int, std::pair<int, int>> byStreak;  // cards and new ones, by packs since the last sure one
    StartAnew();
    for (int i = 0; i < packs; ++i) {
        const CollectionData& data = Collection::Data();
        // Indexed by the number of the CardPackType, so the order here has to follow that enum.
        // The streaks are copied before the pack is opened, and adding one makes a streak of 0
        // count as the first pack.
        const int streaks[] = {data.cardGreenStreak, data.cardBlueStreak, data.cardPurpleStreak, data.cardRedStreak, data.cardGoldStreak};
        auto& [all, found] = byStreak[streaks[int(colour)] + 1];
        for (const CardRewardData& card : CollectionDataFunction::RandomCard(int(colour))) {
            ++levels[CollectionDataFunction::LevelOf(card) - 1], ++cards, ++all;
            fresh += !card.isDuplicate, found += !card.isDuplicate;
        }
        ++forThisOne;
        if (Collection::CardCollected() < kCardGroups * kCardsPerGroup) continue;
        ++collections, forAll += std::exchange(forThisOne, 0);
        StartAnew();
    }
    // Without the lower limit of 1, an empty group would divide by zero.
    const auto percent = [](int part, int all) { return 100.0 * part / std::max(all, 1); };
    std::ostringstream text;
    text << std::fixed << std::setprecision(1) << NameOf(colour) << ": " << cards << " cards, " << percent(fresh, cards)
         << " % new, a full collection takes " << (collections ? double(forAll) / collections : 0.0) << " packs\n  by level:";
    for (int count : levels) text << " " << percent(count, cards) << " %";
    text << "\n  new by streak:" << std::setprecision(0);
    for (const auto& [streak, counts] : byStreak) text << " " << streak << ": " << percent(counts.second, counts.first) << " %";
    text << "\n";
    return text.str();
}

const DeveloperTool odds("CardOdds", "PACKS [SEED]", "what card packs bring", [](const std::vector<std::string>& arguments) {
    const auto packs = arguments.empty() ? std::nullopt : ParseInt(arguments[0]);
    // A missing seed becomes 1, but one that cannot be parsed is refused below.
    const auto seed = arguments.size() < 2 ? std::optional(1) : ParseInt(arguments[1]);
    if (!packs || *packs < 1 || !seed) throw std::invalid_argument("how many packs of each kind?");
    // Seeded once before the loop, so a run can be repeated; the five colours draw on from one
    // another.
    Random::Seed(std::uint64_t(*seed));
    ToolReport report;
    for (int colour = 0; colour < 5; ++colour) report.text += Report(CardPackType(colour), *packs);
    return report;
});

}  // namespace
}  // namespace talmo
