// Another level, another board, more experience, and what the home screen has in store.
#include "data/config/f_config_repo.h"
#include "data/config/orlek_config.h"
#include "data/ids/data_service.h"
#include "data/save/data_manager.h"
#include "developer/calls.h"
#include "editor/devtools/change_map_version_testing.h"
#include "engine/core/run_options.h"
#include "foundation/common/core_extensions.h"
#include "foundation/view/fps_display.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "gameplay/run/level_hud.h"
#include "home/queue/flow_menu_action_controller.h"
#include "level/download/server_levels.h"
#include "level/loading/in_game_assets_data.h"

namespace talmo {
namespace {

// Giving the value is enough to create the display; its text is ignored.
const PlayerValue fps("fps", [](const std::string&) { GameObject::Create("FPS")->AddComponent<FPSDisplay>(); });

// For steps that need an open level. The test comes before Instance(), so a script without one
// stops with a readable failure.
InGameManager& Run() {
    if (InGameManager::IsNullUnchecked()) throw ScriptFailure("no level was opened yet");
    return InGameManager::Instance();
}

// The step InitGame calls this and not the method alone, because the objectives and the joystick
// are seen to separately, after the level is set up.
void SetUpAgain() {
    Run().InitGame();
    LevelHud::Current().ShowObjectivesAnim(0);
    Run().joystickController->Unblock();
}

void OnChangeLevelTest(int level) {
    if (level < 1) throw ScriptFailure("the first level is 1");
    // Sets only the number in the game data; this step neither saves it nor loads the level.
    DataManager::Instance().Game().level = level;
}

void GetNewABLevel(const std::string& list) {
    // Works on a copy of the whole configuration, so the other entries keep their values when it
    // is taken over.
    ConfigResponse changed = *FConfigRepo::Current();
    changed.configs["AB_LEVELS_VALUE"] = list;
    OrlekConfig::TakeOver(std::move(changed));
    // Asked for last, when the new list is already in the configuration.
    CheckVersionLevelMono::AskForLevels(list);
}

// The editor's button, for a game that has a server.
void ChangeMapVersion() {
    // The click comes first, so the label logged next is the one after the change.
    ChangeMapVersionTesting::OnButtonClick();
    Log::Info(ChangeMapVersionTesting::Label());
}

void LogHome() {
    // Instance is a plain pointer here and is null while there is no home screen, so it is tested
    // before use.
    if (!FlowMenuActionController::Instance) throw ScriptFailure("the home screen isn't there");
    FlowMenuActionController::Instance->LogAll("Home");
}

// --- Loading --------------------------------------------------------------------------------------

InGameAssetsData& Assets() {
    // Looked up on each call and not kept, since the object belongs to a scene and a stored
    // pointer could outlive it.
    auto* assets = FindFirst<InGameAssetsData>(true);
    if (!assets) throw ScriptFailure("levels load on the scene Play");
    return *assets;
}

const ScriptStep load("call TestLoad #level", [](ScriptWords words) -> Task {
    // The step waits here until loading is over, so the message appears only afterwards and the
    // script's next step finds the level loaded.
    co_await Assets().LoadLevelDataAndAssets(int(words.Number(0)));
    std::puts("Load level data and assets complete!");
});

// Of a lower theme where the item's own isn't on the device. It falls on the board.
const ScriptStep fallback("call TestFallback $item", [](ScriptWords words) -> Task {
    // The callback gets null when no theme has the item, which fails the step. Otherwise a copy is
    // put on the board, and switching off kinematic on that copy lets physics move it while the
    // item handed over stays as it was.
    co_await Assets().IEGetItemFallbackById(words.Text(0), [](ItemInGame* item, int, int) {
        if (!item) throw ScriptFailure("no theme has such an item");
        std::puts(("Get item success! return " + item->Owner().name).c_str());
        Instantiate(item->Owner())->GetComponent<ItemInGame>()->SetRigidbodyKinematic(false);
    });
});

// Call passes the number, the text or nothing, as each operation's signature asks. TestLoad and
// TestFallback are written out above because they have to await, which an operation run by Call
// can't do.
const ScriptStep steps[] = {
    {"call OnChangeLevelTest #level", &Call<&OnChangeLevelTest>},
    {"call GetNewABLevel $list", &Call<&GetNewABLevel>},
    {"call ChangeMapVersion", &Call<&ChangeMapVersion>},
    {"call LogAll", &Call<&LogHome>},
    {"call IncreaseExp #exp", &Call<[](int exp) { Run().IncreaseExp(exp); }>},
    {"call InitGame", &Call<&SetUpAgain>},
};

}  // namespace
}  // namespace talmo
