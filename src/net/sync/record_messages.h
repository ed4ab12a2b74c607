#pragma once
// The save record on its way to the game server and back.
#include "data/save/client_data.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CsUpdateDataCompress : CSMessageWaitLoginSuccess {
    MESSAGE(CsUpdateDataCompress, CSMessageWaitLoginSuccess, "cs_update_data_compress")
    FIELD(std::string, data);  // compressed JSON of the whole record

    CsUpdateDataCompress() = default;
    explicit CsUpdateDataCompress(const ClientData& record);
};

// The whole record takes the place of the local one and the game starts anew.
struct ScUpdateAllData : SCMessage {
    SERVER_MESSAGE(ScUpdateAllData, "sc_update_all_data_compress")
    FIELD(std::string, data);
    void OnData() override;
};

struct ScUpdateGameData : SCMessage {
    SERVER_MESSAGE(ScUpdateGameData, "sc_update_game_data_compress")
    FIELD(int, sequence) = 0;
    FIELD(std::string, data);
    std::shared_ptr<GameData> gameData;
    void OnData() override;
};

// Replaces the local record, whatever was waiting to go out for the old one.
void TakeOverRecord(const ClientData& copy);

}  // namespace talmo
