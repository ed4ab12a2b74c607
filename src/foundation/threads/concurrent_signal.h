#pragma once
// A callback list whose listeners may come and go on any thread, also while it is raised: a removed one is no
// longer called. None is called under the list's lock, so it may wait for other threads.
#include <algorithm>
#include <array>
#include <atomic>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace talmo {

template <class... Args>
class ConcurrentSignal {
public:
    using Callback = std::function<void(Args...)>;

    std::uint64_t Add(Callback callback) { return AddEntry({}, std::move(callback)); }
    template <class T, class U>
    std::uint64_t Add(T* target, void (U::*method)(Args...)) {
        return AddEntry(KeyOf(target, method), [=](Args... args) { (target->*method)(args...); });
    }
    void Remove(std::uint64_t token) {
        RemoveLast([=](const Entry& entry) { return entry.token == token; });
    }
    template <class T, class U>
    void Remove(T* target, void (U::*method)(Args...)) {
        RemoveLast([key = KeyOf(target, method)](const Entry& entry) { return entry.key == key; });
    }
    bool IsEmpty() const {
        std::scoped_lock lock(mutex_);
        return entries_.empty();
    }

    // Calls those listed now, on this thread. An exception stops the later ones and reaches the raiser.
    void Raise(Args... args) const {
        std::unique_lock lock(mutex_);
        const auto running = entries_;
        lock.unlock();
        for (const auto& entry : running)
            if (entry->alive) entry->callback(args...);
    }

private:
    struct Key {
        const void* target = nullptr;
        std::array<unsigned char, 16> method{};
        bool operator==(const Key&) const = default;
    };
    struct Entry {
        std::uint64_t token;
        Key key;
        Callback callback;
        std::atomic<bool> alive = true;
    };

    template <class T, class Method>
    static Key KeyOf(T* target, Method method) {
        Key key{target, {}};
        static_assert(sizeof(method) <= sizeof(key.method));
        std::memcpy(key.method.data(), &method, sizeof(method));
        return key;
    }
    std::uint64_t AddEntry(Key key, Callback callback) {
        std::scoped_lock lock(mutex_);
        entries_.push_back(std::make_shared<Entry>(++lastToken_, key, std::move(callback)));
        return lastToken_;
    }
    template <class Test>
    void RemoveLast(Test test) {
        std::scoped_lock lock(mutex_);
        auto found = std::find_if(entries_.rbegin(), entries_.rend(), [&](const auto& entry) { return test(*entry); });
        if (found == entries_.rend()) return;
        (*found)->alive = false;
        entries_.erase(std::next(found).base());
    }

    mutable std::mutex mutex_;
    std::vector<std::shared_ptr<Entry>> entries_;
    std::uint64_t lastToken_ = 0;
};

}  // namespace talmo
