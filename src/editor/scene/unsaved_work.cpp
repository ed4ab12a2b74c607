/*
 * Guards against losing the edited level by way of one file beside the levels. While the editor
 * runs, a changed level is written there at intervals; at the next start a copy still lying there
 * is read and offered. Forget removes it, so its presence means that the last run ended without
 * saving or leaving properly. The change counter of CreateMapData drives all this: one mark tells
 * what was last kept, another what was last saved.
 */
#include "editor/scene/unsaved_work.h"

#include "editor/document/edit_history.h"
#include "editor/scene/create_map_camera.h"
#include "editor/scene/create_map_popup.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "foundation/codec/json_compress.h"

namespace talmo {

DESCRIBE(UnsavedWork)

namespace {

struct KeptLevel {
    RECORD(KeptLevel)
    FIELD(std::string, input);
    FIELD(std::optional<std::string>, editing);
    FIELD(Editor_LevelMapData, board);
};

// Not among the levels: tools read and change all of those.
std::filesystem::path File() { return Files::DataFolder() / "Data/Unsaved.txt"; }

// Gives null for text that doesn't parse and also for a board that parses but is damaged; either
// is logged.
std::shared_ptr<KeptLevel> Read(const std::string& text) {
    auto kept = std::make_shared<KeptLevel>();
    const JsonError error = Json::Read(JsonCompress::Decompress(text), *kept);
    const std::string damage = error ? error.Text() : kept->board.FindDamage();
    if (!damage.empty()) Log::Error("The level that was kept aside does not read: " + damage);
    return damage.empty() ? kept : nullptr;
}

// The undo history begins anew after the load, so it starts from the restored board.
void Restore(const KeptLevel& kept) {
    CreateMapData& data = CreateMapData::Instance();
    data.Load(kept.board);
    data.LevelInput = kept.input;
    data.CachedEditingLevel = kept.editing;
    EditHistory::Instance().Begin();
    CreateMapCamera::Instance().LookAtBoard();
}

}  // namespace

void UnsavedWork::OnStart() {
    changes_ = savedChanges_ = CreateMapData::Instance().Changes();
    // Only the true instance reads the file, so a second one doesn't ask again.
    const auto text = IsInstance() ? Files::Read(File()) : std::nullopt;
    const auto kept = text ? Read(*text) : nullptr;
    if (text && !kept) Files::Replace(File().replace_filename("Unreadable.txt"), *text, false);  // the next one would take its place
    if (!kept) return;
    isOffered_ = true;
    // The buttons share ownership of the copy, which must live until the designer answers.
    CreateMapPopup::Instance().Ask("THÔNG BÁO", "Lần trước map " + kept->editing.value_or(kept->input) + " chưa được lưu! Có khôi phục lại không?",
                                   {"Có", [this, kept] {
                                        isOffered_ = false;
                                        Restore(*kept);
                                    }}, {"Không", [this] { Forget(); }});
}

void UnsavedWork::OnUpdate() {
    const CreateMapData& data = CreateMapData::Instance();
    // Nothing is kept while the offer is open, or the present board would overwrite the copy being
    // offered.
    if (isOffered_ || data.Changes() == changes_ || Time::UnscaledNow() < keptAt_ + interval) return;
    changes_ = data.Changes();
    keptAt_ = Time::UnscaledNow();
    KeptLevel kept;
    kept.input = data.LevelInput;
    kept.editing = data.CachedEditingLevel;
    kept.board = data.GenEditorLevel();
    const std::string text = JsonCompress::Compress(Json::Write(kept));
    // The text is read back first; if that fails, the former copy stays.
    if (Read(text)) Files::Replace(File(), text, false);
}

bool UnsavedWork::IsThere() const {
    const CreateMapData& data = CreateMapData::Instance();
    // Compares with the saved mark, not the kept one: a level that was only put aside still counts
    // as unsaved.
    return data.Changes() != savedChanges_ && !data.IsEmptyMapCurrent();
}

// Whoever leaves like this was asked about his work, but perhaps not about the former one.
void UnsavedWork::OnAppQuit() {
    if (!isOffered_) Forget();
}

void UnsavedWork::Forget() {
    isOffered_ = false;
    changes_ = savedChanges_ = CreateMapData::Instance().Changes();
    // With an error code a missing file doesn't throw.
    std::error_code none;
    std::filesystem::remove(File(), none);
}

}  // namespace talmo
