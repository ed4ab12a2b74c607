#pragma once
// The SDK's small lasting facts: JSON texts under keys, in memory while the game runs and in one file between runs.
#include <optional>
#include <string>
#include <utility>

#include "foundation/sdk/f_generics.h"
#include "foundation/sdk/f_singleton.h"
#include "foundation/sdk/json_util.h"
#include "foundation/threads/f_concurrent_dict.h"

namespace talmo {

class FDataPool : public FSingleton<FDataPool>, public ITerminalService {
public:
    FDataPool();

    bool HasKey(const std::string& key) const { return cache_.ContainsKey(key); }

    template <class T>
    T GetOrDefault(const std::string& key, T defaultValue) const {
        std::optional<std::string> text = cache_.TryGet(key);
        return text ? Read<T>(*text).value_or(std::move(defaultValue)) : std::move(defaultValue);
    }
    template <class T>
    T GetOrSet(const std::string& key, T valueIfNotExist) {
        cache_.Compute(key, [&](bool present, const std::string& text) {
            std::optional<T> value = present ? Read<T>(text) : std::nullopt;
            if (!value) return JsonUtil::ToJson(valueIfNotExist);
            valueIfNotExist = std::move(*value);
            return text;
        });
        return valueIfNotExist;
    }
    // function(bool present, T value) gives the new value. A text that is no T counts as absent, and a null
    // result removes the key.
    template <class T, class F>
    T Compute(const std::string& key, F function) {
        T result{};
        cache_.Compute(key, [&](bool present, const std::string& text) -> std::optional<std::string> {
            std::optional<T> value = present ? Read<T>(text) : std::nullopt;
            bool readable = value.has_value();
            result = function(readable, readable ? std::move(*value) : T{});
            return detail::IsNothing(result) ? std::nullopt : std::optional(JsonUtil::ToJson(result));
        });
        return result;
    }
    // ifPresent(T) giving a T: (whether present, the value before the change); its failure changes nothing.
    // ifPresent(T) giving nothing: stores nothing; its failure is logged. A text that is no T is removed.
    template <class T, class F>
    auto ComputeIfPresent(const std::string& key, F ifPresent) {
        if constexpr (std::is_void_v<std::invoke_result_t<F, T>>) {
            cache_.ComputeIfPresent(key, [&](const std::string& text) {
                std::optional<T> value = Read<T>(text);
                if (!value) {
                    cache_.Remove(key);
                    return;
                }
                Guarded("A pool's callback", [&] { ifPresent(std::move(*value)); });
            });
        } else {
            T old{};
            auto [present, stored] = cache_.ComputeIfPresent(key, [&](const std::string& text) {
                old = JsonUtil::FromJson<T>(text);
                return JsonUtil::ToJson(T(ifPresent(old)));
            });
            return std::pair<bool, T>(present, std::move(old));
        }
    }
    // ifAbsent() giving a value: (whether absent, the value there now). Giving nothing: it stores nothing.
    template <class F>
    auto ComputeIfAbsent(const std::string& key, F ifAbsent) {
        using T = std::invoke_result_t<F>;
        if constexpr (std::is_void_v<T>) {
            cache_.ComputeIfAbsent(key, std::move(ifAbsent));
        } else {
            auto [absent, text] = cache_.ComputeIfAbsent(key, [&] { return JsonUtil::ToJson(ifAbsent()); });
            return std::pair<bool, T>(absent, JsonUtil::FromJson<T>(text));
        }
    }
    template <class T>
    void Save(const std::string& key, const T& value) {
        cache_.Set(key, JsonUtil::ToJson(value));
    }
    void Delete(const std::string& key) { cache_.Remove(key); }

    void OnPostStop() override;

private:
    void SaveData() const;

    template <class T>
    static std::optional<T> Read(const std::string& text) {
        T value{};
        return Json::Read(text, value, JsonUtil::Settings) ? std::nullopt : std::optional<T>(std::move(value));
    }

    FConcurrentDict<std::string, std::string> cache_;
};

}  // namespace talmo
