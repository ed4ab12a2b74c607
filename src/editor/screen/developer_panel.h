#pragma once
// The developer's tools in the editor, and the popup that keeps a level as a text.
#include "editor/checks/level_tool.h"
#include "engine/ui/text_field.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class DeveloperPanel : public Singleton<DeveloperPanel> {
    COMPONENT(DeveloperPanel, Singleton<DeveloperPanel>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<GameObject>, tools);
    FIELD(Ref<GameObject>, tool);  // a template: a Button with a Text
    FIELD(Ref<TextField>, items);
    FIELD(Ref<Text>, report);
    FIELD(Ref<Text>, versionTmp);
    FIELD(Ref<TextField>, speed);  // of reading shapes

    void ShowHide();
    void ChangeMapVersion();  // which version of the level files a test play takes
    void SaveSpeed();
    OPERATION(ShowHide);
    OPERATION(ChangeMapVersion);
    OPERATION(SaveSpeed);

protected:
    void OnStart() override;

private:
    void Choose(const LevelTool& chosen);
    Task Run(const LevelTool& chosen);
    TaskHandle running_;
};

// As the texts in content/levels, into which it may be copied.
class SaveTemplatePopup : public Singleton<SaveTemplatePopup> {
    COMPONENT(SaveTemplatePopup, Singleton<SaveTemplatePopup>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<TextField>, nameInput);

    void Show();
    void Hide() { content->SetActive(false); }
    void CreateTemplate();  // asks before it replaces a file
    OPERATION(Hide);
    OPERATION(CreateTemplate);

private:
    void Write(const std::filesystem::path& file);
};

}  // namespace talmo
