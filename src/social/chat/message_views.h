#pragma once
// How each kind of message looks in a team's chat, and what its buttons do.
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "social/chat/room_messages.h"

namespace talmo {

class AvatarUI;
class ButtonUIBase;
class Group;
class PlayerNameController;
class RewardUI;

class TeamMessageUIBase : public Component {
    COMPONENT(TeamMessageUIBase, Component);
    FIELD(Ref<AvatarUI>, avatar);
    FIELD(Ref<Text>, txtName);
    FIELD(Ref<PlayerNameController>, nameController);

    RoomMessageInfo data;

    virtual void Init(const RoomMessageInfo& message);
    // Of any message of this kind, asked of the template.
    virtual float Height(const RoomMessageInfo& message) const;
    virtual float ExtraHeight() { return 0; }  // what this view needs beyond that

protected:
    bool IsOwn() const;
    // While the view shows this very message still; a list uses it for others.
    std::function<bool()> StillShown();
};

class TeamMessageChatUI : public TeamMessageUIBase {
    COMPONENT(TeamMessageChatUI, TeamMessageUIBase);
    FIELD(Ref<Text>, txtMessage);
    FIELD(Ref<Rect>, bubble);      // none: as wide as the row
    FIELD(Margins, around);        // from the bubble to its words
    FIELD(float, widest) = 0;      // of the words
    FIELD(float, lowest) = 0;      // of the row

    void Init(const RoomMessageInfo& message) override;
    float Height(const RoomMessageInfo& message) const override { return HeightOf(message.room_message_content); }
    float ExtraHeight() override;

private:
    float HeightOf(std::string_view words) const;
    void FitBubble();

    std::string measured_;  // what showed then
    float extraHeight_ = 0;
};

class TeamMessageHelpUI : public TeamMessageUIBase {
    COMPONENT(TeamMessageHelpUI, TeamMessageUIBase);
    FIELD(Ref<ButtonUIBase>, btnHelp);  // none on the player's own request
    FIELD(Ref<Slider>, imgFill);
    FIELD(Ref<Text>, txthelp);

    void Init(const RoomMessageInfo& message) override;
    void BtnHelp();
    OPERATION(BtnHelp);
};

class TeamMessageJoinUI : public TeamMessageUIBase {
    COMPONENT(TeamMessageJoinUI, TeamMessageUIBase);
    FIELD(Ref<Group>, buttons);  // none on the player's own request

    void Init(const RoomMessageInfo& message) override;
    void BtnAccept() { Answer("accept"); }
    void BtnRefuse() { Answer("refuse"); }
    OPERATION(BtnAccept);
    OPERATION(BtnRefuse);

private:
    void Answer(std::string_view answer);
};

class TeamMessageGiftUI : public TeamMessageUIBase {
    COMPONENT(TeamMessageGiftUI, TeamMessageUIBase);
    FIELD(Ref<ButtonUIBase>, btnClaim);  // not on what the player bought himself
    FIELD(Ref<GameObject>, plus);
    FIELD(Ref<Box>, container);
    FIELD(std::vector<Ref<GameObject>>, pouches);  // one a pack
    FIELD(Ref<Text>, txtPouch);
    FIELD(Ref<Group>, fade);
    FIELD(Ref<RewardUI>, reward1);
    FIELD(Ref<RewardUI>, reward2);

    static constexpr float kFade = 1.25f;

    void Init(const RoomMessageInfo& message) override;
    void Claim();
    OPERATION(Claim);

protected:
    void OnDisable() override { fading_.Kill(); }

private:
    Tween fading_;
};

}  // namespace talmo
