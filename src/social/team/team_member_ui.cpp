/*
 * Draws the members of a team and carries out what a leader does to one of them. TeamMemberList
 * keeps the members, the player's rights and the one selected code, and its scroll asks it to fill
 * a TeamMemberUI for each index that comes into view. Taps in a row go back to the list through
 * Select, which opens or closes the action panels of the live rows. A successful removal reaches
 * the list by signal, and the list then drops the member and refills.
 */
#include "social/team/team_member_ui.h"

#include "app/audio/audio_manager.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/players/profile_popup.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/scroll_view.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/system_real_time.h"
#include "net/session/future.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"

namespace talmo {

DESCRIBE(TeamMemberUI)
DESCRIBE(TeamMemberList)

void TeamMemberUI::Show(const MemberData& member, int place, const TeamRights& rights, TeamMemberList& list) {
    // The row keeps its own copy, because taps and answers come later, when the list's vector may
    // have been replaced or shortened.
    data_ = member;
    list_ = &list;
    const bool isOwn = member.code == rights.player, isLeader = TeamRole::Is(member.role, TeamRole::Owner);
    // With three badges, place 2 lights the second one, while place 4 lights none and shows its
    // number instead.
    for (int i = 0; i < std::ssize(ranks); ++i) ranks[std::size_t(i)]->SetActive(place == i + 1);
    txtRank->Owner().SetActive(place > std::ssize(ranks));
    txtRank->text = std::to_string(place);
    // The leader's style comes first, so a leader sees himself as leader rather than as own
    // member.
    background->style = isLeader ? "leader_row" : isOwn ? "own_member_row" : "member_row";
    avatar->Init(member.code, member.avatar_id, member.avatar_url, member.frame_id, member.frame_expiration);
    txtName->text = member.name;
    nameController->SetNameStyle(isOwn, member.nameStyleData);
    txtLevel->text = NumberFormatter::FormatWithComma(member.level);
    txtHelps->text = NumberFormatter::FormatWithComma(member.helps_made);
    txtPoints->text = NumberFormatter::FormatWithComma(member.contribution);
    btnCoLeader->SetActive(rights.CanChangeRole(member));
    btnRemove->SetActive(rights.CanRemove(member));
    const bool canManage = rights.CanChangeRole(member) || rights.CanRemove(member);
    txtLastLogin->Owner().SetActive(canManage);
    if (canManage) txtLastLogin->text = TeamRules::LastSeen(SystemRealTime::EpochMilliseconds() - member.last_login);
    ShowRole();
    // A recycled row may still show the panel of its last member, so the open state is taken from
    // the list.
    ShowActions(list.Selected() == member.code);
}

void TeamMemberUI::ShowRole() {
    const bool isLeader = TeamRole::Is(data_.role, TeamRole::Owner), isMember = TeamRole::Is(data_.role, TeamRole::Member);
    txtRole->Owner().SetActive(!isMember && !data_.role.empty());
    txtRole->text = isLeader ? Words::Of("4_Team/LEADER", "Leader") : Words::Of("4_Team/CO_LEADER", "Co-Leader");
    txtCoLeader->text = ZeroZuzirizo_Team::GetTextLeader(!isMember);
}

void TeamMemberUI::ShowActions(bool shown) {
    interactPanel->SetActive(shown);
    stats->SetActive(!shown);
}

// A team that was opened from a profile is only looked at: there is one profile popup, and it lies below.
void TeamMemberUI::BtnInteract() {
    if (!Popups::Get<ProfilePopup>().IsShowing()) list_->Select(data_.code);
}

void TeamMemberUI::BtnViewMemberInfo() {
    AudioManager::OnclickShake();
    list_->Select(0);
    Popups::Get<ProfilePopup>().ShowPlayerProfile(data_.code, false, nullptr);
}

template <class Request>
void TeamMemberUI::Send(std::function<void()> onSuccess) {
    constexpr int kPatience = 5;
    AudioManager::OnclickShake();
    list_->Select(0);
    Request request;
    request.member_code = data_.code;
    const auto future = request.CSMessage::Send(FFuture::PROCESSED, kPatience);
    // Without a future no reply can follow, so the player is told here and onSuccess doesn't run.
    if (!future) return Notify::Instance().UnConnectToServer();
    future->onResponse = [onSuccess = std::move(onSuccess)](const CSSCResponse& reply) {
        if (reply.success) onSuccess();
        else Notify::Instance().ShowText(reply.message);
    };
}

void TeamMemberUI::BtnMakeCoLeader() {
    // The direction is fixed at the tap, so the answer applies what was asked for even if the
    // row's data has changed meanwhile.
    const bool becomes = TeamRole::Is(data_.role, TeamRole::Member);
    const auto done = [self = Ref(this), code = data_.code, becomes] {
        // While the request was under way, scrolling may have given this row to another member,
        // whose role must stay as it is.
        if (!self || self->data_.code != code) return;
        self->data_.role = becomes ? TeamRole::CoOwner : TeamRole::Member;
        self->ShowRole();
    };
    if (becomes) Send<CSSetCoLeader>(done);
    else Send<CSRemoveCoLeader>(done);
}

void TeamMemberUI::BtnKickMember() {
    // The member is captured by value, since the row may show someone else when the answer comes.
    Send<CSTeamRemoveMember>([member = data_] {
        Notify::Instance().OnShowToast(Words::Of("8_Toast/REMOVED_FROM_TEAM", "{data.name} has been removed from the team")
                                           .With("{data.name}", WithoutMeaning(member.name)));
        // The list drops the member at once through this signal; the request after it fetches the
        // team's new state.
        TeamEventManager::Instance().OnRemoveMember(member);
        Teams::AskForOwn();
    });
}

// --- The list

void TeamMemberList::OnCreate() {
    scroll->OnRow<TeamMemberUI>([this](TeamMemberUI& row, int index) {
        row.Show(members_[std::size_t(index)], index + 1, rights_, *this);
    });
    scroll->ScrollRect().onChange.Add(this, &TeamMemberList::OnScroll);
}

void TeamMemberList::OnScroll(Vec2) {
    // Select also stops the scroll, so it is called only while something is open; otherwise each
    // drag would be halted at once.
    if (selected_ != 0 && scroll->ScrollRect().IsDragging()) Select(0);
}

void TeamMemberList::OnEnable() { ListenWhileEnabled(TeamEventManager::Instance().OnRemoveMember, this, &TeamMemberList::OnRemoved); }
void TeamMemberList::OnDisable() {
    selected_ = 0;
}

void TeamMemberList::Show(const TeamData& team) {
    // The exchange stores the new code and tells whether this is a refresh. A refresh keeps the
    // selection and the scroll position, another team starts at the top with nothing open.
    const bool isSame = std::exchange(team_, team.code) == team.code;
    members_ = team.member_infos;
    rights_ = TeamRights::Of(team, DataManager::Instance().User().code);
    if (!isSame) selected_ = 0;
    Fill(isSame ? scroll->CachingIndex() : 0);
}

void TeamMemberList::Fill(int from) {
    scroll->ResetAll();
    // After a removal the old index may lie past the end: 12 becomes 9 for ten members. The inner
    // max keeps the upper bound at 0 for an empty list, as clamp needs ordered bounds.
    scroll->Init(int(members_.size()), std::clamp(from, 0, std::max(0, int(members_.size()) - 1)));
}

void TeamMemberList::OnRemoved(const MemberData& member) {
    const auto gone = std::ranges::find(members_, member.code, &MemberData::code);
    if (gone == members_.end()) return;
    members_.erase(gone);
    selected_ = 0;
    Fill(scroll->CachingIndex());
}

void TeamMemberList::Select(int member) {
    // Selecting 7 twice gives 7, then 0; selecting 0 gives 0 in either case.
    selected_ = member == selected_ ? 0 : member;
    scroll->ScrollRect().Stop();
    // Only rows that exist now are told; others ask for the selection when they are filled.
    for (const Ref<RecyclableBase>& row : scroll->Items())
        if (auto* view = row->GetComponent<TeamMemberUI>()) view->ShowActions(view->Code() == selected_ && selected_ != 0);
}

}  // namespace talmo
