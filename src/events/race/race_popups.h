#pragma once
#include "app/invitations/join_popup.h"
#include "events/race/race_messages.h"

namespace talmo {

class ChestIconRW;
class Particles;
class RacePlayerRow;
class RacePopup;
class ScrollView;
class Text;
class TimeCountDownFormatDHM;

// Invites into a race. The race itself opens it again as its guide.
class RaceJoinPopup : public JoinPopup {
    COMPONENT(RaceJoinPopup, JoinPopup);
    static constexpr std::string_view File = "RaceJoin Popup";
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<GameObject>, playBtn);

    void ShowGuide(RacePopup& race);
    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;
    void OnPlay();
    OPERATION(OnPlay);

protected:
    void GoOn() override;

private:
    Ref<RacePopup> guided_;
};

// The racers in their tunnels. Each time it opens, the drills go on from where the player last saw them.
class RacePopup : public InGamePopupBase {
    COMPONENT(RacePopup, InGamePopupBase);
    static constexpr std::string_view File = "Race Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, countDownFormatDHM);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<RacePlayerRow>, rowTemplate);
    FIELD(Ref<Rect>, playerContainer);
    FIELD(Ref<ScrollView>, scrollView);
    FIELD(float, leastRowHeight) = 212;
    FIELD(Ref<GameObject>, lockGo);  // takes all touches while the drills move
    FIELD(Ref<GameObject>, playButton);
    FIELD(Ref<GameObject>, driver);  // in the button's place once the race is decided
    FIELD(Ref<Particles>, confetti);

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;
    void OnPlayClick();
    void OpenGuide();
    void WaitNoti();
    void OnClaimReward(ChestIconRW& chest);
    void ShowDriver(bool hasWon);
    OPERATION(OnPlayClick);
    OPERATION(OpenGuide);
    OPERATION(WaitNoti);

protected:
    void OnEnable() override;

private:
    void Init();
    void OnNews();
    void ShowText(const RaceData& race);
    void ShowRows(const RaceData& race);
    void Advance(const RaceData& race);
    void Present(ChestIconRW& chest);

    std::vector<Ref<RacePlayerRow>> playerRows_;
    Tween showSeq_;
    bool isLose_ = false;   // the race ends once it was seen
    bool hasNews_ = false;  // while the drills moved
};

}  // namespace talmo
