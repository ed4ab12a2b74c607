#pragma once
// The kinds of board items. Each hands itself to the level run when it was caught.
#include "gameplay/items/item_affected_by_magnet.h"
#include "gameplay/items/item_props.h"

namespace talmo {

class LevelRun;

// Rests until the hole comes near, a moving item hits it or the magnet pulls it.
class ItemInGame_Food : public ItemInGameAffectedByMagnet {
    COMPONENT(ItemInGame_Food, ItemInGameAffectedByMagnet);
    FIELD(FoodInGameProps, data);
    FoodInGameProps* Data() const override { return const_cast<FoodInGameProps*>(&data); }
    bool IsFood() const override { return true; }
    void OnDeSpawnItem() override;
    void OnTriggerEnter(Collider& other) override;
};

class ItemInGame_CoinBonus : public ItemInGame_Food {
    COMPONENT(ItemInGame_CoinBonus, ItemInGame_Food);
    FIELD(CoinBonusInGameProps, data);  // in place of the food's
    static constexpr std::string_view CoinBonusObjectiveId = "cb";
    CoinBonusInGameProps* Data() const override { return const_cast<CoinBonusInGameProps*>(&data); }
    void OnDeSpawnItem() override;
};

class ItemInGame_Coin : public ItemInGameAffectedByMagnet {
    COMPONENT(ItemInGame_Coin, ItemInGameAffectedByMagnet);
    FIELD(CoinInGameProps, data);
    CoinInGameProps* Data() const override { return const_cast<CoinInGameProps*>(&data); }
    void OnDeSpawnItem() override;
};

// A pulled item that is worth nothing but what its class does.
class PlainItem : public ItemInGameAffectedByMagnet {
    COMPONENT(PlainItem, ItemInGameAffectedByMagnet);
    FIELD(ItemInGameProps, data);
    ItemInGameProps* Data() const override { return const_cast<ItemInGameProps*>(&data); }
};

// Leans toward the hole as soon as that comes near. One that falls off the board elsewhere does not explode.
class ItemInGame_Bomb : public PlainItem {
    COMPONENT(ItemInGame_Bomb, PlainItem);
    bool goToZadu = false;  // it leans already
    void Init(const std::shared_ptr<ItemTransformData>& placement) override;
    void OnDeSpawnItem() override;
    void OnTriggerEnter(Collider& other) override;

private:
    void LeanTo(const GameObject& zadu);
};

class ItemInGame_WinStreakItem : public PlainItem {
    COMPONENT(ItemInGame_WinStreakItem, PlainItem);
};
class ItemInGame_Chrono : public ItemInGame_WinStreakItem {
    COMPONENT(ItemInGame_Chrono, ItemInGame_WinStreakItem);
    void OnDeSpawnItem() override;
};
class ItemInGame_Lightning : public ItemInGame_WinStreakItem {
    COMPONENT(ItemInGame_Lightning, ItemInGame_WinStreakItem);
    void OnDeSpawnItem() override;
};

// The items of live events.
class ItemInGame_Event : public PlainItem {
    COMPONENT(ItemInGame_Event, PlainItem);
    void OnDeSpawnItem() override;

protected:
    virtual void Loot(LevelRun&) {}
};
class ItemInGame_EventHiddenTreasure : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventHiddenTreasure, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventPinBall : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventPinBall, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventParty : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventParty, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventStarTournament : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventStarTournament, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventDuel : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventDuel, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventTeamCollection : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventTeamCollection, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventTowerClimb : public ItemInGame_Event {
    COMPONENT(ItemInGame_EventTowerClimb, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};
class ItemInGame_EventTreasureHunt : public ItemInGame_Event {  // the golden treasure's
    COMPONENT(ItemInGame_EventTreasureHunt, ItemInGame_Event);
    void Loot(LevelRun& run) override;
};

// Stands for an item that the level decides on while it is played; the magnet leaves it alone.
class ItemInGame_SpecialFood : public ItemInGame {
    COMPONENT(ItemInGame_SpecialFood, ItemInGame);
    FIELD(SpecialFoodInGameProps, data);
    SpecialFoodInGameProps* Data() const override { return const_cast<SpecialFoodInGameProps*>(&data); }
};

// A moving item that wakes the resting ones it hits.
class ItemInGameActiveCollisionPhysic : public CollisionListener {
    COMPONENT(ItemInGameActiveCollisionPhysic, CollisionListener);
    FIELD(Ref<Body>, rigid);  // none: the one on its own object
    void OnCollisionEnter(const Collision& collision) override;

protected:
    void OnCreate() override;
};

}  // namespace talmo
