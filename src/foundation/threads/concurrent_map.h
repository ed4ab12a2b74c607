/*
 * Guards one hash map with a shared mutex: reads can run side by side, while a write has the map
 * to itself. Reads give copies, which stay usable after the lock is gone but may be outdated by
 * then. Two calls in a row are not one step: another thread may change a key between ContainsKey
 * and Set.
 */
#pragma once
#include <mutex>
#include <optional>
#include <shared_mutex>
#include <unordered_map>
#include <utility>
#include <vector>

namespace talmo {

// A hash map whose single operations are atomic.
template <class K, class V, class Hash = std::hash<K>, class Equal = std::equal_to<K>>
class ConcurrentMap {
public:
    std::optional<V> TryGet(const K& key) const {
        std::shared_lock lock(mutex_);
        auto found = map_.find(key);
        return found == map_.end() ? std::nullopt : std::optional<V>(found->second);
    }
    bool ContainsKey(const K& key) const {
        std::shared_lock lock(mutex_);
        return map_.contains(key);
    }
    void Set(const K& key, V value) {
        std::unique_lock lock(mutex_);
        // Replaces an existing value and, unlike operator[], needs no default constructor for V.
        map_.insert_or_assign(key, std::move(value));
    }
    std::optional<V> TryRemove(const K& key) {
        std::unique_lock lock(mutex_);
        // Unlinking the node lets the value be moved out instead of copied.
        auto taken = map_.extract(key);
        return taken ? std::optional<V>(std::move(taken.mapped())) : std::nullopt;
    }
    void Clear() {
        std::unique_lock lock(mutex_);
        // The destructors of keys and values run under the lock, so they must not call this map.
        map_.clear();
    }
    int Count() const {
        std::shared_lock lock(mutex_);
        return int(map_.size());
    }
    bool IsEmpty() const { return Count() == 0; }

    // A moment's view.
    std::vector<std::pair<K, V>> Entries() const {
        std::shared_lock lock(mutex_);
        return {map_.begin(), map_.end()};
    }
    std::vector<K> Keys() const {
        std::shared_lock lock(mutex_);
        std::vector<K> keys;
        for (const auto& [key, value] : map_) keys.push_back(key);
        return keys;
    }

private:
    mutable std::shared_mutex mutex_;
    std::unordered_map<K, V, Hash, Equal> map_;
};

}  // namespace talmo
