/*
 * Prepares the lost streak banner on enabling, if streaks are unlocked and there was one, and
 * plays it when Show is called. Show empties the callback as it takes it, so a second call does
 * nothing until the component is enabled again.
 */
#include "screens/streak/end_game_banner.h"

#include "data/config/game_config_service.h"
#include "gameplay/run/in_game_manager.h"
#include "screens/streak/win_streak.h"

namespace talmo {

DESCRIBE(EndGameBannerController)

void EndGameBannerController::OnEnable() {
    OnShowEndGameBanner = {};
    streakBanner->SetActive(false);
    const int streak = InGameManager::CacheWinStreak();
    if (!GameConfigService::WinStreakUnlocked() || streak < 1) return;
    OnShowEndGameBanner = [this, streak] {
        streakBanner->SetActive(true);
        streakBanner->SetLocalScale(0);
        Tween::Scale(streakBanner, 1, 0.3f).SetEase(Ease::OutBack).SetRealTime();
        winStreakProgress->DoAnimLostStreak(streak);
    };
}

void EndGameBannerController::Show() {
    if (const auto show = std::exchange(OnShowEndGameBanner, {})) show();
}

}  // namespace talmo
