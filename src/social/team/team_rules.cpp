/*
 * Holds the rules for teams and the requests that found, leave or edit the player's own. Founding
 * runs as a claim named by kCreation, so that an answer that got lost can still be settled from
 * later team news. Leaving and saving are wishes, each with a test that tells whether it came true
 * and a request that asks for the team's state. The listeners here feed both mechanisms from the
 * signals of TeamEventManager.
 */
#include "social/team/team_rules.h"

#include "app/localization/texts.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/ui/rich_text.h"
#include "foundation/text/characters.h"
#include "foundation/time/time_units.h"
#include "net/claims/claims.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"

namespace talmo {
namespace {

constexpr std::string_view kCreation = "team_creation";
constexpr int kPatience = 5;

const Claims::Kind creation{{
    .of = std::string(kCreation),
    .pay = [](const OpenClaim&) {
        // The fee is capped by the coins at hand, so the balance can't fall below zero: a fee of
        // 100 with 60 coins left takes 60.
        const int fee = std::min(GameConfig::Now().TEAM_CREATION_FEE, DataManager::Instance().Coin());
        DataManager::Instance().AddReward({{RewardItemType::Coin, -fee}}, SourceSinkTypeEnum::Team_Creation_Fee, "Team_Creation_Fee", "Fee of team creation", false);
    },
    .ask = &Teams::AskForOwn,
}};

// An answer that got lost: the team itself tells whether there is one.
const SignalToken founded = TeamEventManager::Instance().GetTeamInfo.Add([](const SCTeamInfoCompress& reply) {
    // Information about other teams comes by the same signal and says nothing about the claim.
    if (!reply.my_team) return;
    Claims::Settle(kCreation, [&](const OpenClaim& claim) {
        const TeamData& team = reply.team_info;
        // The name alone isn't enough: a player who has joined someone else's team of that name
        // hasn't founded it, so the owner must match too.
        const bool isIt = team.name == claim.step && team.owner_code == DataManager::Instance().User().code;
        return isIt ? Claims::Fate::Granted : Claims::Fate::Refused;
    });
});
// Having no team settles an open claim as refused.
const SignalToken notFounded = TeamEventManager::Instance().TeamKick.Add([] {
    Claims::Settle(kCreation, [](const OpenClaim&) { return Claims::Fate::Refused; });
});

// --- What else changes the player's team

std::shared_ptr<CSMessageWaitLoginSuccess> AskForOwn() { return std::make_shared<CSTeamInfoCompress>(); }

Wish leaving{{.isGranted = [] { return !Teams::HasOwn(); }, .ask = &AskForOwn}};

CSEditTeamInfo wanted;
bool isSaved = false;
// Each reply about the own team is compared with the form last wanted. One differing field makes
// isSaved false; replies about other teams leave it alone.
const SignalToken edited = TeamEventManager::Instance().GetTeamInfo.Add([](const SCTeamInfoCompress& reply) {
    const TeamData& team = reply.team_info;
    if (reply.my_team) isSaved = std::tie(team.avatar_id, team.description, team.open, team.required_levels) ==
                                 std::tie(wanted.avatar_id, wanted.description, wanted.open, wanted.required_level);
});
Wish saving{{.isGranted = [] { return isSaved; }, .ask = &AskForOwn}};

}  // namespace

TeamRights TeamRights::Of(const TeamData& team, int player) {
    // A player who isn't in the team keeps both flags off.
    TeamRights rights{player};
    if (const MemberData* member = team.Find(player)) {
        rights.isOwner = TeamRole::Is(member->role, TeamRole::Owner);
        rights.isCoOwner = member->role == TeamRole::CoOwner;
    }
    return rights;
}

std::optional<Words> TeamRules::WrongWith(const std::string& name, const std::string& description) {
    // Counts letters, not bytes: three letters of two bytes each make 3 and not 6, which is too
    // short.
    const std::size_t length = Utf8ToLetters(name).size();
    // The unsigned parameter matters, since isalnum is undefined for negative values; the limit of
    // 0x80 leaves only ASCII.
    const auto isPlain = [](unsigned char c) { return c < 0x80 && (std::isalnum(c) || c == '_' || c == ' '); };
    if (length < 4 || length > 21) return ZeroZuzirizo_Toast::UpStringToast("The name must have a length of 4-21 characters");
    if (!std::ranges::all_of(name, isPlain)) return ZeroZuzirizo_Toast::UpStringToast("The name cannot contain special characters");
    if (description.empty()) return ZeroZuzirizo_Toast::UpStringToast("Please fill in a description for your Team!");
    // The link is tested last, so mistakes in the form are named even while offline. An empty
    // result means that nothing is wrong.
    if (!NetMonobehavior::sessionActive) return ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork();
    return {};
}

std::string TeamRules::TidyName(std::string_view written) {
    // One pass isn't enough for longer gaps: three spaces become two, and the next pass makes them
    // one.
    std::string name(Trim(written));
    while (name.find("  ") != name.npos) name = ReplacedAll(name, "  ", " ");
    return name;
}

int TeamRules::LevelInRange(int wanted) {
    const int lowest = GameConfig::Now().TEAM_UNLOCK_LEVEL;
    // The player's own level has the last word. With an unlock level of 20 and a player at 50, 10
    // becomes 20 and 80 becomes 50; a player at 15 gets 15.
    return std::min(std::max(wanted, lowest), DataManager::Instance().CurrentLevel());
}

Words TeamRules::LastSeen(std::int64_t milliseconds) {
    constexpr std::int64_t kMinute = 60'000, kHour = 60 * kMinute, kDay = 24 * kHour;
    const Words online = ZeroZuzirizo_Team::RoleName("Online");
    // A negative span, from clocks that disagree, counts as online too.
    if (milliseconds < kMinute) return online;
    // The largest unit that fits is taken and the rest dropped: 90 minutes give 1h, 50 hours give
    // 2d.
    const auto [unit, sign] = milliseconds >= kDay ? std::pair(kDay, 'd') : milliseconds >= kHour ? std::pair(kHour, 'h') : std::pair(kMinute, 'm');
    return Words::Of("4_Team/LAST_SEEN", "{ONLINE}: {VALUE} {AGO}").With("{ONLINE}", online)
        .With("{VALUE}", InUnits(std::to_string(milliseconds / unit) + sign)).With("{AGO}", ZeroZuzirizo_Team::RoleName("ago"));
}

void TeamRules::Found(const Plan& plan, OnDone onDone) {
    CSTeamCreate request;
    request.avatar_id = plan.logo;
    request.name = plan.name;
    request.description = plan.description;
    request.open = plan.isOpen;
    request.required_level = plan.requiredLevel;
    // The name travels with the claim, as the listener for team information needs it to recognise
    // the new team.
    Claims::Send({std::string(kCreation), "", plan.name, {}}, request, kPatience, [onDone](const Claims::Ending& ending) {
        onDone(ending.isGranted, ending.refusal);
        return true;
    });
}

void TeamRules::Leave(Wish::OnEnd onEnd) {
    CSTeamLeave request;
    leaving.Send(request, std::move(onEnd));
}
bool TeamRules::IsLeaving() { return leaving.IsUnderWay(); }

void TeamRules::Save(CSEditTeamInfo& form, Wish::OnEnd onEnd) {
    // While a save is under way its form stays the measure, or the answer would be compared with
    // values that were never sent.
    if (!saving.IsUnderWay()) wanted = form;
    saving.Send(form, std::move(onEnd));
}
bool TeamRules::IsSaving() { return saving.IsUnderWay(); }

}  // namespace talmo
