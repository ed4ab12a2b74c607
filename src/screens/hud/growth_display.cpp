/*
 * Shows the hole's growth in three ways: a level gauge, points that rise from a catch, and a word
 * at a level-up. The gauge listens to the level controller, and when the level has risen it calls
 * the run manager after the fill has moved. The points are pooled texts whose animation reports
 * its own end, which sends them back through a callback. Their list is kept oldest first, because
 * crowding is eased from its front.
 */
#include "screens/hud/growth_display.h"

#include "app/localization/texts.h"
#include "data/config/game_config.h"
#include "engine/core/time.h"
#include "engine/core/trace.h"
#include "engine/motion/animator.h"
#include "engine/ui/text.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/level_controller.h"
#include "gameplay/run/in_game_manager.h"
#include "screens/hud/board_to_hud.h"

namespace talmo {

DESCRIBE(LevelUIController)
DESCRIBE(UIExpIncrease)
DESCRIBE(UIExpIncreaseController)
DESCRIBE(UILevelUpText)

// --- The bar --------------------------------------------------------------------------------------

void LevelUIController::OnCreate() {
    if (!levelController) levelController = InGameManager::Instance().levelController;
    levelController->OnExpChangedEvent.Add(this, &LevelUIController::RefreshExpUI);
    levelController->OnLevelChangedEvent.Add(this, &LevelUIController::RefreshLevelUI);
}

void LevelUIController::OnDestroy() {
    // The level controller may be gone before this component, and then there is nothing to
    // unsubscribe from.
    if (!levelController) return;
    levelController->OnExpChangedEvent.Remove(this, &LevelUIController::RefreshExpUI);
    levelController->OnLevelChangedEvent.Remove(this, &LevelUIController::RefreshLevelUI);
}

void LevelUIController::OnEnable() {
    // The config picks circle or bar here, and both refresh methods follow the flag, so the hidden
    // look is not updated.
    useCircleProgress_ = !GameConfig::Now().EXP_BAR;
    if (expFillImage) expFillImage->Owner().SetActive(useCircleProgress_);
    if (levelTmp) levelTmp->Owner().SetActive(useCircleProgress_);
    if (barContainer) barContainer->SetActive(!useCircleProgress_);
}

void LevelUIController::RefreshLevelUI(int level) {
    Text* label = useCircleProgress_ ? levelTmp : levelBarTmp;
    if (!label) return;
    label->text = ZeroZuzirizo_Shared::UpString("Lv {LEVEL}").With("{LEVEL}", level);
    // The label jumps to 1.8 times its size and settles back to 1.
    label->Owner().SetLocalScale(1.8f);
    Tween::Scale(label, 1, 0.5f).SetEase(Ease::OutBack);
}

void LevelUIController::RefreshExpUI(int preExp, int newExp) {
    // Both totals are turned into levels, so a rise is found by comparing them, even when one
    // catch spans several levels.
    ExpHandler before = LevelService::CreateExpHandler(preExp), now = LevelService::CreateExpHandler(newExp);
    // With 30 points into a level that needs 120 the fill is 0.25. A level that needs none gives 0
    // instead of a division by zero.
    float fill = now.ExpRequired == 0 ? 0 : float(now.ExpLeft) / float(now.ExpRequired);
    fillSeq_.Kill();
    fillSeq_ = Tween::Sequence(this);
    if (useCircleProgress_ && expFillImage) {
        expFillImage->Owner().SetActive(now.ExpLeft != 0);
        fillSeq_.Insert(0, Tween::To(expFillImage, &Image::amount, fill, fillAnimDuration).SetEase(Ease::InSine));
    } else if (expFillBarImage) {
        // The bar grows by its right anchor: a fill of 0.25 stretches it over the left quarter of
        // its parent.
        fillSeq_.Insert(0, Tween::Anchor(expFillBarImage, {{0, 0}, {fill, 1}}, fillAnimDuration).SetEase(Ease::InSine));
    }
    if (before.Level >= now.Level) return;
    Log::Trace("LEVEl UP!!!!!!!!!!");
    // This is kept apart from fillSeq_, so a further catch that restarts the fill does not cancel
    // a level-up still waiting. A second rise within the delay replaces the first call.
    levelUpSeq_.Kill();
    levelUpSeq_ = Tween::Call(this, fillAnimDuration, [] {
        InGameManager::Instance().PlayCurrentLevelUp(false, true);
        InGameManager::Instance().PlayLevelUpFx();
    });
}

// --- Points ---------------------------------------------------------------------------------------

void UIExpIncrease::Init(int exp) {
    // A reused text often shows the same number again, and then its string is not rebuilt.
    if (exp == cacheExp_) return;
    cacheExp_ = exp;
    expTmp->text = "+" + std::to_string(exp);
}

void UIExpIncrease::Play() { animator->Play("Play"); }

void UIExpIncrease::ForceHide() {
    // A text already in its closing part is left alone, since a jump would throw it back to an
    // earlier moment.
    if (animator->CurrentState() == "Play" && animator->NormalizedTime() >= forceHideNormalizePoint) return;
    // Jumps to the closing part, at 0.8 of the animation by default, and lets the rest play, so
    // HideComplete still comes at its end.
    animator->Play("Play", forceHideNormalizePoint);
    animator->Apply();
}

void UIExpIncrease::HideComplete() {
    if (deSpawnCallback_) deSpawnCallback_(*this);
}

UIExpIncrease& UIExpIncreaseController::Spawn() {
    if (expPool_.empty()) return *Instantiate(*expIncreaseTemplate, &expIncreaseContainer->Owner());
    UIExpIncrease& text = *expPool_.back();
    expPool_.pop_back();
    return text;
}

void UIExpIncreaseController::DeSpawn(UIExpIncrease& text) {
    text.Owner().SetActive(false);
    std::erase(expUsingList_, Ref<UIExpIncrease>(&text));
    expPool_.push_back(&text);
}

void UIExpIncreaseController::ShowExp(int exp, Vec3 worldPos) {
    if (InGameManager::Instance().GetStatus() == GameStatus::Win) return;
    int shown = int(expUsingList_.size());
    if (shown > maxSpawnThreshold) {
        // With the defaults, 51 to 70 texts on screen let a new one in and hurry an old one out,
        // and at 71 the new one is dropped. The second test keeps the index below inside the list.
        if (shown > maxSpawnThreshold + maxPadding || paddingCount_ >= shown) return;
        // paddingCount_ is the index of the first text not yet hurried. When a hurried one leaves,
        // the list moves up by one and the count falls by one, so it still points to the same
        // text.
        UIExpIncrease& oldest = *expUsingList_[std::size_t(paddingCount_++)];
        oldest.ForceHide();
        oldest.SetDeSpawnCallback([this](UIExpIncrease& text) {
            paddingCount_ = std::max(0, paddingCount_ - 1);
            DeSpawn(text);
        });
    }
    UIExpIncrease& text = Spawn();
    expUsingList_.push_back(&text);
    // Set at each use, because a text from the pool may still carry the callback that lowers
    // paddingCount_.
    text.SetDeSpawnCallback([this](UIExpIncrease& done) { DeSpawn(done); });
    text.Init(exp);
    text.Owner().SetActive(true);
    worldPos.y = Random::Range(offsetYMin, offsetYMax);
    Vec2 place = BoardToHud(worldPos, *expIncreaseContainer);
    // The sideways scatter is added after the conversion, as it is meant in canvas units.
    place.x += Random::Range(-randomXOffset, randomXOffset);
    Rect::Of(text.Owner())->SetPosition(place);
    text.Play();
}

// --- The word -------------------------------------------------------------------------------------

void UILevelUpText::Show(std::function<void()> onCompleteShow) {
    // Showing the word again ends the earlier run, and that run's onCompleteShow is then not
    // called.
    seq_.Kill();
    Owner().SetActive(true);
    Owner().SetLocalScale(scale);
    word->Play("animation");
    float length = word->Length("animation");
    // The shrinking follows the same clock as the word, or the two would drift apart whenever game
    // time is slowed or stopped.
    seq_ = Tween::Sequence(this).SetRealTime(word->realTime);
    seq_.Insert(length, Tween::Scale(Owner(), 0, scaleOutDuration).SetEase(scaleAnimCurve));
    seq_.InsertCall(length + scaleOutDuration, [this, onCompleteShow] {
        // Called without a check, so Show must be given a real function.
        onCompleteShow();
        Owner().SetActive(false);
    });
}

}  // namespace talmo
