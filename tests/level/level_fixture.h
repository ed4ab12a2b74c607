#pragma once
#include "../data/player_fixture.h"
#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "engine/core/game_object.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "level/loading/in_game_assets_data.h"
#include "level/map/level_map_data.h"

namespace talmo {

// A level of 2 x 2 strawberries that can be told apart by its timer.
inline std::string LevelJson(int timer, const std::string& more = R"("version":1)") {
    return R"({"mapTiles":{"m.0.0":[{"d":0,"p":[0,0,0]},{"d":1,"p":[1,0,0]}]},"itemRequire":{"f.1.0":9},"timer":)" +
           std::to_string(timer) +
           R"(,"groupsDataNormBasic":{"rect":[{"b":2,"id":"f.1.0","fill":true}]},"items":{"f.1.0":[["[[1,0,2],[0,0,0],[1,1,1]]","0"]]},)" +
           more + "}";
}
inline std::string Packed(const std::string& json) { return JsonCompress::Compress(json); }

// Keys of the remote configuration.
inline Value::Map Keys(std::initializer_list<std::pair<const char*, Value>> values) {
    Value::Map map;
    for (const auto& [key, value] : values) map[key] = value;
    return map;
}

// Loads levels from texts that the test gives.
class LevelTest : public PlayerTest {
protected:
    // The kinds of items belong to the room above: here none has a template.
    LevelTest() : loader(GameObject::Create("Loader")->AddComponent<InGameAssetsData>()) { FailItems(true); }
    ~LevelTest() override {
        FailItems(false);
        for (const std::string& key : texts_) Assets::SetText(key, std::nullopt);
    }

    void Ship(const std::string& keyOrPath, const std::string& text) {
        texts_.push_back(keyOrPath);
        Assets::SetText(keyOrPath, text);
    }
    // Counts frames, so that a load without an end fails.
    void Finish(Task task) {
        TaskHandle running = loader->StartTask(std::move(task));
        for (int frame = 0; frame < 500 && running.IsRunning(); ++frame) FrameLoop::Run(1.0 / 60);
        ASSERT_FALSE(running.IsRunning());
    }
    void Load(int level) { Finish(loader->LoadLevelDataAndAssets(level)); }

    InGameAssetsData* loader;
    std::vector<std::string> log;

private:
    static void FailItems(bool failing) {
        for (const char* bundle : {"food", "extras"}) Assets::SetFailing(bundle, failing);
    }
    std::vector<std::string> texts_;
    Log::Sink sink_{[this](const LogLine& line) { log.push_back(line.text); }};
};

}  // namespace talmo
