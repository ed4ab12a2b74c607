// The season pass among the live events: its button, its place at home, what its products bring.
#include "app/popups/popups_loader.h"
#include "app/scenes/scene_controller.h"
#include "data/config/game_config.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "events/season_pass/pass_popup.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "home/ended/ended_events_popup.h"
#include "net/events/live_event.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {
namespace {

using namespace QuorellPass;

extern const LiveEvents::Entry pass;

// Keys that still fly to the button aren't shown on it yet.
Progress Shown() { return QuorellPassConfig::ProgressOf(Data().goldenKeys - pass->gain); }

// Who has played keeps the button, locked, when the pass's level is raised later.
bool ShowsButton() {
    const bool hasPlayed = Data().goldenKeys > 0 || Data().IsGolden();
    return IsJoinedEvent() && (CanShowButton() || (hasPlayed && SystemRealTime::GetServerTimeSuccess()));
}

void Open() {
    CheckExpired();
    if (!IsJoinedEvent()) return;
    // The month may have ended while he sat at home: he hears of that before he sees the new pass.
    const bool isEndUntold = std::ranges::count(EventRuns::Untold(), &*pass, &EventRuns::Ended::event) > 0;
    if (isEndUntold) return Popups::Get<EndedEventsPopup>().ShowThen(&Open);
    SceneController::Instance().IapLogWhereState = IAPLogWhere::QuorellPass;
    Popups::Get<QuorellPassPopup>().OnShow();
}

// The badge counts what waits, or tells the tier, as the configuration wants it.
bool CountsRewards() { return GameConfig::Now().ZERURIR_PASS_NOTICE_NEW; }

bool HasNotice() { return CountsRewards() ? HasRewardToClaim() || !Data().IsGolden() : GetUnclaimedRewards() > 0; }

Words Count() {
    if (!CountsRewards()) return std::to_string(Shown().CurrentLevelClamped());
    const int waiting = GetUnclaimedRewards(Shown().tier) + HasFinalChestReward();
    return waiting > 0 ? Words(std::to_string(waiting)) : Words();
}

// The device knows by itself that a pass was left: its end is told without waiting for the next one.
DateTime End() { return IsJoinedEvent() ? DateTimeExtension::UtcDateTimeFromMilSecond(Data().expired) : DateTime::MaxValue(); }

// The bonus chest goes with its pass.
bool IsRewardDue() { return CanClaimReward() && (SecondsLeft() > 0 ? HasRewardToClaim() : GetUnclaimedRewards() > 0); }

void Show(std::function<void()> onClosed) { Popups::Get<QuorellPassPopup>().ShowThen(std::move(onClosed)); }

const LiveEvents::Entry pass{{
    .name = std::string(Name),
    .unlockLevel = &LevelUnlock,
    .status = {"quorellpassInfo", &EventStatus::AsMessage<ScQuorellPassInfo>},
    .run = {.end = &End,
            .reached = [] { return Data().goldenKeys > 0 ? std::optional(Now().CurrentLevelClamped()) : std::nullopt; },
            .told = [](int tier) { return Words::Of("9_Popups/ENDED.PASS", "You reached tier {N}.").With("{N}", tier); }},
    .afterWin = [](int) {
        const int before = Data().goldenKeys;
        CompleteLevel();
        pass->icon = KeyPicture();
        pass->gain += std::max(0, Data().goldenKeys - before);
    },
    .title = "Season Pass",
    .icon = "pass_key_0",
    .button = {.place = HomePlace::Left,
               .isShown = &ShowsButton,
               .hasNotice = &HasNotice,
               .secondsLeft = &SecondsLeft,
               .open = &Open,
               .needsServer = true,
               .picture = &KeyPicture,
               .count = &Count,
               .progress = [] { return Shown().Share(); },
               .onTimeUp = [] { CheckExpired(); },
               .lockedGround = UnlockGround::Yellow,
               .view = "events/season_pass/button",
               .waitsForItsTurn = false},
    .popups = {{HomeTurn::ForceClaimReward, "QuorellPass", [] { return ShowFirstTimeFlag() && IsJoinedEvent() && CanShowButton(); }, &Show, false},
               {HomeTurn::EventRewardCanClaim, "QuorellPass", &IsRewardDue, &Show}},
}};

const FeatureProducts products{{
    .products = {{std::string(ProductId), "9.99$"}, {std::string(UltimateProductId), "11.99$"}},
    .onGranted = [](int index) { TakePurchase(index == 1); },
    .eventId = [] { CheckExpired(false); return Data().eventId; },
    .isShownByTheShop = false,
    .isBuyerToldFirst = true,
}};

const StateValue state("pass", [] {
    Value::Map values;
    values["id"] = Value(Data().eventId);
    values["keys"] = Value(Data().goldenKeys);
    values["tier"] = Value(Now().tier);
    values["premium"] = Value(Data().IsGolden());
    values["secondsLeft"] = Value(SecondsLeft());
    values["ended"] = Value(Data().IsExpired());
    values["waiting"] = Value(GetUnclaimedRewards());
    values["chest"] = Value(Data().chestProgress);
    return Value(std::move(values));
});

const ScriptStep gain("gain #count keys", [](ScriptWords words) -> Task {
    IncreaseKeysForce(int(words.Number(0)));
    co_return;
});

}  // namespace
}  // namespace talmo
