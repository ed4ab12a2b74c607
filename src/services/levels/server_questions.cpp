// What the game server asks about the configuration of this player, and what it sets.
#include "data/config/ab_testing_manager.h"
#include "data/config/f_config_repo.h"
#include "net/messages/gated_message.h"

namespace talmo {

// The answer to SCGetABTestingValue: the campaign and the value chosen in it, as ABTestingManager
// has them at that moment.
struct CSABTestingValueRsp : CSMessage {
    MESSAGE(CSABTestingValueRsp, CSMessage, "cs_ab_testing_value_rsp")
    FIELD(std::string, ab_testing_campaign);
    FIELD(std::string, ab_testing_value);
};

// The question carries no fields; its arrival alone sends the answer.
struct SCGetABTestingValue : SCMessage {
    SERVER_MESSAGE(SCGetABTestingValue, "sc_get_ab_testing_value")
    void OnData() override {
        CSABTestingValueRsp answer;
        answer.ab_testing_campaign = ABTestingManager::Ab_testing_campaign();
        answer.ab_testing_value = ABTestingManager::Ab_testing_value();
        answer.Send();
    }
};

// Has the same two fields as the answer above, but here they come from the server and go to
// ABTestingManager together, as one test. Nothing is sent back.
struct SCSetABTestingValue : SCMessage {
    SERVER_MESSAGE(SCSetABTestingValue, "sc_set_ab_testing_value")
    FIELD(std::string, ab_testing_campaign);
    FIELD(std::string, ab_testing_value);
    void OnData() override { ABTestingManager::SetTest(ab_testing_campaign, ab_testing_value); }
};

struct CSRemoteConfigRsp : CSMessageWaitLoginSuccess {
    MESSAGE(CSRemoteConfigRsp, CSMessageWaitLoginSuccess, "cs_remote_config_rsp")
    FIELD(Dict<std::string>, remote_configs);
};

// Answers with what NonTestConfigs yields, in a single message.
struct SCGetRemoteConfig : SCMessage {
    SERVER_MESSAGE(SCGetRemoteConfig, "sc_get_remote_config")
    void OnData() override {
        CSRemoteConfigRsp answer;
        // The dictionary holds texts only, so numbers and flags are turned into text too; the
        // receiver has to know the type of each key.
        for (const auto& [key, value] : FConfigRepo::NonTestConfigs()) answer.remote_configs[key] = value.AsText();
        answer.Send();
    }
};

}  // namespace talmo
