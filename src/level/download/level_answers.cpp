/*
 * Finds a level's text and derives its timer parameter from it, looks up its difficulty, and hands
 * the three functions to LevelTexts. GetLevelParam builds on GetLevelData, so both answers rest on
 * the same search.
 */
#include "level/download/level_answers.h"

#include "data/ids/build_constant.h"
#include "data/config/game_config_service.h"
#include "engine/core/json.h"
#include "engine/core/text_asset.h"
#include "foundation/codec/json_compress.h"
#include "level/download/server_levels.h"
#include "level/map/create_map_service.h"
#include "net/sync/level_messages.h"

namespace talmo {

std::optional<std::string> LevelAnswers::GetLevelData(int level) {
    const int newest = BuildConstant::MapDataVersionFinal();
    for (int version = newest; version >= 0; --version)
        if (std::string text = LevelManager::LoadLevelDataByFileDownLoadFromServer(level, version); !text.empty())
            return text;
    // The search here starts at version 1 at the highest: a newest version of 5 tries 1 and then
    // 0, a newest of 0 tries 0 alone.
    for (int version = std::min(newest, 1); version >= 0; --version)
        if (std::string text = TextAsset(CreateMapService::NormalizeLevelTextName(level, version, false)).Text(); !text.empty())
            return text;
    return std::nullopt;
}

std::optional<std::string> LevelAnswers::GetLevelParam(int level) {
    const auto text = GetLevelData(level);
    Value map;
    // No text, a failed parse or JSON that is not a map all give no parameter.
    if (!text || Json::Parse(JsonCompressing::Decompressing(*text), map) || !map.IsMap()) return std::nullopt;
    return LevelTexts::ParamOf(float(map["timer"].AsFloat()));
}

int LevelAnswers::GetLevelDifficulty(int level) { return int(GameConfigService::GetLevelType(level)); }

// These are built with the program's other statics, so no call from here is needed.
static const Fill data(LevelTexts::data, &LevelAnswers::GetLevelData);
static const Fill param(LevelTexts::param, &LevelAnswers::GetLevelParam);
static const Fill difficulty(LevelTexts::difficulty, &LevelAnswers::GetLevelDifficulty);

}  // namespace talmo
