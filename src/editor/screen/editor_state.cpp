#include "editor/screen/editor_state.h"

#include <filesystem>

#include "editor/document/experience_check.h"
#include "editor/scene/create_map_tool_manager.h"
#include "engine/core/time.h"
#include "engine/script/state.h"
#include "engine/ui/text.h"
#include "level/map/create_map_service.h"

namespace talmo {

DESCRIBE(Lit)
DESCRIBE(Shows)

namespace {

std::string Decimals(float number) {
    char text[32];
    std::snprintf(text, sizeof(text), "%.2f", number);
    return text;
}

// Counted anew only after a change.
std::string Experience(const CreateMapData& data) {
    static int changes = -1, missing = 0;
    if (std::exchange(changes, data.Changes()) != data.Changes()) missing = ExperienceCheck(data).CountShort();
    return missing == 0 ? "Enough" : std::to_string(missing) + (missing == 1 ? " level short" : " levels short");
}

Value Read() {
    const CreateMapData& data = CreateMapData::Instance();
    const CreateMapSelection& selection = CreateMapSelection::Instance();
    const std::string path = CreateMapService::GetFilePath(data.LevelInput, CreateMapService::Version());
    Value now;
    now["level"] = data.EditingLevel.value_or("");
    now["path"] = path.substr(path.find("Data/"));
    now["exists"] = CreateMapData::IsLevelName(data.LevelInput) && std::filesystem::exists(path);
    now["tool"] = NameOf(selection.editField);
    now["tiles"] = data.MapTiles().size();
    now["edits"] = selection.editField == EditField::Tile ? NameOf(selection.GetTileEditType()) : "";
    now["markers"] = selection.ShowRrTiles;
    now["bonus"] = data.level.mapType == LevelMapDataBase::MapType::BonusCoin;
    now["brush"] = selection.SelectingBrush() ? NameOf(*selection.SelectingBrush()) : "";
    now["picker"] = NameOf(PickerOf(selection.SelectingBrush().value_or(BrushType::Mono)));
    now["names"] = selection.ShowsNames;
    now["item"] = selection.SelectingItemId();
    now["groups"] = data.Groups().size();
    now["grouping"] = selection.GroupList().size();
    now["all"] = selection.IsGroupingAll() && !data.Groups().empty();
    now["experience"] = Experience(data);
    now["editing"] = selection.EditingGroup() ? NameOf(selection.EditTypeOf(*selection.EditingGroup())) : "None";
    now["moving"] = selection.IsEditingGrouping();
    if (!CreateMapToolManager::IsNullUnchecked()) {
        const Vec3 ground = CreateMapToolManager::Instance().Pointer().ground;
        now["x"] = Decimals(ground.x);
        now["z"] = Decimals(ground.z);
        now["hole"] = CreateMapBoard::Instance().ShowsHole;
    }
    return now;
}

const StateValue editor("editor", [] { return EditorState::Now(); });

}  // namespace

const Value& EditorState::Now() {
    static Value now;
    static std::int64_t frame = -1;
    if (std::exchange(frame, Time::Frame()) != Time::Frame()) now = Read();
    return now;
}

bool EditorState::Holds(const std::string& condition) {
    const std::size_t equals = condition.find('=');
    return Now()[std::string_view(condition).substr(0, equals)].AsText() == std::string_view(condition).substr(equals + 1);
}

void Lit::OnCreate() {
    if (const Box* box = GetComponent<Box>()) usual_ = box->style;
}

void Lit::OnUpdate() {
    const bool holds = EditorState::Holds(when);
    if (Box* box = GetComponent<Box>()) box->style = holds ? style : usual_;
    if (part) part->SetActive(holds);
}

void Shows::OnUpdate() {
    std::string filled = text;
    for (std::size_t from = filled.find('{'); from != filled.npos; from = filled.find('{', from + 1)) {
        const std::size_t to = filled.find('}', from);
        filled.replace(from, to - from + 1, EditorState::Now()[filled.substr(from + 1, to - from - 1)].AsText());
    }
    GetComponent<Text>()->text = filled;
}

}  // namespace talmo
