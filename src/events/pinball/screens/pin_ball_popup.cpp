/*
 * Drives the pull cycle of the pinball screen as a chain of callbacks. ShowBall brings the ball up
 * and sets canPull_, the plunger calls OnPull, OnPullSuccess takes the result and starts the run,
 * Land sends the tickets to the bar, and EndRun resets the table and offers the next ball.
 * canPull_ and isRunning_ hold the state between these steps, while edition_ keeps the timeStart
 * the screen was set up for. Init must come before the rest, as it wires the callbacks.
 */
#include "events/pinball/screens/pin_ball_popup.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "app/widgets/popping_object.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/ui/style.h"
#include "events/pinball/screens/pin_ball_tutorial.h"
#include "events/pinball/screens/reward_ladder.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(PinBallPopup)

namespace {

using PinBall = PinBallController;

// Indexed by xBallIndex_. The smallest amount has to stay first, because OnChangeBallAmount falls
// back to index 0 when no other fits.
constexpr int xBallAmount[] = {1, 5, 10};
constexpr float kWeakest = 0.1f;  // a shorter pull doesn't count

void ToastTooFewBalls() { Notify::Instance().ShowText("You don't have enough ball"); }

}  // namespace

int PinBallPopup::Multiplier() const { return xBallAmount[xBallIndex_]; }

// --- Opening and closing ----------------------------------------------------------------------------

void PinBallPopup::OnEnable() { ListenWhileEnabled(LiveEvents::changed, this, &PinBallPopup::TakeNews); }

void PinBallPopup::OnShow() {
    InGamePopupBase::OnShow();
    Ui::LayOutNow(Owner());
    Init();
}

void PinBallPopup::OnCompleteShow() {
    InGamePopupBase::OnCompleteShow();
    // The first ball waits until the popup has fully opened; a new edition arriving earlier leaves
    // it to this call as well.
    if (CanShowBall()) ShowBall();
}

void PinBallPopup::Init() {
    edition_ = PinBall::Data().timeStart;
    xBallIndex_ = 0;
    table->onCount = [this](int points) { ticketTmp->text = std::to_string(points); };
    table->pullEffect->onMove = [this](float depth) {
        // While the ball is still rising or absent the plunger moves without it.
        if (canPull_) table->ball->Sink(depth);
    };
    table->pullEffect->Init([this] { OnPull(); });
    // During a run the counter climbs from what it shows, so 17 shown and 5 reported give 22, and
    // a further report adds to the 22. Outside a run the record's count is shown.
    milestoneBar->onBalls = [this](int balls) { UpdateBallUI(isRunning_ ? shownBalls_ + balls : PinBall::Data().ball, true); };
    milestoneBar->Init();
    ticketFlight->Stop();
    countDownFormatDHM->StartCountDown(PinBall::GetTimeLeft());
    // Comes before OnReset so that the counter shown there already includes the extra ball.
    if (PinBall::Data().showGuide == 0) BeginTutorial();
    OnReset();
}

// A new player gets a ball to try.
void PinBallPopup::BeginTutorial() {
    // Flag and ball go into the same save, so a later Init doesn't give the ball again.
    PinBall::Data().showGuide = 1;
    ++PinBall::Data().ball;
    DataManager::Instance().SaveData_Local(true);
    tutorial->Begin();
}

// The next edition has begun. While a ball runs it has to wait.
void PinBallPopup::TakeNews() {
    // News may concern other things, so only a changed timeStart counts. EndRun makes the same
    // comparison for an edition that had to wait here.
    if (isRunning_ || !IsShowing() || edition_ == PinBall::Data().timeStart) return;
    Init();
    if (CompleteShow() && CanShowBall()) ShowBall();
}

void PinBallPopup::OnClose() {
    if (!IsShowing() || IsOnWayOut()) return;
    // Motions go on while their object is hidden: what is left of a run would come up over the home screen.
    isRunning_ = canPull_ = false;
    // Ball::Stop drops its callback without calling it, so a ball cut off midway reports no
    // landing.
    table->ball->Stop();
    ticketFlight->Stop();
    milestoneBar->Stop();
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();
}

void PinBallPopup::ShowSample() {
    PinBall::TimeEnd = SystemRealTime::DateTimeUtcNow().AddHours(32);
    // With showGuide at 1, Init doesn't start the tutorial or add a ball to the 18.
    PinBall::Data() = {.timeStart = 1, .progress = 1, .ball = 18, .score = 525, .currentMileStones = 1050, .rollRule = {20}, .showGuide = 1};
    OnShow();
}

// --- The ball ---------------------------------------------------------------------------------------

bool PinBallPopup::CanShowBall() const {
    // The balls must cover the chosen amount: 4 balls at x5 bring up none until the player changes
    // the amount.
    return PinBall::GetTimeLeft() > 0 && PinBall::Data().ball >= Multiplier() && PinBall::NotReachedMaxProgressYet();
}

void PinBallPopup::ShowBall() {
    // When a ball is there already, this call changes nothing and canPull_ keeps its value.
    table->ball->ShowBall([this] { canPull_ = true; });
    if (!table->arrowEffect->IsPlaying()) table->arrowEffect->PlaySpeedUpEffect();
}

void PinBallPopup::HideBall() {
    canPull_ = false;
    table->ball->Init();
    table->arrowEffect->StopEffect();
}

// Leaves canPull_ false. The callers offer a ball afterwards, and its arrival sets the flag again.
void PinBallPopup::OnReset() {
    isRunning_ = canPull_ = false;
    lockGo->SetActive(false);
    table->OnReset(Multiplier());
    UpdateBallUI(PinBall::Data().ball, false);
    InitxBallAmount(false);
}

void PinBallPopup::OnPull() {
    if (tutorial->pullTUT->IsActive()) tutorial->OnCloseTUT();
    if (!SystemRealTime::IsConnected()) return Notify::Instance().UnConnectToServer();
    if (PinBall::GetTimeLeft() <= 0) return Notify::Instance().EventFinished();
    if (PinBall::Data().ball < Multiplier()) return ToastTooFewBalls();
    // A pull below kWeakest, or one made before the ball is ready, ends here without a message.
    if (table->ball->Owner().IsActive() && canPull_ && table->pullEffect->Force() >= kWeakest) OnPullSuccess();
}

void PinBallPopup::OnPullSuccess() {
    lockGo->SetActive(true);
    canPull_ = false;
    // Set before PinBall::Pull, so that any news raised during it finds TakeNews holding back.
    isRunning_ = true;
    const PinBallPull pull = PinBall::Pull(Multiplier());
    // Shows ballsLeft instead of the record, because balls won as prizes are added to the counter
    // later through onBalls.
    UpdateBallUI(pull.ballsLeft, true);
    InitxBallAmount(false);
    // The callback runs long after this method has returned, so it holds its own copy of pull.
    table->Run(pull.point, Multiplier(), [this, pull](MultiplierArea* area) { Land(pull, area); });
}

void PinBallPopup::Land(const PinBallPull& pull, MultiplierArea* area) {
    const auto fill = [this, pull] { milestoneBar->OnFillProgress(pull, [this] { EndRun(); }); };
    // Without a slot there is nothing to multiply, and the bar fills straight away.
    if (!area) return fill();
    ticketTmp->text = "0";
    // Works back to the amount before multiplying: a result of 60 in a slot of 3 sends off 20,
    // which the flight turns into 60 again. A slot of 0 would divide by zero, so it sends 0.
    ticketFlight->OnClaimTicket(area->point == 0 ? 0 : pull.result / area->point, area->point, *area->multiplierTmp, fill);
}

void PinBallPopup::EndRun() {
    // Init ends with OnReset, so both branches unlock the screen.
    if (edition_ != PinBall::Data().timeStart) Init();
    else OnReset();
    if (CanShowBall()) ShowBall();
    tutorial->OnShowRewardTUT();
}

// --- Counters and buttons ---------------------------------------------------------------------------

void PinBallPopup::UpdateBallUI(int balls, bool isAnim) {
    shownBalls_ = balls;
    ballTmp->text = std::to_string(balls);
    if (isAnim) ballAmountPopping->PlayPopping();
}

void PinBallPopup::InitxBallAmount(bool isAnim) {
    xBallAmountTmp->text = "x" + std::to_string(Multiplier());
    xBallAmountImage->style = PinBall::Data().ball < Multiplier() ? xBallAmountNormalSpr : xBallAmountSelectSpr;
    if (isAnim) xBallAmountPopping->PlayPopping();
}

// To the next one that the balls are enough for, or back to the first.
void PinBallPopup::OnChangeBallAmount() {
    tutorial->OnCloseTUT();
    constexpr int kCount = int(std::size(xBallAmount));
    const int before = xBallIndex_;
    // With 7 balls x1 goes to x5, and x5 skips x10 and returns to x1. The circle ends at the
    // starting index at the latest, even when no amount fits.
    do xBallIndex_ = (xBallIndex_ + 1) % kCount;
    while (xBallIndex_ != before && xBallAmount[xBallIndex_] > PinBall::Data().ball);
    // A full circle found nothing else: with 0 balls x5 drops to x1, while x1 stays and the next
    // line leaves without redrawing.
    if (xBallIndex_ == before) xBallIndex_ = 0;
    if (xBallIndex_ == before) return;
    if (CanShowBall()) {
        ShowBall();
    } else {
        if (PinBall::GetTimeLeft() <= 0) Notify::Instance().EventFinished();
        else if (PinBall::Data().ball < Multiplier()) ToastTooFewBalls();
        // Hides a ball that was offered for the former amount, so it can't be pulled for one that
        // isn't covered.
        HideBall();
    }
    InitxBallAmount(true);
    table->InitBonusPinAmount(Multiplier(), 0, true);
}

void PinBallPopup::OnShowGuide() { guide->OnShow(); }

void PinBallPopup::OnShowRewardGuide() {
    tutorial->OnCloseTUT();
    // The callback comes later, when this popup may be gone, so it holds a Ref and tests it.
    Popups::Get<PinBallRewardGuidePopup>().ShowThen([self = Ref(this)] {
        if (self) self->tutorial->OnShowMultiplerTUT();
    });
}

void PinBallPopup::OnToastWait() { Notify::Instance().WaitAMomentShowToast(); }

}  // namespace talmo
