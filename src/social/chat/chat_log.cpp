/*
 * Merges pages of history and live messages into one list without doubles. known_ holds every uuid
 * taken in, shown or not, and newest_ the highest id, by which Take tells a new message from news
 * of an unloaded one. Insert and RemoveAt change the list first and report after, so a listener
 * can read the new state.
 */
#include "social/chat/chat_log.h"

#include "foundation/time/system_real_time.h"

namespace talmo {

bool ChatLog::CanShow(const RoomMessageInfo& message) const {
    if (message.Is(RoomMessageType::TEXT) || message.Is(RoomMessageType::JOIN_REQUEST)) return true;
    if (message.Is(RoomMessageType::HELP)) return !message.Content<TeamHelpData>().IsComplete();
    return message.Is(RoomMessageType::GIFT) && message.expired_date > SystemRealTime::EpochMilliseconds();
}

// Gives the size of the list when the sender has no request in it.
std::size_t ChatLog::PlaceOfHelp(int sender) const {
    const auto found = std::ranges::find_if(
        messages_, [&](const RoomMessageInfo& one) { return one.sender_code == sender && one.Is(RoomMessageType::HELP); });
    return std::size_t(found - messages_.begin());
}

// Pages slip when somebody writes in between: what came before comes again.
std::size_t ChatLog::AddOlder(const std::vector<RoomMessageInfo>& page) {
    const std::size_t before = messages_.size();
    for (const RoomMessageInfo& message : page) {
        if (!known_.insert(message.room_message_uuid).second) continue;
        newest_ = std::max(newest_, message.room_message_id);
        // Pages run backwards in time, so a request already listed from this sender is the later
        // one and wins.
        const bool isOldHelp = message.Is(RoomMessageType::HELP) && PlaceOfHelp(message.sender_code) < messages_.size();
        if (CanShow(message) && !isOldHelp) Insert(messages_.size(), message);
    }
    // Of 20 messages, 3 known and 2 expired gifts leave 15.
    return messages_.size() - before;
}

void ChatLog::Take(const RoomMessageInfo& message) {
    if (known_.contains(message.room_message_uuid)) {
        const auto shown = std::ranges::find(messages_, message.room_message_uuid, &RoomMessageInfo::room_message_uuid);
        // News is dropped if its message was hidden or removed, or if its update id isn't higher
        // than the one shown.
        if (shown == messages_.end() || message.room_message_update_id <= shown->room_message_update_id) return;
        const auto place = std::size_t(shown - messages_.begin());
        *shown = message;
        // A gift or a request to join changes only by being answered.
        const bool stays = message.Is(RoomMessageType::TEXT) || (message.Is(RoomMessageType::HELP) && CanShow(message));
        if (stays) onChange_({Change::Changed, place});
        else RemoveAt(place);
        return;
    }
    if (message.room_message_id < newest_) return;  // news of one whose page isn't here yet
    known_.insert(message.room_message_uuid);
    newest_ = message.room_message_id;
    if (!CanShow(message)) return;
    // Looked up before the new one goes in at 0, or the search would find that one instead.
    if (message.Is(RoomMessageType::HELP))
        if (const std::size_t older = PlaceOfHelp(message.sender_code); older < messages_.size()) RemoveAt(older);
    Insert(0, message);
}

// The uuid stays in known_, so a later page doesn't bring the message back.
void ChatLog::Remove(const std::string& uuid) {
    const auto found = std::ranges::find(messages_, uuid, &RoomMessageInfo::room_message_uuid);
    if (found != messages_.end()) RemoveAt(std::size_t(found - messages_.begin()));
}

void ChatLog::Insert(std::size_t place, const RoomMessageInfo& message) {
    messages_.insert(messages_.begin() + std::ptrdiff_t(place), message);
    onChange_({Change::Added, place});
}

void ChatLog::RemoveAt(std::size_t place) {
    messages_.erase(messages_.begin() + std::ptrdiff_t(place));
    onChange_({Change::Removed, place});
}

void ChatLog::Clear() {
    messages_.clear();
    known_.clear();
    newest_ = -1;
}

}  // namespace talmo
