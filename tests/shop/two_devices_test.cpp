// One player with two phones: they are online or not, open at once or one after the other, and lose requests, answers and
// themselves. Gift k brings 2^k coins and 2^k magnets, and so does purchase k: the sums tell what was paid. Both win levels, and
// the highest one stands.
//
//     TALMO_HISTORIES=3000 build/test_shop --gtest_filter='TwoPhones*'
//     TALMO_HISTORY=17 build/test_shop --gtest_filter='TwoPhones*'     # this one alone
#include <bitset>
#include <random>

#include "../data/player_fixture.h"
#include "engine/core/http.h"
#include "foundation/codec/json_compress.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/time/date_time_extension.h"
#include "net/account/login.h"
#include "net/claims/claims.h"
#include "net/link/net_monobehavior.h"
#include "net/link/session.h"
#include "net/sync/record_messages.h"
#include "shop_fixture.h"

using namespace talmo;

namespace {

struct CsOpenGift : CSMessageWaitLoginSuccess {
    MESSAGE(CsOpenGift, CSMessageWaitLoginSuccess, "cs_open_gift")
    FIELD(int, gift) = 0;
};

// Of both phones. It can't be reached without a network.
struct SharedStore : TestStore {
    // One store serves both phones, so a purchase left in open by one can be reported to the other
    // when that one initializes. Products are added again on every call that gets through, which
    // is harmless because Find stops at the first match.
    void Initialize(const std::vector<Offer>& offers) override {
        if (Device::IsOnline()) TestStore::Initialize(offers);
        else OnInitializeFailed("No network");
    }
};

// It keeps the record with the higher counter, once its game knows what the last one had, and grants each gift once.
struct GameServer {
    static constexpr int kPlayer = 7;
    std::string record, save;
    // A sequence of -1 means that no record was kept yet, and Hear then makes a new account.
    int sequence = -1, timesSentBack = 0;
    std::set<int> granted;

    void Keep(const std::string& packed) {
        ClientData sent = Read(packed);
        // An equal counter is accepted, a lower one is dropped without a word. A record under
        // another player's code is dropped too, whatever its counter.
        if (sent.userData->code != kPlayer || sent.sequence < sequence) return;
        record = packed;
        sequence = sent.sequence;
        save = sent.save;
        timesSentBack = 0;
    }
    // Tells whether the kept record knows a purchase or a settled claim that the arriving one
    // lacks. If record 7 holds a purchase that an arriving 8 doesn't, 8 isn't kept and the phone
    // gets 7 back to learn from. After three such returns the fourth is let through, so that a
    // phone can't be stuck for good, and Keep sets the count to zero. A lower counter gives false
    // here, as Keep drops it anyway.
    bool SendsBack(const std::string& packed) {
        const ClientData sent = Read(packed);
        if (record.empty() || sent.sequence < sequence || timesSentBack == 3) return false;
        const ClientData kept = Read(record);
        const GameData& now = *sent.gameData;
        const bool hasMore = std::ranges::any_of(kept.gameData->productPurchased, [&](const ProductPurchase& one) {
            return std::ranges::count(now.productPurchased, one.transessionId, &ProductPurchase::transessionId) == 0;
        }) || std::ranges::any_of(kept.gameData->settledClaims, [&](const OpenClaim& one) { return SettledClaims::Lacks(now.settledClaims, one); });
        timesSentBack += hasMore;
        return hasMore;
    }
    static ClientData Read(const std::string& packed) {
        ClientData read;
        EXPECT_FALSE(Json::Read(JsonCompressing::Decompressing(packed), read, kEngineJson));
        return read;
    }
};

struct Phone {
    // Each phone has its own files. The flags outlast Leave, so a phone that was put aside without
    // Kill is still open when it is taken up again.
    std::filesystem::path folder;
    bool isOpen = false, isOnline = false, isLoggedIn = false;
    bool isLinkDead = false;  // it looks alive, but nothing comes through
};

class Link : public FChannel {
public:
    explicit Link(std::function<void(const std::string& event, const Value& body)> hear) : hear_(std::move(hear)) {}
    void Start() override {}
    void Reconnect() override {}
    void Disconnect() override {}
    bool IsOpen() const override { return true; }
    // The message reaches Hear within this very call. Answers take the slower way through due_ and
    // arrive in a later step of Frames.
    void SendMessage(const FMessage& message) override {
        Value body;
        EXPECT_FALSE(Json::Parse(message.Body(), body));
        hear_(std::string(message.GetEvent()), body);
    }

private:
    std::function<void(const std::string& event, const Value& body)> hear_;
};

class History : public PlayerTest {
public:
    // The seed decides all that Any draws, so the same number plays the same history again. Adding
    // or moving a draw changes what every seed stands for.
    explicit History(unsigned seed) : random_(seed) {
        NetMonobehavior::connectsByItself = false;
        for (int i = 0; i < 2; ++i) phones_[i].folder = Files::DataFolder() / std::to_string(i);
    }
    ~History() override {
        // Leave comes first, while the link, the store and the other members it may touch still
        // exist.
        Leave();
        NetMonobehavior::connectsByItself = true;
        Device::SetOnline(std::nullopt);
    }
    // The test below makes the object itself and calls Play. This is here because testing::Test
    // leaves TestBody pure virtual.
    void TestBody() override {}

    void Play() {
        // Both phones log in before anything happens: the first gets the new account, the second
        // is handed its record, so they belong to one player.
        for (int i = 0; i < 2; ++i) Sync(i);
        const int steps = 20 + Any(40), wins[] = {Any(steps), Any(steps)};
        for (int step = 0; step < steps; ++step) {
            // Each phone surely wins once, at a step of its own, besides the wins that Step may
            // draw. If both fall on the same step, the phones take turns within it.
            for (int phone = 0; phone < 2; ++phone)
                if (step == wins[phone]) Hold(phone), WinALevel();
            Step();
        }
        if (Happens(20)) {  // the first phone is online once more, and then gone for good
            // Three rounds in a row for each phone, the lost one first: what it knew must reach
            // the second through the server's record alone.
            Settle({0, 0, 0, 1, 1, 1});
            isLost_ = true;
            return Check();
        }
        // The phones alternate, so what the second one adds gets back to the first, and the other
        // way round.
        Settle({0, 1, 0, 1, 0});
        Check();
        // By the time the second phone comes out of its drawer, the record has forgotten what that one still knows.
        for (int week = 0; week < 8; ++week) {
            // For eight weeks only the first phone is used. It opens a new gift each week while
            // there are numbers left, so its record moves on without the second phone.
            PassAWeek();
            Sync(0);
            if (items_ < kItems) OpenGift(items_++);
            Frames(3);
        }
        Settle({0, 1, 0, 1, 0});
        Check();
    }
    std::string Told() const { return told_; }

private:
    int Any(int count) { return int(random_() % unsigned(count)); }
    bool Happens(int percent) { return Any(100) < percent; }
    void Tell(const std::string& what) { told_ += "\n  phone " + std::to_string(current_) + ": " + what; }
    Phone& Now() { return phones_[current_]; }

    // --- Phones

    void Leave() {
        if (current_ < 0) return;
        // Answers still under way are dropped with the phone. isOpen stays as it is, which is what
        // tells leaving from killing.
        due_.clear();
        NetMonobehavior::ActiveSession(false);
        NetMonobehavior::session = nullptr;
        SocketClient::SetActiveSession(nullptr);
        FrameLoop::Shutdown();
        current_ = -1;
    }
    // One that was left open goes on as it was: nobody told it of the other.
    void Take(int phone) {
        if (phone == current_ && Now().isOpen) return;
        Leave();
        current_ = phone;
        // Folder, preferences and network state are switched before Player() is called, or this
        // phone would start from what belongs to the other.
        Files::SetDataFolder(Now().folder);
        Preferences::Reload();
        Device::SetOnline(Now().isOnline);
        Player();
        GameObject::Create("Net")->AddComponent<NetMonobehavior>();
        GameObject::Create("Clock")->AddComponent<SystemRealTime>();
        session_ = FSession::Create(link_);
        NetMonobehavior::session = session_;
        SocketClient::SetActiveSession(session_);
        // exchange marks the phone as open and gives back what it was before. A phone that was
        // open and logged in gets a ScLogin made up on the spot, without the server being asked,
        // so it goes on with an outdated counter if the other one has played since. Otherwise it
        // logs in over the link, if it is online.
        const bool goesOn = std::exchange(Now().isOpen, true) && Now().isLoggedIn;
        if (goesOn) {
            NetMonobehavior::ActiveSession(true);
            ScLogin().OnData();
        } else if (Now().isOnline) LogIn();
        Purchaser::Instance();
        Frames(3);
    }
    void LogIn() {
        NetMonobehavior::ActiveSession(true);
        Login::StartSession();
    }
    void GoOnline(bool online) {
        // Going online is a new connection even for a phone that was online already: it revives a
        // dead link, drops the answers of the old one and logs in again.
        Now().isOnline = online;
        Now().isLoggedIn = Now().isLinkDead = false;
        Device::SetOnline(online);
        NetMonobehavior::ActiveSession(false);
        due_.clear();
        if (online) LogIn();
        Frames(5);
    }
    void Kill() {
        // The flags must be cleared before Leave, which sets current_ to -1 and so leaves Now()
        // without a phone.
        Now().isOpen = Now().isLoggedIn = false;
        Leave();
    }

    // --- The link

    void Frames(int count) {
        for (; count > 0; --count) {
            FrameLoop::Run(0.1);
            // exchange empties due_ before the first answer runs. What an answer leads to is
            // queued for the next frame and doesn't change the list being walked. The link is
            // looked at before each answer, and those that meet a dead one are gone.
            for (const auto& answer : std::exchange(due_, {}))
                if (!Now().isLinkDead) answer();
            // The new login waits until the answers of this frame are through, instead of starting
            // from inside the disconnect that one of them caused.
            if (std::exchange(isRestarting_, false) && Now().isOnline) LogIn();
        }
    }
    void Hear(const std::string& event, const Value& body) {
        // A login gets through even while requests are lost, but not over a dead link.
        if (Now().isLinkDead || (losesRequests_ && event != "cs_login")) return;
        if (event == "cs_login") {
            Now().isLoggedIn = true;
            const bool isNew = body["code"].AsInt() == 0;
            const int sequence = int(body["sequence"].AsInt());
            if (isNew && server_.sequence < 0) {
                ScNewAccount account;
                account.code = GameServer::kPlayer;
                account.token = "token";
                return Answer(account);
            }
            const std::string& save = body["save"].Text();
            // With equal counters but different saves the two phones have gone separate ways, and
            // the server's record wins. Otherwise the counters decide: with 5 on the server, a
            // phone at 4 gets the record, and one at 6 is accepted with update_status set.
            const bool isOther = server_.sequence == sequence && !save.empty() && !server_.save.empty() && save != server_.save;
            if (isNew || server_.sequence > sequence || isOther) {
                ScUpdateAllData newest;
                newest.data = server_.record;
                return Answer(newest);
            }
            ScLogin accepted;
            accepted.update_status = server_.sequence < sequence;
            Answer(accepted);
        } else if (event == "cs_update_data_compress") {
            // A record that is kept gets no answer. Only one that lacks something is answered,
            // with the record it should have known.
            if (server_.SendsBack(body["data"].Text())) {
                ScUpdateAllData kept;
                kept.data = server_.record;
                return Answer(kept);
            }
            server_.Keep(body["data"].Text());
        } else if (event == "cs_open_gift") {
            // The gift counts as granted before it is decided whether the answer gets lost. A
            // second request for it is refused, even if the phone never heard of the first.
            const bool isGranted = server_.granted.insert(int(body["gift"].AsInt())).second;
            if (!losesAnswers_) Answer(CSSCResponse(body["_id"].Text(), isGranted, "", ""));
        }
    }
    template <class Message>
    void Answer(Message message) {
        due_.push_back([message]() mutable { message.OnData(); });
    }
    void AskForGifts() {
        if (Now().isLinkDead || losesRequests_ || losesAnswers_) return;
        // The list is copied when the question is asked, so the answer tells how things stood
        // then. The step of a claim is the gift's number as text, as OpenGift wrote it.
        due_.push_back([granted = server_.granted] {
            Claims::Settle("gift", [&](const OpenClaim& claim) {
                return granted.contains(std::stoi(claim.step)) ? Claims::Fate::Granted : Claims::Fate::Refused;
            });
        });
    }

    // --- What the player does

    std::vector<RewardData> Worth(int item) {
        // One bit for each item: 0 and 3 bring 1 + 8 = 9, binary 1001. Were 3 paid twice, the sum
        // would be 17, binary 10001, which no longer fits the items.
        return {{RewardItemType::Coin, 1 << item}, {RewardItemType::Magnet, 1 << item}};
    }
    void OpenGift(int item) {
        Tell("opens gift " + std::to_string(item) + (losesRequests_ ? ", the request is lost" : losesAnswers_ ? ", the answer is lost" : ""));
        CsOpenGift request;
        request.gift = item;
        Claims::Send({"gift", "may", std::to_string(item), Worth(item)}, request, 2, {});
    }
    void Buy(int item) {
        // Without an initialized shop nothing is bought. The caller has used up the number by
        // then, but it isn't in bought_, so Check doesn't expect it.
        if (!Purchaser::Instance().IsInitialized()) return;
        // A purchase that waits stays in store_.open until a phone initializes the store again, as
        // nothing here calls Deliver for it.
        store_.waits = Happens(30);
        Tell("buys " + std::to_string(item) + (store_.waits ? ", which comes later" : ""));
        bought_.insert(item);
        Purchaser::Buy("coin_pack_2_99", Worth(item), {});
    }
    void WinALevel() {
        Tell("wins a level");
        for (int save = 0; save < 4; ++save) Player().SaveData_Local(true);  // while it was played
        ++Player().Game().level;
        highest_ = std::max(highest_, Player().Game().level);
        Player().SaveData_Server();
    }
    void Hold(int phone) {
        if (phone == current_ && Now().isOpen) return;
        // Half of the time the phone put aside is killed, otherwise it stays open and Take lets it
        // go on later.
        if (current_ >= 0 && Happens(50)) Kill();
        Take(phone);
        Tell(std::string("in hand, ") + (Now().isOnline ? "online" : "offline"));
    }
    void Step() {
        // One time in three the phones change. With none in hand, current_ is -1 and counts as
        // phone 0, so the change leads to phone 1.
        Hold(Any(3) == 0 ? 1 - std::max(0, current_) : std::max(0, current_));
        losesRequests_ = Happens(10);
        losesAnswers_ = Happens(20);
        switch (Any(12)) {
            case 0: Tell("killed"); return Kill();
            case 1: Tell("offline"); GoOnline(false); break;
            case 2:
            case 3: Tell("online"); GoOnline(true); break;
            case 4: Tell("the link is dead"); Now().isLinkDead = true; break;
            case 5:
            case 6:
            case 7: if (Now().isOnline && items_ < kItems) OpenGift(items_++); break;
            // Asks again for a number already used, which must not pay a second time. Bought
            // numbers are left out: gift and purchase would both pay the same bit, and Check
            // expects it once.
            case 8: if (const int gift = Any(kItems); Now().isOnline && gift < items_ && !bought_.contains(gift)) OpenGift(gift); break;
            case 9: if (Now().isOnline && items_ < kItems) Buy(items_++); break;
            case 10: WinALevel(); break;
            case 11: SendGamePart(); break;
        }
        Frames(Any(4));
        losesRequests_ = losesAnswers_ = false;
        if (weeks_ < kWeeks && Happens(10)) ++weeks_, PassAWeek();
    }
    void SendGamePart() {
        if (!Now().isOnline || Now().isLinkDead || !Now().isLoggedIn) return;
        Tell("gets a game part from the server");
        hadPart_ = true;
        // The server changes the game on its own: it raises the counter of its record by one,
        // keeps that, and sends the phone just the game data with the new counter. Keep accepts it
        // because the counter is higher.
        ClientData changed = GameServer::Read(server_.record);
        changed.sequence = server_.sequence + 1;
        server_.Keep(JsonCompressing::Compressing(Json::Write(changed, kEngineJson)));
        ScUpdateGameData part;
        part.sequence = changed.sequence;
        part.data = JsonCompressing::Compressing(Json::Write(*changed.gameData, kEngineJson));
        Answer(part);
    }

    // --- Time

    void PassAWeek() {
        told_ += "\n  a week passes";
        now_ = now_.AddDays(7);
        Time::SetWallClock(now_.Ticks(), 0);
        // Logins don't last a week, so Take goes through a real login instead of letting the phone
        // go on. The phone in hand is left and taken again to start under the new time.
        for (Phone& phone : phones_) phone.isLoggedIn = false;
        const int phone = current_;
        if (phone < 0) return;
        Leave();
        Take(phone);
    }

    // --- The end

    void Sync(int phone) {
        Take(phone);
        GoOnline(true);
        Frames(20);
        FGameObj::OnGameStop();  // in the background
        Frames(3);
    }
    void Settle(std::initializer_list<int> phones) {
        losesRequests_ = losesAnswers_ = false;
        // Each phone is killed after its turn, so the next time it has to start from its files.
        if (current_ >= 0) Kill();
        for (int phone : phones) {
            Sync(phone);
            Kill();
        }
    }
    void Check() {
        // Gifts count by what the server granted, not by what was asked for. The sums match only
        // if the player begins with nothing and winning levels brings no coins or magnets.
        unsigned expected = 0;
        for (int item : server_.granted) expected |= 1u << item;
        for (int item : bought_) expected |= 1u << item;
        if (!isLost_) EXPECT_TRUE(store_.open.empty());
        // isLost_ counts as 1, so a lost first phone is skipped. The store isn't checked then
        // either, since that phone may have taken an unconfirmed purchase with it.
        for (int phone = isLost_; phone < 2; ++phone) {
            Take(phone);
            if (!hadPart_ && !isLost_) EXPECT_EQ(Player().CurrentLevel(), highest_) << "on phone " << phone;
            // As bitsets, a failure prints the sums in binary, and the bits that differ point to
            // the items.
            EXPECT_EQ(std::bitset<32>(unsigned(Player().Coin())), std::bitset<32>(expected)) << "coins of phone " << phone;
            EXPECT_EQ(std::bitset<32>(unsigned(Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Magnet))), std::bitset<32>(expected))
                << "magnets of phone " << phone;
        }
    }

    // All 28 items together bring 2^28 - 1 = 268435455, which still fits an int.
    static constexpr int kItems = 28;
    static constexpr int kWeeks = 3;  // in which both phones are online again: the record remembers claims for longer
    std::mt19937 random_;
    std::string told_;
    std::array<Phone, 2> phones_;
    int current_ = -1, items_ = 0, weeks_ = 0, highest_ = 1;
    bool isLost_ = false;   // the first phone
    bool hadPart_ = false;  // from the server, which may bring an old level
    bool losesRequests_ = false, losesAnswers_ = false, isRestarting_ = false;
    std::set<int> bought_;
    GameServer server_;
    SharedStore store_;
    DateTime now_{2026, 3, 16, 12};
    // The time is read when the question comes, while the reply is posted to the main thread and
    // arrives later.
    TimeServer clock_{[this](auto reply) {
        MainThread::Post([=, time = DateTimeExtension::UtcDateTimeToMilSecond(now_)] { reply(true, std::to_string(time)); });
    }};
    std::vector<std::function<void()>> due_;
    std::shared_ptr<Link> link_ = std::make_shared<Link>([this](auto& event, auto& body) { Hear(event, body); });
    std::shared_ptr<FSession> session_;
    const Claims::Kind gifts_{{.of = "gift",
                               .pay = [](const OpenClaim& claim) {
                                   Player().AddReward(claim.rewards, SourceSinkTypeEnum::PartyPopup, "Test", "", false);
                               },
                               .ask = [this] { AskForGifts(); }}};
    // Restarts and notices do nothing here. A disconnect drops the session and the answers under
    // way, and leaves the new login to Frames.
    const StandIn<Hook<void()>> restarts_{AppShell::restartGame, [] {}}, notices_{Login::showNetworkNotice, [] {}}, disconnects_{ServerLink::disconnect, [this] {
        NetMonobehavior::ActiveSession(false);
        due_.clear();
        isRestarting_ = true;
    }};
};

int Number(const char* variable, int fallback) {
    const char* text = std::getenv(variable);
    // Text that is no number gives 0, which for TALMO_HISTORY means the same as not being set.
    return text ? std::atoi(text) : fallback;
}

TEST(TwoPhones, KeepWhatWasEarnedOrPaidForOnce) {
    const int only = Number("TALMO_HISTORY", 0);
    const int last = only ? only : Number("TALMO_HISTORIES", 200);
    Log::EnableOutput(only);
    // A single history runs with the log on, a whole series without it. The series stops at the
    // first seed that fails and prints what happened in it.
    for (int seed = only ? only : 1; seed <= last; ++seed) {
        History history{unsigned(seed)};
        history.Play();
        if (testing::Test::HasFailure()) {
            ADD_FAILURE() << "TALMO_HISTORY=" << seed << history.Told();
            break;
        }
    }
    Log::EnableOutput(true);
}

}  // namespace
