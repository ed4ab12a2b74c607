// The golden treasure's place in the game.
#include "app/counters/pending_rewards.h"
#include "app/downloads/resource_manager.h"
#include "app/popups/popups_loader.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "engine/script/state.h"
#include "events/golden_treasure/golden_treasure_controller.h"
#include "events/golden_treasure/golden_treasure_popups.h"
#include "events/golden_treasure/golden_treasure_progress.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Treasure = GoldenTreasureController;

// Tells the live event code how to reach this event through functions that are called when needed.
// Joining is tried before a level and points are banked after a win. The button stays while banked
// points wait to be played, even when the ladder is complete; otherwise it needs an unfinished
// ladder and seconds left. Those seconds run two past the end, so the request sent when they are
// up goes out after the edition is over. The reached score is reported as 0 once the event no
// longer runs for this player.
const LiveEvents::Entry goldenTreasure{{
    .name = std::string(Treasure::Name),
    .unlockLevel = &Treasure::LevelUnlock,
    .takesPart = &Treasure::IsInEvent,
    .status = {"checkGoldenTreasureData", &EventStatus::AsMessage<SCGoldenTreasureData>},
    .item = {.id = &Treasure::ItemId,
             .drawAmount = [] { return GameConfigService::TreasureHuntConfigHandler().GetRandomAmount(); },
             .needs = EventItem::Link::None},
    .run = {.end = &Treasure::End,
            .reached = [] { return EventRun::Some(Treasure::IsInEvent() ? Treasure::BankedScore() : 0); }},
    .beforeLevel = &Treasure::CheckAndResetAll_JoinEvent,
    .afterWin = [](int) { Treasure::DoSomethingAfterCompleteLevel(); },
    .forget = &Treasure::Forget,
    .title = "Golden Treasure",
    .icon = "trophy",
    .button = {.place = HomePlace::AbovePlay,
               .icon = "trophy",  // of an edition that has ended: the event's own icon is the running one's item
               .isShown = [] { return Treasure::HasAnimation() || (Treasure::SecondsToNextEdition() > 0 && !Treasure::IsCompleteEvent()); },
               .secondsLeft = &Treasure::SecondsToNextEdition,
               .open = [] { Popups::Get<GoldenTreasurePopup>().OnShow(); },
               .picture = [] { return ResourceManager::ItemIcon(Treasure::ItemId()).Name(); },
               .count = [] { return GoldenTreasureProgress::Now().Count(); },
               .progress = [] { return GoldenTreasureProgress::Now().Share(); },
               .onTimeUp = [] { CSGoldenTreasureData().Send(); },
               .lockedGround = UnlockGround::Blue,
               .view = "events/golden_treasure/bar",
               .waitsForItsTurn = false},
    .popups = {{HomeTurn::ForceClaimReward, "Treasure_Hunt", &Treasure::HasAnimation, &GoldenTreasureProgress::PlayAtHome, false, false}},
}};

// Makes the saved and the displayed side of the event readable side by side under "golden".
const StateValue state("golden", [] {
    const GoldenTreasureData& saved = DataManager::Instance().Events().goldenTreasureData;
    Value::Map values;
    // The edition the player joined last, which can lag behind the one the server has announced.
    values["edition"] = Value(saved.eventJoinIndex);
    values["score"] = Value(saved.score);
    // The number of milestones passed, which is also the index of the next one.
    values["milestones"] = Value(saved.progress);
    // Differs from the score while a win is banked but not yet played.
    values["shown"] = Value(Treasure::ShownScore());
    values["hidden"] = Value(PendingRewards::Of(RewardItemType::Coin));  // coins that their counter doesn't show yet
    // Turns false when the last milestone is passed, even if the edition has time left.
    values["runs"] = Value(Treasure::IsInEvent());
    return Value(std::move(values));
});

}  // namespace
}  // namespace talmo
