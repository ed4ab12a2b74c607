/*
 * Fills the rows of the group list and passes their clicks on, largely to the shared selection.
 * The scroll list gives each row an index, from which OnUpdate looks up the group anew every
 * frame; clicks act on the group found last. ItemGroupList keeps the list as long as the level's
 * groups and scrolls to a newly edited one.
 */
#include "editor/screen/item_group_row.h"

#include "data/ids/data_service.h"
#include "editor/groups/dynamic_props_popup.h"
#include "editor/scene/create_map_camera.h"
#include "editor/screen/item_picture.h"
#include "foundation/common/core_extensions.h"

namespace talmo {

DESCRIBE(CreateMapUI_ItemGroup)
DESCRIBE(ItemGroupList)

void CreateMapUI_ItemGroup::OnUpdate() {
    const auto& groups = CreateMapData::Instance().Groups();
    if (index >= int(groups.size())) return;  // its row is about to go
    group_ = groups[index];
    const std::string& id = group_->itemGroupData->id;
    // ShowItemPicture may have to render a mesh, so it runs only when the id differs from the one
    // shown.
    if (std::exchange(shownId_, id) != id) {
        ShowItemPicture(*icon, id);
        nameTmp->text = id;
        extendButton->SetActive(DataService::IsSpecialFood(id));
    }
    uidTmp->text = group_->itemGroupData->uid.substr(0, 8) + "...";
    const ItemGroupEditType edit = Selection().EditTypeOf(*group_);
    GetComponent<Box>()->style = edit == ItemGroupEditType::None ? "editor_row" : "editor_row_on";
    edge->SetActive(edit != ItemGroupEditType::None);
    static const Color kSoft{0.55f, 0.6f, 0.73f, 1}, kGreen{0.48f, 0.88f, 0.35f, 1};
    showHideIcon->color = kSoft.WithAlpha(group_->IsGroupEnable ? 1 : 0.35f);
    icon->color.a = nameTmp->color.a = uidTmp->color.a = group_->IsGroupEnable ? 1 : 0.4f;
    groupingIcon->color = Selection().IsGrouping(*group_) ? kGreen : kSoft;
    worldSpaceEditIcon->color = edit == ItemGroupEditType::WorldSpaceEdit ? kGreen : kSoft;
    editIcon->color = edit == ItemGroupEditType::Edit ? kGreen : kSoft;
}

void CreateMapUI_ItemGroup::OnSelectClick() {
    CreateMapCamera::Instance().LookAt(group_->itemGroupData->positionCenter);
    Log::Error("Select " + group_->itemGroupData->uid + "! Copying uid to clipboard...");
    CoreExtensions::CopyToClipboard(group_->itemGroupData->uid);
}

void CreateMapUI_ItemGroup::OnExtendClick() { FindFirst<DynamicPropsPopup>(true)->Show(group_->itemGroupData); }

void CreateMapUI_ItemGroup::OnShowHideClick() {
    group_->IsGroupEnable = !group_->IsGroupEnable;
    // IsEditingGrouping counts whichever group is clicked, so hiding any group then ends all
    // editing.
    const bool isWorkedOn = Selection().IsEditingGrouping() || Selection().EditTypeOf(*group_) != ItemGroupEditType::None;
    if (!group_->IsGroupEnable && isWorkedOn) Selection().EndAllEdit();
}

void CreateMapUI_ItemGroup::OnGroupingClick() {
    if (Selection().IsGrouping(*group_)) Selection().UnGrouping(group_);
    else Selection().Grouping(group_);
}

void ItemGroupList::OnStart() {
    GetComponent<InfScroll>()->OnRow<CreateMapUI_ItemGroup>([](CreateMapUI_ItemGroup& row, int index) { row.index = index; });
}

void ItemGroupList::OnUpdate() {
    InfScroll& list = *GetComponent<InfScroll>();
    const int count = int(CreateMapData::Instance().Groups().size());
    // Passing the current first row keeps the list where it is when groups come or go.
    if (list.MaxIndex != count) list.Init(count, list.CachingIndex());
    // exchange returns the former group, so this runs once per change and not when editing ends.
    // It follows the Init above so that MaxIndex already covers a group just added.
    if (std::exchange(edited_, CreateMapSelection::Instance().EditingGroup()) != edited_ && edited_) ShowEdited(list);
}

// A group that was picked on the board may stand far down.
void ItemGroupList::ShowEdited(InfScroll& list) {
    const auto& groups = CreateMapData::Instance().Groups();
    const int index = int(std::ranges::find(groups, edited_) - groups.begin()), first = list.CachingIndex();
    // With first 10 and 8 visible items, 10 to 15 count as in view. Index 16 restarts the list at
    // 13, and index 1 at 0, since max stops it from going below.
    if (index < first || index >= first + list.VisibleItems() - 2) list.Init(list.MaxIndex, std::max(index - 3, 0));
}

}  // namespace talmo
