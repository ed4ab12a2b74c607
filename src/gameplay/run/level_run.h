#pragma once
// What the hole, the items, the magnet and the camera need of the level being played. InGameManager implements it.
#include <string>

#include "engine/core/type.h"

namespace talmo {

class GameObject;
class ItemInGame;
class ItemInGame_Bomb;
class ItemInGame_Chrono;
class ItemInGame_Coin;
class ItemInGame_CoinBonus;
class ItemInGame_Event;
class ItemInGame_Food;
class ItemInGame_Lightning;

ENUM(GameStatus, Default = 0, LoadingAsset = 5, Playing = 10, Win = 30, Lose = 40)

class LevelRun {
public:
    static LevelRun* Current() { return current_; }  // null outside the play scene

    virtual GameStatus GetStatus() const = 0;
    virtual int GameLevel() const = 0;  // the level being played, from 1
    virtual int ZaduLevel() const = 0;  // the hole's level by its growth points, from 1
    virtual GameObject* ZaduGo() const = 0;
    virtual std::string DestroyTriggerName() const = 0;

    virtual void CheckFirstMove() = 0;          // the hole moved; the first time starts the clock
    virtual void OnCompleteStartingZoom() = 0;  // the player may use the level's controls

    // An item reached a kill volume. It is switched off already; the board forgets it, then its kind is counted.
    virtual void DeActiveItem(ItemInGame& item) = 0;
    virtual void LootFood(ItemInGame_Food& item) = 0;
    virtual void LootBonusCoin(ItemInGame_CoinBonus& item) = 0;
    virtual void LootCoin(ItemInGame_Coin& item) = 0;
    virtual void LootBomb(ItemInGame_Bomb& item) = 0;
    virtual void DespawnBombOnly(ItemInGame_Bomb& item) = 0;  // fell off the board beside the hole
    virtual void LootChrono(ItemInGame_Chrono& item) = 0;
    virtual void LootLightning(ItemInGame_Lightning& item) = 0;
    virtual void LootEventItem(ItemInGame_Event& item) = 0;

protected:
    LevelRun() { current_ = this; }
    virtual ~LevelRun() {
        if (current_ == this) current_ = nullptr;
    }

private:
    static inline LevelRun* current_ = nullptr;
};

}  // namespace talmo
