/*
 * Keeps the offer's window and the player's place in the chain. The window is read from the
 * configuration text at first use and again after each update from the net; the place is a saved
 * index that moves on when a free box is taken or the current paid one is granted. A saved window
 * id tells whether that place belongs to the running window, and a different id starts the chain
 * again.
 */
#include "events/endless_treasure/endless_treasure_controller.h"

#include <limits>

#include "data/config/game_config.h"
#include "data/config/orlek_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"
#include "net/messages/message.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {

namespace Treasure = EndlessTreasureController;

namespace {

struct Window {
    // Without a readable window the level is out of reach and start equals end, so the offer
    // neither shows nor counts as running.
    int unlockLevel = std::numeric_limits<int>::max();
    DateTime start, end;
    std::string id;  // its dates
};

const std::string& Config() { return GameConfig::Now().ENDLESS_CONFIG; }

// "20|06/18/2024 00:00:00|06/13/2025 00:00:00"
std::optional<Window> ReadWindow(std::string_view text) {
    const auto fields = SplitFilled(text, '|');
    if (fields.size() < 3) return {};
    const auto level = ParseInt(fields[0]);
    const auto start = DateTime::Parse(fields[1]), end = DateTime::Parse(fields[2]);
    if (!level || !start || !end) return {};
    // The id is the text after the first bar. A change of the level from 20 to 25 thus keeps the
    // player's progress, while a change of either date makes a new window.
    return Window{*level, start->WithKind(DateTimeKind::Utc), end->WithKind(DateTimeKind::Utc),
                  std::string(text.substr(text.find('|') + 1))};
}

// What can't be read leaves the last window as it was.
Window& Current() {
    static Window window = ReadWindow(Config()).value_or(Window());
    return window;
}

DateTime Now() { return SystemRealTime::DateTimeUtcNow(); }
EndlessTreasureData& Saved() { return DataManager::Instance().Game().endless; }
// Stores the wrapped index, so the saved number stays inside the list: after 41 comes 36.
void MoveOn() { Saved().index = EndlessTreasureConstant::NormalizeIndex(Saved().index + 1); }

// The window is replaced first, since joining compares ids with it, and listeners hear of the
// change last, when window and progress agree.
const SignalToken refreshed = OrlekConfig::OnUpdateFromNet().Add([] {
    if (const auto window = ReadWindow(Config())) Current() = *window;
    Treasure::CheckAndJoinNewEvent();
    LiveEvents::changed.RaiseGuarded();
});

// Its window comes with the configuration; the server may tell of it all the same.
struct SCGetEndlessTreasureInfo : SCMessage {
    SERVER_MESSAGE(SCGetEndlessTreasureInfo, "sc_get_endless_treasure_info")
    void OnData() override {}
};

// A box may be delivered at any time. Whoever pays for the current one has taken it with that.
const FeatureProducts products{{
    .products = {{EndlessTreasureConstant::GetIAPKeyByCondition(ETCondition::IAP1), "2.99$"},
                 {EndlessTreasureConstant::GetIAPKeyByCondition(ETCondition::IAP2), "5.99$"},
                 {EndlessTreasureConstant::GetIAPKeyByCondition(ETCondition::IAP3), "7.99$"},
                 {EndlessTreasureConstant::GetIAPKeyByCondition(ETCondition::IAP4), "12.99$"},
                 {EndlessTreasureConstant::GetIAPKeyByCondition(ETCondition::IAP5), "14.99$"},
                 {EndlessTreasureConstant::GetIAPKeyByCondition(ETCondition::IAP6), "19.99$"}},
    .rewards = [](int index) {
        // The index is the position in the product table, the same order that IAPKeys returns.
        const auto box = EndlessTreasureConstant::GetItemDataByIAPKey(EndlessTreasureConstant::IAPKeys()[std::size_t(index)]);
        return box ? box->rewards : std::vector<RewardData>();
    },
    .onGranted = [](int index) {
        // Index 2 stands for IAP3. If the current box has another condition, the delivery leaves
        // the chain where it is.
        if (Treasure::BoxAt(Saved().index).condition == ETCondition(index + 1)) MoveOn();
    },
    .source = SourceSinkTypeEnum::EndlessTreasure,
    .isShownToBuyer = true,
}};

}  // namespace

namespace EndlessTreasureController {

int GetLevelUnlock() { return Current().unlockLevel; }
DateTime StartDateTime() { return Current().start; }
DateTime EndDateTime() { return Current().end; }
// The start belongs to the window, the end doesn't.
bool InEventTime() { return StartDateTime() <= Now() && Now() < EndDateTime(); }
bool IsShowButton() { return DataManager::Instance().CurrentLevel() >= GetLevelUnlock() && InEventTime(); }
std::int64_t GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(EndDateTime()); }
bool HasRewardUnClaim() { return BoxAt(CurrentIndex()).condition == ETCondition::Free; }

void CheckAndJoinNewEvent() {
    if (!IsShowButton() || Saved().id == Current().id) return;
    // Clears the saved record before the new id goes in; the id then stops later calls from
    // clearing it again.
    Saved() = {};
    Saved().id = Current().id;
    DataManager::Instance().SaveData_Local(false);
}

int CurrentIndex() { return Saved().index; }
// Indexes count from 0 here, tiers from 1.
EndlessTreasureItemData BoxAt(int index) { return EndlessTreasureConstant::GetItemData(index + 1); }

void TakeFreeBox() {
    // A copy, taken before the index moves, because the rewards are still needed afterwards.
    const EndlessTreasureItemData box = BoxAt(Saved().index);
    if (box.condition != ETCondition::Free) return;
    // Moves before the credit, so that the save made with the rewards already holds the next
    // index.
    MoveOn();
    DataManager::Instance().AddReward(box.rewards, SourceSinkTypeEnum::EndlessTreasure, "Endless Treasure",
                                      "Free Endless Treasure reward", true);
}

}  // namespace EndlessTreasureController
}  // namespace talmo
