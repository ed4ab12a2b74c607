#pragma once
// What points at the board while a hint speaks of it.
#include "engine/core/component.h"

namespace talmo {

class Camera;
class Rect;

// Stays over the hole.
class ZaduFollowMarker : public Component {
    COMPONENT(ZaduFollowMarker, Component);
    FIELD(Ref<GameObject>, zadu);  // what isn't set is found
    FIELD(Ref<Camera>, mainCam);

protected:
    void OnStart() override;
    void OnLateUpdate() override;
};

// A shadow over the board, with light on what the first goal asks for.
class GoalLight : public Component {
    COMPONENT(GoalLight, Component);
    FIELD(Ref<Rect>, light);

protected:
    void OnStart() override;
    void OnLateUpdate() override;

private:
    std::string itemId_;
    bool isLit_ = false;
};

}  // namespace talmo
