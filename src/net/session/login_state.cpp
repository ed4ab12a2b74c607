/*
 * Reads and clears the login flag in DataManager; without that singleton nobody counts as logged
 * in.
 */
#include "net/session/login_state.h"

#include "data/save/data_manager.h"

namespace talmo {

bool Login::Succeeded() { return !DataManager::IsNull() && DataManager::Instance().LoginSuccess(); }

void Login::Clear() {
    if (!DataManager::IsNull()) DataManager::Instance().SetLoginSuccess(false);
}

}  // namespace talmo
