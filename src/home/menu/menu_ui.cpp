/*
 * Ties the home screen's buttons and news from elsewhere to its pages, the queue of waiting
 * popups, the way into a level and the flight of rewards. When the home screen is shown, the home
 * page is selected and the queue starts; a tap on play ends that queue and opens the intro popup.
 * Rewards fly as their popup closes, through its beforOnClose. The small components switch objects
 * on and off by hour, by level and by a shared count of those that want the counters gone.
 */
#include "home/menu/menu_ui.h"

#include "app/buttons/button_ui_base.h"
#include "app/flights/fly_rewards.h"
#include "app/neighbours.h"
#include "app/players/avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "home/badge/zadu_level_ui.h"
#include "home/buttons/home_button.h"
#include "home/pages/page_manager.h"
#include "home/pages/shop_page.h"
#include "home/queue/flow_menu_action_controller.h"
#include "home/schedule/show_sequential_events.h"
#include "level/manager/level_manager.h"
#include "screens/flow/intro_popup.h"
#include "screens/flow/settings_popups.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(MenuUI)
DESCRIBE(CountersAway)
DESCRIBE(HomeBgUpdater)
DESCRIBE(HomePlayButtonUpdater)

namespace {

// The page is chosen before the queue starts, because a popup that opened first would make
// OnSelectPanel refuse the change.
const Fill shown(HomeScreen::shown, [] {
    MenuUI& menu = MenuUI::Instance();
    menu.pageManager->OnSelectHome();
    menu.CheckAndSpamPopup();
});

const Fill play(HomeScreen::play, [](std::function<void()> onPlaySuccess) { MenuUI::Instance().OnPlayClick(onPlaySuccess); });

}  // namespace

// The count is shared by all that hide the counters: with two of them on it is 2, and when one
// goes it is 1 and the counters stay away until it is 0. It is kept up even while there is no
// menu.
void CountersAway::Hide(int change) {
    hiders_ += change;
    if (!MenuUI::IsNullUnchecked() && MenuUI::Instance().counters) MenuUI::Instance().counters->SetActive(hiders_ == 0);
}

void MenuUI::OnCreate() {
    Singleton::OnCreate();
    playButton->onClick.Add([this] { OnPlayClick(); });
    settingsButton->onClick.Add([] { Popups::Get<SettingsPopup>().OnShow(); });
    pageManager->onHomeComes.Add([this] { zaduLevelUI->PlayRivireAnim("appear", true); });
}

void MenuUI::OnEnable() {
    Input::SetMultiTouch(false);  // a second finger would open, buy or dig what the first one's tap has just changed
    ListenWhileEnabled(SystemRealTime::OnGetSystemTimeEvent, this, &MenuUI::CheckAndShowClientEvent);
    // Asked at once as well, since the server's time may have come before the listener was there.
    CheckAndShowClientEvent();
    LevelCustomController::GetEloDif();
    ShowSequentialEvents::ShowSeqEventsManager::Instance().CheckAndRefreshEvents();
    RefreshPlayButton();
    ShowAvatar();
    ListenWhileEnabled(DataManager::OnLoginSuccessEvent, this, &MenuUI::ShowAvatar);  // with an account the player gets a number
}

void MenuUI::OnDisable() {
    Input::SetMultiTouch(true);
}

void MenuUI::ShowAvatar() {
    if (avatarUI) avatarUI->ShowLocalPlayer();
}

void MenuUI::CheckAndShowClientEvent() {
    if (!SystemRealTime::GetServerTimeSuccess()) return;
    LiveEvents::changed.RaiseGuarded();
    DataManager::Instance().SaveNews_Server();
}

void MenuUI::RefreshPlayButton() {
    playButtonUpdater->Init(int(GameConfigService::GetLevelType(DataManager::Instance().CurrentLevel())));
}

// EndVisit also raises the queue's visit number, so a popup of the queue that closes later brings
// up no next one.
void MenuUI::OnPlayClick(std::function<void()> onPlaySuccess) {
    flow->EndVisit();  // whoever wants to play is held up by nothing more
    DataManager& player = DataManager::Instance();
    IntroPopup& intro = Popups::Get<IntroPopup>();
    intro.Init(player.CurrentLevel(), player.Game().winStreak, std::move(onPlaySuccess));
    intro.OnShow();
}

// Holds the popup by Ref, since it may be gone by the time the player goes on into the level.
void MenuUI::PlayFrom(PopupBase& popup) {
    OnPlayClick([popup = Ref(&popup)] {
        if (popup) popup->OnClose();
    });
}

// Does not count as a click, so a running queue does not stop it, but a slide or an open popup
// does.
void MenuUI::OpenShop() { pageManager->SelectFirst(ShopPage::StaticType()); }

void MenuUI::CheckAndSpamPopup() {
    AdsManager::HideBanner();
    AdsManager::ShowBanner();
    flow->StartFlowActions();
}

void MenuUI::SetupAndFlyReward(float delay, const std::vector<Ref<RewardUI>>& rewardUIs, std::function<void()> onComplete) {
    flyRewards->PlayReward(rewardUIs, delay, std::move(onComplete));
}
void MenuUI::SetupAndFlyRemainInCacheReward(float delay, const std::vector<RewardData>& rewards, std::function<void()> onComplete) {
    flyRewards->PlayAllRewardRemainInCache(rewards, delay, std::move(onComplete));
}
// Replaces whatever beforOnClose the popup had. If the home screen is gone when the popup closes,
// onComplete is still called, so that what waits for it goes on.
void MenuUI::FlyOnceSeen(RewardPopup& popup, std::function<void()> onComplete) {
    popup.beforOnClose = [&popup, onComplete = std::move(onComplete)] {
        if (!IsNullUnchecked()) Instance().SetupAndFlyReward(0.1f, popup.RewardUIs(), onComplete);
        else if (onComplete) onComplete();
    };
}

RewardPopup& MenuUI::OpenChest(ChestIconRW& chest, std::function<void()> onComplete) {
    const std::vector<RewardData> rewards = chest.MultipleReward().rewardDatas;
    RewardPopup& popup = RewardPopup::PresentChest(chest);
    FlyOnceSeen(popup, onComplete);
    // Wraps the callback that FlyOnceSeen has just set, so it must come after that call. Without
    // cards, or without a home screen, the earlier one runs; otherwise the flight starts from the
    // copied reward data. One path or the other runs, so onComplete is not handed on twice.
    popup.beforOnClose = [&popup, rewards, onComplete, fly = popup.beforOnClose] {
        if (!popup.HasCards() || IsNullUnchecked()) return fly();
        Instance().SetupAndFlyRemainInCacheReward(0.1f, FlyRewards::GetNonRewardCardPackData(rewards), onComplete);
    };
    return popup;
}

// --- Looks ------------------------------------------------------------------------------------------

int HomeBgUpdater::BandAt(int hour, int bandCount) {
    // With starts 5,11,18 and three bands, hour 11 gives 1 and hour 20 gives 2. Hour 3 lies before
    // the first start and so belongs to the last band, 2. Starts beyond the number of bands fall
    // to the last one too.
    std::vector<int> starts = SplitInts(GameConfig::Now().BG_TIME, ',');
    if (starts.empty() || bandCount == 0) return -1;
    // upper_bound works only on sorted starts, whatever order the config has them in.
    std::sort(starts.begin(), starts.end());
    const auto band = std::upper_bound(starts.begin(), starts.end(), hour) - starts.begin() - 1;
    return band < 0 ? bandCount - 1 : std::min(int(band), bandCount - 1);
}

void HomeBgUpdater::OnEnable() {
    const bool isCoinLevel = GameConfigService::IsBonusCoinLevel(LevelManager::GetMaxLevelUnlocked());
    const int band = BandAt(DateTime::Now().Hour(), int(bands.size()));
    if (coinBand) coinBand->SetActive(isCoinLevel);
    // Before a coin level the loop runs even with band -1, so that all bands go off and leave the
    // sky to coinBand.
    if (!isCoinLevel && band < 0) return;
    for (int i = 0; i < std::ssize(bands); ++i) bands[std::size_t(i)]->SetActive(!isCoinLevel && i == band);
}

void HomePlayButtonUpdater::Init(int levelType) {
    // A type without a look of its own, such as 3 with three looks, leaves all of them off.
    for (int i = 0; i < std::ssize(looks); ++i) looks[std::size_t(i)]->SetActive(i == levelType);
}

}  // namespace talmo
