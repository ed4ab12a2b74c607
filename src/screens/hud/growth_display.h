#pragma once
// How the hole grows, as the HUD shows it: the level bar, the points that rise from each catch, and the word at a
// level-up. The bar also starts the hole's visible growth, so it must be there in every level.
#include "engine/core/component.h"
#include "engine/motion/tween.h"

namespace talmo {

class Animator;
class Image;
class LevelController;
class Rect;
class Text;

class LevelUIController : public Component {
    COMPONENT(LevelUIController, Component);
    FIELD(Ref<LevelController>, levelController);  // none: the running level's
    FIELD(Ref<Image>, expFillImage);               // as a circle
    FIELD(Ref<Text>, levelTmp);
    FIELD(Ref<GameObject>, barContainer);          // as a bar
    FIELD(Ref<Rect>, expFillBarImage);
    FIELD(Ref<Text>, levelBarTmp);
    FIELD(float, fillAnimDuration) = 0.1f;

    void RefreshExpUI(int preExp, int newExp);
    void RefreshLevelUI(int level);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    bool useCircleProgress_ = false;
    Tween fillSeq_, levelUpSeq_;
};

class UIExpIncrease : public Component {
    COMPONENT(UIExpIncrease, Component);
    FIELD(Ref<Text>, expTmp);
    FIELD(Ref<Animator>, animator);
    FIELD(float, forceHideNormalizePoint) = 0.8f;

    void Init(int exp);
    void Play();
    void ForceHide();      // leaves at once
    void HideComplete();   // its animation has ended
    OPERATION(HideComplete);
    void SetDeSpawnCallback(std::function<void(UIExpIncrease&)> callback) { deSpawnCallback_ = std::move(callback); }

private:
    std::function<void(UIExpIncrease&)> deSpawnCallback_;
    int cacheExp_ = -9668;
};

class UIExpIncreaseController : public Component {
    COMPONENT(UIExpIncreaseController, Component);
    FIELD(Ref<Rect>, expIncreaseContainer);
    FIELD(Ref<UIExpIncrease>, expIncreaseTemplate);
    FIELD(float, offsetYMin) = 0.25f;
    FIELD(float, offsetYMax) = 0.5f;
    FIELD(float, randomXOffset) = 20;      // canvas units
    FIELD(int, maxSpawnThreshold) = 50;    // beyond it older texts are hurried out
    FIELD(int, maxPadding) = 20;           // and beyond that new ones are dropped

    void ShowExp(int exp, Vec3 worldPos);

private:
    UIExpIncrease& Spawn();
    void DeSpawn(UIExpIncrease& text);

    std::vector<Ref<UIExpIncrease>> expUsingList_, expPool_;  // the oldest first
    int paddingCount_ = 0;                                     // texts being hurried out
};

class UILevelUpText : public Component {
    COMPONENT(UILevelUpText, Component);
    FIELD(Ref<Animator>, word);  // its state `animation` shows it
    FIELD(float, scaleOutDuration) = 0.25f;
    FIELD(Curve, scaleAnimCurve) = Ease::InBack;
    FIELD(float, scale) = 1.25f;

    void Show(std::function<void()> onCompleteShow);

private:
    Tween seq_;
};

}  // namespace talmo
