#pragma once
// The kinds of board items. What each is worth, the level run knows (gameplay/run/level_loot.cpp).
#include "gameplay/items/item_affected_by_magnet.h"
#include "gameplay/items/item_props.h"

namespace talmo {

// Rests until the hole comes near, a moving item hits it or the magnet pulls it.
class ItemInGame_Food : public ItemInGameAffectedByMagnet {
    COMPONENT(ItemInGame_Food, ItemInGameAffectedByMagnet);
    FIELD(FoodInGameProps, data);
    FoodInGameProps* Data() const override { return const_cast<FoodInGameProps*>(&data); }
    bool IsFood() const override { return true; }
    void OnTriggerEnter(Collider& other) override;
};

class ItemInGame_CoinBonus : public ItemInGame_Food {
    COMPONENT(ItemInGame_CoinBonus, ItemInGame_Food);
    FIELD(CoinBonusInGameProps, data);  // in place of the food's
    static constexpr std::string_view CoinBonusObjectiveId = "cb";
    CoinBonusInGameProps* Data() const override { return const_cast<CoinBonusInGameProps*>(&data); }
};

class ItemInGame_Coin : public ItemInGameAffectedByMagnet {
    COMPONENT(ItemInGame_Coin, ItemInGameAffectedByMagnet);
    FIELD(CoinInGameProps, data);
    CoinInGameProps* Data() const override { return const_cast<CoinInGameProps*>(&data); }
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
    void OnTriggerEnter(Collider& other) override;

private:
    void LeanTo(const GameObject& zadu);
};

class ItemInGame_WinStreakItem : public PlainItem {
    COMPONENT(ItemInGame_WinStreakItem, PlainItem);
};
class ItemInGame_Chrono : public ItemInGame_WinStreakItem {
    COMPONENT(ItemInGame_Chrono, ItemInGame_WinStreakItem);
};
class ItemInGame_Lightning : public ItemInGame_WinStreakItem {
    COMPONENT(ItemInGame_Lightning, ItemInGame_WinStreakItem);
};

// A live event's item.
class ItemInGame_Event : public PlainItem {
    COMPONENT(ItemInGame_Event, PlainItem);
    FIELD(std::string, event);  // its name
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
