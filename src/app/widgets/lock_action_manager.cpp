/*
 * Counts locks and shows the covering object while the count is above zero. The first instance to
 * be created serves the scene; a later one destroys its own object.
 */
#include "app/widgets/lock_action_manager.h"

#include "app/toasts/notify.h"
#include "engine/core/log.h"
#include "engine/core/trace.h"

namespace talmo {

DESCRIBE(LockActionManager)

LockActionManager* LockActionManager::Instance() {
    if (!instance_) Log::Error("LockActionManager is not initialized in the scene!");
    return instance_;
}

void LockActionManager::OnCreate() {
    if (instance_) {
        Log::Warning("Multiple instances of LockActionManager detected! Destroying duplicate.");
        Destroy(&Owner());
    } else {
        instance_ = this;
    }
}

void LockActionManager::OnDestroy() {
    // A duplicate that goes away must not clear the pointer to the instance in use.
    if (instance_ == this) instance_ = nullptr;
}

void LockActionManager::Lock() {
    Log::Trace("Lock");
    ++lockCount_;
    ShowOverlay();
}

void LockActionManager::Unlock() {
    // The count must not fall below 0: from -1 the next Lock would only reach 0, and the overlay
    // would stay hidden.
    if (lockCount_ <= 0) {
        Log::Warning("Unlock called, but lockCount is already 0!");
        return;
    }
    Log::Trace("UnLock");
    --lockCount_;
    ShowOverlay();
}

void LockActionManager::ShowOverlay() {
    if (lockGO) lockGO->SetActive(lockCount_ > 0);
    else Log::Warning("Lock GameObject is not assigned!");
}

void LockActionManager::ShowToast(const std::string& message) {
    if (Notify::IsNull()) Log::Warning("Notify instance is not available!");
    else Notify::Instance().ShowText(message);
}

}  // namespace talmo
