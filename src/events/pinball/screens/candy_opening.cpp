/*
 * Shows a candy, breaks it and hides it again on one sequence of 3.2 seconds. Starting and
 * stopping both kill the sequence that may still be running, so two openings don't drive the same
 * layer. The callback runs after the layer is hidden, so what it opens is not covered by the
 * candy.
 */
#include "events/pinball/screens/candy_opening.h"

namespace talmo {

DESCRIBE(CandyOpening)

void CandyOpening::Stop() {
    claimCandySeq_.Kill();
    layer->Owner().SetActive(false);
}

void CandyOpening::OnClaimCandy(const std::string& skin, std::function<void()> onComplete) {
    claimCandySeq_.Kill();
    layer->alpha = 0;
    layer->Owner().SetActive(true);
    rewardTitle->SetLocalScale(0);
    candy->StopAll();
    candy->SetSkin(skin);
    claimCandySeq_ = Tween::Sequence(this);
    claimCandySeq_.InsertCall(0, [this] { candy->Play("appear"); })
        .Insert(0, Tween::Fade(layer, 1, 0.2f).SetEase(Ease::OutQuad))
        .Insert(0.2f, Tween::Scale(rewardTitle, 1, 0.2f).SetEase(Ease::OutBack))
        .InsertCall(1.333f, [this] { candy->Play("break"); })
        .Insert(3, Tween::Fade(layer, 0, 0.2f))
        .OnComplete([this, onComplete = std::move(onComplete)] {
            layer->Owner().SetActive(false);
            onComplete();
        });
}

}  // namespace talmo
