// How play scripts climb the tower: with the player's finger, and looking at what he sees and what the server keeps.
#include "app/buttons/button_ui_base.h"
#include "app/rewards/reward_popup.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/ui/finger.h"
#include "events/tower_climb/screens/tower_climb_popup.h"
#include "events/tower_climb/tower/tower_view.h"
#include "foundation/text/with_values.h"

namespace talmo {
namespace {

using Race = TowerClimbController;

// Counts unscaled time, so a slowed or halted game can't put off the failure. One deadline may
// serve several waits, which then share its time: a roll has 120 seconds for the wait before it,
// the die and the climb together.
class Deadline {
public:
    explicit Deadline(double seconds) : end_(Time::UnscaledNow() + seconds) {}
    // Fails before it waits, with the words of the loop that ran out of time, so the report tells
    // which wait was in vain.
    Waiting Frame(const char* missing) const {
        if (Time::UnscaledNow() > end_) throw ScriptFailure(missing);
        return NextFrame();
    }

private:
    double end_;
};

Task Touch(GameObject& object) {
    std::string why;
    const auto point = Finger::PointOn(object, why);
    if (!point) throw ScriptFailure(object.Path() + ": " + why);
    co_await Finger::Press(*point);
}

// Does nothing while no reward is up or its button can't be touched yet. That is no failure, since
// the caller tries again in the next frame.
Task TakeRewards() {
    auto* prize = FindFirst<RewardPopup>();
    std::string why;
    if (prize && prize->continueBtn->IsActive())
        if (const auto point = Finger::PointOn(*prize->continueBtn, why)) co_await Finger::Press(*point);
}

void Compare(const char* what, const std::string& shown, int kept) {
    if (shown != std::to_string(kept)) throw ScriptFailure(WithValues("{0}: it shows {1}, not {2}", {what, shown, std::to_string(kept)}));
}

// Screen, game and server tell the same.
Task CheckAgreement(const TowerClimbPopup& popup) {
    // Noted before the server is asked, because its answer may replace these values. The last two
    // comparisons set the fresh data against them.
    const int floor = Race::Data->myData->floor, dice = Race::Data->dice;
    Compare("the floor", popup.Tower().myFloorTmp->text, floor);
    Compare("the dice", popup.diceTmp->text, dice);
    bool hasAnswered = false;
    // Listens before it asks, so that an answer given at once isn't missed.
    const SignalToken token = Race::OnData.Add([&] { hasAnswered = true; });
    Race::AskData();
    const Deadline deadline(600);
    while (!hasAnswered) co_await deadline.Frame("the server doesn't tell its data");
    Race::OnData.Remove(token);
    Compare("the floor", std::to_string(Race::Data->myData->floor), floor);
    Compare("the dice", std::to_string(Race::Data->dice), dice);
}

TowerClimbPopup& OpenTower() {
    auto* popup = FindFirst<TowerClimbPopup>();
    if (!popup) throw ScriptFailure("the tower isn't open");
    return *popup;
}

const ScriptStep agree("the tower agrees with the server", [](ScriptWords) -> Task { co_await CheckAgreement(OpenTower()); });

const ScriptStep roll("roll #count dice", [](ScriptWords words) -> Task {
    TowerClimbPopup* popup = &OpenTower();
    const Deadline deadline(120);
    while (popup->IsBusy()) co_await deadline.Frame("the tower is busy");
    // The button only moves on through the list, so the script touches it until the number fits.
    // After four touches in vain it takes the number as not on offer.
    for (int tries = 0; popup->Multiplier() != int(words.Number(0)); ++tries) {
        if (tries == 4) throw ScriptFailure("so many dice aren't rolled at once");
        co_await Touch(popup->multiplierBtn->Owner());
    }
    // The count has to be noted before the touch: its change is the sign that the roll has been
    // taken, and its size is checked at the end.
    const int before = Race::Data->dice;
    co_await Touch(popup->rollBtn->Owner());
    while (Race::Data->dice == before) co_await deadline.Frame("the die isn't rolled");
    // A reward may come up on the way and wait for the player, so each turn of the loop tries to
    // take one.
    while (popup->IsBusy()) {
        co_await TakeRewards();
        co_await deadline.Frame("the climb doesn't end");
    }
    // With 20 dice before and a count of 5, 15 have to be left once the climb is over.
    if (Race::Data->dice != before - int(words.Number(0))) throw ScriptFailure("a roll costs another number of dice");
    co_await CheckAgreement(*popup);
});

}  // namespace
}  // namespace talmo
