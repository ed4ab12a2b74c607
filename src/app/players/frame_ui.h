#pragma once
#include "engine/core/component.h"

namespace talmo {

// The frame around a player's picture. The local player's follows when another one is chosen.
class FrameUI : public Component {
    COMPONENT(FrameUI, Component);
    FIELD(bool, autoChangeIndex) = true;

    // `code` is the player's own number; a reward's frame has -1. An expired frame still shows.
    void SetFrameImage(int index, int code, std::int64_t expiration);
    GameObject* Frame() const { return frame_; }

protected:
    void OnEnable() override;
    void OnDisable() override { Follow(false); }

private:
    void Follow(bool follow);
    void OnChangeMyFrame();

    Ref<GameObject> frame_;
    std::string look_;  // its template
    bool isLocal_ = false, follows_ = false;
};

}  // namespace talmo
