#pragma once
// What the designer has chosen, and the groups that are being worked on: one is edited, in its settings or on the
// board, and any number stand in the grouping, to be handled together.
#include <map>
#include <optional>

#include "editor/document/create_map_data.h"
#include "editor/document/item_favourites.h"

namespace talmo {

ENUM(EditField, None = 0, Tile = 1, Item = 2)
ENUM(ItemGroupEditType, None = 0, WorldSpaceEdit = 1, Edit = 2)

class CreateMapSelection : public SingletonObject<CreateMapSelection> {
public:
    using Group = CreateMapData::Group;

    EditField editField = EditField::None;  // the tool at work

    // --- Tiles
    const std::string& SelectingTileId() const { return tileId_; }
    TileEditType GetTileEditType() const { return tileEditType_; }
    bool ShowRrTiles = true;  // the markers of coins and event items
    void SelectMapTile(const std::string& id);
    void SetTileEditType(TileEditType type);

    bool IsShowingItemName = true;  // below the pictures of the picker

    // --- The brush: what the next click lays on the board
    std::optional<BrushType> SelectingBrush() const { return brush_; }
    const std::string& SelectingItemId() const { return itemId_; }
    const std::shared_ptr<ItemGroupDataBase>& ItemHolderData() const { return holder_; }
    void SelectBrush(BrushType brush);        // refused while something is edited
    void SelectItem(const std::string& id);   // the edited group takes it too
    void PlaceHolder(Vec3 at);

    // --- One group
    const Group& EditingGroup() const { return editing_; }
    ItemGroupEditType EditTypeOf(const CreateMapGroup& group) const {
        return editing_.get() == &group ? editType_ : ItemGroupEditType::None;
    }
    void StartEditGroup(const Group& group, ItemGroupEditType type);
    void ToggleEditGroup(const Group& group, ItemGroupEditType type);
    void EndAllEdit();
    void DuplicateItemGroup(const Group& group);  // and edits the copy
    void DeleteItemGroup(const Group& group);

    // --- The grouping
    const std::vector<Group>& GroupList() const { return grouping_; }
    bool IsGrouping(const CreateMapGroup& group) const;
    bool IsGroupingAll() const { return grouping_.size() == CreateMapData::Instance().Groups().size(); }
    void Grouping(const Group& group);
    void UnGrouping(const Group& group);
    void GroupingAll() { grouping_ = CreateMapData::Instance().Groups(); }
    void UnGroupingAll() { grouping_.clear(); }
    void DuplicateGrouping();  // the copies stand in the grouping then
    void DeleteGrouping();
    void DilateGrouping();
    Vec3 CalGroupingCenterPoint() const;

    // --- Moving the edited group or the grouping with the mouse
    bool IsEditingGrouping() const { return isEditingGrouping_; }
    bool IsMoving() const { return isEditingGrouping_ || editType_ == ItemGroupEditType::WorldSpaceEdit; }
    void StartWorldSpaceEditGrouping();
    bool MoveTo(Vec3 mouse);  // false where no level reaches; then a move with the mouse is cancelled
    void CancelMove();  // back to where it began, and ends it

    // --- The part of the board that he looks at
    Vec3 LooksAt{0};
    float ZoomScale = 1;

private:
    void RefreshHolder();
    std::vector<Group> Moving() const;

    TileEditType tileEditType_ = TileEditType::TileMap;
    std::string tileId_ = "m.0.4", itemId_;
    std::optional<BrushType> brush_;
    std::shared_ptr<ItemGroupDataBase> holder_;
    Group editing_;
    ItemGroupEditType editType_ = ItemGroupEditType::None;
    std::vector<Group> grouping_;
    bool isEditingGrouping_ = false;
    std::map<Group, Vec3> movedFrom_;  // of all that this edit has moved: groups join and leave the grouping meanwhile
};

}  // namespace talmo
