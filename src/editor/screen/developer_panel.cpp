#include "editor/screen/developer_panel.h"

#include "editor/devtools/change_map_version_testing.h"
#include "editor/document/create_map_data.h"
#include "editor/scene/create_map_popup.h"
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
        row->GetComponent<Button>()->onClick.Add([this, &one] { Run(one); });
    }
}

void DeveloperPanel::ShowHide() {
    content->SetActive(!content->IsActiveSelf());
    speed->SetSilently(std::to_string(CreateMapLoadingPopup::Speed()));
}

void DeveloperPanel::Run(const LevelTool& chosen) {
    const auto folder = std::filesystem::path(CreateMapService::GetDirectoryPath()).parent_path();
    std::filesystem::create_directories(folder);
    ToolReport told;
    try {
        told = chosen.run({folder, items->text});
    } catch (const std::exception& error) {  // such as an item that isn't there
        told.text = error.what();
    }
    const std::string& text = told.text;
    Log::Error(text);
    if (const std::string copied = told.copied.value_or(text); !copied.empty()) CoreExtensions::CopyToClipboard(copied);
    constexpr int kMostShown = 6000;  // characters; all of it is in the log and on the clipboard
    report->text = std::string("<b>") + chosen.name + "</b>: " + chosen.purpose + "\n\n" + CoreExtensions::TruncateWithDots(text, kMostShown);
}

void DeveloperPanel::ChangeMapVersion() {
    ChangeMapVersionTesting::OnButtonClick();
    versionTmp->text = ChangeMapVersionTesting::Label();
}

void DeveloperPanel::SaveSpeed() {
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
    if (!CreateMapData::IsLevelName(nameInput->text)) return Tell("'" + nameInput->text + "' không phải tên template!");
    const auto file = Files::DataFolder() / "Data/Templates" / (nameInput->text + ".yaml");
    CreateMapPopup::Instance().AskToReplace(file, [this, file] { Write(file); });
}

void SaveTemplatePopup::Write(const std::filesystem::path& file) {
    try {
        const std::string text = LevelText::Write(CreateMapData::Instance().GenEditorLevel());
        LevelText::Read(Content::Parse(text, file.filename()), file.filename());  // as the build will
        if (!Files::Replace(file, text)) return Tell("Không thể lưu " + file.string() + "!");
        Hide();
        Tell(file.string());
    } catch (const std::exception& error) {
        Tell(error.what());
    }
}

}  // namespace talmo
