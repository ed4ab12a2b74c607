/*
 * Drives the editor frame by frame: it refreshes the pointer, lets the history follow the level,
 * then lets either the tile or the item tool work and turns the other off. SaveData decides which
 * level is written, and SaveTo checks and writes it. LoadData and ChangeFiles pass through
 * AskToSave first, so their work runs in a callback that may come later or not at all.
 * CachedEditingLevel is the name that ties the board to its file.
 */
#include "editor/scene/create_map_tool_manager.h"

#include "data/ids/data_service.h"
#include "editor/document/edit_history.h"
#include "editor/scene/create_map_camera.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/create_map_tool_test_playing.h"
#include "editor/scene/ui_interacting.h"
#include "editor/scene/unsaved_work.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/listening.h"
#include "engine/core/run_options.h"
#include "foundation/text/characters.h"
#include "level/map/create_map_service.h"

namespace talmo {

DESCRIBE(CreateMapToolManager)

namespace {

constexpr const char* kWarning = "CẢNH BÁO";

void Tell(const std::string& message, const std::string& button = "OK") {
    Log::Error(message);
    CreateMapPopup::Instance().OnShow(kWarning, message, {button, {}});
}

// Its false lets a failed check tell the designer and leave the caller in one statement.
bool Refuse(const std::string& message, const std::string& button = "OK") {
    Tell(message, button);
    return false;
}

std::string InputLevelStr() { return std::string(Trim(CreateMapData::Instance().LevelInput)); }

// From a test play the designer first comes back to what isn't saved yet.
const Fill mayClose(FrameLoop::mayClose, [] {
    // A false only holds the closing back for now. With the editor's scene present, AskToSave gets
    // Quit as what to do next; during a test play the way leads back to the editor instead.
    if (!Run::Options().editor || CreateMapData::Instance().IsSaved()) return true;
    if (!CreateMapToolManager::IsNullUnchecked()) CreateMapToolManager::Instance().AskToSave(&FrameLoop::Quit);
    else if (!CreateMapTool_TestPlaying::IsNull()) CreateMapTool_TestPlaying::Instance().ChangeToEditScene();
    return false;
});

}  // namespace

void CreateMapToolManager::OnEnable() { ListenWhileEnabled(CreateMapData::refused, this, &CreateMapToolManager::OnRefused); }
void CreateMapToolManager::OnRefused(const std::string& why) {
    if (!CreateMapPopup::Instance().IsOpen()) Tell(why);  // a stroke goes on being refused
}

void CreateMapToolManager::OnStart() {
    CreateMapSelection& selection = CreateMapSelection::Instance();
    // A tool that is already chosen stays when this component starts again.
    if (selection.editField == EditField::None) selection.SetTileEditType(TileEditType::TileMap);
}

void CreateMapToolManager::OnUpdate() {
    CreateMapBoard& board = CreateMapBoard::Instance();
    pointer_.RefreshMousePos(board);
    FollowChanges();
    // Read after FollowChanges, which may bring back an earlier tool. The copy then holds for the
    // whole frame: if the tile tool's keys switch to items, the item tool starts with the next
    // frame.
    const EditField field = CreateMapSelection::Instance().editField;
    if (field == EditField::Tile) tile_.Work(pointer_, board);
    else tile_.TurnOff(board);
    if (field == EditField::Item) item_.Work(pointer_, board);
    else item_.TurnOff(board);
}

// A stroke, a drag and what is typed into a field are one change each.
void CreateMapToolManager::FollowChanges() {
    EditHistory& history = EditHistory::Instance();
    CreateMapSelection& selection = CreateMapSelection::Instance();
    const bool isControl = Input::IsKeyDown(Key::Control) && !Input::IsKeyDown(Key::Alt);
    // Remembers the tool of the last frame without Control. FollowChanges runs before the tile
    // tool handles its keys, so the switch that Control causes there isn't remembered.
    if (!isControl) toolBeforeControl_ = selection.editField;
    // Leaving here also skips the undo keys below, so nothing is undone in the middle of a stroke,
    // a move or typing.
    if (CreateMap_UIInteracting::IsTyping() || Input::IsDown(0, 0) || Input::IsDown(0, 1) || selection.IsMoving()) return;
    history.Follow();
    if (!isControl || CreateMap_UIInteracting::IsDialogOpen()) return;
    const bool isBack = Input::KeyWentDown(Key::Z) && !Input::IsKeyDown(Key::Shift);
    const bool isOn = Input::KeyWentDown(Key::Y) || (Input::KeyWentDown(Key::Z) && Input::IsKeyDown(Key::Shift));
    if (!isBack && !isOn) return;
    selection.editField = toolBeforeControl_;  // the key alone has brought the item tool
    // Undo and redo can take tiles out of view or bring them back elsewhere, so the camera checks
    // what is left in sight.
    CreateMapCamera::Instance().KeepBoardInSight([&] { isBack ? history.Undo() : history.Redo(); });
}

// --- Saving ---------------------------------------------------------------------------------------

bool CreateMapToolManager::SaveTo(const std::string& level) {
    CreateMapData& data = CreateMapData::Instance();
    // Ends a running edit first, so that the check and the file both get the finished state.
    CreateMapSelection::Instance().EndAllEdit();
    // Both FindFault and SaveData answer with an empty string when all is well. A fault ends the
    // save before anything is written.
    if (const std::string fault = data.FindFault(); !fault.empty()) return Refuse(fault, "Xem lại");
    if (const std::string fault = data.SaveData(level); !fault.empty()) return Refuse(fault);
    // Reached only once the file is written; after a refusal the board keeps its former name and
    // the unsaved work isn't forgotten.
    data.CachedEditingLevel = level;
    UnsavedWork::Instance().Forget();
    return true;
}

bool CreateMapToolManager::SaveData() {
    CreateMapData& data = CreateMapData::Instance();
    const std::string input = InputLevelStr();
    // Without a loaded level the field names a new one, and an existing level of that name is
    // refused rather than overwritten.
    if (!data.CachedEditingLevel) {
        if (!CreateMapData::IsLevelName(input)) return Refuse("'" + input + "' không phải tên level!");
        if (CreateMapData::HasEditorData(input))
            return Refuse("Level " + input + " đã tồn tại! Không thể ghi đè. Thử điền vào một level chưa tồn tại để lưu!\n"
                          "HÃY NHỚ TẢI LEVEL TRƯỚC KHI SỬA / LƯU ĐỂ EDIT LEVEL ĐÓ!");
        return SaveTo(input);
    }
    // With 12 loaded and 15 in the field, 12 is written and a message then points out the
    // difference.
    const std::string level = *data.CachedEditingLevel;
    if (!SaveTo(level)) return false;
    if (input != level)
        Tell("Level Input(" + input + ") khác level đã tải(" + level + ")!\nLưu thành công map " + level + "!");
    return true;
}

void CreateMapToolManager::AskToSave(std::function<void()> go) {
    const CreateMapData& data = CreateMapData::Instance();
    if (data.IsSaved()) return go();
    // Names the same level that SaveData would write to: the loaded one, or else the one in the
    // field.
    const std::string level = data.CachedEditingLevel.value_or(InputLevelStr());
    // Yes goes on only if SaveData succeeds, and No goes on without it. Escape closes the popup,
    // and `go` is dropped.
    CreateMapPopup::Instance().OnShow(
        kWarning, "Những thay đổi sẽ không được lưu! Có lưu lại thay đổi ở map " + level + " không?",
        {"Có", [this, go] { if (SaveData()) go(); }}, {"Không", go});
}

// --- Loading --------------------------------------------------------------------------------------

// What is painted next is of the level's own theme, and so is the rim when it is tidied.
static void TakeItsTile() {
    CreateMapSelection& selection = CreateMapSelection::Instance();
    const auto& tiles = CreateMapData::Instance().MapTiles();
    const auto plain = std::ranges::find_if(tiles, [](const auto& entry) { return DataService::GetRawTileGoType(entry.second.id) == 0; });
    // A level without such a tile leaves the selected one as it was.
    if (plain == tiles.end()) return;
    // Selecting a tile here must not change the designer's tool, so it is put back afterwards.
    const EditField field = selection.editField;
    selection.SelectMapTile(plain->second.id);
    selection.editField = field;
}

static bool Load(const std::string& level) {
    CreateMapData& data = CreateMapData::Instance();
    if (!CreateMapData::IsLevelName(level)) return Refuse("'" + level + "' không phải tên level!");
    // Tells a level without a file from one whose file can't be read, as LoadEditorData gives
    // nothing for both. The first opens as an empty board under that name.
    const bool isKnown = CreateMapData::HasEditorData(level);
    const auto saved = CreateMapData::LoadEditorData(level);
    // The board stays when its file is there and can't be read: it must not be saved over.
    if (isKnown && !saved) return Refuse("Không thể đọc file của level " + level + "!");
    // Nothing is touched before the last refusal, so a failed load leaves the board and the
    // grouping as they were.
    CreateMapSelection::Instance().EndAllEdit();
    CreateMapSelection::Instance().UnGroupingAll();
    if (saved) data.Load(*saved);
    else data.ClearAll();
    data.CachedEditingLevel = level;
    // Comes after the data is in place, so that the history starts from this level and not from
    // the one before.
    EditHistory::Instance().Begin();
    TakeItsTile();
    UnsavedWork::Instance().Forget();
    CreateMapCamera::Instance().LookAtBoard();
    return true;
}

void CreateMapToolManager::LoadData() {
    // The field is read when the callback runs, so it is the name at the time of the answer that
    // counts.
    AskToSave([] { Load(InputLevelStr()); });
}

void CreateMapToolManager::ChangeFiles(std::function<void()> change) {
    AskToSave([this, change] {
        const std::string level = CreateMapData::Instance().CachedEditingLevel.value_or("");
        const auto file = CreateMapService::GetEditorFilePath(level);
        // Contents are compared, so a change that writes the same text back doesn't reload the
        // level.
        const auto before = Files::Read(file);
        change();
        if (Files::Read(file) != before && Load(level)) SaveTo(level);  // a test play reads the game's file
    });
}

}  // namespace talmo
