#pragma once
// The home screen, which stands between levels. Buttons of live events and offers come by themselves (HomeButtons).
#include "foundation/singletons/singleton.h"

namespace talmo {

class AvatarUI;
class ButtonUIBase;
class ChestIconRW;
class FlowMenuActionController;
class FlyRewards;
class HomeButtons;
class HomePlayButtonUpdater;
class PageManager;
class PopupBase;
class RewardPopup;
class RewardUI;
class ZaduLevelUI;
struct RewardData;

class MenuUI : public Singleton<MenuUI> {
    COMPONENT(MenuUI, Singleton<MenuUI>);
    FIELD(Ref<talmo::PageManager>, pageManager);
    FIELD(Ref<GameObject>, counters);  // over all pages
    FIELD(Ref<ButtonUIBase>, playButton);
    FIELD(Ref<HomePlayButtonUpdater>, playButtonUpdater);
    FIELD(Ref<ButtonUIBase>, settingsButton);
    FIELD(Ref<AvatarUI>, avatarUI);
    FIELD(Ref<ZaduLevelUI>, zaduLevelUI);
    FIELD(Ref<FlyRewards>, flyRewards);
    FIELD(Ref<HomeButtons>, buttons);
    FIELD(Ref<FlowMenuActionController>, flow);

    // `onPlaySuccess` runs when the player goes on into the level.
    void OnPlayClick(std::function<void()> onPlaySuccess = {});
    void PlayFrom(PopupBase& popup);  // it closes then
    void OpenShop();
    OPERATION(OpenShop);
    void CheckAndSpamPopup();  // the player is home: what awaits him comes

    // Rewards fly from where a popup showed them to their counters. The second is for rewards without a view any more.
    void SetupAndFlyReward(float delay, const std::vector<Ref<RewardUI>>& rewardUIs, std::function<void()> onComplete = {});
    void SetupAndFlyRemainInCacheReward(float delay, const std::vector<RewardData>& rewards, std::function<void()> onComplete = {});
    static void FlyOnceSeen(RewardPopup& popup, std::function<void()> onComplete);  // when the popup closes
    static RewardPopup& OpenChest(ChestIconRW& chest, std::function<void()> onComplete);  // it bursts open, then all flies

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void RefreshPlayButton();
    void CheckAndShowClientEvent();  // what needs the server's time
    void ShowAvatar();
};

// The counters make room for what stands on the same object, for as long as it shows: `CountersAway:`.
class CountersAway : public Component {
    COMPONENT(CountersAway, Component);

protected:
    void OnEnable() override { Hide(1); }
    void OnDisable() override { Hide(-1); }

private:
    static void Hide(int change);
    static inline int hiders_ = 0;
};

// The sky over the home screen, by the hour where the player is.
class HomeBgUpdater : public Component {
    COMPONENT(HomeBgUpdater, Component);
    FIELD(std::vector<Ref<GameObject>>, bands);  // from the first start hour on; the night is the last
    FIELD(Ref<GameObject>, coinBand);            // before a level full of coins

    static int BandAt(int hour, int bandCount);  // -1: as it is

protected:
    void OnEnable() override;
};

class HomePlayButtonUpdater : public Component {
    COMPONENT(HomePlayButtonUpdater, Component);
    FIELD(std::vector<Ref<GameObject>>, looks);  // normal, hard, super hard

    void Init(int levelType);
};

}  // namespace talmo
