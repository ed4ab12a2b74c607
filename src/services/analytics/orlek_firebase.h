#pragma once
// Starts analytics, the game's own too, and keeps the address under which push messages reach this device.
#include "engine/core/component.h"

namespace talmo {

class OrlekFirebase : public Component {
    COMPONENT(OrlekFirebase, Component);

    static inline bool isInitialize = false;
    static inline std::optional<std::string> firebaseToken;  // none before the start, then the last known one

    static void OnTokenReceived(const std::string& token);

protected:
    void OnCreate() override;
};

}  // namespace talmo
