#pragma once
// A concurrent map on which reading, deciding and writing one key is one step. Callbacks run inside the key's
// lock and may use that key of this dictionary again, but must not clear it.
//
//     counts.Compute("shown", [](bool present, int count) { return count + 1; });
//
// A callback may say "nothing" by returning a null pointer or an empty optional: the key is then removed.
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "foundation/threads/concurrent_map.h"
#include "foundation/threads/lock_map.h"

namespace talmo {

namespace detail {
template <class R>
bool IsNothing(const R& result) {
    if constexpr (requires { result.has_value(); }) return !result.has_value();
    else if constexpr (requires { result == nullptr; }) return result == nullptr;
    else return false;
}
}  // namespace detail

template <class T, class V, class Hash = std::hash<T>, class Equal = std::equal_to<T>>
class FConcurrentDict : public ConcurrentMap<T, V, Hash, Equal> {
    using Base = ConcurrentMap<T, V, Hash, Equal>;

public:
    FConcurrentDict() = default;
    template <class Entries>
        requires requires(const Entries& entries) { entries.begin(); }
    explicit FConcurrentDict(const Entries& entries) {
        for (const auto& [key, value] : entries) Base::Set(key, value);
    }

    // function(bool present, V current) gives the value to store, which is also the result.
    template <class F>
    auto Compute(const T& key, F function) {
        auto lock = lockMap_.Lock(key);
        std::optional<V> current = this->TryGet(key);
        bool present = current.has_value();
        auto result = function(present, present ? std::move(*current) : V{});
        Store(key, result);
        return result;
    }

    // ifPresent(V) giving a value: (whether present, what was stored). Giving nothing: whether present.
    template <class F>
    auto ComputeIfPresent(const T& key, F ifPresent) {
        using R = std::invoke_result_t<F, V>;
        auto lock = lockMap_.Lock(key);
        std::optional<V> current = this->TryGet(key);
        if constexpr (std::is_void_v<R>) {
            if (current) ifPresent(std::move(*current));
            return current.has_value();
        } else {
            if (!current) return std::pair<bool, R>(false, R{});
            R result = ifPresent(std::move(*current));
            Store(key, result);
            return std::pair<bool, R>(true, std::move(result));
        }
    }

    // ifAbsent() giving a value: (whether it was absent, the value there now). Giving nothing: whether absent.
    template <class F>
    auto ComputeIfAbsent(const T& key, F ifAbsent) {
        return ComputeIfAbsentOr(key, std::move(ifAbsent), [](V& current) { return std::move(current); });
    }

    V GetOrSet(const T& key, V orSet) {
        if (std::optional<V> current = this->TryGet(key)) return std::move(*current);
        auto lock = lockMap_.Lock(key);
        if (std::optional<V> current = this->TryGet(key)) return std::move(*current);
        Base::Set(key, orSet);
        return orSet;
    }
    V GetOrDefault(const T& key, V orDefault) const {
        std::optional<V> current = this->TryGet(key);
        return current ? std::move(*current) : std::move(orDefault);
    }
    bool Replace(const T& key, V value) {
        if (!this->ContainsKey(key)) return false;
        auto lock = lockMap_.Lock(key);
        if (!this->ContainsKey(key)) return false;
        Base::Set(key, std::move(value));
        return true;
    }

    V Get(const T& key) const {
        std::optional<V> current = this->TryGet(key);
        if (!current) throw std::out_of_range("The given key was not present in the dictionary.");
        return std::move(*current);
    }
    void Set(const T& key, V value) {
        auto lock = lockMap_.Lock(key);
        Base::Set(key, std::move(value));
    }
    void Add(const T& key, V value) { Set(key, std::move(value)); }
    bool Remove(const T& key) {
        auto lock = lockMap_.Lock(key);
        return Base::TryRemove(key).has_value();
    }
    bool Contains(const std::pair<T, V>& item) {
        auto lock = lockMap_.Lock(item.first);
        return this->TryGet(item.first) == item.second;
    }
    void Clear() {
        auto lock = lockMap_.LockAll();
        Base::Clear();
    }

protected:
    template <class F, class Present>
    auto ComputeIfAbsentOr(const T& key, F ifAbsent, Present present) {
        using R = std::invoke_result_t<F>;
        auto lock = lockMap_.Lock(key);
        std::optional<V> current = this->TryGet(key);
        if constexpr (std::is_void_v<R>) {
            if (!current) ifAbsent();
            return !current.has_value();
        } else {
            if (current) return std::pair<bool, R>(false, present(*current));
            R result = ifAbsent();
            Store(key, result);
            return std::pair<bool, R>(true, std::move(result));
        }
    }

private:
    template <class R>
    void Store(const T& key, const R& result) {
        if (detail::IsNothing(result)) Base::TryRemove(key);
        else if constexpr (requires { result.has_value(); }) Base::Set(key, *result);
        else Base::Set(key, result);
    }

    LockMap<T, Hash, Equal> lockMap_;
};

// The same, but for ComputeIfAbsent on a present key, which gives no value.
template <class T, class V, class Hash = std::hash<T>, class Equal = std::equal_to<T>>
class FConcurrentDictionary : public FConcurrentDict<T, V, Hash, Equal> {
public:
    using FConcurrentDict<T, V, Hash, Equal>::FConcurrentDict;

    template <class F>
    auto ComputeIfAbsent(const T& key, F ifAbsent) {
        return this->ComputeIfAbsentOr(key, std::move(ifAbsent), [](V&) { return V{}; });
    }
};

}  // namespace talmo
