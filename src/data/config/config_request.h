#pragma once
// The question to the configuration gateway: who the player is and which test is running.
#include "data/config/f_config_repo.h"

namespace talmo {

struct ConfigRequest {
    RECORD(ConfigRequest)
    FIELD(std::string, runningAbTesting);
    FIELD(std::string, packageName);
    FIELD(Value::Map, abTestingConfigs);
    FIELD(Dict<bool>, campaignMeta);
    FIELD(Value::Map, properties);

    ConfigRequest();  // from what the device knows

    // Asks and waits; for a worker only. Any failure is an exception.
    ConfigResponse Connect() const;

    // "https://config.example.com"; empty while there is none, then every fetch fails at once.
    static std::string Host();
    static void SetHost(std::string host);
};

}  // namespace talmo
