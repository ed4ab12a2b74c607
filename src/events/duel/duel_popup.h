/*
 * Declares the duel's popup, which holds the pictures and remembers only what was drawn last. The
 * duel itself lives in the static values of DuelController, so closing the popup loses no
 * progress. Between OnShow and OnClose a task looks for missing answers, and while enabled the
 * popup redraws itself whenever a live event changes.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/core/listening.h"
#include "engine/sound/sounds.h"
#include "events/duel/duel_controller.h"
#include "net/events/live_event.h"

namespace talmo {

class DuelBar;
class DuelPlayerUI;
class EventGuide;
class Particles;
class Rect;
class SoundPool;
class StageChest;
class Text;
class TimeCountDownFormatDHM;

class DuelPopup : public InGamePopupBase {
    COMPONENT(DuelPopup, InGamePopupBase);
    static constexpr std::string_view File = "Duel Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, eventCountdown);
    FIELD(Ref<TimeCountDownFormatDHM>, phaseCountdown);
    FIELD(Ref<GameObject>, loadingGo);
    FIELD(Ref<GameObject>, mainContentGo);
    // The position in the list is the phase; places beyond the number of rewards are hidden.
    FIELD(std::vector<Ref<StageChest>>, stages);
    FIELD(Ref<DuelPlayerUI>, myPlayerUI);
    FIELD(Ref<DuelPlayerUI>, opponentPlayerUI);
    FIELD(Ref<DuelBar>, bar);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<Rect>, note);            // with the detail, and the time that is left
    FIELD(Ref<GameObject>, go);        // the button, in two colours
    FIELD(Ref<Text>, goTmp);
    FIELD(Ref<GameObject>, wait);
    FIELD(Ref<Text>, waitTmp);
    FIELD(Ref<Rect>, border);          // between the two halves
    FIELD(Ref<GameObject>, versus);
    FIELD(Ref<Text>, outcomeTmp);
    FIELD(Ref<Particles>, confetti);
    FIELD(Ref<SoundPool>, sounds);
    FIELD(ContentName<SoundNames>, won);
    FIELD(ContentName<SoundNames>, lost);

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;
    bool Destroyable() const override { return false; }
    void OnButtonClick();
    OPERATION(OnButtonClick);

protected:
    // Listening ends with being enabled, and Refresh also returns at once if the popup isn't
    // showing.
    void OnEnable() override { ListenWhileEnabled(LiveEvents::changed, this, &DuelPopup::Refresh); }

private:
    void Refresh();
    void RefreshStages();
    void RefreshPlayers();
    void RefreshScores();
    void RefreshCountdown();
    void ShowOutcome();
    void Present(int phase);
    void OnClaimRewardClick(int phase);
    void Join();
    void Play();
    Task AskForNews();

    DuelPopupStatus status_ = DuelPopupStatus::Loading;  // as it is drawn
    bool isOpening_ = false;
    bool foundOpDirty_ = false;  // the next opponent slides in
    // -1 if there is none.
    int opening_ = -1;           // the one whose chest opens in the reward popup
    // Border and bar; killed before each new outcome, so that two moves don't pull at them.
    Tween moveSeq_;
    // Kept so that the endless loop can be stopped.
    TaskHandle asking_;
};

}  // namespace talmo
