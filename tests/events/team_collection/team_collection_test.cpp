/*
 * Checks the team collection event: when it shows itself, which packs are on offer, what its
 * configured tables give and how granted rewards are paid. Take hands the controller a summary of
 * edition 3, and Collection::TakeData the details, which include the chests already received. The
 * summary is kept in the static InfoData, so the destructor clears it after each test.
 */
#include "events/team_collection/team_collection_controller.h"

#include <gmock/gmock.h>

#include <map>

#include "../../data/player_fixture.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/kept_requests.h"
#include "net/claims/reports.h"
#include "net/teams/team_event_manager.h"
#include "shop/catalogue/iap_key.h"

using namespace talmo;
using testing::ElementsAre;
using Collection = TeamCollectionController;

namespace {

constexpr std::int64_t kHour = 3'600'000;

class TeamCollectionTest : public PlayerTest {
protected:
    TeamCollectionTest() {
        Player().Game().level = 60;
        Teams::Enter(7);
    }
    ~TeamCollectionTest() override { Collection::InfoData.reset(); }

    static std::int64_t Now() { return SystemRealTime::EpochMilliseconds(); }
    // The event id is 3 in each call, which the claims in the last test rely on. A negative left
    // gives an end that has already passed.
    static void Take(std::int64_t left, int waits = 0, std::vector<int> bought = {0, 0, 0}) {
        Collection::TakeInfo(TeamCollectionEventInfo{.eventId = 3, .timeEnd = Now() + left, .hasRewardNotReceived = waits, .orderBoughts = std::move(bought)});
    }
};

TEST_F(TeamCollectionTest, ShowsItselfWhileItRunsOrARewardWaits) {
    struct Case {
        std::int64_t left;
        int waits;
        bool runs, button;
    };
    for (const Case& one : {Case{kHour, 0, true, true}, {kHour, 1, true, true}, {-1, 1, false, true}, {-1, 0, false, false}}) {
        SCOPED_TRACE(one.left + one.waits);
        Take(one.left, one.waits);
        EXPECT_EQ(Collection::InEventTime(), one.runs);
        EXPECT_EQ(Collection::IsShowButton(), one.button);
    }
    // Time left and a waiting reward would each show the button, so only the lost team can hide
    // it.
    Take(kHour, 1);
    Teams::Lose();
    EXPECT_FALSE(Collection::IsShowButton()) << "without a team there is no edition";
    EXPECT_FALSE(Collection::InfoData);
}

TEST_F(TeamCollectionTest, AnEditionInvitesUntilHeJoins) {
    Take(kHour);
    EXPECT_TRUE(Collection::IsInvitationDue());
    Collection::Join();
    EXPECT_FALSE(Collection::IsInvitationDue());
    Take(2 * kHour, 1);
    EXPECT_FALSE(Collection::IsInvitationDue()) << "what waits comes first";
    // The id is still 3, so it is the later end that makes this an edition he hasn't joined.
    Take(2 * kHour);
    EXPECT_TRUE(Collection::IsInvitationDue());
}

TEST_F(TeamCollectionTest, APackIsOnOfferUntilItIsBoughtAlsoWhileTheServerDoesNotKnow) {
    Take(kHour, 0, {0, 1, 0});
    EXPECT_TRUE(Collection::CanBuy(0));
    EXPECT_FALSE(Collection::CanBuy(1));
    // The summary still counts pack 0 as unbought. The kept request, which names the pack, must be
    // enough to take it off the offer, or it could be paid for twice.
    KeptRequests::Send("purchase team_collection_offer_9_99 tx1", CSGetTeamCollectionEventInfo());
    EXPECT_FALSE(Collection::CanBuy(0));
    EXPECT_TRUE(Collection::CanBuy(2)) << "its name begins with another price";
    EXPECT_TRUE(Collection::IsOffer());
    // One list has each pack bought and the other is empty. MarkBought(2) must cope with an index
    // that the empty list doesn't have.
    for (const std::vector<int>& none : {std::vector<int>{1, 1, 1}, {}}) {
        Take(kHour, 0, none);
        EXPECT_FALSE(Collection::IsOffer());
        Collection::MarkBought(2);
    }
}

TEST_F(TeamCollectionTest, ItsTablesComeFromTheConfiguration) {
    std::map<int, int> counts;
    // The ratios in force here give one item in about 60 of 100 draws and two in 25. Chance moves
    // these counts by some 30 in 4000 draws, so the margins are wide enough.
    for (int i = 0; i < 4000; ++i) ++counts[Collection::GetItemCanSpawn()];
    EXPECT_NEAR(counts[1], 2400, 300);
    EXPECT_NEAR(counts[2], 1000, 250);
    EXPECT_EQ(counts[1] + counts[2] + counts[3], 4000);
    // A ratio that can't be used gives no items at all.
    for (const char* none : {"5_0", "many", ""}) {
        Configure("TC_ITEM_RATIO", none);
        EXPECT_EQ(Collection::GetItemCanSpawn(), 0) << none;
    }
    // An empty configuration leaves the built-in tables. They count from 0, so step 1 has the
    // second chest.
    Configure(Value::Map());
    EXPECT_EQ(TeamCollectionData::GetTeamCollectionReward(1).chestType, "TC_2");
    EXPECT_TRUE(TeamCollectionData::GetBonusOfferReward(3).empty());

    std::vector<std::pair<std::string, int>> largest;
    for (const RewardData& reward : IAPKey::ToPurchaseRewardData(*IAPKey::Find("team_collection_offer_39_99"))) largest.emplace_back(reward.rewardType, reward.quantity);
    // The unlimited lives have to come as one reward of 780, not as 720 and 60 apart.
    EXPECT_THAT(largest, testing::IsSupersetOf({std::pair<std::string, int>("Coin", 25000), {"LivesUnlimited", 720 + 60}, {"TCX2", 90}}));
}

TEST_F(TeamCollectionTest, WhatTheServerHadGrantedIsPaidByItsNextWord) {
    // An open claim stands for a request whose answer never came. Its step is a chest's index or
    // "top" with an index.
    const auto claim = [](const char* edition, const char* step) { Player().Events().openClaims.push_back({"team_collection", edition, step, {}}); };
    Value::Map tables;
    // The chests pay 1, 2 and 4 coins, so the sum shows which of them were paid.
    tables["TC_PROGRESS_RW_CONFIG"] = Value("1+1|1+2|1+4");
    tables["TC_TOP_RW_CONFIG"] = Value("1+10,1+20");
    Configure(std::move(tables));
    Take(kHour);
    const int before = Player().Coin();
    // Only the chest at index 2 is marked as received, so its claim pays 4 coins. The claims for
    // "0" and "top1" are dropped unpaid.
    TeamCollectionData data{.eventId = 3, .rewardsReceived = {0, 0, 1}};
    claim("3", "0");
    claim("3", "2");
    claim("3", "top1");
    Take(kHour);
    EXPECT_EQ(Player().Events().openClaims.size(), 3u) << "the summary doesn't say";
    Collection::TakeData(data);
    Collection::TakeData(data);
    EXPECT_EQ(Player().Coin(), before + 4) << "the third chest, once";
    EXPECT_TRUE(Player().Events().openClaims.empty());

    // This claim is from edition 2 and the data are from 3, which is proof enough that it was
    // granted. "top1" is the second entry, so 4 + 20 = 24.
    claim("2", "top1");
    Collection::TakeData(data);
    EXPECT_EQ(Player().Coin(), before + 24) << "the next edition comes only when all is claimed";
}

}  // namespace
