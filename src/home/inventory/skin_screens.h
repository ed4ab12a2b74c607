#pragma once
// The hole skins in the collection: a grid of all with a closer look at the one that was touched, or a simple list.
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"
#include "home/inventory/skins.h"

namespace talmo {

class Animator;
class ButtonUIBase;
class GridLayout;
class Group;
class ScrollView;
class SkinListBase;
class SkinUI;
class Text;

// One skin among all. The tick marks the worn one.
class SkinCellBase : public Component {
    COMPONENT(SkinCellBase, Component);
    FIELD(Ref<SkinUI>, skin);
    FIELD(Ref<Group>, canvasGroup);
    FIELD(Ref<GameObject>, tick);
    FIELD(Ref<GameObject>, glow);
    FIELD(Ref<GameObject>, ownedBg);
    FIELD(Ref<GameObject>, closedBg);

    void Init(SkinListBase& list, const SkinPriceInfo& price);
    virtual void RefreshUI(int selecting);  // the form that glows
    void HideBeforeShowing();
    void Show();

protected:
    Ref<SkinListBase> list_;
    SkinPriceInfo price_;
    Tween showSeq_;
};

// All skins, and how one is bought and worn, whichever way they are laid out.
class SkinListBase : public Component {
    COMPONENT(SkinListBase, Component);
    FIELD(Ref<ScrollView>, scrollRect);
    FIELD(Ref<GridLayout>, gridLayoutGroup);
    FIELD(Ref<SkinCellBase>, zaduSkinUIPrefab);
    FIELD(float, delaySecondSpawn) = 0.075f;

    void OnSelect();
    void OnDeselect() { Owner().SetActive(false); }
    virtual void SelectSkin(int form);
    void OnPriceSkinClick(int form);
    void OnEquipSkinClick(int form);

protected:
    void OnCreate() override;
    void OnDestroy() override;
    virtual std::int64_t SortingValue(const SkinPriceInfo& skin) const { return skin.SortingValue(); }
    virtual void ShowNotOnSale();
    virtual void Refresh();

    int selecting_ = -1;

private:
    void InitUI();
    void OnBuySuccess(int form);
    Task ShowInWaves();

    std::vector<Ref<SkinCellBase>> zaduSkinUIList_;
    TaskHandle show_;
    SignalToken onConfig_ = 0;
};

// --- The grid -----------------------------------------------------------------------------------------

// A touch makes it the one that is looked at, which glows.
class NewZaduSkinUI : public SkinCellBase {
    COMPONENT(NewZaduSkinUI, SkinCellBase);
    FIELD(Ref<ButtonUIBase>, button);

protected:
    void OnCreate() override;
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

class NewZaduSkinFieldUI : public SkinListBase {
    COMPONENT(NewZaduSkinFieldUI, SkinListBase);
    FIELD(Ref<NewZaduDetailFieldUI>, zaduDetailUI);

    void SelectSkin(int form) override;

protected:
    void OnCreate() override;
    void Refresh() override;
};

// --- The simple list: `./play --show gallery/skin_list` -----------------------------------------------

// With its name and its own buttons. The worn one glows.
class ZaduSkinUI : public SkinCellBase {
    COMPONENT(ZaduSkinUI, SkinCellBase);
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<ButtonUIBase>, equipButton);
    FIELD(Ref<ButtonUIBase>, priceButton);
    FIELD(Ref<Text>, priceTmp);

    void RefreshUI(int selecting) override;

protected:
    void OnCreate() override;
};

class ZaduSkinFieldUI : public SkinListBase {
    COMPONENT(ZaduSkinFieldUI, SkinListBase);

protected:
    std::int64_t SortingValue(const SkinPriceInfo& skin) const override;  // owned ones first, whatever they cost
    void ShowNotOnSale() override;
};

}  // namespace talmo
