/*
 * Packs a dotted version into one number, three digits per field: "1.10" gives 1010000, and
 * VerInt() cuts the last field to 1010. Missing or unreadable fields count as 0.
 */
#include "data/ids/build_constant.h"

#include "foundation/text/c_log.h"
#include "foundation/text/split.h"

namespace talmo::BuildConstant {

int GetVerInt(std::string_view version) {
    const auto pieces = Split(version, '.');
    auto number = [&](std::size_t place) {
        return place < pieces.size() ? ParseInt(pieces[place]).value_or(0) : 0;
    };
    return number(0) * 1'000'000 + number(1) * 1'000 + number(2);
}

int VerInt() {
    // Computed once, so it is also logged once.
    static const int version = [] {
        const int version = GetVerInt() / 1000;
        CLog::Log("App version int: " + std::to_string(version));
        return version;
    }();
    return version;
}

}  // namespace talmo::BuildConstant
