#pragma once
// Runs one level at a time: loads it behind the cover, opens play, keeps the clock, counts what the hole catches
// and brings the level to its end.
//
// The ways a level can end wait in a queue and take effect one after the other: a win that comes while a bomb
// goes off counts only if the player plays on.
#include <deque>
#include <map>
#include <set>

#include "data/catalogue/item_types.h"
#include "engine/picture/material.h"
#include "foundation/singletons/singleton.h"
#include "gameplay/level_result.h"
#include "gameplay/level_run.h"
#include "gameplay/run/level_clock.h"
#include "level/map/level_map_data_base.h"

namespace talmo {

class BoardPhysics;
class Camera;
class CameraController;
class FloatingJoystick;
class InGameAssetsData;
class ItemInGame_Bomb;
class ItemInGame_Chrono;
class ItemInGame_Coin;
class ItemInGame_CoinBonus;
class ItemInGame_Event;
class ItemInGame_Food;
class ItemInGame_Lightning;
class LevelController;
class MagnetController;
class MapController;
class MeshRenderer;
class Particles;
class ZaduController;

// How a booster that is chosen before the level is paid for.
enum class PreBoosterUse { None = 0, Quantity = 1, Unlimited = 2 };

class InGameManager : public Singleton<InGameManager>, public LevelRun {
    COMPONENT(InGameManager, Singleton<InGameManager>);
    FIELD(Ref<talmo::LevelController>, levelController);
    FIELD(Ref<FloatingJoystick>, joystickController);
    FIELD(float, handleThreshold) = 0.001f;  // squared push below which the stick counts as released
    FIELD(Ref<talmo::ZaduController>, zaduController);
    FIELD(Ref<talmo::CameraController>, cameraController);
    FIELD(Ref<talmo::MapController>, mapController);
    FIELD(Ref<talmo::InGameAssetsData>, inGameAssetsData);
    FIELD(Ref<MagnetController>, magnetController);
    FIELD(Ref<BoardPhysics>, boardPhysics);
    FIELD(Ref<GameObject>, destroyTriggerGo);
    FIELD(std::vector<Ref<Particles>>, confetti);
    FIELD(Ref<MeshRenderer>, waterMeshRenderer);
    FIELD(Material, normalWaterMaterial);
    FIELD(Material, coinMapWaterMaterial);
    FIELD(Material, theme4WaterMaterial);
    FIELD(Ref<Camera>, cameraGeneral);

    // --- Start (level_start.cpp)
    void SetPreBooster(Booster_PowerUp_Type type, PreBoosterUse use) { preBoosters_[type] = use; }
    void SetDefaultLevel(int zaduLevel) { defaultZaduLevel_ = zaduLevel; }
    void PlayLevel(int level, bool resetProgressBar);
    void InitGame();
    void ReleaseAll();  // stops and clears the running level

    // --- Clock and outcomes (level_outcomes.cpp)
    const LevelClock& Clock() const { return clock_; }
    void IncreaseTime(int seconds, Vec3 from);
    void PlayOn_TimesUp(int seconds);
    void PlayOn_Exploded();
    void ShowFailPopup();
    void AutoWin();
    void StopOutcomes();  // forgets what waits in the queue; the status returns to Default
    void Pause();
    void Resume();
    void PlayPhaoGiayFx();  // confetti
    void SendResult(bool isWon);  // completes the result record and tells the game server
    bool IsUndecided() const { return isUndecided_; }  // life and streak are at stake, and no result was sent yet

    // --- What the hole catches (level_loot.cpp)
    void IncreaseExp(int exp);
    bool IsCompletedRequirement() const;
    void PlayCurrentLevelUp(bool smooth, bool normalizeZaduPositionOnScaling);
    void PlayCurrentSizeUpBooster(bool smooth, bool normalizeZaduPositionOnScaling);
    void PlayLevelUpFx();

    bool CanUpdateGame() const { return status_ == GameStatus::Playing; }
    void SetStatus(GameStatus status) { status_ = status; }
    bool IsPausing() const { return isPausing_; }
    Dict<int>& ItemRequire() const;  // what is left to catch, by item id
    const std::shared_ptr<LevelCustomRuntimeInfo>& CustomRuntimeInfo() const { return custom_; }
    int CoinEarned() const { return coinEarned_; }
    int PlayOnTime() const { return playOnTime_; }  // the price of playing on grows with it
    static int CacheWinStreak() { return cacheWinStreak_; }  // which this level goes on with, or ends
    int DefaultZaduLevel() const { return defaultZaduLevel_; }
    bool IsCoinMap() const;

    // Boosters keep their state here for the run to read.
    bool IsUsingBooster(Booster_PowerUp_Type type) const { return boostersInUse_.contains(type); }
    void SetUsingBooster(Booster_PowerUp_Type type, bool isUsing);
    int ScaleSizeBonus = 0;  // hole levels on top of the grown one
    // One rewarded ad a level for each booster, and for playing on after each kind of loss.
    std::set<Booster_PowerUp_Type> AdsBoosterUsed;
    bool AdsPlayOnTimeUpUsed = false, AdsPlayOnExplodedUsed = false;

    Signal<> OnStartNewLevelEvent, OnCompleteALevelEvent, OnZaduLevelUpEvent;
    Signal<Booster_PowerUp_Type, int> OnUsePowerUpsEvent, OnUseBoostersEvent;

    // --- LevelRun
    GameStatus GetStatus() const override { return status_; }
    int GameLevel() const override { return gameLevel_; }
    int ZaduLevel() const override;
    GameObject* ZaduGo() const override;
    LevelResultData& ResultData() override { return result_; }
    std::string DestroyTriggerName() const override;
    void CheckFirstMove() override;
    void OnCompleteStartingZoom() override;
    void Loot(ItemInGame& item) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Task IEPreloadAssets(bool resetProgressBar);
    void RaiseCover();
    Task Covered();
    Task PrepareLevel();
    Task IEPlaySlider();
    Task IEPlayBonusesBeforePlaying();
    void AdaptToPlayer();
    void ThinOutBoard();
    void ShowWater();
    void UsePreBooster(Booster_PowerUp_Type type, PreBoosterUse use);
    void StartPlayingGame();
    int CurrentSize() const;  // of the hole, with its bonus

    void SteerZadu();
    void AdvanceClock();
    void TimesUp();
    int TakeTicket();
    void StartWin(float delay);
    Task IEWin(int ticket, float delay);
    Task TakeEffect(int ticket, GameStatus status, const char* log);
    Task IETimesUp(int ticket);
    Task IEBombExploded(int ticket);
    Task Unpaused();
    void SaveWin(int stars, int coins, bool isSwept);
    void CountEventItems(bool isSwept);
    void CreditCoins(int coins, bool save) const;
    Task EndGameEffect();
    int CountStars() const;
    void PlayOn();

    template <class Item> bool LootAs(ItemInGame& item, void (InGameManager::*loot)(Item&));
    void LootFood(ItemInGame_Food& item);
    void LootBonusCoin(ItemInGame_CoinBonus& item);
    void LootCoin(ItemInGame_Coin& item);
    void LootBomb(ItemInGame_Bomb& item);
    void LootChrono(ItemInGame_Chrono& item);
    void LootLightning(ItemInGame_Lightning& item);
    void LootEventItem(ItemInGame_Event& item);
    void TellCatch(ItemInGame& item);
    void WinWhenBoardIsEmpty();
    void OnLevelUpInvoke();
    void PlayLevelUp(int newLevel, bool smooth, bool normalizeZaduPositionOnScaling, bool isLevelUp);

    GameStatus status_ = GameStatus::Default;
    int gameLevel_ = 1;
    int defaultZaduLevel_ = 1;
    std::map<Booster_PowerUp_Type, PreBoosterUse> preBoosters_;
    std::set<Booster_PowerUp_Type> boostersInUse_;
    LevelResultData result_;
    bool isUndecided_ = false;
    std::shared_ptr<LevelCustomRuntimeInfo> custom_;
    static inline int cacheWinStreak_ = 0;  // a level that is left without a win ends the streak

    LevelClock clock_;
    bool isPausing_ = false;
    bool isPlayingIncreaseTimer_ = false;
    int timeBonuses_ = 0;
    bool isZaduMoved_ = false;

    int winLoseCount_ = 0;
    std::deque<int> winLoseQueue_;
    int bombLoot_ = 0;
    int playOnTime_ = 1;
    int coinEarned_ = 0;
    bool isCovered_ = true;
    TaskHandle win_, timesUp_, bombExploded_, preload_, loadingBar_;
};

}  // namespace talmo
