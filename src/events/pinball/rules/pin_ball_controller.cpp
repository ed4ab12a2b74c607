/*
 * Moves the event's saved record along. A server status sets the end time and the averages and, on
 * a new day, starts a fresh record. A pull spends balls, takes the next roll from the current
 * milestone's list and turns the score into passed milestones and prizes. The milestone, its rolls
 * and the position among them change together in BeginMilestone.
 */
#include "events/pinball/rules/pin_ball_controller.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/common/some_common_function.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

PinBallData& PinBallController::Data() { return DataManager::Instance().Events().pinBallData; }
int PinBallController::GetLevelUnlock() { return GameConfig::Now().PB_LEVEL_UNLOCK; }
// The ladder is as long as the normal prize list. Special milestones add no steps, so each needs a
// group in that list too.
int PinBallController::GetMaxProgress() { return int(Split(GameConfig::Now().PB_NORMAL_RW, '|').size()); }

std::int64_t PinBallController::GetTimeLeft() {
    return SystemRealTime::GetSecondsUntilEndDay(TimeEnd);
}

// --- Editions ---------------------------------------------------------------------------------------

void SCGetPinBallData::OnData() {
    PinBallController::TakeStatus(*this);
    LiveEvents::changed.RaiseGuarded();
}

void PinBallController::TakeStatus(const SCGetPinBallData& status) {
    TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    Avr_Session = status.avr_session;
    Avr_Level = status.avr_level;
    const auto day = &DateTimeExtension::LocalDateTimeFromMilSecond;
    // Within the same day the record stays as it is. The end time and averages are taken before
    // this check, so they are refreshed either way, and BeginMilestone below already draws with
    // the new ones.
    if (!SomeCommonFunction::IsNewDay(day(Data().timeStart), day(status.timeStart))) return;
    // The right side is built before the assignment, so the old showGuide can still be read.
    Data() = PinBallData{.timeStart = status.timeStart, .showGuide = Data().showGuide};
    BeginMilestone();
    DataManager::Instance().SaveData_Local(false);
}

std::vector<int> PinBallController::DrawRolls() {
    const PinBallData& data = Data();
    return GetRollsFromMilestone(data.currentMileStones, data.progress, GetLevelRequired(data.progress, Avr_Session, Avr_Level));
}

void PinBallController::BeginMilestone() {
    // The milestone comes first, because DrawRolls reads it back from the record.
    Data().currentMileStones = GetRandomMilestone(Data().progress);
    Data().rollRule = DrawRolls();
    Data().rollTime = 0;
}

// --- A pull -----------------------------------------------------------------------------------------

PinBallPull PinBallController::Pull(int balls) {
    PinBallData& data = Data();
    data.ball -= balls;
    // An empty list would make the modulo below divide by zero. Past its end the list starts over.
    if (data.rollRule.empty()) data.rollRule = DrawRolls();
    const int count = int(data.rollRule.size()), roll = data.rollTime % count;
    PinBallPull pull{.point = data.rollRule[std::size_t(roll)]};
    pull.result = pull.point * balls;
    pull.ballsLeft = data.ball;
    data.score += pull.result;
    data.rollTime = (roll + 1) % count;

    // One pull can pass several milestones, and the rest carries over: 1200 points against 500 and
    // then 600 leave 100. Progress rises before BeginMilestone, which draws for the new step and
    // sets rollTime back to 0, so the advance above must stay ahead of this loop.
    while (data.score >= data.currentMileStones && NotReachedMaxProgressYet()) {
        pull.milestones.push_back(data.currentMileStones);
        data.score -= data.currentMileStones;
        ++data.progress;
        BeginMilestone();
    }
    // Pays the newest first: with progress 5 and two passed, indexes 4 and 3. Ball prizes raise
    // data.ball, which is why ballsLeft is taken earlier and the copy in pull.after later.
    for (int k = 0; k < std::ssize(pull.milestones); ++k) ClaimReward(data.progress - 1 - k, false);
    pull.after = data;
    LiveEvents::changed.RaiseGuarded();
    DataManager::Instance().SaveData_Server();
    return pull;
}

// --- Levels -----------------------------------------------------------------------------------------

std::pair<int, int> PinBallController::GetBallCanSpawn() { return ReadRange(GameConfig::Now().PB_MIN_MAX_BALL, {4, 8}); }

void PinBallController::DoSomethingAfterCompleteLevel() {
    // A level won without a connection adds no balls.
    if (!SystemRealTime::IsConnected()) return;
    LiveEvent& event = *LiveEvents::Find(Name);
    Data().ball += event.itemsCaught;
    event.gain += event.itemsCaught;
}

}  // namespace talmo
