/*
 * Gives the run one place to send its events, whether or not a screen is there to show them. A
 * screen derives from the class and calls BecomeCurrent(); the run then reaches it through
 * Current() and the overrides take effect. Calls go from level set-up through play to the end, and
 * some hand over a callback that the run's own progress depends on.
 */
#pragma once
// What the level run tells the screen over the board. Without a screen nothing happens, and what it waits for
// is done at once.
#include <functional>
#include <string>

#include "data/catalogue/item_types.h"
#include "level/map/level_map_data_base.h"

namespace talmo {

class ItemInGame;
class ItemInGame_Coin;
class ItemInGame_CoinBonus;
class ItemInGame_Food;

class LevelHud {
public:
    static LevelHud& Current();

    // --- A level is set up
    virtual void ForceEndAllBooster() {}
    virtual void InitObjectives(const Dict<int>& itemRequires) { (void)itemRequires; }
    virtual void InitBonusCoinObjective() {}
    virtual void InitEventItemAndGolds(const Dict<int>& onBoard) { (void)onBoard; }
    virtual void InitTimer(bool showStars) { (void)showStars; }
    virtual void InitBoosters() {}
    virtual void RefreshUIByMapType(LevelMapDataBase::MapType type) { (void)type; }
    // The default callback is empty, and calling an empty std::function throws, so an override
    // must test it first.
    virtual void ShowObjectivesAnim(float delay, std::function<void()> onComplete = {}) { (void)delay, (void)onComplete; }
    virtual void UnlockUI() {}

    // --- It is played
    virtual void SetTime(float secondsLeft, bool refreshWarning) { (void)secondsLeft, (void)refreshWarning; }
    virtual void SetFill(float percent01) { (void)percent01; }
    virtual void LootAFood(ItemInGame_Food& item) { (void)item; }
    virtual void LootAnObjective(ItemInGame_Food& item) { (void)item; }
    virtual void LootACoin(ItemInGame_Coin& item) { (void)item; }
    virtual void LootABonusCoin(ItemInGame_CoinBonus& item) { (void)item; }
    virtual void LootAnEventItem(ItemInGame& item) { (void)item; }
    virtual void ShowExpIncrease(int exp, Vec3 position) { (void)exp, (void)position; }
    // The run's clock stands until the callbacks here and in ShowIncreaseTime have run, so an
    // override must call them in the end.
    virtual void ShowTimerIncreaseFx(Vec3 from, std::function<void()> onArrive) { (void)from, onArrive(); }
    virtual void ShowIncreaseTime(float from, int seconds, float duration, std::function<void()> onComplete) {
        (void)from, (void)seconds, (void)duration, onComplete();
    }
    virtual void ShowLevelUpText(std::function<void()> onComplete) { onComplete(); }
    virtual void ForceEndBooster(Booster_PowerUp_Type type) { (void)type; }

    // --- It ends
    virtual void FadeOutUI(float duration) { (void)duration; }
    // The win waits until this is false.
    virtual bool IsPlayingAnim() const { return false; }
    virtual void ReleaseAll() {}

protected:
    LevelHud() = default;
    virtual ~LevelHud();
    // The latest caller wins; an earlier screen does not come back when it goes.
    void BecomeCurrent() { current_ = this; }

private:
    static inline LevelHud* current_ = nullptr;
};

}  // namespace talmo
