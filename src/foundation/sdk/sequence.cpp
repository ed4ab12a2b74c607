/*
 * Runs nested coroutines from an explicit stack, one resume at a time. RunSequence calls MoveNext,
 * where Advance works on the top entry, and then awaits Current: the wait that was yielded, or one
 * frame when an entry was pushed or popped. An entry resumes only after those above it have ended.
 * Failures go to OnException, whose override decides whether the sequence stops.
 */
#include "foundation/sdk/sequence.h"

#include "engine/core/codec.h"

namespace talmo {

bool Steps::MoveNext() {
    if (handle_.done()) return false;
    handle_.resume();
    // The exchange empties the stored error, so the next call finds the coroutine done and returns
    // false, which lets Advance pop it.
    if (auto failure = std::exchange(handle_.promise().error, {})) std::rethrow_exception(failure);
    return !handle_.done();
}

Sequence::Sequence() : guid_(Codec::NewGuid()) {}

bool Sequence::MoveNext() {
    if (Done()) return false;
    try {
        Advance();
    } catch (...) {
        OnException(std::current_exception());
    }
    // The step that empties the stack still returns true; the call after it returns false.
    return true;
}

void Sequence::Advance() {
    current_ = NextFrame();
    if (!enumerators_) {
        enumerators_.emplace();
        enumerators_->push_back(std::make_shared<Steps>(MakeSteps()));
    }
    // A copy, because its shared pointer must keep the entry alive while the stack is popped or
    // grows.
    const Entry top = enumerators_->back();
    if (auto* inner = std::get_if<std::shared_ptr<Sequence>>(&top)) {
        if (*inner && (*inner)->MoveNext()) {
            current_ = (*inner)->Current();
            return;
        }
        enumerators_->pop_back();
        if (*inner && (*inner)->Failed()) OnException((*inner)->Exception());
        return;
    }
    Steps& steps = *std::get<std::shared_ptr<Steps>>(top);
    if (!steps.MoveNext()) {
        enumerators_->pop_back();
        return;
    }
    std::visit(
        [this](auto& yielded) {
            if constexpr (std::is_same_v<std::decay_t<decltype(yielded)>, Waiting>) current_ = std::move(yielded);
            else enumerators_->push_back(std::move(yielded));
        },
        steps.Current());
}

// Any failure is stored as a cancel, so TryContinue accepts it too.
void Sequence::OnException(std::exception_ptr) { exception_ = std::make_exception_ptr(SequenceCancelException()); }

void Sequence::Cancel() {
    if (!Done()) OnException(std::make_exception_ptr(SequenceCancelException()));
}

bool Sequence::TryContinue() {
    try {
        if (exception_) std::rethrow_exception(exception_);
    } catch (const SequenceCancelException&) {
        exception_ = nullptr;
        return true;
    } catch (...) {
    }
    return false;
}

Task Sequence::Wait() {
    while (!Done()) co_await NextFrame();
}

void Sequence::Reset() { enumerators_.reset(); }

void SeqWrap::OnException(std::exception_ptr failure) {
    if (ifDropOut_) ifDropOut_(failure);
    else Sequence::OnException(failure);
}

Task RunSequence(std::shared_ptr<Sequence> sequence) {
    while (sequence->MoveNext()) co_await sequence->Current();
}

}  // namespace talmo
