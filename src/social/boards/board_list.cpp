/*
 * Fills a ranking's rows and sets up the scrolling list together with the player's own row, whose
 * index counts from the first entry below the podium.
 */
#include "social/boards/board_list.h"

#include "app/players/team_avatar_ui.h"
#include "engine/ui/scroll_view.h"
#include "net/teams/team_event_manager.h"

namespace talmo {

DESCRIBE(LBPlayerRow)
DESCRIBE(LBTeamRow)
DESCRIBE(BoardList)

void LBPlayerRow::Init(const PlayerLBDataNew& entry, const std::optional<MultipleRewardData>& reward) {
    PlayerRow::Init({entry.info, entry.rank, entry.score, reward});
    // Without a team picture nothing of a team is shown, and teamName and name aren't touched, so
    // they may be missing too.
    if (!teamAvatar) return;
    const bool hasTeam = entry.team_code != 0;
    teamAvatar->Owner().SetActive(hasTeam);
    if (hasTeam) teamAvatar->InitAvatar(entry.team_code, entry.team_avatar, false);
    teamName->text = entry.team_name;
    name->position.y = hasTeam ? nameY : 0;
}

void LBTeamRow::Init(const LBTeamData& entry) {
    const TeamBasicInfo& team = entry.teamBasicInfo;
    teamCode = team.teamCode;
    ForceInitRank(entry.rank);
    ShowScore(entry.score, teamCode == Teams::OwnCode());
    txtName->text = team.teamName;
    if (txtMembers) txtMembers->text = std::to_string(team.numOfMembers) + "/" + std::to_string(team.maxMembers);
    teamUI->InitAvatar(teamCode, team.teamAvatar, true);
}

void BoardList::Begin(int count, std::optional<int> ownRank, int onPodium) {
    constexpr int kNowhere = 101, kGap = 10;  // beyond any list, so that the row stands at its foot
    const float rowHeight = Rect::Of(*list->itemTemplate)->size.y;
    list->margins.bottom = ownRow->coveredFoot + list->space.y + (ownRank == -1 ? rowHeight + kGap : 0);  // the last rows scroll clear of the own one
    list->ResetAll();
    list->Init(count);
    // No rank becomes 0, and 0 or less has no index in the list. With three on the podium, rank 5
    // gives index 1 and uses the own row, rank 2 stands on the podium and doesn't, and -1 goes to
    // 101 but does.
    const int rank = ownRank.value_or(0);
    ownRow->InitDetectedIndex(rank > 0 ? rank - 1 - onPodium : kNowhere, ownRank && (rank <= 0 || rank > onPodium));
}

void BoardList::Clear() {
    list->ResetAll();
    ownRow->InitDetectedIndex(0, false);
}

void BoardList::ToTop() {
    list->ScrollRect().Stop();
    list->SetDefaultScrollBarValue(1);
}

}  // namespace talmo
