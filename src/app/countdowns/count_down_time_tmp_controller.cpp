/*
 * Counts whole seconds down to zero and shows them as a clock, with a sound and flashing letters
 * near the end if wanted. InitTimeAndAutoCountdown sets the number and starts the task; InitTime
 * just shows it until ContinueCount is called. They share timeSecondNow_, which TimeSecondNow
 * hands out by reference, so it can change while the task waits.
 */
#include "app/countdowns/count_down_time_tmp_controller.h"

#include "app/audio/audio_manager.h"
#include "app/localization/texts.h"
#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "foundation/time/time_units.h"

namespace talmo {

DESCRIBE(CountDownTimeTMPController)

namespace {
void PlayCountdown() {
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::Countdown);
}
void StopCountdownFinish() {
    if (!AudioManager::IsNull()) AudioManager::Instance().Stop(AudioManager::SoundName::CountdownFinish);
}
std::string TwoDigits(std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }
}  // namespace

// For 3661 seconds the new format gives 1h1m and the old one 01:01:01. For 5 seconds it is 00:05,
// or 05 with shortest.
std::string CountDownTimeTMPController::ClockText(std::int64_t seconds, bool shortest, bool newFormat) {
    const std::int64_t s = seconds % 60, m = seconds / 60 % 60, h = seconds / 3600 % 24, d = seconds / 86400;
    if (newFormat && d) return std::to_string(d) + 'd' + std::to_string(h) + 'h';
    if (newFormat && h) return std::to_string(h) + 'h' + std::to_string(m) + 'm';
    const auto part = [](std::int64_t number, bool shown) { return shown ? TwoDigits(number) + ':' : ""; };
    return part(d, d) + part(h, h || (d && !shortest)) + part(m, m || !shortest) + TwoDigits(s);
}

void CountDownTimeTMPController::SetTimeTMP(std::int64_t seconds) {
    if (!timeTMP) return;
    // The same limit at which ClockText turns to its short form.
    const bool isShort = newFormat && seconds >= 3600;  // stands alone
    const std::string clock = ClockText(seconds, shortest, newFormat);
    timeTMP->text = InUnits(isShort ? clock : prefixString + clock + suffixString);
    if (playSoundCountdown && seconds <= timeStartWarning) Warn();
}

void CountDownTimeTMPController::Warn() {
    // SetTimeTMP has checked timeTMP already. Both halves take 0.6 s together, less than the
    // second between two steps, so at that pace the colour read here is that of letters at rest.
    Graphic* letters = timeTMP;
    const Color usual = letters->color, red(1, 0, 0, 1);
    Tween::To(letters, &Graphic::color, red, 0.2f).SetEase(Ease::OutFlash).OnComplete([letters, usual] {
        Tween::To(letters, &Graphic::color, usual, 0.4f).SetEase(Ease::Linear);
    });
    Tween::Scale(timeTMP, 2.5f, 0.2f).SetEase(Ease::OutFlash).OnComplete([this] {
        Tween::Scale(timeTMP, 1, 0.4f).SetEase(Ease::Linear);
    });
}

void CountDownTimeTMPController::InitTimeAndAutoCountdown(std::int64_t seconds) {
    timeSecondNow_ = seconds;
    ContinueCount();
}

void CountDownTimeTMPController::InitTime(std::int64_t seconds) {
    timeSecondNow_ = seconds;
    SetTimeTMP(seconds);
}

void CountDownTimeTMPController::ContinueCount() {
    // Two tasks at once would both lower the same number.
    countdown_.Stop();
    if (Owner().IsActive()) countdown_ = StartTask(Count());
}

Task CountDownTimeTMPController::Count() {
    const auto now = [this] { return timeScale ? Time::UnscaledNow() : Time::Now(); };
    double next = now();  // towards a fixed end: waiting always takes a little longer than asked for
    while (timeSecondNow_ != 0) {
        if (timeSecondNow_ <= timeStartWarning && playSoundCountdown) PlayCountdown();
        SetTimeTMP(timeSecondNow_);
        const double wait = std::max(0., ++next - now());
        if (timeScale) co_await RealSeconds(wait);
        else co_await Seconds(wait);
        // Reached when the number was below zero, or was set to zero or less during the wait. The
        // count then ends quietly, without the closing text or the actions.
        if (--timeSecondNow_ < 0) {
            timeSecondNow_ = 0;
            co_return;
        }
    }
    if (playSoundCountdown) StopCountdownFinish();
    // Lets the letters flash a last time; the text itself is replaced at once.
    SetTimeTMP(0);
    if (timeTMP) timeTMP->text = ZeroZuzirizo_Shared::UpString("Finished");
    // Emptied before the call, so the action may set another for the next run.
    if (auto complete = std::exchange(onCompleteAction, {})) complete();
    if (auto complete = onAutoCompleteAction) complete();
}

}  // namespace talmo
