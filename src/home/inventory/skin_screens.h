#pragma once
// The hole skins in the collection: a grid of all, and a closer look at the one that was touched.
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"
#include "home/inventory/skins.h"

namespace talmo {

class Animator;
class ButtonUIBase;
class GridLayout;
class Group;
class ScrollView;
class SkinUI;
class Text;

// One skin. The tick marks the worn one, the glow the one that is looked at.
class NewZaduSkinUI : public Component {
    COMPONENT(NewZaduSkinUI, Component);
    FIELD(Ref<ButtonUIBase>, button);
    FIELD(Ref<SkinUI>, skin);
    FIELD(Ref<Group>, canvasGroup);
    FIELD(Ref<GameObject>, tick);
    FIELD(Ref<GameObject>, glow);
    FIELD(Ref<GameObject>, ownedBg);
    FIELD(Ref<GameObject>, closedBg);

    void Init(int form, std::function<void(int form)> onSelect);
    void RefreshUI(int selecting);
    void HideBeforeShowing();
    void Show();
    int Form() const { return form_; }

private:
    int form_ = -1;
    std::function<void(int)> onSelect_;
    Tween showSeq_;
};

// The skin at work: it eats and grows on demand. Below it, what can be done with it now.
class NewZaduDetailFieldUI : public Component {
    COMPONENT(NewZaduDetailFieldUI, Component);
    FIELD(Ref<Text>, skinNameTmp);
    FIELD(Ref<SkinUI>, skin);
    FIELD(Ref<Animator>, snack);           // falls into the hole
    FIELD(Ref<ButtonUIBase>, playEatingFxBtn);
    FIELD(Ref<ButtonUIBase>, playLevelUpFxBtn);
    FIELD(Ref<ButtonUIBase>, buyButton);
    FIELD(Ref<Text>, buyButtonTmp);
    FIELD(Ref<ButtonUIBase>, equipButton);
    FIELD(Ref<ButtonUIBase>, inPackButton);
    FIELD(Ref<GameObject>, tick);
    FIELD(float, eatingFxDuration) = 0.9f;
    FIELD(float, levelUpFxDuration) = 0.9f;

    void SelectSkin(const SkinPriceInfo& price);
    void RefreshButtonsState();
    void PlayEatingFx();
    void PlayLevelUpFx();

protected:
    void OnCreate() override;
    void OnDisable() override;

private:
    SkinPriceInfo price_;
    Tween showSeq_, eatingSeq_, levelUpSeq_;
};

class NewZaduSkinFieldUI : public Component {
    COMPONENT(NewZaduSkinFieldUI, Component);
    FIELD(Ref<ScrollView>, scrollRect);
    FIELD(Ref<GridLayout>, gridLayoutGroup);
    FIELD(Ref<NewZaduSkinUI>, zaduSkinUIPrefab);
    FIELD(Ref<NewZaduDetailFieldUI>, zaduDetailUI);
    FIELD(float, delaySecondSpawn) = 0.075f;

    void OnSelect();
    void OnDeselect() { Owner().SetActive(false); }
    void SelectSkin(int form);
    void OnPriceSkinClick();
    void OnEquipSkinClick();
    void OnInPackClick();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void InitUI();
    void Refresh();
    void OnBuySuccess(int form);
    Task ShowInWaves();

    std::vector<Ref<NewZaduSkinUI>> zaduSkinUIList_;
    int selecting_ = -1;
    TaskHandle show_;
    SignalToken onConfig_ = 0;
};

}  // namespace talmo
