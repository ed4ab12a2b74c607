#pragma once
#include "app/popups/in_game_popup_base.h"
#include "events/pinball/rules/pin_ball_controller.h"
#include "events/pinball/screens/milestone_bar.h"
#include "events/pinball/screens/ticket_flight.h"
#include "events/pinball/table/pin_ball_table.h"

namespace talmo {

class ButtonUIBase;
class EventGuide;
class PinBallTutorial;
class PoppingObject;
class TimeCountDownFormatDHM;

// The event's screen. A pull is settled before the ball moves; all that follows only shows it: the ball's run, the ticket's
// flight, the filling of the bar, the prizes. Who closes the popup meanwhile loses nothing but the sight of it.
class PinBallPopup : public InGamePopupBase {
    COMPONENT(PinBallPopup, InGamePopupBase);
    static constexpr std::string_view File = "PinBall Popup";
    FIELD(Ref<PinBallTable>, table);
    FIELD(Ref<TicketFlight>, ticketFlight);
    FIELD(Ref<MilestoneBar>, milestoneBar);
    FIELD(Ref<TimeCountDownFormatDHM>, countDownFormatDHM);
    FIELD(Ref<Text>, ticketTmp);
    FIELD(Ref<Text>, ballTmp);
    FIELD(Ref<PoppingObject>, ballAmountPopping);
    FIELD(Ref<Text>, xBallAmountTmp);
    FIELD(Ref<Box>, xBallAmountImage);
    FIELD(ContentName<BoxStyleNames>, xBallAmountNormalSpr) = "grey";  // too few balls for it
    FIELD(ContentName<BoxStyleNames>, xBallAmountSelectSpr) = "blue";
    FIELD(Ref<PoppingObject>, xBallAmountPopping);
    FIELD(Ref<GameObject>, lockGo);  // takes all touches but the close button's while a ball runs
    FIELD(Ref<EventGuide>, guide);
    FIELD(Ref<PinBallTutorial>, tutorial);

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;

    void OnChangeBallAmount();
    void OnShowGuide();
    void OnShowRewardGuide();
    void OnToastWait();
    OPERATION(OnChangeBallAmount);
    OPERATION(OnShowGuide);
    OPERATION(OnShowRewardGuide);
    OPERATION(OnToastWait);

    bool CanPull() const { return canPull_; }
    int Multiplier() const;

protected:
    void OnEnable() override;
    void OnCompleteShow() override;

private:
    void Init();
    void TakeNews();
    void BeginTutorial();
    bool CanShowBall() const;
    void ShowBall();
    void HideBall();
    void OnPull();
    void OnPullSuccess();
    void Land(const PinBallPull& pull, MultiplierArea* area);
    void EndRun();
    void OnReset();
    void UpdateBallUI(int balls, bool isAnim);
    void InitxBallAmount(bool isAnim);

    std::int64_t edition_ = 0;  // shown
    int xBallIndex_ = 0, shownBalls_ = 0;
    bool canPull_ = false, isRunning_ = false;
};

}  // namespace talmo
