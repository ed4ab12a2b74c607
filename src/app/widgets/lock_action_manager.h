#pragma once
// Keeps the player's touches out while something plays that must not be interrupted.
#include <string>

#include "engine/core/component.h"

namespace talmo {

class LockActionManager : public Component {
    COMPONENT(LockActionManager, Component);
    FIELD(Ref<GameObject>, lockGO);  // lies over everything and takes the touches

    static LockActionManager* Instance();  // the scene's own; none where it has none

    // Locks nest: the last Unlock opens.
    void Lock();
    void Unlock();
    int LockCount() const { return lockCount_; }
    void ShowToast(const std::string& message);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void ShowOverlay();

    int lockCount_ = 0;
    static inline Ref<LockActionManager> instance_;
};

}  // namespace talmo
