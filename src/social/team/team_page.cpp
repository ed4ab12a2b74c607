/*
 * Decides what the home screen's team page shows and what its tab signals. TeamPopupManager picks
 * one of four panels from the player's level, the link and his membership, and picks again when
 * one of these changes. Team messages that arrive while the page isn't in view set a stored unread
 * flag, which selecting the page clears. The tab reads that flag for its dot and shares the level
 * test with the page for its lock.
 */
#include "social/team/team_page.h"

#include "app/localization/texts.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/listening.h"
#include "engine/core/templates.h"
#include "foundation/singletons/event_manager.h"
#include "home/menu/menu_ui.h"
#include "net/link/net_monobehavior.h"
#include "net/teams/team_event_manager.h"

namespace talmo {

DESCRIBE(TeamPopupManager)
DESCRIBE(TeamPage)
DESCRIBE(TeamLockingPopup)
DESCRIBE(TeamNavigatorField)
namespace {

constexpr std::string_view kUnread = "NEW_MESS";
TeamEventManager& Hub() { return TeamEventManager::Instance(); }

void SetUnread(bool isUnread) {
    // Stored before the signal goes out, because the tab's hasNotice reads the preference and not
    // the signal's argument.
    Preferences::SetInt(kUnread, isUnread);
    Hub().CheckTeamNotice(isUnread);
}

bool IsOnTeamPage() {
    if (MenuUI::IsNullUnchecked() || !MenuUI::Instance().Owner().IsActive()) return false;
    const PageBase* page = MenuUI::Instance().pageManager->Nav->CurrentPage();
    // No current page counts as being elsewhere, so the message is marked unread.
    return page && page->GetType().Is(TeamPage::StaticType());
}

const Templates::InPlaceOf page("home/pages/team", "social/team/page");
const Templates::InPlaceOf tab("home/pages/team_tab", "social/team/tab");

// This listener belongs to the program and not to the page, so messages count even while no page
// object exists.
const SignalToken unread = Hub().TeamMessage.Add([](const struct RoomMessageInfo&) {
    if (!IsOnTeamPage()) SetUnread(true);
});

}  // namespace

void TeamPage::OnSelect() {
    manager->OnPopupOpen();
    SetUnread(false);
}

// --- What the page shows

void TeamPopupManager::OnCreate() {
    // These stay connected from creation to destruction, even while the page is disabled. The
    // handlers test for that themselves, and OnSelect catches up on what they skipped.
    Hub().TeamJoin.Add(this, &TeamPopupManager::Refresh);
    Hub().TeamKick.Add(this, &TeamPopupManager::Refresh);
    DataManager::OnLoginSuccessEvent.Add(this, &TeamPopupManager::Refresh);
    EventManager::Instance().OnDisconnect.Add(this, &TeamPopupManager::OnDisconnect);
}
void TeamPopupManager::OnDestroy() {
    Hub().TeamJoin.Remove(this, &TeamPopupManager::Refresh);
    Hub().TeamKick.Remove(this, &TeamPopupManager::Refresh);
    DataManager::OnLoginSuccessEvent.Remove(this, &TeamPopupManager::Refresh);
    // The event manager may be gone before this object when the program ends.
    if (!EventManager::IsNull()) EventManager::Instance().OnDisconnect.Remove(this, &TeamPopupManager::OnDisconnect);
}

void TeamPopupManager::OnPopupOpen() {
    const bool isOnline = NetMonobehavior::sessionActive;
    // The order is the priority: a player below the level sees the lock even when offline, and
    // membership matters only with a live session.
    Show(TeamLockingPopup::IsLocked() ? teamlocking : !isOnline ? noInternetPopup : Teams::HasOwn() ? myTeamUI : teamUIPopup);
}

void TeamPopupManager::OnDisconnect() {
    if (IsActiveAndEnabled() && !TeamLockingPopup::IsLocked()) Show(noInternetPopup);
}

void TeamPopupManager::Show(const GameObject* panel) {
    // The argument has to be one of these four; any other would hide them all.
    for (const Ref<GameObject>& one : {teamlocking, noInternetPopup, myTeamUI, teamUIPopup}) one->SetActive(one == panel);
}

// --- Below the level that opens it

int TeamLockingPopup::ConditionLevel() { return GameConfig::Now().TEAM_UNLOCK_LEVEL; }
// With an unlock level of 20, level 19 is locked and level 20 is open.
bool TeamLockingPopup::IsLocked() { return DataManager::Instance().CurrentLevel() < ConditionLevel(); }

void TeamLockingPopup::OnEnable() { lockConditionTmp->text = ZeroZuzirizo_Team::ReachLevel(ConditionLevel(), yellowColor); }

void TeamNavigatorField::OnCreate() {
    // The flag can outlast the membership, so the dot also asks for a team.
    hasNotice = [] { return Preferences::GetInt(kUnread) == 1 && Teams::HasOwn(); };
}
void TeamNavigatorField::OnEnable() {
    ListenWhileEnabled(Hub().CompleteLevelAction, this, &TeamNavigatorField::ResetUI);
    ListenWhileEnabled(Hub().CheckTeamNotice, this, &TeamNavigatorField::CheckTeamNotice);
    // Levels and messages may have changed while the tab was disabled and heard no signals.
    ResetUI();
    RefreshDot();
}

void TeamNavigatorField::ResetUI() {
    const bool isLocked = TeamLockingPopup::IsLocked();
    tmp->text = ZeroZuzirizo_Home::Level(TeamLockingPopup::ConditionLevel());
    tmp->Owner().SetActive(isLocked);
    coverBtn->SetActive(isLocked);
}

void TeamNavigatorField::ShowToast() { Notify::Instance().UnlockAtLevel(TeamLockingPopup::ConditionLevel()); }

}  // namespace talmo
