/*
 * Lets a player browse random teams or search by name, and opens the team whose row is tapped. The
 * two panels send their requests without waiting for a result; the answers come back through
 * TeamEventManager signals and go to TeamRows, which reuses its row objects. TeamListUI repeats
 * its question until an answer hides the loading sign. TeamUIPopup ties each tab to the panel with
 * the same index.
 */
#include "social/team/team_list.h"

#include "app/players/team_avatar_ui.h"
#include "app/toasts/notify.h"
#include "engine/core/listening.h"
#include "foundation/text/characters.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"

namespace talmo {

DESCRIBE(TeamRowUI)
DESCRIBE(TeamRows)
DESCRIBE(TeamListUI)
DESCRIBE(SearchTeamUI)
DESCRIBE(TeamUIPopup)
namespace {

void Search(std::string name) {
    CSTeamSearch request;
    request.team_name = std::move(name);
    request.Send();
}

}  // namespace

void TeamRowUI::Init(int team, int logoIndex, const std::string& name, int members, int maxMembers) {
    team_code = team;
    logo->InitAvatar(team, logoIndex, false);
    txtName->text = name;
    const bool isFull = members >= maxMembers;
    txtMembers->Owner().SetActive(!isFull);
    txtFull->Owner().SetActive(isFull);
    // Both labels get the same text, such as 30/30, and the lines above decide which one is
    // visible.
    txtMembers->text = txtFull->text = std::to_string(members) + '/' + std::to_string(maxMembers);
}

void TeamRowUI::ViewTeamInfo() { Teams::View(team_code); }

// --- Rows

void TeamRows::Clear() {
    // The tween has to end first, or it would go on moving rows that are about to be filled again.
    showSeq_.Kill();
    for (std::size_t i = 0; i < count_; ++i) rows_[i]->Owner().SetActive(false);
    count_ = 0;
    nothing->SetActive(false);
}

void TeamRows::Begin(bool isEmpty) {
    Clear();
    nothing->SetActive(isEmpty);
}

TeamRowUI& TeamRows::Add() {
    // The pool grows only when every row is in use: after 20 teams a list of 5 takes the first
    // five rows again, and a list of 21 creates one more.
    if (count_ == rows_.size()) rows_.push_back(Instantiate(*rowTemplate, container));
    TeamRowUI& row = *rows_[count_++];
    row.Owner().SetActive(true);
    // A slide that was killed halfway may have left this reused row aside.
    row.RectContainer->SetPosition({0, 0});
    return row;
}

void TeamRows::SlideIn() {
    constexpr float kAside = 200;
    // Rows start their own container's width plus 200 to the side: 1000 for a width of 800. Row 3
    // sets off after 0.15 seconds and arrives at 0.5.
    const float width = Rect::Of(*container)->Width() + kAside;
    showSeq_ = Tween::Sequence(this).SetRealTime();
    for (std::size_t i = 0; i < count_; ++i) {
        rows_[i]->RectContainer->SetPosition({width, 0});
        showSeq_.Insert(float(i) * delaySpawnInterval, Tween::MoveRect(rows_[i]->RectContainer, Vec2(0), moveRowDuration).SetEase(Ease::OutBack));
    }
}

void TeamRows::OnDisable() {
    showSeq_.Kill();
    for (const Ref<TeamRowUI>& row : rows_) row->RectContainer->SetPosition({0, 0});
}

// --- Any teams

void TeamListUI::OnCreate() {
    inputTeamName->onSubmit.Add([this](const std::string&) { BtnSearch(); });
}

void TeamListUI::OnEnable() {
    ListenWhileEnabled(TeamEventManager::Instance().GetNewTeamList, this, &TeamListUI::OnGetTeamList);
    ListenWhileEnabled(TeamEventManager::Instance().TeamSearch, this, &TeamListUI::OnScSearchTeam);
    // Only the first random list after opening slides in; OnGetTeamList takes the flag and clears
    // it.
    isShowAnim_ = true;
    inputTeamName->SetSilently("");
    AskForAny();
}

void TeamListUI::AskForAny() {
    rows->Clear();
    // This sign is also the loop condition of AskUntilAnswered, so it must be on before the task
    // starts.
    loading->SetActive(true);
    // Without this, a second call would leave two loops asking side by side.
    asking_.Stop();
    asking_ = StartTask(AskUntilAnswered());
}

// An answer gets lost with the link.
Task TeamListUI::AskUntilAnswered() {
    constexpr float kPatience = 5;
    // A random list or a search result ends the loop by hiding the sign. Otherwise it asks again
    // after five seconds, and not before link and login are back.
    while (loading->IsActive()) {
        CSTeamNewRandomListCompress().Send();
        co_await RealSeconds(kPatience);
        co_await Until([] { return NetMonobehavior::sessionActive && Login::Succeeded(); });
    }
}

void TeamListUI::OnGetTeamList(const std::vector<TeamDataSort>& teams) {
    loading->SetActive(false);
    rows->Show(teams, std::exchange(isShowAnim_, false));
}

void TeamListUI::OnScSearchTeam(const SCTeamSearch& found) {
    loading->SetActive(false);
    rows->Show(found.team_infos, false);
}

void TeamListUI::BtnSearch() {
    if (Trim(inputTeamName->text).empty()) AskForAny();
    else Search(inputTeamName->text);
}

// --- A certain one

void SearchTeamUI::OnCreate() {
    inputName->onSubmit.Add([this](const std::string&) { BtnSearch(); });
}

void SearchTeamUI::OnEnable() {
    ListenWhileEnabled(TeamEventManager::Instance().TeamSearch, this, &SearchTeamUI::OnScSearchTeam);
    inputName->SetSilently("");
    suggestion->SetActive(true);
    rows->Clear();
}

void SearchTeamUI::OnScSearchTeam(const SCTeamSearch& found) {
    suggestion->SetActive(false);
    rows->Show(found.team_infos, false);
}

void SearchTeamUI::BtnSearch() {
    if (Trim(inputName->text).empty()) Notify::Instance().ShowText("Team name cannot be empty!");
    else Search(inputName->text);
}
void SearchTeamUI::BtnSuggest() { Search(""); }

// --- The panels

void TeamUIPopup::OnCreate() {
    for (std::size_t i = 0; i < tabs.size(); ++i) tabs[i]->onChange.Add([this, i](bool on) { panels[i]->SetActive(on); });
}

void TeamUIPopup::OnEnable() {
    tabs.front()->SetOn(true);
    // Panels are set directly too, so they match the tabs even if switching the first tab on
    // changed nothing.
    for (std::size_t i = 0; i < panels.size(); ++i) panels[i]->SetActive(tabs[i]->on);
}

}  // namespace talmo
