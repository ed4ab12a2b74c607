#pragma once
// The running week: players or teams, the first three on a podium.
#include "engine/motion/tween.h"
#include "social/boards/board.h"

namespace talmo {

class BoardList;
class BubbleChatController;
class LBPlayerRow;
class LBTeamRow;
class Particles;

class RankingLeaderboard : public Board {
    COMPONENT(RankingLeaderboard, Board);
    FIELD(Ref<GameObject>, soloLB);
    FIELD(Ref<GameObject>, teamLB);
    FIELD(Ref<BoardList>, players);
    FIELD(Ref<BoardList>, teams);
    FIELD(std::vector<Ref<LBPlayerRow>>, playerTop);  // the podium, by place
    FIELD(std::vector<Ref<LBTeamRow>>, teamTop);
    FIELD(Ref<Rect>, topContainer);                   // holds that of the players
    FIELD(Ref<BubbleChatController>, bubbles);
    FIELD(Curve, showCurve) = Ease::OutBack;
    FIELD(Ref<Particles>, blinkFx);
    FIELD(float, delaySpawnInterval) = 0.05f;
    FIELD(float, moveRowDuration) = 0.35f;
    FIELD(float, delayDuration) = 0.05f;

    static inline int MyRanking = -1;  // in the latest week's board

    void Open() override;
    void SendCS() override;
    bool IsWaiting() const override;
    void OnControllerDisable() override;

    void StartNewWeek();                          // the old rows make room for the new ones as soon as these are there
    void LeaveWeekBefore(std::int64_t timeEnd);   // the one that shows may be over

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnSelectLeaderboardType(LeaderboardType type) override;

private:
    void OnPlayerRankingData(const NewPlayerRankingData& data);
    void OnTeamRankingData(const SCGetTeamRankingData& data);
    void ShowTab();
    void FillPlayers();
    void FillTeams();
    std::vector<Rect*> GetListPlayerRowForAnimation(bool includeTop) const;
    float Aside() const;
    float SlideIn(bool includeTop);
    void PlayRefresh();
    void EndMotion();
    void LockInput(bool lock);

    std::optional<NewPlayerRankingData> playerRankingData_;
    std::optional<SCGetTeamRankingData> teamRankingData_;
    bool hasFilledPlayers_ = false, hasFilledTeams_ = false;  // with these data
    bool finishAnimate_ = false, isInputLocked_ = false;
    Tween hideSeq_, showSeq_;
};

}  // namespace talmo
