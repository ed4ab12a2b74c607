/*
 * Runs the team's chat screen: joins the room, loads its history page by page, sends the player's
 * texts and his requests for help. Enabling it starts a chain: the listeners are set, the team is
 * asked for, its answer joins the room, and page 0 fills the log. The log passes its changes to
 * the list, which shows them. Apart from the screen, two lasting listeners work out from the room
 * when the player last asked for help, and that time drives the help button.
 */
#include "social/chat/team_chat.h"

#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/core/time.h"
#include "foundation/text/characters.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/wish.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"
#include "social/chat/message_list.h"
#include "social/chat/message_views.h"

namespace talmo {

DESCRIBE(TeamChat)
namespace {

// Both in seconds. The patience applies to a page that was asked for and to a text that was sent.
constexpr double kBetweenTexts = 1.5, kPatience = 5;
constexpr float kLoadAhead = 400;  // older messages come before the player reaches the last one
constexpr float kAboveField = 26;

TeamEventManager& Hub() { return TeamEventManager::Instance(); }
int HoursBetweenRequests() { return GameConfig::Now().TIME_REQUEST_HELP; }

// --- The player's own request for help. When the last one was made follows from the room itself.

void NoteRequest(const RoomMessageInfo& message) {
    DataManager& player = DataManager::Instance();
    if (!message.Is(RoomMessageType::HELP) || message.sender_code != player.User().code) return;
    // The request's age by SystemRealTime is set off from UtcNow, the clock that
    // HoursToNextRequest reads. One created 90000 ms ago gives UtcNow minus 90 seconds.
    const DateTime made = DateTime::UtcNow().AddSeconds(double(message.created_date - SystemRealTime::EpochMilliseconds()) / 1000);
    const auto known = DateTimeExtension::ReadMoment(player.Game().lastTimeRequestHelp);
    // The same request is met again with every page that holds it, and its moment comes out
    // slightly different. With 12:00:00 known, 12:00:40 and anything older are ignored, which
    // spares a save; 12:01:00 counts as a new request.
    if (known && made < known->AddMinutes(1)) return;
    player.Game().lastTimeRequestHelp = DateTimeExtension::WriteMoment(made);
    player.SaveData_Server();
}

// These belong to no TeamChat, so a request is noted while the chat is closed as well.
const SignalToken told[] = {
    Hub().TeamMessage.Add(&NoteRequest),
    Hub().OnGetRoomMessages.Add([](const RoomMessagesData& page) { std::ranges::for_each(page.messages, &NoteRequest); }),
};

// No reply is needed to see that the request was made: NoteRequest moves the time when the message
// or a page with it arrives, and the hours rise above zero. The query fetches page 0, the newest,
// to bring that about.
Wish asking{{.isGranted = [] { return TeamChat::HoursToNextRequest() > 0; },
             .ask = [] {
                 auto request = std::make_shared<CSGetRoomMessagesCompress>();
                 request->SetRoom(RoomType::TEAM);
                 request->force_get = true;
                 return request;
             }}};

}  // namespace

// Zero or less means that the player may ask, and -1 also stands for never having asked. With 4
// hours between requests, 1.5 hours gone leave 2.5; a clock set back by 10 hours would give 14 but
// is held to 4.
double TeamChat::HoursToNextRequest() {
    const auto last = DateTimeExtension::ReadMoment(DataManager::Instance().Game().lastTimeRequestHelp);
    if (!last) return -1;
    // A clock that was set back doesn't make anybody wait longer.
    return std::min(HoursBetweenRequests() - (DateTime::UtcNow() - *last).TotalHours(), double(HoursBetweenRequests()));
}

void TeamChat::OnCreate() {
    log_ = ChatLog([this](const ChatLog::Change& change) { list->Take(change); });
    input->onSubmit.Add([this](const std::string&) { OnSendChat(); });
    input->onChange.Add([this](const std::string&) {  // a long text takes its room from the messages
        Rect& room = *Rect::Of(list->Owner());
        // The list's lower edge follows the field: at a height of 100 it lies at 126.
        room.SetOffsets({room.OffsetMin().x, Rect::Of(input->Owner())->Height() + kAboveField}, room.OffsetMax());
    });
}

void TeamChat::OnEnable() {
    ListenWhileEnabled(Hub().GetTeamInfo, this, &TeamChat::OnTeamData);
    ListenWhileEnabled(Hub().OnGetRoomMessages, this, &TeamChat::OnGetRoomMessages);
    ListenWhileEnabled(Hub().TeamMessage, this, &TeamChat::OnTeamMessage);
    // No page yet, so OnGetRoomMessages takes page 0 as the next one.
    currentPage_ = -1;
    totalPages_ = 0;
    isInRoom_ = isLoading_ = false;
    log_.Clear();
    list->Show(log_);
    firstLoading->SetActive(true);
    olderLoading->SetActive(false);
    ShowHelpButton();
    // Comes after the listeners, since the answer has to reach OnTeamData, which joins the room.
    Teams::AskForOwn();
}

void TeamChat::OnDisable() {
    // Without a join there is nothing to leave.
    if (!isInRoom_ || !NetMonobehavior::sessionActive) return;
    CSRoomLeave request;
    request.SetRoom(RoomType::TEAM);
    request.Send();
}

void TeamChat::OnTeamData(const SCTeamInfoCompress& reply) {
    // Team data can arrive again while the chat is open, for instance after a join request was
    // answered; the room is joined once per opening.
    if (!reply.my_team || isInRoom_) return;
    isInRoom_ = true;
    CSRoomJoin request;
    request.SetRoom(RoomType::TEAM);
    request.Send();
    AskForPage(0);
}

// --- What others write

void TeamChat::AskForPage(int page) {
    isLoading_ = true;
    // OnUpdate counts the patience from here.
    askedAt_ = Time::UnscaledNow();
    olderLoading->SetActive(page > 0);
    CSGetRoomMessagesCompress request;
    request.SetRoom(RoomType::TEAM);
    request.page = page;
    request.force_get = page == 0;
    request.Send();
}

void TeamChat::OnGetRoomMessages(const RoomMessagesData& page) {
    // Pages are taken strictly in order: after page 2 just page 3 counts. This drops a second
    // answer to a page asked for twice, and the page 0 that a help request fetches, which would
    // otherwise be added to the log as older messages.
    if (page.page != currentPage_ + 1) return;
    isLoading_ = false;
    firstLoading->SetActive(false);
    olderLoading->SetActive(false);
    currentPage_ = page.page;
    totalPages_ = page.total_pages;
    log_.AddOlder(page.messages);
    // Older pages leave the player where he is reading.
    if (currentPage_ == 0) list->ShowEnd(true);
}

void TeamChat::OnUpdate() {
    // An answer that got lost is asked for again.
    const bool isWaiting = isLoading_ && Time::UnscaledNow() < askedAt_ + kPatience;
    // With 3 pages in total the last is number 2, and 2 < 2 ends the loading. Before the first
    // page the total is unknown, so -1 is let through.
    if (isInRoom_ && !isWaiting && (currentPage_ < 0 || currentPage_ < totalPages_ - 1) && list->RoomAbove() < kLoadAhead)
        AskForPage(currentPage_ + 1);
}

void TeamChat::OnTeamMessage(const RoomMessageInfo& message) {
    if (currentPage_ < 0) return;  // its page brings it
    // A gift that the log already has comes again when it is claimed. It stays for the length of
    // the fade, while other messages are taken at once.
    const bool isClaimed = message.Is(RoomMessageType::GIFT) && log_.Has(message.room_message_uuid);
    if (isClaimed) StartTask(RemoveClaimed(message));
    else log_.Take(message);
    // Equal ids mark a message just written: 70 with update 70 brings the player to the end, 70
    // with update 75 is a later change and doesn't.
    if (message.sender_code == DataManager::Instance().User().code && message.room_message_id == message.room_message_update_id)
        list->ShowEnd(false);
}

// It fades first.
Task TeamChat::RemoveClaimed(RoomMessageInfo gift) {
    // The gift is a copy, because the caller's reference may be gone by the end of this wait.
    co_await RealSeconds(TeamMessageGiftUI::kFade);
    log_.Take(gift);
}

// --- What the player writes

void TeamChat::OnSendChat() {
    // Trimming is just for the test; the text is sent with its spaces.
    if (Trim(input->text).empty()) return;
    if (Time::UnscaledNow() < wroteAt_ + kBetweenTexts) return Notify::Instance().WaitAMomentShowToast();
    if (!NetMonobehavior::sessionActive)
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork());
    CSRoomMessageCreate request;
    request.SetRoom(RoomType::TEAM);
    request.room_message_type = NameOf(RoomMessageType::TEXT);
    request.room_message_content = input->text;
    // Set after the checks, so a refused attempt doesn't lengthen the wait.
    wroteAt_ = Time::UnscaledNow();
    input->SetText("");
    // What didn't arrive stands in the field again.
    const std::int64_t newest = log_.Messages().empty() ? -1 : log_.Messages().front().room_message_id;
    // Runs when the text was refused or no answer came. It needs a Ref, as the chat may be gone by
    // then, and it doesn't overwrite what the player has typed since.
    const auto giveBack = [self = Ref(this), text = request.room_message_content, newest] {
        if (!self || !self->input->text.empty()) return;
        const bool isHere = std::ranges::any_of(self->log_.Messages(), [&](const RoomMessageInfo& one) {
            return one.room_message_id > newest && one.room_message_content == text;
        });
        // The text may have reached the room though its answer got lost. A message with the same
        // words and an id above newest shows that; the same words written earlier have a lower id
        // and don't count.
        if (!isHere) self->input->SetText(text);
    };
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, int(kPatience), [giveBack](const CSSCResponse& reply) {
        if (reply.success) return;
        if (!reply.message.empty()) Notify::Instance().ShowText(reply.message);
        giveBack();
    }, giveBack);
}

void TeamChat::ShowHelpButton() {
    const double hours = HoursToNextRequest();
    const bool canAsk = hours <= 0;
    btnRequestHelp->SetIsGrey(!canAsk || asking.IsUnderWay());  // a tap tells why
    helpLabel->SetActive(canAsk);
    helpTime->Owner().SetActive(!canAsk);
    // 1.5 hours become 5400 seconds. At the end this method runs again and shows the label instead
    // of the time.
    if (!canAsk) helpTime->StartCountDown(std::int64_t(hours * 3600), [this] { ShowHelpButton(); });
}

void TeamChat::BtnRequestHelp() {
    // A grey button still takes taps, so the conditions are tested here again.
    if (HoursToNextRequest() > 0 || asking.IsUnderWay()) return Notify::Instance().ShowText("Please wait!");
    if (!NetMonobehavior::sessionActive) return Notify::Instance().ShowText("No internet connection");
    CSRoomMessageCreate request;
    request.SetRoom(RoomType::TEAM);
    request.room_message_type = NameOf(RoomMessageType::HELP);
    request.room_message_content = Json::Write(TeamHelpData(CurrencyHelpType::golden_quorell));
    // The outcome itself is ignored: ShowHelpButton reads the state afresh. A refusal is told even
    // when the chat is gone.
    asking.Send(request, [self = Ref(this)](bool, const std::string& refusal) {
        Notify::ShowRefusal(refusal);
        if (self) self->ShowHelpButton();
    });
    // Turns the button grey at once, while the request is under way.
    ShowHelpButton();
}

}  // namespace talmo
