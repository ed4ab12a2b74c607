/*
 * Fills the rows of a team's chat from message records and runs their buttons. A view can be
 * handed one message after another, so each Init has to reset what the previous one left: texts,
 * button states, fades. Init stores the record in data first, and the other methods read it from
 * there. The buttons check the session, lock themselves and send a request; the answer comes
 * later, so its handler asks StillShown before it touches the view.
 */
#include "social/chat/message_views.h"

#include "app/buttons/button_ui_base.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/rewards/reward_ui.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/ui/group.h"
#include "engine/ui/rich_text.h"
#include "foundation/text/characters.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/teams/team_event_manager.h"
#include "social/chat/team_favours.h"
#include "social/translation/translators.h"

namespace talmo {

DESCRIBE(TeamMessageUIBase)
DESCRIBE(TeamMessageChatUI)
DESCRIBE(TeamMessageHelpUI)
DESCRIBE(TeamMessageJoinUI)
DESCRIBE(TeamMessageGiftUI)
namespace {

constexpr std::size_t kLongestName = 11;

// Counts letters, not bytes, so a name in any script is cut between letters. A name of 11 letters
// stays whole; one of 12 becomes its first 11 and "..", which is longer than the limit by the two
// dots.
std::string Shortened(const std::string& name) {
    const std::u32string letters = Utf8ToLetters(name);
    return letters.size() <= kLongestName ? name : LettersToUtf8(std::u32string_view(letters).substr(0, kLongestName)) + "..";
}

// The product is compared with the gift_pack of a message, name and english go into the line about
// the purchase, and container is a style for the box.
struct Pack {
    std::string_view product, name, english, container;
};
// The order matters: a pack's index here is also the index of its pouch in
// TeamMessageGiftUI::pouches.
constexpr Pack kPacks[] = {
    {"team_collection_offer_9_99", "Team Pro Offer", "Purchased a Team Pro Offer!", "gift_pink"},
    {"team_collection_offer_19_99", "Team Senior Offer", "Purchased a Team Senior Offer!", "gift_purple"},
    {"team_collection_offer_39_99", "Team Junior Offer", "Purchased a Team Junior Offer!", "gift_gold"},
};

// The server tells in English what a player did, with his name before it.
Words News(const std::string& told) {
    // "Ann joined the team" has 19 characters and the ending 15, so 19 - 15 - 1 leaves "Ann" for
    // {NAME}. The space in the comparison keeps a longer word from matching by its tail.
    for (const std::string what : {"founded the team", "joined the team", "left the team", "was removed from the team", "leads the team now"})
        if (told.ends_with(' ' + what))
            return Words::Of("4_Team/" + UpperCase(what), "{NAME} " + what).With("{NAME}", told.substr(0, told.size() - what.size() - 1));
    // News of another kind is shown just as the server told it.
    return told;
}

}  // namespace

bool TeamMessageUIBase::IsOwn() const { return data.sender_code == DataManager::Instance().User().code; }

// Handlers of late answers hold a plain pointer to the view, so they must call this before they
// use a member. The Ref tells whether the view still exists, the uuid whether it still has the
// same message. An update of that message keeps the uuid and so still counts as shown.
std::function<bool()> TeamMessageUIBase::StillShown() {
    return [self = Ref(this), uuid = data.room_message_uuid] { return self && self->data.room_message_uuid == uuid; };
}

void TeamMessageUIBase::Init(const RoomMessageInfo& message) {
    // Must come first, since IsOwn compares the sender in data with the player.
    data = message;
    if (avatar)
        avatar->Init(data.sender_code, data.sender_avatar_id, data.sender_avatar_url, data.sender_frame_id, data.sender_frame_expiration);
    if (txtName) txtName->text = Shortened(data.sender_name);
    if (nameController) nameController->SetNameStyle(IsOwn(), data.nameStyleData);
}

float TeamMessageUIBase::Height(const RoomMessageInfo&) const { return Rect::Of(Owner())->size.y; }

// --- Words

float TeamMessageChatUI::HeightOf(std::string_view words) const {
    // With margins of 10 and 14 and words 60 high the row needs 84, or lowest if that is more.
    // Height uses this for the message as sent, ExtraHeight for what shows now.
    return std::max(lowest, around.top + around.bottom + txtMessage->PreferredHeight(widest, words));
}

// What shows may change: into a translation, or with the game's language.
float TeamMessageChatUI::ExtraHeight() {
    // A view without a translator shows the text of txtMessage itself.
    const auto* translator = txtMessage->GetComponent<GoogleClientTranslateSingle>();
    const std::string& shown = translator ? translator->Shown() : txtMessage->text;
    if (measured_ != shown) {
        measured_ = shown;
        // Height(data) is already counted in the row, so this is just the surplus: 130 for a
        // translation against 84 for the original gives 46. A shorter translation gives 0 and the
        // row doesn't shrink.
        extraHeight_ = std::max(0.f, HeightOf(measured_) - Height(data));
        FitBubble();
    }
    return extraHeight_;
}

void TeamMessageChatUI::FitBubble() {
    if (!bubble) return;
    const float width = txtMessage->PreferredSize(widest).x;
    // With widest 400 and side margins of 20, words 150 wide give a bubble of 191, and words 500
    // wide one of 441. The height is left alone.
    bubble->SetSize({std::min(widest, width) + around.left + around.right + 1, bubble->Height()});
}

void TeamMessageChatUI::Init(const RoomMessageInfo& message) {
    TeamMessageUIBase::Init(message);
    // Sender 0 is the game itself, whose English news is put into the player's language; what
    // players write is taken as it is.
    txtMessage->text = data.sender_code == 0 ? News(data.room_message_content) : Words(data.room_message_content);
    // ExtraHeight measures when the shown words differ from these, so emptying them makes the next
    // words be measured against the new data.
    measured_.clear();
    FitBubble();
}

// --- Help

void TeamMessageHelpUI::Init(const RoomMessageInfo& message) {
    TeamMessageUIBase::Init(message);
    const auto help = data.Content<TeamHelpData>();
    txthelp->text = std::to_string(help.num_helps) + '/' + std::to_string(help.max_helps);
    // The test keeps a request with max_helps 0 from dividing by zero; 3 of 5 helps fill 0.6.
    imgFill->SetSilently(help.max_helps > 0 ? float(help.num_helps) / float(help.max_helps) : 0);
    if (!btnHelp) return;
    const bool isDone = help.HasHelped(DataManager::Instance().User().code);
    // Also covers a help that was sent but not answered, as when the player scrolls away and back
    // meanwhile.
    btnHelp->interactable = !isDone && !TeamFavours::IsUnderWay(data);
}

void TeamMessageHelpUI::BtnHelp() {
    if (!NetMonobehavior::sessionActive) return Notify::Instance().UnConnectToServer();
    // Locked before the request goes out, so a second tap can't send another. A refusal unlocks it
    // again, if the view still shows this request.
    btnHelp->interactable = false;
    TeamFavours::Help(data, [this, isShown = StillShown()](const Claims::Ending& ending) {
        if (!ending.isGranted) Notify::ShowRefusal(ending.refusal);
        if (!isShown()) return false;
        btnHelp->interactable = !ending.isGranted;
        return ending.isGranted;
    });
}

// --- A request to join

void TeamMessageJoinUI::Init(const RoomMessageInfo& message) {
    TeamMessageUIBase::Init(message);
    // The previous message in this view may have left them locked by Answer.
    if (buttons) buttons->interactable = true;
}

void TeamMessageJoinUI::Answer(std::string_view answer) {
    constexpr int kPatience = 2;
    if (!NetMonobehavior::sessionActive) return Notify::Instance().UnConnectToServer();
    buttons->interactable = false;
    CSRoomMessageInteract request(data, std::string(answer));
    // Runs after a reply, whether it succeeded or not, and is also handed over as a handler of its
    // own below.
    const auto free = [this, isShown = StillShown()] {
        if (isShown()) buttons->interactable = true;
    };
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kPatience, [free](const CSSCResponse& reply) {
        if (!reply.success) Notify::ShowRefusal(reply.message);
        free();
    }, free);
    Teams::AskForOwn();
}

// --- A gift

void TeamMessageGiftUI::Init(const RoomMessageInfo& message) {
    TeamMessageUIBase::Init(message);
    // Base Init has put in the shortened name; a gift shows the full one.
    txtName->text = data.sender_name;
    // A fade begun for the previous gift would otherwise go on and hide this one.
    fading_.Kill();
    fade->alpha = 1;
    const auto gift = data.Content<TeamGiftData>();
    const auto show = [&](RewardUI& view, std::size_t index) {
        // Two rewards at most are shown. With a single one, reward2 and the plus are hidden.
        view.Owner().SetActive(index < gift.rewards.size());
        if (index < gift.rewards.size()) view.Init(gift.rewards[index], "x");
    };
    show(*reward1, 0);
    show(*reward2, 1);
    plus->SetActive(gift.rewards.size() > 1);
    btnClaim->Owner().SetActive(!IsOwn());
    btnClaim->interactable = !TeamFavours::IsUnderWay(data);
    for (std::size_t i = 0; i < std::size(kPacks); ++i) {
        if (gift.gift_pack != kPacks[i].product) continue;
        container->style = kPacks[i].container;
        for (std::size_t k = 0; k < pouches.size(); ++k) pouches[k]->SetActive(k == i);
        txtPouch->text = Words::Of("4_Team/PURCHASED", std::string(kPacks[i].english))
                            .With("{VALUE}", ZeroZuzirizo_Shared::UpString(std::string(kPacks[i].name)));
    }
}

void TeamMessageGiftUI::Claim() {
    if (!NetMonobehavior::sessionActive) return Notify::Instance().ShowText("No internet connection");
    btnClaim->interactable = false;
    // The fade starts before the answer is known, and a refusal undoes it. TeamChat waits just as
    // long, kFade, before it takes the claimed gift out of its log.
    fading_ = Tween::Fade(fade, 0, kFade).SetEase(Ease::Linear);
    TeamFavours::ClaimGift(data, [this, isShown = StillShown()](const Claims::Ending& ending) {
        if (!ending.isGranted) Notify::ShowRefusal(ending.refusal);
        if (!isShown()) return false;
        if (ending.isGranted) return true;
        fading_.Kill();
        fade->alpha = 1;
        btnClaim->interactable = true;
        return false;
    });
}

}  // namespace talmo
