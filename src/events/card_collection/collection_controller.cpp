/*
 * Keeps the state of the current edition and pays for it: full groups, the full collection and the
 * chests bought with stars. All of it works on the one CollectionData record that DataManager
 * holds, where a card's number is 0 when missing, 1 when new and 2 or more when seen. Each payment
 * first changes the record, by a flag or by taking stars, and then calls AddReward, so a save made
 * there holds both sides. A new edition from the server replaces the whole record.
 */
#include "events/card_collection/collection_controller.h"

#include <algorithm>

#include "data/save/data_manager.h"
#include "events/card_collection/configured.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

constexpr const char* kPlace = "Collection Tab";
// Indexed by the chest's number from 0, so it needs as many entries as kChests.
constexpr std::string GameConfig::*kChestKeys[] = {&GameConfig::CARD_CHEST_PACK_1, &GameConfig::CARD_CHEST_PACK_2,
                                                   &GameConfig::CARD_CHEST_PACK_3};

// Commas part the rewards, an underscore parts a name from its quantity. A list shorter than
// atLeast is refused like an unreadable one, which lets GroupReward index the result by group.
std::vector<RewardData> Rewards(std::string GameConfig::*key, std::size_t atLeast) {
    return Configured(key, [=](std::string_view text) {
        auto rewards = CollectionDataFunction::GetRewardFromString(text, ',', '_');
        return rewards && rewards->size() >= atLeast ? rewards : std::nullopt;
    });
}

}  // namespace

void SCGetCollectionEventTime::OnData() {
    // What has no end is no edition: for such an answer nobody shall lose his cards.
    if (eventIndex == CollectionController::Data().eventIndex || timeEnd <= 0) return;
    // Only the index and the end are filled in: copies, stars, streaks and paid flags all start
    // over.
    CollectionData fresh;
    fresh.eventIndex = eventIndex;
    fresh.timeEnd = timeEnd;
    // Stored before the signals are raised, so that listeners who ask for Data() find the new
    // edition.
    DataManager::Instance().SetCollectionData(std::move(fresh));
    CollectionController::newEdition.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
}

CollectionData& CollectionController::Data() { return DataManager::Instance().Events().collectionData; }

int CollectionController::GetLevelUnlock() { return GameConfig::Now().COLLECTION_LEVEL_UNLOCK; }
bool CollectionController::IsUnlocked() { return DataManager::Instance().CurrentLevel() >= GetLevelUnlock(); }

int CollectionController::CardCollected(int group) {
    // Counts different cards, not copies: 3, 0 and 1 copies make two cards.
    return int(std::ranges::count_if(Group(group).listCard, [](int copies) { return copies > 0; }));
}

int CollectionController::CardCollected() {
    int cards = 0;
    for (int group = 0; group < kCardGroups; ++group) cards += CardCollected(group);
    return cards;
}

bool CollectionController::HasNewCard(int group) { return std::ranges::count(Group(group).listCard, 1) > 0; }

bool CollectionController::HasRewardToClaim() {
    if (CardCollected() == kCardGroups * kCardsPerGroup && !Data().getGrandReward) return true;
    for (int group = 0; group < kCardGroups; ++group)
        if (!Group(group).received && CardCollected(group) == kCardsPerGroup) return true;
    return HasReward_CanBuyStarShop();
}

bool CollectionController::HasReward_CanBuyStarShop() { return Data().collectionStar >= Chest(0).price; }

// A device's clock may be wrong: only the server's counts.
bool CollectionController::ClearStarsWhenOver() {
    // Without the server's time nothing is over. The exchange runs only after the end, and a
    // second call returns false because the stars are 0 by then.
    const bool isOver = SystemRealTime::GetServerTimeSuccess() && CollectionDataFunction::GetTimeLeft() <= 0;
    return isOver && std::exchange(Data().collectionStar, 0) > 0;
}

RewardData CollectionController::GroupReward(int group) {
    return Rewards(&GameConfig::COLLECTION_GROUP_REWARD_CONFIG, kCardGroups)[std::size_t(group)];
}

std::vector<RewardData> CollectionController::GrandReward() { return Rewards(&GameConfig::COLLECTION_GRAND_REWARD_CONFIG, 1); }

bool CollectionController::PayGroup(int group, const std::string& title) {
    // The count has to be tested first: the exchange sets the flag, and an incomplete group would
    // be marked as paid. It hands back the old flag, so a second call pays nothing.
    if (CardCollected(group) < kCardsPerGroup || std::exchange(Group(group).received, true)) return false;
    DataManager::Instance().AddReward({GroupReward(group)}, SourceSinkTypeEnum::CardFinishGroup, kPlace, "Finish Group " + title, true);
    return true;
}

bool CollectionController::PayGrandReward() {
    // Asks only for all 81 cards; whether the groups were paid doesn't matter.
    if (CardCollected() < kCardGroups * kCardsPerGroup || std::exchange(Data().getGrandReward, true)) return false;
    DataManager::Instance().AddReward(GrandReward(), SourceSinkTypeEnum::CardGrandPrice, kPlace, "Finish All Collection", true);
    return true;
}

CardChest CollectionController::Chest(int number) {
    return Configured(kChestKeys[number], [](std::string_view text) -> std::optional<CardChest> {
        const auto parts = Split(text, '|');
        const auto price = ParseInt(parts[0]);
        // The text is a price, a bar and the rewards. With no bar, or with more than one, there
        // are no rewards and the chest is refused; a price of 0 is accepted.
        const auto rewards = parts.size() == 2 ? CollectionDataFunction::GetRewardFromString(parts[1], ',', '_') : std::nullopt;
        if (!price || *price < 0 || !rewards) return std::nullopt;
        return CardChest{*price, *rewards};
    });
}

bool CollectionController::BuyChest(int number) {
    // Read once, so the price compared is the price taken. Having exactly the price is enough and
    // leaves 0 stars.
    const CardChest chest = Chest(number);
    if (Data().collectionStar < chest.price) return false;
    Data().collectionStar -= chest.price;
    DataManager::Instance().AddReward(chest.rewards, SourceSinkTypeEnum::CardChest, "Card Chests Popup",
                                      "Card Chest " + std::to_string(number + 1), true);
    return true;
}

void CollectionController::MarkAsSeen(int group) {
    for (int& copies : Group(group).listCard)
        if (copies == 1) copies = 2;
    DataManager::Instance().SaveData_Local(true);
}

}  // namespace talmo
