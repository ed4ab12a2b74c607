#pragma once
// What a lower room asks of a higher one. The lower room owns the hook, with the answer that holds as long as nobody
// fills it; the higher one fills it beside the code that answers:
//
//     inline Hook<bool(int level)> isOpen{"Levels::isOpen", [](int) { return true; }};  // below, in a header
//     static const Fill isOpen(Levels::isOpen, [](int level) { return level < 10; });   // above, in a .cpp
//
// Each hook has one filler; a second one ends the start with an error. `./play --hooks` lists those that nobody fills.
// What is told and not asked is a Signal.
#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace talmo {

class HookBase {
public:
    HookBase(const HookBase&) = delete;
    HookBase& operator=(const HookBase&) = delete;

    std::string_view Name() const { return name_; }
    bool IsFilled() const { return fillers_ > 0; }

    static const std::vector<HookBase*>& All();
    static std::vector<std::string_view> FilledTwice();

protected:
    explicit HookBase(std::string_view name);
    ~HookBase() = default;
    int fillers_ = 0;

private:
    std::string_view name_;
};

template <class Signature> class Hook;

template <class Result, class... Args>
class Hook<Result(Args...)> : public HookBase {
public:
    using Answer = std::function<Result(Args...)>;

    // A plain function, or a lambda that captures nothing: every file that sees the hook compiles this.
    using Plain = Result (*)(Args...);
    explicit Hook(std::string_view name, Plain whileEmpty = nullptr) : HookBase(name), whileEmpty_(whileEmpty) {}
    template <class Lambda>
        requires std::is_empty_v<Lambda>
    Hook(std::string_view name, Lambda)
        : Hook(name, Plain([](Args... args) -> Result { return Lambda()(std::forward<Args>(args)...); })) {}

    Result operator()(Args... args) const {
        if (answer_) return answer_(std::forward<Args>(args)...);
        if constexpr (std::is_void_v<Result> || std::is_default_constructible_v<Result>)
            if (!whileEmpty_) return Result();
        return whileEmpty_(std::forward<Args>(args)...);
    }

private:
    template <class> friend class Fill;
    template <class> friend class StandIn;
    Plain whileEmpty_;
    Answer answer_;
};

template <class HookType>
class Fill {
public:
    Fill(HookType& hook, typename HookType::Answer answer) {
        ++hook.fillers_;
        hook.answer_ = std::move(answer);
    }
};

// Answers in a hook's place as long as it lives: for tests.
template <class HookType>
class StandIn {
public:
    StandIn(HookType& hook, typename HookType::Answer answer)
        : hook_(hook), before_(std::exchange(hook.answer_, std::move(answer))) {
        ++hook_.fillers_;
    }
    ~StandIn() {
        --hook_.fillers_;
        hook_.answer_ = std::move(before_);
    }
    StandIn(const StandIn&) = delete;
    StandIn& operator=(const StandIn&) = delete;

private:
    HookType& hook_;
    typename HookType::Answer before_;
};

}  // namespace talmo
