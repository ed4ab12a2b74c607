#pragma once
// What the mouse does on the board: one tool lays tiles and markers, the other item groups.
#include "editor/scene/create_map_board.h"
#include "engine/ui/pointer.h"

namespace talmo {

// The mouse on the ground. A press counts only when it began there and not on a panel; it may go on below one.
class BoardPointer {
public:
    void RefreshMousePos(const CreateMapBoard& board);  // each frame

    bool isOnBoard = false;
    Vec3 ground{0};
    Vec2 screen{0};
    bool WentDown(int button) const { return pressed_[button] && Input::WentDown(0, button); }
    bool IsDown(int button) const { return pressed_[button]; }

private:
    std::array<bool, 3> pressed_{};
};

// A tile follows the mouse. The left button lays it, the right one takes away; with Shift both work on the whole
// rectangle from where the button went down.
class CreateMapTool_CreateTile {
public:
    void Work(const BoardPointer& pointer, CreateMapBoard& board);
    void TurnOff(CreateMapBoard& board) { board.ShowTileHolder(std::nullopt); }

private:
    void HandleKeys();
    void Draw(Editor_TilePosData at, bool lays) const;

    int dir_ = 0;  // quarter turns of the brush
    Editor_TilePosData startShiftPos_;  // of the rectangle, else where the mouse was last
};

// A group follows the mouse, and a click leaves it there. With Ctrl a click picks a group; with Alt the mouse collects
// groups into the grouping, with Shift too all that lie in the frame it draws.
class CreateMapTool_CreateItem {
public:
    void Work(const BoardPointer& pointer, CreateMapBoard& board);
    void TurnOff(CreateMapBoard& board);

private:
    void EditSelectingGroup(const BoardPointer& pointer) const;
    void Pick(const BoardPointer& pointer, const CreateMapBoard& board) const;
    void Collect(const BoardPointer& pointer, const CreateMapBoard& board);
    void Place(const BoardPointer& pointer, CreateMapBoard& board);

    std::shared_ptr<ItemGroupDataBase> shownData_;
    std::shared_ptr<CreateMapGroup> holder_;
    std::optional<std::pair<Vec3, Vec3>> frame_;
};

}  // namespace talmo
