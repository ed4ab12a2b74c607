// Levels without end: each can be won, whoever plays and whatever the remote configuration says.
#include "../data/player_fixture.h"

#include <numeric>

#include "data/ids/data_service.h"
#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "engine/core/game_object.h"
#include "foundation/text/split.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/hole_reach.h"
#include "generator/generate_level.h"
#include "level/items/item_transform_data.h"
#include "level/neighbours.h"

namespace talmo {
namespace {

// Has no behaviour of its own; it gives StartTask a component to run a task on, since a task needs
// an owner whose frames are counted.
class Anyone : public Component {
    COMPONENT(Anyone, Component);
};
DESCRIBE(Anyone)

class GeneratorTest : public PlayerTest {
protected:
    // Runs before each test: loads the presets to the end, then gathers the description of every
    // food in them. When two presets describe the same id, the one read last stays.
    GeneratorTest() {
        Finish(presets_.LoadAllNameOfPreset());
        for (const std::string& name : presets_.Names())
            for (const auto& [id, data] : presets_.Find(name)->d) foods_[id] = data;
    }
    // Drives a task from outside by running frames until it ends, at most 500 of them, which is a
    // little over eight seconds of game time. The assertion leaves this function alone, so a test
    // whose task hangs is marked as failed but still goes on with its next line.
    static void Finish(Task task) {
        TaskHandle running = GameObject::Create("Anyone")->AddComponent<Anyone>()->StartTask(std::move(task));
        for (int frame = 0; frame < 500 && running.IsRunning(); ++frame) FrameLoop::Run(1.0 / 60);
        ASSERT_FALSE(running.IsRunning());
    }

    // 0: new, 1: strong, 2: weak
    LevelOrder Order(int level, int player = 0) const {
        LevelOrder order;
        order.level = level;
        order.presets = presets_;
        // The seed is taken from the level, so a level that fails can be made again exactly as it
        // was.
        order.seed = std::uint64_t(level);
        // A new player has no earlier type. For the other two it follows from the level, so a test
        // that walks level by level, as the one for bombs does, passes through all four values 0
        // to 3.
        order.skill.previosMapType = player == 0 ? 0 : level % 4;
        if (player == 2) order.skill.lastThreeTrys = {0, 1, 0};
        return order;
    }
    // True picks GenerateLevelManager, false GenerateNewLevelManager. The tests pass their version
    // number or flag straight in, so version 1 in a failure message means the first of the two.
    static GeneratedLevel Make(const LevelOrder& order, bool isFirstVersion) {
        return isFirstVersion ? GenerateLevelManager::GenerateLevel(order) : GenerateNewLevelManager::GenerateLevel(order);
    }

    // What speaks against playing it; empty when it can be won.
    std::string Fault(const LevelMapData& map) const {
        // The checks go from cheap to costly, and the first one that fails gives the text. The
        // later ones build on the earlier: reach is worked out once the hole's final level is
        // known.
        if (std::string fault = map.FindFault(); !fault.empty()) return fault;
        if (map.itemRequire.IsEmpty()) return "nothing is asked for";
        if (map.timer < 60) return "there is no time";
        // Descriptions are looked up under theme 0, so a food in another theme is turned back to
        // that id first. Other items, such as bombs, keep their id and may have no description.
        const auto food = [&](const std::string& id) {
            return foods_.Find(DataService::IsFood(id) ? DataService::ReplaceItemIdTheme(id, 0) : id);
        };
        // Finds the level the hole can grow to by repeating until nothing changes. At level 1 it
        // counts the food that needs level 1; if that lifts the hole to 3, the next pass also
        // counts what needs 2 or 3. It ends with the pass that leaves the level as it was.
        int level = 1;
        for (int before = 0; before != level;) {
            before = level;
            // Counted from zero in each pass, or food from the pass before would be added twice.
            int exp = 0;
            for (const auto& [id, items] : map.items)
                if (const auto* data = food(id); data && (*data)[2] <= level) exp += (*data)[0] * int(items.size());
            level = LevelConfig::GetLevel(exp);
        }
        std::vector<Vec3> bombs;
        if (const auto* items = map.items.Find(DataService::BombItemId))
            for (const auto& item : *items) bombs.push_back(ItemTransformData("", "", item[0]).GetPos());
        // Takes the final level from above, not the starting one, because the hole may eat
        // elsewhere first and come back bigger.
        const HoleReach reach(HoleReach::Walls::Of(map), level, 0.5f, bombs);
        for (const auto& [id, count] : map.itemRequire) {
            const auto* items = map.items.Find(id);
            // The numbers must be equal, not just sufficient: every item of a wanted kind is
            // needed, so a single one out of reach already spoils the level.
            if (!items || int(items->size()) != count) return "not as many " + id + " lie there as are wanted";
            if ((*food(id))[2] > level) return "no hole grows enough for " + id;
            for (const auto& item : *items)
                if (!reach.Takes(ItemTransformData("", "", item[0]).GetPos(), (*food(id))[2])) return "one " + id + " is out of reach";
        }
        return {};
    }

    PresetLibrary presets_;
    // By item id. The first number is the experience one item gives, the third the level a hole
    // needs to take it.
    Dict<std::vector<int>> foods_;
};

TEST_F(GeneratorTest, EveryLevelCanBeWon) {
    int kind = 0;
    for (int level = 13; level <= 1000; level += 4) {
        // Six levels in a row go through the six pairs: kinds 0 to 2 are the three players with
        // version 0, kinds 3 to 5 the same with version 1, and kind 6 starts over.
        const int player = kind % 3, version = kind / 3 % 2;
        ++kind;
        // The generated level is a temporary that lives until the end of this statement, which is
        // as long as Fault reads its map.
        EXPECT_EQ(Fault(*Make(Order(level, player), version).map), "") << "level " << level << ", player " << player << ", version " << version;
    }
}

TEST_F(GeneratorTest, TheSameOrderGivesTheSameLevel) {
    for (bool version : {false, true}) {
        LevelOrder order = Order(77);
        // Comparing the written text covers everything the map saves, without naming its fields.
        const std::string level = Json::Write(*Make(order, version).map);
        EXPECT_EQ(Json::Write(*Make(order, version).map), level);
        order.seed = 1;
        EXPECT_NE(Json::Write(*Make(order, version).map), level);
    }
}

TEST_F(GeneratorTest, HardLevelsHaveTheirBombs) {
    int hard = 0;
    for (int level = 13; level < 93; ++level) {
        const GeneratedLevel made = Make(Order(level, 1), false);
        const auto* bombs = made.map->items.Find(DataService::BombItemId);
        const int count = bombs ? int(bombs->size()) : 0;
        const bool isHard = made.mapType >= MapType::Hard;
        hard += isHard;
        // A hard level needs at least one bomb; for the others the bound is 0 and so holds by
        // itself.
        EXPECT_GE(count, int(isHard)) << "level " << level;
        EXPECT_LE(count, made.mapType == MapType::VeryHard ? 15 : 10) << "level " << level;
    }
    // Without this the test would pass even if no level of the 80 were hard.
    EXPECT_GT(hard, 20);
}

TEST_F(GeneratorTest, NeighbouringLevelsHaveOtherFood) {
    Dict<int> before;
    for (int level = 21; level < 35; ++level) {
        // Copied, as the map goes away with the temporary level. The first round compares with an
        // empty list, so the first real comparison is level 22 with 21.
        const Dict<int> wanted = Make(Order(level), false).map->itemRequire;
        for (const auto& [id, count] : wanted) EXPECT_FALSE(before.Has(id)) << id << " in level " << level;
        before = wanted;
    }
}

TEST_F(GeneratorTest, NoRemoteTextStopsALevel) {
    const std::vector<std::string> odd = {"", "x", "|_#/,-", "-7", "0", "2147483647", "1-2147483647_0|99999999x99999999|99999999x99999999|0",
                                          "0-2000_0|-5,-5,99999999,7,1,1,1,1,-2147483648_3|9999,9999,9999,9999,2147483647"};
    int number = 0;
    // Goes through the fields by reflection, so a new one with one of these prefixes is tested
    // without a change here. One with another name has to be added to the list.
    for (const auto& field : TypeOf<GameConfig>().fields) {
        const std::string name(field.name);
        const bool isOurs = name.starts_with("GENERATE_") || name.starts_with("PRESET_") || name.starts_with("OBJECTIVE_") ||
                            name == "FOOD_SIZE_CONVERT" || name == "TYPE_OF_POSITION" || name == "EXP_NEED_TO_GET_NEXT_ITEM" ||
                            name == "maxTheme" || name == "LEVEL_GENERATE_BOMB_CONFIG";
        if (!isOurs) continue;
        for (const std::string& text : odd) {
            // A fresh order each time, so no odd text is left over for the next round. The levels
            // run through 14 to 20, starting with 15.
            LevelOrder order = Order(14 + ++number % 7);
            Value::Map remote;
            remote[name] = text;
            if (Json::Read(Value(remote), order.config)) continue;  // never gets that far
            for (bool version : {false, true}) {
                if (version && name.starts_with("PRESET_ITEMS")) continue;  // told below
                EXPECT_EQ(Fault(*Make(order, version).map), "") << name << ": " << text << ", version " << version;
            }
        }
    }
}

TEST_F(GeneratorTest, BlackListedFoodIsNeverAskedForWhileThereIsOther) {
    LevelOrder order = Order(16);
    for (bool version : {false, true}) {
        const std::string id = Make(order, version).map->itemRequire.begin()->first;
        // The list is given the id in theme 0, even if the level asked for the food in another
        // theme; it has to be barred all the same.
        order.config.OBJECTIVE_BLACK_LIST_KEY = DataService::ReplaceItemIdTheme(id, 0);
        EXPECT_FALSE(Make(order, version).map->itemRequire.Has(id));
        // Now every known food is barred, yet the level must still ask for one, or it could not be
        // won.
        for (const auto& [food, data] : foods_) order.config.OBJECTIVE_BLACK_LIST_KEY += "_" + food;
        EXPECT_EQ(Make(order, version).map->itemRequire.Count(), 1u) << "the most numerous food";
        order = Order(16);
    }
}

TEST_F(GeneratorTest, TheFirstVersionNamesAllShippedPresets) {
    const GameConfig config;
    std::vector<std::string> names;
    for (const std::string* list : {&config.PRESET_ITEMS_SMALL, &config.PRESET_ITEMS_MEDIUM, &config.PRESET_ITEMS_LARGE, &config.PRESET_ITEMS_HUGE})
        for (std::string_view name : Split(*list, ',')) names.emplace_back(name);
    std::vector<std::string> shipped = presets_.Names();
    // Sorted, since the order in the lists means nothing here. A name that stands in two lists
    // still makes the comparison fail.
    std::ranges::sort(names);
    std::ranges::sort(shipped);
    EXPECT_EQ(names, shipped);
}

// --- From the loader's side -------------------------------------------------------------------------

struct GeneratedLevelTest : GeneratorTest {
    std::shared_ptr<LevelMapDataBase> Get() {
        std::shared_ptr<LevelMapDataBase> made;
        // The task writes into the local variable by reference, so it has to be finished before
        // this returns.
        Finish(LevelNeighbours::generateLevel(made));
        return made;
    }
    static std::string TextOf(const std::shared_ptr<LevelMapDataBase>& level) {
        return Json::Write(dynamic_cast<LevelMapData&>(*level));
    }
};

TEST_F(GeneratedLevelTest, ALevelStaysUntilItIsWon) {
    Player().Game().level = 31;
    Player().Game().playerSkill.previosMapType = int(MapType::Easy);
    const std::string first = TextOf(Get());
    // Making a level moves the type on from Easy to Medium. The second call reads the kept level,
    // so both its text and the type must stay; a second step would show that it was made anew.
    EXPECT_EQ(Player().Game().playerSkill.previosMapType, int(MapType::Medium));
    EXPECT_EQ(TextOf(Get()), first);
    EXPECT_EQ(Player().Game().playerSkill.previosMapType, int(MapType::Medium));

    // A kept text that can't be read is replaced by a new level, which is then kept in its turn.
    Preferences::SetText("CURRENT_GENERATE_LEVEL_DATA_NEW", "damaged");
    EXPECT_NE(TextOf(Get()), first);
    const std::string second = TextOf(Get());
    Player().Game().level = 32;
    EXPECT_NE(TextOf(Get()), second);
    EXPECT_EQ(Preferences::GetInt("CURRENT_GENERATE_LEVEL_NEW"), 32);

    Value::Map remote;
    remote["USE_NEW_GENERATE_LEVEL"] = false;
    // The other generator keeps its level under keys of its own, so switching over makes a new one
    // instead of reading what the new generator left.
    Configure(remote);
    const std::string old = TextOf(Get());
    EXPECT_EQ(Preferences::GetInt("CURRENT_GENERATE_LEVEL"), 32);
    EXPECT_EQ(TextOf(Get()), old);
}

TEST_F(GeneratedLevelTest, WhatCannotBeWonIsNotKept) {
    PresetLibrary none;
    Assets::SetFailing("presets", true);
    Finish(none.LoadAllNameOfPreset());
    // Switched back only after the loading has ended, as the failure has to be in force while the
    // task runs.
    Assets::SetFailing("presets", false);
    LevelOrder order = Order(15);
    order.presets = none;
    for (bool version : {false, true}) EXPECT_TRUE(Make(order, version).map->itemRequire.IsEmpty());
}

}  // namespace
}  // namespace talmo
