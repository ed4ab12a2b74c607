/*
 * Runs the timed boosters from one table whose rows carry both the fixed settings and the running
 * countdown. Start counts the use, marks the booster as in use, calls the row's begin function and
 * hands a countdown to the run. The countdown or a forced end then clears the mark and calls the
 * row's end function, so the two ways out share one path. Magnet, growth and speed act on the
 * run's objects directly, while compass and freeze speak through signals. The compass targets are
 * drawn at random from what the board offers.
 */
#include "gameplay/boosters/level_boosters.h"

#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/script/state.h"
#include "foundation/common/some_common_function.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_effects.h"
#include "gameplay/items/magnet_controller.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/level_hud.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo::LevelBoosters {
namespace {

constexpr int kSizeUpLevels = 2;
constexpr int kCompassTargets = 6;

// The uses member points into the level's result, so that Start can count any booster with the
// same line. The countdown handle makes a row mutable and allows one countdown for each type.
struct Booster {
    Booster_PowerUp_Type type;
    int LevelResultData::*uses;
    std::string_view sound;  // growing has its own
    void (*begin)(InGameManager& run, float seconds);
    void (*end)(InGameManager& run, bool isForced);
    TaskHandle countdown = {};
};

Booster boosters[] = {
    {Booster_PowerUp_Type::SizeUp, &LevelResultData::size_up, "",
     [](InGameManager& run, float) {
         run.ScaleSizeBonus = kSizeUpLevels;
         run.PlayCurrentSizeUpBooster(false, true);
         run.zaduController->effects->PlaySizeUpFx();
     },
     [](InGameManager& run, bool) {
         run.ScaleSizeBonus = 0;
         run.PlayCurrentSizeUpBooster(true, false);
     }},
    {Booster_PowerUp_Type::Magnet, &LevelResultData::magnet, "Booster_Magnet",
     [](InGameManager& run, float) {
         run.zaduController->effects->StartMagnetFx();
         run.magnetController->StartEffect(1, -1);
     },
     [](InGameManager& run, bool) {
         run.zaduController->effects->EndMagnetFx();
         run.magnetController->EndEffect();
     }},
    {Booster_PowerUp_Type::Compass, &LevelResultData::compass, "Booster_Compass",
     [](InGameManager& run, float) { compassStarted(InitCompassList(*run.mapController, kCompassTargets)); },
     [](InGameManager&, bool) { compassEnded(); }},
    // The clock itself asks whether it is frozen.
    {Booster_PowerUp_Type::Freeze, &LevelResultData::freeze_time, "Booster_Freeze",
     [](InGameManager&, float seconds) { freezeStarted(seconds); },
     [](InGameManager&, bool isForced) {
         // Listeners were told the length at the start, so running out needs no signal; an early
         // end does.
         if (isForced) freezeForceEnded();
     }},
    {Booster_PowerUp_Type::SpeedUp, &LevelResultData::speed_up, "Booster_Speed",
     [](InGameManager& run, float) {
         const int percent = GameConfig::Now().SPEED_UP_BONUS_VALUE;
         // A bonus of 30 percent gives a factor of 1.3.
         run.zaduController->SetSpeedBonusFactor(1 + float(percent) / 100);
         run.zaduController->effects->StartSpeedUpFx();
     },
     [](InGameManager& run, bool) {
         run.zaduController->SetSpeedBonusFactor(1);
         run.zaduController->effects->EndSpeedUpFx();
     }},
};

// Null for a type without a row, on which Start and the public ForceEnd do nothing.
Booster* Find(Booster_PowerUp_Type type) {
    const auto found = std::ranges::find(boosters, type, &Booster::type);
    return found == std::end(boosters) ? nullptr : found;
}

// The mark goes first, so whatever the end function sets off already finds the booster not in use.
void End(Booster& booster, bool isForced) {
    InGameManager& run = InGameManager::Instance();
    run.SetUsingBooster(booster.type, false);
    booster.end(run, isForced);
}

// In game time: it waits for a pause to end, but not for a frozen clock.
Task IEUpdateUIBooster(Booster& booster, float duration) {
    // The bar shows the share that is left: 7.5 of 10 seconds gives 0.75. A duration of 0 skips
    // the loop, and with it the division by zero.
    for (float left = duration; left > 0; left -= Time::Delta()) {
        LevelHud::Current().ShowBoosterLeft(booster.type, left / duration);
        co_await NextFrame();
    }
    // The last pass of the loop showed a share above 0, so the empty bar has to be set here.
    LevelHud::Current().ShowBoosterLeft(booster.type, 0);
    End(booster, false);
}

void ForceEnd(Booster& booster) {
    if (InGameManager::IsNullUnchecked()) return;
    // Has to be read before the countdown is stopped, which would change the answer. The end
    // function is called for a booster that was running and no other, while the display is reset
    // either way.
    const bool runs = booster.countdown.IsRunning() || InGameManager::Instance().IsUsingBooster(booster.type);
    booster.countdown.Stop();
    LevelHud::Current().ForceEndBooster(booster.type);
    if (runs) End(booster, true);
}

const Fill forceEndBoosters(LevelExtras::forceEndBoosters, [] { ForceEndBoosters(); });

// Reports a stock of 0 for each booster while there is no data manager to ask.
const StateValue stock("boosters", [] {
    Value value;
    for (const Booster& booster : boosters)
        value[std::string(NameOf(booster.type))] =
            DataManager::IsNull() ? 0 : DataManager::Instance().GetBoosterQuantityByType(booster.type);
    return value;
});
const StateValue inUse("boostersInUse", [] {
    std::string names;
    for (const Booster& booster : boosters)
        if (!InGameManager::IsNullUnchecked() && InGameManager::Instance().IsUsingBooster(booster.type))
            names += (names.empty() ? "" : ",") + std::string(NameOf(booster.type));
    return Value(names.empty() ? "none" : names);
});

}  // namespace

void Start(Booster_PowerUp_Type type) {
    InGameManager& run = InGameManager::Instance();
    Booster* booster = Find(type);
    // Leaves before anything is counted, so a second start neither adds a use nor renews the time.
    if (!booster || run.IsUsingBooster(type)) return;
    ++(run.ResultData().*booster->uses);
    // Marked before the begin function, the sound and the event, so that code they reach sees the
    // booster in use.
    run.SetUsingBooster(type, true);
    // A type without a configured duration gets 0 seconds, and its countdown ends it without a
    // wait.
    const float seconds = float(GameConfigService::BoosterDuration(type).value_or(0));
    booster->begin(run, seconds);
    if (!booster->sound.empty()) GameSounds::play(booster->sound);
    // Keeping the handle is what lets ForceEnd stop this countdown; otherwise it would end the
    // booster a second time later.
    booster->countdown = run.StartTask(IEUpdateUIBooster(*booster, seconds));
    run.OnUseBoostersEvent.RaiseGuarded(type, 1);
}

void ForceEnd(Booster_PowerUp_Type type) {
    if (Booster* booster = Find(type)) ForceEnd(*booster);
}

void ForceEndBoosters() {
    for (Booster& booster : boosters) ForceEnd(booster);
}

CompassTargets InitCompassList(const MapController& board, int amount) {
    // The result holds its lists by value, so shuffling and cutting them leaves the board's own
    // lists as they are.
    CompassTargets targets{board.GetObjectiveItemList(false), board.GetObjectiveItemTransformList()};
    const int items = int(targets.items.size()), placements = int(targets.placements.size());
    amount = std::min(amount, items + placements);
    // Some of both kinds, and more of the one of which there is more.
    int fromItems, fromPlacements;
    // The draw is made for the shorter list and the longer one fills up the rest. With 4 items, 10
    // placements and an amount of 6, a draw of 1 item leaves 5 placements.
    if (items < placements) {
        fromItems = Random::Range(0, std::min(amount, items));
        fromPlacements = amount - fromItems;
    } else {
        fromPlacements = Random::Range(0, std::min(amount, placements));
        fromItems = amount - fromPlacements;
    }
    const auto choose = [](auto& list, int count) {
        SomeCommonFunction::Shuffle(list);
        // The rest can exceed the longer list: 2 items and 3 placements make an amount of 5, and a
        // draw of 0 items asks for 5 placements. The limit then keeps the 3 there are, where
        // resize would add blank entries.
        list.resize(std::size_t(std::min(count, int(list.size()))));
    };
    choose(targets.items, fromItems);
    choose(targets.placements, fromPlacements);
    return targets;
}

}  // namespace talmo::LevelBoosters
