// How play scripts play at the pinball table: with the player's finger, and looking at what he sees.
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/finger.h"
#include "events/pinball/screens/pin_ball_popup.h"
#include "foundation/text/with_values.h"

namespace talmo {
namespace {

using PinBall = PinBallController;

// Throws instead of returning null, so the steps can use the table without a check.
PinBallPopup& Table() {
    auto* popup = FindFirst<PinBallPopup>();
    if (!popup) throw ScriptFailure("the pinball table isn't open");
    return *popup;
}

const StateValue state("pinball", [] {
    const PinBallData& data = PinBall::Data();
    const auto* popup = FindFirst<PinBallPopup>();
    Value value;
    value["balls"] = data.ball;
    value["score"] = data.score;
    value["milestone"] = data.currentMileStones;
    value["won"] = data.progress;
    value["edition"] = data.timeStart;
    // Unlike the steps, the state can be read while the table is closed; ready is then false.
    value["ready"] = popup && popup->CanPull();
    return value;
});

Task Touch(GameObject& object) {
    std::string why;
    // PointOn gives no point when the object can't be touched, and the reason it leaves in why
    // goes into the failure.
    const auto point = Finger::PointOn(object, why);
    if (!point) throw ScriptFailure(object.Path() + ": " + why);
    co_await Finger::Press(*point);
}

Task DrawPlunger(PinBallPopup& table) {
    Rect& handle = *Rect::Of(*table.table->pullEffect->handle);
    // The way is 170 units down in the handle's own space and only then turned into screen points,
    // so it fits any screen size.
    const Vec2 from = handle.ToScreen(handle.Area().Center()), to = handle.ToScreen(handle.Area().Center() - Vec2(0, 170));
    Input::FeedDown(0, from);
    // Nine moves, one a frame, from 0 to 1. Steps of 0.125 are exact in binary, so the last one
    // reaches the full depth.
    for (float share = 0; share <= 1; share += 0.125f) {
        co_await NextFrame();
        Input::FeedMove(0, glm::mix(from, to, share));
    }
    // One more frame lets the deepest move take effect before the finger lifts.
    co_await NextFrame();
    Input::FeedUp(0, to);
}

// What the player sees after a run is what he has.
void Compare(const PinBallPopup& table) {
    const PinBallData& data = PinBall::Data();
    if (const std::string balls = table.ballTmp->text; balls != std::to_string(data.ball))
        throw ScriptFailure("it shows " + balls + " balls of " + std::to_string(data.ball));
    // Once all milestones are won there is no next score to compare the bar with.
    if (!PinBall::NotReachedMaxProgressYet()) return;
    const std::string bar = table.milestoneBar->progressTmp->text, score = std::to_string(data.score) + "/" + std::to_string(data.currentMileStones);
    if (bar != score) throw ScriptFailure("the bar shows " + bar + ", the record holds " + score);
    // A full bar is 780 wide, so 525 of 1050 should give 390. The check below allows a difference
    // of 1 for rounding.
    const float width = table.milestoneBar->fillProgress->size.x, right = 780.f * float(data.score) / float(data.currentMileStones);
    if (std::abs(width - right) > 1) throw ScriptFailure("the bar is " + std::to_string(width) + " wide at " + score);
}

// One pull with all that follows.
Task Pull(PinBallPopup& table) {
    constexpr double kLongest = 90;
    const int before = PinBall::Data().ball, won = PinBall::Data().progress;
    // One deadline covers all the waits of this pull. It uses unscaled time, so a changed game
    // speed doesn't shift it.
    const double end = Time::UnscaledNow() + kLongest;
    // Checks the deadline before handing out the next frame, and the text names the stage that got
    // stuck.
    const auto wait = [end](const char* whatFor) {
        if (Time::UnscaledNow() > end) throw ScriptFailure(whatFor);
        return NextFrame();
    };
    while (!table.CanPull()) co_await wait("no ball is ready");
    co_await DrawPlunger(table);
    while (!table.lockGo->IsActive()) co_await wait("the plunger starts no ball");
    // OnPullSuccess switches the lock on and OnReset switches it off, so it marks the whole run,
    // including flight and bar.
    while (table.lockGo->IsActive()) {
        std::string why;
        // A prize popup that comes up during the run waits for its button. If the button can't be
        // touched yet, the next frame tries again, so why isn't used.
        if (auto* prize = FindFirst<RewardPopup>(); prize && prize->continueBtn->IsActive())
            if (const auto point = Finger::PointOn(*prize->continueBtn, why)) co_await Finger::Press(*point);
        co_await wait("the run doesn't end");
    }
    // 18 balls at x5 with one milestone won that pays 10 balls must leave 18 - 5 + 10 = 23.
    int expected = before - table.Multiplier();
    // A single pull may win several milestones, so all from the former progress up to the new one
    // are counted.
    for (int index = won; index < PinBall::Data().progress; ++index)
        if (const auto prize = PinBall::GetPinBallRewardDatas(index); prize && prize->GetBallReward()) expected += prize->GetBallReward()->quantity;
    if (PinBall::Data().ball != expected)
        throw ScriptFailure(WithValues("there are {0} balls left, not {1}", {std::to_string(PinBall::Data().ball), std::to_string(expected)}));
    Compare(table);
    // Slots without idle particles are passed over.
    for (const auto& slot : table.table->multiplierAreas)
        if (slot->idlePtc && !slot->idlePtc->IsFlowing()) throw ScriptFailure(slot->Owner().name + " sparkles no more");
}

const ScriptStep pull("pull the plunger", [](ScriptWords) -> Task { co_await Pull(Table()); });

// Takes turns with one, five and ten balls.
const ScriptStep play("play pinball up to prize #count", [](ScriptWords words) -> Task {
    PinBallPopup& table = Table();
    for (int pulls = 0; PinBall::Data().progress < int(words.Number(0)); ++pulls) {
        // From x1 with plenty of balls, pulls 0, 1 and 2 use 1, 5 and 10, and pull 3 goes without
        // a touch and repeats 10. When the balls don't cover the amount, a touch moves on to one
        // they do cover: 3 balls at x5 go to x1.
        if (pulls % 3 != 0 || PinBall::Data().ball < table.Multiplier()) co_await Touch(*table.xBallAmountTmp->Owner().Parent()->Parent());
        // Without a ball Pull would only wait until its deadline, so this stops early with a
        // clearer message.
        if (PinBall::Data().ball == 0) throw ScriptFailure("all balls are gone");
        co_await Pull(table);
    }
});

}  // namespace
}  // namespace talmo
