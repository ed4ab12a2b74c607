// The level's clock and the ways it can end.
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/core/time.h"
#include "engine/core/trace.h"
#include "engine/picture/particles.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_effects.h"
#include "gameplay/items/items.h"
#include "gameplay/items/magnet_controller.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "gameplay/run/level_hud.h"
#include "gameplay/run/run_neighbours.h"
#include "level/manager/try_times.h"
#include "net/events/live_event.h"
#include "net/link/after_saving.h"
#include "net/messages/message.h"
#include "level/board/map_controller.h"
#include "level/loading/in_game_assets_data.h"
#include "level/manager/level_manager.h"

namespace talmo {

// Sends the result of a win; with no run there is nothing to send.
static const Fill levelResult(AfterWin::levelResult, [] {
    if (!InGameManager::IsNullUnchecked()) InGameManager::Instance().SendResult(true);
});

// --- Every frame ----------------------------------------------------------------------------------

void InGameManager::OnUpdate() {
    // Steering does not look at the status. It is the joystick's Block and Unblock that go with
    // loading, play and the outcomes.
    SteerZadu();
    if (status_ == GameStatus::Playing) AdvanceClock();
}

void InGameManager::SteerZadu() {
    if (!joystickController || !zaduController) return;
    Vec2 push = joystickController->Direction();
    // The squared length is compared, so the threshold is a square too: a push of (0.3, 0.4)
    // counts as 0.25. The stick's y becomes the board's z.
    if (glm::dot(push, push) > handleThreshold) zaduController->Move({push.x, 0, push.y});
    else zaduController->StopMove();
}

void InGameManager::AdvanceClock() {
    // Comes before the question whether the clock runs, so items go on appearing while time is
    // frozen or the hole has not moved yet.
    mapController->CheckAndSpawnObjects();
    LevelHud& hud = LevelHud::Current();
    // Three things hold the clock: the freeze booster, a time bonus being shown, and a hole that
    // has not made its first move.
    bool runs = !IsUsingBooster(Booster_PowerUp_Type::Freeze) && !isPlayingIncreaseTimer_ && isZaduMoved_;
    LevelClock::Step step;
    if (runs) step = clock_.Advance(Time::Delta());
    hud.SetFill(clock_.TimeLeftPercent01());
    if (step.showsNewSecond) hud.SetTime(std::max(clock_.TimeLeftDisplay(), 0.0f), true);
    // Comes last, so the screen has the final fill and second before the outcome starts.
    if (step.isTimeUp) TimesUp();
}

// The clock has the seconds at once; the screen catches up in two steps, first the flight to the
// timer, then the count upwards.
void InGameManager::IncreaseTime(int seconds, Vec3 from) {
    clock_.AddShownSeconds(float(seconds));
    Log::Trace("Change ");
    GameSounds::play("Booster_Chrono");
    // Must be set before the screen is called: without a screen both callbacks run within that
    // call, and the flag would stay set for good.
    isPlayingIncreaseTimer_ = true;  // the clock stands until the latest bonus is shown
    // With two bonuses under way the first holds 1 and the second 2. When the first is done
    // timeBonuses_ is 2, so the clock goes on standing until the second is done.
    const int bonus = ++timeBonuses_;
    LevelHud::Current().ShowTimerIncreaseFx(from, [this, seconds, bonus] {
        // Starts from the time before the bonus: 40 seconds shown plus 10 gives 50 on the clock,
        // and the count goes from 40 up.
        LevelHud::Current().ShowIncreaseTime(clock_.TimeLeftDisplay() - float(seconds), seconds, 1, [this, bonus] {
            if (bonus == timeBonuses_) isPlayingIncreaseTimer_ = false;
            LevelHud::Current().SetTime(clock_.TimeLeftDisplay(), false);
            LevelHud::Current().SetFill(clock_.TimeLeftPercent01());
        });
    });
}

// Sets both the global time scale and the flag that the outcomes wait on. Pauses do not nest: one
// Resume ends them all.
void InGameManager::Pause() {
    isPausing_ = true;
    Time::SetScale(0);
}
void InGameManager::Resume() {
    isPausing_ = false;
    Time::SetScale(1);
}

// --- The queue of outcomes ------------------------------------------------------------------------

int InGameManager::TakeTicket() {
    // Tickets count up from 1 and the front of the queue is the one due. PlayOn takes it off, and
    // StopOutcomes empties the queue.
    winLoseQueue_.push_back(++winLoseCount_);
    return winLoseCount_;
}

// The tasks stop before the queue is cleared and the numbers start again, or an old task could
// find its ticket number due in the next level.
void InGameManager::StopOutcomes() {
    for (TaskHandle* outcome : {&win_, &timesUp_, &bombExploded_}) {
        outcome->Stop();
        *outcome = {};
    }
    status_ = GameStatus::Default;
    winLoseCount_ = 0;
    winLoseQueue_.clear();
    bombLoot_ = 0;
}

// Waits until all that came before has been settled by playing on, then ends the play.
Task InGameManager::TakeEffect(int ticket, GameStatus status, const char* log) {
    // Say time runs out with ticket 1 and a food already falling completes the level with ticket
    // 2. The win waits, and takes effect when PlayOn removes ticket 1. If the player gives up
    // instead, it never does.
    auto isDue = [this, ticket] { return !winLoseQueue_.empty() && winLoseQueue_.front() == ticket; };
    if (!isDue()) co_await Until(isDue);
    Log::Trace(log);
    status_ = status;
    joystickController->Block();
}

Task InGameManager::Unpaused() {
    if (isPausing_) co_await Until([this] { return !isPausing_; });
}

void InGameManager::StartWin(float delay) {
    // A ticket is drawn only when no win is running, so several calls in a row leave no spare
    // tickets that would block the queue.
    if (!win_.IsRunning()) win_ = StartTask(IEWin(TakeTicket(), delay));
}

void InGameManager::AutoWin() {
    if (status_ != GameStatus::Win && Owner().IsActive()) StartWin(1);
}

void InGameManager::TimesUp() {
    // An outcome that has already taken effect keeps the clock from adding a second one.
    if (status_ != GameStatus::Playing) return;
    if (IsCoinMap()) StartWin(0.25f);  // a coin map can't be lost
    else timesUp_ = StartTask(IETimesUp(TakeTicket()));
}

void InGameManager::LootBomb(ItemInGame_Bomb& item) {
    // A bomb has gone off and is not settled yet; others are ignored, without sound or report,
    // until PlayOn_Exploded lowers the count.
    if (bombLoot_ > 0) return;
    Log::Info("Hiển thị fx bom nổ");
    // Outside play a bomb still sounds and is reported, but ends nothing.
    if (status_ == GameStatus::Playing) {
        // Only a bomb that goes off disarms the next ones.
        bombLoot_ = 1;
        bombExploded_ = StartTask(IEBombExploded(TakeTicket()));
    }
    GameSounds::play("Bomb");
    GameSounds::bombImpact();
    LevelReports::itemCaught.RaiseGuarded(item.Data()->id);
}

// --- Winning --------------------------------------------------------------------------------------

Task InGameManager::IEWin(int ticket, float delay) {
    // Must be read before TakeEffect changes the status. A win that had to wait behind another
    // outcome skips the delay below.
    bool cameLater = status_ != GameStatus::Playing;
    co_await TakeEffect(ticket, GameStatus::Win, "Win 2");
    const bool hasEffect = GameConfig::Now().ENDGAME_EFFECT_ON_OFF;
    const bool isSwept = hasEffect && !IsCoinMap();
    // Saved at once: the player may leave while the rest is shown.
    const float timeLeft = clock_.TimeLeft();
    const int stars = CountStars();
    // With 7 coins caught and a level bonus of 20, 27 are credited now; on a coin map it is the 7
    // alone.
    const int caught = coinEarned_, coins = caught + (IsCoinMap() ? 0 : GameConfigService::GetCoinBonusByLevel(gameLevel_));
    SaveWin(stars, coins, isSwept);

    co_await Unpaused();
    // The last catch is a moment: the board cheers at once.
    zaduController->effects->PlayLevelUpFx();
    PlayPhaoGiayFx();
    if (hasEffect) LevelHud::Current().FadeOutUI(0.5f);
    // The pause is tested again together with the animation, as the player may pause while the
    // screen fades.
    co_await Until([this] { return !isPausing_ && !LevelHud::Current().IsPlayingAnim(); });
    if (isSwept) co_await EndGameEffect();
    else if (!cameLater) co_await Seconds(delay);

    // What fell in since then.
    const int later = coinEarned_ - caught;
    CreditCoins(later, true);
    LevelOutcome::won({gameLevel_, stars, coins + later, timeLeft, IsCoinMap()});
    OnCompleteALevelEvent.RaiseGuarded();
}

void InGameManager::SaveWin(int stars, int coins, bool isSwept) {
    const AfterSaving news;
    CountEventItems(isSwept);
    // Not saved on its own, as the save at the end of this method takes it along.
    CreditCoins(coins, false);
    if (IsCoinMap()) InGameAssetsData::ResetCacheCoinMapLevel();
    LevelReports::completed.RaiseGuarded(gameLevel_, int(clock_.TimeLapse()));
    // Marks the latest try as won; back() needs the list not to be empty.
    DataManager::Instance().Game().playerSkill.lastThreeTrys.back() = 1;
    // Takes the streak kept since the start, because the saved one has been 0 from then on.
    LevelManager::CompleteLevel(gameLevel_, cacheWinStreak_, stars, false);
    DataManager::Instance().SaveData_Server();
}

void InGameManager::CreditCoins(int coins, bool save) const {
    // Without coins no entry reaches the wallet, which is the usual case for those caught after
    // the win.
    if (coins <= 0) return;
    const auto source = IsCoinMap() ? SourceSinkTypeEnum::WinGameBonusCoin : SourceSinkTypeEnum::WinGame;
    Constant::CurrencyManager::AddCurrency(coins, source, {"Victory popup", "win level"}, save);
}

// The live events take stock when the level is won. What still falls then was caught, and so is all that the end's
// sweep will take.
void InGameManager::CountEventItems(bool isSwept) {
    for (const Ref<ItemInGame>& item : mapController->SpawnedItems()) {
        const auto* one = dynamic_cast<ItemInGame_Event*>(item.Get());
        // Inactive items have been caught before and would count twice. With a sweep every active
        // one counts, without it only those already below the board's surface at y 0.
        if (one && one->ActiveFlag && (isSwept || one->Owner().Position().y < 0)) LiveEvents::CatchItem(one->event);
    }
}

// Everything still on the board flies into the hole.
Task InGameManager::EndGameEffect() {
    zaduController->effects->PlayEndGameMagnetStarFx();
    // Level 1 gives 0.4 and level 5 gives 0.6; from level 8 on it stays at 0.75.
    float shrink = std::clamp(0.35f + 0.05f * float(ZaduLevel()), 0.4f, 0.75f);
    magnetController->StartEffect(float(GameConfig::Now().ENDGAME_MAGNET_SCALE), shrink);
    // IEWin compares the coins only after this wait, so what the sweep brings in by then is
    // credited.
    co_await Seconds(3.5);
}

int InGameManager::CountStars() const {
    if (IsCoinMap()) return 3;
    // The table is asked by the share of time left in percent: 45 of 180 seconds is 25.
    return std::clamp(GameConfigService::GetStarPair(clock_.TimeLeft() / clock_.PrimitiveTime() * 100).star, 0, 3);
}

struct CsLevelResult : CSMessage {
    MESSAGE(CsLevelResult, CSMessage, "cs_level_result")
    FIELD(LevelResultData, resultData);
};

void InGameManager::SendResult(bool isWon) {
    // From here on a takeover by another device no longer gives the try back.
    isUndecided_ = false;
    result_.level = DataManager::Instance().CurrentLevel();
    result_.time_play = int(clock_.TimeLapse());
    result_.result = isWon;
    // The report gets a copy of its own, so later changes to custom_ do not reach it.
    if (custom_) result_.level_custom = std::make_shared<LevelCustomRuntimeInfo>(*custom_);
    result_.tryTimes = TryTimes::Get();
    CsLevelResult report;
    report.resultData = result_;
    report.Send();
    LevelReports::ended.RaiseGuarded(isWon);
}

void InGameManager::PlayPhaoGiayFx() {
    Log::Trace("PHao giay tuyet voi");
    for (const Ref<Particles>& effect : confetti) {
        if (!effect) continue;
        effect->Owner().SetActive(true);
        effect->Restart();
    }
}

// --- Losing, and playing on -----------------------------------------------------------------------

Task InGameManager::IETimesUp(int ticket) {
    // Ends after telling of the loss, with its ticket still at the front. Only PlayOn or a new
    // start moves the queue on.
    co_await TakeEffect(ticket, GameStatus::Lose, "Times 2");
    co_await Unpaused();
    LevelExtras::forceEndBoosters();
    LevelOutcome::timeUp();
}

Task InGameManager::IEBombExploded(int ticket) {
    co_await TakeEffect(ticket, GameStatus::Lose, "Bomb 2");
    co_await Unpaused();
    // Boosters end before the explosion is shown, and the loss is told only after its effect has
    // run.
    LevelExtras::forceEndBoosters();
    float duration = 0;
    zaduController->effects->PlayExplodedFx(duration);
    co_await Seconds(duration);
    LevelOutcome::exploded();
}

// Settles the outcome at the front and resumes play. If another ticket waits behind it, that one
// is due now and sets its own status.
void InGameManager::PlayOn() {
    status_ = GameStatus::Playing;
    ++playOnTime_;
    joystickController->Unblock();
    if (!winLoseQueue_.empty()) winLoseQueue_.pop_front();
    ++result_.revive;
    LevelReports::playedOn.RaiseGuarded();
}

void InGameManager::PlayOn_TimesUp(int seconds) {
    // The seconds must be on the clock before play resumes, or it would resume with none left.
    clock_.AddShownSeconds(float(seconds));
    PlayOn();
    LevelHud::Current().SetTime(clock_.TimeLeftDisplay(), true);
}

void InGameManager::PlayOn_Exploded() {
    // Back from 1 to 0, the value LootBomb needs to let a bomb go off.
    --bombLoot_;  // the next bomb goes off again
    if (ExplodeCanvas* smoke = zaduController->effects->explodeCanvas) smoke->Hide();
    PlayOn();
}

void InGameManager::ShowFailPopup() {
    DataManager::Instance().Game().winStreak = 0;
    LevelOutcome::failed();  // counts the lost try, which must not be forgotten when the player quits now
    DataManager::Instance().SaveData_Server();
}

}  // namespace talmo
