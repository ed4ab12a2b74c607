#pragma once
// How hard the next levels may be: the question to the game server and its answer.
#include "engine/core/signal.h"
#include "net/messages/gated_message.h"
#include "net/sync/level_custom_info.h"

namespace talmo {

struct CsGetEloDif : CSMessageWaitLoginSuccess {
    MESSAGE(CsGetEloDif, CSMessageWaitLoginSuccess, "cs_get_elo_dif")
    FIELD(int, level) = 0;
    FIELD(int, configValue) = 0;
    FIELD(std::optional<std::vector<int>>, levelList);
    CsGetEloDif() = default;
    CsGetEloDif(int level, int levels, int configValue);  // the first levels that are no coin levels
};

struct ScGetEloDif : SCMessage {
    SERVER_MESSAGE(ScGetEloDif, "sc_get_elo_dif")
    FIELD(int, level) = 0;
    FIELD(int, eloDif) = 0;
    FIELD(int, apply) = 0;
    FIELD(std::shared_ptr<LevelCustomRuntimeInfo>, overrideInfo);
    void OnData() override;

    // level, eloDif, apply, overrideInfo
    static inline Signal<int, int, int, std::shared_ptr<LevelCustomRuntimeInfo>> OnGetEloDifEvent;
};

}  // namespace talmo
