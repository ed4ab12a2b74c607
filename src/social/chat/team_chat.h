#pragma once
// The chat of the player's team: what teammates write, ask for and give.
#include "engine/ui/text_field.h"
#include "social/chat/chat_log.h"

namespace talmo {

class ButtonUIBase;
class MessageList;
class TimeCountDownFormatDHM;
struct SCTeamInfoCompress;

class TeamChat : public Component {
    COMPONENT(TeamChat, Component);
    FIELD(Ref<MessageList>, list);
    FIELD(Ref<TextField>, input);
    FIELD(Ref<GameObject>, firstLoading);
    FIELD(Ref<GameObject>, olderLoading);
    FIELD(Ref<ButtonUIBase>, btnRequestHelp);
    FIELD(Ref<GameObject>, helpLabel);
    FIELD(Ref<TimeCountDownFormatDHM>, helpTime);  // in the label's place while the player has to wait

    void OnSendChat();
    void BtnRequestHelp();
    OPERATION(OnSendChat);
    OPERATION(BtnRequestHelp);

    const ChatLog& Log() const { return log_; }
    static double HoursToNextRequest();  // 0 or less: now

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void OnTeamData(const SCTeamInfoCompress& reply);
    void OnGetRoomMessages(const RoomMessagesData& page);
    void OnTeamMessage(const RoomMessageInfo& message);
    Task RemoveClaimed(RoomMessageInfo gift);
    void AskForPage(int page);
    void ShowHelpButton();

    ChatLog log_;
    int currentPage_ = -1, totalPages_ = 0;  // the oldest page that is here
    double askedAt_ = 0, wroteAt_ = -10;     // in real time
    bool isLoading_ = false, isInRoom_ = false;
};

}  // namespace talmo
