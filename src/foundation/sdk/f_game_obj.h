#pragma once
// The SDK's host object "Orlek", kept across scenes: its per-frame event, and word of the game's stops.
#include <atomic>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

class IPioneerService;
class ITerminalService;

class FGameObj : public Component {
    COMPONENT(FGameObj, Component);

    static FGameObj& Instance();
    template <class T> static T* AddIfNotExist() { return Instance().Owner().template GetOrAddComponent<T>(); }
    static Component* AddIfNotExist(const Type& type);

    // A listener's failure stops nobody else.
    static inline Signal<> OnUpdateEvent;
    static inline Signal<> OnGameStop;      // paused, out of focus or quitting; once until it continues
    static inline Signal<> OnGameContinue;
    static inline std::atomic<bool> ApplicationRunning = false;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnAppPause(bool paused) override;
    void OnAppFocus(bool focused) override;
    void OnAppQuit() override;

private:
    void CheckStop();
    void CheckContinue();

    static inline Ref<FGameObj> instance_;
    bool gameStop_ = false;
    std::optional<std::vector<std::shared_ptr<IPioneerService>>> pioneers_;  // found when first told
    std::optional<std::vector<std::shared_ptr<ITerminalService>>> terminals_;
};

}  // namespace talmo
