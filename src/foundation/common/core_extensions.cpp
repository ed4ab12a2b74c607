/*
 * Small helpers for rounding, text lengths, comparing collections, animation lengths and the
 * clipboard. The float Round works on decimal digits and the double one on a scaled value, so they
 * treat ties differently, and the argument type picks between them. Vectors go through the float
 * one, axis by axis.
 */
#include "foundation/common/core_extensions.h"

#include <charconv>
#include <cmath>
#include <set>

#include "engine/core/clipboard.h"
#include "engine/core/log.h"
#include "engine/motion/animator.h"
#include "foundation/text/any_text.h"
#include "foundation/text/characters.h"

namespace talmo::CoreExtensions {

// Counts in whole digits: a fraction such as 0.545 times 100 would miss or make a tie.
float Round(float value, int precision) {
    // 0.545 to 2 places: the text "5.450000e-01" gives digits 5450000 with 7 decimals, and the
    // divisor is 100000. That leaves 54 and a rest of exactly half, so the even 54 stays and the
    // result is 0.54.
    if (!std::isfinite(value)) return value;
    char text[32];  // "1.234567e+02"
    char* end = std::to_chars(text, text + sizeof(text), value, std::chars_format::scientific, 6).ptr;
    char* e = std::find(text, end, 'e');
    double mantissa = 0;
    int exponent = 0;
    std::from_chars(text, e, mantissa);
    // from_chars takes a minus but no plus, so the plus is stepped over.
    std::from_chars(e + (e[1] == '+' ? 2 : 1), end, exponent);

    std::int64_t digits = std::llround(mantissa * 1e6);
    int decimals = 6 - exponent;
    if (decimals > precision) {
        // digits stays below 10^7, so a divisor of 10^9 already rounds it to 0. The cap keeps the
        // power within an int64.
        const std::int64_t divisor = std::llround(std::pow(10.0, std::min(decimals - precision, 9)));
        const std::int64_t rest = std::abs(digits % divisor) * 2;
        const bool up = rest > divisor || (rest == divisor && digits / divisor % 2 != 0);
        digits = digits / divisor + (up ? (digits < 0 ? -1 : 1) : 0);
        decimals = precision;
    }
    return float(decimals >= 0 ? digits / std::pow(10.0, decimals) : digits * std::pow(10.0, -decimals));
}

double Round(double value, int precision) {
    if (precision < 0 || precision > 15) throw std::out_of_range("precision");
    if (std::fabs(value) >= 1e16) return value;  // has no decimals
    const double power = std::pow(10.0, precision);
    return std::round(value * power) / power;
}

Vec3 RoundFloat(Vec3 value, int precision) {
    return {Round(value.x, precision), Round(value.y, precision), Round(value.z, precision)};
}

std::string TruncateWithDots(std::string_view text, int maxLength) {
    if (CharacterCount(text) <= maxLength) return std::string(text);
    // Below 3 there is no room for a character and both dots, so the text is just cut.
    if (maxLength < 3) return std::string(FirstCharacters(text, maxLength));
    return std::string(FirstCharacters(text, maxLength - 2)) + "..";
}

std::string PadToLength(std::string_view text, int totalLength) {
    // A negative count would turn into a huge size, hence the max with 0.
    return std::string(text) + std::string(std::max(0, totalLength - CharacterCount(text)), ' ');
}

bool AreListStringEquals(const std::vector<std::string>* list1, const std::vector<std::string>* list2) {
    if (!list1 || !list2) return list1 == list2;
    // The lists a,a,b and a,b,b count as equal: same size, same set.
    return list1->size() == list2->size() &&
           std::set<std::string_view>(list1->begin(), list1->end()) ==
               std::set<std::string_view>(list2->begin(), list2->end());
}

bool AreDicStringIntEquals(const Dict<int>* dict1, const Dict<int>* dict2) {
    if (!dict1 || !dict2) return dict1 == dict2;
    // With equal counts, finding each entry of one in the other is enough; no second pass is
    // needed.
    return dict1->Count() == dict2->Count() && std::all_of(dict1->begin(), dict1->end(), [&](const auto& entry) {
        const int* other = dict2->Find(entry.first);
        return other && *other == entry.second;
    });
}

float AnimationLength(const Animator& animator, std::string_view animationName) {
    if (!animator.HasState(animationName)) {
        Log::Info("Animation not found in the Animator");
        return 0;
    }
    const float length = animator.Length(animationName);
    Log::Info("Duration of the animation: " + ToText(length) + " seconds");
    return length;
}

void CopyToClipboard(std::string_view text) {
    Clipboard::SetText(std::string(text));
    Log::Info("Copied to clipboard: " + std::string(text));
}

}  // namespace talmo::CoreExtensions
