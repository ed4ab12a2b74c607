/*
 * Turns the groups handed to OnShow into a shape file, with one panel for each kind of shape. The
 * popup holds the groups, and its panels read them from there to build a shape, a path and a
 * preview. Saving goes from the name check through the question about replacing to the file, then
 * to the library in memory, and closes the popup at the end.
 */
#include "editor/screen/create_map_export_shape_popup.h"

#include "editor/scene/create_map_popup.h"
#include "foundation/common/core_extensions.h"

namespace talmo {

DESCRIBE(ShapeExportPanel)
DESCRIBE(CreateMapExportShapePopup)

std::string ShapeExportPanel::FilePath() const {
    // The name "a" gives "shape.a.txt", or "shape2.a.txt" for the second kind.
    const std::string name = ShapeId() + ".txt";
    return isVersion2 ? ShapeDataServiceV2::GetShapeDataFilePath(name) : ShapeDataService::GetShapeDataFilePath(name);
}

void ShapeExportPanel::RefreshStatus() {
    const auto& groups = CreateMapExportShapePopup::Instance().Groups();
    // Without the calculated center the origin of the board is used, so the groups keep their
    // places relative to it.
    const Vec3 center = calculateCenterPoint_ ? ShapeExport::CenterOf(groups) : Vec3(0);
    if (isVersion2) shapeV2_ = ShapeExport::MakeShapeV2(ShapeId(), groups, center);
    else shape_ = ShapeExport::MakeShape(ShapeId(), groups, center);
    const std::string path = FilePath();
    pathTmp->text = std::string("Path: <color=#") + (std::filesystem::exists(path) ? "f47c05" : "ccff00") + ">" + path + "</color>";
    constexpr int kMostShown = 700;
    // Only the preview is cut; the shape itself stays whole.
    reviewContentTmp->text = CoreExtensions::TruncateWithDots(isVersion2 ? Json::Write(shapeV2_) : Json::Write(shape_), kMostShown);
    calculateCenterPointImg->style = calculateCenterPoint_ ? "editor_on" : "editor_button";
}

void ShapeExportPanel::OnCalculateCenterPointClick() {
    calculateCenterPoint_ = !calculateCenterPoint_;
    RefreshStatus();
}

void ShapeExportPanel::OnSaveClick() {
    // The name becomes part of a file name, so it is checked before any path is made from it.
    if (!CreateMapData::IsLevelName(shapePostfixInputTmp->text))
        return CreateMapPopup::Instance().OnShow("CẢNH BÁO", "'" + shapePostfixInputTmp->text + "' không phải tên shape!", {"OK", {}});
    CreateMapPopup::Instance().AskToReplace(FilePath(), [this] { Save(); });
}

void ShapeExportPanel::Save() {
    // Built again from the name and groups as they are now, as the last preview may be older.
    RefreshStatus();
    const std::string fault = isVersion2 ? ShapeLibrary<ShapeDataV2>::Save(shapeV2_) : ShapeLibrary<ShapeData>::Save(shape_);
    // An empty fault means success. On failure the popup stays open and the library in memory is
    // left as it was.
    if (!fault.empty()) return CreateMapPopup::Instance().OnShow("CẢNH BÁO", fault, {"OK", {}});
    if (isVersion2) ShapeLibrary<ShapeDataV2>::Put(shapeV2_);  // it can be placed at once
    else ShapeLibrary<ShapeData>::Put(shape_);
    const std::string folder = std::filesystem::path(FilePath()).parent_path().string();
    CoreExtensions::CopyToClipboard(folder);
    Log::Warning("Copy path to clipboard: " + folder);
    Log::Error("Save file <b>" + ShapeId() + "</b> success at '" + FilePath() + "'");
    CreateMapExportShapePopup::Instance().OnClose();
}

void CreateMapExportShapePopup::OnShow(const ShapeExport::Groups& groups) {
    // This is also true for an empty list, so having no groups is refused in the same way.
    if (std::ranges::all_of(groups, [](const auto& group) { return group->ItemInGamesList().empty(); })) {
        const std::string nothing = "Không có phần tử nào trong group list";
        Log::Error(nothing);
        return CreateMapPopup::Instance().OnShow("THÔNG BÁO", nothing, {"YEAH", {}});
    }
    // Must come before the refresh, because the panels fetch the groups from here.
    groups_ = groups;
    content->SetActive(true);
    for (const auto& panel : panels) panel->RefreshStatus();
}

}  // namespace talmo
