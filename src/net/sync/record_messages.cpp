#include "net/sync/record_messages.h"

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "net/link/net_monobehavior.h"
#include "net/link/send_message_worker.h"

namespace talmo {
namespace {

// None when there is nothing to read, or nothing that could be a record.
template <class T>
std::optional<T> Unpack(const std::string& packed, T into) {
    std::string text = JsonCompressing::Decompressing(packed);
    if (text.empty() || text == "null") return std::nullopt;
    if (JsonError error = Json::Read(text, into)) {
        Log::Error("A record of the server is damaged: " + error.Text());
        return std::nullopt;
    }
    return into;
}

// A level that is being played is lost when this device starts without having ended it. Another one, which only takes the
// record over, would end it.
ClientData WithoutWhatWaitsHere(ClientData record) {
    record.eventData = std::make_shared<EventData>(*record.eventData);
    std::erase_if(record.eventData->keptRequests, &KeptRequest::waits);
    return record;
}

const Fill isSessionActive(ServerLink::isSessionActive, [] { return NetMonobehavior::sessionActive; });
const Fill pushRecord(ServerLink::pushRecord, [](const ClientData& record) { CsUpdateDataCompress(record).Send(); });
const Fill disconnect(ServerLink::disconnect, [] { NetMonobehavior::Instance().DisconnectServer(); });

}  // namespace

CsUpdateDataCompress::CsUpdateDataCompress(const ClientData& record)
    : data(JsonCompressing::Compressing(Json::Write(WithoutWhatWaitsHere(record), kEngineJson))) {}

void ScUpdateAllData::OnData() {
    if (auto record = Unpack(data, ClientData())) TakeOverRecord(*record);
}

void ScUpdateGameData::OnData() {
    auto unpacked = Unpack(data, GameData());
    if (!unpacked) return;
    gameData = std::make_shared<GameData>(std::move(*unpacked));
    auto& player = DataManager::Instance();
    if (ClientData::HoldsProgress(gameData.get()))
        SendMessageWorker::Instance().ForgetRecordOf(player.User().code, player.User().code);
    player.UpdateGameDataFromServer(sequence, gameData);
}

void TakeOverRecord(const ClientData& copy) {
    auto& player = DataManager::Instance();
    // A copy that is refused must not cost what is waiting.
    if (copy.HoldsPlayer()) SendMessageWorker::Instance().ForgetRecordOf(player.User().code, copy.userData->code);
    player.UpdateAllDataFromServer(copy);
}

}  // namespace talmo
