/*
 * Carries out the clicks on the editor's screen and keeps the crosshair and the level field up to
 * date. The handlers hold no state: they change the shared selection, level data, board or camera,
 * mostly by flipping what they find there. The OnUpdate methods go the other way and copy shared
 * state and the mouse into the screen.
 */
#include "editor/screen/ui_create_map.h"

#include "editor/checks/hole_sizes.h"
#include "editor/scene/create_map_camera.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/ui_interacting.h"
#include "editor/screen/create_map_exp_popup.h"
#include "engine/core/scene.h"
#include "foundation/common/core_extensions.h"
#include "level/map/create_map_service.h"

namespace talmo {

DESCRIBE(UI_CreateMap)
DESCRIBE(Crosshair)
DESCRIBE(LevelInput)

namespace {

// Templates name an entry of an enumeration.
template <class T>
T Named(const std::string& name) {
    // A name that can't be read as an entry of T throws, so a mistyped template argument doesn't
    // quietly become the first entry.
    T value{};
    if (const JsonError error = Json::Read(Value(name), value)) throw std::invalid_argument(error.Text());
    return value;
}

}  // namespace

void Crosshair::OnUpdate() {
    selectTargetIcon->SetEnabled(CreateMapSelection::Instance().editField == EditField::Item && CreateMapToolManager::Instance().Pointer().isOnBoard &&
                       (Input::IsKeyDown(Key::Control) || Input::IsKeyDown(Key::Alt)));
    // Moved even while the icon is hidden, so it is already in place when it appears. The mouse
    // comes in screen coordinates and the parent converts them to its own.
    Rect& place = *Rect::Of(selectTargetIcon->Owner());
    place.SetPosition(place.ParentRect()->FromScreen(Input::Position()));
}

void LevelInput::OnUpdate() {
    auto& field = *GetComponent<TextField>();
    // A focused field is left alone, or the shared text would overwrite what is being typed.
    if (!field.IsFocused() && field.text != CreateMapData::Instance().LevelInput) field.SetSilently(CreateMapData::Instance().LevelInput);
}

// --- Top ------------------------------------------------------------------------------------------

void UI_CreateMap::CopyPath() { CoreExtensions::CopyToClipboard(CreateMapService::GetDirectoryPath()); }

void UI_CreateMap::ForceUpdateShapes() {
    // Nothing happens until the first button is chosen; it loads the active scene again by its
    // name, while the second has no action.
    CreateMapPopup::Instance().OnShow(
        "CẢNH BÁO", "Làm mới resources sẽ load lại scene, những thay đổi hiện tại có thể chưa được lưu! Đồng ý load lại scene?",
        {"Đồng ý", [] { Scenes::Load(Scenes::ActiveName()); }}, {"Hủy", {}});
}

// --- Left -----------------------------------------------------------------------------------------

void UI_CreateMap::SetTileEditType(const std::string& type) { Selection().SetTileEditType(Named<TileEditType>(type)); }
void UI_CreateMap::SelectBrush(const std::string& brush) { Selection().SelectBrush(Named<BrushType>(brush)); }

// --- Level and groups -----------------------------------------------------------------------------

void UI_CreateMap::OnBonusCoinClick() {
    using MapType = LevelMapDataBase::MapType;
    // A reference, so the level itself changes. Whatever isn't BonusCoin becomes it, and the next
    // click gives Normal, not an earlier type.
    MapType& type = Data().level.mapType;
    type = type == MapType::BonusCoin ? MapType::Normal : MapType::BonusCoin;
    Data().Touch();
}

void UI_CreateMap::OnGroupingAllClick() {
    if (Selection().IsGroupingAll()) Selection().UnGroupingAll();
    else Selection().GroupingAll();
}

void UI_CreateMap::OnShowAllClick() {
    for (const auto& group : Data().Groups()) group->IsGroupEnable = true;
}

void UI_CreateMap::GroupingOverlapGroups() {
    // Starts from an empty grouping, so that afterwards it holds just the overlapping groups.
    Selection().UnGroupingAll();
    const auto found = CreateMapBoard::Instance().OverlappingGroups();
    for (const auto& group : found) {
        Selection().Grouping(group);
        Data().MoveToTop(*group);
    }
    // The change count is read after the moves, so it includes whatever they added to it.
    CreateMapBoard::Instance().overlaps = {Data().Changes(), found.size()};
}

void UI_CreateMap::OnMoveGroupingClick() {
    if (Selection().IsEditingGrouping()) Selection().EndAllEdit();
    else Selection().StartWorldSpaceEditGrouping();
}

void UI_CreateMap::OnUpdate() {
    if (uiField) uiField->alpha = CreateMap_UIInteracting::IsInteracting() ? 1 : 0.5f;
}

void UI_CreateMap::OnGoToCenterPointClick() {
    GameObject& marker = *CreateMapBoard::Instance().centerPoint;
    marker.SetActive(!marker.IsActive());
    // IsActive is asked again after the flip: the camera goes to the marker when it has just been
    // shown and stays put when it was hidden.
    if (marker.IsActive()) CreateMapCamera::Instance().LookAt(marker.Position());
}

void UI_CreateMap::OnChangeTimeScaleModeClick() {
    bool& isOn = CreateMapTool_TestPlaying::Instance().changeTimeScaleMode;
    isOn = !isOn;
}

void UI_CreateMap::OnCheckExpClick() { CreateMapExpPopup::Instance().ShowHide(); }

void UI_CreateMap::OnShowHideZaduRoundClick() {
    CreateMapBoard& board = CreateMapBoard::Instance();
    board.ShowsHole = !board.ShowsHole;
}

void UI_CreateMap::OnShowHideSizesClick() {
    auto& sizes = *FindFirst<CreateMap_ZaduConfig>(true);
    sizes.Owner().SetActive(!sizes.Owner().IsActive());
    // Also read after the flip: the view takes in the far corner while the sizes are shown, and
    // goes back to the origin when they are hidden.
    CreateMapCamera::Instance().LookAtBoard(sizes.Owner().IsActive() ? sizes.FarCorner() : Vec3(0));
}

}  // namespace talmo
