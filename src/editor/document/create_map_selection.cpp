/*
 * Holds the designer's choice of tool, brush and groups, and passes his actions on to the edited
 * level. Either one group is edited or the whole grouping is moved, never both: each start goes
 * through EndAllEdit, which also finishes a running move. The brush and the item id together make
 * the holder, the pattern that a click clones onto the board. The selection shares ownership of
 * its groups with the level, so a group has to leave the selection when it is deleted there.
 */
#include "editor/document/create_map_selection.h"

namespace talmo {
namespace {

CreateMapData& Data() { return CreateMapData::Instance(); }

}  // namespace

// --- Choosing -------------------------------------------------------------------------------------

void CreateMapSelection::SelectMapTile(const std::string& id) {
    tileId_ = id;
    SetTileEditType(TileEditType::TileMap);
}

void CreateMapSelection::SetTileEditType(TileEditType type) {
    EndAllEdit();
    tileEditType_ = type;
    editField = EditField::Tile;
}

void CreateMapSelection::SelectBrush(BrushType brush) {
    if (editing_ || isEditingGrouping_) return Log::Error("Đang edit thì đừng bấm đổi brush!");
    editField = EditField::Item;
    // Brushes with the same picker keep the chosen item: from Mono to Rect the id stays, while
    // Shape takes the first id that its own picker offers.
    const bool isOtherPicker = !brush_ || PickerOf(*brush_) != PickerOf(brush);
    brush_ = brush;
    if (isOtherPicker || itemId_.empty()) {
        const auto offered = ItemFavourites::Order(PickerOf(brush));
        itemId_ = offered.empty() ? "" : offered.front();
        if (offered.empty()) Log::Error(std::string(NameOf(brush)) + " has no element! Please choose another brush or create new shape");
    }
    RefreshHolder();
}

void CreateMapSelection::SelectItem(const std::string& id) {
    editField = EditField::Item;
    itemId_ = id;
    if (editing_) {
        Data().Change(*editing_, [&](ItemGroupDataBase& data) { data.id = id; });
    } else if (!brush_) {
        brush_ = BrushType::Mono;
    }
    RefreshHolder();
}

void CreateMapSelection::RefreshHolder() {
    if (brush_) holder_ = CreateMapGroup::NewData(*brush_, itemId_);
}

void CreateMapSelection::PlaceHolder(Vec3 at) {
    if (!holder_ || holder_->id.empty()) return;
    const auto* shape = dynamic_cast<const ItemGroupDataShapeV2*>(holder_.get());
    if (shape && shape->groupDataList.empty()) Log::Error("Shape V2 '" + holder_->id + "' not found!");
    std::vector<CreateMapData::GroupData> placed = shape ? shape->groupDataList : std::vector{holder_};
    for (auto& data : placed) {
        // The holder and the lists in it serve the next click too, so only clones are shifted. An
        // inner group at x 1 and a click at x 4 give a group at x 5. The groups of a V2 shape land
        // as separate groups, without a tie to the shape.
        data = data->Clone();
        data->positionCenter += at;
        data->Round();
    }
    Data().Place(placed);
}

// --- One group ------------------------------------------------------------------------------------

void CreateMapSelection::StartEditGroup(const Group& group, ItemGroupEditType type) {
    // Has to come first: it rounds what was being moved and clears the fields that are set below.
    EndAllEdit();
    editField = EditField::Item;
    brush_ = group->itemGroupData->brushType;
    itemId_ = group->itemGroupData->id;
    RefreshHolder();
    editing_ = group;
    editType_ = type;
    group->IsGroupEnable = true;  // one can't work on what one doesn't see
}

void CreateMapSelection::ToggleEditGroup(const Group& group, ItemGroupEditType type) {
    if (EditTypeOf(*group) == type) EndAllEdit();
    else StartEditGroup(group, type);
}

void CreateMapSelection::EndAllEdit() {
    // IsMoving and Moving read the fields that are cleared below, so the rounding comes before
    // that.
    if (IsMoving())
        for (const Group& group : Moving()) group->itemGroupData->Round();
    editing_ = nullptr;
    editType_ = ItemGroupEditType::None;
    isEditingGrouping_ = false;
    movedFrom_.clear();
}

void CreateMapSelection::DuplicateItemGroup(const Group& group) {
    // The copy gets the row after its original. When the level refuses it, the current edit goes
    // on untouched.
    const auto copies = Data().Place({group->itemGroupData->Clone()}, group.get());
    if (copies.empty()) return;
    StartEditGroup(copies.front(), ItemGroupEditType::Edit);
    Data().RefreshRequireDic();
}

void CreateMapSelection::DeleteItemGroup(const Group& group) {
    // The edit and the grouping let go of the group first; their shared pointers would otherwise
    // keep it alive and selected after it has left the level.
    EndAllEdit();
    UnGrouping(group);
    Data().DestroyGroup(*group);
    Data().RefreshRequireDic();
}

// --- The grouping ---------------------------------------------------------------------------------

bool CreateMapSelection::IsGrouping(const CreateMapGroup& group) const {
    return std::ranges::find(grouping_, &group, &Group::get) != grouping_.end();
}

void CreateMapSelection::Grouping(const Group& group) {
    if (!IsGrouping(*group)) grouping_.push_back(group);
}

void CreateMapSelection::UnGrouping(const Group& group) { std::erase(grouping_, group); }

void CreateMapSelection::DuplicateGrouping() {
    EndAllEdit();
    // The grouping is in the order of choosing, so the last row is looked up in the level. With
    // rows A, B, C and a grouping of B, A the copies go after B.
    const CreateMapGroup* last = nullptr;  // in the order of the rows
    for (const Group& group : Data().Groups())
        if (IsGrouping(*group)) last = group.get();
    std::vector<CreateMapData::GroupData> copies;
    for (const Group& group : grouping_) copies.push_back(group->itemGroupData->Clone());
    auto placed = Data().Place(copies, last);
    if (placed.empty()) return;
    grouping_ = std::move(placed);
    Data().RefreshRequireDic();
}

// Passes a copy of the pointer, because UnGrouping erases the list's own element while
// DeleteItemGroup still needs the group.
void CreateMapSelection::DeleteGrouping() {
    while (!grouping_.empty()) DeleteItemGroup(Group(grouping_.front()));
}

void CreateMapSelection::DilateGrouping() {
    EndAllEdit();
    // Stops at the first group that is refused; those before it stay dilated.
    for (const Group& group : grouping_)
        if (!Data().Change(*group, &CreateMapGroup::Dilate)) return;
}

Vec3 CreateMapSelection::CalGroupingCenterPoint() const {
    Vec3 sum(0);
    for (const Group& group : grouping_) sum += group->itemGroupData->positionCenter;
    // The height is dropped, and an empty grouping gives zero instead of a division by zero.
    // Centres at x 1 and x 4 give x 2.5.
    return grouping_.empty() ? sum : Vec3(sum.x, 0, sum.z) / float(grouping_.size());
}

// --- Moving ---------------------------------------------------------------------------------------

void CreateMapSelection::StartWorldSpaceEditGrouping() {
    EndAllEdit();
    if (grouping_.empty()) return;
    editField = EditField::Item;
    isEditingGrouping_ = true;
    for (const Group& group : grouping_) group->IsGroupEnable = true;
}

std::vector<CreateMapSelection::Group> CreateMapSelection::Moving() const {
    // With nothing being edited this is a list with one null pointer, so callers check first or
    // rely on an edit.
    return isEditingGrouping_ ? grouping_ : std::vector{editing_};
}

bool CreateMapSelection::MoveTo(Vec3 mouse) {
    const Vec3 from = isEditingGrouping_ ? CalGroupingCenterPoint() : editing_->itemGroupData->positionCenter;
    const Vec3 way{mouse.x - from.x, 0, mouse.z - from.z};
    // Keeps the first place of each group: one dragged from x 1 to x 3 and on to x 5 still goes
    // back to x 1. It is noted before the move, as the old centre is gone afterwards.
    for (const Group& group : Moving()) movedFrom_.try_emplace(group, group->itemGroupData->positionCenter);
    if (way == Vec3(0) || Data().Move(Moving(), way)) return true;
    if (IsMoving()) CancelMove();
    return false;
}

void CreateMapSelection::CancelMove() {
    // The places are restored before EndAllEdit forgets them. MoveTo of a group raises only the
    // group's own counter, hence the Touch for those who watch the level.
    for (const auto& [group, place] : movedFrom_) group->MoveTo(place);
    Data().Touch();
    EndAllEdit();
}

}  // namespace talmo
