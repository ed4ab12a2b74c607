#pragma once
#include "foundation/sdk/f_game_obj.h"

namespace talmo {

// Made at its first use, once, on whichever thread that is.
template <class T>
class FSingleton {
public:
    static T& Instance() {
        static T& instance = *new T();  // outlives the workers that may still use it at the end
        return instance;
    }
};

// A component of the SDK's host object.
template <class T>
class FMonoSingleton : public Component {
public:
    static T& Instance() {
        if (!instance_) instance_ = FGameObj::AddIfNotExist<T>();
        return *static_cast<T*>(instance_.Get());
    }

protected:
    void OnCreate() override {
        if (instance_ && instance_.Get() != this) Destroy(this);
        else KeepAcrossScenes(Owner());
    }

private:
    static inline Ref<Component> instance_;
};

}  // namespace talmo
