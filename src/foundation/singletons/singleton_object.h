#pragma once
#include <memory>

namespace talmo {

// A plain object made at its first use and kept for the run.
template <class T>
class SingletonObject {
public:
    static T& Instance() {
        if (!instance_) instance_ = std::make_unique<T>();
        return *instance_;
    }
    static bool IsNull() { return !instance_; }

private:
    static inline std::unique_ptr<T> instance_;
};

}  // namespace talmo
