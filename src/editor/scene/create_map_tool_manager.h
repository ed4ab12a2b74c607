#pragma once
// Gives the mouse to the chosen tool, and saves and loads the level without losing anybody's work.
#include "editor/scene/create_map_tools.h"

namespace talmo {

class CreateMapToolManager : public Singleton<CreateMapToolManager> {
    COMPONENT(CreateMapToolManager, Singleton<CreateMapToolManager>);

    // Goes into the level that was loaded, whatever the field names; a new one only where there is none yet.
    bool SaveData();
    void LoadData();
    // Asks first when the board holds what its file doesn't; `go` may come later, or never.
    void AskToSave(std::function<void()> go);
    // `change` writes levels' files; the open level is loaded anew if its own is among them.
    void ChangeFiles(std::function<void()> change);
    const BoardPointer& Pointer() const { return pointer_; }

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void OnRefused(const std::string& why);
    bool SaveTo(const std::string& level);
    void FollowChanges();

    EditField toolBeforeControl_ = EditField::None;
    BoardPointer pointer_;
    CreateMapTool_CreateTile tile_;
    CreateMapTool_CreateItem item_;
};

}  // namespace talmo
