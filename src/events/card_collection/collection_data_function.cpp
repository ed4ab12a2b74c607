/*
 * Draws the cards of a pack and enters them in the player's record at once: copies, stars for
 * duplicates, and a streak for each pack colour. RandomCard raises the streak, takes from it the
 * chance of a missing card, and then fills each place either from the missing cards or from all
 * cards by level weight. The packs' settings are read from the configuration at the first draw and
 * kept. The remaining functions read reward texts and the worth of duplicates.
 */
#include "events/card_collection/collection_data_function.h"

#include <numeric>

#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "events/card_collection/configured.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"

namespace talmo::CollectionDataFunction {
namespace {

CollectionData& Record() { return DataManager::Instance().Events().collectionData; }
// A reference, so that callers can count up in the record itself. Neither number is checked.
int& Copies(int group, int index) { return Record().listCollection[std::size_t(group)].listCard[std::size_t(index)]; }

// Pointers to members tie a colour's settings to its streak, so one lookup finds both and they
// can't be mixed up.
struct Colour {
    CardPackData CollectionCardPackData::*pack;
    int CollectionData::*streak;
};

// The order is also that of the records in the configuration text. A type outside 0 to 4 is
// treated as green.
const Colour& ColourOf(int cardType) {
    static constexpr Colour kColours[] = {{&CollectionCardPackData::cardPackGreen, &CollectionData::cardGreenStreak},
                                          {&CollectionCardPackData::cardPackBlue, &CollectionData::cardBlueStreak},
                                          {&CollectionCardPackData::cardPackPurple, &CollectionData::cardPurpleStreak},
                                          {&CollectionCardPackData::cardPackRed, &CollectionData::cardRedStreak},
                                          {&CollectionCardPackData::cardPackGold, &CollectionData::cardGoldStreak}};
    return kColours[cardType >= 1 && cardType <= 4 ? cardType : 0];
}

// Null when a piece is no number that counts something.
std::optional<std::vector<int>> ReadCounts(std::string_view text, char separator) {
    std::vector<int> counts;
    for (std::string_view piece : Split(text, separator)) {
        const auto count = ParseInt(piece);
        // One bad piece refuses the whole list; 0 is allowed.
        if (!count || *count < 0) return std::nullopt;
        counts.push_back(*count);
    }
    return counts;
}

// Reads cards|weights|thresholds. In "3|50_30_20|1_10,5_40" the pack has 3 cards, and the last
// weight is repeated for the levels not named: 50, 30, 20, 20, 20. Weights beyond the fifth are
// cut off. Each threshold must be exactly two numbers.
std::optional<CardPackData> GetCardPackRatio(std::string_view text) {
    const auto parts = Split(text, '|');
    if (parts.size() != 3) return std::nullopt;
    const auto cards = ParseInt(parts[0]);
    auto weights = ReadCounts(parts[1], '_');
    if (!cards || *cards < 1 || !weights) return std::nullopt;
    weights->resize(kCardLevels, weights->back());
    CardPackData pack{*cards, *weights, {}};
    for (std::string_view threshold : Split(parts[2], ',')) {
        const auto rate = ReadCounts(threshold, '_');
        if (!rate || rate->size() != 2) return std::nullopt;
        pack.missingRates.push_back({(*rate)[0], (*rate)[1]});
    }
    return pack;
}

CardMissingData CardsOfLevel(int level, bool onlyMissing) {
    CardMissingData found;
    for (int group = 0; group < kCardGroups; ++group) {
        const std::vector<int> levels = GetListCardlevel(group);
        std::vector<int> cards;
        for (int i = 0; i < kCardsPerGroup; ++i)
            if (levels[std::size_t(i)] == level && (!onlyMissing || Copies(group, i) == 0)) cards.push_back(i);
        // Groups without a match are left out, so whoever picks a group from the result finds a
        // card in it. With no match at all the result has no groups.
        if (!cards.empty()) found.groups.emplace_back(group, std::move(cards));
    }
    return found;
}

// The first level whose running sum reaches a random share of all weights.
std::size_t PickByWeight(const std::vector<int>& weights) {
    // With weights 50, 30 and 20, a draw of 65 passes the first sum, 50, and stops at the second,
    // 80: index 1.
    const float drawn = Random::Range(0.0f, float(std::accumulate(weights.begin(), weights.end(), 0)));
    float sum = 0;
    for (std::size_t i = 0; i < weights.size(); ++i)
        if ((sum += float(weights[i])) >= drawn) return i;
    // Catches a draw that rounding has left above the final sum.
    return weights.size() - 1;
}

// The list must not be empty, as there would be no element to refer to.
template <class List> const auto& PickAny(const List& list) { return list[std::size_t(Random::Range(0, int(list.size())))]; }

// Picks the group first and then a card in it, so cards of one level aren't equally likely. Level
// 4 is found in five groups: Birthday Cake, alone in its group, comes up 1 time in 5, Drum, one of
// five, 1 time in 25.
CardRewardData PickCard(const CardMissingData& cards) {
    const auto& [group, indexes] = PickAny(cards.groups);
    return {CollectionType(group), PickAny(indexes)};
}

std::optional<CardRewardData> DrawMissing(const CardPackData& pack) {
    std::vector<CardMissingData> levels;
    std::vector<int> weights;
    for (int level = 1; level <= kCardLevels; ++level) {
        CardMissingData missing = GetCardMissing(level);
        // A level with nothing missing drops out together with its weight, and the others share
        // the whole. With 50, 30 and 20, and cards missing only in levels 2 and 3, level 2 gets 30
        // of 50. Both lists must grow together, as the index drawn from one is used in the other.
        if (missing.groups.empty()) continue;
        levels.push_back(std::move(missing));
        weights.push_back(pack.cardLevelRatio[std::size_t(level) - 1]);
    }
    if (levels.empty()) return std::nullopt;
    const CardRewardData card = PickCard(levels[PickByWeight(weights)]);
    // Counted at once, so the next draw from the same pack no longer finds this card missing.
    ++Copies(int(card.type), card.index);
    return card;
}

// The last threshold that the streak has reached. With 10 from pack 1 and 40 from pack 5, a streak
// of 4 gives 10 and one of 5 gives 40. Thresholds must ascend, since the search stops at the first
// one not reached; below the first, the default-built rate is returned.
CardPackMissingRate RateAt(const CardPackData& pack, int streak) {
    CardPackMissingRate rate;
    for (const CardPackMissingRate& next : pack.missingRates) {
        if (next.numOfPack > streak) break;
        rate = next;
    }
    return rate;
}

}  // namespace

// In milliseconds, and negative once the edition is over.
std::int64_t GetTimeLeft() { return Record().timeEnd - SystemRealTime::EpochMilliseconds(); }

CardMissingData GetCardMissing(int level) { return CardsOfLevel(level, true); }
CardMissingData GetGroupHasCardLevel(int level) { return CardsOfLevel(level, false); }
void ResetStreak(int cardType) { Record().*ColourOf(cardType).streak = 0; }

void InitCardPackData() {
    initConfig = true;
    collectionCardPackData = Configured(&GameConfig::RANDOM_CARD_RATIO_CONFIG, [](std::string_view text) -> std::optional<CollectionCardPackData> {
        const auto records = Split(text, '#');
        CollectionCardPackData packs;
        for (std::size_t i = 0; i < 5; ++i) {
            // All five records must be there and readable, or none is used; further ones are
            // ignored.
            const auto pack = i < records.size() ? GetCardPackRatio(records[i]) : std::nullopt;
            if (!pack) return std::nullopt;
            packs.*ColourOf(int(i)).pack = *pack;
        }
        return packs;
    });
}

std::vector<CardRewardData> RandomCard(int cardType) {
    if (!initConfig) InitCardPackData();
    const Colour& colour = ColourOf(cardType);
    const CardPackData& pack = collectionCardPackData.*colour.pack;
    // Counted up before the lookup, so the first pack after a reset has streak 1. The rate is
    // looked up once, so a reset during the loop doesn't change the chance for the rest of this
    // pack.
    const CardPackMissingRate rate = RateAt(pack, ++(Record().*colour.streak));
    std::vector<CardRewardData> cards;
    for (int i = 0; i < pack.numOfCards; ++i) {
        const bool isSurelyNew = Random::Range(0.0f, 100.0f) <= float(rate.rate);
        // The streak ends even when no card is missing any more; the place is then filled by
        // RandomCardNoCheck.
        if (isSurelyNew) ResetStreak(cardType);
        const auto missing = isSurelyNew ? DrawMissing(pack) : std::nullopt;
        cards.push_back(missing ? *missing : RandomCardNoCheck(pack));
    }
    // Raised once, after the last card, so listeners see the record with the entire pack in it.
    cardsDrawn.RaiseGuarded();
    return cards;
}

CardRewardData RandomCardNoCheck(const CardPackData& pack) {
    // The weights are indexed from 0 and levels start at 1.
    CardRewardData card = PickCard(GetGroupHasCardLevel(int(PickByWeight(pack.cardLevelRatio)) + 1));
    int& copies = Copies(int(card.type), card.index);
    // Must be read before the copy is counted. A card drawn twice in one pack is new the first
    // time and pays stars the second.
    card.isDuplicate = copies > 0;
    if (card.isDuplicate) Record().collectionStar += GetStarOfCard(card);
    ++copies;
    return card;
}

int GetStarOfCard(const CardRewardData& card) {
    const auto stars = Configured(&GameConfig::COLLECTION_CURRENCY_CONFIG, [](std::string_view text) {
        auto values = ReadCounts(text, ',');
        // Needs a value for each of the five levels, since the level less 1 is the index: level 3
        // takes the third.
        return values && values->size() >= kCardLevels ? values : std::nullopt;
    });
    return stars[std::size_t(LevelOf(card)) - 1];
}

std::optional<std::vector<RewardData>> GetRewardFromString(std::string_view config, char split1, char split2) {
    std::vector<RewardData> rewards;
    for (std::string_view entry : Split(config, split1)) {
        const auto parts = Split(entry, split2);
        const auto quantity = parts.size() == 2 ? ParseInt(parts[1]) : std::nullopt;
        if (!quantity || *quantity < 1) return std::nullopt;
        // A name that is a pack colour becomes a card pack of that colour; other names are left to
        // RewardData. If no type comes of it, the whole text is refused, so a list is never paid
        // in part.
        if (const auto colour = ParseEnum<CardPackType>(parts[0])) rewards.emplace_back(RewardItemType::CardPack, *quantity, int(*colour));
        else rewards.emplace_back(std::string(parts[0]), *quantity);
        if (rewards.back().GetRewardItemType() == RewardItemType::None) return std::nullopt;
    }
    return rewards;
}

bool HasCardInReward(const std::vector<RewardData>& rewards) {
    return std::ranges::count(rewards, RewardItemType::CardPack, &RewardData::GetRewardItemType) > 0;
}

}  // namespace talmo::CollectionDataFunction
