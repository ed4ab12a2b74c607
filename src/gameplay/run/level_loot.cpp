// What each caught item is worth, and how the hole grows by it.
#include "data/config/game_config_service.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/camera/camera_controller.h"
#include "gameplay/hole/level_controller.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_effects.h"
#include "gameplay/items/items.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/level_hud.h"
#include "gameplay/run/run_neighbours.h"
#include "level/board/map_controller.h"
#include "net/events/live_event.h"

namespace talmo {

// Tries one kind: the pointer cast gives null for a wrong kind. True means that the kind matched,
// not that the catch counted, so a bonus coin ignored by its handler is not tried again as a food.
template <class Item>
bool InGameManager::LootAs(ItemInGame& item, void (InGameManager::*loot)(Item&)) {
    auto* known = dynamic_cast<Item*>(&item);
    if (known) (this->*loot)(*known);
    return known;
}

// Stops at the first kind that matches, so a derived kind must stand before its base. An item of
// none of these kinds changes nothing.
void InGameManager::Loot(ItemInGame& item) {
    LootAs(item, &InGameManager::LootBonusCoin) ||  // a food too, and more than that
        LootAs(item, &InGameManager::LootFood) || LootAs(item, &InGameManager::LootCoin) ||
        LootAs(item, &InGameManager::LootBomb) || LootAs(item, &InGameManager::LootChrono) ||
        LootAs(item, &InGameManager::LootLightning) || LootAs(item, &InGameManager::LootEventItem);
}

// Comes first, as the catch may win the level, whose report tells of it.
void InGameManager::TellCatch(ItemInGame& item) {
    GameSounds::playOneShot("Eat_Item");
    GameSounds::itemImpact();
    LevelReports::itemCaught.RaiseGuarded(item.Data()->id);
}

// Once the level is won, later catches no longer grow the hole.
void InGameManager::IncreaseExp(int exp) {
    if (status_ != GameStatus::Win) levelController->IncreaseExp(exp);
}

// An empty list counts as completed too, but LootFood asks only after it has lowered a count.
bool InGameManager::IsCompletedRequirement() const {
    const auto& left = ItemRequire();
    return std::none_of(left.begin(), left.end(), [](const auto& entry) { return entry.second > 0; });
}

// --- By kind --------------------------------------------------------------------------------------

void InGameManager::LootFood(ItemInGame_Food& item) {
    TellCatch(item);
    LevelHud& hud = LevelHud::Current();
    IncreaseExp(item.data.score);
    hud.LootAFood(item);
    // Find gives a pointer into the board's own counts, so the decrement below is seen by
    // IsCompletedRequirement. An objective already at 0 stays in the list and is still reported
    // while the compass is in use.
    if (int* left = ItemRequire().Find(item.data.id)) {
        if (IsUsingBooster(Booster_PowerUp_Type::Compass)) LevelReports::compassItemCaught(item);
        // Keeps the count from going below 0: with 1 left, the first catch makes it 0, and a
        // second one brings only score.
        if (*left > 0) {
            --*left;
            hud.LootAnObjective(item);
            zaduController->effects->PlayLootAnObjective();
            EventManager::Instance().OnTUT(4);  // of interest only at the lesson's step before it
            if (IsCompletedRequirement()) {
                LevelReports::refreshSegment();
                StartWin(1);
            }
        }
    }
}

void InGameManager::LootCoin(ItemInGame_Coin& item) {
    TellCatch(item);
    coinEarned_ += item.data.amount;
    LevelHud::Current().LootACoin(item);
    // On other maps coins are a mere extra; here clearing the board is the goal.
    if (IsCoinMap()) WinWhenBoardIsEmpty();
}

void InGameManager::LootBonusCoin(ItemInGame_CoinBonus& item) {
    // A bonus coin that falls in after the level was decided brings neither coins nor growth.
    if (status_ != GameStatus::Playing) return;
    TellCatch(item);
    IncreaseExp(item.data.score);
    LevelHud::Current().LootABonusCoin(item);
    // A score of 5 adds 10 points in all, 5 through each call.
    levelController->IncreaseExp(item.data.score);  // a bonus coin counts twice for growth
    coinEarned_ += item.data.coin;
    WinWhenBoardIsEmpty();
    zaduController->effects->PlayLootAnObjective();
}

void InGameManager::WinWhenBoardIsEmpty() {
    // Relies on the board having forgotten the caught item before its kind is counted, or the last
    // one would still be found here.
    if (!mapController->IsObjectsEmpty()) return;
    LevelReports::refreshSegment();
    StartWin(1);
}

void InGameManager::LootLightning(ItemInGame_Lightning& item) {
    int exp = GameConfigService::GetLightningPowerExp();
    IncreaseExp(exp);
    zaduController->effects->PlayLightning();
    GameSounds::play("Booster_Lightning");
    LevelHud::Current().ShowExpIncrease(exp, item.Owner().Position());
    // Lightnings used before the start are counted apart, in pre_lighting.
    ++result_.winstreak_lighting;
    TellCatch(item);
}

void InGameManager::LootChrono(ItemInGame_Chrono& item) {
    // Adds the seconds at once, but also halts the clock until the screen has shown them.
    IncreaseTime(GameConfigService::GetChronoPowerSeconds(), item.Owner().Position());
    ++result_.winstreak_chrono;
    TellCatch(item);
}

void InGameManager::LootEventItem(ItemInGame_Event& item) {
    GameSounds::play("Coin_Pickkup");
    if (status_ != GameStatus::Win) LiveEvents::CatchItem(item.event);  // after a win it is counted already
    LevelHud::Current().LootAnEventItem(item);
}

// --- Growing --------------------------------------------------------------------------------------

void InGameManager::OnLevelUpInvoke() {
    // Bound to the growth controller's event in OnCreate. The run's own listeners hear of the new
    // level before the reports do.
    OnZaduLevelUpEvent.RaiseGuarded();
    LevelReports::holeGrew.RaiseGuarded();
}

void InGameManager::PlayCurrentLevelUp(bool smooth, bool normalizeZaduPositionOnScaling) {
    // CurrentSize() is the growth level plus the booster's bonus, so level 3 with a bonus of 1
    // plays size 4.
    PlayLevelUp(CurrentSize(), smooth, normalizeZaduPositionOnScaling, true);
}
void InGameManager::PlayCurrentSizeUpBooster(bool smooth, bool normalizeZaduPositionOnScaling) {
    PlayLevelUp(CurrentSize(), smooth, normalizeZaduPositionOnScaling, false);
}

// Brings hole, speed and camera to the same size; isLevelUp matters to the camera alone, which is
// told whether growth or a booster was the cause.
void InGameManager::PlayLevelUp(int newLevel, bool smooth, bool normalizeZaduPositionOnScaling, bool isLevelUp) {
    Log::Info("Play Level Up: " + std::to_string(newLevel));
    GameSounds::play("Size_Up");
    if (smooth) zaduController->PlayScaleZaduSmoother(newLevel, normalizeZaduPositionOnScaling);
    else zaduController->PlayScaleZadu(newLevel, normalizeZaduPositionOnScaling);
    zaduController->SetNewSpeed(newLevel);
    cameraController->PlaySize(newLevel, isLevelUp);
    // Size 1 is no growth. A size booster at level 1 gives size 2 and so gets here as well.
    if (newLevel > 1) EventManager::Instance().OnTUT(6);
}

void InGameManager::PlayLevelUpFx() {
    zaduController->effects->PlayLevelUpFx();
    LevelHud::Current().ShowLevelUpText([] { Log::Info("Level up roi"); });
}

}  // namespace talmo
