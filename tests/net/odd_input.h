#pragma once
// Reads a text the way the game reads what comes from outside. The first letter says where it came from:
// w the connection, u the side channel, r a save record, c compressed JSON. Whatever it holds, nothing may break.
#include <string_view>

#include "data/save/client_data.h"
#include "engine/core/json.h"
#include "foundation/codec/json_compress.h"
#include "net/messages/message.h"
#include "net/transport/packets.h"

inline void ReadOddInput(std::string_view input) {
    using namespace talmo;
    if (input.empty()) return;
    const std::string_view text = input.substr(1);
    std::string error;
    try {
        switch (input[0]) {
            case 'w':
                if (auto packet = ReadEnginePacket(text, error)) {
                    ReadGreeting(packet->content);
                    if (auto message = ReadSocketPacket(packet->content, error))
                        if (auto read = FClientManager::Read(message->event, message->data)) read->Body();
                }
                break;
            case 'u': {
                const std::size_t colon = text.find(':');
                Value body;
                if (colon != text.npos && !Json::Parse(text.substr(colon + 1), body))
                    FClientManager::Read(text.substr(0, colon), body);
                break;
            }
            case 'r': {
                ClientData record;
                if (!Json::Read(text, record)) {
                    const std::string written = Json::Write(record, kEngineJson);
                    ClientData again;
                    if (Json::Read(written, again)) __builtin_trap();  // what was written can be read
                }
                break;
            }
            case 'c': JsonCompressing::Decompressing(text); break;
        }
    } catch (const std::exception&) {
        // the reader's way to refuse
    }
}
