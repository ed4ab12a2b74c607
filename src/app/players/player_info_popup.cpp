/*
 * Runs the editor for picture, frame and name. OnEnable makes the missing tiles and ShowSaved
 * loads the stored values into avatarSelect_, frameSelect_ and newName_. Selections change just
 * these three and the preview, and ShowWhatChanged compares them with the stored data to offer the
 * save button. BtnSave writes them back, announces them and sends them to the server. Frame tiles
 * also count down their remaining time and close the editor when it runs out.
 */
#include "app/players/player_info_popup.h"

#include "app/countdowns/simple_countdown.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/players/expired_items.h"
#include "app/players/player_name.h"
#include "app/players/player_names.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/templates.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/characters.h"
#include "foundation/time/system_real_time.h"
#include "foundation/time/time_units.h"

namespace talmo {

DESCRIBE(AvatarAndFrameToggle)
DESCRIBE(FrameToggle)
DESCRIBE(PlayerInfoPopup)

// --- Tiles ----------------------------------------------------------------------------------------

void FrameToggle::Init() {
    const FrameData& frames = DataManager::Instance().Game().frame;
    // A negative index means that the player doesn't own this frame.
    const bool isLocked = frames.FindIndexOfFrame(ToggleIndex) < 0;
    interactable = !isLocked;
    lockGo->SetActive(isLocked);
    Rect::Of(frameUi->Owner())->ParentRect()->grey = isLocked;
    // Init runs on each ShowSaved and each time the tile is enabled, so the old countdown must end
    // before another begins.
    counting_.Stop();
    const std::int64_t end = frames.ExpirationOf(ToggleIndex);
    expirationTime->SetActive(end > 0);
    if (end > 0 && Owner().IsActive()) counting_ = StartTask(Count(end));  // a hidden one begins when it shows
}

void FrameToggle::OnEnable() {
    Toggle::OnEnable();
    Init();  // time has passed while it was hidden
}

// Without a server's time a frame that seems to be over stays the player's.
Task FrameToggle::Count(std::int64_t end) {
    while (true) {
        // Rounds up: 1 ms left gives 1000 / 1000 = 1 second, 0 ms gives 999 / 1000 = 0 and ends
        // the loop. Reading the clock on each pass keeps late wake-ups from adding up.
        const std::int64_t seconds = (end - SystemRealTime::EpochMilliseconds() + 999) / 1000;  // over is over
        if (seconds <= 0) break;
        timeTMP->text = InUnits(ConvertSecondsToTime(seconds));
        co_await Seconds(1);
    }
    expirationTime->SetActive(false);
    if (SystemRealTime::GetServerTimeSuccess() && onOver) onOver();
}

std::string FrameToggle::ConvertSecondsToTime(std::int64_t seconds) {
    const TimeSpan span = TimeSpan::FromSeconds(double(seconds));
    // Shows the two largest units: 90'000 seconds give 1 day and 1 hour, 3'600 give 1 hour and 0
    // minutes, 3'599 give 59 minutes and 59 seconds.
    return FormatTimeSpan(span, seconds >= 86'400 ? "dd\\d\\:hh\\h" : seconds >= 3'600 ? "hh\\h\\:mm\\m" : "mm\\m\\:ss\\s");
}

void FrameToggle::OnPointerClick(const PointerEvent& event) {
    if (interactable) Toggle::OnPointerClick(event);
    else Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::NotUnlockYet());
}

// --- The editor -----------------------------------------------------------------------------------

void PlayerInfoPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    // Added here and not in OnEnable, which runs at every opening and would add it again.
    inputName->onEndEdit.Add([this](const std::string& text) { OnNameSubmit(text); });
}

// As many as there are pictures and frames, of which some may have come from elsewhere.
void PlayerInfoPopup::MakeTiles() {
    // The number of tiles is also the next entry to ask for, so later openings add only what is
    // new. The tile at place 0 gets id -1, the one at place 4 id 3.
    while (!ItemConfig::GetRewardAvatarSprite(int(avatarToggles_.size())).empty()) {
        const int avatar = int(avatarToggles_.size()) - 1;
        const char* look = avatar == AvatarUI::kPictureFromAddress ? "app/social_tile" : "app/avatar_tile";
        avatarToggles_.push_back(&MakeTile<AvatarAndFrameToggle>(look, *avatarContainer, avatar, &PlayerInfoPopup::OnSelectAvatar));
    }
    const std::vector<std::string> frames = ItemConfig::ListFrame();
    while (frameToggles_.size() < frames.size()) {
        const int form = int(frameToggles_.size());
        frameToggles_.push_back(&MakeTile<FrameToggle>("app/frame_tile", *frameContainer, form, &PlayerInfoPopup::OnSelectFrame));
        frameToggles_.back()->onOver = [this] { OnFrameOver(); };
    }
    // Tiles are made for frames without a template too, so that place and form stay equal; those
    // are just hidden, and looked at again at the next opening.
    for (std::size_t form = 0; form < frames.size(); ++form)
        frameToggles_[form]->Owner().SetActive(Templates::Exists(frames[form]));
}

template <class T>
T& PlayerInfoPopup::MakeTile(const char* look, GameObject& container, int index, void (PlayerInfoPopup::*onSelect)(int)) {
    T& tile = *Templates::Create<T>(look, &container);
    tile.Owner().name = std::to_string(index);
    tile.ToggleIndex = index;
    tile.group = &container;
    // Switching off is ignored, so the tile that loses its mark doesn't count as a choice.
    tile.onChange.Add([this, index, onSelect](bool on) { if (on) (this->*onSelect)(index); });
    return tile;
}

void PlayerInfoPopup::OnEnable() {
    MakeTiles();
    UserData& user = DataManager::Instance().User();
    // Needs the tiles, whose number sets the range: with 5 tiles ids -1 to 3 are valid, and 4
    // fails because 4 + 1 >= 5. The replacement goes straight into the user data, so ShowSaved
    // already finds it.
    if (user.avatar_id < AvatarUI::kPictureFromAddress || user.avatar_id + 1 >= int(avatarToggles_.size()))
        user.avatar_id = Random::Range(0, int(avatarToggles_.size()) - 1);
    ShowSaved();
    EventManager& events = EventManager::Instance();
    events.ChangeAvatarAndFrame.Add(this, &PlayerInfoPopup::OnChangeAvatarAndName);
    events.ChangeNameAction.Add(this, &PlayerInfoPopup::ShowSaved);
}

void PlayerInfoPopup::OnDisable() {
    if (EventManager::IsNull()) return;
    EventManager& events = EventManager::Instance();
    events.ChangeAvatarAndFrame.Remove(this, &PlayerInfoPopup::OnChangeAvatarAndName);
    events.ChangeNameAction.Remove(this, &PlayerInfoPopup::ShowSaved);
}

// Drops whatever was chosen but not saved. It also runs when an avatar, frame or name change is
// announced while the editor is open.
void PlayerInfoPopup::ShowSaved() {
    DataManager& player = DataManager::Instance();
    const UserData& user = player.User();
    avatarSelect_ = user.avatar_id;
    frameSelect_ = player.FrameUsingIndex();
    newName_ = user.displayName;
    for (AvatarAndFrameToggle* tile : avatarToggles_) {
        if (tile->ToggleIndex != AvatarUI::kPictureFromAddress) AvatarUI::ShowPicture(*tile->avatarIcon, 0, tile->ToggleIndex, "");
        tile->SetSilently(tile->ToggleIndex == avatarSelect_);
    }
    for (FrameToggle* tile : frameToggles_) {
        // Code -1 keeps each tile on its own frame instead of the one in use.
        tile->frameUi->SetFrameImage(tile->ToggleIndex, -1, -1);
        tile->SetSilently(tile->ToggleIndex == frameSelect_);
        tile->Init();
    }
    ShowPictureInFrames();
    inputName->SetSilently(newName_);
    playerNameController->SetNameStyle(true, {});
    avatarUI->ShowLocalPlayer();
    ShowWhatChanged();
}

// Uses the selected picture, not the stored one, so the frame tiles preview the combination.
void PlayerInfoPopup::ShowPictureInFrames() {
    const UserData& user = DataManager::Instance().User();
    for (FrameToggle* tile : frameToggles_) AvatarUI::ShowPicture(*tile->avatarIcon, user.code, avatarSelect_, user.avatar_url);
}

void PlayerInfoPopup::ShowTab() {
    avatarTab->SetActive(!choosesFrames->on);
    frameTab->SetActive(choosesFrames->on);
}

void PlayerInfoPopup::OnSelectAvatar(int index) {
    // Places are one ahead of ids: if id 3 was selected, the tile at place 4 gets its mark back.
    if (avatarUI->ChangeAvatar(index)) avatarSelect_ = index;
    else avatarToggles_[std::size_t(avatarSelect_ + 1)]->SetSilently(true);  // a social login has begun instead
    ShowPictureInFrames();
    ShowWhatChanged();
}

void PlayerInfoPopup::OnSelectFrame(int index) {
    frameSelect_ = index;
    avatarUI->ChangeFrame(index, DataManager::Instance().GetFrameExpiration(index));
    ShowWhatChanged();
}

void PlayerInfoPopup::OnFrameOver() {
    // The editor closes first, and its unsaved choices go with it; then the frame is taken away
    // and the popup about it can show.
    OnClose();
    ExpiredItems::CheckAndTell();
}

void PlayerInfoPopup::OnNameSubmit(const std::string& text) {
    const std::string& current = DataManager::Instance().User().displayName;
    // The current name is taken back without asking Accept. If Accept returns nothing, newName_
    // stays and the field returns to it.
    if (PlayerNames::Tidy(text) == current) newName_ = current;
    else if (const auto name = PlayerNames::Accept(text)) newName_ = *name;
    inputName->SetSilently(newName_);
    ShowWhatChanged();
}

void PlayerInfoPopup::ShowWhatChanged() {
    DataManager& player = DataManager::Instance();
    // Compares values rather than remembering edits, so choosing the stored ones again hides the
    // save button.
    const bool changed = avatarSelect_ != player.User().avatar_id || frameSelect_ != player.FrameUsingIndex() ||
                         newName_ != player.User().displayName;
    btnSave->SetActive(changed);
    equippedField->SetActive(!changed);
}

void PlayerInfoPopup::BtnSave() {
    DataManager& player = DataManager::Instance();
    UserData& user = player.User();
    // All three choices are stored before the events go out, because ShowSaved answers them by
    // reading the stored values back into the selection.
    user.avatar_id = avatarSelect_;
    user.displayName = newName_;
    player.UseFrameByForm(frameSelect_, false);
    EventManager& events = EventManager::Instance();
    events.OnChangeAvatarAndFrame(user.code, user.avatar_id, user.avatar_url, player.FrameUsingIndex(),
                                  player.FrameUsingExpiration());
    events.OnChangeName();
    OnClose();
    player.SaveData_Server();
}

}  // namespace talmo
