/*
 * Runs the level tools from a list of buttons and writes levels out as templates. A chosen tool
 * works in a task, round after round, each round taking the items the last one left, until none
 * are left; its report grows on the panel and ends in the log and on the clipboard. The template
 * popup stands apart: it checks a name, asks before replacing, and proves that the text reads back
 * before it touches the file.
 */
#include "editor/screen/developer_panel.h"

#include "editor/devtools/change_map_version_testing.h"
#include "editor/document/create_map_data.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/create_map_tool_manager.h"
#include "editor/screen/create_map_loading_popup.h"
#include "engine/core/content.h"
#include "engine/core/files.h"
#include "foundation/common/core_extensions.h"
#include "foundation/text/any_text.h"
#include "level/map/create_map_service.h"
#include "level/map/level_text.h"

namespace talmo {

DESCRIBE(DeveloperPanel)
DESCRIBE(SaveTemplatePopup)

void DeveloperPanel::OnStart() {
    versionTmp->text = ChangeMapVersionTesting::Label();  // the choice outlasts a test play, the panel doesn't
    for (const LevelTool& one : LevelTool::All()) {
        GameObject* row = Instantiate(*tool, tools);
        row->name = one.name;
        row->GetComponentInChildren<Text>(true)->text = one.name;
        // The button keeps a reference to the tool, so the list from All() must outlive the panel.
        row->GetComponent<Button>()->onClick.Add([this, &one] { Choose(one); });
    }
}

void DeveloperPanel::ShowHide() {
    content->SetActive(!content->IsActiveSelf());
    speed->SetSilently(std::to_string(CreateMapLoadingPopup::Speed()));
}

void DeveloperPanel::Choose(const LevelTool& chosen) {
    // One tool at a time: a click during a run is dropped, not queued.
    if (running_.IsRunning()) return;
    const auto run = [this, &chosen] { running_ = StartTask(Run(chosen)); };
    // A tool that changes the editor's levels isn't started here directly; its start is handed to
    // the tool manager.
    if (chosen.changes == LevelTool::Changes::EditorsLevels) CreateMapToolManager::Instance().ChangeFiles(run);
    else run();
}

Task DeveloperPanel::Run(const LevelTool& chosen) {
    const auto folder = std::filesystem::path(CreateMapService::GetDirectoryPath()).parent_path();
    std::filesystem::create_directories(folder);
    std::string text;
    ToolReport told;
    told.rest = items->text;
    // Runs at least once, so a tool also works with an empty items field.
    do {
        try {
            told = chosen.run({folder, told.rest});
        } catch (const std::exception& error) {  // such as an item that isn't there
            // The error becomes the report with no items left, which ends the loop. What earlier
            // rounds told is still in the text.
            told = {error.what()};
        }
        text += told.text;
        constexpr int kMostShown = 6000;  // characters; all of it is in the log and on the clipboard
        // Between rounds only the newest part is shown; after the last one, everything. With three
        // rounds the panel shows the first, the second, then all three.
        const std::string& news = told.rest.empty() ? text : told.text;
        report->text = std::string("<b>") + chosen.name + "</b>: " + chosen.purpose + "\n\n" + CoreExtensions::TruncateWithDots(news, kMostShown);
        if (!told.rest.empty()) co_await NextFrame();
    } while (!told.rest.empty());
    Log::Error(text);
    // A tool may name its own text for the clipboard, else the whole report goes there. An empty
    // one leaves the clipboard alone.
    if (const std::string copied = told.copied.value_or(text); !copied.empty()) CoreExtensions::CopyToClipboard(copied);
}

void DeveloperPanel::ChangeMapVersion() {
    ChangeMapVersionTesting::OnButtonClick();
    versionTmp->text = ChangeMapVersionTesting::Label();
}

void DeveloperPanel::SaveSpeed() {
    // Any whole number is stored, but 0 or less is read back as the usual speed.
    if (const auto number = ParseInt(speed->text)) return CreateMapLoadingPopup::SetSpeed(*number);
    CreateMapPopup::Instance().OnShow("CẢNH BÁO", "Không thể ép " + speed->text + " thành số nguyên!!!!", {"OK", {}});
}

// --- Templates ------------------------------------------------------------------------------------

static void Tell(const std::string& message) { CreateMapPopup::Instance().OnShow("THÔNG BÁO", message, {"OK", {}}); }

void SaveTemplatePopup::Show() {
    nameInput->SetSilently("");
    content->SetActive(true);
}

void SaveTemplatePopup::CreateTemplate() {
    // Checked first, because the name goes straight into the path.
    if (!CreateMapData::IsLevelName(nameInput->text)) return Tell("'" + nameInput->text + "' không phải tên template!");
    const auto file = Files::DataFolder() / "Data/Templates" / (nameInput->text + ".yaml");
    CreateMapPopup::Instance().AskToReplace(file, [this, file] { Write(file); });
}

void SaveTemplatePopup::Write(const std::filesystem::path& file) {
    try {
        const std::string text = LevelText::Write(CreateMapData::Instance().GenEditorLevel());
        // Throws if the text doesn't read, so the error is told below and a former file stays as
        // it was.
        LevelText::Read(Content::Parse(text, file.filename()), file.filename());  // as the build will
        // When writing fails the popup stays open with the name still in it, for another try.
        if (!Files::Replace(file, text)) return Tell("Không thể lưu " + file.string() + "!");
        Hide();
        Tell(file.string());
    } catch (const std::exception& error) {
        Tell(error.what());
    }
}

}  // namespace talmo
