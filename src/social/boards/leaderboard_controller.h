#pragma once
// The home screen's page of rankings: the week's, all players, all teams, and friends.
#include <optional>

#include "data/catalogue/reward_data.h"
#include "engine/motion/tween.h"
#include "home/pages/page_manager.h"
#include "net/boards/board_data.h"

namespace talmo {

class Board;
class EventGuide;
class LBNameToggle;
class LBPlayerRow;
class RankingLeaderboard;
class TimeCountDownFormatDHM;

// The weeks that have ended since the player looked. They are settled one after another; then he sees all that they have
// brought, and how the last one ended.
struct EndedWeeks {
    PlayerLBDataNew place;
    MultipleRewardData prizes;
};

class LeaderboardController : public Component {
    COMPONENT(LeaderboardController, Component);
    FIELD(Ref<RankingLeaderboard>, rankingLB);
    FIELD(std::vector<Ref<Board>>, boards);      // by LeaderboardName
    FIELD(Ref<LBNameToggle>, defaultLBName);
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDown);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<GameObject>, noInternet);
    FIELD(Ref<GameObject>, soloEndWeek);         // how the player stood when the week ended
    FIELD(Ref<GameObject>, lockPopup);
    FIELD(Ref<GameObject>, loadingObj);
    FIELD(Ref<LBPlayerRow>, playerEndRow);
    FIELD(Ref<Text>, unlockTmp);
    FIELD(Ref<EventGuide>, guide);

    static inline std::optional<NewRankingData> Data;  // the latest
    LeaderboardName lbName = LeaderboardName::Ranking;

    void Open();
    void EnableLoading(bool loading);
    void SetNewTimeEnd(std::int64_t timeEnd);
    void CloseSoloEndWeek();
    OPERATION(CloseSoloEndWeek);
    void RemoveAction();

protected:
    void OnDisable() override;

private:
    Task OpenWhenConnected();
    void OpenStep();
    void GuideStep();
    void EndWelcome();
    void OnLogin();
    void OnSelectLeaderboard(LeaderboardName name);
    void OnGetMyRankingData(const NewRankingData& data);
    void CheckEndTime();
    void CountDown(std::int64_t milliseconds);
    void AskForStanding(float delay);
    void SettleWeek();
    void TakePrize();
    void ShowEndedWeeks();
    void ShowEndPanel();

    bool isOpen_ = false;
    bool isWelcome_ = false;                     // the name or the guide shows; the week's prize comes after them
    std::optional<EndedWeeks> ended_;
    std::optional<MultipleRewardData> claimed_;  // the last one's prize, on its way
    std::int64_t settledWeek_ = 0;               // the server has answered for it
    TaskHandle connecting_;
    Tween asking_;
};

class RankingPage : public PageBase {
    COMPONENT(RankingPage, PageBase);
    FIELD(Ref<LeaderboardController>, controller);
    void OnSelect() override;
    void OnDeselect() override;
};

// Its tab at the foot, with a dot while the end of a week waits there.
class RankingNavigatorField : public NavigatorField {
    COMPONENT(RankingNavigatorField, NavigatorField);

protected:
    void OnEnable() override;

private:
    void OnStanding(const NewRankingData&) { RefreshDot(); }
};

}  // namespace talmo
