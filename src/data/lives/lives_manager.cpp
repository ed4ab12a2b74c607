/*
 * Keeps the player's lives in the saved game: spending, refilling by the clock, unlimited time and
 * paid refills. The refill clock is one stored moment, the anchor; CheckAndResetLivesQuantity()
 * turns the time since then into lives and moves it on. No timer here does so, so a check must run
 * before the count is relied on. A started level holds its life in `liveInCache`, which completion
 * gives back and a loss forgets.
 */
#include "data/lives/lives_manager.h"

#include "data/config/game_config.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/common/some_common_function.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"

namespace talmo::LivesManager {

namespace {

// Lives in memory only, while the lost life is saved at the level's start: closing the game in
// mid-level costs the life.
bool liveInCache = false;

// The level that held a life is gone, and so is the screen that would have shown a reward.
[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] {
    liveInCache = false;
    unlimitedMinusCache = 0;
});

// The server's time arrives late, or again after the device slept: lives may be due, whatever shows them.
[[maybe_unused]] const SignalToken timeKnown = SystemRealTime::OnGetSystemTimeEvent.Add([] {
    // The time may become known before there is a save to work on.
    if (!DataManager::IsNull()) ChangeMaxLiveQuantity();
});

LivesData& Lives() { return DataManager::Instance().Game().livesData; }

void RaiseUpdate() { EventManager::Instance().UpdateLives(Lives()); }
void SaveIf(bool saveData) {
    if (saveData) DataManager::Instance().SaveData_Server();
}
void SaveWhatIsDue() { DataManager::Instance().SaveData_Local(false); }

std::int64_t WholeSeconds(DateTime from, DateTime to) { return (to - from).ticks / TimeSpan::kSecond; }

// Brings refills and unlimited time up to date, then turns granted minutes into unlimited time.
// Expired time is saved separately only when no grant follows.
void Check(DateTime now) {
    CheckAndResetLivesQuantity(now);
    int& granted = Lives().unlimitedLivesMinutesFromCSKH;
    CheckAndResetUnlimitedLives(now, granted == 0);
    if (granted == 0) return;
    AddUnlimitedLivesTime(std::int64_t(granted) * 60, now, SourceSinkTypeEnum::CSKH, false);
    // Zeroed before the save, so that the new end time and the used-up grant are stored together;
    // otherwise a reload could add the minutes again.
    granted = 0;
    SaveIf(true);
}

}  // namespace

int GetMaxLives() {
    const int usual = GameConfig::Now().LIVES_QUANTITY_MAX;
    if (DataManager::IsNull()) return usual;
    const QuorellPassData& pass = DataManager::Instance().Game().quorellPassData;
    // The pass can only raise the maximum: with 5 as usual, a pass value of 3 still gives 5.
    return pass.IsGolden() && !pass.IsExpired() ? std::max(usual, GameConfig::Now().MAX_LIVE_IN_PREMIUM_PASS) : usual;
}

// The held life counts as one: 4 saved and one in the level make 5.
int GetLivesQuantity(bool andCache) { return Lives().livesQuantity + (andCache && liveInCache); }
bool IsMaxLivesQuantity(bool andCache) { return GetLivesQuantity(andCache) >= GetMaxLives(); }
bool LiveInCache() { return liveInCache; }
bool CheckCanPlay(DateTime now) { return Lives().livesQuantity > 0 || IsUnlimitedLives(now); }

// Call it only when CheckCanPlay() holds. During unlimited time no life is taken, so the flag
// stays false and completion gives none back.
void DoSomethingAfterPlay(DateTime now) {
    liveInCache = !IsUnlimitedLives(now);
    if (liveInCache) DecreaseLives(1, now);
}

void DoSomethingAfterCompleteLevel() {
    // Not saved here; the returned life is in memory until the next save.
    if (liveInCache) IncreaseLives(1, false);
    liveInCache = false;
}

void DoSomethingAfterLoseLevel() { liveInCache = false; }

void DecreaseLives(int quantity, DateTime timeDecrease) {
    LivesData& lives = Lives();
    if (lives.livesQuantity <= 0) return;
    const int max = GetMaxLives();
    // Read before the change, because the clock starts at the drop below the maximum. With a
    // maximum of 5, going from 5 to 4 sets the anchor; going from 4 to 3 keeps it, so that the
    // time already waited is not lost.
    const bool wasFull = lives.livesQuantity >= max;
    // A surplus goes first: 7 lives with a maximum of 5, less one, leave 4.
    lives.livesQuantity = std::max(0, std::min(lives.livesQuantity, max) - quantity);
    if (lives.lastTimeDecreaseLiveFromMax.empty() || (wasFull && lives.livesQuantity < max))
        lives.lastTimeDecreaseLiveFromMax = DateTimeExtension::WriteMoment(timeDecrease);
    RaiseUpdate();
    SaveIf(true);
}

void IncreaseLives(int quantity, bool saveData) {
    LivesData& lives = Lives();
    const std::int64_t max = GetMaxLives();
    // Added in 64 bits, so that a large quantity cannot overflow before the cap.
    lives.livesQuantity = int(std::min(std::int64_t(lives.livesQuantity) + quantity, max));
    if (lives.livesQuantity >= max) lives.lastTimeDecreaseLiveFromMax.clear();
    RaiseUpdate();
    SaveIf(saveData);
}

// --- Unlimited lives

int GetUnlimitedSecondLeft(DateTime now) {
    // Cached minutes count as not yet received: an end 40 minutes away with 30 in the cache leaves
    // 10 minutes.
    const DateTime reference = now.AddMinutes(double(unlimitedMinusCache));
    return DateTimeExtension::SecondsLeft(Lives().unlimitedLivesEndTime, reference);
}

bool IsUnlimitedLives(DateTime now) { return GetUnlimitedSecondLeft(now) > 0; }

void AddUnlimitedLivesTime(std::int64_t second, DateTime timeNow, SourceSinkTypeEnum, bool saveData) {
    std::string& endTime = Lives().unlimitedLivesEndTime;
    endTime = DateTimeExtension::Prolonged(endTime, timeNow, double(second));
    RaiseUpdate();
    SaveIf(saveData);
}

void CheckAndResetUnlimitedLives(DateTime now, bool saveData) {
    std::string& endTime = Lives().unlimitedLivesEndTime;
    if (endTime.empty()) return;
    const auto end = DateTimeExtension::ReadMoment(endTime);
    // An unreadable end falls through and is cleared like an expired one.
    if (end && *end > DateTimeExtension::InUtc(now)) return;
    endTime.clear();
    if (saveData) SaveWhatIsDue();
}

// --- The refill clock

void CheckAndResetLivesQuantity(DateTime now) {
    LivesData& lives = Lives();
    std::string& anchor = lives.lastTimeDecreaseLiveFromMax;
    // Covers a maximum that has shrunk, as when a pass expires: the surplus is cut. Exactly full
    // with no anchor needs no change, and so no save.
    if (const int max = GetMaxLives(); lives.livesQuantity >= max) {
        if (lives.livesQuantity == max && anchor.empty()) return;
        lives.livesQuantity = max;
        anchor.clear();  // with full lives the clock stands still
        return SaveWhatIsDue();
    }
    now = DateTimeExtension::InUtc(now);
    const auto since = DateTimeExtension::ReadMoment(anchor);
    // Below the maximum a clock must run. A missing or unreadable anchor starts it now and brings
    // no lives yet.
    if (!since || now < *since) {
        // When the clock went back, only one that the player can't set may move the anchor.
        if (since && !SystemRealTime::GetServerTimeSuccess()) return;
        anchor = now.ToString();
        return SaveWhatIsDue();
    }
    const std::int64_t perLife = GameConfig::Now().SECOND_TO_GET_NEW_LIFE;
    // A period of 0 or less turns the refill off and avoids dividing by zero.
    const std::int64_t refilled = perLife > 0 ? WholeSeconds(*since, now) / perLife : 0;
    if (refilled == 0) return;
    // With 1800 seconds per life, 4000 seconds bring 2 lives; the anchor moves by 3600, and 400
    // count towards the next. It is written before IncreaseLives(), which clears it again when the
    // lives are full.
    anchor = since->AddSeconds(double(refilled * perLife)).ToString();  // the started life goes on
    // Capped before narrowing to int, as a long absence can give a huge number.
    IncreaseLives(int(std::min<std::int64_t>(refilled, GetMaxLives())), false);
    SaveWhatIsDue();
}

void ChangeMaxLiveQuantity() {
    CheckAndResetLivesQuantity(SystemRealTime::DateTimeUtcNow());
    RaiseUpdate();
}

int GetSecondLeftToNextLives(DateTime now) {
    const int perLife = GameConfig::Now().SECOND_TO_GET_NEW_LIFE;
    now = DateTimeExtension::InUtc(now);
    const auto since = DateTimeExtension::ReadMoment(Lives().lastTimeDecreaseLiveFromMax);
    // 1400 whole seconds into a period of 1800 leave 401. An overdue life shows 1 second until a
    // check moves the anchor; without a usable anchor the whole period is shown.
    return !since || now < *since ? perLife : std::max(1, int(perLife - WholeSeconds(*since, now) + 1));
}

// --- The check before a screen uses the lives

void CheckAndResetAllData(std::function<void()> onComplete, std::function<void(DateTime)> onCompleteWithTime,
                          bool useDeviceTimeOffline, std::function<void()> finally) {
    // The callbacks are captured by copy, as the server's answer may come after this function has
    // returned.
    auto complete = [=](DateTime now) {
        if (onComplete) onComplete();
        if (onCompleteWithTime) onCompleteWithTime(now);
    };
    auto onDeviceTime = [=] {
        // Check() is left out on device time, so a clock set forward brings no lives here.
        if (useDeviceTimeOffline) complete(DateTime::UtcNow());
    };
    const bool loggedIn = DataManager::Instance().LoginSuccess();
    if (loggedIn && ServerLink::isSessionActive()) {
        auto checkFirst = [=](DateTime) {
            const DateTime now = SystemRealTime::DateTimeUtcNow();
            Check(now);
            complete(now);
        };
        // Here `finally` is handed over with the request; the path below calls it directly.
        SomeCommonFunction::GetTimeNowFromServerAndDoSomething(checkFirst, finally, onDeviceTime);
        return;
    }
    // Without device time neither completion callback runs; the player only gets a message.
    if (useDeviceTimeOffline) onDeviceTime();
    else if (loggedIn) AppShell::toastNoInternet();
    else AppShell::toastUnableToConnect();
    if (finally) finally();
}

// --- Paid refills

void RefillSuccess(std::function<void()> onRefillSuccess, std::function<void()> onRefillComplete_SuccessOrNot,
                   int quantity) {
    // The count and the moment are set first, so that the save in IncreaseLives() includes them.
    ++Lives().refillTimeInDay;
    Lives().lastTimeRefillStr = DateTimeExtension::WriteMoment(SystemRealTime::DateTimeUtcNow());
    // -1 asks for a full refill; any larger quantity is capped at the maximum too.
    IncreaseLives(quantity == -1 ? GetMaxLives() : quantity, true);
    if (onRefillSuccess) onRefillSuccess();
    if (onRefillComplete_SuccessOrNot) onRefillComplete_SuccessOrNot();
}

// Only the first price of the list is used: "800,1200" gives 800. An unreadable one gives 1000.
int GetRefillPrice() { return ParseInt(Split(GameConfig::Now().PRICE_REFILL_LIVES, ',')[0]).value_or(1000); }
int GetRefillTimeInDay() { return Lives().refillTimeInDay; }

// An unreadable moment resets the count like a new day. Nothing is saved here.
void CheckAndResetRefillTimeInDay(DateTime now) {
    const std::string& last = Lives().lastTimeRefillStr;
    if (last.empty()) return;
    const auto day = DateTimeExtension::ReadMoment(last);
    if (!day || SomeCommonFunction::IsNewDay(*day, DateTimeExtension::InUtc(now))) Lives().refillTimeInDay = 0;
}

}  // namespace talmo::LivesManager
