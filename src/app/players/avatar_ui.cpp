/*
 * Draws a player's picture and frame and keeps both up to date. Init takes over one player's data,
 * ShowAvatar skips a picture that is already showing, and ShowPicture draws a built-in one or
 * loads a photo over it. A started AvatarUI also listens for ChangeAvatarAndFrame and runs Init
 * again if it shows the local player. The two smaller components reuse ShowPicture for the local
 * player's picture.
 */
#include "app/players/avatar_ui.h"

#include "app/players/profile_popup.h"
#include "app/popups/popups_loader.h"
#include "app/sign_in/fb_result_popup.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "net/account/avatar_pictures.h"

namespace talmo {

DESCRIBE(AvatarUI)
DESCRIBE(AvatarConnectFacebook)
DESCRIBE(FrameRewardUI)
namespace {

// The game's own pictures stand in the frame; a photo fills it.
void Show(Image& image, const Sprite& picture) {
    // A sprite without a name counts as a photo. If the image is 100 wide, a photo gets scale 1
    // and radius 24, a named sprite scale 0.78 and radius 0.
    const bool isPhoto = picture.Name().empty();
    image.sprite = picture;
    image.Owner().SetLocalScale(isPhoto ? 1 : 0.78f);
    image.radius = isPhoto ? image.GetRect().Width() * 0.24f : 0;
}

// Entries are shifted by one: id -1 reads entry 0 and id 3 reads entry 4. An id without an entry
// gives an empty name and falls back to entry 0.
Sprite BuiltIn(int avatarId) {
    const std::string name = ItemConfig::GetRewardAvatarSprite(avatarId + 1);
    return Sprite::Get(name.empty() ? ItemConfig::GetRewardAvatarSprite(0) : name);
}

}  // namespace

void AvatarUI::ShowPicture(Image& image, int code, int avatarId, const std::string& avatarUrl) {
    AvatarPictures::Cancel(image);  // one that is still on its way would come over this one
    if (avatarId != kPictureFromAddress || avatarUrl.empty()) return Show(image, BuiltIn(avatarId));
    Show(image, BuiltIn(kPictureFromAddress));
    AvatarPictures::Load(image, code, avatarUrl, [&image](const Sprite& picture) { Show(image, picture); });
}

void AvatarUI::Init(int code, int avatarId, const std::string& avatarUrl, int frame, std::int64_t frameExpiration) {
    // Must come before ShowAvatar, which builds its key from code_.
    code_ = code;
    ShowAvatar(avatarId, avatarUrl);
    currentFrame_ = frame;
    if (frameUi) frameUi->SetFrameImage(frame, code, frameExpiration);
}

void AvatarUI::ShowLocalPlayer() {
    DataManager& player = DataManager::Instance();
    const UserData& user = player.User();
    Init(user.code, user.avatar_id, user.avatar_url, player.FrameUsingIndex(), player.FrameUsingExpiration());
}

// A row of a list shows one player after another, all of them perhaps with pictures of their own.
void AvatarUI::ShowAvatar(int avatarId, const std::string& avatarUrl) {
    // Players with id -1 are told apart by this key: code 12 with address "a" gives "12 a". For
    // other ids it stays empty, since the id alone decides the picture.
    std::string shown = avatarId == kPictureFromAddress ? std::to_string(code_) + ' ' + avatarUrl : "";
    if (avatarId == currentAvatar_ && shown == shown_) return;
    currentAvatar_ = avatarId;
    shown_ = std::move(shown);
    ShowPicture(*avatarIcon, code_, avatarId, avatarUrl);
}

bool AvatarUI::ChangeAvatar(int avatarId) {
    // The refusal comes before anything is drawn or remembered, so the old picture stays and the
    // caller can go back to its old choice.
    if (avatarId == kPictureFromAddress && !AvatarConnectFacebook::HasPicture()) {
        Popups::Get<FbSignOut>().OnShow();
        return false;
    }
    ShowAvatar(avatarId, DataManager::Instance().User().avatar_url);
    return true;
}

void AvatarUI::ChangeFrame(int frame, std::int64_t frameExpiration) {
    if (frame == currentFrame_) return;
    currentFrame_ = frame;
    if (frameUi) frameUi->SetFrameImage(frame, code_, frameExpiration);
}

void AvatarUI::ShowInfoPopup() { Popups::Get<ProfilePopup>().ShowPlayerProfile(code_, true, nullptr); }

void AvatarUI::OnStart() {
    EventManager::Instance().ChangeAvatarAndFrame.Add(this, &AvatarUI::ChangeAvatarAndFrame);
    if (btnShowInfo) btnShowInfo->onClick.Add([this] { ShowInfoPopup(); });
}
void AvatarUI::OnDestroy() {
    if (!EventManager::IsNull()) EventManager::Instance().ChangeAvatarAndFrame.Remove(this, &AvatarUI::ChangeAvatarAndFrame);
}

void AvatarUI::ChangeAvatarAndFrame(int code, int avatarId, const std::string& avatarUrl, int frame, std::int64_t frameExpiration) {
    // Compares the player shown here, not the one in the event, so a rival's picture stays
    // untouched.
    if (code_ == DataManager::Instance().User().code) Init(code, avatarId, avatarUrl, frame, frameExpiration);
}

// --------------------------------------------------------------------------------------------------

bool AvatarConnectFacebook::HasPicture() {
    const UserData& user = DataManager::Instance().User();
    return !user.fb_id.empty() && !user.avatar_url.empty();
}

void AvatarConnectFacebook::Init() {
    const UserData& user = DataManager::Instance().User();
    if (HasPicture()) AvatarUI::ShowPicture(*avatarIcon, user.code, AvatarUI::kPictureFromAddress, user.avatar_url);
    else Show(*avatarIcon, connectAvatar);
}

void FrameRewardUI::Init(int frame) {
    // As long as 0 isn't the local player's code, FrameUI keeps the given frame instead of
    // switching to the one in use.
    frameUI->SetFrameImage(frame, 0, -1);
    const UserData& user = DataManager::Instance().User();
    if (avatarIcon) AvatarUI::ShowPicture(*avatarIcon, user.code, user.avatar_id, user.avatar_url);
}

}  // namespace talmo
