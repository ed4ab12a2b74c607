#pragma once
// One lock a key, without keeping a lock for every key: a key is locked while it has an entry here.
// The thread that holds a key may lock it again, and others too, while somebody waits to lock everything: that
// one waits for this thread.
#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <utility>

namespace talmo {

template <class T, class Hash = std::hash<T>, class Equal = std::equal_to<T>>
class LockMap;

namespace detail {
struct KeyHolder {
    std::thread::id owner;
    int depth = 0;
};
}  // namespace detail

// One level of one key's lock, given back when it goes or is disposed.
template <class T, class Hash = std::hash<T>, class Equal = std::equal_to<T>>
class [[nodiscard]] LockKey {
public:
    LockKey() = default;
    LockKey(LockKey&& other) noexcept : map_(std::exchange(other.map_, nullptr)), entry_(other.entry_) {}
    LockKey& operator=(LockKey&& other) noexcept {
        std::swap(map_, other.map_);
        std::swap(entry_, other.entry_);
        return *this;
    }
    ~LockKey() { Dispose(); }
    void Dispose() {
        if (map_) std::exchange(map_, nullptr)->Unlock(entry_);
    }
    explicit operator bool() const { return map_ != nullptr; }

private:
    friend class LockMap<T, Hash, Equal>;
    using Entry = std::pair<const T, detail::KeyHolder>;
    LockKey(LockMap<T, Hash, Equal>* map, Entry* entry) : map_(map), entry_(entry) {}
    LockMap<T, Hash, Equal>* map_ = nullptr;
    Entry* entry_ = nullptr;
};

template <class T, class Hash = std::hash<T>, class Equal = std::equal_to<T>>
class [[nodiscard]] LockAllKey {
public:
    LockAllKey(LockAllKey&& other) noexcept : map_(std::exchange(other.map_, nullptr)) {}
    ~LockAllKey() { Dispose(); }
    void Dispose() {
        if (map_) std::exchange(map_, nullptr)->UnlockAll();
    }

private:
    friend class LockMap<T, Hash, Equal>;
    explicit LockAllKey(LockMap<T, Hash, Equal>* map) : map_(map) {}
    LockMap<T, Hash, Equal>* map_;
};

template <class T, class Hash, class Equal>
class LockMap {
public:
    using Key = LockKey<T, Hash, Equal>;
    using AllKey = LockAllKey<T, Hash, Equal>;

    bool TryLock(const T& key, Key& lockKey) {
        Key taken;
        {
            std::unique_lock guard(mutex_);
            taken = TryLockNow(key);
        }
        lockKey = std::move(taken);
        return bool(lockKey);
    }
    // Waits without a limit.
    Key Lock(const T& key) {
        std::unique_lock guard(mutex_);
        Key taken = TryLockNow(key);
        while (!taken) {
            Wait(guard);
            taken = TryLockNow(key);
        }
        return taken;
    }
    // Keeps new key locks out and waits until no key is locked. Not for a thread that holds a key itself.
    AllKey LockAll() {
        std::unique_lock guard(mutex_);
        while (lockAll_) Wait(guard);
        lockAll_ = true;
        while (!held_.empty()) Wait(guard);
        return AllKey(this);
    }

private:
    friend Key;
    friend AllKey;

    Key TryLockNow(const T& key) {
        std::thread::id self = std::this_thread::get_id();
        auto found = held_.find(key);
        if (found == held_.end()) {
            if (lockAll_ && !HoldsAny(self)) return {};
            found = held_.emplace(key, detail::KeyHolder{self}).first;
        } else if (found->second.owner != self) {
            return {};
        }
        ++found->second.depth;
        return Key(this, &*found);
    }
    bool HoldsAny(std::thread::id thread) const {
        return std::any_of(held_.begin(), held_.end(), [=](const auto& entry) { return entry.second.owner == thread; });
    }
    void Wait(std::unique_lock<std::mutex>& guard) {
        ++waiting_;
        changed_.wait(guard);
        --waiting_;
    }
    void Unlock(typename Key::Entry* entry) {
        std::unique_lock guard(mutex_);
        if (--entry->second.depth > 0) return;
        held_.erase(held_.find(entry->first));
        if (waiting_) changed_.notify_all();
    }
    void UnlockAll() {
        std::unique_lock guard(mutex_);
        lockAll_ = false;
        if (waiting_) changed_.notify_all();
    }

    std::mutex mutex_;
    std::condition_variable changed_;
    std::unordered_map<T, detail::KeyHolder, Hash, Equal> held_;
    bool lockAll_ = false;  // pending or held
    int waiting_ = 0;
};

}  // namespace talmo
