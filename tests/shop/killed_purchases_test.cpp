// The app dies at some moment of a purchase, again and again. What was paid for is the player's in the end, once.
//
//     TALMO_PURCHASES=500 build/test_shop --gtest_filter='*Killed*'
#include <fcntl.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "../data/player_fixture.h"
#include "engine/core/json.h"
#include "net/link/local_server.h"
#include "net/link/net_monobehavior.h"
#include "shop/purchase/purchaser.h"
#include "shop/store/stand_in_store.h"

using namespace talmo;

namespace {

// A counter in a mapped file, which this process and the victim see as one and the same. Setting
// the size fills a new file with zeros and leaves one of that size as it was, so the count goes on
// from victim to victim. The mapping stays valid after the descriptor is closed.
std::atomic<int>* ShareBegun(const std::filesystem::path& file) {
    const int descriptor = open(file.c_str(), O_RDWR | O_CREAT, 0600);
    if (ftruncate(descriptor, sizeof(std::atomic<int>)) != 0) return nullptr;
    void* memory = mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED, descriptor, 0);
    close(descriptor);
    return static_cast<std::atomic<int>*>(memory);
}

// Frames, until it holds. A busy machine may take long.
template <class Condition>
bool RunUntil(Condition holds, int seconds = 120) {
    // Each turn moves the game by a sixtieth of a second and sleeps for at least a millisecond, so
    // the limit in real seconds is a lower bound. The condition is asked before the frame: if it
    // holds already, no frame is run.
    for (int i = 0; i < seconds * 1000; ++i) {
        if (holds()) return true;
        FrameLoop::Run(1.0 / 60);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

// The server keeps its data in a folder below the player's. The folder must be declared before the
// server, which is built from it. Port 0 lets the system choose, so the port is known only after
// AwaitReady.
struct KilledPurchases : PlayerTest {
    const std::filesystem::path folder = Files::DataFolder();
    LocalServer server{{.port = 0, .udpPort = 0, .data = folder / "server"}};

    // Reads the purchases from the server's own file, so it tells what was really written down and
    // not what a client believes. No file or no list means no purchases.
    Value::List Paid() const {
        Value all;
        if (const auto text = Files::Read(folder / "server/server.json")) Json::Parse(*text, all);
        return all["purchases"].IsList() ? all["purchases"].Items() : Value::List();
    }
};

}  // namespace

// Not a test: the process that the next one kills.
TEST(DISABLED_Victim, Buys) {
    // The victim is a process of its own and shares no memory but the counter, so folder, port and
    // product come through the environment.
    Files::SetDataFolder(std::getenv("TALMO_VICTIM"));
    NetworkConstant::PORT = std::atoi(std::getenv("TALMO_STORE"));
    const StandIn agrees(StandInStore::confirmWithPlayer, [](const StoreProduct&, auto onAnswer) {
        // Counted before the answer is given: the parent may kill from here on, even before
        // anything is paid.
        ++*ShareBegun(Files::DataFolder() / "begun");
        onAnswer(true);
    });
    DataManager::Instance().SetLoginSuccess(true);
    Purchaser& purchaser = Purchaser::Instance();
    RunUntil([&] { return purchaser.IsInitialized(); });
    Purchaser::Buy(std::getenv("TALMO_PRODUCT"));
    // Keeps the frames going until the kill comes, or for two minutes at least if it doesn't.
    RunUntil([] { return false; });
}

TEST_F(KilledPurchases, AreGrantedOnce) {
    server.AwaitReady();
    NetworkConstant::PORT = server.Port();
    const int coinsBefore = Player().Coin(), magnetsBefore = Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Magnet);
    // The amounts above are read before this. From here on the victims work on the record in the
    // folder, until it is loaded again below.
    FrameLoop::Shutdown();

    std::atomic<int>& begun = *ShareBegun(folder / "begun");
    setenv("TALMO_VICTIM", folder.c_str(), 1);
    setenv("TALMO_STORE", std::to_string(server.Port()).c_str(), 1);
    // The victim's name begins with DISABLED_, so it needs the first flag to run at all, and the
    // filter keeps it from running anything else. The null ends the list.
    const char* arguments[] = {"test_shop", "--gtest_also_run_disabled_tests", "--gtest_filter=*Victim*", nullptr};
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, 1, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_addopen(&quiet, 2, "/dev/null", O_WRONLY, 0);

    const char* count = std::getenv("TALMO_PURCHASES");
    const std::size_t purchases = count ? std::strtoul(count, nullptr, 10) : 5;
    // A fixed seed gives the same order of answers and waits in each run. The moment that a kill
    // really hits still depends on the machine.
    std::srand(7);
    // Counts the purchases that the server knows, not the rounds. A round that adds none is simply
    // followed by another.
    for (int round = 0; Paid().size() < purchases; ++round) {
        constexpr const char* kProducts[] = {"remove_ads_9_99", "coin_pack_2_99", "small_pack_9_99"};  // the first also again
        setenv("TALMO_PRODUCT", kProducts[round % 3], 1);
        constexpr const char* kAnswers[] = {"pay", "pay", "pay", "twice", "never", "restart"};
        LocalServer::Command(server.Port(), "share store {\"answer\":\"" + std::string(kAnswers[std::rand() % 6]) + "\"}");

        // Read before the victim starts, or its step could be missed and the wait below would run
        // to its end.
        const int before = begun;
        pid_t victim = 0;
        ASSERT_EQ(posix_spawn(&victim, "/proc/self/exe", &quiet, nullptr, const_cast<char**>(arguments), environ), 0);
        for (int waited = 0; begun == before && waited < 120'000; ++waited) usleep(1000);
        // From at once to long after all is over.
        usleep(useconds_t(std::rand() % (256 << (std::rand() % 11))));
        kill(victim, SIGKILL);
        // Waits until the process is really gone, so that two victims never use the folder at
        // once.
        waitpid(victim, nullptr, 0);
        ASSERT_GT(begun, before);
    }
    posix_spawn_file_actions_destroy(&quiet);

    // The victims have changed the stored values since this process read them.
    Preferences::Reload();
    DataManager& player = Player();
    player.SetLoginSuccess(true);
    Purchaser::Instance();
    const auto isConfirmed = [](const Value& purchase) { return purchase["isConfirmed"].AsBool(); };
    ASSERT_TRUE(RunUntil([&] { return std::ranges::all_of(Paid(), isConfirmed); }));

    // The expected amounts are added up from the server's list, each entry once. A grant that was
    // lost or given twice shows as a difference.
    int coins = coinsBefore, magnets = magnetsBefore;
    const Value::List paid = Paid();
    for (const Value& purchase : paid)
        for (const RewardData& reward : IAPKey::ToPurchaseRewardData(*IAPKey::Find(purchase["productId"].AsText()))) {
            if (reward.GetRewardItemType() == RewardItemType::Coin) coins += reward.quantity;
            if (reward.GetRewardItemType() == RewardItemType::Magnet) magnets += reward.quantity;
        }
    EXPECT_EQ(player.Game().productPurchased.size(), paid.size());
    EXPECT_EQ(player.Coin(), coins);
    EXPECT_EQ(player.GetBoosterQuantityByType(Booster_PowerUp_Type::Magnet), magnets);
}

TEST_F(KilledPurchases, AReceiptThatCannotBeCheckedBringsAllOfItLater) {
    server.AwaitReady();
    NetworkConstant::PORT = server.Port();
    const StandIn agrees(StandInStore::confirmWithPlayer, [](const StoreProduct&, auto onAnswer) { onAnswer(true); });
    LocalServer::Command(server.Port(), R"(share store {"answer":"unsigned"})");
    const int coins = Player().Coin();
    Purchaser::Instance();
    ASSERT_TRUE(RunUntil([] { return Purchaser::Instance().IsInitialized(); }));
    bool isLater = false;
    const SignalToken deferred = Purchaser::onBuyDeferredEvent.Add([&](auto&) { isLater = true; });
    Purchaser::Buy("remove_ads_9_99");
    // The receipt isn't refused but put off: the event for a later delivery comes, and the coins
    // stay as they were.
    EXPECT_TRUE(RunUntil([&] { return isLater; }));
    Purchaser::onBuyDeferredEvent.Remove(deferred);
    EXPECT_EQ(Player().Coin(), coins);

    // Only the game starts anew, the server goes on with the same purchase. The player is fetched
    // afresh in each turn of the wait below.
    FrameLoop::Shutdown();
    Player();
    Purchaser::Instance();
    EXPECT_TRUE(RunUntil([&] { return Player().Coin() == coins + 2000; }));
}
