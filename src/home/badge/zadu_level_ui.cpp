/*
 * Shows the level number as separate digits and plays the change from the level shown last to the
 * present one. Enabling starts a task that builds the old digits, flies them out, builds the new
 * ones unseen and flies them in, then leaves them hopping in a loop. The flights and the hop read
 * the resting places that the building step sets, so the digits have to be built first. The level
 * shown last is static and outlives the component.
 */
#include "home/badge/zadu_level_ui.h"

#include "engine/core/templates.h"
#include "engine/motion/figure.h"
#include "engine/ui/graphic.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(ZaduLevelUI)

void ZaduLevelUI::OnCreate() { numberLevelTemplate->Owner().SetActive(false); }

void ZaduLevelUI::OnEnable() {
    // On the first showing there is no previous level, so both are equal and nothing flies.
    // PreLevel is set before the task starts, so a change that is cut short isn't played again.
    const int level = LevelManager::GetMaxLevelUnlocked();
    const int previous = PreLevel < 0 ? level : PreLevel;
    PreLevel = level;
    showing_ = StartTask(ShowLevel(previous, level));
}

void ZaduLevelUI::OnDisable() {
    showSeq_.Kill();
    idleSeq_.Kill();
}

void ZaduLevelUI::PlayRivireAnim(const std::string& state, bool isIdle) {
    if (state.empty()) return;
    mascot->StopAll();
    mascot->Play(state);
    if (isIdle) mascot->Queue("idle", true);
}

void ZaduLevelUI::Dress(int level) {
    const LevelType type = GameConfigService::GetLevelType(level);
    const bool isNormal = type == LevelType::Normal;
    // The order of titleSkins has to follow the values of LevelType. For the mascot a coin level
    // goes before its type, and both harder types share one skin.
    for (int i = 0; i < std::ssize(titleSkins); ++i) titleSkins[std::size_t(i)]->SetActive(i == int(type));
    mascot->SetSkin(GameConfigService::IsBonusCoinLevel(level) ? "coin" : isNormal ? "normal" : "hard");
}

Task ZaduLevelUI::ShowLevel(int previous, int level) {
    Dress(previous);
    mascot->Play("idle", true);
    Build(previous, true);
    if (level != previous) {
        showSeq_ = Fly(false);
        co_await showSeq_;
        // The new digits start transparent, and the skins change here, between the disappearing
        // and the appearing animation.
        Build(level, false);
        Dress(level);
        showSeq_ = Fly(true);
        co_await showSeq_;
    }
    Hop();
}

void ZaduLevelUI::Build(int level, bool shown) {
    for (const Ref<Text>& digit : numberList_) Destroy(&digit->Owner());
    numberList_.clear();
    const std::string digits = std::to_string(std::abs(level));
    constexpr float kSpacing = 5;
    std::vector<float> widths;
    // Starts one spacing below zero, as there is one gap fewer than digits. Widths 20 and 30 give
    // 55 in all, so the centres lie at -17.5 and 12.5.
    float total = -kSpacing;
    for (char letter : digits) {
        Text& digit = *Instantiate(*numberLevelTemplate, levelTxtContainer);
        digit.text = std::string(1, letter);
        // Shrinks long numbers before the width is measured, or the digits would be spaced for
        // their full size.
        if (digits.size() >= 4) digit.size *= 0.9f;
        const LevelType type = GameConfigService::GetLevelType(level);
        digit.style = type == LevelType::Normal ? "gold" : type == LevelType::Hard ? "hard_number" : "super_hard_number";
        digit.color.a = shown ? 1 : 0;
        digit.Owner().SetActive(true);
        numberList_.push_back(&digit);
        widths.push_back(digit.PreferredWidth());
        Rect::Of(digit.Owner())->SetSize({widths.back(), digit.size * 0.8f});
        total += widths.back() + kSpacing;
    }
    float x = -total / 2;
    for (std::size_t i = 0; i < widths.size(); ++i) {
        Rect::Of(numberList_[i]->Owner())->SetPosition({x + widths[i] / 2, 0});
        x += widths[i] + kSpacing;
    }
}

Tween ZaduLevelUI::Fly(bool arrives) {
    idleSeq_.Kill();
    showSeq_.Kill();
    Tween sequence = Tween::Sequence(this);
    const float delay = arrives ? showDelay : hideDelay;
    sequence.InsertCall(delay, [this, arrives] { PlayRivireAnim(arrives ? "appear" : "disappear", arrives); });
    float at = delay;
    const Vec3 away(startPos, 0);
    for (const Ref<Text>& digit : numberList_) {
        GameObject& object = digit->Owner();
        const Vec3 place = object.LocalPosition(), way = place - away;
        // The two control points of the curve. With the default fields a digit resting at (50, 0)
        // has the way (50, 400), which gives (0, -280) and (35, 0). Leaving takes the same points
        // in reverse order.
        const Vec3 leaving = away + way * Vec3(A, 0), reaching = place + way * Vec3(B, 0);
        if (arrives) {
            // The resting place has been read above, so the digit can now be moved to the start of
            // its flight.
            object.SetLocalPosition(away);
            object.SetLocalScale(0);
        }
        const std::vector<Bezier> path{arrives ? Bezier{leaving, reaching, place} : Bezier{reaching, leaving, away}};
        const Curve ease = arrives ? Ease::OutBack : Ease::InQuad;
        sequence.Insert(at, Tween::MoveLocal(object, path, showDuration).SetEase(arrives ? Ease::OutQuad : Ease::InQuad));
        sequence.Insert(at, Tween::Scale(object, arrives ? 1.f : 0.f, showDuration).SetEase(ease));
        sequence.Insert(at, Tween::Fade(digit, arrives ? 1 : 0, showDuration));
        at += spawnInterval;
    }
    if (arrives) {
        title->SetLocalScale(0.6f);
        sequence.Insert(showDelay + 0.05f, Tween::Scale(title, 1, 0.4f).SetEase(Ease::OutBack));
    }
    // An empty call after the last digit has landed. Three digits leaving with the default times
    // end at 1.05 seconds, and this stands at 1.2.
    sequence.InsertCall(delay + showDuration + spawnInterval * float(numberList_.size()) + 0.05f, [] {});
    return sequence;
}

void ZaduLevelUI::Hop() {
    idleSeq_ = Tween::Sequence(this).SetRealTime();
    float at = 0;
    for (const Ref<Text>& digit : numberList_) {
        // The resting height is read once, when no flight moves the digits any more. With three
        // digits and the default times the last one lands at 1.4 seconds; the pause then follows.
        const float rest = Rect::Of(digit->Owner())->position.y;
        idleSeq_.Insert(at, Tween::MoveRect(digit, Axis::Y, rest + bounceHeight, bounceDuration / 2).SetEase(Ease::OutQuad));
        idleSeq_.Insert(at + bounceDuration / 2, Tween::MoveRect(digit, Axis::Y, rest, bounceDuration / 2).SetEase(Ease::InQuad));
        at += intervalBounceDuration;
    }
    idleSeq_.AppendPause(idleInterval).SetLoops(kForever);
}

}  // namespace talmo
