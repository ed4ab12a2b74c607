/*
 * Draws both scores and the bar between them, at once or as an animation. Each path ends in Draw,
 * which records what is on screen, while target_ holds where the bar is heading.
 */
#include "events/duel/duel_bar.h"

#include "engine/ui/text.h"

namespace talmo {

DESCRIBE(DuelBar)

void DuelBar::RefreshProgress(DuelScores scores) {
    playNewProgressSeq.Kill();
    target_ = scores;
    Draw(scores.Share(), scores.mine, scores.theirs);
}

void DuelBar::PlayNewProgress(DuelScores scores, float delay) {
    // A repeated score must not restart the animation or its delay.
    if (scores == target_) return;
    playNewProgressSeq.Kill();
    // Starting from what is shown, not from the old target, lets an interrupted animation go on
    // without a jump.
    const DuelScores from = shown_;
    const float share = share_;
    target_ = scores;
    playNewProgressSeq = Tween::Share([=, this](float way) {
        const auto between = [way](float a, float b) { return a + (b - a) * way; };
        Draw(between(share, scores.Share()), int(std::lround(between(float(from.mine), float(scores.mine)))),
             int(std::lround(between(float(from.theirs), float(scores.theirs)))));
    }, fillDuration).SetEase(Ease::OutQuad).SetDelay(delay).SetRealTime().SetTarget(this);
}

void DuelBar::Draw(float share, int mine, int theirs) {
    share_ = share;
    shown_ = {mine, theirs};
    // With the defaults a share of 0.5 gives 0.5, and a share of 1 gives 0.7.
    const float middle = balloonPivotMin + share * (balloonPivotMax - balloonPivotMin);
    myProgressFill->SetAnchors({{0, 0}, {middle, 1}});
    balloonIcon->SetAnchors(Anchors::At({middle, 0.5f}));
    // Upright at a share of 0.5, -16 degrees at 1 and +16 at 0.
    balloonIcon->Owner().SetLocalEuler({0, 0, (0.5f - share) * 2 * lean});
    myScoreTmp->text = std::to_string(mine);
    opponentScoreTmp->text = std::to_string(theirs);
}

}  // namespace talmo
