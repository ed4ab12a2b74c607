#pragma once
// What the buttons of the editor's screen do; each part of the screen has one. Which button is lit, and what the
// labels say, follows from the editor's state (editor_state.h).
#include "editor/scene/create_map_tool_manager.h"
#include "editor/scene/create_map_tool_test_playing.h"
#include "editor/screen/create_map_export_shape_popup.h"
#include "editor/screen/developer_panel.h"
#include "engine/ui/group.h"
#include "engine/ui/text_field.h"

namespace talmo {

class UI_CreateMap : public Component {
    COMPONENT(UI_CreateMap, Component);
    FIELD(Ref<Group>, uiField);  // half transparent while the mouse works on the board

    // --- Top
    void OnSaveClick() { CreateMapToolManager::Instance().SaveData(); }
    void OnLoadClick() { CreateMapToolManager::Instance().LoadData(); }
    void OnPlayClick() { CreateMapTool_TestPlaying::Instance().ChangeToPlayScene(); }
    void OnSaveTemplateClick() { SaveTemplatePopup::Instance().Show(); }
    void OnToolsClick() { DeveloperPanel::Instance().ShowHide(); }
    void CopyPath();
    void ForceUpdateShapes();  // reads the shape files anew
    OPERATION(OnSaveClick);
    OPERATION(OnLoadClick);
    OPERATION(OnPlayClick);
    OPERATION(OnSaveTemplateClick);
    OPERATION(OnToolsClick);
    OPERATION(CopyPath);
    OPERATION(ForceUpdateShapes);

    // --- Left
    void SetTileEditType(const std::string& type);
    void OnShowRrClick() { Selection().ShowRrTiles = !Selection().ShowRrTiles; }
    void SelectBrush(const std::string& brush);
    void ShowHideItemName() { Selection().IsShowingItemName = !Selection().IsShowingItemName; }
    OPERATION(SetTileEditType);
    OPERATION(OnShowRrClick);
    OPERATION(SelectBrush);
    OPERATION(ShowHideItemName);

    // --- Level and groups
    void OnBonusCoinClick();
    void OnGroupingAllClick();
    void OnShowAllClick();
    void GroupingOverlapGroups();
    void OnMoveGroupingClick();
    void OnDuplicateGroupingClick() { Selection().DuplicateGrouping(); }
    void ExportShape() { CreateMapExportShapePopup::Instance().OnShow(Selection().GroupList()); }
    OPERATION(ExportShape);
    void OnDeleteGroupingClick() { Selection().DeleteGrouping(); }
    void OnGoToCenterPointClick();
    void OnChangeTimeScaleModeClick();
    void OnShowHideZaduRoundClick();
    void OnShowHideSizesClick();  // of the hole at each of its levels
    void OnCheckExpClick();
    OPERATION(OnCheckExpClick);
    OPERATION(OnBonusCoinClick);
    OPERATION(OnGroupingAllClick);
    OPERATION(OnShowAllClick);
    OPERATION(GroupingOverlapGroups);
    OPERATION(OnMoveGroupingClick);
    OPERATION(OnDuplicateGroupingClick);
    OPERATION(OnDeleteGroupingClick);
    OPERATION(OnGoToCenterPointClick);
    OPERATION(OnChangeTimeScaleModeClick);
    OPERATION(OnShowHideZaduRoundClick);
    OPERATION(OnShowHideSizesClick);

protected:
    void OnUpdate() override;

private:
    static CreateMapData& Data() { return CreateMapData::Instance(); }
    static CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }
};

// At the mouse while a click picks.
class Crosshair : public Component {
    COMPONENT(Crosshair, Component);
    FIELD(Ref<Image>, selectTargetIcon);

protected:
    void OnUpdate() override;
};

// Which level the designer means.
class LevelInput : public Component {
    COMPONENT(LevelInput, Component);
    void OnLevelInputChanged() { CreateMapData::Instance().LevelInput = GetComponent<TextField>()->text; }
    OPERATION(OnLevelInputChanged);

protected:
    void OnUpdate() override;
};

// A number of the level that the designer writes.
class LevelField : public Component {
    COMPONENT(LevelField, Component);
    FIELD(std::string, value);  // timer, startLevel, estimatedTime, amountMin, ...

    void OnEndEdit();
    OPERATION(OnEndEdit);

protected:
    void OnUpdate() override;
};

// One kind of item on the board, and how many of it the level asks for.
class ItemRequireUI : public Component {
    COMPONENT(ItemRequireUI, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, itemOnMapTmp);
    FIELD(Ref<TextField>, requireInput);
    FIELD(Ref<Text>, totalExpTmp);

    void SetData(const Editor_ItemRequire& objective);
    int TotalExp() const;
    void ChangeRequireInput();
    OPERATION(ChangeRequireInput);

private:
    Editor_ItemRequire objective_;
};

class ItemRequirePanel : public Component {
    COMPONENT(ItemRequirePanel, Component);
    FIELD(Ref<GameObject>, row);  // a template
    FIELD(Ref<GameObject>, rows);
    FIELD(Ref<Text>, expTmp);

protected:
    void OnUpdate() override;

private:
    std::vector<Ref<ItemRequireUI>> shown_;
    int changes_ = -1;
};

}  // namespace talmo
