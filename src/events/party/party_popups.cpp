/*
 * Shows the two popups of the event, one for joining and one for the running party. PartyPopup
 * draws everything in Init from PartyController's shared state, and Init runs again when the
 * countdown of the phase ends. From there the player claims the chest, goes to play, or, when time
 * is up, gives up the lost party and is led back to PartyJoinPopup.
 */
#include "events/party/party_popups.h"

#include "app/counters/pending_rewards.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/stage_chest.h"
#include "app/toasts/notify.h"
#include "app/widgets/progress_views.h"
#include "engine/ui/text.h"
#include "events/party/party_controller.h"
#include "foundation/time/system_real_time.h"
#include "home/menu/menu_ui.h"

namespace talmo {

DESCRIBE(PartyJoinPopup)
DESCRIBE(PartyPopup)

namespace {

using Party = PartyController;

// Says why nothing can be done now.
bool CanAsk() {
    if (SystemRealTime::IsConnected() && Party::PartyData) return true;
    Notify::Instance().UnConnectToServer();
    return false;
}

PartyData SampleParty() {
    // Two days and four hours are left of the event, 24 minutes and 35 seconds of the phase. With
    // the first chest claimed the second phase is open, so 12 of 20 items are there and 8 are
    // missing.
    PartyData party{.status = 1, .timeLeft = 187'200'000, .progress = 12, .timeOfPhase = 1'475'000, .timePerPhase = 60};
    for (int require : {10, 20, 45}) party.rewards.push_back(std::make_shared<PartyRewardData>(PartyRewardData{.require = require}));
    party.rewards[0]->claimed = true;
    return party;
}

}  // namespace

// --- Joining ----------------------------------------------------------------------------------------

void PartyJoinPopup::GoOn() { GoOnTo(Popups::Get<PartyPopup>()); }

void PartyJoinPopup::ShowSample() {
    PartyData party = SampleParty();
    party.status = 0;
    // Goes through the same entry as a server message, so the sample replaces the shared party
    // data.
    Party::TakeStatus(party);
    OnShow();
}

// --- The party --------------------------------------------------------------------------------------

void PartyPopup::OnShow() {
    InGamePopupBase::OnShow();
    Init();
}

void PartyPopup::ShowSample() {
    Party::TakeStatus(SampleParty());
    OnShow();
}

void PartyPopup::Init() {
    // The code below takes a full list of rewards for granted; without it the views stay as they
    // are.
    if (!Party::HasAllRewards()) return;
    const int progress = Party::PartyData->progress, phase = Party::GetCurrenPhase();
    const std::int64_t phaseLeft = Party::GetTimeOfPhaseLeft();
    const bool canClaim = phase >= 0 && Party::HasRewardToClaim();
    timeCountDownFormatDHM->StartCountDown(Party::GetTimeLeft());
    phaseTimeCountDownFormatDHM->Owner().SetActive(!canClaim);
    // When the phase runs out, drawing everything again swaps the play button for the one to
    // continue.
    phaseTimeCountDownFormatDHM->CountDownWhileLeft(phaseLeft, [this] { Init(); });
    for (int i = 0; i < std::ssize(partyRewardUIs); ++i) {
        using enum StageStatus;
        const auto reward = Party::GetPartyRewardDataByConfig(i);
        // With phase 1 the chests are Claimed, CanClaim and Locked; with -1 all are Claimed.
        // CanClaim only marks the present phase, even while items are missing. The pointer is to a
        // local that ends with this round of the loop.
        partyRewardUIs[std::size_t(i)]->Init(reward ? &*reward : nullptr, phase < 0 || i < phase ? Claimed : i == phase ? CanClaim : Locked,
                                             i == phase);
    }
    const auto chest = Party::GetPartyRewardDataByConfig(phase);
    prize->Init(chest ? &*chest : nullptr, ChestState::Idle);

    // With every chest claimed there is no entry to read; 1 keeps the slider's range from being
    // empty.
    const int require = phase < 0 ? 1 : Party::PartyData->rewards[std::size_t(phase)]->require;
    const int shown = std::clamp(progress, 0, require);
    // Asked before the time, so an earned chest is offered even when the phase is over.
    if (canClaim) amountLeftTmp->text = Words::Of("9_Popups/PARTY.CLAIM", "Congratulations! The chest is yours!");
    else if (phaseLeft <= 0) amountLeftTmp->text = Words::Of("9_Popups/PARTY.END", "Time is up! Join again?");
    else amountLeftTmp->text = Words::Of("9_Popups/PARTY.RULE", "Collect {VALUE} more <sprite=0> to get a reward!")
                                   .With("{VALUE}", require - shown);
    // On first showing the bar stands at its value at once. Later it starts from what was last
    // seen: with 5 before, 12 now and 20 required, it is set to 5 and then moves to 12.
    progressSlider->SetSlide(lastProgress_ < 0 ? shown : std::min(lastProgress_, require), require, false);
    if (lastProgress_ >= 0 && lastProgress_ != progress) progressSlider->SetSlide(shown, require, true);
    lastProgress_ = progress;
    // The three conditions exclude each other and leave no gap, so exactly one button is active.
    claimBtn->SetActive(canClaim);
    playBtn->SetActive(!canClaim && phaseLeft > 0);
    continueBtn->SetActive(!canClaim && phaseLeft <= 0);
}

void PartyPopup::OnClaim() {
    if (!CanAsk()) return;
    const int phase = Party::GetCurrenPhase();
    if (phase < 0) return Notify::Instance().SomethingWrong();
    // The phase is captured because the current one may have moved on when the answer comes. By
    // then the popup may be closed or gone, hence the check of `self`.
    Party::ClaimReward([self = Ref(this), phase](const Claims::Ending& ending) {
        if (!self || !self->IsShowing()) return false;
        if (ending.isRefused) Notify::Instance().SomethingWrong();
        else Notify::ShowRefusal(ending.refusal);  // it could not go out
        if (!ending.isGranted) return false;
        PendingRewards::HoldBackPaid({"", ending.rewards});
        // The close action passes to the chest and is emptied here, so that OnClose below can't
        // run it as well.
        MenuUI::OpenChest(*self->partyRewardUIs[std::size_t(phase)]->chest, std::exchange(self->onCloseAction, {}));
        // The next phase counts from the start, so its bar must not move from the old amount.
        self->lastProgress_ = -1;
        self->OnClose();
        return true;
    });
}

void PartyPopup::OnPlay() {
    // The event is asked first, as its end is the more final news when both times have run out.
    if (Party::GetTimeLeft() <= 0) return Notify::Instance().EventFinished();
    if (Party::GetTimeOfPhaseLeft() <= 0) return Notify::Instance().ShowText("Party has finished!");
    MenuUI::Instance().PlayFrom(*this);
}

void PartyPopup::OnContinue() {
    // Sets the status to 0, which the check below and the popup for joining depend on. It comes
    // before the look at the clock, so the lost party is ended even when the event is over.
    Party::EndLostParty();
    if (Party::GetTimeLeft() <= 0) return Notify::Instance().EventFinished();
    if (!Party::PartyData || Party::PartyData->status != 0) return Notify::Instance().SomethingWrong();
    GoOnTo(Popups::Get<PartyJoinPopup>());
}

}  // namespace talmo
