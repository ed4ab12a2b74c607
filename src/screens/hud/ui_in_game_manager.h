#pragma once
// The head of the HUD over a running level. It keeps no state of the level: the level run tells it what to show.
#include "engine/core/hook.h"
#include "engine/motion/tween.h"
#include "foundation/singletons/singleton.h"
#include "gameplay/run/level_hud.h"

namespace talmo {

class Animator;
class Button;
class FlyRewards;
class Group;
class Image;
class Text;
class UIBooster;
class UIEventItemsAndGoldsPanel;
class UIExpIncreaseController;
class UIIncreaseTimePanel;
class UILevelUpText;
class UIObjectivesPanel;
class UITimerFill;

class UIInGameManager : public Singleton<UIInGameManager>, public LevelHud {
    COMPONENT(UIInGameManager, Singleton<UIInGameManager>);
    FIELD(Ref<UIIncreaseTimePanel>, increaseTimePanel);
    FIELD(Ref<Text>, timerTmp);
    FIELD(Ref<UITimerFill>, timerFill);
    FIELD(Ref<UIObjectivesPanel>, objectivesPanel);
    FIELD(Ref<UIEventItemsAndGoldsPanel>, eventItemsAndGoldsPanel);
    FIELD(Ref<UIExpIncreaseController>, expIncreaseController);
    FIELD(Ref<UILevelUpText>, levelUpText);
    FIELD(Ref<Button>, pauseButton);
    FIELD(Ref<Button>, removeAdsBtn);
    FIELD(Ref<Button>, miniShopBtn);
    FIELD(Ref<GameObject>, lockInGameGo);
    FIELD(Ref<GameObject>, boosterField);       // there are no boosters on coin maps
    FIELD(std::vector<Ref<UIBooster>>, boosters);
    FIELD(Ref<FlyRewards>, flyRewards);          // brings what was bought to the boosters
    FIELD(Ref<Group>, canvasGroup);
    FIELD(Ref<Image>, warningImage);
    FIELD(Ref<Animator>, clockDecor);           // its state `animation` runs in the last ten seconds

    // --- LevelHud
    void ForceEndAllBooster() override;
    void InitObjectives(const Dict<int>& itemRequires) override;
    void InitBonusCoinObjective() override;
    void InitEventItemAndGolds(const Dict<int>& onBoard) override;
    void InitTimer(bool showStars) override;
    void InitBoosters() override;
    void RefreshUIByMapType(LevelMapDataBase::MapType type) override;
    void ShowObjectivesAnim(float delay, std::function<void()> onComplete) override;
    void LockUI();
    void UnlockUI() override;
    void SetTime(float secondsLeft, bool refreshWarning) override;
    void SetFill(float percent01) override;
    void LootAFood(ItemInGame_Food& item) override;
    void LootAnObjective(ItemInGame_Food& item) override;
    void LootACoin(ItemInGame_Coin& item) override;
    void LootABonusCoin(ItemInGame_CoinBonus& item) override;
    void LootAnEventItem(ItemInGame& item) override;
    void ShowExpIncrease(int exp, Vec3 position) override;
    void ShowTimerIncreaseFx(Vec3 from, std::function<void()> onArrive) override;
    void ShowIncreaseTime(float from, int seconds, float duration, std::function<void()> onComplete) override;
    void ShowLevelUpText(std::function<void()> onComplete) override;
    void ShowBoosterLeft(Booster_PowerUp_Type type, float share01) override;
    void ForceEndBooster(Booster_PowerUp_Type type) override;
    void FadeOutUI(float duration) override;
    bool IsPlayingAnim() const override;
    void ReleaseAll() override;

    // What a tap opens or starts; the rooms that have it fill these in.
    static inline Hook<void()> openPause{"UIInGameManager::openPause"};
    static inline Hook<void()> openRemoveAds{"UIInGameManager::openRemoveAds"};
    static inline Hook<void(UIBooster&, std::function<void()> onClose)> buyBooster{"UIInGameManager::buyBooster"};
    static inline Hook<void(UIBooster&)> startBooster{"UIInGameManager::startBooster"};  // its effect
    static inline Hook<bool()> isAdsRemoved{"UIInGameManager::isAdsRemoved"};
    void CheckShowRemoveAds();

    UIBooster* ButtonOf(Booster_PowerUp_Type type) const;  // null when it has none
    void OnBoosterClick(Booster_PowerUp_Type type);
    void UseBoosterSuccess(Booster_PowerUp_Type type);  // spends one, of which there must be one, and starts it

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    bool TakesTaps() const;
    void ShowBuyBoosterPopup(UIBooster& booster);
    void WarnOfTime();
    void ParkClock(bool isParked);

    Tween warningTextSeq_, warningImageSeq_, showIncreaseTime_;
};

}  // namespace talmo
