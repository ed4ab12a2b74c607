#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/json.h"
#include "foundation/codec/json_extension.h"

namespace talmo {

class Animator;

namespace CoreExtensions {

float Round(float value, int precision);    // of its seven significant digits; ties to the even digit
double Round(double value, int precision);  // ties away from zero
Vec3 RoundFloat(Vec3 value, int precision);

// Lengths count characters, not bytes.
std::string TruncateWithDots(std::string_view text, int maxLength);
std::string PadToLength(std::string_view text, int totalLength);

// As sets of the same size: order and repeats don't matter. Null stands for a missing list.
bool AreListStringEquals(const std::vector<std::string>* list1, const std::vector<std::string>* list2);
inline bool AreListStringEquals(const std::vector<std::string>& list1, const std::vector<std::string>& list2) {
    return AreListStringEquals(&list1, &list2);
}
bool AreDicStringIntEquals(const Dict<int>* dict1, const Dict<int>* dict2);
inline bool AreDicStringIntEquals(const Dict<int>& dict1, const Dict<int>& dict2) {
    return AreDicStringIntEquals(&dict1, &dict2);
}

// What the JSON of a record carries, as a new record.
template <class T>
T Clone(const T& source) {
    T copy{};
    JsonError error = Json::Read(Json::Write(source), copy, JsonExtension::JsonSettingsDefault);
    if (error) throw std::runtime_error(error.Text());
    return copy;
}
template <class T>
std::shared_ptr<T> Clone(const std::shared_ptr<T>& source) {
    return source ? std::make_shared<T>(Clone(*source)) : nullptr;
}

float AnimationLength(const Animator& animator, std::string_view animationName);  // seconds; 0 when unknown
void CopyToClipboard(std::string_view text);

}  // namespace CoreExtensions
}  // namespace talmo
