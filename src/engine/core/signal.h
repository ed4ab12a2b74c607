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

void LogCallbackException(const char* what);

// What lists of every kind share, compiled once.
class SignalBase {
public:
    void Remove(SignalToken token);
    void Clear();
    bool IsEmpty() const { return entries_.empty(); }

protected:
    struct Key {
        const void* target = nullptr;
        std::array<unsigned char, 16> method{};
        bool operator==(const Key&) const = default;
    };
    struct Entry {
        virtual ~Entry() = default;
        SignalToken token = 0;
        Key key;
        bool alive = true;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    SignalBase();
    // Listeners belong to one list; a copied record or template starts with none.
    SignalBase(const SignalBase&);
    SignalBase& operator=(const SignalBase&) { return *this; }
    ~SignalBase();

    template <class T, class Method>
    static Key KeyOf(T* target, Method method) {
        static_assert(sizeof(method) <= 16);
        Key key{target, {}};
        std::memcpy(key.method.data(), &method, sizeof(method));
        return key;
    }
    SignalToken AddEntry(Entry* entry, const Key& key);
    void RemoveLast(const Key& key);
    Entries Running() const;  // those that are told now

private:
    void RemoveAt(std::size_t index);

    Entries entries_;
    SignalToken lastToken_ = 0;
};

template <class... Args>
class Signal : public SignalBase {
public:
    using Callback = std::function<void(Args...)>;

    SignalToken Add(Callback callback) { return AddEntry(new Listener(std::move(callback)), {}); }
    using SignalBase::Remove;

    // Listeners named by target and method can be removed by the same two.
    template <class T, class U>
    SignalToken Add(T* target, void (U::*method)(Args...)) {
        return AddEntry(new Listener([=](Args... args) { (target->*method)(args...); }), KeyOf(target, method));
    }
    template <class T, class U>
    void Remove(T* target, void (U::*method)(Args...)) {  // takes out the last such entry
        RemoveLast(KeyOf(target, method));
    }

    // An exception stops the later listeners and reaches the raiser.
    void Raise(Args... args) const {
        for (auto& entry : Running())
            if (entry->alive) static_cast<Listener&>(*entry).callback(args...);
    }
    void operator()(Args... args) const { Raise(args...); }

    // An exception is logged and the others go on.
    void RaiseGuarded(Args... args) const {
        for (auto& entry : Running()) {
            if (!entry->alive) continue;
            try {
                static_cast<Listener&>(*entry).callback(args...);
            } catch (const std::exception& error) {
                LogCallbackException(error.what());
            } catch (...) {
                LogCallbackException("unknown exception");
            }
        }
    }

private:
    struct Listener : Entry {
        explicit Listener(Callback callback) : callback(std::move(callback)) {}
        Callback callback;
    };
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
