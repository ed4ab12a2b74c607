/*
 * Records the edited level as a row of whole snapshots and rebuilds it from one of them on undo
 * and redo. Follow appends a step when both the change counter and the written text differ from
 * the last ones. GoTo makes new group objects, so it empties the selection first and finds the
 * group whose settings were open by its uid.
 */
#include "editor/document/edit_history.h"

#include "editor/document/create_map_selection.h"
#include "level/groups/item_group_data_norm.h"

namespace talmo {

constexpr std::size_t kMostSteps = 200;

void EditHistory::Follow() {
    const CreateMapData& data = CreateMapData::Instance();
    if (std::exchange(changes_, data.Changes()) == data.Changes()) return;
    Step step{Json::Write(data.GenEditorLevel()), data.level, data.MapTiles(), {}};
    if (!steps_.empty() && step.text == steps_[now_].text) return;
    for (const auto& group : data.Groups()) step.groups.emplace_back(group->itemGroupData->Normalize(), group->IsGroupEnable);
    // Drops the steps that could be redone: at step 2 of 0 to 4, three stay and the new one
    // becomes step 3.
    if (!steps_.empty()) steps_.resize(now_ + 1);
    steps_.push_back(std::move(step));
    if (steps_.size() > kMostSteps) steps_.erase(steps_.begin());
    now_ = steps_.size() - 1;
}

void EditHistory::Begin() {
    steps_.clear();
    now_ = 0;
    // No count of changes equals -1, so the next Follow records the opened level as the first
    // step.
    changes_ = -1;
}

void EditHistory::GoTo(std::size_t wanted) {
    CreateMapSelection& selection = CreateMapSelection::Instance();
    const EditField tool = selection.editField;
    const bool showsSettings = selection.EditingGroup() && !selection.IsMoving();
    const std::string edited = showsSettings ? selection.EditingGroup()->itemGroupData->uid : "";
    selection.EndAllEdit();
    selection.UnGroupingAll();

    CreateMapData& data = CreateMapData::Instance();
    const Step& step = steps_[now_ = wanted];
    data.ClearAll();
    data.level = step.level;
    for (const auto& [cell, tile] : step.tiles) data.SetNewTile(tile);
    for (const auto& [saved, isShown] : step.groups) {
        const auto group = data.CreateNewGroup(saved->Convert());
        group->IsGroupEnable = isShown;
        if (showsSettings && group->itemGroupData->uid == edited) selection.StartEditGroup(group, ItemGroupEditType::Edit);
    }
    selection.editField = tool;
    // The rebuilding may have raised the counter; without this, Follow would examine the undo as a
    // fresh change.
    changes_ = data.Changes();
}

}  // namespace talmo
