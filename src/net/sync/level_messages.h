#pragma once
// Reports about levels, the server's questions about them, and the level sets that it sends.
#include "engine/core/hook.h"
#include "net/messages/gated_message.h"
#include "net/sync/level_custom_info.h"

namespace talmo {

struct CsLevelReady : CSMessageWaitLoginSuccess {
    MESSAGE(CsLevelReady, CSMessageWaitLoginSuccess, "cs_level_ready")
    FIELD(int, level) = 0;
    FIELD(std::optional<std::string>, md5LevelData);  // Md5Utils::GetMd5First5Char of the level's text
    FIELD(std::optional<std::string>, levelParam);
};

struct CsLevelStart : CSMessageWaitLoginSuccess {
    MESSAGE(CsLevelStart, CSMessageWaitLoginSuccess, "cs_level_start")
    FIELD(int, level) = 0;
    FIELD(std::optional<std::string>, md5LevelData);
    FIELD(std::optional<std::string>, levelParam);
    FIELD(std::shared_ptr<LevelCustomRuntimeInfo>, levelCustomInfo);
};

struct CSCompleteLevel : CSMessage {
    MESSAGE(CSCompleteLevel, CSMessage, "cs_complete_level")
    FIELD(int, level) = 0;
    FIELD(int, star) = 0;
    FIELD(int, tryTime) = 0;
};

struct CsLevelVerifyReq : CSMessageWaitLoginSuccess {
    MESSAGE(CsLevelVerifyReq, CSMessageWaitLoginSuccess, "cs_level_verify_req")
    FIELD(std::optional<std::string>, md5LevelData);
};

struct ScLevelVerifyRsp : SCMessage {
    SERVER_MESSAGE(ScLevelVerifyRsp, "sc_level_verify_rsp")
    void OnData() override {}
};

// Index i of every list speaks of the same level.
struct CsLevelMd5DataRsp : CSMessageWaitLoginSuccess {
    MESSAGE(CsLevelMd5DataRsp, CSMessageWaitLoginSuccess, "cs_level_md5_data_rsp")
    FIELD(std::vector<int>, levels);
    FIELD(std::vector<std::string>, level2Md5Data);
    FIELD(std::vector<std::optional<std::string>>, level2Param);
    FIELD(std::vector<int>, level2Difficulty);
    FIELD(std::string, ab_levels_value);
};

struct ScLevelMd5DataReq : SCMessage {
    SERVER_MESSAGE(ScLevelMd5DataReq, "sc_level_md5_data_req")
    FIELD(std::optional<std::vector<int>>, levels);
    void OnData() override;
};

struct ScLevelDataReq : SCMessage {
    SERVER_MESSAGE(ScLevelDataReq, "sc_level_data_req")
    FIELD(std::string, md5LevelData);
    void OnData() override {}
};

struct CsLevelDataRsp : CSMessage {
    MESSAGE(CsLevelDataRsp, CSMessage, "cs_level_data_rsp")
    FIELD(int, level) = 0;
    FIELD(std::optional<std::string>, levelData);
    FIELD(std::optional<std::string>, levelParam);
    FIELD(int, levelDifficulty) = 0;
};

struct ScLevelForcePlay : SCMessage {
    SERVER_MESSAGE(ScLevelForcePlay, "sc_force_play_level")
    FIELD(std::string, levelData);
    void OnData() override {}
};

struct ScLevels : SCMessage {
    SERVER_MESSAGE(ScLevels, "sc_levels")
    using Texts = Dict<std::optional<std::string>>;
    FIELD(Texts, level2Data);  // by level number
    FIELD(Texts, level2Param);
    FIELD(Dict<int>, level2Difficulty);
    FIELD(std::string, filterId);
    FIELD(std::string, abVariant);
    void OnData() override;
};

// Which level set the device holds.
namespace ScLevelsHelper {
std::string GetFilterId();
void SetFilterId(const std::string& id);
std::string GetAbVariant();
void SetAbVariant(const std::string& variant);
}  // namespace ScLevelsHelper

namespace Md5Utils {
// A short name of a level's text, the same for every kind of line end.
std::string GetMd5First5Char(std::string_view text);
}  // namespace Md5Utils

// What these messages need of the levels themselves.
namespace LevelTexts {
inline Hook<std::optional<std::string>(int level)> data{"LevelTexts::data"};
inline Hook<std::optional<std::string>(int level)> param{"LevelTexts::param"};
inline Hook<int(int level)> difficulty{"LevelTexts::difficulty"};
inline Hook<void(std::map<int, std::string>)> save{"LevelTexts::save"};  // returns at once

// {"timer":90.5}
std::string ParamOf(float timer);
}  // namespace LevelTexts

}  // namespace talmo
