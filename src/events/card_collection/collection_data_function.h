#pragma once
// How card packs are drawn. Cards and stars are booked in the save record at once; whoever pays saves, with all that
// belongs to the payment.
#include "data/catalogue/reward_data.h"
#include "data/save/event_records.h"
#include "engine/core/signal.h"
#include "events/card_collection/cards.h"

namespace talmo {

struct CardPackMissingRate {
    int numOfPack = 1;  // from this many packs on
    int rate = 50;      // percent of cards that are surely new
};

struct CardPackData {
    int numOfCards = 2;
    std::vector<int> cardLevelRatio = std::vector<int>(kCardLevels);  // weights
    std::vector<CardPackMissingRate> missingRates;
};

struct CollectionCardPackData {
    CardPackData cardPackGreen, cardPackBlue, cardPackPurple, cardPackRed, cardPackGold;
};

struct CardMissingData {
    std::vector<std::pair<int, std::vector<int>>> groups;  // the cards of each that has some
};

namespace CollectionDataFunction {

inline CollectionCardPackData collectionCardPackData;
inline bool initConfig = false;  // it is read once a run
inline Signal<> cardsDrawn;      // the record has changed

std::int64_t GetTimeLeft();  // ms

std::vector<CardRewardData> RandomCard(int cardType);  // one pack of a CardPackType
CardRewardData RandomCardNoCheck(const CardPackData& pack);
CardMissingData GetCardMissing(int level);
CardMissingData GetGroupHasCardLevel(int level);
void ResetStreak(int cardType);
void InitCardPackData();
int GetStarOfCard(const CardRewardData& card);  // for a duplicate

// "CardPackGreen_1,Chrono_2"; null for a text that isn't like this.
std::optional<std::vector<RewardData>> GetRewardFromString(std::string_view config, char split1, char split2);
bool HasCardInReward(const std::vector<RewardData>& rewards);

}  // namespace CollectionDataFunction
}  // namespace talmo
