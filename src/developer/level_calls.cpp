// Another level, another board, more experience, and what the home screen has in store.
#include "data/config/f_config_repo.h"
#include "data/config/orlek_config.h"
#include "data/ids/data_service.h"
#include "data/save/data_manager.h"
#include "developer/calls.h"
#include "engine/core/run_options.h"
#include "foundation/common/core_extensions.h"
#include "foundation/view/fps_display.h"
#include "gameplay/run/in_game_manager.h"
#include "home/queue/flow_menu_action_controller.h"
#include "level/download/server_levels.h"
#include "level/loading/in_game_assets_data.h"

namespace talmo {
namespace {

const PlayerValue fps("fps", [](const std::string&) { GameObject::Create("FPS")->AddComponent<FPSDisplay>(); });

InGameManager& Run() {
    if (InGameManager::IsNullUnchecked()) throw ScriptFailure("no level was opened yet");
    return InGameManager::Instance();
}

void OnChangeLevelTest(int level) {
    if (level < 1) throw ScriptFailure("the first level is 1");
    DataManager::Instance().Game().level = level;
}

void GetNewABLevel(const std::string& list) {
    ConfigResponse changed = *FConfigRepo::Current();
    changed.configs["AB_LEVELS_VALUE"] = list;
    OrlekConfig::TakeOver(std::move(changed));
    CheckVersionLevelMono::AskForLevels(list);
}

void LogHome() {
    if (!FlowMenuActionController::Instance) throw ScriptFailure("the home screen isn't there");
    FlowMenuActionController::Instance->LogAll("Home");
}

// --- Loading --------------------------------------------------------------------------------------

InGameAssetsData& Assets() {
    auto* assets = FindFirst<InGameAssetsData>(true);
    if (!assets) throw ScriptFailure("levels load on the scene Play");
    return *assets;
}

void TestLoad(int level) {
    Assets().StartTask(Assets().LoadLevelDataAndAssets(level, [] { Log::Warning("Load level data and assets complete!"); }));
}

void TestFallback(const std::string& itemId) {
    Assets().StartTask(Assets().IEGetItemFallbackById(itemId, [](ItemInGame* item, int, int) {
        if (!item) return Log::Error("There is no such item");
        Log::Error("Get item success! return " + item->Owner().name);
        Instantiate(item->Owner())->GetComponent<ItemInGame>()->SetRigidbodyKinematic(false);
    }));
}

const ScriptStep steps[] = {
    {"call OnChangeLevelTest #level", &Call<&OnChangeLevelTest>},
    {"call GetNewABLevel $list", &Call<&GetNewABLevel>},
    {"call LogAll", &Call<&LogHome>},
    {"call IncreaseExp #exp", &Call<[](int exp) { Run().IncreaseExp(exp); }>},
    {"call InitGame", &Call<[] { Run().InitGame(); }>},
    {"call TestLoad #level", &Call<&TestLoad>},
    {"call TestFallback $item", &Call<&TestFallback>},
};

}  // namespace
}  // namespace talmo
