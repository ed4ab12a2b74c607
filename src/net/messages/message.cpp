/*
 * Turns messages into JSON and server events back into records. Server message classes enter a
 * maker under their event name during static initialisation; Read finds that maker, fills a fresh
 * record and returns it without running OnData.
 */
#include "net/messages/message.h"

#include <map>
#include <stdexcept>

#include "engine/core/json.h"

namespace talmo {
namespace {

// A static inside the function exists from its first use. Registrations run while other source
// files initialise their statics, in no fixed order, so a plain global might not be built yet.
std::map<std::string, FClientManager::Make, std::less<>>& Known() {
    static std::map<std::string, FClientManager::Make, std::less<>> known;
    return known;
}

}  // namespace

std::string FMessage::Body() const { return Json::WriteAs(GetType(), this, {}); }

bool FClientManager::Add(std::string_view event, Make make) {
    Known().insert_or_assign(std::string(event), make);
    return true;
}

std::unique_ptr<SCMessage> FClientManager::Read(std::string_view event, const Value& body) {
    auto known = Known().find(event);
    if (known == Known().end()) return nullptr;
    auto message = known->second();
    // A fresh record, thrown away when the body turns out not to fit.
    static const Value kNothing{Value::Map()};
    // A null body is read as an empty map, yet ReadBody below still gets the null.
    if (JsonError error = Json::FromValue(message->GetType(), message.get(), body.IsNull() ? kNothing : body, {}))
        throw std::runtime_error(std::string(event) + ": " + error.Text());
    message->ReadBody(body);
    return message;
}

CSSCResponse::CSSCResponse(std::optional<std::string> id, bool success, std::string message, std::string code)
    : success(success), code(std::move(code)), message(std::move(message)) {
    _id = std::move(id);
}

}  // namespace talmo
