#pragma once
// What travels on the game's connection: Engine.IO 4 packets, and Socket.IO 5 packets inside its messages.
#include <string>
#include <string_view>

#include "engine/core/value.h"

namespace talmo {

struct EnginePacket {
    enum class Type { Open, Close, Ping, Pong, Message, Upgrade, Nothing };
    Type type;
    std::string_view content;  // the rest of the text
};

struct SocketPacket {
    enum class Type { Connect, Disconnect, Event, Acknowledge, ConnectError };
    Type type;
    std::string event;  // of an event
    Value data;         // an event's first argument; of the other packets the whole content
};

// What cannot be read gives none and says why.
std::optional<EnginePacket> ReadEnginePacket(std::string_view text, std::string& error);
std::optional<SocketPacket> ReadSocketPacket(std::string_view text, std::string& error);

// How the server wants the connection watched. Odd values are brought into a sensible range.
struct ServerGreeting {
    int pingIntervalMs = 25000;
    int pingTimeoutMs = 20000;
};
ServerGreeting ReadGreeting(std::string_view json);

std::string WriteEvent(std::string_view event, std::string_view bodyJson);
std::string WriteTimedEvent(std::string_view event, std::string_view bodyJson, std::int64_t time);  // asks to be acknowledged
inline constexpr std::string_view kConnectPacket = "40";     // joins the default namespace
inline constexpr std::string_view kDisconnectPacket = "41";
inline constexpr std::string_view kPongPacket = "3";

}  // namespace talmo
