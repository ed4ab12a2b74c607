/*
 * Ties a row to a group by its index and offers the buttons that act on that group. The list sets
 * index, OnUpdate turns it into group_, and the click methods use group_, so they need an update
 * to have run first. What is being edited is not stored in the row but asked of
 * CreateMapSelection.
 */
#pragma once
// One group of the level in the list beside the board.
#include "app/lists/inf_scroll.h"
#include "editor/document/create_map_selection.h"
#include "engine/ui/controls.h"

namespace talmo {

class CreateMapUI_ItemGroup : public Component {
    COMPONENT(CreateMapUI_ItemGroup, Component);
    FIELD(Ref<GameObject>, edge);  // marks the edited one
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, nameTmp);
    FIELD(Ref<Text>, uidTmp);
    FIELD(Ref<GameObject>, extendButton);  // for placeholders
    FIELD(Ref<Image>, showHideIcon);
    FIELD(Ref<Image>, groupingIcon);
    FIELD(Ref<Image>, worldSpaceEditIcon);
    FIELD(Ref<Image>, editIcon);

    // May point past the end for a moment after a deletion; OnUpdate checks for that.
    int index = 0;  // among the level's groups

    void OnSelectClick();  // the camera goes there, and its uid to the clipboard
    void OnExtendClick();
    void OnShowHideClick();
    void OnGroupingClick();
    void OnDuplicatedClick() { Selection().DuplicateItemGroup(group_); }
    void OnWorldSpaceEditClick() { Selection().ToggleEditGroup(group_, ItemGroupEditType::WorldSpaceEdit); }
    void OnEditClick() { Selection().ToggleEditGroup(group_, ItemGroupEditType::Edit); }
    void OnDeleteClick() { Selection().DeleteItemGroup(group_); }
    OPERATION(OnSelectClick);
    OPERATION(OnExtendClick);
    OPERATION(OnShowHideClick);
    OPERATION(OnGroupingClick);
    OPERATION(OnDuplicatedClick);
    OPERATION(OnWorldSpaceEditClick);
    OPERATION(OnEditClick);
    OPERATION(OnDeleteClick);

protected:
    void OnUpdate() override;

private:
    static CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }
    // Empty until the first OnUpdate whose index is in range.
    CreateMapData::Group group_;
    // The id whose picture and name are up.
    std::string shownId_;
};

class ItemGroupList : public Component {
    COMPONENT(ItemGroupList, Component);

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void ShowEdited(InfScroll& list);
    // As of the last update, kept to notice when another group is edited.
    CreateMapData::Group edited_;
};

}  // namespace talmo
