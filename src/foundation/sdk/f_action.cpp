#include "foundation/sdk/f_action.h"

#include <thread>

#include "engine/core/threads.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/sdk/f_time.h"

namespace talmo {
namespace {

// Tests one scheduled action a frame.
void PumpSchedule() {
    auto next = FAction::ActionQueue.TryDequeue();
    if (!next) return;
    if ((*next)->CanInvoke()) Workers::Run([action = *next] { action->Invoke(); });
    else FAction::ActionQueue.Enqueue(std::move(*next));
}

// A moment of waiting for what only a frame can bring.
void WaitForFrames() {
    if (!FGameObj::ApplicationRunning) throw FSdkException("The game has ended");
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

std::int64_t Milliseconds(TimeSpan span) { return span.ticks / TimeSpan::kMillisecond; }

}  // namespace

void FAction::InitFAction() {
    FGameObj::Instance();
    static SignalToken pump = 0;
    FGameObj::OnUpdateEvent.Remove(pump);
    pump = FGameObj::OnUpdateEvent.Add(PumpSchedule);
}

std::exception_ptr detail::CallbackAction::Exception() const {
    std::scoped_lock lock(mutex_);
    return exception_;
}

void detail::CallbackAction::Invoke() {
    std::exception_ptr failure;
    try {
        Run();
    } catch (...) {
        failure = std::current_exception();
    }
    std::scoped_lock lock(mutex_);
    exception_ = failure;
    isDone_ = !failure;
}

void ChainAction::InvokeAndWait() {
    Invoke();
    while (!Done()) {
        if (auto failure = Exception()) std::rethrow_exception(failure);
        WaitForFrames();
    }
}

DelayAction<void>::DelayAction(std::shared_ptr<IContinuableAction> action, TimeSpan delay)
    : ChainAction(std::move(action)), createTime_(FTime::CurrentTimeMillis()), delayTime_(delay) {}
DelayAction<void>::DelayAction(std::function<void()> action, TimeSpan delay)
    : DelayAction(MakeAction<UnitAction<>>(std::move(action)), delay) {}
bool DelayAction<void>::CanInvoke() const {
    return createTime_ + Milliseconds(delayTime_) <= FTime::CurrentTimeMillis() && ChainAction::CanInvoke();
}

void WaitInit<void>::WaitUntilInvokable() const {
    while (!CanInvoke()) {
        if (ExecStates::sdkStart == ExecState::Failed) throw FSdkException("The SDK's start has failed");
        WaitForFrames();
    }
}

detail::PeriodicAction::PeriodicAction(std::shared_ptr<IContinuableAction> action, TimeSpan period)
    : EndAction(std::move(action)), timeSpan_(period), invokableTime_(FTime::CurrentTimeMillis()) {}
bool detail::PeriodicAction::CanInvoke() const {
    return invokableTime_ <= FTime::CurrentTimeMillis() && EndAction::CanInvoke();
}
void detail::PeriodicAction::Cancel() {
    cancel_ = true;
    FAction::Cancel();
}
void detail::PeriodicAction::ScheduleNext() {
    invokableTime_ = FTime::CurrentTimeMillis() + Milliseconds(timeSpan_);
    Schedule();
}

void RepeatAction::Invoke() {
    if (cancel_) return;
    EndAction::Invoke();
    ScheduleNext();
}

void ScheduleAction::Invoke() {
    if (cancel_) return;
    ScheduleNext();
    EndAction::Invoke();
}

}  // namespace talmo
