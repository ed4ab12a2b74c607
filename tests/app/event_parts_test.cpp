// What several events draw: rows of players, milestones, stages, and who was put together.
#include "../data/player_fixture.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/rankings/matched_group.h"
#include "app/rankings/player_row.h"
#include "app/rewards/milestones.h"
#include "app/rewards/stage_chest.h"
#include "data/catalogue/item_config.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/ui/group.h"
#include "foundation/singletons/event_manager.h"

namespace talmo {
namespace {

struct EventParts : PlayerTest {
    EventParts() {
        GameObject::Create("Catalogue")->AddComponent<ItemConfig>()->listFrame = {"frames/0"};
        Player().User().code = kMe;
        Player().User().displayName = "Foxy";
    }
    static constexpr int kMe = 1001;
    GameObject* screen = Templates::Create("base/screen");
    template <class T> T& Make(const char* name) { return *Templates::Create<T>(name, screen); }
    static void RunFrames(int frames) {
        while (frames-- > 0) FrameLoop::Run(1 / 60.0);
    }
    // Asks the part's own switch, so a hidden parent does not matter.
    static bool IsShown(const GameObject* part) { return part->IsActiveSelf(); }
};

TEST_F(EventParts, ARankingKeepsTheOwnRowInSight) {
    auto& ranking = Make<Ranking>("app/ranking");
    std::vector<RankedPlayer> players;
    // Rank 20 carries the player's own code but another name; its row must show Foxy, taken from
    // the player's own data.
    for (int rank = 1; rank <= 40; ++rank) players.push_back({{rank == 20 ? kMe : rank, "<b>Bo", 0, "", 0, -1, {}}, rank, 900 - rank});
    ranking.Show(players);
    std::map<int, PlayerRow*> rows;
    // Index counts from 0 and ranks from 1. Just the rows that exist now are in the map, so 20 and
    // 21 are there because the list opened near the own rank.
    for (RecyclableBase* row : ranking.list->Items()) rows[row->Index + 1] = row->GetComponent<PlayerRow>();
    ASSERT_TRUE(rows.contains(20) && rows.contains(21)) << "it opens there";
    EXPECT_EQ(rows[20]->nameDisplay->DisplayName(), "Foxy");
    EXPECT_EQ(rows[21]->nameDisplay->DisplayName(), "<b>Bo");
    EXPECT_TRUE(IsShown(rows[20]->myLook[0]) && !IsShown(rows[21]->myLook[0]));
    // At this end of the list row 20 is out of view, and ownRow shows a copy of it instead.
    ranking.list->SetDefaultScrollBarValue(1);
    RunFrames(2);
    EXPECT_TRUE(ranking.ownRow->detectedElement->Owner().IsActive());
    EXPECT_EQ(ranking.ownRow->detectedElement->GetComponent<PlayerRow>()->txtRank->text, "20");

    PlayerRow& row = *rows[20];
    // The medal is still there at 3 and gone at 4. A 0 is written as it is, while -1 becomes 99+.
    const struct { int rank; bool medal; const char* text; } ranks[] = {{1, true, "1"}, {3, true, "3"}, {4, false, "4"}, {0, false, "0"}, {-1, false, "99+"}};
    for (const auto& one : ranks) {
        row.ForceInitRank(one.rank);
        EXPECT_EQ(IsShown(&row.imgRank->Owner()), one.medal) << one.rank;
        EXPECT_EQ(row.txtRank->text, one.text);
    }
}

TEST_F(EventParts, MilestonesTellHowFarThePlayerIs) {
    auto& ladder = Make<Milestones>("app/milestones");
    // Writes the ladder as text: + is a ticked milestone, ! the one being filled, and a bare
    // number one further on. Each step is worth 100, so the four read 100 to 400.
    const auto looks = [&](int reached) {
        ladder.Show(std::vector(4, MultipleRewardData("", {RewardData(RewardItemType::Coin, 50)})), reached, 100);
        std::map<int, std::string> rows;
        for (RecyclableBase* item : ladder.list->Items()) {
            const auto& row = *item->GetComponent<MilestoneRow>();
            // The lowest milestone has the highest index; the negative key makes the map start
            // with it.
            rows[-item->Index] = std::string(row.rowIndexTmp->text) + (IsShown(row.tickObj) ? "+" : IsShown(row.fillInside[0]) ? "!" : "") + ' ';
        }
        std::string all;
        for (const auto& [index, text] : rows) all += text;
        return all;
    };
    EXPECT_EQ(looks(0), "100! 200 300 400 ");
    // With two reached, 100 and 200 are ticked and 300 is under way; with four reached, none is
    // under way.
    EXPECT_EQ(looks(2), "100+ 200+ 300! 400 ");
    EXPECT_EQ(looks(4), "100+ 200+ 300+ 400+ ");
}

TEST_F(EventParts, TheCurrentStageIsNeverLocked) {
    auto& stage = Make<StageChest>("app/stage_chest");
    const MultipleRewardData chest("StarChest", {RewardData(RewardItemType::Coin, 50)});
    using enum StageStatus;
    // One object goes through all the cases, so Init must also switch off what the case before
    // switched on. A locked stage that is current shows neither the lock nor the claim button.
    const struct { StageStatus status; bool isCurrent, lock, claim, tick; } cases[] = {
        {Locked, false, true, false, false}, {Locked, true, false, false, false}, {CanClaim, true, false, true, false}, {Claimed, false, false, false, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(NameOf(one.status));
        stage.Init(&chest, one.status, one.isCurrent);
        EXPECT_EQ(IsShown(stage.locking), one.lock);
        EXPECT_EQ(IsShown(stage.claimButton), one.claim);
        EXPECT_EQ(IsShown(stage.claimedMark), one.tick);
    }
}

TEST_F(EventParts, AGroupPopsInAndThenATapGoesOn) {
    // Three places take three of the 19 players, which fixes the length of the entrance.
    Templates::Define("test/group", "use: app/matched_group\nMatchedGroup: {places: [[0, 0], [100, 0], [200, 0]]}");
    auto& group = Make<MatchedGroup>("test/group");
    bool goesOn = false;
    group.Show({kMe, "", 0, "", 0, -1, {}}, std::vector<UserInfo>(19), [&] { goesOn = true; });
    // 80 frames are 1.33 s, before the end at 1.55 s; 20 more make 1.67 s, after it.
    RunFrames(60 * 1 + 20);
    EXPECT_FALSE(group.joiningCanvasGroup->interactable);
    RunFrames(20);  // 1 s until the others come, 0.55 s for three of them
    EXPECT_TRUE(group.joiningCanvasGroup->interactable);
    EXPECT_TRUE(IsShown(group.continueTabTmp));
    group.OnContinueJoin();
    EXPECT_TRUE(goesOn);
}

}  // namespace
}  // namespace talmo
