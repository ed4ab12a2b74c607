/*
 * Draws a ChatLog as a scrolling column with the newest message at the bottom. Every message has a
 * row with a height, but only rows near the viewport hold a pooled view. Take mirrors each change
 * of the log at the same index, so log and rows must stay in step. Each frame OnLateUpdate follows
 * the end if the player is there, hands out views, then makes room for what they add.
 */
#include "social/chat/message_list.h"

#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/ui/scroll_view.h"
#include "foundation/pools/spawn_pool.h"
#include "social/chat/message_views.h"

namespace talmo {

DESCRIBE(MessageList)
namespace {
constexpr float kMargin = 300;    // rows have their views a little before they come into sight
constexpr float kNearEnd = 60;
constexpr float kFollowTime = 0.08f;
}  // namespace

const TeamMessageUIBase& MessageList::TemplateOf(const RoomMessageInfo& message) const {
    const bool isOwn = message.sender_code == DataManager::Instance().User().code;
    if (message.Is(RoomMessageType::HELP)) return isOwn ? *ownHelp : *otherHelp;
    if (message.Is(RoomMessageType::JOIN_REQUEST)) return isOwn ? *ownJoin : *otherJoin;
    if (message.Is(RoomMessageType::GIFT)) return *gift;
    return message.sender_code == 0 ? *systemChat : isOwn ? *ownChat : *otherChat;
}

// Keeps a pointer to the log, which has to outlive its use here and be set before the first Take.
void MessageList::Show(const ChatLog& log) {
    Clear();
    log_ = &log;
    for (const RoomMessageInfo& message : log.Messages()) rows_.push_back({nullptr, TemplateOf(message).Height(message)});
    Arrange();
    ShowEnd(true);
}

void MessageList::Clear() {
    for (Row& row : rows_) Drop(row);
    rows_.clear();
    Arrange();
    isAtEnd_ = true;
}

void MessageList::Drop(Row& row) {
    if (row.view) pool->Despawn(row.view);
    row.view = nullptr;
}

void MessageList::Take(const ChatLog::Change& change) {
    if (change.what == ChatLog::Change::Removed) {
        // The log has already erased its message, so the height comes from the row.
        Row& row = rows_[change.place];
        Drop(row);
        Resize(change.place, -row.height - spacing);
        rows_.erase(rows_.begin() + std::ptrdiff_t(change.place));
        return Arrange();
    }
    const RoomMessageInfo& message = log_->Messages()[change.place];
    const float height = TemplateOf(message).Height(message);
    if (change.what == ChatLog::Change::Added) {
        // The new row takes the bottom of the one it pushes up, or the top of the column, because
        // Resize reads it before Arrange runs.
        const float bottom = change.place < rows_.size() ? rows_[change.place].bottom : whole_;
        rows_.insert(rows_.begin() + std::ptrdiff_t(change.place), Row{nullptr, height, bottom});
        Resize(change.place, height + spacing);
    } else {
        Row& row = rows_[change.place];
        if (row.view) row.view->Init(message);
        Resize(change.place, height - row.height);
        row.height = height;
        // The fresh height leaves out the view's extra, so GiveRoom has to add it again.
        row.extra = 0;
    }
    Arrange();
}

// What lies below the view pushes the content down instead of what the player reads up.
void MessageList::Resize(std::size_t place, float by) {
    // With the content at -500, a row whose bottom is at 300 and grows by 40 moves the content to
    // -540, and the rows in sight stay still.
    const float seenFrom = -scroll->content->position.y;
    const bool isBelow = rows_[place].bottom < seenFrom + kNearEnd;
    if (isBelow) MoveBy(-by);
}

void MessageList::MoveBy(float y) {
    scroll->MoveUnseen({0, y});
    // Remembered so that OnLateUpdate doesn't take this for scrolling by the player.
    below_ = scroll->content->position.y;
}

// Bottoms count upwards from the end: with spacing 10 and heights 50 and 80 they are 10 and 70,
// and the whole is 160.
void MessageList::Arrange() {
    whole_ = spacing;
    for (Row& row : rows_) {
        row.bottom = whole_;
        whole_ += row.height + spacing;
        if (!row.view) continue;
        Rect& place = *Rect::Of(row.view->Owner());
        place.position.y = row.bottom;
        place.size.y = row.height;
    }
    Rect& content = *scroll->content;
    content.SetSize({content.Width(), std::max(whole_, scroll->Viewport().Height())});
}

// Without atOnce, OnLateUpdate glides there over the next frames.
void MessageList::ShowEnd(bool atOnce) {
    isAtEnd_ = true;
    scroll->Stop();
    if (atOnce) MoveBy(-scroll->content->position.y);
    below_ = scroll->content->position.y;
}

float MessageList::RoomAbove() { return scroll->content->position.y + whole_ - scroll->Viewport().Height(); }

void MessageList::OnLateUpdate() {
    const float below = scroll->content->position.y;  // 0 at the end, negative with messages below the view
    // A position changed from outside decides anew whether to follow; within 60 of the end still
    // counts as there.
    if (below != below_) isAtEnd_ = below > -kNearEnd;
    below_ = below;
    // The step depends on elapsed time, not on frames: about 63% of the way is covered in
    // kFollowTime, and the last unit in one go.
    if (isAtEnd_ && below < 0 && !scroll->IsDragging())
        MoveBy(below > -1 ? -below : -below * (1 - std::exp(-Time::UnscaledDelta() / kFollowTime)));
    const float height = scroll->Viewport().Height();
    if (scroll->content->Height() < height) Arrange();
    ShowRows();
    GiveRoom();
}

void MessageList::GiveRoom() {
    bool isChanged = false;
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        Row& row = rows_[i];
        // Just the difference since the last pass counts. A dropped view has no extra, so its row
        // shrinks back.
        const float extra = row.view ? row.view->ExtraHeight() : 0, more = extra - std::exchange(row.extra, extra);
        if (more == 0) continue;
        Resize(i, more);
        row.height += more;
        isChanged = true;
    }
    if (isChanged) Arrange();
}

void MessageList::ShowRows() {
    // With the content at -500 and a viewport of 800, rows between 200 and 1600 get views.
    const float from = -scroll->content->position.y - kMargin, to = from + scroll->Viewport().Height() + 2 * kMargin;
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        Row& row = rows_[i];
        const bool isSeen = row.bottom < to && row.bottom + row.height > from;
        if (!isSeen) Drop(row);
        if (!isSeen || row.view) continue;
        const RoomMessageInfo& message = log_->Messages()[i];
        row.view = pool->Spawn(TemplateOf(message), &scroll->content->Owner());
        Rect& place = *Rect::Of(row.view->Owner());
        place.SetPosition({0, row.bottom});
        place.size.y = row.height;
        row.view->Init(message);
    }
}

}  // namespace talmo
