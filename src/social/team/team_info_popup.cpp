/*
 * Shows one team and works out whether the player may join it, has to wait or may leave it. A team
 * arrives through the ViewTeam signal or as a fresh GetTeamInfo reply for the team already on
 * view. Both paths end in InitData, which stores a copy, and ShowButton derives the buttons from
 * that copy. BtnJoin sends the request, and its answer changes the stored copy before the buttons
 * are drawn again.
 */
#include "social/team/team_info_popup.h"

#include "app/buttons/button_ui_base.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "home/menu/menu_ui.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"
#include "social/team/team_card.h"

namespace talmo {

DESCRIBE(TeamInfoPopup)
namespace {

// The answer may come when the player is in a level by then.
const SignalToken view = TeamEventManager::Instance().ViewTeam.Add([](const TeamData& team) {
    if (MenuUI::IsNullUnchecked() || !MenuUI::Instance().Owner().IsActive()) return;
    auto& popup = Popups::Get<TeamInfoPopup>();
    popup.InitData(team);
    // A popup that is already open only gets new contents; OnShow is for one that isn't showing
    // yet.
    if (!popup.IsShowing()) popup.OnShow();
});

}  // namespace

void TeamInfoPopup::InitData(const TeamData& team) {
    teamData_ = team;
    card->Show(team);
    // The waiting state belongs to the team shown before, so it ends here, ahead of ShowButton,
    // which reads it.
    isAsking_ = false;
    ShowButton();
}

void TeamInfoPopup::OnEnable() {
    ListenWhileEnabled(TeamEventManager::Instance().GetTeamInfo, this, &TeamInfoPopup::OnTeamData);
    ListenWhileEnabled(TeamEventManager::Instance().TeamJoin, this, &TeamInfoPopup::Joined);
    ListenWhileEnabled(TeamEventManager::Instance().TeamKick, this, &TeamInfoPopup::ShowButton);
}

void TeamInfoPopup::OnTeamData(const SCTeamInfoCompress& reply) {
    // The same signal also brings replies about other teams, such as the player's own; comparing
    // codes keeps them from replacing the one on view.
    if (reply.team_info.code == teamData_.code) InitData(reply.team_info);
}

void TeamInfoPopup::Joined() { OnClose(); }

void TeamInfoPopup::ShowButton() {
    const bool isOwn = Teams::OwnCode() == teamData_.code;
    btnLeave->SetActive(isOwn);
    btnJoin->Owner().SetActive(!Teams::HasOwn());
    // The list ends at 150 where a leave or join button needs the foot, and at 60 for a player who
    // is in another team and gets neither.
    list->SetOffsets({list->OffsetMin().x, isOwn || !Teams::HasOwn() ? 150.f : 60.f}, list->OffsetMax());
    txtJoin->text = teamData_.requested ? Words::Of("4_Team/PENDING", "Pending") : Words::Of("4_Team/JOIN", "Join");
    const bool isFull = teamData_.num_member >= teamData_.max_member;
    const bool isTooLow = DataManager::Instance().CurrentLevel() < teamData_.required_levels;
    btnJoin->SetIsGrey(isAsking_ || teamData_.requested || isFull || isTooLow);
    btnJoin->SetIsLock(btnJoin->IsGrey());
    // Only two of the four reasons for grey have a message. Level comes first, so a player too low
    // for a full team hears about the level.
    btnJoin->lockActionClick = [this, isTooLow, isFull] {
        if (isTooLow) Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::REACH_LV_X(teamData_.required_levels));
        else if (isFull) Notify::Instance().ShowText("This team is full");
    };
}

void TeamInfoPopup::BtnJoin() {
    constexpr int kPatience = 5;
    if (!NetMonobehavior::sessionActive)
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork());
    isAsking_ = true;
    ShowButton();
    CSTeamJoinReq request;
    request.team_code = teamData_.code;
    // By the time of the answer the popup may be gone or show another team, hence the Ref and the
    // compared code.
    const auto done = [self = Ref(this), team = teamData_.code](bool isAccepted) {
        if (!self || self->teamData_.code != team) return;
        self->isAsking_ = false;
        // Acceptance by a closed team only means a pending request, so the button then says so;
        // for an open team it stays false.
        self->teamData_.requested = isAccepted && !self->teamData_.open;
        self->ShowButton();
    };
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kPatience, [done, isOpen = teamData_.open](const CSSCResponse& reply) {
        if (!reply.success && !reply.message.empty()) Notify::Instance().ShowText(reply.message);
        if (reply.success && isOpen) Teams::AskForOwn();  // which closes this
        done(reply.success);
    }, [done] { done(false); });
}

void TeamInfoPopup::ShowSample() {
    TeamData team;
    team.code = 1;
    team.name = "Night Owls of Paris";
    team.description = "Friendly team. We play and help every day! Whoever is away for more than a week tells us, please.";
    team.num_member = 27;
    team.max_member = 30;
    team.contribution = 1'012'480;
    team.weekly_helps = 10'348;
    team.required_levels = 50;
    team.open = true;
    for (int i = 0; i < 27; ++i) {
        MemberData& member = team.member_infos.emplace_back();
        member.code = i + 1;
        member.role = i == 0 ? TeamRole::Owner : i < 3 ? TeamRole::CoOwner : TeamRole::Member;
        member.name = i == 1 ? "Wilhelmina the <b>Unready</b>" : i % 2 ? "Mia" : "Leo";
        member.level = 12'140 - i * 300;
        member.avatar_id = i % 8;
        member.frame_id = i % 12;
        member.helps_made = 10'960 - i * 30;
        member.contribution = 101'840 - i * 1000;
    }
    InitData(team);
    OnShow();
}

}  // namespace talmo
