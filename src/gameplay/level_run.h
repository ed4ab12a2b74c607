#pragma once
// What the hole, the items, the camera and the difficulty need of the level being played. InGameManager implements it.
#include <string>

#include "engine/core/type.h"

namespace talmo {

class GameObject;
class ItemInGame;
struct LevelResultData;

ENUM(GameStatus, Default = 0, LoadingAsset = 5, Playing = 10, Win = 30, Lose = 40)

class LevelRun {
public:
    static LevelRun* Current() { return current_; }  // null outside the play scene

    virtual GameStatus GetStatus() const = 0;
    virtual int GameLevel() const = 0;  // the level being played, from 1
    virtual int ZaduLevel() const = 0;  // the hole's level by its growth points, from 1
    virtual GameObject* ZaduGo() const = 0;
    virtual LevelResultData& ResultData() = 0;
    virtual std::string DestroyTriggerName() const = 0;

    virtual void CheckFirstMove() = 0;          // the hole moved; the first time starts the clock
    virtual void OnCompleteStartingZoom() = 0;  // the player may use the level's controls

    virtual void Loot(ItemInGame& item) = 0;  // the hole caught it; it has left the board already

protected:
    LevelRun() { current_ = this; }
    virtual ~LevelRun() {
        if (current_ == this) current_ = nullptr;
    }

private:
    static inline LevelRun* current_ = nullptr;
};

}  // namespace talmo
