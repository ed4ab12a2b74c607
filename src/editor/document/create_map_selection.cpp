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
        editing_->itemGroupData->id = id;
        editing_->RefreshGroup();
        Data().Touch();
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
    const auto place = [&](const ItemGroupDataBase& data) {
        const auto placed = data.Clone();
        placed->positionCenter += at;
        placed->Round();
        Data().CreateNewGroup(placed);
    };
    auto* shape = dynamic_cast<ItemGroupDataShapeV2*>(holder_.get());
    if (!shape) return place(*holder_);
    if (shape->groupDataList.empty()) Log::Error("Shape V2 '" + holder_->id + "' not found!");
    for (const auto& inner : shape->groupDataList) place(*inner);
}

// --- One group ------------------------------------------------------------------------------------

void CreateMapSelection::StartEditGroup(const Group& group, ItemGroupEditType type) {
    EndAllEdit();
    editField = EditField::Item;
    brush_ = group->itemGroupData->brushType;
    itemId_ = group->itemGroupData->id;
    RefreshHolder();
    editing_ = group;
    editType_ = type;
    group->IsGroupEnable = true;  // one can't work on what one doesn't see
    movedFrom_ = {group->itemGroupData->positionCenter};
}

void CreateMapSelection::ToggleEditGroup(const Group& group, ItemGroupEditType type) {
    if (EditTypeOf(*group) == type) EndAllEdit();
    else StartEditGroup(group, type);
}

void CreateMapSelection::EndAllEdit() {
    if (IsMoving())
        for (const Group& group : Moving()) group->itemGroupData->Round();
    editing_ = nullptr;
    editType_ = ItemGroupEditType::None;
    isEditingGrouping_ = false;
}

void CreateMapSelection::DuplicateItemGroup(const Group& group) {
    StartEditGroup(Data().CreateNewGroup(group->itemGroupData->Clone(), group.get()), ItemGroupEditType::Edit);
}

void CreateMapSelection::DeleteItemGroup(const Group& group) {
    EndAllEdit();
    UnGrouping(group);
    Data().DestroyGroup(*group);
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
    const CreateMapGroup* last = nullptr;  // in the order of the rows
    for (const Group& group : Data().Groups())
        if (IsGrouping(*group)) last = group.get();
    for (Group& group : grouping_) {
        group = Data().CreateNewGroup(group->itemGroupData->Clone(), last);
        last = group.get();
    }
}

void CreateMapSelection::DeleteGrouping() {
    while (!grouping_.empty()) DeleteItemGroup(Group(grouping_.front()));
}

void CreateMapSelection::DilateGrouping() {
    EndAllEdit();
    for (const Group& group : grouping_) group->Dilate();
    Data().Touch();
}

Vec3 CreateMapSelection::CalGroupingCenterPoint() const {
    Vec3 sum(0);
    for (const Group& group : grouping_) sum += group->itemGroupData->positionCenter;
    return grouping_.empty() ? sum : Vec3(sum.x, 0, sum.z) / float(grouping_.size());
}

// --- Moving ---------------------------------------------------------------------------------------

void CreateMapSelection::StartWorldSpaceEditGrouping() {
    EndAllEdit();
    if (grouping_.empty()) return;
    editField = EditField::Item;
    isEditingGrouping_ = true;
    movedFrom_.clear();
    for (const Group& group : grouping_) {
        group->IsGroupEnable = true;
        movedFrom_.push_back(group->itemGroupData->positionCenter);
    }
}

std::vector<CreateMapSelection::Group> CreateMapSelection::Moving() const {
    return isEditingGrouping_ ? grouping_ : std::vector{editing_};
}

void CreateMapSelection::MoveTo(Vec3 mouse) {
    const Vec3 from = isEditingGrouping_ ? CalGroupingCenterPoint() : editing_->itemGroupData->positionCenter;
    const Vec3 way{mouse.x - from.x, 0, mouse.z - from.z};
    if (way == Vec3(0)) return;
    for (const Group& group : Moving()) group->MoveTo(group->itemGroupData->positionCenter + way);
    Data().Touch();
}

void CreateMapSelection::CancelMove() {
    const auto groups = Moving();
    for (std::size_t i = 0; i < groups.size(); ++i) groups[i]->MoveTo(movedFrom_[i]);
    Data().Touch();
    EndAllEdit();
}

}  // namespace talmo
