/*
 * Reads a value of unknown shape as the type a caller wants, with a fallback for what does not
 * convert, and steps into maps by key. Texts go through ParseNumber, and AsBool and AsInt lean on
 * AsFloat for numbers they do not hold directly.
 */
#include "engine/core/value.h"

#include <charconv>

#include "engine/core/json.h"

namespace talmo {
namespace {

// The whole text must be the number: "12px" and "" fail. from_chars takes no leading plus, so that
// is skipped first.
template <class T>
bool ParseNumber(const std::string& text, T& into) {
    const char* begin = text.data();
    const char* end = begin + text.size();
    if (begin != end && *begin == '+') ++begin;
    auto [stopped, error] = std::from_chars(begin, end, into);
    return error == std::errc() && stopped == end;
}

}  // namespace

bool Value::AsBool(bool fallback) const {
    if (IsBool()) return std::get<bool>(data_);
    if (IsNumber()) return AsFloat() != 0;
    if (IsText() && (Text() == "true" || Text() == "True" || Text() == "1")) return true;
    if (IsText() && (Text() == "false" || Text() == "False" || Text() == "0")) return false;
    return fallback;
}

std::int64_t Value::AsInt(std::int64_t fallback) const {
    if (IsInt()) return std::get<std::int64_t>(data_);
    if (IsBool()) return std::get<bool>(data_);
    if (IsText())
        if (std::int64_t number; ParseNumber(Text(), number)) return number;
    // Text such as "2.7" fails as an integer above and arrives here, giving 2. NaN fails both
    // comparisons and so gives the fallback.
    double number = AsFloat(std::nan(""));
    // Beyond these a conversion has no meaning.
    return number > -9.2e18 && number < 9.2e18 ? std::int64_t(number) : fallback;
}

double Value::AsFloat(double fallback) const {
    if (IsInt()) return double(std::get<std::int64_t>(data_));
    if (IsNumber()) return std::get<double>(data_);
    if (IsText())
        if (double number; ParseNumber(Text(), number)) return number;
    return fallback;
}

std::string Value::AsText(std::string_view fallback) const {
    if (IsText()) return Text();
    if (IsNull()) return std::string(fallback);
    return Json::Print(*this);
}

const Value& Value::operator[](std::string_view key) const {
    static const Value none;
    const Value* found = IsMap() ? Members().Find(key) : nullptr;
    return found ? *found : none;
}

Value& Value::operator[](std::string_view key) {
    // Whatever was here before, even a text or a list, is dropped for an empty map.
    if (!IsMap()) data_ = Map();
    return Members()[key];
}

}  // namespace talmo
