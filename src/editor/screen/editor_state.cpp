/*
 * Gathers what the editor is doing into one table of named values and lets the interface follow
 * it. The table is built at most once a frame, on the first question, and everybody who asks in
 * that frame gets the same one. The components in the templates ask for it in each update by name
 * or by condition: one changes a look or shows a part, one fills a text, one folds a section. Play
 * scripts read the same table under the name "editor".
 */
#include "editor/screen/editor_state.h"

#include <filesystem>

#include "editor/checks/hole_sizes.h"
#include "editor/document/experience_check.h"
#include "editor/scene/create_map_tool_manager.h"
#include "editor/scene/create_map_tool_test_playing.h"
#include "editor/scene/unsaved_work.h"
#include "engine/core/time.h"
#include "engine/script/state.h"
#include "engine/ui/text.h"
#include "level/map/create_map_service.h"

namespace talmo {

DESCRIBE(Lit)
DESCRIBE(Shows)
DESCRIBE(Fold)

namespace {

// Always two decimals: 1.5 becomes "1.50".
std::string Decimals(float number) {
    char text[32];
    std::snprintf(text, sizeof(text), "%.2f", number);
    return text;
}

constexpr const char *kFine = "<color=#7be05a>•</color>", *kFault = "<color=#ffb347>•</color>", *kUnknown = "<color=#55617f>•</color>";

// Counted(1, "level", " short") gives "1 level short", and with 3 it gives "3 levels short".
std::string Counted(std::size_t count, const std::string& noun, const std::string& rest = "") {
    return std::to_string(count) + " " + noun + (count == 1 ? "" : "s") + rest;
}

// Counted anew only after a change.
void ReadExperience(Value& now, const CreateMapData& data) {
    // Kept between calls, as the check would otherwise run in every frame. A change of the counter
    // is what makes it run again.
    static int changes = -1, missing = 0;
    if (std::exchange(changes, data.Changes()) != data.Changes()) missing = ExperienceCheck(data).CountShort();
    now["experience"] = missing ? Counted(missing, "level", " short") : "Enough";
    now["experienceMark"] = missing ? kFault : kFine;
}

// Known from the last check until something changes.
void ReadOverlaps(Value& now, const CreateMapBoard::Overlaps& found, const CreateMapData& data) {
    // The result carries the change count it was made at. One edit later the counts differ, and
    // the text goes empty rather than show an old number.
    const bool isKnown = found.changes == data.Changes();
    now["overlaps"] = !isKnown ? "" : found.groups ? Counted(found.groups, "group") : "None";
    now["overlapsMark"] = !isKnown ? kUnknown : found.groups ? kFault : kFine;
}

// Moving comes before editing, so with both the answer is "Move".
std::string Doing(const CreateMapSelection& selection) {
    if (selection.editField != EditField::Item) return "Tile";
    return selection.IsMoving() ? "Move" : selection.EditingGroup() ? "Edit" : "Item";
}

Value Read() {
    const CreateMapData& data = CreateMapData::Instance();
    const CreateMapSelection& selection = CreateMapSelection::Instance();
    const std::string path = CreateMapService::GetFilePath(data.LevelInput, CreateMapService::Version());
    Value now;
    now["level"] = data.CachedEditingLevel.value_or("");
    // The name is checked too: a path alone could exist for something that is no level name.
    const bool exists = CreateMapData::IsLevelName(data.LevelInput) && std::filesystem::exists(path);
    now["exists"] = exists;
    // Shown from "Data/" on. The path must contain that part, since substr throws when find has no
    // match.
    now["path"] = (exists ? "<b><color=green>[Có] </color></b>" : "<b><color=orange>[Chưa] </color></b>") + path.substr(path.find("Data/"));
    now["unsaved"] = !UnsavedWork::IsNull() && UnsavedWork::Instance().IsThere() ? "Not saved" : "";
    now["tool"] = NameOf(selection.editField);
    now["tiles"] = data.MapTiles().size();
    now["doing"] = Doing(selection);
    now["edits"] = NameOf(selection.GetTileEditType());
    now["coins"] = data.level.coinTiles.size();
    now["eventItems"] = data.level.evenItemTiles.size();
    now["markers"] = selection.ShowRrTiles;
    now["bonus"] = data.level.mapType == LevelMapDataBase::MapType::BonusCoin;
    now["brush"] = selection.SelectingBrush() ? NameOf(*selection.SelectingBrush()) : "";
    now["picker"] = NameOf(PickerOf(selection.SelectingBrush().value_or(BrushType::Mono)));
    // Without a brush an empty item is nothing to complain about.
    const bool isEmpty = selection.SelectingBrush() && selection.SelectingItemId().empty();
    now["missing"] = isEmpty ? "No shapes yet: collect groups with Alt, then export the grouping." : "";
    now["names"] = selection.IsShowingItemName;
    now["item"] = selection.SelectingItemId();
    now["groups"] = data.Groups().size();
    now["grouping"] = selection.GroupList().size();
    // An empty board would otherwise count as wholly grouped.
    now["all"] = selection.IsGroupingAll() && !data.Groups().empty();
    ReadExperience(now, data);
    now["editing"] = selection.EditingGroup() ? NameOf(selection.EditTypeOf(*selection.EditingGroup())) : "None";
    now["moving"] = selection.IsEditingGrouping();
    now["speedKeys"] = !CreateMapTool_TestPlaying::IsNull() && CreateMapTool_TestPlaying::Instance().changeTimeScaleMode;
    now["sizes"] = CreateMap_ZaduConfig::IsShown;
    // These values need the open board. Without it their names are not set in the table at all.
    if (!CreateMapToolManager::IsNullUnchecked()) {
        const Vec3 ground = CreateMapToolManager::Instance().Pointer().ground;
        now["x"] = Decimals(ground.x);
        now["z"] = Decimals(ground.z);
        now["center"] = CreateMapBoard::Instance().centerPoint->IsActive();
        now["hole"] = CreateMapBoard::Instance().ShowsHole;
        ReadOverlaps(now, CreateMapBoard::Instance().overlaps, data);
    }
    return now;
}

const StateValue editor("editor", [] { return EditorState::Now(); });

}  // namespace

const Value& EditorState::Now() {
    // Callers get a reference to this one table, whose content is replaced in a later frame; copy
    // what must last longer.
    static Value now;
    static std::int64_t frame = -1;
    // The frame number is stored while it is compared, so a second call in the same frame skips
    // the reading. What changes after the first call shows in the next frame.
    if (std::exchange(frame, Time::Frame()) != Time::Frame()) now = Read();
    return now;
}

bool EditorState::Holds(const std::string& condition) {
    // Splits at the first '=': "brush=Rect" compares the value named brush with "Rect", exactly
    // and with case. "brush=" holds while no brush is selected.
    const std::size_t equals = condition.find('=');
    return Now()[std::string_view(condition).substr(0, equals)].AsText() == std::string_view(condition).substr(equals + 1);
}

void Lit::OnCreate() {
    // Remembered before any update can replace it, as this is the look to go back to.
    if (const Box* box = GetComponent<Box>()) usual_ = box->style;
}

void Lit::OnUpdate() {
    const bool holds = EditorState::Holds(when);
    // The Box and the part are both optional; either works without the other.
    if (Box* box = GetComponent<Box>()) box->style = holds ? style : usual_;
    if (part) part->SetActive(holds);
}

void Shows::OnUpdate() {
    // Starts from the template each time, so the names in braces are still there for the next
    // update. With 12 tiles "Tiles: {tiles}" becomes "Tiles: 12".
    std::string filled = text;
    for (std::size_t from = filled.find('{'); from != filled.npos; from = filled.find('{', from + 1)) {
        const std::size_t to = filled.find('}', from);
        filled.replace(from, to - from + 1, EditorState::Now()[filled.substr(from + 1, to - from - 1)].AsText());
    }
    GetComponent<Text>()->text = filled;
}

void Fold::OnUpdate() {
    const bool holds = EditorState::Holds(closedWhile);
    // Acts only when the condition flips, so a toggle by hand lasts until then. As held_ begins
    // false, a condition that holds from the start folds the part in the first update.
    if (std::exchange(held_, holds) != holds) isOpen_ = !holds;
    part->SetActive(isOpen_);
    arrow->SetEuler({0, 0, isOpen_ ? 0.0f : 90.0f});
}

}  // namespace talmo
