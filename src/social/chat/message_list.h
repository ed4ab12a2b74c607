#pragma once
// The messages of a chat, the newest at the foot. However many there are, only those in sight have a view. Whoever is at
// the end stays there when others write; whoever reads further up isn't moved, whatever comes above or below.
#include "engine/core/component.h"
#include "social/chat/chat_log.h"

namespace talmo {

class ScrollView;
class SpawnPool;
class TeamMessageUIBase;

class MessageList : public Component {
    COMPONENT(MessageList, Component);
    FIELD(Ref<ScrollView>, scroll);
    FIELD(Ref<SpawnPool>, pool);
    FIELD(float, spacing) = 24;
    FIELD(Ref<TeamMessageUIBase>, systemChat);  // a template for each kind
    FIELD(Ref<TeamMessageUIBase>, otherChat);
    FIELD(Ref<TeamMessageUIBase>, ownChat);
    FIELD(Ref<TeamMessageUIBase>, otherHelp);
    FIELD(Ref<TeamMessageUIBase>, ownHelp);
    FIELD(Ref<TeamMessageUIBase>, otherJoin);
    FIELD(Ref<TeamMessageUIBase>, ownJoin);
    FIELD(Ref<TeamMessageUIBase>, gift);

    void Show(const ChatLog& log);  // from now on
    void Take(const ChatLog::Change& change);
    void Clear();
    void ShowEnd(bool atOnce);
    TeamMessageUIBase* ViewOf(std::size_t place) const { return place < rows_.size() ? rows_[place].view.Get() : nullptr; }
    float RoomAbove();  // from the view's upper edge to the oldest message

protected:
    void OnEnable() override { ShowEnd(true); }
    void OnLateUpdate() override;

private:
    struct Row {
        Ref<TeamMessageUIBase> view;
        float height = 0;
        float bottom = 0;  // above the content's foot
        float extra = 0;   // part of the height that the view has asked for
    };
    const TeamMessageUIBase& TemplateOf(const RoomMessageInfo& message) const;
    void Resize(std::size_t place, float by);
    void Arrange();
    void ShowRows();
    void GiveRoom();
    void Drop(Row& row);
    void MoveBy(float y);

    const ChatLog* log_ = nullptr;
    std::vector<Row> rows_;  // the newest first
    float whole_ = 0;
    float below_ = 0;  // where this list left the content; else the player has moved it
    bool isAtEnd_ = true;
};

}  // namespace talmo
