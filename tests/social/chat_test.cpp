// A team's chat: which messages show, where they stay, and that favours are paid once.
#include <gmock/gmock.h>

#include "../data/player_fixture.h"
#include "../net/notebook.h"
#include "data/config/game_config.h"
#include "engine/core/templates.h"
#include "engine/ui/scroll_view.h"
#include "net/claims/claims.h"
#include "social/chat/message_list.h"
#include "social/chat/message_views.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"
#include "social/chat/team_chat.h"
#include "social/chat/team_favours.h"
#include "social/translation/translate_messages.h"
#include "social/translation/translators.h"

namespace talmo {
namespace {

// One number serves as id, update id, uuid and, unless given, as content, so the tests can name a
// message by it.
RoomMessageInfo Message(int id, RoomMessageType type = RoomMessageType::TEXT, std::string content = "", int sender = 7) {
    RoomMessageInfo message;
    message.room_message_id = message.room_message_update_id = id;
    message.room_message_uuid = std::to_string(id);
    message.room_message_type = NameOf(type);
    message.room_message_content = content.empty() ? std::to_string(id) : content;
    message.sender_code = sender;
    message.room_type = "TEAM";
    return message;
}
// Five helps are the most a request takes, so Help(id, 5) is one that has got them all.
RoomMessageInfo Help(int id, int helps, int sender = 7) {
    return Message(id, RoomMessageType::HELP, R"({"num_helps": )" + std::to_string(helps) + R"(, "max_helps": 5})", sender);
}
// The same message with a newer update id, which is how the log tells a change from a repetition.
RoomMessageInfo Changed(RoomMessageInfo message, int update) {
    message.room_message_update_id = update;
    return message;
}

class ChatTest : public PlayerTest {
protected:
    // Uuids in the order of the log, the newest first, with a space after each, the last one
    // included.
    std::string Shown() const {
        std::string all;
        for (const RoomMessageInfo& message : log_.Messages()) all += message.room_message_uuid + ' ';
        return all;
    }
    ChatLog log_;
};

TEST_F(ChatTest, PagesThatSlipBringNothingTwice) {
    log_.AddOlder({Message(20), Message(19), Message(18)});
    log_.Take(Message(21));
    log_.Take(Message(22));
    // Two messages came in since the first page, so the server's next page has slipped by two and
    // repeats 19 and 18. Only 17 is new, hence the count of 1.
    EXPECT_EQ(log_.AddOlder({Message(19), Message(18), Message(17)}), 1u);
    log_.Take(Message(22));
    EXPECT_EQ(Shown(), "22 21 20 19 18 17 ");
}

TEST_F(ChatTest, TheNewestRequestForHelpStays) {
    // 20 and 18 are both from player 7, so the older one goes. 17 is from player 8 and has 5 of 5
    // helps.
    log_.AddOlder({Help(20, 1), Message(19), Help(18, 2), Help(17, 5, 8)});
    EXPECT_EQ(Shown(), "20 19 ") << "one a player, and none that has got all its help";
    log_.Take(Help(21, 0));
    EXPECT_EQ(Shown(), "21 19 ");
    // Request 21 now has all its help and goes. The ones it replaced don't come back.
    log_.Take(Changed(Help(21, 5), 22));
    EXPECT_EQ(Shown(), "19 ");
}

TEST_F(ChatTest, AnsweredMessagesGoAndOldOnesWaitForTheirPage) {
    RoomMessageInfo gift = Message(19, RoomMessageType::GIFT, "{}");
    gift.expired_date = SystemRealTime::EpochMilliseconds() + 60'000;
    RoomMessageInfo late = Message(18, RoomMessageType::GIFT, "{}");
    late.expired_date = SystemRealTime::EpochMilliseconds() - 1;
    // The gift has a minute left and shows, the late one ran out a millisecond ago. The message of
    // type REWARDS doesn't show either.
    log_.AddOlder({Message(20, RoomMessageType::JOIN_REQUEST), gift, late, Message(17, RoomMessageType::REWARDS)});
    EXPECT_EQ(Shown(), "20 19 ");
    log_.Take(Message(20, RoomMessageType::JOIN_REQUEST));
    EXPECT_EQ(Shown(), "20 19 ") << "the same once more is no news";
    log_.Take(Changed(Message(20, RoomMessageType::JOIN_REQUEST), 21));
    log_.Take(Changed(gift, 22));
    // Message 5 is older than the page that was loaded. Its change must not put it on top: it
    // would show up with its own page.
    log_.Take(Changed(Message(5, RoomMessageType::JOIN_REQUEST), 23));
    EXPECT_EQ(Shown(), "");
}

// --- What the player reads stays where it is

class ListTest : public ChatTest {
protected:
    ListTest() {
        Player();
        GameObject* screen = Templates::Create("base/screen");
        list_ = Templates::Create<MessageList>("social/chat/room", screen);
        // The list must exist before this log, whose changes go straight to it, and the log must
        // be in place before the page is added, or the list would hear nothing of it.
        log_ = ChatLog([this](const ChatLog::Change& change) { list_->Take(change); });
        list_->Show(log_);
        std::vector<RoomMessageInfo> page;
        for (int i = 1000; i > 900; --i) page.push_back(Message(i));
        log_.AddOlder(page);
        list_->ShowEnd(true);
        Run(1);
    }
    TeamMessageUIBase* ViewOf(int id) const {
        // List and log share their indexes, so the place in the log finds the view. The message
        // has to be in the log.
        const auto found = std::ranges::find(log_.Messages(), id, &RoomMessageInfo::room_message_id);
        return list_->ViewOf(std::size_t(found - log_.Messages().begin()));
    }
    float Place(int id) const {
        TeamMessageUIBase* view = ViewOf(id);
        // A message without a view gets a place far below any real one, which the test can tell
        // from a position on the screen.
        return view ? Rect::Of(view->Owner())->AreaIn(list_->scroll->Viewport()).y : -1e6f;
    }
    MessageList* list_ = nullptr;
};

TEST_F(ListTest, WhoReadsFurtherUpIsNotMovedAndWhoIsAtTheEndStaysThere) {
    // The place of the newest message at the end of the list. The next one to arrive has to take
    // exactly this place.
    const float end = Place(1000);
    log_.Take(Message(1001));
    Run(1);
    EXPECT_NEAR(Place(1001), end, 1);

    list_->scroll->MoveUnseen({0, -3000});
    Run(1);
    const int read = 983;
    const float place = Place(read);
    ASSERT_GT(place, -1e5f) << "out of sight";
    const TeamMessageUIBase* view = ViewOf(read);
    log_.Take(Message(1002));
    // A single short frame, so that a rebuilt view would be noticed at once: the pointer must be
    // the same as before.
    FrameLoop::Run(0.02);
    EXPECT_EQ(ViewOf(read), view) << "nothing is built anew";
    // Changes on both sides of the reader: below, one request replaces another and message 1000
    // goes; above, an older page is added. None of it may move message 983 by more than one unit.
    log_.Take(Help(1003, 0));
    log_.Take(Help(1004, 0));
    log_.Remove("1000");
    log_.AddOlder({Message(900), Message(899)});
    Run(1);
    EXPECT_NEAR(Place(read), place, 1);
}

TEST_F(ListTest, EveryMessageFitsIntoItsBubble) {
    std::string words;
    // Word lengths run 1, 6, 2, 7, 3 and so on up to 9, so lines break at uneven places. The text
    // ends with the first word that brings it to 480 characters or more.
    for (int i = 0; words.size() < 480; ++i) words += std::string(std::size_t(i * 5 % 9 + 1), char('a' + i % 26)) + ' ';
    // Sender 0, another player and the player's own code, as the bubble may differ between them.
    for (int sender : {0, 7, Player().User().code}) {
        const int id = 2000 + sender;
        log_.Take(Message(id, RoomMessageType::TEXT, words, sender));
        list_->ShowEnd(true);
        Run(1);
        Text& label = *static_cast<TeamMessageChatUI*>(ViewOf(id))->txtMessage;
        EXPECT_LE(label.Layout().size.y, label.GetRect().Height() + 1) << sender;
    }
}

TEST_F(ListTest, ALongTranslationGetsRoomAndGivesItBack) {
    WrittenLink link;
    auto& view = *static_cast<TeamMessageChatUI*>(ViewOf(1000));
    auto& translator = *view.txtMessage->GetComponent<GoogleClientTranslateSingle>();
    const auto height = [&] { return Rect::Of(view.Owner())->Height(); };
    const float before = height(), above = Place(999);
    translator.OnTranslateButtonClick();
    SCTranslateRsp answer;
    // The answer has to carry the uuid of the request just sent, so that it finds its way to this
    // message.
    answer.request_uuid = link.Sent("cs_translate_req").back()["request_uuid"].Text();
    for (int i = 0; i < 40; ++i) answer.text_translated += "many words ";
    answer.OnData();
    Run(1);
    EXPECT_GT(height(), before + 300);
    // Message 1000 is the last one. As it grows while the end stays in place, 999 moves up by just
    // the height gained.
    EXPECT_NEAR(Place(999) - above, height() - before, 1) << "the end stays in sight";
    translator.OnTranslateButtonClick();
    Run(1);
    EXPECT_NEAR(height(), before, 0.1);
    EXPECT_NEAR(Place(999), above, 1);
}

// --- Older pages come as one scrolls up

TEST_F(ChatTest, FiveOlderPagesWhileOthersWrite) {
    constexpr int kPage = 20;
    WrittenLink link;
    Player().User().team_code = 3;
    auto* chat = Templates::Create<TeamChat>("social/chat/chat", Templates::Create("base/screen"));
    std::vector<RoomMessageInfo> room;  // the oldest first, as the server keeps it
    for (int id = 1; id <= 100; ++id) room.push_back(Message(id));
    SCTeamInfoCompress own;
    own.my_team = true;
    own.team_info.code = 3;
    TeamEventManager::Instance().GetTeamInfo(own);
    std::size_t answered = 0;
    for (int i = 0; i < 200; ++i) {
        Run(0.1);
        // Back to the top after every tenth of a second, so the chat keeps having a reason to ask
        // for the next page. The 200 rounds make 20 seconds, enough to ask again for what got
        // lost.
        chat->list->scroll->SetVerticalPosition(1);
        const auto asked = link.Sent("cs_get_room_messages_compress");
        if (asked.size() == answered) continue;
        // The third request, the sixth and so on get no answer, and the chat has to ask again by
        // itself.
        if (answered % 3 == 2) ++answered;  // an answer gets lost
        else {
            ++answered;
            RoomMessagesData page;
            page.room_type = "TEAM";
            page.page = int(asked.back()["page"].AsInt());
            // Rounded up: 100 messages make 5 pages, 107 make 6.
            page.total_pages = int(room.size() + kPage - 1) / kPage;
            // Pages count from the newest message. Page 0 of 100 holds 100 to 81; after seven more
            // messages page 1 holds 87 to 68, so 87 to 81 come a second time.
            const int end = int(room.size()) - page.page * kPage;
            for (int at = end - 1; at >= std::max(0, end - kPage); --at) page.messages.push_back(room[std::size_t(at)]);
            TeamEventManager::Instance().OnGetRoomMessages(page);
            for (int k = 0; k < 7; ++k) {
                room.push_back(Message(int(room.size()) + 1));
                TeamEventManager::Instance().TeamMessage(room.back());
            }
        }
    }
    // Equal sizes show that nothing is missing or doubled. The ids then have to fall from the
    // newest to 1 without a gap.
    ASSERT_EQ(chat->Log().Messages().size(), room.size());
    for (std::size_t i = 0; i < room.size(); ++i)
        ASSERT_EQ(chat->Log().Messages()[i].room_message_id, int(room.size() - i)) << "each once, in their order";
}

TEST_F(ChatTest, WordsThatDidNotArriveStandInTheFieldAgain) {
    WrittenLink link;
    auto* chat = Templates::Create<TeamChat>("social/chat/chat", Templates::Create("base/screen"));
    // The field is emptied as soon as the words are sent, before any answer. What follows decides
    // whether they return.
    const auto send = [&](const char* words) {
        Run(2);
        chat->input->SetText(words);
        chat->OnSendChat();
        EXPECT_EQ(chat->input->text, "");
    };
    send("hello");
    link.Answer("cs_room_message_create");
    Run(6);
    EXPECT_EQ(chat->input->text, "");
    send("refused");
    // A refusal brings the words back at once, silence only after some seconds.
    link.Answer("cs_room_message_create", false);
    EXPECT_EQ(chat->input->text, "refused");
    send("unheard");
    Run(6);
    EXPECT_EQ(chat->input->text, "unheard");
    SCTeamInfoCompress own;
    own.my_team = true;
    own.team_info.code = 3;
    TeamEventManager::Instance().GetTeamInfo(own);
    RoomMessagesData page;
    page.room_type = "TEAM";
    page.total_pages = 1;
    TeamEventManager::Instance().OnGetRoomMessages(page);
    send("only the answer got lost");
    // The request itself stays unanswered, but the same words turn up in the room, which proves
    // that they arrived. They must not return to the field, or they would be sent twice.
    TeamEventManager::Instance().TeamMessage(Message(1, RoomMessageType::TEXT, "only the answer got lost", 0));
    Run(6);
    EXPECT_EQ(chat->input->text, "");
}

// --- Favours

class FavoursTest : public PlayerTest {
protected:
    FavoursTest() { link_.emplace(); }
    static constexpr const char* kEvent = "cs_room_message_interact";
    void StartAgain() {
        // The old link goes before the restart and a new one comes after it, so Sent lists just
        // what the restarted game asks for.
        link_.reset();
        Restart();
        link_.emplace();
        Run(1);
    }
    std::optional<WrittenLink> link_;
};

TEST_F(FavoursTest, AHelpIsPaidOnceAlsoWhenItsAnswerGotLost) {
    const int coins = Player().Coin(), reward = GameConfig::Now().COIN_HELP_REWARD;
    TeamFavours::Help(Help(1, 0));
    link_->Answer(kEvent);
    EXPECT_EQ(Player().Coin(), coins + reward);

    TeamFavours::Help(Help(2, 0));
    // Restarted before the answer came: nothing is paid yet, and the open claim has to send its
    // request again by itself.
    StartAgain();
    ASSERT_EQ(link_->Sent(kEvent).size(), 1u) << "asked again";
    EXPECT_EQ(link_->Sent(kEvent)[0]["room_message_uuid"], Value("2"));
    link_->Answer(kEvent);
    EXPECT_EQ(Player().Coin(), coins + 2 * reward);
    // The claim is settled now, so another start neither asks nor pays.
    StartAgain();
    EXPECT_TRUE(link_->Sent(kEvent).empty());
    EXPECT_EQ(Player().Coin(), coins + 2 * reward);
}

TEST_F(FavoursTest, AGiftBringsWhatItHeldAndARefusedOneNothing) {
    const int coins = Player().Coin();
    const RoomMessageInfo gift = Message(1, RoomMessageType::GIFT, R"({"gift_pack": "x", "unlimited_lives": 15,
        "rewards": [{"rewardType": "Coin", "quantity": 100}]})");
    TeamFavours::ClaimGift(gift);
    // What the gift held must outlast the restart, as the answer itself brings no rewards.
    StartAgain();
    link_->Answer(kEvent);
    EXPECT_EQ(Player().Coin(), coins + 100);
    EXPECT_FALSE(Player().Game().livesData.unlimitedLivesEndTime.empty());

    std::vector<bool> granted;
    TeamFavours::ClaimGift(Message(2, RoomMessageType::GIFT, gift.room_message_content), [&](const Claims::Ending& ending) {
        granted.push_back(ending.isGranted);
        return true;
    });
    // The first refusal doesn't end the claim, the second does. The callback hears of it once,
    // with false, and nothing is paid.
    link_->Answer(kEvent, false);
    link_->Answer(kEvent, false);  // it asks once more how things stand
    EXPECT_THAT(granted, testing::ElementsAre(false));
    EXPECT_FALSE(Claims::IsOpen("team_gift"));
    EXPECT_EQ(Player().Coin(), coins + 100);
}

// --- Mail

TEST_F(FavoursTest, MailIsKeptAndMarkedAsNewOnce) {
    const std::string room = Rooms::IdOf(RoomType::MAIL);
    EXPECT_EQ(Mail::GetLastRoomMessageId(room), -1);
    const auto take = [](RoomMessageInfo message) {
        message.room_type = "MAIL";
        SCRoomMessage news;
        news.message = std::make_shared<RoomMessageInfo>(message);
        news.OnData();
    };
    take(Message(3));
    take(Message(4));
    EXPECT_EQ(Preferences::GetInt("NEW_MAIL"), 1);
    // The mark is cleared by hand, as if the mail had been read. A change to message 3, which is
    // known already, must not set it again.
    Preferences::SetInt("NEW_MAIL", 0);
    take(Changed(Message(3, RoomMessageType::TEXT, "changed"), 9));
    EXPECT_EQ(Preferences::GetInt("NEW_MAIL"), 0);
    const AllRoomMessage mail = Mail::LoadAllRoomMessagesData(room);
    ASSERT_EQ(mail.messages.size(), 2u);
    EXPECT_EQ(mail.messages[0].room_message_content, "changed");
    // The last id follows the updates: 9 from the changed message, not 4 from the newest one.
    EXPECT_EQ(Mail::GetLastRoomMessageId(room), 9);
}

}  // namespace
}  // namespace talmo
