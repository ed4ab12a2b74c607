#pragma once
#include "events/pinball/table/ball.h"
#include "events/pinball/table/pieces.h"

namespace talmo {

// The pinball table. It runs one ball at a time and counts its hits.
class PinBallTable : public Component {
    COMPONENT(PinBallTable, Component);
    FIELD(Ref<Ball>, ball);
    FIELD(std::vector<Ref<MultiplierArea>>, multiplierAreas);
    FIELD(std::vector<Ref<BonusPoint>>, bonusPins);
    FIELD(std::vector<Ref<Rect>>, walls);
    FIELD(float, corner) = 210;                 // radius of the field's upper corners
    FIELD(Ref<DoorTrigger>, doorTrigger);
    FIELD(Ref<ArrowEffect>, arrowEffect);
    FIELD(Ref<PullEffect>, pullEffect);
    FIELD(Ref<Animator>, bgSkeleton);           // "idle" and "x10"
    FIELD(Ref<BonusAmount>, bonusAmount);       // a template
    FIELD(Ref<GameObject>, amountContainer);
    FIELD(float, glowInterval) = 0.5f;
    FIELD(float, loadingDuration) = 1;

    std::function<void(int points)> onCount;  // what the pins have brought in this run

    void OnReset(int balls);  // ready for the next ball, which is still hidden
    // Runs for `balls` at once. `onLanded` gets no area when the table has none.
    void Run(int point, int balls, std::function<void(MultiplierArea* area)> onLanded);
    int OnHitPinBonus();  // the pins' value after it, 0 when they have given all
    void InitBonusPinAmount(int amount, float progress, bool isAnim);

    int ResultPoint() const { return resultPoint_; }
    MultiplierArea* GetNearestMultiplierArea(Vec2 ballPosition) const;
    TableShape Shape() const;

private:
    int GetClosestPinIndex() const;
    void ShowAmount(int amount);
    void PinLoading();
    void PlayMultiplerGlowEffect();
    void StopMultiplerGlowEffect();
    void Land(const std::function<void(MultiplierArea*)>& onLanded);

    int triggerTime_ = 0, resultPoint_ = 0, pinPoint_ = 1, balls_ = 1;
    Tween glowSeq_, loading_;
};

}  // namespace talmo
