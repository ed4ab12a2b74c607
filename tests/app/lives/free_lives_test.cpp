// Lives that teammates offer, over a link whose other end is this test.
#include "../../data/player_fixture.h"

#include "app/lives/free_lives_popup.h"
#include "app/lives/free_lives_row.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "app/toasts/toast_cell.h"
#include "data/lives/lives_manager.h"
#include "engine/core/templates.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"
#include "net/link/net_monobehavior.h"
#include "net/link/session.h"

namespace talmo {
namespace {

// Sends nothing, but keeps the names of all messages and the body and id of the last one, which
// Reply needs.
struct Wire : FChannel {
    void Start() override {}
    void Reconnect() override {}
    void Disconnect() override {}
    void SendMessage(const FMessage& message) override {
        events.emplace_back(message.GetEvent());
        body = message.Body();
        id = message._id;
    }
    bool IsOpen() const override { return true; }

    std::vector<std::string> events;
    std::string body;
    std::optional<std::string> id;
};

struct OfferedLives : PlayerTest {
    // The session must stand before OnShow, because showing the popup already sends the request
    // for the list.
    OfferedLives() {
        wire->SetSession(NetMonobehavior::session = FSession::Create(wire));
        SocketClient::SetActiveSession(NetMonobehavior::session);
        NetMonobehavior::sessionActive = true;
        player.SetLoginSuccess(true);
        GameObject::Create("Clock")->AddComponent<SystemRealTime>();
        Run(0.1);
        player.Game().livesData.livesQuantity = 3;
        popup.OnShow();
        Run(0.5);
    }
    ~OfferedLives() override {
        // The session and both flags are static and would reach the next test. The frame loop is
        // shut down while the session still exists.
        NetMonobehavior::sessionActive = false;
        FrameLoop::Shutdown();
        SocketClient::SetActiveSession(nullptr);
        NetMonobehavior::session = nullptr;
        PopupBase::IsShowingPopup = false;
    }
    static void Run(double seconds) {
        for (int i = 0; i < std::lround(seconds * 50); ++i) FrameLoop::Run(0.02);
    }
    // Plays the server's list by calling OnData directly; one frame lets the rows be rebuilt.
    void Offer(std::vector<FreeLiveRowData> offers) {
        SCGetFreeLivesData list;
        list.data = std::move(offers);
        list.OnData();
        Run(0.02);
    }
    std::vector<FreeLivesRow*> Rows() const { return popup.container->GetComponentsInChildren<FreeLivesRow>(); }
    // Answers the last message sent, so a test must call it before anything else goes over the
    // wire.
    void Reply(bool success) { CSSCResponse(wire->id, success, "", "").OnData(); }
    int Lives() const { return LivesManager::GetLivesQuantity(false); }
    std::string Toast() const {
        const auto* cell = notify.GetComponentInChildren<ToastCell>();
        return cell ? cell->txtContent->text : "";
    }

    TimeServer clock{[](auto reply) { reply(true, std::to_string(Time::EpochMilliseconds())); }};
    std::shared_ptr<Wire> wire = std::make_shared<Wire>();
    DataManager& player = DataManager::Instance();
    Notify& notify = *Templates::Create<Notify>("app/notify");
    FreeLivesPopup& popup = Popups::Get<FreeLivesPopup>();
};

TEST_F(OfferedLives, AreTakenOneByOneUntilTheLivesAreFull) {
    EXPECT_EQ(wire->events.back(), "cs_free_lives_data");
    EXPECT_TRUE(popup.waiting->IsActive());
    Offer({{7, "Mia"}, {8, "Tom"}, {9, "Zoë"}});
    EXPECT_FALSE(popup.waiting->IsActive());
    ASSERT_EQ(Rows().size(), 3u);
    EXPECT_EQ(Rows()[1]->nameTMP->text, "Tom");

    FreeLivesRow* tom = Rows()[1];
    const auto asked = [&] { return std::count(wire->events.begin(), wire->events.end(), "cs_free_live"); };
    tom->AddOnClick();
    tom->AddOnClick();
    EXPECT_EQ(asked(), 1) << "while the first touch waits for its reply";
    EXPECT_NE(wire->body.find(R"("player_code":8)"), std::string::npos) << wire->body;
    // A refusal leaves the three lives alone and frees the row for another try.
    Reply(false);
    EXPECT_EQ(Toast(), "Failed");
    EXPECT_EQ(Lives(), 3);
    // Lets the toast go, so that the empty text further down shows that a success brings none.
    Run(3);

    int left = -1;
    // The callback writes to a local variable, so it has to be removed before the test ends.
    const SignalToken token = EventManager::Instance().UpdateTotalFreeLivesAction.Add([&](int count) { left = count; });
    tom->AddOnClick();
    // A success adds one life, 3 + 1 = 4, and takes the offer off the list, so tom must not be
    // used after this.
    Reply(true);
    Run(0.02);
    EXPECT_EQ(Lives(), 4);
    EXPECT_EQ(left, 2);
    EXPECT_EQ(popup.totalTMP->text, "2");
    ASSERT_EQ(Rows().size(), 2u);
    EXPECT_EQ(Toast(), "");

    // The fifth life fills them: the popup says so and closes by itself, although one offer is
    // left.
    Rows()[0]->AddOnClick();
    Reply(true);
    EXPECT_EQ(Lives(), 5);
    EXPECT_EQ(Toast(), "Your lives are full!");
    Run(0.3);
    EXPECT_EQ(popup.PopupStatus, PopupBaseShowingStatus::Closing);
    EventManager::Instance().UpdateTotalFreeLivesAction.Remove(token);
}

TEST_F(OfferedLives, FullLivesAskForNothing) {
    Offer({{7, "Mia"}});
    // Five is full, so the touch is stopped before a message goes out.
    player.Game().livesData.livesQuantity = 5;
    const auto sent = wire->events.size();
    Rows()[0]->AddOnClick();
    EXPECT_EQ(wire->events.size(), sent);
    EXPECT_EQ(Toast(), "Your lives are full!");
}

TEST_F(OfferedLives, ALateReplyStillCounts) {
    Offer({{7, "Mia"}});
    Rows()[0]->AddOnClick();
    // The new list removes the row whose request is still open; the life must be counted without
    // it.
    Offer({});
    EXPECT_TRUE(popup.noLives->IsActive());
    EXPECT_TRUE(Rows().empty());
    Reply(true);
    EXPECT_EQ(Lives(), 4);
}

}  // namespace
}  // namespace talmo
