#pragma once
// Looks down on the board: the middle button moves the ground under the mouse, the wheel zooms. A test play doesn't change
// what the designer looks at.
#include "engine/picture/camera.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class CreateMapCamera : public Singleton<CreateMapCamera> {
    COMPONENT(CreateMapCamera, Singleton<CreateMapCamera>);
    FIELD(float, smoothTime) = 0.12f;  // seconds to make up most of the way
    FIELD(float, zoomSpeed) = 0.1f;    // by a step of the wheel
    FIELD(float, nearest) = 0.25f;     // zoom
    FIELD(float, farthest) = 3;

    void LookAt(Vec3 point);  // at once, with the present zoom
    void LookAtBoard(Vec3 corner = Vec3(0));  // all of it, and what reaches as far to both sides as that corner
    // Makes a change of the level. Where less of the board shows after it, the camera looks at the board.
    void KeepBoardInSight(const std::function<void()>& change);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Vec3 Goal() const;

    Vec3 offset_{0};  // from what it looks at, at zoom 1
    Vec2 pointer_{0};
};

}  // namespace talmo
