#pragma once
// Starts the publisher's SDK: its steps (IFInit) one after another, the last of which fetches the remote
// configuration. A start that failed may be tried again.
#include "engine/core/signal.h"
#include "foundation/sdk/exec_state.h"

namespace talmo::OrlekMain {

void Init();  // does nothing while a start runs or after one has succeeded
inline ExecState InitState() { return ExecStates::sdkStart; }
inline bool InitComplete() { return InitState() == ExecState::Succeed; }
inline Signal<> OnInitComplete;

}  // namespace talmo::OrlekMain
