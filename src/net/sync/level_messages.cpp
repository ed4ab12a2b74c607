/*
 * Answers the server's questions about level texts and stores the level sets it sends. A request
 * for checksums is answered with parallel lists built through the LevelTexts hooks; an incoming
 * set leaves its filter id and variant in Preferences and its texts with LevelTexts::save. The
 * checksum ignores byte order mark and line ends, so equal levels compare equal.
 */
#include "net/sync/level_messages.h"

#include "data/config/ab_testing_manager.h"
#include "data/ids/build_constant.h"
#include "data/config/game_config.h"
#include "engine/core/codec.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/trace.h"
#include "foundation/text/any_text.h"

namespace talmo {
namespace {

constexpr const char* kFilterId = "LEVELS_FILTER_ID";
constexpr const char* kAbVariant = "LEVELS_FILTER_AB_VARIANT";

// A developer's choice beats the server's campaign, and that beats the configuration.
std::string AbLevelsValue() {
    if (ChangeMapVersionTesting::IsTesting()) return std::string(ChangeMapVersionTesting::TestingValue());
    if (ABTestingManager::IsInABTestingLevel()) return ABTestingManager::Ab_testing_value();
    return GameConfig::Now().AB_LEVELS_VALUE;
}

}  // namespace

// A missing list gets no answer, while an empty one gets an answer with empty lists. Repeats are
// skipped before anything is appended, which keeps the lists in step: 3, 3, 7 is answered for 3
// and 7.
void ScLevelMd5DataReq::OnData() {
    if (!levels) return;
    CsLevelMd5DataRsp answer;
    for (int level : *levels) {
        auto known = std::find(answer.levels.begin(), answer.levels.end(), level);
        if (known != answer.levels.end()) continue;
        answer.levels.push_back(level);
        // A level without a text is reported with the checksum of the empty text, so its index
        // still exists in each list.
        answer.level2Md5Data.push_back(Md5Utils::GetMd5First5Char(LevelTexts::data(level).value_or("")));
        answer.level2Param.push_back(LevelTexts::param(level));
        answer.level2Difficulty.push_back(LevelTexts::difficulty(level));
    }
    answer.ab_levels_value = AbLevelsValue();
    answer.Send();
}

void ScLevels::OnData() {
    Log::Trace(filterId + " - " + abVariant + " - " + GameConfig::Now().BOOSTER_AB_CONFIGS);
    // Stored before the check for an empty set, so id and variant are renewed even when no texts
    // come.
    ScLevelsHelper::SetFilterId(filterId);
    ScLevelsHelper::SetAbVariant(abVariant);
    if (level2Data.IsEmpty()) return Log::Info("Levels are up-to-date!");

    // The keys become file names, so nothing but a number may pass.
    std::map<int, std::string> texts;
    // Key "12" is kept as 12 and "-1" is dropped with a warning; a null text under a valid number
    // is passed over silently.
    for (auto& [key, text] : level2Data) {
        const auto level = ParseInt(key);
        if (!level || *level < 0) Log::Warning("Dropped a level of the server without a number: " + key);
        else if (text) texts[*level] = std::move(*text);
    }
    LevelTexts::save(std::move(texts));
}

std::string ScLevelsHelper::GetFilterId() { return Preferences::GetText(kFilterId); }
void ScLevelsHelper::SetFilterId(const std::string& id) { Preferences::SetText(kFilterId, id); }
std::string ScLevelsHelper::GetAbVariant() { return Preferences::GetText(kAbVariant); }
void ScLevelsHelper::SetAbVariant(const std::string& variant) { Preferences::SetText(kAbVariant, variant); }

std::string Md5Utils::GetMd5First5Char(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    std::string normal;
    normal.reserve(text.size());
    // Drops a carriage return only before a line feed: "a\r\nb" becomes "a\nb", but a lone one
    // stays and counts.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (!(text[i] == '\r' && i + 1 < text.size() && text[i + 1] == '\n')) normal += text[i];

    std::string hex = Codec::Md5Hex(normal), digest;
    // Base64 must run over the 16 raw bytes, not the 32 hex digits, so each pair is turned back
    // into one byte: "ff" gives 255.
    for (std::size_t i = 0; i < hex.size(); i += 2) digest += char(std::stoi(hex.substr(i, 2), nullptr, 16));
    return Codec::Base64(digest).substr(0, 5);
}

std::string LevelTexts::ParamOf(float timer) { return "{\"timer\":" + Json::Write(timer) + "}"; }

}  // namespace talmo
