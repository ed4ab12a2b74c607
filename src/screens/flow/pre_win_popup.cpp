/*
 * Plays a timed cheer, then closes itself and calls back. Show builds one real-time sequence in
 * which the background, flags, mascots, logo, confetti and closing fade each get their own start
 * time, and OnDisable kills it.
 */
#include "screens/flow/pre_win_popup.h"

#include "app/audio/audio_manager.h"
#include "engine/picture/particles.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(PreWinPopup)

void PreWinPopup::OnCreate() {
    // Read once, before Show moves the flags. Read later, in the middle of an animation, they
    // would give a wrong resting place.
    defaultFlagAnchorPos_ = flag->position;
    defaultFlag1AnchorPos_ = flag1->position;
}

void PreWinPopup::PopIn(GameObject& object, float at) {
    object.SetLocalScale(0);
    showSeq_.Insert(at, Tween::Scale(object, 1, 0.35f).SetEase(Ease::OutBack));
}

void PreWinPopup::Show(std::function<void()> onHideCompleteCallback, float delayComplete) {
    OnShow();
    AudioManager::Instance().PlayOrStopBGMusic(false, false);
    AudioManager::Instance().Play(AudioManager::SoundName::Level_Complete);

    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    background->color.a = 0;
    showSeq_.Insert(0, Tween::Fade(background, 0.93f, bgDuration).SetEase(bgAnimCurve));
    flag->position = defaultFlagAnchorPos_ + flagOffset;
    flag1->position = defaultFlag1AnchorPos_ + flag1Offset;
    showSeq_.Insert(0, Tween::MoveRect(flag, defaultFlagAnchorPos_, flagAnimDuration).SetEase(flagAnimCurve));
    showSeq_.Insert(0, Tween::MoveRect(flag1, defaultFlag1AnchorPos_, flagAnimDuration).SetEase(flagAnimCurve));
    float at = 0;
    for (const auto& mascot : mascots) {
        mascot->Play("happy", true);
        PopIn(mascot->Owner(), at);
        at += delayBetweenMascots;
    }
    PopIn(*logo, delayShowLogo);
    showSeq_.InsertCall(delayShowFx, [this] {
        for (const auto& effect : confetti) effect->Restart();
    });

    // The fade ends exactly when the popup closes: with bgDuration 0.8, hideDuration 0.15 and no
    // delay it runs from 0.65 to 0.8 seconds.
    const float end = bgDuration + delayComplete;
    // The last showing faded this to 0.
    content->alpha = 1;
    showSeq_.Insert(end - hideDuration, Tween::Fade(content, 0, hideDuration));
    showSeq_.InsertCall(end, [this, done = std::move(onHideCompleteCallback)] {
        OnClose();
        if (done) done();
    });
}

}  // namespace talmo
