/*
 * Keeps the gateway's last answer in memory behind a shared pointer, with a copy in the data pool.
 * The first read loads that copy and a save replaces both. A caller owns a share of the answer it
 * got, so a later save neither frees nor changes it.
 */
#include "data/config/f_config_repo.h"

#include <mutex>

#include "foundation/sdk/f_data_pool.h"

namespace talmo {

Value::Map ConfigResponse::TestingConfigs() const {
    Value::Map tested;
    for (const std::string& key : abTestingFields)
        if (const Value* value = configs.Find(key)) tested[key] = *value;
    return tested;
}

Value::Map ConfigResponse::NonTestConfigs() const {
    Value::Map others;
    for (const auto& [key, value] : configs)
        if (std::find(abTestingFields.begin(), abTestingFields.end(), key) == abTestingFields.end())
            others[key] = value;
    return others;
}

namespace FConfigRepo {

namespace {
constexpr const char* kKey = "ORLEK_CONFIG_VER_2_";
std::mutex mutex;
std::shared_ptr<const ConfigResponse> current;
}  // namespace

std::shared_ptr<const ConfigResponse> Current() {
    std::lock_guard lock(mutex);
    if (!current)
        current = std::make_shared<ConfigResponse>(FDataPool::Instance().GetOrSet(kKey, ConfigResponse()));
    return current;
}

void Save(ConfigResponse response) {
    auto taken = std::make_shared<const ConfigResponse>(std::move(response));
    // The pool write comes first because the move below leaves `taken` empty.
    FDataPool::Instance().Save(kKey, *taken);
    std::lock_guard lock(mutex);
    current = std::move(taken);
}

}  // namespace FConfigRepo
}  // namespace talmo
