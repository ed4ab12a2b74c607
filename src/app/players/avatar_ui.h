#pragma once
// A player's picture in its frame, wherever a player shows. A touch opens the profile:
//
//     - Avatar: {use: base/avatar_button}
//
//     avatar->Init(rival.code, rival.avatarId, rival.avatarUrl, rival.frameId, rival.frameExpiration);
#include "app/players/frame_ui.h"
#include "engine/ui/controls.h"

namespace talmo {

class AvatarUI : public Component {
    COMPONENT(AvatarUI, Component);
    FIELD(Ref<Image>, avatarIcon);
    FIELD(Ref<FrameUI>, frameUi);
    FIELD(Ref<Button>, btnShowInfo);

    void Init(int code, int avatarId, const std::string& avatarUrl, int frame, std::int64_t frameExpiration);
    void ShowLocalPlayer();
    // How it would look; nothing is chosen yet. False when the picture needs a social login first, which then begins.
    bool ChangeAvatar(int avatarId);
    void ChangeFrame(int frame, std::int64_t frameExpiration);
    void ShowInfoPopup();

    // The picture of an avatar id, or of whoever has a profile with a picture (-1).
    static constexpr int kPictureFromAddress = -1;
    static void ShowPicture(Image& image, int code, int avatarId, const std::string& avatarUrl);

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    void ChangeAvatarAndFrame(int code, int avatarId, const std::string& avatarUrl, int frame, std::int64_t frameExpiration);
    void ShowAvatar(int avatarId, const std::string& avatarUrl);

    int code_ = -1, currentAvatar_ = -99, currentFrame_ = -99;
    std::string shown_;  // the picture's player and address
};

// The picture of the local player's social profile, or one that invites to connect.
class AvatarConnectFacebook : public Component {
    COMPONENT(AvatarConnectFacebook, Component);
    FIELD(Ref<Image>, avatarIcon);
    FIELD(Sprite, connectAvatar);

    void Init();
    static bool HasPicture();

protected:
    void OnEnable() override { Init(); }
};

// A frame that is won, around the local player's own picture.
class FrameRewardUI : public Component {
    COMPONENT(FrameRewardUI, Component);
    FIELD(Ref<FrameUI>, frameUI);
    FIELD(Ref<Image>, avatarIcon);

    void Init(int frame);
};

}  // namespace talmo
