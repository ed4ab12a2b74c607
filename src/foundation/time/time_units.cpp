#include "foundation/time/time_units.h"

#include <cctype>

namespace talmo {

Words InUnits(std::string time) {
    return Words::Made([time = std::move(time)] {
        constexpr std::string_view kUnits = "dhms";
        std::string text;
        bool afterDigit = false;
        for (std::size_t at = 0; at < time.size(); ++at) {
            const char letter = time[at];
            if (const std::size_t end = letter == '<' ? time.find('>', at) : time.npos; end != time.npos) {
                text += time.substr(at, end + 1 - at);
                at = end;
                continue;
            }
            if (afterDigit && kUnits.find(letter) != kUnits.npos)
                text += Words::Of(std::string("0_Shared/UNIT_") + char(std::toupper(letter)), std::string(1, letter));
            else text += letter;
            afterDigit = std::isdigit(static_cast<unsigned char>(letter));
        }
        return text;
    });
}

}  // namespace talmo
