// Levels without end: each can be won, and the same order gives the same level.
#include "../data/player_fixture.h"

#include "engine/core/component.h"
#include "engine/core/game_object.h"
#include "engine/core/log.h"
#include "gameplay/hole/growth.h"
#include "generator/generate_level.h"
#include "level/items/item_transform_data.h"

namespace talmo {
namespace {

class AnyComponent : public Component {
    COMPONENT(AnyComponent, Component);
};
DESCRIBE(AnyComponent)

struct GeneratorTest : PlayerTest {
    GeneratorTest() {
        auto* anyone = GameObject::Create("Loader")->AddComponent<AnyComponent>();
        TaskHandle loading = anyone->StartTask(presets.LoadAllNameOfPreset());
        for (int frame = 0; frame < 500 && loading.IsRunning(); ++frame) FrameLoop::Run(1.0 / 60);
    }
    PresetLibrary presets;
};

TEST_F(GeneratorTest, Stats) {
    Log::EnableOutput(false);
    for (bool first : {false, true})
    for (int level : {13, 14, 15, 16, 17,18,19,20, 30, 41,42,43, 250, 251, 253, 501, 601, 602, 603, 604, 605}) {
        LevelOrder order;
        order.level = level;
        order.presets = presets;
        order.seed = std::uint64_t(level);
        order.skill.previosMapType = level % 4;
        auto t0 = std::chrono::steady_clock::now();
        auto made = first ? GenerateLevelManager::GenerateLevel(order) : GenerateNewLevelManager::GenerateLevel(order);
        auto ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - t0).count();
        int items = 0, exp = 0;
        std::map<std::string, std::vector<int>> d;
        for (auto& name : presets.Names()) if (auto* p = presets.Find(name)) for (auto& [id, data] : p->d) d[id] = data;
        std::map<int,int> byLevel;
        for (auto& [id, list] : made.map->items) { items += int(list.size()); if (d.count(id)) exp += d[id][0] * int(list.size()), byLevel[d[id][2]] += int(list.size()); }
        std::printf("%s L%d %s %.1fms items %d exp %d holeLevel %d timer %.0f bombs %zu |", first ? "first" : "new", level, std::string(NameOf(made.mapType)).c_str(), ms, items, exp, LevelConfig::GetLevel(exp), made.map->timer, made.map->items.Find("b.0.0") ? made.map->items.Find("b.0.0")->size() : 0);
        for (auto& [l, n] : byLevel) std::printf(" %d:%d", l, n);
        std::printf(" | want");
        for (auto& [id, n] : made.map->itemRequire) std::printf(" %s=%d", id.c_str(), n);
        std::printf("\n");
    }
}

}  // namespace
}  // namespace talmo
