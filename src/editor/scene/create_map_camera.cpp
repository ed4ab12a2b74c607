/*
 * Lets the camera glide toward a goal worked out from LooksAt and ZoomScale, which are shared
 * through the selection and not held here. OnUpdate changes them by mouse and LookAtBoard by the
 * extent of the tiles. KeepBoardInSight compares what shows before and after a change, and moves
 * the view only when less is left.
 */
#include "editor/scene/create_map_camera.h"

#include "editor/document/create_map_selection.h"
#include "editor/scene/ui_interacting.h"
#include "engine/core/time.h"
#include "engine/ui/pointer.h"

namespace talmo {

DESCRIBE(CreateMapCamera)

namespace {

CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }

constexpr float kWide = 11, kDeep = 13.5f;  // what zoom 1 shows

// On the ground.
struct Part {
    Vec3 low, high;
    void Add(Vec3 place) {
        low = glm::min(low, place);
        high = glm::max(high, place);
    }
    // The larger ratio wins, so that the part fits both ways: x from -5 to 5 and z from -3 to 3
    // give max(11 / 11, 7 / 13.5) = 1.
    float Zoom() const { return std::max((high.x - low.x + 1) / kWide, (high.z - low.z + 1) / kDeep); }
};

std::optional<Part> Board() {
    std::optional<Part> board;
    for (const auto& [cell, tile] : CreateMapData::Instance().MapTiles()) {
        if (!board) board.emplace(tile.GetPos(0), tile.GetPos(0));
        board->Add(tile.GetPos(0));
    }
    return board;
}

// From worst to best, because KeepBoardInSight compares them with <.
enum class Sight { None, Some, All };

Sight SightOfBoard() {
    const auto board = Board();
    // An empty board has nothing to lose from sight, so removing the last tile leaves the camera
    // alone.
    if (!board) return Sight::All;
    const Vec3 half = Vec3(kWide, 0, kDeep) / 2.0f * Selection().ZoomScale;
    const Vec3 low = Selection().LooksAt - half, high = Selection().LooksAt + half;
    if (board->low.x >= low.x && board->high.x <= high.x && board->low.z >= low.z && board->high.z <= high.z) return Sight::All;
    return board->low.x <= high.x && board->high.x >= low.x && board->low.z <= high.z && board->high.z >= low.z ? Sight::Some : Sight::None;
}

}  // namespace

void CreateMapCamera::OnCreate() {
    Singleton::OnCreate();
    // The position from the scene serves as the offset, so it must be read before LookAt
    // overwrites it.
    offset_ = Owner().Position();
    LookAt(Selection().LooksAt);
}

Vec3 CreateMapCamera::Goal() const { return Selection().LooksAt + offset_ * Selection().ZoomScale; }

void CreateMapCamera::LookAt(Vec3 point) {
    Selection().LooksAt = point;
    Owner().SetPosition(Goal());
}

// With the ground about the hole, unless the board lies too far from it.
void CreateMapCamera::LookAtBoard(Vec3 corner) {
    // A corner at x 4, z 6 gives x from -4 to 4 and z from -3 to 6.
    Part shown{glm::min(Vec3(-3), Vec3(-corner.x, 0, corner.z)), glm::max(Vec3(3), corner)};
    if (const auto board = Board()) {
        shown.Add(board->low);
        shown.Add(board->high);
        if (shown.Zoom() > farthest) shown = *board;
    }
    Selection().ZoomScale = std::clamp(shown.Zoom(), nearest, farthest);
    LookAt({(shown.low.x + shown.high.x) / 2, 0, (shown.low.z + shown.high.z) / 2});
}

void CreateMapCamera::KeepBoardInSight(const std::function<void()>& change) {
    const Sight before = SightOfBoard();
    change();
    if (SightOfBoard() < before) LookAtBoard();
}

void CreateMapCamera::OnUpdate() {
    // Taken even while the UI has the mouse, so that a later drag doesn't leap from an old
    // position.
    const Vec2 before = std::exchange(pointer_, Input::Position());
    if (!CreateMap_UIInteracting::IsInteracting()) {
        Selection().ZoomScale = std::clamp(Selection().ZoomScale * (1 - Input::Wheel() * zoomSpeed), nearest, farthest);
        const Camera& camera = *GetComponent<Camera>();
        const auto from = camera.ScreenRay(before).AtHeight(0), to = camera.ScreenRay(pointer_).AtHeight(0);
        if (Input::IsDown(0, 2) && !Input::WentDown(0, 2) && from && to) Selection().LooksAt += *from - *to;
    }
    // Makes the glide independent of the frame rate: 0.02 s with a smoothTime of 0.12 s covers
    // about 15% of the way.
    const float share = 1 - std::exp(-Time::UnscaledDelta() / smoothTime);
    Owner().SetPosition(glm::mix(Owner().Position(), Goal(), share));
}

}  // namespace talmo
