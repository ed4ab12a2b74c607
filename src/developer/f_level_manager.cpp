/*
 * Tells the server about the current level, asks it to verify level data, and lists the level
 * files in a local folder. The reports for a ready and a started level share their contents
 * through ReportOfCurrentLevel. OnLevelStart and OnPurchaseSuccess also leave what they learn in
 * variables of this file, which the state value levelReport shows. The script steps at the end
 * call all of this by hand.
 */
#include "developer/f_level_manager.h"

#include "data/save/data_manager.h"
#include "developer/calls.h"
#include "engine/core/files.h"
#include "engine/script/state.h"
#include "foundation/text/any_text.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/run/in_game_manager.h"
#include "level/download/level_answers.h"
#include "net/session/future.h"
#include "net/sync/level_messages.h"

namespace talmo {
namespace {

std::int64_t levelStartTime = 0;  // epoch ms
std::string currentLevelParam, currencyCode;
double totalPrice = 0;

// The function reads the variables when it is called, so it shows their state at that moment. They
// aren't stored, and start afresh with each run.
const StateValue reported("levelReport", [] {
    Value now;
    now["start"] = levelStartTime;
    now["param"] = currentLevelParam;
    now["paid"] = totalPrice;
    now["currency"] = currencyCode;
    return now;
});

std::filesystem::path Folder() { return Files::DataFolder() / "orlek/server_levels"; }

// Works for any message that has level, md5LevelData and levelParam; OnLevelStart then adds what
// only its own message carries.
template <class Report>
Report ReportOfCurrentLevel() {
    Report report;
    report.level = DataManager::Instance().CurrentLevel();
    // Missing level data is hashed as empty text, so the digest is filled in either way, while a
    // missing parameter stays absent in the message.
    report.md5LevelData = Md5Utils::GetMd5First5Char(LevelAnswers::GetLevelData(report.level).value_or(""));
    report.levelParam = LevelAnswers::GetLevelParam(report.level);
    return report;
}

}  // namespace

std::string FLevelManager::GetFilePath(int level, const std::string& extension) {
    // The extension must bring its own dot: 12 and ".data" give 12.data.
    return (Folder() / (std::to_string(level) + extension)).string();
}

std::vector<int> FLevelManager::GetAllLevels() {
    std::vector<int> levels;
    std::error_code none;
    // With an error code given, a folder that can't be opened yields no entries instead of
    // throwing, and the result is an empty list.
    for (const auto& file : std::filesystem::directory_iterator(Folder(), none))
        if (const auto level = ParseInt(file.path().stem().string()); level && file.path().extension() == ".data") levels.push_back(*level);
    // A directory is read in no fixed order. Sorted as numbers, 2 comes before 10.
    std::ranges::sort(levels);
    return levels;
}

void FLevelManager::VerifyLevel(const std::string& levelData, std::function<void(bool)> onResult) {
    CsLevelVerifyReq request;
    request.md5LevelData = Md5Utils::GetMd5First5Char(levelData);
    // The callback is copied into the handler because the reply comes after this method has
    // returned. It is called untested, so it must not be empty.
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 2, [onResult](const CSSCResponse& reply) { onResult(reply.success); });
}

void FLevelManager::OnLevelReady() { ReportOfCurrentLevel<CsLevelReady>().Send(); }

void FLevelManager::OnLevelStart(std::shared_ptr<LevelCustomRuntimeInfo> customInfo) {
    levelStartTime = SystemRealTime::EpochMilliseconds();
    auto report = ReportOfCurrentLevel<CsLevelStart>();
    report.levelCustomInfo = std::move(customInfo);
    // Taken from the report itself, so the state shows the parameter that is sent; a missing one
    // becomes empty text.
    currentLevelParam = report.levelParam.value_or("");
    report.Send();
}

void FLevelManager::OnPurchaseSuccess(const std::string& currency, double price) {
    currencyCode = currency;
    // Adds up over the whole run, since a new level doesn't reset it: prices of 2 and 3 leave 5.
    // The currency is that of the latest purchase.
    totalPrice += price;
}

namespace {

void Verify(int level) {
    FLevelManager::VerifyLevel(LevelAnswers::GetLevelData(level).value_or(""),
                               [](bool isKnown) { std::puts(isKnown ? "The server knows the level" : "The server doesn't know the level"); });
}
void ListLevels() {
    for (const int level : FLevelManager::GetAllLevels()) Log::Info(FLevelManager::GetFilePath(level, ".data"));
}

const ScriptStep steps[] = {
    {"call VerifyLevel #level", &Call<&Verify>},
    {"call GetAllLevels", &Call<&ListLevels>},
    {"call OnLevelReady", &Call<&FLevelManager::OnLevelReady>},
    {"call OnLevelStart", &Call<[] {
         // Without a running game the level is still reported, only with no custom info.
         FLevelManager::OnLevelStart(InGameManager::IsNullUnchecked() ? nullptr : InGameManager::Instance().CustomRuntimeInfo());
     }>},
    {"call OnPurchaseSuccess #price", &Call<[](int price) { FLevelManager::OnPurchaseSuccess("USD", price); }>},
};

}  // namespace
}  // namespace talmo
