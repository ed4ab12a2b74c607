/*
 * Asks for the state of all live events and spreads the answer. OnData unpacks one JSON map, hands
 * out free lives, country and event status in that order, then raises OnHandled and sends a
 * follow-up request. A parse error throws and skips all later steps.
 */
#include "net/sync/all_event_data.h"

#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/characters.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"
#include "net/sync/lives_messages.h"

namespace talmo {
namespace {

void TakeFreeLives(const Value& lives) {
    if (lives.IsNull() || EventManager::IsNull() || EventManager::Instance().GetFreeLivesData.IsEmpty()) return;
    // The bare list is wrapped in the message that otherwise brings it, so both ways end in the
    // same OnData.
    SCGetFreeLivesData message;
    if (JsonError error = Json::Read(lives, message.data)) throw std::runtime_error(error.Text());
    message.OnData();
}

void TakeCountry(const Value& country) {
    auto& player = DataManager::Instance();
    // Only an empty country or "unknown" in any letter case is replaced; a stored "us" stays
    // whatever the server says.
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
    LiveEvents::TakeStatus(all);
    // Raised after TakeStatus, because listeners expect every event to know its state.
    OnHandled();
    CsGetSeqEventInfo().Send();
}

}  // namespace talmo
