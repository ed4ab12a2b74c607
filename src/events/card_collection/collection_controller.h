#pragma once
// The card collection: how it stands, and what it pays. An edition lasts until the server names the next one.
#include <optional>

#include "events/card_collection/collection_data_function.h"
#include "net/messages/message.h"

namespace talmo {

struct SCGetCollectionEventTime : SCMessage {
    SERVER_MESSAGE(SCGetCollectionEventTime, "sc_get_collection_event_time")
    FIELD(int, eventIndex) = 0;
    FIELD(std::int64_t, timeEnd) = 0;  // epoch ms
    void OnData() override;
};

struct CardChest {  // of the star shop
    int price = 0;
    std::vector<RewardData> rewards;
};

class CollectionController {
public:
    static constexpr std::string_view Name = "card_collection";
    static constexpr int kChests = 3;

    static CollectionData& Data();
    static CollectionGroupData& Group(int group) { return Data().listCollection[std::size_t(group)]; }

    static int GetLevelUnlock();
    static bool IsUnlocked();
    static int CardCollected();           // of all
    static int CardCollected(int group);
    static bool HasNewCard(int group);    // one that was never looked at
    static bool HasRewardToClaim();
    static bool HasReward_CanBuyStarShop();
    static bool ClearStarsWhenOver();     // true when there were some

    // --- What it pays, each in one save
    static RewardData GroupReward(int group);
    static std::vector<RewardData> GrandReward();
    static bool PayGroup(int group, const std::string& title);  // false: it isn't complete, or was paid
    static bool PayGrandReward();
    static CardChest Chest(int number);  // from 0
    static bool BuyChest(int number);    // false: too few stars
    static void MarkAsSeen(int group);

    static inline Signal<> newEdition;  // what was shown belongs to the last one
};

}  // namespace talmo
