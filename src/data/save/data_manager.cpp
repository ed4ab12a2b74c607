/*
 * Owns the player's record: loads it at the start, writes it to the encrypted store, pushes it to
 * the game server and settles which copy goes on when the server sends one. Saves go through
 * WriteRecord, which first sets aside an old text that could not be read. Pushes need an active
 * session and keep a pause between them. When a server copy arrives, the winning record takes over
 * claims from the other through CarryOver, is saved, and the game restarts.
 */
#include "data/save/data_manager.h"

#include "data/neighbours.h"
#include "data/sdk/f_player_info_repo.h"
#include "data/config/settings.h"
#include "engine/core/files.h"
#include "engine/core/run_options.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/c_log.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

DESCRIBE(DataManager)

namespace {
SecureStore& Store() {
    static SecureStore store("player");
    return store;
}
// A text that could not be read waits here: the account's code and token are in it.
constexpr std::string_view kUnreadable = "keyDataAntiCheat_unreadable";
// Seconds that must pass after a push before the next one; PushLastSaves skips the wait.
constexpr double kPushWindow = 10;
constexpr double kRetrySave = 2;

// Whoever goes on with another device finds there what he did last on this one.
[[maybe_unused]] const SignalToken stopped = FGameObj::OnGameStop.Add([] {
    if (!DataManager::IsNull()) DataManager::Instance().PushLastSaves();
});
}  // namespace

// --- Start

void DataManager::OnCreate() {
    SingletonDontDestroy::OnCreate();
    if (!IsInstance()) return;
    // The record must be loaded before the steps below, which read or change it.
    LoadData();
    PlayerValue::ApplyAll();
    auto& sessions = Game().loginAndSessionData;
    ++sessions.sessions;
    if (sessions.firstLogin <= 0) StartTask(NoteFirstLogin());
    RefreshIdentity();
    FPlayerInfoRepo::SetMaxPassedLevel(CurrentLevel() - 1);
}

void DataManager::OnStart() {
    if (!IsInstance()) return;
    Constant::Setting::InitSetting();
    OnStartedEvent();
    // Changes made before the login wait here until the server's answer has been taken in.
    if (hasChange_) StartTask(PushAfterLogin());
}

Task DataManager::NoteFirstLogin() {
    co_await Until([] { return SystemRealTime::GetServerTimeSuccess(); });
    std::int64_t& firstLogin = Game().loginAndSessionData.firstLogin;
    if (firstLogin <= 0)  // a server copy that came meanwhile knows an earlier one
        firstLogin = SystemRealTime::EpochMilliseconds();
}

Task DataManager::PushAfterLogin() {
    co_await Until([this] { return loginSuccess_; });
    PushLastSaves();
}

// --- The device's copy

bool DataManager::IsDataEmpty() {
    // A text that is there but can't be read doesn't count as empty: Get then has no value, which
    // equals no string. So LoadData_Local handles it and its text isn't lost.
    return !Store().Has(keyDataAntiCheat) || Store().Get(keyDataAntiCheat) == "";
}

void DataManager::LoadData() {
    const bool isNew = IsDataEmpty();
    record_ = isNew ? DataNewUser() : LoadData_Local();
    record_.Repair();
    // Only a new player is written at once. After a failed read the old text stays in the store
    // until the first save sets it aside.
    if (isNew) SaveData_Local(true);
}

ClientData DataManager::LoadData_Local() {
    const std::optional<std::string> text = Store().Get(keyDataAntiCheat);
    talmo::ClientData stored;
    const JsonError error = text ? Json::Read(*text, stored, kEngineJson) : JsonError{"The file is damaged"};
    if (!error) return stored;
    Log::Error("The stored player can't be read: " + error.Text());
    // Two failures differ here: a text that isn't valid is kept in memory, while a store that
    // gives no text is marked, so that WriteRecord tries to read it once more.
    unreadableText_ = text.value_or("");
    isStoreDamaged_ = !text;
    return DataNewUser();
}

void DataManager::SaveData_Local(bool increaseSequence) {
    // Counted before writing, so the stored text carries the new count.
    if (increaseSequence) CountSave();
    // One retry at a time is enough, since it writes the record as it is by then.
    if (!WriteRecord() && !retry_.IsRunning()) retry_ = StartTask(RetrySave());
    CLog::LogWarning("Save data to local...");
}

bool DataManager::WriteRecord() {
    // What the device could not read at the start it may read now, and it is worth more than the new player.
    if (isStoreDamaged_) unreadableText_ = Store().Get(keyDataAntiCheat).value_or("");
    // The old text must be stored under its own key before the record overwrites it. If that
    // fails, nothing is overwritten and the caller sees false.
    if (!unreadableText_.empty()) {
        if (!Store().Set(kUnreadable, unreadableText_)) return false;
        unreadableText_.clear();
    }
    // The date texts are the source and the UTC numbers are derived from them at each write, so a
    // change to a number alone is lost.
    LivesData& lives = Game().livesData;
    lives.lastTimeUtcDecreaseLiveFromMax = ConvertLiveStringDataToUtcLong(lives.lastTimeDecreaseLiveFromMax);
    lives.unlimitedLivesEndTimeUtc = ConvertLiveStringDataToUtcLong(lives.unlimitedLivesEndTime);
    lives.lastTimeRefillUtc = ConvertLiveStringDataToUtcLong(lives.lastTimeRefillStr);
    if (!Store().Set(keyDataAntiCheat, Json::Write(record_, kEngineJson))) return false;
    // Cleared only after a successful write: otherwise the next save would set aside this good
    // record as the unreadable one.
    isStoreDamaged_ = false;
    return true;
}

// A full disk may have room again a moment later.
Task DataManager::RetrySave() {
    Log::Error("The player can't be saved; trying again");
    // The message is tried again after each failed write until it could be shown once.
    bool isTold = false;
    for (co_await RealSeconds(kRetrySave); !WriteRecord(); co_await RealSeconds(kRetrySave))
        isTold = isTold || AppShell::tellNothingIsSaved();
}

// --- The game server's copy

bool DataManager::CanPush() const { return ServerLink::isSessionActive() && Time::Now() >= nextPushAt_; }

void DataManager::SaveData_Server() {
    // Without a push CountSave thus runs twice, here and in SaveData_Local.
    if (!CanPush()) CountSave();  // a push that becomes a local save counts as one, but writes nothing new
    SaveData_Local(true);
    if (CanPush()) UpdateDataToServer();
}

// Who only opens the app must not win over a device on which he played.
void DataManager::SaveNews_Server() {
    // Equal texts mean that nothing changed since the last write, so no save is counted and only
    // unsent ones go out.
    if (Store().Get(keyDataAntiCheat) == Json::Write(record_, kEngineJson)) PushLastSaves();
    else SaveData_Server();
}

void DataManager::UpdateDataToServer() {
    if (!CanPush()) return SaveData_Local(true);
    ServerLink::pushRecord(record_);
    CLog::LogWarning("Save data to server...");
    nextPushAt_ = Time::Now() + kPushWindow;
    // IsAheadOf compares this count with the server's copy.
    pushedSequence_ = record_.sequence;
    isBehind_ = hasChange_ = false;
}

void DataManager::PushLastSaves() {
    if (!(isBehind_ || hasChange_) || !loginSuccess_) return;
    // Lifts the pause, so only the session decides whether the push goes out.
    nextPushAt_ = 0;
    if (CanPush()) UpdateDataToServer();
}

std::int64_t DataManager::ConvertLiveStringDataToUtcLong(const std::string& dateText) {
    const auto date = DateTimeExtension::ReadMoment(dateText);
    return date ? DateTimeExtension::DateTimeToMilSecond(*date) : 0;
}

void DataManager::UpdateAllDataFromServer(const talmo::ClientData& copy) {
    // The comparison below reads the copy's userData and gameData without a null check and relies
    // on this one.
    if (!copy.HoldsPlayer()) return Log::Error("The server sent a record without a player; it is ignored");
    if (IsAheadOf(copy)) TakeIn(copy);
    else GiveWayTo(copy);
    loginSuccess_ = true;
    // Must follow the comparison, because it resets pushedSequence_.
    RestartGameNow();
    ForceSetAppflyerCampaignId();
}

// Of two devices the one with more won levels goes on, of equal ones the one with more counted saves. What the server itself
// has changed is no other device's: it has the same save. Records of older versions have none.
bool DataManager::IsAheadOf(const talmo::ClientData& copy) const {
    const bool isOfServer = !copy.save.empty() && copy.save == record_.save;
    if (isOfServer || copy.userData->code != record_.userData->code) return false;
    const int level = record_.gameData->level;
    // At level 12 against 11 this device goes on. At 12 each, a pushed count of 40 beats 38, but
    // against 40 the copy wins.
    return level > copy.gameData->level || (level == copy.gameData->level && pushedSequence_ > copy.sequence);
}

void DataManager::TakeIn(const talmo::ClientData& copy) {
    // The copied record shares its parts with the server's copy; missing parts are added to this
    // one alone.
    talmo::ClientData other = copy;
    other.Repair();
    int& granted = Game().livesData.unlimitedLivesMinutesFromCSKH;  // to the copy that the server keeps
    granted = std::max(granted, other.gameData->livesData.unlimitedLivesMinutesFromCSKH);
    CarryOver({.before = other, .now = record_, .hasStayed = true});
    // The count never falls below the server's, and the save that follows counts on from there.
    record_.sequence = std::max(record_.sequence, other.sequence);
    SaveData_Local(true);
}

void DataManager::GiveWayTo(const talmo::ClientData& copy) {
    // Keeps the old parts alive: below, record_ is pointed to other parts instead of writing into
    // these. A part that the copy leaves out stays shared by both.
    const talmo::ClientData before = record_;
    record_.gameData = copy.gameData;
    record_.sequence = copy.sequence;
    record_.save = copy.save;
    record_.userData = copy.userData;
    if (copy.currency) record_.currency = copy.currency;
    if (copy.thirdPartyData) record_.thirdPartyData = copy.thirdPartyData;
    if (copy.eventData) record_.eventData = copy.eventData;
    // Counted only if CarryOver added something. Otherwise the record keeps the server's save id,
    // by which IsAheadOf knows the next copy as the same save.
    SaveData_Local(CarryOver({.before = before, .now = record_}));
}

void DataManager::UpdateGameDataFromServer(int sequence, std::shared_ptr<GameData> gameData) {
    if (!talmo::ClientData::HoldsProgress(gameData.get()))
        return Log::Error("The server sent game data without content; it is ignored");
    const talmo::ClientData before = record_;
    // Only the game data changes hands; coins, events and the account stay as they are on this
    // device.
    record_.gameData = std::move(gameData);
    record_.sequence = sequence;
    record_.save = Codec::NewGuid();  // nobody else has these parts together
    const bool isNews = CarryOver({.before = before, .now = record_});
    SaveData_Local(isNews || isBehind_);
    RestartGameNow();
}

bool DataManager::CarryOver(const TakeOver& takeOver) {
    record_.Repair();
    // Taken after Repair, so that mended parts don't pass for news.
    const std::string received = Json::Write(record_, kEngineJson);
    if (takeOver.IsSamePlayer()) CarryOverClaims(takeOver);
    OnTakeOverEvent.RaiseGuarded(takeOver);
    return Json::Write(record_, kEngineJson) != received;
}

// Evens out the claims that only one of the two records has settled. Those settled only in the new
// record are credited with what Missing returns, those settled only in the old one with what Lost
// returns, and the latter are noted in the history so that they aren't credited again.
void DataManager::CarryOverClaims(const TakeOver& takeOver) {
    const std::vector<OpenClaim>& before = takeOver.before.gameData->settledClaims;
    std::vector<OpenClaim>& history = Game().settledClaims;
    const auto credit = [this](const OpenClaim& claim, const std::vector<RewardData>& rewards) {
        AddReward(rewards, SourceSinkTypeEnum::InGame, "Other record", claim.of + ' ' + claim.step, false);
        SetCoin(std::max(0, Coin()));  // a fee may be more than is left
    };
    for (const OpenClaim& claim : history)
        if (SettledClaims::Lacks(before, claim)) credit(claim, takeOver.Missing(claim.rewards));
    // The loop runs over a copy, so Note can't change the list under it.
    for (const OpenClaim& claim : std::vector(before)) {
        if (!SettledClaims::Lacks(history, claim)) continue;
        credit(claim, takeOver.Lost(claim.rewards));
        SettledClaims::Note(history, claim);
    }
    // Built after the loops, so it includes the claims just noted.
    std::vector<OpenClaim> known = history;
    known.insert(known.end(), Events().paidClaims.begin(), Events().paidClaims.end());
    const EventData& events = *takeOver.before.eventData;
    SettledClaims::KeepOpen(events.openClaims, Events().openClaims, known);
    SettledClaims::KeepOpen(events.openReports, Events().openReports, known);
    SettledClaims::KeepOpen(events.paidClaims, Events().openClaims, known);  // the server tells that they were granted
}

void DataManager::StartNewAccount(int code, std::string token) {
    // The old user data is held until its name and frame are copied. Game progress and coins stay
    // in the record and pass to the new account.
    const std::shared_ptr<UserData> before = std::exchange(record_.userData, DataNewUser().userData);
    UserData& user = *record_.userData;
    user.code = code;
    user.token = std::move(token);
    user.displayName = before->displayName;
    user.avatar_frame = before->avatar_frame;
    record_.sequence = 0;
}

void DataManager::RestartGameNow() {
    ltv_ = -1;
    pushedSequence_ = 0;
    Time::SetScale(1);
    ServerLink::disconnect();
    // While "Loading" is active no restart is asked for, but the event below is raised either way.
    if (Scenes::ActiveName() != "Loading") AppShell::restartGame();
    OnRestartGameEvent.RaiseGuarded();
}

void DataManager::ForceSetAppflyerCampaignId() {
    Insights::setCampaign(ThirdParty().appsflyer_data.appsflyerCampaignID);
}

// --- Properties with a rule

int DataManager::CurrentLevel() {
    int& level = Game().level;
    // Levels count from 1, so OnCreate never reports fewer than 0 passed levels.
    if (level <= 0) {
        level = 1;
        SaveData_Local(true);
    }
    return level;
}

SegmentEnum DataManager::SegmentType() {
    if (auto segment = ParseEnum<SegmentEnum>(Game().segmentType)) return *segment;
    SetSegmentType(Insights::defaultSegment());
    return Insights::defaultSegment();
}

void DataManager::SetCollectionData(CollectionData data) {
    Events().collectionData = std::move(data);
    // Not counted, so this save gives the device no lead over another one.
    SaveData_Local(false);
}

void DataManager::SetStarsUsed(int stars) {
    Game().starsUsed = stars;
    EventManager::Instance().UpdateStars(StarsLeft());
}

int DataManager::TotalStars() const {
    const std::vector<int>& won = record_.gameData->levelStar;
    // With {4, 3, 2} this gives 4 + 6 + 6 = 16. Repair makes sure of the three entries.
    return won[0] + 2 * won[1] + 3 * won[2];
}

}  // namespace talmo
