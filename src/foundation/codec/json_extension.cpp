/*
 * Rounds numbers for JSON output and refuses to read them back.
 */
#include "foundation/codec/json_extension.h"

#include <cmath>
#include <stdexcept>

namespace talmo {

Value FloatRoundConverter::WriteJson(std::optional<double> value) const {
    if (!value) return nullptr;
    const double power = std::pow(10.0, decimalPlaces_);
    // With three places 0.0625 becomes 62.5, then 62 and finally 0.062.
    return std::nearbyint(*value * power) / power;
}

double FloatRoundConverter::ReadJson(const Value&) const {
    throw std::logic_error("Reading not implemented — only writing is supported.");
}

}  // namespace talmo
