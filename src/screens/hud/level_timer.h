#pragma once
// The level's time as a bar with its stars, and the sparkles that bring a time bonus to the clock.
#include "data/config/game_config_service.h"
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"

namespace talmo {

class UITimerFill : public Component {
    COMPONENT(UITimerFill, Component);
    FIELD(Ref<Rect>, fillContainer);
    FIELD(std::vector<Ref<Rect>>, fillImages);     // three layers, sized from the left
    FIELD(std::vector<Ref<Rect>>, stars);          // marks along the bar
    FIELD(float, fillPaddingLeft) = 24;
    FIELD(std::vector<Ref<GameObject>>, starIcons);  // lit while the star can still be won

    void Init(std::vector<StarConfigPair> starConfigPairs, bool showStars);
    void SetFill(float percent01);
    float GetAnchoredPosX(float percent01) const;

private:
    std::vector<StarConfigPair> starConfigPairs_;
};

class UIIncreaseTimePanel : public Component {
    COMPONENT(UIIncreaseTimePanel, Component);
    FIELD(Ref<Rect>, fxContainer);
    FIELD(Ref<GameObject>, starFx);
    FIELD(Ref<Rect>, target);
    FIELD(float, flyDuration) = 0.6f;
    FIELD(float, delayDeque) = 0.4f;
    FIELD(float, side) = 260;                 // how far the sparkles swing out
    FIELD(Vec2, startFactor){1, 0.2f};
    FIELD(Vec2, endFactor){1, 0.3f};
    FIELD(Vec2, startRandomOffset){0.4f, 0.15f};

    void IncreaseTime(Vec3 worldPos, std::function<void()> onComplete);
    void ReleaseAll();  // what still flies never arrives

protected:
    void OnDisable() override { ReleaseAll(); }

private:
    struct Flight {
        std::array<Ref<GameObject>, 3> sparkles;
        Tween sequence;
    };
    std::array<Ref<GameObject>, 3> TakeSparkles();
    void PutAway(Flight& flight);

    std::vector<std::array<Ref<GameObject>, 3>> pool_;
    std::vector<std::shared_ptr<Flight>> flights_;
};

// A plain countdown that others keep.
class TimerController : public Component {
    COMPONENT(TimerController, Component);
    Signal<> OnTimeUpEvent, OnCountdownChangedEvent;
    float StartTime = 0, BonusTime = 0, TimeLapse = 0;
    bool IsPausing = false;

    float TimeLeft() const { return StartTime + BonusTime - TimeLapse; }
    void AddBonusTime(float seconds) { BonusTime += seconds; }
    void PauseCountdown() { IsPausing = true; }
    void ContinueCountdown() { IsPausing = false; }

protected:
    void OnUpdate() override;
};

}  // namespace talmo
