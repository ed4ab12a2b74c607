#pragma once
// The SDK's JSON. Texts never choose which class is built: a member is always read as its declared type.
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/json.h"

namespace talmo {

class JsonReadError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace JsonUtil {

inline const JsonOptions Settings{};

template <class T>
std::string ToJson(const T& object, const JsonOptions& settings = Settings) {
    return Json::Write(object, settings);
}
template <class T>
T FromJson(std::string_view text, const JsonOptions& settings = Settings) {  // throws JsonReadError
    T object{};
    if (JsonError error = Json::Read(text, object, settings)) throw JsonReadError(error.Text());
    return object;
}

}  // namespace JsonUtil
}  // namespace talmo
