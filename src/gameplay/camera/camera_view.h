#pragma once
#include "level/board/board_view.h"

namespace talmo {

class Camera;

// The part of the ground that a camera shows. A widening factor moves each corner away from the middle.
class GroundView {
public:
    explicit GroundView(const Camera* camera);  // null sees nothing but the origin
    Vec3 Center() const { return center_; }
    Vec3 TopLeft(float widening = 0) const { return Widened(corners_[0], widening); }
    Vec3 TopRight(float widening = 0) const { return Widened(corners_[1], widening); }
    Vec3 BottomLeft(float widening = 0) const { return Widened(corners_[2], widening); }
    Vec3 BottomRight(float widening = 0) const { return Widened(corners_[3], widening); }
    BoardView::Area Area(float widening) const;

private:
    Vec3 Widened(Vec3 corner, float widening) const { return corner + (corner - center_) * widening; }
    Vec3 center_{0}, corners_[4]{Vec3(0), Vec3(0), Vec3(0), Vec3(0)};
};

// Says what part of the board has to stand now.
class CameraView : public BoardView {
    COMPONENT(CameraView, BoardView);
    FIELD(Ref<Camera>, cam);  // none: the main camera
    FIELD(float, paddingScale) = 0.5f;

    Area GetMinMaxPos() const override { return GetMinMaxPos(paddingScale); }
    Area GetMinMaxPos(float widening) const { return Ground().Area(widening); }
    Vec3 CenterPos() const { return Ground().Center(); }
    Vec3 TopLeftPos(float widening = 0) const { return Ground().TopLeft(widening); }
    Vec3 TopRightPos(float widening = 0) const { return Ground().TopRight(widening); }
    Vec3 BottomLeftPos(float widening = 0) const { return Ground().BottomLeft(widening); }
    Vec3 BottomRightPos(float widening = 0) const { return Ground().BottomRight(widening); }
    void Reset();  // back to the main camera

private:
    GroundView Ground() const;
};

}  // namespace talmo
