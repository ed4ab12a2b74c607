/*
 * Replaces the first occurrence of each value's mark in turn, so "{0} of {1}" with 3 and 10
 * becomes "3 of 10".
 */
#pragma once
#include <initializer_list>
#include <string>

namespace talmo {

// Fills the marks {0}, {1}, ... of a text.
inline std::string WithValues(std::string text, std::initializer_list<std::string> values) {
    int number = 0;
    for (const std::string& value : values) {
        const std::string mark = "{" + std::to_string(number++) + "}";
        // A mark missing from the text is passed over.
        if (const auto place = text.find(mark); place != text.npos) text.replace(place, mark.size(), value);
    }
    return text;
}

}  // namespace talmo
