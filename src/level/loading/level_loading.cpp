/*
 * Turns a level number into a map that is ready to play. LoadLevelDataAndAssets runs rounds:
 * FindLevel puts a map into OriginLevelMapData, FitToPlayer edits it in place, and FindTemplates
 * loads the templates and derives finalLevelMapData_ from it. The order counts, because fitting
 * may change the tile theme that the templates are then sought for. A map that fails HasObjectives
 * has its text put into refusedTexts_; ReadLevel turns such texts away, so the next round ends at
 * a later source.
 */
#include "data/ids/build_constant.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/ids/data_service.h"
#include "data/save/data_manager.h"
#include "engine/core/assets.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "engine/core/trace.h"
#include "foundation/codec/json_compress.h"
#include "foundation/text/split.h"
#include "foundation/text/with_values.h"
#include "level/download/server_levels.h"
#include "level/loading/coin_maps.h"
#include "level/loading/in_game_assets_data.h"
#include "level/map/create_map_service.h"
#include "level/map/level_map_data.h"
#include "level/neighbours.h"

namespace talmo {

DESCRIBE(InGameAssetsData)
namespace {

constexpr const char* kPreCoinMap = "PreCoinMapNamePrefKey";
constexpr const char* kCurrentCoinMap = "CurrentCoinMapNamePrefKey";

// Null for a version that has no record type; ReadLevel makes an error of it.
std::shared_ptr<LevelMapDataBase> NewRecord(int version) {
    if (version == 1) return std::make_shared<LevelMapDataVer1>();
    if (version == 0) return std::make_shared<LevelMapData>();
    return nullptr;
}

// Asked only after NewRecord has accepted the version, so whatever is not 1 is 0 here.
const Type& TypeOfVersion(int version) { return version == 1 ? TypeOf<LevelMapDataVer1>() : TypeOf<LevelMapData>(); }

}  // namespace

// --- Coin maps ------------------------------------------------------------------------------------

std::string InGameAssetsData::PreCoinMapName() { return Preferences::GetText(kPreCoinMap); }
std::string InGameAssetsData::CurrentCoinMapName() { return Preferences::GetText(kCurrentCoinMap); }
void InGameAssetsData::SetPreCoinMapName(const std::string& name) { Preferences::SetText(kPreCoinMap, name); }
void InGameAssetsData::SetCurrentCoinMapName(const std::string& name) { Preferences::SetText(kCurrentCoinMap, name); }
void InGameAssetsData::ResetCacheCoinMapLevel() {
    // The current name must be copied before it is cleared: it is the one that the next draw in
    // ChooseCoinMap leaves out.
    SetPreCoinMapName(CurrentCoinMapName());
    SetCurrentCoinMapName("");
}

// A coin level is played on the same map until it is won; then another one follows.
std::string InGameAssetsData::ChooseCoinMap() {
    std::string current = CurrentCoinMapName();
    // If this map gives an empty text, FindLevel goes on to the server's file as for an ordinary
    // level.
    if (!current.empty()) return CoinMapLoaderMono::GetCoinMapTextAsset(current).Text();
    TextAsset map = CoinMapLoaderMono::GetRandomCoinMapTextAssetExclude(PreCoinMapName());
    SetCurrentCoinMapName(map.Name());
    return map.Text();
}

// --- Finding the text -----------------------------------------------------------------------------

// A shipped text without a version of its own has the one it is named by; any other is of version 0.
std::shared_ptr<LevelMapDataBase> InGameAssetsData::ReadLevel(const std::string& packed, int level, int version,
                                                              bool isShipped) {
    // Kept so that LoadLevelDataAndAssets can refuse this very text later. The sources stop at the
    // first text that reads, so after a success this is the text of the current map.
    readText_ = packed;
    // Null looks the same as a damaged text to the callers, which then try their next source.
    if (std::ranges::find(refusedTexts_, packed) != refusedTexts_.end()) return nullptr;
    try {
        Value json;
        if (JsonError error = Json::Parse(JsonCompress::Decompress(packed), json))
            throw std::runtime_error(error.Text());
        // The version stated in the text beats the one it was looked up by. A text found as
        // version 1 that states 0 is read as 0.
        std::optional<int> stated = CreateMapService::GetMapVersion(json);
        bool differs = stated && *stated != version;
        if (!isShipped || !differs)
            Log::Trace(WithValues("[NEW MAP VER] Level {0} - Version: {1} - CheckVersion: {2}",
                            {std::to_string(level), std::to_string(version), stated ? std::to_string(*stated) : ""}));
        if (differs)
            Log::Trace(WithValues("[NEW MAP VER] Version fallback from {0} >> {1}",
                            {std::to_string(version), std::to_string(*stated)}));
        if (!stated && !isShipped) Log::Error("[NEW MAP VER] Map version is null! Fallback to 0");

        // With nothing stated, a shipped text looked up as version 1 is read as 1, but a
        // downloaded one or a coin map as 0.
        version = stated.value_or(isShipped ? version : 0);
        auto record = NewRecord(version);
        if (!record) throw std::runtime_error("no level has version " + std::to_string(version));
        if (JsonError error = Json::FromValue(TypeOfVersion(version), record.get(), json, {}))
            throw std::runtime_error(error.Text());
        // A text can parse and still make no playable map. The fault is thrown so that it ends in
        // the same log line and null as a parse error.
        if (std::string fault = record->FindFault(); !fault.empty()) throw std::runtime_error(fault);
        return record;
    } catch (const std::exception& error) {
        Log::Error("Level " + std::to_string(level) + " does not read: " + error.what());
        return nullptr;
    }
}

Task InGameAssetsData::LoadLevelDataAndAssets(int level, std::function<void()> onComplete, Objectives needed) {
    // Refusals last for one call; the next load may try the same texts again.
    refusedTexts_.clear();
    for (;;) {
        co_await FindLevel(level);
        if (!OriginLevelMapData) throw std::runtime_error("There is no level " + std::to_string(level));
        // A level of the editor is what its designer made it, whatever its number.
        const bool isMadeForCoins = OriginLevelMapData->mapType == LevelMapDataBase::MapType::BonusCoin;
        // For an editor's level the map's own type decides, for any other the level number.
        FitToPlayer(level, LevelNeighbours::isLocalLevel() ? isMadeForCoins : GameConfigService::IsBonusCoinLevel(level));
        co_await FindTemplates();
        if (needed == Objectives::Any || HasObjectives()) break;
        // Neither a generated level nor an editor's one is passed over for another source.
        // Throwing here also keeps the loop from asking the generator again and again.
        if (IsGenerateLevel || LevelNeighbours::isLocalLevel())
            throw std::runtime_error("Nothing that level " + std::to_string(level) + " asks for can be caught");
        Log::Error("Level " + std::to_string(level) + " asks for nothing that can be caught: the next source is taken");
        // Each further round has one more text that ReadLevel turns away, so the rounds move on
        // through the sources towards the generator, where the loop ends.
        refusedTexts_.push_back(readText_);
    }
    if (onComplete) onComplete();
}

Task InGameAssetsData::FindLevel(int level) {
    IsGenerateLevel = false;
    // Reset first, because the null check below decides whether the other sources are asked.
    OriginLevelMapData = nullptr;
    int version = BuildConstant::MapDataVersion;
    std::string text;
    if (GameConfigService::IsBonusCoinLevel(level) && !LevelNeighbours::isLocalLevel()) text = ChooseCoinMap();

    bool isDevelopers = LevelNeighbours::isLocalLevel() || ChangeMapVersionTesting::IsTesting();
    if (text.empty() && !isDevelopers) {
        // The newest version is asked for first, then each older one down to 0. An empty text
        // means there is none, and a frame is let through before the next try.
        for (int asked = BuildConstant::MapDataVersion; asked >= 0 && text.empty(); --asked) {
            text = LevelManager::LoadLevelDataByFileDownLoadFromServer(level, asked);
            if (text.empty()) {
                co_await NextFrame();
                continue;
            }
            // ReadLevel is told the version that was found, not the newest one.
            version = asked;
            Log::Info(WithValues("[NEW MAP VER] Level {0} loaded from server!", {std::to_string(level)}));
        }
    }
    if (!text.empty()) {
        OriginLevelMapData = ReadLevel(text, level, version, false);
        if (!OriginLevelMapData) Log::Error(WithValues("Không thể tải map data level {0}!", {std::to_string(level)}));
    }
    // Reached both when no text was found and when the one found does not read.
    if (!OriginLevelMapData) co_await IELoadLevelData(level);
}

Task InGameAssetsData::FindTemplates() {
    // The two callbacks only store their results. They may use this and the locals, since each
    // search is awaited before the function goes on.
    std::function onItems = [this](ItemTable templates, Dict<std::string> fallback) {
        templates_.items = std::move(templates);
        fallbackItemIdDic_ = std::move(fallback);
    };
    co_await IELoadItemFallback(onItems);
    std::function onTiles = [this](TileTable templates, Dict<std::string> fallback) {
        templates_.tiles = std::move(templates);
        fallbackTileIdDic_ = std::move(fallback);
    };
    co_await IELoadTileFallback(onTiles);
    // Needs both id tables, so it must come after both waits.
    finalLevelMapData_ = OriginLevelMapData->Fallback(fallbackItemIdDic_, fallbackTileIdDic_);
    // An item without a template never lies on the board: nobody is asked to catch it.
    std::erase_if(finalLevelMapData_->itemRequire.Entries(),
                  [this](const auto& wanted) { return !templates_.items.Has(DataService::GetRawId(wanted.first)); });
}

// One kind of item is enough: it lies on the board, has a template and, except on a coin map, is
// wanted. The amounts are not compared with each other. Ids are compared in their raw form,
// because either side may carry a suffix.
bool InGameAssetsData::HasObjectives() const {
    if (templates_.tiles.IsEmpty()) return false;
    for (const auto& [id, amount] : finalLevelMapData_->GetItemAmountDic()) {
        const std::string_view raw = DataService::GetRawId(id);
        if (amount <= 0 || !templates_.items.Has(raw)) continue;
        // A coin map needs no entry in itemRequire; something to catch is enough.
        if (finalLevelMapData_->mapType == LevelMapDataBase::MapType::BonusCoin) return true;
        for (const auto& [wanted, count] : finalLevelMapData_->itemRequire)
            if (count > 0 && DataService::GetRawId(wanted) == raw) return true;
    }
    return false;
}

Task InGameAssetsData::IELoadLevelData(int level) {
    // Cleared here too, since this can be called without FindLevel.
    IsGenerateLevel = false;
    // Editor levels have a way of their own: the editor's versions from the newest down, then the
    // generator. The scene's list and the bundles are not asked.
    if (LevelNeighbours::isLocalLevel() && LevelNeighbours::loadEditorsLevel.IsFilled()) {
        for (int version = BuildConstant::MapDataVersion; version >= 0; --version)
            if ((OriginLevelMapData = LevelNeighbours::loadEditorsLevel(level, version))) co_return;
        co_await GetLevelGenerateLevel();
        co_return;
    }

    // Each version is looked up once, whatever version the text then states.
    for (int version = BuildConstant::MapDataVersion; version >= 0; --version) {
        std::string name = CreateMapService::NormalizeLevelTextName(level, version, false);
        // The search goes on after a damaged asset, so a second one of the same name still gets
        // its chance.
        for (const TextAsset& asset : localLevelList) {
            if (asset.Name() != name) continue;
            if ((OriginLevelMapData = ReadLevel(asset.Text(), level, version, true))) {
                Log::Trace("Tìm thấy file '" + name + "' trong local files!");
                co_return;
            }
            Log::Error(WithValues("Không thể tải local map data level {0} tại version {1}!",
                            {std::to_string(level), std::to_string(version)}));
        }
    }
    // Three misses are told apart in the log: no text, an empty text, and one that ReadLevel
    // turned away. After each the next older version is tried.
    for (int version = BuildConstant::MapDataVersion; version >= 0; --version) {
        auto text = Assets::LoadText(CreateMapService::NormalizeLevelTextName(level, version, false));
        const char* complaint = "Không thể tải map data level {0} tại version {1}";
        if (text && text->empty()) complaint = "Map data level {0} tại version {1} rỗng!";
        else if (text) {
            if ((OriginLevelMapData = ReadLevel(*text, level, version, true))) co_return;
            complaint = "Không thể tải map data level {0} tại version {1}!";
        }
        Log::Error(WithValues(complaint, {std::to_string(level), std::to_string(version)}));
    }
    co_await GetLevelGenerateLevel();
}

Task InGameAssetsData::GetLevelGenerateLevel() {
    IsGenerateLevel = true;
    // Without a generator OriginLevelMapData stays null, and LoadLevelDataAndAssets throws that
    // there is no such level.
    if (LevelNeighbours::generateLevel.IsFilled()) co_await LevelNeighbours::generateLevel(OriginLevelMapData);
}

// --- Fitting it to the player ---------------------------------------------------------------------

namespace {

// "1_4"
std::optional<std::pair<int, int>> ReadRange(const std::string& text) {
    // "1_4" gives 1 and 4. A single number, a part that is no number, or a falling range such as
    // "4_1" gives nothing, and the random theme is then left out.
    auto parts = SplitFilled(text, '_');
    if (parts.size() < 2) return std::nullopt;
    auto lowest = ParseInt(parts[0]), highest = ParseInt(parts[1]);
    if (!lowest || !highest || *highest < *lowest) return std::nullopt;
    return std::pair(*lowest, *highest);
}

}  // namespace

// Changes OriginLevelMapData itself. The theme rules run one after the other and a later one wins:
// the override for a span of levels, then the random theme, then the replacement for theme 0.
void InGameAssetsData::FitToPlayer(int level, bool isBonusCoin) {
    const GameConfig& config = GameConfig::Now();
    LevelMapDataBase& map = *OriginLevelMapData;
    if (isBonusCoin) map.timer = float(config.COIN_MAP_TIME_SECONDS);
    const PlayerSkillForRenerateLevel skill = DataManager::Instance().Game().playerSkill.Finished();
    map.HandleDynamicItem(DynamicConfigService::GetDynamicLevelType(&skill));

    GameConfigService::TileThemeOverride change;
    // Both ends of the span belong to it: from 10 to 20, levels 10 and 20 are changed too. Coin
    // levels and editor levels keep their theme here.
    if (GameConfigService::GetTileMapThemeOverrideInfo(change) && !isBonusCoin && !LevelNeighbours::isLocalLevel() &&
        change.levelStart <= level && level <= change.levelEnd) {
        map.ReplaceTileMapTheme(change.theme);
        Log::Warning(WithValues("Replace theme 0 by override config theme {0}", {std::to_string(change.theme)}));
    }
    if (auto range = ReadRange(config.RANDOM_TILE_RANGE); range && config.RANDOM_TILE_EX_DEFAULT) {
        // "1_4" becomes Range(1, 5). Unlike the override, this also touches coin levels and editor
        // levels.
        int theme = Random::Range(range->first, range->second + 1);
        map.ReplaceTileMapTheme(theme);
        Log::Warning(WithValues("Replace theme 0 by random theme {0}", {std::to_string(theme)}));
    }
    // Read only now, so that the replacement below applies only if the theme is still 0 after the
    // steps above.
    int theme = map.GetTileTheme();
    if (theme == 0 && config.TILE_THEME_REPLACE_DEFAULT != 0) {
        theme = config.TILE_THEME_REPLACE_DEFAULT;
        map.ReplaceTileMapTheme(theme);
        Log::Warning(WithValues("Replace theme 0 by {0}!", {std::to_string(theme)}));
    }
    // Comes last, so the glow follows the theme the map ends up with.
    LevelNeighbours::setHoleGlow(theme);
}

// The log tells an id that is not in the table from one listed with an empty reference. Both give
// null, which the cast in GetProps passes on as null.
ItemInGameProps* InGameAssetsData::FindProps(const std::string& itemId) const {
    const Ref<ItemInGame>* item = templates_.items.Find(itemId);
    if (item && *item) return (*item)->Data();
    Log::Error("Cannot get props of " + itemId +
               (item ? " cause itemInGame is null." : " cause assets dictionary does not contain."));
    return nullptr;
}

}  // namespace talmo
