#include "data/wallet/constant.h"

#include <glm/geometric.hpp>

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "foundation/common/some_common_function.h"
#include "foundation/singletons/event_manager.h"

namespace talmo::Constant {

std::string NumberFormat(int number) { return SomeCommonFunction::NumberFormat(number); }
std::string NumberFormatShort(int number) { return SomeCommonFunction::NumberFormatShort(number); }
bool SamePos(Vec2 a, Vec2 b) { return glm::distance(a, b) < 0.04f; }
bool InsideInteractZone(Vec2 a, Vec2 b) { return glm::distance(a, b) < 0.3f; }

namespace Setting {

namespace {
struct Switch {
    std::string_view key;
    bool on = true;

    void Set(bool value) {
        on = value;
        Preferences::SetText(key, value ? "On" : "Off");
    }
    bool Stored() const { return Preferences::GetText(key) != "Off"; }
    bool Get() const {
        InitSetting();
        return on;
    }
};
Switch music{"Music"}, sound{"Sound"}, shake{"Shake"};
bool hasInit = false;
}  // namespace

void InitSetting() {
    if (hasInit) return;
    hasInit = true;
    SetPlayMusic(music.Stored());
    SetSound(sound.Stored());
    SetShake(shake.Stored());
}

bool PlayMusic() { return music.Get(); }
bool Sound() { return sound.Get(); }
bool Shake() { return shake.Get(); }

void SetPlayMusic(bool on) {
    music.Set(on);
    AppShell::playOrStopMusic(on);
}
void SetSound(bool on) {
    const bool changed = sound.on != on;
    sound.Set(on);
    if (changed) OnSoundChangeEvent(on);
}
void SetShake(bool on) { shake.Set(on); }
std::string UILanguage() { return Language::Now().code; }

}  // namespace Setting

namespace CurrencyManager {

int Currency() { return DataManager::Instance().Coin(); }
int Star() { return DataManager::Instance().StarsLeft(); }

void AddCurrency(int value, SourceSinkTypeEnum source, std::int64_t valueBefore, std::int64_t valueAfter,
                 const ResourceDetail& detail, bool saveData) {
    Insights::logResource({value, source, CoinItem, valueBefore, valueAfter, detail});
    DataManager::Instance().SetCoin(std::int64_t(Currency()) + value);
    EventManager::Instance().UpdateCoin(Currency());
    if (saveData) DataManager::Instance().SaveData_Server();
}

void AddCurrency(int value, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData) {
    const std::int64_t before = Currency();
    AddCurrency(value, source, before, before + value, detail, saveData);
}

void AddStar(int value, SourceSinkTypeEnum source, std::int64_t valueBefore, std::int64_t valueAfter,
             const ResourceDetail& detail, bool saveData) {
    if (value == 0) return;
    Insights::logResource({value, source, StarItem, valueBefore, valueAfter, detail, /*toServer*/ false});
    DataManager& data = DataManager::Instance();
    if (value < 0) {
        data.SetStarsUsed(data.Game().starsUsed - value);
    } else if (value <= 3) {
        ++data.Game().levelStar[value - 1];
        EventManager::Instance().UpdateStars(data.StarsLeft());
    }
    if (saveData) data.SaveData_Server();
}

}  // namespace CurrencyManager
}  // namespace talmo::Constant
