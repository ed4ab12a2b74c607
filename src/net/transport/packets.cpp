/*
 * Reads and writes the text packets of the game's connection without keeping any state. Incoming
 * text goes through ReadEnginePacket first, and the content of a message packet then goes through
 * ReadSocketPacket. Outgoing events get both type digits at once, 4 for a message and 2 for an
 * event.
 */
#include "net/transport/packets.h"

#include "engine/core/json.h"

namespace talmo {

std::optional<EnginePacket> ReadEnginePacket(std::string_view text, std::string& error) {
    if (text.empty() || text[0] < '0' || text[0] > '6') {
        error = "not a packet";
        return std::nullopt;
    }
    // The content is a view into the caller's text and must not outlive it.
    return EnginePacket{EnginePacket::Type(text[0] - '0'), text.substr(1)};
}

std::optional<SocketPacket> ReadSocketPacket(std::string_view text, std::string& error) {
    auto fail = [&](std::string why) {
        error = std::move(why);
        return std::nullopt;
    };
    if (text.empty() || text[0] < '0' || text[0] > '6') return fail("not a packet");
    if (text[0] > '4') return fail("binary data is not used by this game");
    SocketPacket packet{SocketPacket::Type(text[0] - '0'), {}, {}};
    text.remove_prefix(1);

    if (text.starts_with('/')) {
        std::size_t end = text.find(',');
        // The default namespace may be spelled out: "/,[1]" goes on as "[1]", while "/chat,[1]" is
        // refused. Without a comma nothing is left to parse.
        if (text.substr(0, end) != "/") return fail("a foreign namespace");
        text = end == text.npos ? "" : text.substr(end + 1);
    }
    while (!text.empty() && text[0] >= '0' && text[0] <= '9') text.remove_prefix(1);  // number to acknowledge

    // A packet may end after its type, as "0" does for a connect; its data then stays a default
    // Value.
    if (!text.empty())
        if (JsonError broken = Json::Parse(text, packet.data)) return fail(broken.Text());
    if (packet.type != SocketPacket::Type::Event) return packet;

    if (!packet.data.IsList() || packet.data.Items().empty() || !packet.data.Items()[0].IsText())
        return fail("an event without a name");
    // Taken out first, because packet.data, which held the list, is overwritten below.
    Value::List arguments = std::move(packet.data.Items());
    packet.event = arguments[0].Text();
    packet.data = arguments.size() > 1 ? std::move(arguments[1]) : Value();
    return packet;
}

ServerGreeting ReadGreeting(std::string_view json) {
    Value value;
    ServerGreeting greeting;
    // Unreadable JSON leaves the default times in place.
    if (Json::Parse(json, value)) return greeting;
    auto read = [&](std::string_view name, int fallback) {
        // Between 10 ms and 10 minutes, so neither zero nor a huge number reaches the timers.
        return int(std::clamp<std::int64_t>(value[name].AsInt(fallback), 10, 600'000));
    };
    greeting.pingIntervalMs = read("pingInterval", greeting.pingIntervalMs);
    greeting.pingTimeoutMs = read("pingTimeout", greeting.pingTimeoutMs);
    return greeting;
}

std::string WriteEvent(std::string_view event, std::string_view bodyJson) {
    std::string packet = "42[";
    // Printed as JSON, so the name gets its quotes and escapes; the body must be valid JSON
    // already.
    packet += Json::Print(Value(event));
    packet += ',';
    packet += bodyJson;
    packet += ']';
    return packet;
}

std::string WriteTimedEvent(std::string_view event, std::string_view bodyJson, std::int64_t time) {
    std::string packet = WriteEvent(event, bodyJson);
    // Event "a" with body {} and time 5: 42["a",{}] becomes 42["a",{},5], and the inserted number
    // makes it 420["a",{},5].
    packet.back() = ',';
    packet += std::to_string(time) + ']';
    return packet.insert(2, "0");  // the number by which it is acknowledged
}

}  // namespace talmo
