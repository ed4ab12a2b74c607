#include "net/sync/all_event_data.h"

#include <array>

#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/characters.h"
#include "foundation/time/system_real_time.h"
#include "net/sync/lives_messages.h"

namespace talmo {
namespace {

struct Part {
    std::string_view name;
    EventStatusReceiver::Take take;
};

std::array<Part, 13>& Parts() {
    static std::array<Part, 13> parts{{
        {"checkGoldenTreasureData", {}}, {"checkIndependenceStreakData", {}}, {"pinballData", {}},
        {"quorellpassInfo", {}}, {"partyData", {}}, {"collectionEventTime", {}}, {"stStatus", {}},
        {"duelStatus", {}}, {"raceStatus", {}}, {"jumpStatus", {}}, {"tcInfo", {}}, {"towerClimbStatus", {}},
        {"etInfo", {}},
    }};
    return parts;
}

void TakeFreeLives(const Value& lives) {
    if (lives.IsNull() || EventManager::IsNull() || EventManager::Instance().GetFreeLivesData.IsEmpty()) return;
    SCGetFreeLivesData message;
    if (JsonError error = Json::Read(lives, message.data)) throw std::runtime_error(error.Text());
    message.OnData();
}

void TakeCountry(const Value& country) {
    auto& player = DataManager::Instance();
    std::string known = UpperCase(player.User().country_code);
    if (!country.IsText() || country.Text().empty() || (!known.empty() && known != "UNKNOWN")) return;
    player.User().country_code = country.Text();
    player.SaveData_Local(true);
}

}  // namespace

CSGetAllEventData CSGetAllEventData::Today() {
    CSGetAllEventData ask;
    ask.date = SystemRealTime::DateTimeNow().ToString("yyyy-MM-dd");
    return ask;
}

EventStatusReceiver::EventStatusReceiver(std::string_view name, Take take) {
    auto& parts = Parts();
    auto part = std::find_if(parts.begin(), parts.end(), [&](const Part& one) { return one.name == name; });
    if (part == parts.end()) throw std::logic_error("No event has the part " + std::string(name));
    part->take = std::move(take);
}

void SCGetAllEventData::OnData() {
    if (data.empty()) return;
    std::string text = JsonCompressing::Decompressing(data);
    Log::Warning("All event data: " + text);
    if (text.empty()) return;
    Value all;
    if (JsonError error = Json::Parse(text, all)) throw std::runtime_error(error.Text());
    if (!all.IsMap()) return;

    TakeFreeLives(all["free_lives_data"]);
    TakeCountry(all["country_code"]);
    for (const Part& part : Parts())
        if (const Value& status = all[part.name]; part.take && !status.IsNull()) part.take(status);
    OnHandled();
    CsGetSeqEventInfo().Send();
}

}  // namespace talmo
