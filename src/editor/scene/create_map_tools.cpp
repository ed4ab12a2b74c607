/*
 * Turns mouse and keys into changes of the level, with one tool for tiles and one for items.
 * BoardPointer has to be refreshed first in each frame, as both tools take from it whether the
 * mouse counts and where it meets the ground. Their Work methods change the level or the selection
 * and hand the board a preview of what would be laid. The item tool chooses its mode by the state
 * of the selection and the keys held.
 */
#include "editor/scene/create_map_tools.h"

#include "data/ids/data_service.h"
#include "editor/scene/create_map_camera.h"
#include "editor/scene/ui_interacting.h"

namespace talmo {
namespace {

CreateMapData& Data() { return CreateMapData::Instance(); }
CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }

// For single keys such as N and F, which must not change tiles while the designer types them into
// a field.
bool KeyWentDown(Key key) {
    return !CreateMap_UIInteracting::IsDialogOpen() && !CreateMap_UIInteracting::IsTyping() && Input::KeyWentDown(key);
}

// Takes the corners in either order and includes both: (2, 1) and (0, 0) give 3 x 2 = 6 cells.
std::vector<Editor_TilePosData> Rectangle(Editor_TilePosData a, Editor_TilePosData b) {
    std::vector<Editor_TilePosData> cells;
    for (int x = std::min(a.x, b.x); x <= std::max(a.x, b.x); ++x)
        for (int z = std::min(a.z, b.z); z <= std::max(a.z, b.z); ++z) cells.push_back({x, z});
    return cells;
}

// A quick hand passes several cells in a frame.
std::vector<Editor_TilePosData> Line(Editor_TilePosData from, Editor_TilePosData to) {
    // At least 1, as it is divided by below; for equal ends the same cell comes twice. From (0, 0)
    // to (4, 2) there are 4 steps: (0, 0), (1, 1), (2, 1), (3, 2), (4, 2).
    const int steps = std::max({std::abs(to.x - from.x), std::abs(to.z - from.z), 1});
    std::vector<Editor_TilePosData> cells;
    for (int i = 0; i <= steps; ++i) {
        const Vec2 at = glm::mix(Vec2(from.x, from.z), Vec2(to.x, to.z), float(i) / float(steps));
        cells.push_back({int(std::lround(at.x)), int(std::lround(at.y))});
    }
    return cells;
}

}  // namespace

void BoardPointer::RefreshMousePos(const CreateMapBoard& board) {
    screen = Input::Position();
    const auto at = board.GroundAt(screen);
    const bool isFree = !CreateMap_UIInteracting::IsInteracting();
    // Where the mouse misses the ground, the last place is kept.
    if (at) ground = *at;
    for (int button = 0; button < 3; ++button) {
        // Where a press starts decides for as long as it is held: one begun on the UI doesn't
        // count after sliding onto the board, and one begun on the board goes on over the UI.
        if (Input::WentDown(0, button)) pressed_[button] = at && isFree;
        pressed_[button] = pressed_[button] && Input::IsDown(0, button);
    }
    // The middle button is left out, so dragging the view over the UI doesn't make the tools work
    // there.
    isOnBoard = at && (isFree || pressed_[0] || pressed_[1]);
}

// --- Tiles ----------------------------------------------------------------------------------------

void CreateMapTool_CreateTile::HandleKeys() {
    if (KeyWentDown(Key::Control) || KeyWentDown(Key::Alt)) Selection().editField = EditField::Item;
    const int turn = KeyWentDown(Key::Right) - KeyWentDown(Key::Left);
    if (Input::IsKeyDown(Key::Shift)) {
        const int away = KeyWentDown(Key::Up) - KeyWentDown(Key::Down);
        if (turn || away) CreateMapCamera::Instance().KeepBoardInSight([&] { Data().Translate(turn, away); });
    } else {
        // The + 4 keeps the remainder from going negative: a left turn from 0 gives (0 - 1 + 4) %
        // 4 = 3.
        dir_ = (dir_ + turn + 4) % 4;
    }
    const std::string& id = Selection().SelectingTileId();
    if (KeyWentDown(Key::N)) Data().NormalizeTiles(std::string(DataService::GetItemThemeString(id)));
    if (KeyWentDown(Key::F)) Data().FillInnerBlankTiles(id);
}

void CreateMapTool_CreateTile::Work(const BoardPointer& pointer, CreateMapBoard& board) {
    HandleKeys();
    if (!pointer.isOnBoard) return TurnOff(board);
    const float size = Data().level.tileSize;
    // Rounds to the nearest cell, so each reaches half a tile from its middle: with size 2, x 2.9
    // is in cell 1 and x 3.1 in cell 2.
    const Editor_TilePosData cell{int(std::lround(pointer.ground.x / size)), int(std::lround(pointer.ground.z / size))};
    board.ShowTileHolder(Editor_MapTileData(Selection().SelectingTileId(), dir_, cell, size));
    if (pointer.WentDown(0) || pointer.WentDown(1)) startShiftPos_ = cell;
    const bool isRectangle = Input::IsKeyDown(Key::Shift), lays = pointer.IsDown(0);
    // Only laying needs room; removing works anywhere. Leaving here keeps startShiftPos_, so a
    // line goes on from the last accepted cell.
    if (lays && !(Data().HasPlaceFor(startShiftPos_) && Data().HasPlaceFor(cell))) return;
    if (lays || pointer.IsDown(1))
        for (const Editor_TilePosData at : isRectangle ? Rectangle(startShiftPos_, cell) : Line(startShiftPos_, cell)) Draw(at, lays);
    // Freehand, each frame's line starts where the last one ended. With Shift the start stays as
    // the fixed corner of the rectangle.
    if (!isRectangle) startShiftPos_ = cell;
}

void CreateMapTool_CreateTile::Draw(Editor_TilePosData at, bool lays) const {
    const TileEditType kind = Selection().GetTileEditType();
    const bool isTile = kind == TileEditType::TileMap;
    if (isTile && lays) Data().SetNewTile({Selection().SelectingTileId(), dir_, at, Data().level.tileSize});
    else if (isTile) Data().RemoveTile(at);
    else if (lays) Data().SetNewRrTile(kind, at);
    else Data().RemoveRrTile(kind, at);
}

// --- Items ----------------------------------------------------------------------------------------

void CreateMapTool_CreateItem::TurnOff(CreateMapBoard& board) {
    board.ShowHolder(nullptr);
    // Passes frame_ on instead of clearing it, since Work calls this every frame and a frame being
    // drawn must stay visible.
    board.ShowSelection(frame_);
}

void CreateMapTool_CreateItem::Work(const BoardPointer& pointer, CreateMapBoard& board) {
    // Comes before the test for isOnBoard, so that letting go outside the board still collects the
    // groups and ends the frame.
    if (frame_ && !pointer.IsDown(0)) {
        for (const auto& group : board.GroupsIn(frame_->first, frame_->second)) Selection().Grouping(group);
        frame_.reset();
    }
    TurnOff(board);
    if (Input::IsKeyDown(Key::Control) && KeyWentDown(Key::A)) Selection().DilateGrouping();
    if (!pointer.isOnBoard) return;
    // The order decides: a moving group has the mouse even with Control or Alt held, and an item
    // is placed only while no group is edited. Otherwise a click just ends the edit.
    if (Selection().IsMoving()) EditSelectingGroup(pointer);
    else if (Input::IsKeyDown(Key::Control)) Pick(pointer, board);
    else if (Input::IsKeyDown(Key::Alt)) Collect(pointer, board);
    else if (!Selection().EditingGroup()) Place(pointer, board);
    else if (pointer.WentDown(0)) Selection().EndAllEdit();
}

void CreateMapTool_CreateItem::EditSelectingGroup(const BoardPointer& pointer) const {
    // Returns before MoveTo, which would move the group again right after the cancel.
    if (pointer.WentDown(1)) return Selection().CancelMove();
    Selection().MoveTo(pointer.ground);
    // After MoveTo, so that the group ends up where the click was.
    if (pointer.WentDown(0)) Selection().EndAllEdit();
}

void CreateMapTool_CreateItem::Pick(const BoardPointer& pointer, const CreateMapBoard& board) const {
    if (!pointer.WentDown(0)) return;
    if (const auto group = board.GroupAt(pointer.screen)) Selection().ToggleEditGroup(group, ItemGroupEditType::Edit);
    else Log::Error("Không thấy item nào được chọn!");
}

void CreateMapTool_CreateItem::Collect(const BoardPointer& pointer, const CreateMapBoard& board) {
    if (!pointer.IsDown(0)) return;
    // Shift is needed only to start a frame; once begun, it follows the mouse without it.
    if (frame_) frame_->second = pointer.ground;
    else if (Input::IsKeyDown(Key::Shift)) frame_.emplace(pointer.ground, pointer.ground);
    else if (const auto group = board.GroupAt(pointer.screen)) {
        Selection().Grouping(group);
        group->IsGroupEnable = false;  // so that what it covers can be collected too
    }
}

void CreateMapTool_CreateItem::Place(const BoardPointer& pointer, CreateMapBoard& board) {
    const auto& data = Selection().ItemHolderData();
    if (!data) return;
    if (pointer.WentDown(0)) Selection().PlaceHolder(pointer.ground);
    // The preview is rebuilt only when other data is selected, and otherwise just moved. It is a
    // clone, so that following the mouse doesn't move the selected data itself.
    if (std::exchange(shownData_, data) != data || !holder_) holder_ = std::make_shared<CreateMapGroup>(data->Clone());
    holder_->MoveTo(pointer.ground);
    board.ShowHolder(holder_);
}

}  // namespace talmo
