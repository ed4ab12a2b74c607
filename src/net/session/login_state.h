#pragma once
// Whether the player is logged in, for all who only want to know that. Logging in is in net/account/login.h.
#include "engine/core/hook.h"

namespace talmo::Login {

bool Succeeded();
void Clear();

inline Hook<void()> showNetworkNotice{"Login::showNetworkNotice"};  // a request came before the login

}  // namespace talmo::Login
