#pragma once
// Where the player chooses his picture, frame and name. Nothing counts before he saves.
#include "app/players/frame_ui.h"
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text_field.h"

namespace talmo {

class AvatarUI;
class PlayerNameController;

// One of the things to choose from.
class AvatarAndFrameToggle : public Toggle {
    COMPONENT(AvatarAndFrameToggle, Toggle);
    FIELD(Ref<Image>, avatarIcon);

    int ToggleIndex = 0;
};

// A frame around the player's picture; what he doesn't own is locked, what he has for a while tells how long.
class FrameToggle : public AvatarAndFrameToggle {
    COMPONENT(FrameToggle, AvatarAndFrameToggle);
    FIELD(Ref<FrameUI>, frameUi);
    FIELD(Ref<GameObject>, lockGo);
    FIELD(Ref<GameObject>, expirationTime);
    FIELD(Ref<Text>, timeTMP);

    std::function<void()> onOver;  // its time has run out while the player looked at it

    void Init();
    void OnPointerClick(const PointerEvent& event) override;
    static std::string ConvertSecondsToTime(std::int64_t seconds);

protected:
    void OnEnable() override;

private:
    Task Count(std::int64_t end);
    TaskHandle counting_;
};

class PlayerInfoPopup : public InGamePopupBase {
    COMPONENT(PlayerInfoPopup, InGamePopupBase);
    static constexpr std::string_view File = "Player Info Popup";
    FIELD(Ref<AvatarUI>, avatarUI);
    FIELD(Ref<TextField>, inputName);
    FIELD(Ref<PlayerNameController>, playerNameController);
    FIELD(Ref<Toggle>, choosesFrames);
    FIELD(Ref<GameObject>, avatarTab);
    FIELD(Ref<GameObject>, frameTab);
    FIELD(Ref<GameObject>, avatarContainer);  // holds the tiles
    FIELD(Ref<GameObject>, frameContainer);
    FIELD(Ref<GameObject>, btnSave);
    FIELD(Ref<GameObject>, equippedField);  // in the button's place while nothing has changed

    void BtnEditNameClick() { inputName->Focus(); }
    void BtnSave();
    OPERATION(BtnEditNameClick);
    void ShowTab();
    OPERATION(BtnSave);
    OPERATION(ShowTab);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void MakeTiles();
    template <class T>
    T& MakeTile(const char* look, GameObject& container, int index, void (PlayerInfoPopup::*onSelect)(int));
    void ShowPictureInFrames();
    void ShowSaved();
    void OnChangeAvatarAndName(int, int, const std::string&, int, std::int64_t) { ShowSaved(); }
    void OnSelectAvatar(int index);
    void OnSelectFrame(int index);
    void OnNameSubmit(const std::string& text);
    void OnFrameOver();
    void ShowWhatChanged();

    std::vector<AvatarAndFrameToggle*> avatarToggles_;  // the first is the social profile's picture, of id -1
    std::vector<FrameToggle*> frameToggles_;            // by form
    int avatarSelect_ = 0, frameSelect_ = 0;
    std::string newName_;
};

}  // namespace talmo
