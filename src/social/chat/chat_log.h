#pragma once
// What a team's chat shows: pages of old messages and live ones, each message once, the newest first.
#include <unordered_set>

#include "social/chat/room_messages.h"

namespace talmo {

class ChatLog {
public:
    // What happened to one place of the list, for whoever draws it.
    struct Change {
        enum What { Added, Changed, Removed } what;
        std::size_t place;
    };
    using OnChange = std::function<void(const Change&)>;
    explicit ChatLog(OnChange onChange = [](const Change&) {}) : onChange_(std::move(onChange)) {}

    const std::vector<RoomMessageInfo>& Messages() const { return messages_; }
    bool Has(const std::string& uuid) const { return known_.contains(uuid); }
    std::size_t AddOlder(const std::vector<RoomMessageInfo>& page);  // how many of them show
    void Take(const RoomMessageInfo& message);                       // a new one, or news of one that is here
    void Remove(const std::string& uuid);
    void Clear();  // tells nobody

private:
    bool CanShow(const RoomMessageInfo& message) const;
    std::size_t PlaceOfHelp(int sender) const;
    void Insert(std::size_t place, const RoomMessageInfo& message);
    void RemoveAt(std::size_t place);

    std::vector<RoomMessageInfo> messages_;
    std::unordered_set<std::string> known_;  // by uuid, those too that don't show
    std::int64_t newest_ = -1;
    OnChange onChange_;
};

}  // namespace talmo
