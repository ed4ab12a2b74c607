#pragma once
// Typed access to the remote configuration. A record type lists its keys as fields with their defaults;
// OrlekConfig::Instance<T>() is the one record of that type, rebuilt after each successful fetch.
//
//     int level = GameConfig::Now().RACE_LEVEL_UNLOCK;  // short for OrlekConfig::Instance<GameConfig>()
#include <atomic>

#include "foundation/sdk/exec_state.h"
#include "engine/core/type.h"
#include "foundation/threads/concurrent_signal.h"

namespace talmo {

struct ConfigResponse;

class OrlekConfig {
public:
    // Never keep the reference for longer than a call: ask again at each use.
    template <class T>
    static const T& Instance() {
        static Slot slot(TypeOf<T>());
        return *static_cast<const T*>(slot.Get());
    }

    static bool GetConfigSuccess();        // a fetch of this run has succeeded
    static ExecState UpdateFromNet();
    static std::string RunningAbTesting();
    static std::string AbTestingString();  // "KEY:value_KEY:value" of the keys under test

    // Raised on a worker while the new configuration is being taken over. Whoever keeps a parsed copy
    // rebuilds it here in one assignment, and posts to the main thread what touches a screen.
    static ConcurrentSignal<>& OnGetDataSuccess();
    // Raised afterwards on the main thread.
    static ConcurrentSignal<>& OnUpdateFromNet();

    // One fetch from the gateway; blocks a worker. False when it brought nothing.
    static bool UpdateFromWeb();
    // What a successful fetch does with its answer.
    static void TakeOver(ConfigResponse response);

private:
    class Slot {
    public:
        explicit Slot(const Type& type);
        const void* Get() {
            const void* record = record_.load(std::memory_order_acquire);
            return record ? record : Build();
        }

    private:
        friend class OrlekConfig;
        const void* Build();
        const Type& type_;
        std::atomic<const void*> record_ = nullptr;
    };
};

}  // namespace talmo
