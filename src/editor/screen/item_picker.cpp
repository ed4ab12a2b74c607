#include "editor/screen/item_picker.h"

#include "data/ids/data_service.h"
#include "editor/document/create_map_selection.h"
#include "editor/document/editor_items.h"
#include "editor/scene/create_map_popup.h"
#include "editor/screen/item_picture.h"
#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(ItemToggle)
DESCRIBE(ItemPicker)
DESCRIBE(TilePicker)

namespace {

CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }
PickerKind Shown() { return PickerOf(Selection().SelectingBrush().value_or(BrushType::Mono)); }

bool IsTile(const std::string& id) { return DataService::GetPrefix(id) == DataService::PrefixMapTile; }

// Only what changes its id gets another picture.
void ShowCells(std::vector<Ref<ItemToggle>>& cells, const std::vector<std::string>& ids, GameObject& original, GameObject& parent) {
    while (cells.size() < ids.size()) cells.push_back(Instantiate(original, &parent)->GetComponent<ItemToggle>());
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->Owner().SetActive(i < ids.size());
        if (i >= ids.size() || cells[i]->id == ids[i]) continue;
        cells[i]->id = ids[i];
        cells[i]->idTmp->text = ReplacedAll(ReplacedAll(ids[i], "shape.", ""), "shape2.", "");
        ShowItemPicture(*cells[i]->icon, ids[i]);
    }
}

}  // namespace

void ItemToggle::OnSelect() {
    if (IsTile(id)) Selection().SelectMapTile(id);
    else Selection().SelectItem(id);
}

// --- Items and shapes -----------------------------------------------------------------------------

void ItemPicker::OnStart() {
    cellSize_ = grid->cell;
    spacing_ = grid->spacing;
    usualColumns_ = grid->columns;
}

void ItemPicker::OnUpdate() {
    const std::vector<std::string> ids = ItemFavourites::Order(Shown());
    if (ids != offered_) ShowCells(cells_, offered_ = ids, *cell, grid->Owner());
    for (const auto& one : cells_) {
        one->GetComponent<Box>()->style = one->id == Selection().SelectingItemId() ? "editor_cell_on" : "editor_cell";
        one->idTmp->Owner().SetActive(Selection().ShowsNames);
    }
    TakeFavours();
}

void ItemPicker::TakeFavours() {
    const int points = Input::WentUp(0, 2) - Input::WentUp(0, 1);  // middle and right button
    const GameObject* under = points ? Ui::ObjectAt(Input::Position()) : nullptr;
    for (const auto& one : cells_)
        if (under && under->IsChildOf(one->Owner())) return ItemFavourites::IncreasePoint(Shown(), one->id, points);
}

void ItemPicker::SetNewConstraintCount() {
    const float scale = float(usualColumns_) / columns->value;
    grid->columns = int(columns->value);
    grid->cell = cellSize_ * scale;
    grid->spacing = spacing_ * scale;
    columnsTmp->text = std::to_string(grid->columns);
}

void ItemPicker::ResetFavourites() {
    constexpr std::pair<const char*, const char*> kQuestions[] = {
        {"RESET ITEM", "Chắc chắn reset danh sách item yêu thích?"},
        {"RESET SHAPE", "Chắc chắn reset danh sách shape yêu thích?"},
        {"RESET SHAPE V2", "Chắc chắn reset danh sách shape ver2 yêu thích?"}};
    const auto& [title, question] = kQuestions[int(Shown())];
    CreateMapPopup::Instance().OnShow(title, question, {"LUÔN", [kind = Shown()] { ItemFavourites::ResetPoints(kind); }});
}

// --- Tiles ----------------------------------------------------------------------------------------

void TilePicker::OnStart() { ShowCells(cells_, EditorItems::Tiles(), *cell, Owner()); }

void TilePicker::OnUpdate() {
    for (const auto& one : cells_)
        one->GetComponent<Box>()->style = one->id == Selection().SelectingTileId() ? "editor_cell_black" : "editor_cell";
}

}  // namespace talmo
