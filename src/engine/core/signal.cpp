/*
 * Keeps listeners as shared entries in the order they were added. A raise walks the copy that
 * Running returns, so the list may change meanwhile, and the `alive` flag tells that walk whom to
 * skip.
 */
#include "engine/core/signal.h"

namespace talmo {

SignalBase::SignalBase() = default;
SignalBase::SignalBase(const SignalBase&) {}
SignalBase::~SignalBase() = default;

SignalToken SignalBase::AddEntry(Entry* entry, const Key& key) {
    entries_.emplace_back(entry);
    entry->key = key;
    return entry->token = ++lastToken_;
}

SignalBase::Entries SignalBase::Running() const { return entries_; }

void SignalBase::Remove(SignalToken token) {
    for (std::size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i]->token == token) return RemoveAt(i);
}

void SignalBase::RemoveLast(const Key& key) {
    for (std::size_t i = entries_.size(); i-- > 0;)
        if (entries_[i]->alive && entries_[i]->key == key) return RemoveAt(i);
}

// Asks for the size anew each time, as a listener that is destroyed may change the list.
void SignalBase::Clear() {
    while (!entries_.empty()) RemoveAt(entries_.size() - 1);
}

void SignalBase::RemoveAt(std::size_t index) {
    std::shared_ptr<Entry> removed = entries_[index];  // what it owns may speak to this list as it goes
    removed->alive = false;
    entries_.erase(entries_.begin() + index);
}

}  // namespace talmo
