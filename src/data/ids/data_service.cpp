/*
 * Takes item and tile ids apart by field position and rebuilds them with one field replaced. The
 * type and theme readers cut the suffix before they look for dots, while ReplaceItemId() puts it
 * back at the end.
 */
#include "data/ids/data_service.h"

#include "engine/core/log.h"
#include "foundation/text/split.h"

namespace talmo::DataService {

namespace {
// A missing field reads as "0", which is a number: "f.12" has theme 0 with ok set.
std::string_view FieldText(std::string_view id, std::size_t position) {
    const auto fields = Split(GetRawId(id), '.');
    return position < fields.size() ? fields[position] : "0";
}

int Read(std::string_view text, bool& ok) {
    const auto number = ParseInt(text);
    ok = number.has_value();
    return number.value_or(0);
}
}  // namespace

std::string_view GetPrefix(std::string_view id) { return id.empty() ? "?" : id.substr(0, id.find('.')); }
bool IsFood(std::string_view id) { return GetPrefix(id) == PrefixFood; }
bool IsBonusCoinItem(std::string_view id) { return GetPrefix(id) == PrefixCoinBonus; }
bool IsSpecialFood(std::string_view id) { return GetPrefix(id) == PrefixSpecialFood; }
std::string_view CheckCoinBonus(std::string_view id) { return IsBonusCoinItem(id) ? PrefixCoinBonus : id; }

std::string_view GetRawId(std::string_view id) { return id.substr(0, id.find('_')); }
std::string_view GetItemTypeString(std::string_view id) { return FieldText(id, typeIndex); }
std::string_view GetItemThemeString(std::string_view id) { return FieldText(id, themeIndex); }
int GetItemType(std::string_view id, bool& ok) { return Read(GetItemTypeString(id), ok); }
int GetItemThemeInt(std::string_view id, bool& ok) { return Read(GetItemThemeString(id), ok); }

// Takes the last field without splitting: "f.12.3" gives 3, but "f.12.3.1" gives 1, the form.
// Without a dot, or with nothing after it, the result is -1; a field that is no number gives 0.
// Both leave ok false.
int GetItemThemeIntFasterNotSafe(std::string_view id, bool& ok) {
    const std::string_view raw = GetRawId(id);
    const std::size_t dot = raw.rfind('.');
    ok = false;
    return dot == raw.npos || dot + 1 == raw.size() ? -1 : Read(raw.substr(dot + 1), ok);
}

// "f.12.3_x" with 7 at position 2 becomes "f.12.7_x". A position past the end adds the value after
// the last field, without filling a gap.
std::string ReplaceItemId(std::string_view id, int value, int fieldPosition) {
    const std::string_view raw = GetRawId(id);
    const auto fields = Split(raw, '.');
    std::string replaced;
    auto append = [&](std::string_view field) { (replaced.empty() ? replaced : replaced += '.') += field; };
    for (int i = 0; i < std::min(fieldPosition, int(fields.size())); ++i) append(fields[i]);
    append(std::to_string(value));
    for (std::size_t i = fieldPosition + 1; i < fields.size(); ++i) append(fields[i]);
    return replaced += id.substr(raw.size());  // the suffix with its "_"
}

int GetRawTileGoType(std::string_view tileId) {
    bool ok = false;
    const int type = GetItemType(tileId, ok);
    if (!ok) Log::Error("Cannot get type of tileGo by id " + std::string(tileId) + "!");
    // Only the last two digits count, so 104 is type 4. An unreadable type is logged and becomes
    // 0, which IsNormalTile() accepts.
    return type % 100;
}
bool IsEdgeTile(std::string_view tileId) {
    const int type = GetRawTileGoType(tileId);
    return type == 4 || type == 5;
}
// Type 6 is neither normal nor edge.
bool IsNormalTile(std::string_view tileId) {
    const int type = GetRawTileGoType(tileId);
    return type < 4 || type > 6;
}

// "f.12.1003" becomes "f.12.3", and "f.12" gains a theme, "f.12.0". An unreadable theme leaves the
// id as it was.
std::string NormalizeIdByConfigOnSaveData(std::string_view rawId) {
    bool ok = false;
    const int theme = GetItemThemeInt(rawId, ok);
    return ok ? ReplaceItemIdTheme(rawId, NormalizeItemTheme(theme)) : std::string(rawId);
}

}  // namespace talmo::DataService
