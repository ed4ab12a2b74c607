#pragma once
// The two scores as a bar that tips towards whoever has more. A balloon floats where its halves meet.
#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "events/duel/duel_messages.h"

namespace talmo {

class Rect;
class Text;

class DuelBar : public Component {
    COMPONENT(DuelBar, Component);
    FIELD(Ref<Rect>, myProgressFill);
    FIELD(Ref<Rect>, balloonIcon);
    FIELD(Ref<Text>, myScoreTmp);
    FIELD(Ref<Text>, opponentScoreTmp);
    FIELD(float, balloonPivotMin) = 0.3f;  // how far it tips
    FIELD(float, balloonPivotMax) = 0.7f;
    FIELD(float, lean) = 16;               // degrees, of a balloon all the way to one side
    FIELD(float, fillDuration) = 1;

    void RefreshProgress(DuelScores scores);
    void PlayNewProgress(DuelScores scores, float delay);

private:
    void Draw(float share, int mine, int theirs);

    DuelScores target_, shown_;
    float share_ = 0.5f;
    Tween playNewProgressSeq;
};

}  // namespace talmo
