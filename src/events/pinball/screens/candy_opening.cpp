#include "events/pinball/screens/candy_opening.h"

namespace talmo {

DESCRIBE(CandyOpening)

std::string CandyOpening::SkinOf(int candyType) {
    switch (candyType) {
        case 2: return "candy5";
        case 3: return "candy8";
        case 4: return "candy10";
        case 5: return "candy15";
        default: return "candy1";
    }
}

void CandyOpening::Stop() {
    claimCandySeq_.Kill();
    layer->Owner().SetActive(false);
}

void CandyOpening::OnClaimCandy(int candyType, std::function<void()> onComplete) {
    claimCandySeq_.Kill();
    layer->alpha = 0;
    layer->Owner().SetActive(true);
    rewardTitle->SetLocalScale(0);
    candy->StopAll();
    candy->SetSkin(SkinOf(candyType));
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
