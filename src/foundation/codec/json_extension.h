#pragma once
// The JSON settings that several rooms share.
#include <optional>

#include "engine/core/json.h"

namespace talmo {

// Writes floating-point numbers rounded, ties to the even digit.
class FloatRoundConverter {
public:
    constexpr explicit FloatRoundConverter(int decimalPlaces) : decimalPlaces_(decimalPlaces) {}

    Value WriteJson(std::optional<double> value) const;
    [[noreturn]] double ReadJson(const Value& value) const;
    constexpr operator int() const { return decimalPlaces_; }  // as JsonOptions takes it

private:
    int decimalPlaces_;
};

namespace JsonExtension {
// What is read replaces what a constructor set up; lists are never appended to.
inline const JsonOptions JsonSettingsDefault{};
inline const JsonOptions JsonWriteRoundFloatSettings{.floatDecimals = FloatRoundConverter(3)};
}  // namespace JsonExtension

}  // namespace talmo
