/*
 * Fills a card with a team's data and lets the player leave his team after a second question.
 * TeamCard::Show writes each field from the TeamData it is given and passes the same data on to
 * the member list. LeaveTeamButton opens a popup, and its leave choice goes to TeamRules, which
 * also tells whether a departure is under way.
 */
#include "social/team/team_card.h"

#include "app/localization/texts.h"
#include "app/players/team_avatar_ui.h"
#include "app/toasts/notify.h"
#include "foundation/text/number_formatter.h"
#include "net/link/net_monobehavior.h"
#include "social/team/team_member_ui.h"

namespace talmo {

DESCRIBE(TeamCard)
DESCRIBE(LeaveTeamButton)

void TeamCard::Show(const TeamData& team) {
    logo->InitAvatar(team.code, team.avatar_id, false);
    if (txtName) txtName->text = team.name;
    txtDescription->text = team.description;
    txtType->text = ZeroZuzirizo_Team::TypeTeam(team.open ? "Open" : "Close");
    txtRequiredLevel->text = Words::Of("4_Team/LEVEL_FROM", "Level {VALUE}+").With("{VALUE}", team.required_levels);
    txtMembers->text = std::to_string(team.num_member) + '/' + std::to_string(team.max_member);
    txtTeamScore->text = NumberFormatter::FormatWithComma(team.contribution);
    txtWeeklyHelps->text = NumberFormatter::FormatWithComma(team.weekly_helps);
    members->Show(team);
}

// Asked on each update, so the button comes back by itself once leaving has ended, however it
// ended.
void LeaveTeamButton::OnUpdate() { GetComponent<Button>()->interactable = !TeamRules::IsLeaving(); }

void LeaveTeamButton::Ask() {
    const auto stay = [] { Notify::Instance().DisablePopup(); };
    // Holds a copy of stay, because the popup calls it after Ask has returned.
    const auto leave = [stay] {
        stay();
        // The session is checked on confirming, since it may have ended while the popup was open.
        if (!NetMonobehavior::sessionActive)
            return Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork());
        // Captures nothing of the button, so the answer may come after the button has gone.
        TeamRules::Leave([](bool, const std::string& refusal) {
            Notify::ShowRefusal(refusal);
        });
    };
    Notify::Instance().OnShowPopup(Words::Of("4_Team/LEAVE", "Leave team"), Words::Of("4_Team/LEAVE_DETAIL", "Do you really want to leave your team?"),
                                   stay, Words::Of("4_Team/LEAVE_NO", "Stay"), leave, Words::Of("4_Team/LEAVE_YES", "Leave"));
}

}  // namespace talmo
