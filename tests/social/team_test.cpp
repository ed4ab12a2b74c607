// Rights, names and the fee of a team, and how the game follows what the server tells.
#include <gmock/gmock.h>

#include "../data/player_fixture.h"
#include "../net/notebook.h"
#include "app/players/profile_popup.h"
#include "app/popups/popups_loader.h"
#include "data/config/game_config.h"
#include "engine/script/state.h"
#include "foundation/codec/json_compress.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"
#include "social/team/team_info_popup.h"
#include "social/team/team_member_ui.h"
#include "social/team/team_rules.h"

namespace talmo {
namespace {

constexpr int kMe = 5;

// Writes down the hub's signals as words in the order they come, so a test can compare what
// happened, and how often, with one string.
class TeamTest : public PlayerTest {
protected:
    TeamTest() {
        link_.emplace();
        Player().User().code = kMe;
        Player().SetCoin(5000);
        // The order matters: the destructor removes each token from its signal by the same index.
        tokens_ = {hub_.TeamJoin.Add([this] { events_ += "join "; }), hub_.TeamKick.Add([this] { events_ += "kick "; }),
                   hub_.ViewTeam.Add([this](const TeamData& team) { events_ += "view " + team.name + ' '; })};
    }
    // The hub is shared and outlives the test. A listener left in it would keep a pointer to the
    // destroyed fixture and be called by the next test.
    ~TeamTest() override {
        hub_.TeamJoin.Remove(tokens_[0]);
        hub_.TeamKick.Remove(tokens_[1]);
        hub_.ViewTeam.Remove(tokens_[2]);
    }
    // Code 0 says that there is no team. isOwn tells whether the answer is about the player's own
    // team or one he just looks at.
    static void Tell(int code, bool isOwn, std::string name = "Ours", int owner = kMe) {
        TeamData team;
        team.code = code;
        team.name = std::move(name);
        team.owner_code = owner;
        SCTeamInfoCompress reply;
        reply.data = JsonCompressing::Compressing(Json::Write(team));
        reply.my_team = isOwn;
        reply.OnData();
    }
    // Empties the record as it reads it, so each check sees what came since the one before.
    std::string Events() { return std::exchange(events_, ""); }

    TeamEventManager& hub_ = TeamEventManager::Instance();
    std::vector<SignalToken> tokens_;
    std::string events_;
    std::optional<WrittenLink> link_;
};

TEST_F(TeamTest, OnlyNewsOfTheOwnTeamChangeIt) {
    Tell(3, false);
    EXPECT_EQ(Teams::OwnCode(), 0);
    Tell(3, true);
    // The same news again must not count as joining a second time.
    Tell(3, true);
    EXPECT_EQ(Events(), "join ");
    // Neither an empty answer about another team nor unreadable data, though marked as the own
    // team's, may take the player out of team 3. An empty answer about his own team does.
    Tell(0, false);
    SCTeamInfoCompress broken;
    broken.my_team = true;
    broken.data = "no team";
    broken.OnData();
    EXPECT_EQ(Teams::OwnCode(), 3);
    Tell(0, true);
    EXPECT_EQ(Teams::OwnCode(), 0);
    EXPECT_EQ(Events(), "kick ");
}

TEST_F(TeamTest, ATeamOpensOnceForWhoAskedToSeeIt) {
    // Asks for team 8. The answer for team 3 doesn't match and is passed over, the first for 8
    // opens the team, and the second finds no request left.
    Teams::View(8);
    Tell(3, false, "Other");
    Tell(8, false, "Owls");
    Tell(8, false, "Owls");
    EXPECT_EQ(Events(), "view Owls ");
}

TEST_F(TeamTest, AMembersProfileNeverOpensBelowHisTeam) {
    auto& profile = Popups::Get<ProfilePopup>();
    auto& team = Popups::Get<TeamInfoPopup>();
    // The profile is opened first and the team above it. While it is open below, a member's panel
    // stays shut, because his profile would have to open beneath the team.
    profile.ShowPlayerProfile(7, true, nullptr);
    team.ShowSample();
    Run(1);
    TeamMemberUI& member = *team.GetComponentInChildren<TeamMemberUI>();
    member.BtnInteract();
    EXPECT_FALSE(member.interactPanel->IsActive()) << "opened from a profile";

    profile.OnClose();
    Run(1);
    member.BtnInteract();
    ASSERT_TRUE(member.interactPanel->IsActive());
    member.BtnViewMemberInfo();
    // With the old profile closed it opens anew and comes after the team in the list of popups.
    EXPECT_EQ(StateValue::Read("popups").AsText(), "TeamInfoPopup, Profile Popup");
}

TEST_F(TeamTest, TheFeeIsTakenOnceAlsoWhenTheAnswerGotLost) {
    const int fee = GameConfig::Now().TEAM_CREATION_FEE;
    TeamRules::Found({0, "Ours", "x", true, 50}, [](bool, const std::string&) {});
    // Six seconds without an answer cost nothing.
    Run(6);
    EXPECT_EQ(Player().Coin(), 5000);
    // News of an own team with the founded name and the player as owner stands in for the lost
    // answer and takes the fee. The repetition finds nothing left to pay.
    Tell(3, true);
    Tell(3, true);
    EXPECT_EQ(Player().Coin(), 5000 - fee);

    Tell(0, true);
    TeamRules::Found({0, "Mine", "x", true, 50}, [](bool, const std::string&) {});
    link_->Answer("cs_team_create", false);
    Tell(0, true);
    // The name fits the refused attempt, but the owner is 6 and not the player, so he has joined
    // somebody else's team and keeps his coins.
    Tell(4, true, "Mine", 6);
    EXPECT_EQ(Player().Coin(), 5000 - fee) << "refused";
}

TEST_F(TeamTest, NamesAreLatinAndOfALength) {
    // Four to 21 characters fit, with underscores, digits and spaces among them. Three or 22
    // don't, nor does a letter with an accent.
    for (const auto& [name, fits] : std::map<std::string, bool>{
             {"abc", false}, {"abcd", true}, {"a_b 12", true}, {std::string(21, 'a'), true}, {std::string(22, 'a'), false}, {"Équipe", false}})
        EXPECT_EQ(!TeamRules::WrongWith(name, "x"), fits) << name;
    EXPECT_TRUE(TeamRules::WrongWith("abcd", ""));
    EXPECT_EQ(TeamRules::TidyName("  a    b  "), "a b");
    // Without a link even a name that passed above is turned down.
    link_->Lose();
    EXPECT_TRUE(TeamRules::WrongWith("abcd", "x"));
}

TEST_F(TeamTest, TheRequiredLevelLiesBetweenTheUnlockingOneAndThePlayers) {
    Player().Game().level = 80;
    // The range is 50 to the player's own 80: 30 is raised to 50, 66 stays, and 95 is lowered to
    // 80.
    EXPECT_EQ(TeamRules::LevelInRange(30), 50);
    EXPECT_EQ(TeamRules::LevelInRange(66), 66);
    EXPECT_EQ(TeamRules::LevelInRange(95), 80);
}

TEST_F(TeamTest, LeadersManageOthersAndCoLeadersOnlyMembers) {
    TeamData team;
    for (const auto& [code, role] : std::vector<std::pair<int, std::string_view>>{{1, TeamRole::Owner}, {2, TeamRole::CoOwner}, {3, TeamRole::Member}}) {
        MemberData& member = team.member_infos.emplace_back();
        member.code = code;
        member.role = role;
    }
    // Writes for each member what the player may do to him, followed by the member's code, so
    // "remove3" means that he may remove member 3 but not change his role. Player 4 is not in the
    // team and has to come out without rights, like a plain member.
    const auto rights = [&](int player) {
        const TeamRights own = TeamRights::Of(team, player);
        std::string all = own.CanEdit() ? "edit " : "";
        for (const MemberData& member : team.member_infos)
            all += std::string(own.CanChangeRole(member) ? "role" : "") + (own.CanRemove(member) ? "remove" : "") + std::to_string(member.code) + ' ';
        return all;
    };
    EXPECT_EQ(rights(1), "edit 1 roleremove2 roleremove3 ");
    EXPECT_EQ(rights(2), "edit 1 2 remove3 ");
    EXPECT_EQ(rights(3), "1 2 3 ");
    EXPECT_EQ(rights(4), "1 2 3 ");
}

TEST_F(TeamTest, TellsWhenAMemberWasSeenLast) {
    constexpr std::int64_t kHour = 3'600'000;
    EXPECT_EQ(TeamRules::LastSeen(59'999), "Online");
    EXPECT_EQ(TeamRules::LastSeen(60'000), "Online: 1m ago");
    // Units are rounded down: one millisecond short of an hour is still 59 minutes. Below a full
    // minute no time is told.
    EXPECT_EQ(TeamRules::LastSeen(kHour - 1), "Online: 59m ago");
    EXPECT_EQ(TeamRules::LastSeen(kHour), "Online: 1h ago");
    EXPECT_EQ(TeamRules::LastSeen(24 * kHour), "Online: 1d ago");
}

}  // namespace
}  // namespace talmo
