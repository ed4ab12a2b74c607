/*
 * Prepares the start of a level, either as a popup with boosters, streak and difficulty, or
 * without being shown at all. Init stores the level's data and has to come before both OnShow and
 * ForcePlaySuccess, which rely on it. The play button, the rewarded ad and the forced start all
 * end in OnPlaySuccess, which lets one start through, runs the stored action, closes the popup and
 * hands boosters and starting level to the run.
 */
#include "screens/flow/intro_popup.h"

#include "app/audio/audio_manager.h"
#include "app/localization/texts.h"
#include "app/neighbours.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "app/toasts/notify.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "screens/flow/pre_booster_toggle.h"
#include "screens/flow/start_level.h"
#include "screens/streak/win_streak.h"
#include "services/ads/ads_manager.h"
#include "services/ads/ads_recommend_popup.h"

namespace talmo {

DESCRIBE(IntroPopup)

// The current level begins by itself, but for one full of coins: that is a treat to be opened by hand.
static const Fill forcePlay(HomeScreen::forcePlay, [](bool resetProgressBar) {
    DataManager& player = DataManager::Instance();
    IntroPopup& intro = Popups::Get<IntroPopup>();
    intro.Init(player.CurrentLevel(), player.Game().winStreak, {});
    // Init has gone before, as the forced start still reads whether this is a coin level.
    if (!GameConfigService::IsBonusCoinLevel(player.CurrentLevel())) return intro.ForcePlaySuccess(resetProgressBar);
    LevelCover::end();
    intro.OnShow();
});

void IntroPopup::Init(int level, int winStreak, std::function<void()> playSuccessAction) {
    level_ = level;
    winStreak_ = winStreak;
    isCoinLevel_ = GameConfigService::IsBonusCoinLevel(level);
    // Kept until the level starts and then used up, so each Init has to bring its own.
    playSuccessAction_ = std::move(playSuccessAction);
}

void IntroPopup::OnShow() {
    isLeaving_ = false;
    levelTmp->text = ZeroZuzirizo_Shared::LevelX(level_);
    // A level full of coins counts as normal here, so the row for hard levels stays hidden
    // whatever type the config gives it.
    const LevelType type = isCoinLevel_ ? LevelType::Normal : GameConfigService::GetLevelType(level_);
    // The type's number is the index, so `looks` must follow the enum's order with the coin look
    // last: of four looks, index 3. The list mustn't be empty, or size() - 1 would wrap around to
    // a huge index.
    ShowLook(isCoinLevel_ ? looks.size() - 1 : std::size_t(type));
    hardRow->SetActive(type != LevelType::Normal);
    // A normal level gets the "Hard" text too, but its row is switched off above.
    hardTmp->text = type == LevelType::SuperHard ? Words::Of("9_Popups/INTRO.SUPER_HARD", "Super hard level")
                                                 : Words::Of("9_Popups/INTRO.HARD", "Hard level");
    bonusCoinTmp->text = "+" + std::to_string(GameConfigService::GetCoinBonusByLevelType(type));
    coinRow->SetActive(isCoinLevel_);
    boosters->SetActive(!isCoinLevel_);
    winStreakPanel->Owner().SetActive(!isCoinLevel_);
    winStreakPanel->RefreshWinStreakField(GameConfigService::WinStreakUnlocked(), GameConfigService::WinStreakUnlockLevel(), winStreak_);
    playLv3Button->SetActive(!isCoinLevel_ && GameConfigService::ZaduLv3Unlocked() &&
                             AdsManager::CanShowRewardNow(AdsManager::RewardAdsType::Play_Lv3_RW));
    InGamePopupBase::OnShow();
    lightningToggle->Reset();
    chronoToggle->Reset();
}

void IntroPopup::ShowLook(std::size_t index) {
    for (std::size_t i = 0; i < looks.size(); ++i) {
        // Switching the others off in the same pass leaves one mascot on, whichever look was shown
        // before. The light is optional, the mascot isn't.
        looks[i].mascot->SetActive(i == index);
        if (looks[i].light) looks[i].light->SetActive(i == index);
    }
    panel->style = looks[index].panel;
    band->style = looks[index].band;
    levelTmp->style = looks[index].title;
}

void IntroPopup::OnPlayClick() {
    const auto play = [self = Ref(this)] {
        if (self) self->OnPlaySuccess(1, true);
    };
    // The ad suggestion comes between button and level only outside coin levels, and it carries
    // `play` along to run later. After a refill `play` is called directly, without the suggestion.
    WithALife([isCoinLevel = isCoinLevel_, play] {
        if (isCoinLevel || !AdsRecommendPopup::IsShowAdsRcm()) return play();
        AdsRecommendPopup& news = Popups::Get<AdsRecommendPopup>();
        news.PlayWithAdsAction = play;
        news.OnShow();
    }, play);
}

void IntroPopup::OnPlayLv3Click() {
    // Nothing is passed for after a refill, so the player returns to this popup and chooses the ad
    // again.
    WithALife([self = Ref(this)] {
        if (!AdsManager::IsVideoRewardAvailable())
            return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::AdsNotAvailable_PleaseTryAgainLater());
        AdsManager::ShowVideoReward(AdsManager::RewardAdsType::Play_Lv3_RW, [self] {
            if (self) self->OnPlaySuccess(3, true);
        }, "Play Lv3 Intro Popup RW", DataManager::Instance().CurrentLevel());
    }, {});
}

void IntroPopup::ForcePlaySuccess(bool resetProgressBar) {
    // OnShow is skipped on this path, so its resets are repeated here. With the flag still true
    // from an earlier start, OnPlaySuccess would return at once and no level would begin.
    isLeaving_ = false;
    lightningToggle->Reset();
    chronoToggle->Reset();
    OnPlaySuccess(1, resetProgressBar);
}

void IntroPopup::OnPlaySuccess(int startZaduLevel, bool resetProgressBar) {
    if (std::exchange(isLeaving_, true)) return;
    // A first free use of a booster is over once the level has begun with it.
    for (const UIPreBoosterToggle* toggle : {lightningToggle.Get(), chronoToggle.Get()})
        if (!isCoinLevel_ && toggle->IsTUT()) DataManager::Instance().SetBoosterTUTComplete(toggle->boosterType);
    // Emptied before it is called, so it runs once at most, and an Init made from inside it can
    // store a new action without losing it.
    if (auto action = std::exchange(playSuccessAction_, {})) action();
    OnClose();
    // Must come before PlayCurrentLevel, so that the run can start with the chosen boosters and
    // level.
    UIPreBoosterToggle::Apply(*lightningToggle, *chronoToggle);
    InGameManager::Instance().SetDefaultLevel(startZaduLevel);
    PlaySceneManager::Instance().PlayCurrentLevel(resetProgressBar);
    AudioManager::Instance().Play(AudioManager::SoundName::Level_Start_Button);
}

void IntroPopup::ShowSample() {
    Init(15, 2, {});
    OnShow();
}

}  // namespace talmo
