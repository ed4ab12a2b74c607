#pragma once
#include "level/board/board_view.h"

namespace talmo {

class Camera;

// The part of the ground that a camera shows. A widening factor moves each corner away from the middle.
class GroundView {
public:
    explicit GroundView(const Camera& camera);
    Vec3 Center() const { return center_; }
    Vec3 TopLeft(float widening = 0) const { return Widened(corners_[0], widening); }
    Vec3 TopRight(float widening = 0) const { return Widened(corners_[1], widening); }
    Vec3 BottomLeft(float widening = 0) const { return Widened(corners_[2], widening); }
    Vec3 BottomRight(float widening = 0) const { return Widened(corners_[3], widening); }
    BoardView::Area Area(float widening) const;

private:
    Vec3 Widened(Vec3 corner, float widening) const { return corner + (corner - center_) * widening; }
    Vec3 center_, corners_[4];
};

// Says what part of the board has to stand now.
class BoardCameraView : public BoardView {
    COMPONENT(BoardCameraView, BoardView);
    FIELD(Ref<Camera>, cam);  // none: the main camera
    FIELD(float, paddingScale) = 0.5f;

    Area GetMinMaxPos() const override { return GetMinMaxPos(paddingScale); }
    Area GetMinMaxPos(float widening) const;
};

}  // namespace talmo
