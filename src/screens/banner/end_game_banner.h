#pragma once
#include <optional>

#include "engine/core/component.h"

namespace talmo {

class Rect;
class WeeklyLeaderboardEndgameBanner;
class WinStreakProgress;
struct NewPlayerRankingData;

// Stands below the popup that ends a level: the lights of a lost streak go out, or the player climbs on the week's board.
class EndGameBannerController : public Component {
    COMPONENT(EndGameBannerController, Component);
    FIELD(Ref<GameObject>, streakBanner);  // only where a level is lost
    FIELD(Ref<WinStreakProgress>, winStreakProgress);
    FIELD(Ref<WeeklyLeaderboardEndgameBanner>, weeklyLeaderboardEndgameBanner);
    FIELD(Ref<Rect>, panel);                 // of the popup
    FIELD(Vec2, reach){600, 600};            // how far all of it goes above and below the panel's middle
    FIELD(Ref<GameObject>, givesWay);        // to the board; may be missing
    FIELD(float, boardHeight) = 470;

    std::function<void()> OnShowEndGameBanner;  // none: there is nothing to show
    void Show();                                // once, when the popup stands; what comes later stays away
    void Leave();                               // with the popup
    // Where the board comes, the panel makes room above it, and gets smaller on a short screen. Tells its scale.
    float MakeRoom();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void AddEvent();
    void GetData();
    void OnGetBoard(const NewPlayerRankingData& board);

    bool awaitsBoard_ = false;
    std::optional<float> panelY_;  // where it stands without a board
};

}  // namespace talmo
