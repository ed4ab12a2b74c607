#pragma once
#include "engine/picture/camera.h"

namespace talmo {

// Keeps the growth bar below the hole on the screen, whatever the hole's size.
class ZaduExpProgressUI : public Component {
    COMPONENT(ZaduExpProgressUI, Component);
    FIELD(Ref<GameObject>, zaduTransform);
    FIELD(Ref<GameObject>, targetTransform);          // where the bar belongs at hole level 1
    FIELD(Ref<GameObject>, bottomEdgeZaduTransform);  // a point on the hole's lower rim
    FIELD(Ref<Camera>, mainCam);
    FIELD(Ref<Camera>, uiCam);
    FIELD(float, followSpeed) = 15;
    FIELD(float, deltaY) = 0;
    FIELD(int, updateMode) = 0;  // 0 every frame, 1 every physics step, 2 late in every frame

    void RefreshPosition();

protected:
    void OnEnable() override;
    void OnUpdate() override { if (updateMode == 0) RefreshPosition(); }
    void OnPhysicsStep() override { if (updateMode == 1) RefreshPosition(); }
    void OnLateUpdate() override { if (updateMode == 2) RefreshPosition(); }
};

}  // namespace talmo
