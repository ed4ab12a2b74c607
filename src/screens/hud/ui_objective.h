#pragma once
// One counter of the HUD, and the icon that flies to it from the board.
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"

namespace talmo {

class Animator;
class Image;
class Particles;
class Text;

class UIObjective : public Component {
    COMPONENT(UIObjective, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, amountTmp);
    FIELD(Ref<Animator>, animator);  // states Idle, IdleAppear, Appear, Popping, Disappear
    FIELD(Ref<Particles>, fx);
    FIELD(float, delayDeSpawn) = 0;

    using OnComplete = std::function<void(UIObjective&)>;

    void Init(const std::string& itemId, int amount, int maxAmount);  // a maximum below 1 is none
    void InitForShowAnim() { PlayState("IdleAppear"); }
    void ShowAppearAnim() { PlayState("Appear"); }
    void DecreaseAmount(int value, OnComplete completeRequireCallback);  // complete at 0
    void IncreaseAmount(int value, OnComplete completeRequireCallback);  // complete at the maximum
    float GetDisappearAnimDuration() const;
    const std::string& ItemId() const { return itemId_; }
    Rect& IconRect() const;

protected:
    void OnDisable() override { disappearTw_.Kill(); }

private:
    void PlayState(const char* state);
    void ShowAmount();
    void Complete(OnComplete callback, float delay);

    std::string itemId_;
    int amountLeft_ = 0;
    int maxAmount_ = -1;
    Tween disappearTw_;
};

class UIObjectiveFly : public Component {
    COMPONENT(UIObjectiveFly, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Curve, ease) = Ease::InOutQuad;
    FIELD(float, duration) = 1;
    FIELD(Curve, scaleEase) = Ease::OutQuad;

    // From where it stands to a rectangle that may move meanwhile.
    void StartFly(const std::string& id, Rect& target, std::function<void()> onComplete);
    const std::string& ItemId() const { return itemId_; }

protected:
    void OnUpdate() override;
    void OnDisable() override;

private:
    void PlaceAt(float time);

    std::string itemId_;
    bool flying_ = false;
    float time_ = 0, duration_ = 1;
    Vec3 startPos_{0}, controlIn_{0}, controlOut_{0};
    Ref<Rect> target_;
    std::function<void()> onCompleteFlyCallback_;
};

}  // namespace talmo
