#pragma once
// The week's board as a strip below a finished level. The player's card counts up and moves past those whom he has passed.
#include <optional>

#include "app/rankings/player_row.h"
#include "engine/motion/tween.h"
#include "net/boards/board_data.h"

namespace talmo {

class DesFxManager;
class Rect;
class ScrollView;
class SpawnPool;
class TextAmountAnimator;
class TimeCountDownFormatDHM;

// A player's card on the strip.
class WLEndgamePlayerUI : public PlayerRow {
    COMPONENT(WLEndgamePlayerUI, PlayerRow);
    FIELD(Ref<GameObject>, rankBadge);        // behind the number, which the first three don't have
    FIELD(Ref<TextAmountAnimator>, score);
    FIELD(Ref<GameObject>, rankUp);           // by how many places he rose
    FIELD(Ref<Text>, rankUpTmp);
    FIELD(Ref<GameObject>, speedLines);       // behind the card that moves

    PlayerLBDataNew Data;
    int rankDiff = 0;  // above 0: rose
    int shownRank = 0;

    void Init(const PlayerLBDataNew& entry, int newRankDiff);
    void SetRank(int rank);
    void SetScore(int newScore);
    void IncreaseScore(int from, int to, float duration);
    void ShowRankDiff();
    Rect& Place() const;
};

class WeeklyLeaderboardEndgameBanner : public Component {
    COMPONENT(WeeklyLeaderboardEndgameBanner, Component);
    FIELD(Ref<Rect>, rect);                     // slides in
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDown);
    FIELD(Ref<WLEndgamePlayerUI>, playerTemplate);
    FIELD(Ref<SpawnPool>, pool);
    FIELD(Ref<ScrollView>, scrollRect);
    FIELD(Ref<Rect>, playerContainer);          // the strip
    FIELD(Ref<GameObject>, fxContainer);
    FIELD(Ref<DesFxManager>, desFx);            // where a trail arrives
    FIELD(std::vector<Ref<GameObject>>, trailsFx);
    FIELD(std::vector<Ref<GameObject>>, trailsStartTrans);
    FIELD(float, contentShowDuration) = 0.35f;
    FIELD(float, offsetY) = -400;
    FIELD(float, spacing) = 20;
    FIELD(Vec2, margins){20, 20};
    FIELD(float, delayToFlyTrailDuration) = 0.2f;
    FIELD(float, flyTrailDuration) = 0.75f;
    FIELD(float, delayToIncreaseScoreDuration) = 0.1f;
    FIELD(float, increaseScoreDuration) = 0.5f;
    FIELD(float, delayMove) = 0.1f;
    FIELD(float, scaleDuration) = 0.25f;
    FIELD(float, movePerRankDuration) = 0.2f;
    FIELD(float, maxMoveDuration) = 1;
    FIELD(Curve, moveCurve) = Ease::InOutQuad;
    FIELD(bool, isChangeRankAnim) = true;       // the others count up too

    // The board that the player saw last.
    static inline std::optional<NewPlayerRankingData> Data;

    void Show(const NewPlayerRankingData& data);
    void Leave();
    void DespawnAll();

    // The own entry stands at another place, counted from 0; -1 leaves all as it is.
    static std::vector<PlayerLBDataNew> GetOldPlayerDatas(std::vector<PlayerLBDataNew> players, int insertPosition);

    const std::vector<Ref<WLEndgamePlayerUI>>& Players() const { return players_; }

protected:
    void OnDisable() override;

private:
    // From the board that the player saw last to the new one, by places from 0.
    struct Way {
        int from = -1, to = -1;
        int points = 0;
        bool IsKnown() const { return from >= 0; }
    };
    Way WayTo(const NewPlayerRankingData& data, const NewPlayerRankingData& before) const;
    void Fill(const NewPlayerRankingData& data, const NewPlayerRankingData& before, const Way& way, float countAt);
    void ResetTrails();
    void FlyTrails(const Way& way, float delay, float duration);
    void MoveOwn(const Way& way, float at);
    void PassOthers(WLEndgamePlayerUI& own, int& cursor, const Way& way);
    float XOf(int place) const;
    float ScrollOf(int place) const;

    std::vector<Ref<WLEndgamePlayerUI>> players_;  // by place, as they stood at first
    Tween showSeq_, leaving_;
    std::vector<Tween> flights_;
};

}  // namespace talmo
