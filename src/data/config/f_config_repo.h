#pragma once
// The configuration that the gateway sent last, kept on the device: a later run starts with it.
#include "engine/core/value.h"

namespace talmo {

struct ConfigResponse {
    RECORD(ConfigResponse)
    FIELD(std::string, runningAbTesting);
    FIELD(std::vector<std::string>, abTestingFields);  // the keys under test
    FIELD(Dict<bool>, campaignMeta);
    FIELD(Value::Map, configs);

    Value::Map TestingConfigs() const;  // in the order of the field list; keys without a value are left out
    Value::Map NonTestConfigs() const;
};

namespace FConfigRepo {

std::shared_ptr<const ConfigResponse> Current();
void Save(ConfigResponse response);
inline Value::Map NonTestConfigs() { return Current()->NonTestConfigs(); }

}  // namespace FConfigRepo
}  // namespace talmo
