#pragma once
#include "engine/core/component.h"
#include "engine/motion/tween.h"

namespace talmo {

class Camera;
class FollowCamera;
class ZaduController;

ENUM(CameraTransitionType, Position = 0, Projection = 1)  // only moving the camera does anything

// The play camera: looks down at a fixed pitch, follows the hole and stands farther off as it grows.
class CameraController : public Component {
    COMPONENT(CameraController, Component);
    FIELD(Ref<FollowCamera>, virtualCamera);
    FIELD(Ref<ZaduController>, zaduController);
    FIELD(float, startOffsetY) = 10;          // a level starts from farther up
    FIELD(float, farthestStart) = 25;         // wide boards from as far up as shows their sides, up to this height
    FIELD(float, visiblePaddingScale) = 0.5f;
    FIELD(CameraTransitionType, transitionType) = CameraTransitionType::Position;
    FIELD(float, defaultGameY) = 11.79f;      // height over the hole at distance factor 1
    FIELD(float, levelUpSizeDelay) = 0.35f;
    FIELD(float, sizeDuration) = 0.6f;
    FIELD(Curve, sizeAnimCurve) = Ease::InOutQuad;
    FIELD(Curve, startScaleAnimCurve) = Ease::InOutQuad;
    FIELD(Ref<GameObject>, fillExpGo);        // the growth bar
    FIELD(Vec3, forcePosition) = Vec3(-0.0273611f, 8.55f, -4.097053f);  // during the first level's opening
    FIELD(Ref<GameObject>, zaduTrans);
    FIELD(float, unForceCameraDuration) = 1;

    void ShowSides(const std::vector<Vec3>& tileCenters);  // in the first view, around the hole's start

    // All take the hole's level.
    void ResetZoomAtStartingGame(int level);
    void ResetPosition(int level);
    void SetSize(int level);
    void PlayZoomAtStartingGame(int level, float duration);
    void OnCompleteStartingZoom();
    void PlaySize(int level, bool isLevelUp);
    void UnForceCameraPosition(int level);

    bool IsInSight(Vec3 position) const;
    float GetCamZByY(float newY) const { return -newY / defaultTanRotateCamX_; }
    Camera* MainCam() const;
    Vec3 Offset() const { return offset_; }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnLesson(int step);
    Vec3 OffsetAt(int level, float farther = 0) const;
    void PutOffset(Vec3 offset);
    Tween ZoomTo(int level, float duration, const Curve& ease);
    void JoinBar(Tween& sequence, float duration, const Curve& ease);

    Vec3 offset_{0};
    float defaultTanRotateCamX_ = 1;
    float sidesFrom_ = 0;  // the height from which the first view shows the board's sides
    Tween sizeSeq_, unForceCameraSeq_;
};

}  // namespace talmo
