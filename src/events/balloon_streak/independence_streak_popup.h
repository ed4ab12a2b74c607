#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text.h"
#include "events/balloon_streak/independence_streak_controller.h"

namespace talmo {

class EventGuide;
class Figure;
class IndependenceRow;
class InfScroll;
class Slider;
class TimeCountDownFormatDHM;

// The way up through the clouds, with the player on his balloons. After a level it shows what that has changed.
class IndependenceStreakPopup : public InGamePopupBase {
    COMPONENT(IndependenceStreakPopup, InGamePopupBase);
    static constexpr std::string_view File = "FlowerRisePopup";
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDown);
    FIELD(Ref<InfScroll>, scroll);           // of places, the last one on top
    FIELD(Ref<Rect>, player);                // among the rows
    FIELD(Ref<Figure>, character);
    FIELD(Ref<GameObject>, upArrow);
    FIELD(Ref<GameObject>, downArrow);
    FIELD(Ref<Text>, streakTMP);
    FIELD(Ref<Text>, maxStreakTMP);
    FIELD(Ref<Slider>, progress);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<GameObject>, playBtn);
    FIELD(Ref<GameObject>, continueBtn);
    FIELD(Ref<EventGuide>, guide);
    FIELD(float, startBelow) = 532;          // from the first place down to the ground
    FIELD(float, playerAt) = 0.61f;          // of the view's height, from above

    void OnShow() override;
    void OnClose() override;
    void EndGameShow(const StreakChange& change, std::function<void()> onClosed);  // over the result of a level
    IndependenceStreakPopup& WithIntro();  // the next time: the player has just joined
    void ShowSample() override;
    void OnPlay();
    OPERATION(OnPlay);

protected:
    bool IsAnimateBackground() const override { return false; }

private:
    Task ShowIntro();
    Task ShowChange(StreakChange change);
    Task LoseBalloon(int left);
    Task Move(int from, int to);
    void ShowReward();

    void ShowTrack(int place);
    void ColourRows(int place);
    IndependenceRow* RowOf(int place) const;
    bool IsReceived(int place) const;
    float DepthOf(int place) const;   // below the track's top
    float ScrollTo(int place) const;
    void StandAt(int place);
    void ShowDetail();
    void ShowPlay();

    void BalloonIdle(int balloons, int place);
    Task DelaySetIdleAnim(float seconds);

    int place_ = 0;     // as shown
    int balloon_ = 1;
    int closed_ = 0;    // the milestone whose chest is about to be opened
    bool isHurried_ = false;  // a first tap on Continue ends the climb to it, the next one closes
    std::optional<StreakChange> change_;
    bool isIntro_ = false;
    TaskHandle show_, after_;
    Tween moveTween_;
};

// Invites into an edition.
class FlowerRiseJoinPopup : public InGamePopupBase {
    COMPONENT(FlowerRiseJoinPopup, InGamePopupBase);
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDown);
    FIELD(Ref<GameObject>, joiBtnObj);

    void OnShow() override;
    void ShowSample() override;
    void BtnJoin();
    OPERATION(BtnJoin);
};

// The place on the home screen's button pulses after a win.
class IndependenceStreakBtn : public Component {
    COMPONENT(IndependenceStreakBtn, Component);
    FIELD(Ref<Text>, streakTMP);
    static inline bool streakTMPAnim = false;

protected:
    void OnEnable() override;

private:
    Task Pulse();
};

}  // namespace talmo
