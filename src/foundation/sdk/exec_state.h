#pragma once
#include <atomic>
#include <stdexcept>

#include "engine/core/type.h"

namespace talmo {

ENUM(ExecState, NotStarted, Processing, Succeed, Failed)

namespace ExecStates {
constexpr bool CanStart(ExecState state) { return state == ExecState::NotStarted || state == ExecState::Failed; }

// How far the SDK's start has come. OrlekMain moves it on; actions that wait for the start read it.
inline std::atomic<ExecState> sdkStart{ExecState::NotStarted};
}  // namespace ExecStates

class FSdkException : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace talmo
