// The player's values as play scripts read them, and as a run of the game may be started with them.
#include "data/catalogue/item_config.h"
#include "data/config/orlek_config.h"
#include "data/save/data_manager.h"
#include "engine/core/run_options.h"
#include "engine/script/state.h"
#include "foundation/text/any_text.h"

namespace talmo {

namespace {

using Get = int (*)(DataManager& data);
using Set = void (*)(DataManager& data, int value);

// The value is fetched anew at each call, not when the table is built. Before the DataManager
// exists a script gets an empty Value, which it can tell from a real 0.
std::function<Value()> Reader(Get get) {
    return [get] { return DataManager::IsNull() ? Value() : Value(get(DataManager::Instance())); };
}

// The parsed number is used without a check, so the text must have passed its row's test before it
// gets here. Each value that is set is followed by a local save of its own.
std::function<void(const std::string&)> Writer(Set set) {
    return [set](const std::string& text) {
        set(DataManager::Instance(), *ParseInt(text));
        DataManager::Instance().SaveData_Local(true);
    };
}

// Text that is no number counts as one less than the least and so fails: for IsFrom<1>, "abc"
// becomes 0, and 0 >= 1 is false.
template <int least>
bool IsFrom(const std::string& text) {
    return ParseInt(text).value_or(least - 1) >= least;
}

const StateValue state[] = {
    {"coins", Reader([](DataManager& data) { return data.Coin(); })},
    {"lives", Reader([](DataManager& data) { return data.Game().livesData.livesQuantity; })},
    {"stars", Reader([](DataManager& data) { return data.StarsLeft(); })},
    {"level", Reader([](DataManager& data) { return data.CurrentLevel(); })},
    {"skin", Reader([](DataManager& data) { return data.Game().skinOwned.UsingSkin().form; })},
    {"streak", Reader([](DataManager& data) { return data.Game().winStreak; })},
    {"tries", [] {  // the last three, oldest first, such as won,lost,lost
         // The comma goes in front of each entry but the first, because only then is the text
         // still empty: {1, 0, 0} gives "won,lost,lost". Without a DataManager the text stays
         // empty.
         std::string text;
         if (!DataManager::IsNull())
             for (int won : DataManager::Instance().Game().playerSkill.lastThreeTrys) text += text.empty() ? "" : ",", text += won ? "won" : "lost";
         return Value(text);
     }},
    {"saves", Reader([](DataManager& data) { return data.ClientData().sequence; })},  // that count: the record with more of them wins
    {"configFetched", [] { return Value(OrlekConfig::GetConfigSuccess()); }},
};
// Each row pairs a writer with the test that its text has to pass first. "stars" puts the whole
// number into the first of three entries and clears the other two, so whatever was there before is
// replaced.
const PlayerValue settings[] = {
    {"coins", Writer([](DataManager& data, int value) { data.SetCoin(value); }), &IsFrom<0>},
    {"lives", Writer([](DataManager& data, int value) { data.Game().livesData.livesQuantity = value; }), &IsFrom<0>},
    {"level", Writer([](DataManager& data, int value) { data.Game().level = value; }), &IsFrom<1>},
    {"stars", Writer([](DataManager& data, int value) { data.Game().levelStar = {value, 0, 0}; }), &IsFrom<0>},
    {"skin", Writer([](DataManager& data, int form) {  // owned and worn
         data.AddSkin(form, false);
         data.Game().skinOwned.UseSkin(form);
     }), [](const std::string& text) { return ItemConfig::IsValidSkinForm(ParseInt(text).value_or(-1)); }},
    {"streak", Writer([](DataManager& data, int value) { data.Game().winStreak = value; }), &IsFrom<0>},
    {"madeLevel", Writer([](DataManager& data, int value) {  // 0 to 3, easy to very hard: the next one follows from it
         data.Game().playerSkill.previosMapType = value;
     }), &IsFrom<0>},
    {"boosters", Writer([](DataManager& data, int value) {  // of each kind
         using enum Booster_PowerUp_Type;
         // Each kind raises its own change event, but nothing is logged as a gain. The save comes
         // once, from Writer, after the last kind.
         for (auto type : {SizeUp, Magnet, Compass, Freeze, SpeedUp, Lightning, Chrono}) data.SetBoosterQuantityByType(type, value);
     }), &IsFrom<0>},
};

}  // namespace
}  // namespace talmo
