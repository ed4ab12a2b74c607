/*
 * Declares two popups. One is a JoinPopup that replaces the sample view and the step taken on
 * going on. The other is an in-game popup that holds reward chests, a progress slider, two
 * countdowns and separate objects for play, claim and continue, with one operation for each of
 * those three.
 */
#pragma once
#include "app/invitations/join_popup.h"
#include "engine/core/listening.h"
#include "net/events/live_event.h"

namespace talmo {

class ChestIconRW;
class SliderUI;
class StageChest;
class Text;
class TimeCountDownFormatDHM;

class PartyJoinPopup : public JoinPopup {
    COMPONENT(PartyJoinPopup, JoinPopup);
    static constexpr std::string_view File = "PartyJoin Popup";

    void ShowSample() override;

protected:
    void GoOn() override;
};

class PartyPopup : public InGamePopupBase {
    COMPONENT(PartyPopup, InGamePopupBase);
    static constexpr std::string_view File = "Party Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDownFormatDHM);
    FIELD(Ref<TimeCountDownFormatDHM>, phaseTimeCountDownFormatDHM);
    FIELD(std::vector<Ref<StageChest>>, partyRewardUIs);
    FIELD(Ref<Text>, amountLeftTmp);
    FIELD(Ref<SliderUI>, progressSlider);
    FIELD(Ref<ChestIconRW>, prize);  // at the end of the way
    FIELD(Ref<GameObject>, playBtn);
    FIELD(Ref<GameObject>, claimBtn);
    FIELD(Ref<GameObject>, continueBtn);

    void OnShow() override;
    void ShowSample() override;
    void OnClaim();
    void OnPlay();
    void OnContinue();
    OPERATION(OnClaim);
    OPERATION(OnPlay);
    OPERATION(OnContinue);

protected:
    // Init runs again on each LiveEvents::changed while the popup is enabled, so it has to cope
    // with being called repeatedly on a popup already on screen.
    void OnEnable() override { ListenWhileEnabled(LiveEvents::changed, this, &PartyPopup::Init); }

private:
    void Init();

    int lastProgress_ = -1;  // shown last; -1: as it is
};

}  // namespace talmo
