/*
 * Brings other threads' actions to the main thread: Invoke queues them there, and the frame event
 * takes out one at a time.
 */
#include "foundation/sdk/f_thread_service.h"

namespace talmo {
namespace {

const bool registered = FGenerics::Register<IPioneerService, FThreadService>();

void PumpMainThread() {
    if (auto next = FThreadService::MainThreadActions.TryDequeue()) (*next)->Invoke();
}

}  // namespace

void FThreadService::Init() {
    MainThreadId = std::this_thread::get_id();
    FGameObj::Instance();
    static SignalToken pump = 0;
    // The token of an earlier Init goes first, or a repeated Init would run two actions a frame.
    FGameObj::OnUpdateEvent.Remove(pump);
    pump = FGameObj::OnUpdateEvent.Add(PumpMainThread);
}

void FThreadService::OnPreContinue() { MainThreadId = std::this_thread::get_id(); }
bool FThreadService::IsMainThread() { return MainThreadId.load() == std::this_thread::get_id(); }

void MainThreadAction<void>::Invoke() {
    // A queued action is invoked again by the pump, on the main thread, and then takes this first
    // branch.
    if (FThreadService::IsMainThread()) ChainAction::Invoke();
    else FThreadService::MainThreadActions.Enqueue(shared_from_this());
}

}  // namespace talmo
