/*
 * Offers cells for tiles, items and shapes and hands a picked id to the shared selection.
 * ItemPicker asks each frame for the ids in order of favour, and ShowCells matches the cells to
 * them a portion at a time. Held clicks change the points behind that order, so a favour comes
 * back as a new order of the ids.
 */
#include "editor/screen/item_picker.h"

#include "data/ids/data_service.h"
#include "editor/document/create_map_selection.h"
#include "editor/document/editor_items.h"
#include "editor/scene/create_map_popup.h"
#include "editor/screen/item_picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(ItemToggle)
DESCRIBE(ItemPicker)
DESCRIBE(TilePicker)

namespace {

CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }
// With no brush selected, the picker for Mono is shown.
PickerKind Shown() { return PickerOf(Selection().SelectingBrush().value_or(BrushType::Mono)); }

bool IsTile(const std::string& id) { return DataService::GetPrefix(id) == DataService::PrefixMapTile; }

// Only what changes its id gets another picture. Of many, each frame shows some; false until all are there.
bool ShowCells(std::vector<Ref<ItemToggle>>& cells, const std::vector<std::string>& ids, GameObject& original, GameObject& parent) {
    // Counts changed cells only, as matching ones cost little. Of 80 new ids, the first two calls
    // do 40 each and return false; the third finds nothing left and returns true.
    constexpr int kInAFrame = 40;
    int changed = 0;
    for (std::size_t i = 0; i < std::max(cells.size(), ids.size()); ++i) {
        if (i == cells.size()) cells.push_back(Instantiate(original, &parent)->GetComponent<ItemToggle>());
        // Surplus cells are hidden but keep their id and picture, so they can return without a new
        // one.
        cells[i]->Owner().SetActive(i < ids.size());
        if (i >= ids.size() || cells[i]->id == ids[i]) continue;
        cells[i]->id = ids[i];
        cells[i]->idTmp->text = ReplacedAll(ReplacedAll(ids[i], "shape.", ""), "shape2.", "");
        ShowItemPicture(*cells[i]->icon, ids[i]);
        if (++changed == kInAFrame) return false;
    }
    return true;
}

}  // namespace

void ItemToggle::OnSelect() {
    if (IsTile(id)) Selection().SelectMapTile(id);
    else Selection().SelectItem(id);
}

// --- Items and shapes -----------------------------------------------------------------------------

void ItemPicker::OnStart() {
    // Taken before RefreshGridItems overwrites the grid; scaling its own results would change the
    // cells further every frame.
    defaultCellSize_ = grid->cell;
    defaultSpacing_ = grid->spacing;
    defaultConstraintCount_ = grid->columns;
}

void ItemPicker::OnUpdate() {
    std::vector<std::string> ids = ItemFavourites::Order(Shown());
    if (ids != offered_) {
        offered_ = std::move(ids);
        isComplete_ = false;
    }
    if (!isComplete_) isComplete_ = ShowCells(cells_, offered_, *cell, grid->Owner());
    // Depends on the kind and not on the ids, so a favour that reorders them does not move the
    // scroll position.
    if (std::exchange(shown_, Shown()) != shown_) scroll->SetVerticalPosition(1);
    for (const auto& one : cells_) {
        const bool isChosen = one->id == Selection().SelectingItemId();
        one->GetComponent<Box>()->style = isChosen ? "editor_cell_on" : "editor_cell";
        one->idTmp->style = isChosen ? "editor" : "editor_soft";
        one->idTmp->Owner().SetActive(Selection().IsShowingItemName);
    }
    RefreshGridItems();
    TakeFavours();
}

ItemToggle* ItemPicker::CellUnderMouse() const {
    const GameObject* under = Ui::ObjectAt(Input::Position());
    // The mouse may hit a part of the cell, such as its icon, so the cell is found as the parent
    // of what was hit.
    const auto found = std::ranges::find_if(cells_, [&](const auto& one) { return under && under->IsChildOf(one->Owner()); });
    return found == cells_.end() ? nullptr : found->Get();
}

// A cell that is held with the middle button turns green, with the right one red.
void ItemPicker::TakeFavours() {
    constexpr int kRight = 1, kMiddle = 2;
    // Reads held_ when it is called, so it has to run before held_ is cleared.
    const auto dye = [this](Color color) { Tween::To(static_cast<Graphic*>(held_->icon.Get()), &Graphic::color, color, 0.1f); };
    if (!held_) {
        heldWith_ = Input::WentDown(0, kMiddle) ? kMiddle : kRight;
        if (Input::WentDown(0, heldWith_)) held_ = CellUnderMouse();
        if (held_) dye(heldWith_ == kMiddle ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
        return;
    }
    const bool isOver = held_ == CellUnderMouse(), isOut = !Input::IsDown(0, heldWith_);
    if (isOver && !isOut) return;
    // Reached on release or once the mouse leaves the cell. Only a release over the cell counts;
    // leaving it calls the favour off until a new press.
    dye(Color());
    if (isOver) ItemFavourites::IncreasePoint(Shown(), held_->id, heldWith_ == kMiddle ? 1 : -1);
    held_ = nullptr;
}

// Pictures grow and shrink with the columns, their names stay readable.
void ItemPicker::RefreshGridItems() {
    constexpr float kName = 12;  // its height
    // With 4 columns by default and the slider at 8, scale is 0.5. A cell 92 high becomes (92 -
    // 12) * 0.5 + 12 = 52 with names and 40 without. The slider's value is the divisor and must
    // not be 0.
    const float scale = float(defaultConstraintCount_) / columns->value;
    grid->columns = int(columns->value);
    grid->cell = {defaultCellSize_.x * scale, (defaultCellSize_.y - kName) * scale + (Selection().IsShowingItemName ? kName : 0)};
    grid->spacing = defaultSpacing_ * scale;
    columnsTmp->text = std::to_string(grid->columns);
}

void ItemPicker::ResetFavourites() {
    constexpr std::pair<const char*, const char*> kQuestions[] = {
        {"RESET ITEM", "Chắc chắn reset danh sách item yêu thích?"},
        {"RESET SHAPE", "Chắc chắn reset danh sách shape yêu thích?"},
        {"RESET SHAPE V2", "Chắc chắn reset danh sách shape ver2 yêu thích?"}};
    // Indexed by PickerKind, so the questions have to keep the order of its values.
    const auto& [title, question] = kQuestions[int(Shown())];
    // The kind is captured as the popup opens, so another brush chosen before the answer does not
    // redirect the reset.
    CreateMapPopup::Instance().OnShow(title, question, {"LUÔN", [kind = Shown()] { ItemFavourites::ResetPoints(kind); }});
}

// --- Tiles ----------------------------------------------------------------------------------------

void TilePicker::OnStart() { ShowCells(cells_, EditorItems::Tiles(), *cell, Owner()); }

void TilePicker::OnUpdate() {
    for (const auto& one : cells_)
        one->GetComponent<Box>()->style = one->id == Selection().SelectingTileId() ? "editor_cell_black" : "editor_cell";
}

}  // namespace talmo
