// The numbers of the level: its times, its coins and what it asks for.
#include "app/downloads/resource_manager.h"
#include "editor/document/editor_items.h"
#include "editor/scene/create_map_popup.h"
#include "editor/screen/ui_create_map.h"
#include "foundation/text/any_text.h"

namespace talmo {

DESCRIBE(LevelField)
DESCRIBE(ItemRequireUI)
DESCRIBE(ItemRequirePanel)

namespace {

CreateMapData& Data() { return CreateMapData::Instance(); }

// Returns a reference into the live level, so the caller reads or changes the number itself. A
// name outside the table throws. All the addresses are taken whichever name is asked for, so
// coinDataProps has to be set even for "timer".
int& NumberOf(const std::string& name) {
    Editor_LevelMapData& level = Data().level;
    const std::pair<const char*, int*> numbers[] = {
        {"startLevel", &level.startLevel}, {"timer", &level.timer}, {"estimatedTime", &level.estimatedTime},
        {"amountMin", &level.coinDataProps->amountMin}, {"amountMax", &level.coinDataProps->amountMax},
        {"scaleMin", &level.coinDataProps->scaleMin}, {"scaleMax", &level.coinDataProps->scaleMax}};
    const auto found = std::ranges::find(numbers, name, &std::pair<const char*, int*>::first);
    if (found == std::end(numbers)) throw std::invalid_argument("A level has no number '" + name + "'");
    return *found->second;
}

}  // namespace

void LevelField::OnUpdate() {
    auto& field = *GetComponent<TextField>();
    const std::string number = std::to_string(NumberOf(value));
    // A focused field keeps what is being typed. Afterwards the stored number comes back, which
    // also replaces text that OnEndEdit refused.
    if (!field.IsFocused() && field.text != number) field.SetSilently(number);
}

void LevelField::OnEndEdit() {
    const std::string& text = GetComponent<TextField>()->text;
    const auto number = ParseInt(text);
    // Both times have to be above 0, so "0" for the timer is refused with a popup. The other
    // numbers may be 0 or negative, and text that does not parse is only logged for them.
    const bool isTimer = value == "timer", isTime = isTimer || value == "estimatedTime";
    std::string fault;
    if (!number)
        fault = "Không thể parse " + (isTime ? (isTimer ? "timer '" : "estimated time '") + text + "'" : text) + " thành int...";
    else if (isTime && *number <= 0)
        fault = (isTimer ? "Timer '" : "Estimated time '") + text + "' không được bé hơn hoặc bằng 0...";
    if (!fault.empty()) {
        Log::Error(fault);
        if (isTime) CreateMapPopup::Instance().OnShow("CẢNH BÁO", fault, {"OK", {}});
        return;
    }
    Data().SetNumber(NumberOf(value), *number);
}

// --- Objectives -----------------------------------------------------------------------------------

void ItemRequireUI::SetData(const Editor_ItemRequire& objective) {
    objective_ = objective;
    const ItemRequire& wanted = objective.itemRequire;
    icon->sprite = ResourceManager::ItemIcon(wanted.id);
    itemOnMapTmp->text = "[" + wanted.id + "] " + std::to_string(objective.onMap);
    // Typing goes on undisturbed when a change elsewhere refreshes the row.
    if (!requireInput->IsFocused()) requireInput->SetSilently(std::to_string(wanted.amount));
    totalExpTmp->text = std::to_string(TotalExp()) + " Exp";
}

int ItemRequireUI::TotalExp() const {
    return objective_.itemRequire.amount * EditorItems::GetExpById(objective_.itemRequire.id);
}

void ItemRequireUI::ChangeRequireInput() {
    // The amount is stored under the item's id, not under the row's place, as rows are reused for
    // other objectives.
    if (const auto amount = ParseInt(requireInput->text)) Data().SetRequire(objective_.itemRequire.id, *amount);
    else Log::Error("Cannot parse " + requireInput->text + " to int...");
}

void ItemRequirePanel::OnUpdate() {
    // Skips the work while Changes() returns the same number, so the objectives are not gathered
    // every frame.
    if (changes_ == Data().Changes()) return;
    changes_ = Data().Changes();
    const auto objectives = Data().Objectives();
    while (shown_.size() < objectives.size()) shown_.push_back(Instantiate(*row, rows)->GetComponent<ItemRequireUI>());
    int exp = 0;
    for (std::size_t i = 0; i < shown_.size(); ++i) {
        // Rows are added but not removed: when five objectives become three, the last two rows are
        // hidden and wait for reuse.
        shown_[i]->Owner().SetActive(i < objectives.size());
        if (i >= objectives.size()) continue;
        shown_[i]->SetData(objectives[i]);
        // TotalExp reads what SetData has just stored, so it has to come second. An amount of 10
        // at 3 Exp each adds 30; hidden rows are skipped above and add nothing.
        exp += shown_[i]->TotalExp();
    }
    expTmp->text = "Exp: " + std::to_string(exp);
}

}  // namespace talmo
