/*
 * Chooses the one banner that follows a level's end and holds it back until Show. Enabling clears
 * the last choice, lets a lost win streak claim OnShowEndGameBanner, and then asks for the weekly
 * board, whose data takes the slot only if it is still empty. Show stops listening and runs
 * whatever is in the slot. MakeRoom relies on the awaitsBoard_ that enabling worked out.
 */
#include "screens/banner/end_game_banner.h"

#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "engine/ui/canvas.h"
#include "gameplay/run/in_game_manager.h"
#include "level/manager/level_manager.h"
#include "net/boards/leaderboard_event_manager.h"
#include "net/session/login_state.h"
#include "screens/banner/weekly_banner.h"
#include "screens/streak/win_streak.h"

namespace talmo {

DESCRIBE(EndGameBannerController)

void EndGameBannerController::OnEnable() {
    OnShowEndGameBanner = {};
    weeklyLeaderboardEndgameBanner->Owner().SetActive(false);
    if (streakBanner) streakBanner->SetActive(false);
    AddEvent();
    GetData();
}
void EndGameBannerController::OnDisable() {
    LeaderBoardEventManager::Instance().GetNewPlayerRankingData.Remove(this, &EndGameBannerController::OnGetBoard);
}

void EndGameBannerController::AddEvent() {
    const int streak = InGameManager::CacheWinStreak();
    if (streakBanner && winStreakProgress && GameConfigService::WinStreakUnlocked() && streak >= 1) {
        OnShowEndGameBanner = [this, streak] {
            streakBanner->SetActive(true);
            streakBanner->SetLocalScale(0);
            Tween::Scale(streakBanner, 1, 0.3f).SetEase(Ease::OutBack).SetRealTime();
            winStreakProgress->DoAnimLostStreak(streak);
        };
    }
    LeaderBoardEventManager::Instance().GetNewPlayerRankingData.Add(this, &EndGameBannerController::OnGetBoard);
}

void EndGameBannerController::GetData() {
    const bool isOpen = LevelManager::GetMaxLevelUnlocked() >= GameConfig::Now().LB_LEVEL_UNLOCK;
    // Has to come after AddEvent: a lost streak has already filled OnShowEndGameBanner by then, so
    // no room is kept for a board.
    awaitsBoard_ = isOpen && Login::Succeeded() && !OnShowEndGameBanner;
    if (isOpen) WeeklyLeaderboardController::GetData();
}

float EndGameBannerController::MakeRoom() {
    if (!panelY_) panelY_ = panel->position.y;
    // Back to the remembered place first, so repeated calls don't add up.
    panel->position.y = *panelY_;
    if (givesWay) givesWay->SetActive(!awaitsBoard_);
    if (!awaitsBoard_) return 1;
    const float room = panel->GetRootCanvas()->GetComponent<Rect>()->Height() - boardHeight;
    // On a canvas 1070 high, with the defaults: room 600, scale 0.5, y 235, so the panel spans -65
    // to 535 and ends where the board begins. The scale is only returned, not applied here.
    const float scale = std::min(1.f, room / (reach.x + reach.y));
    panel->position.y = boardHeight / 2 - scale * (reach.x - reach.y) / 2;
    return scale;
}

void EndGameBannerController::OnGetBoard(const NewPlayerRankingData& board) {
    if (!OnShowEndGameBanner) OnShowEndGameBanner = [this, board] { weeklyLeaderboardEndgameBanner->Show(board); };
}

void EndGameBannerController::Show() {
    OnDisable();
    if (const auto show = std::exchange(OnShowEndGameBanner, {})) show();
}

void EndGameBannerController::Leave() { weeklyLeaderboardEndgameBanner->Leave(); }

}  // namespace talmo
