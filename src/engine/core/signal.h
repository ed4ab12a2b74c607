#pragma once
// Lists of callbacks. Listeners may add and remove, themselves too, while the list is being raised:
// a removed one is no longer called, an added one is called from the next raise on.
#include <array>
#include <cstring>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/type.h"

namespace talmo {

using SignalToken = std::uint64_t;

template <class... Args>
class Signal {
public:
    using Callback = std::function<void(Args...)>;

    Signal() = default;
    // Listeners belong to one list; a copied record or template starts with none.
    Signal(const Signal&) {}
    Signal& operator=(const Signal&) { return *this; }

    SignalToken Add(Callback callback) { return AddEntry({}, std::move(callback)); }

    // Listeners named by target and method can be removed by the same two.
    template <class T, class U>
    SignalToken Add(T* target, void (U::*method)(Args...)) {
        return AddEntry(KeyOf(target, method), [=](Args... args) { (target->*method)(args...); });
    }
    template <class T, class U>
    void Remove(T* target, void (U::*method)(Args...)) {  // takes out the last such entry
        Key key = KeyOf(target, method);
        for (std::size_t i = entries_.size(); i-- > 0;)
            if (entries_[i]->alive && entries_[i]->key == key) return RemoveAt(i);
    }
    void Remove(SignalToken token) {
        for (std::size_t i = 0; i < entries_.size(); ++i)
            if (entries_[i]->token == token) return RemoveAt(i);
    }
    void Clear() {
        while (!entries_.empty()) RemoveAt(entries_.size() - 1);
    }
    bool IsEmpty() const { return entries_.empty(); }

    // An exception stops the later listeners and reaches the raiser.
    void Raise(Args... args) const {
        auto running = entries_;
        for (auto& entry : running)
            if (entry->alive) entry->callback(args...);
    }
    void operator()(Args... args) const { Raise(args...); }

    // An exception is a fault of that listener alone; the others go on.
    void RaiseGuarded(Args... args) const {
        auto running = entries_;
        for (auto& entry : running) {
            if (entry->alive) Guarded("A listener", [&] { entry->callback(args...); });
        }
    }

private:
    struct Key {
        const void* target = nullptr;
        std::array<unsigned char, 16> method{};
        bool operator==(const Key&) const = default;
    };
    struct Entry {
        SignalToken token;
        Key key;
        Callback callback;
        bool alive = true;
    };

    template <class T, class Method>
    static Key KeyOf(T* target, Method method) {
        static_assert(sizeof(method) <= 16);
        Key key{target, {}};
        std::memcpy(key.method.data(), &method, sizeof(method));
        return key;
    }
    SignalToken AddEntry(Key key, Callback callback) {
        entries_.push_back(std::make_shared<Entry>(Entry{++lastToken_, key, std::move(callback)}));
        return lastToken_;
    }
    void RemoveAt(std::size_t index) {
        entries_[index]->alive = false;
        entries_.erase(entries_.begin() + index);
    }

    std::vector<std::shared_ptr<Entry>> entries_;
    SignalToken lastToken_ = 0;
};

// Each callback runs once. Those added while the list runs are run too, in the same call.
class OneShotList {
public:
    void Add(std::function<void()> callback) { waiting_.push_back(std::move(callback)); }
    void Run();  // guarded
    void Clear() { waiting_.clear(); }
    bool IsEmpty() const { return waiting_.empty(); }

private:
    std::vector<std::function<void()>> waiting_;
};

template <class... Args>
Type DescribeType(Signal<Args...>*) {
    Type type = detail::Basic<Signal<Args...>>(Kind::Signal, "signal");
    type.bind = [](void* signal, std::function<void()> call) {
        static_cast<Signal<Args...>*>(signal)->Add([call = std::move(call)](Args...) { call(); });
    };
    return type;
}

}  // namespace talmo
