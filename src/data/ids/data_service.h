#pragma once
// Names of board items and tiles: "f.12.3" is food 12 of theme 3, "m.0.4" a tile of theme 4. Fields are
// separated by dots (prefix, type, theme, form); a suffix may follow after "_".
#include <string>
#include <string_view>

namespace talmo::DataService {

inline constexpr int prefixIndex = 0, typeIndex = 1, themeIndex = 2, formIndex = 3;

inline constexpr std::string_view PrefixFood = "f";
inline constexpr std::string_view PrefixCoin = "c";
inline constexpr std::string_view PrefixBomb = "b";
inline constexpr std::string_view PrefixMapTile = "m";
inline constexpr std::string_view PrefixEventItem = "e";
inline constexpr std::string_view PrefixSpecialFood = "s";
inline constexpr std::string_view PrefixPower = "p";
inline constexpr std::string_view PrefixCoinBonus = "cb";
inline constexpr std::string_view CoinItemId = "c.0.0";
inline constexpr std::string_view BombItemId = "b.0.0";

std::string_view GetPrefix(std::string_view id);  // "?" for an empty id
bool IsFood(std::string_view id);
bool IsBonusCoinItem(std::string_view id);
bool IsSpecialFood(std::string_view id);
std::string_view CheckCoinBonus(std::string_view id);  // all bonus coins are one kind

std::string_view GetRawId(std::string_view id);        // without the suffix
std::string_view GetItemTypeString(std::string_view id);
std::string_view GetItemThemeString(std::string_view id);
// 0 and not ok when the field is no number.
int GetItemType(std::string_view id, bool& ok);
int GetItemThemeInt(std::string_view id, bool& ok);
int GetItemThemeIntFasterNotSafe(std::string_view id, bool& ok);  // the number after the last dot

std::string ReplaceItemId(std::string_view id, int value, int fieldPosition);
inline std::string ReplaceItemIdTheme(std::string_view id, int theme) {
    return ReplaceItemId(id, theme, themeIndex);
}
inline std::string ReplaceTileIdTheme(std::string_view id, int theme) {
    return ReplaceItemId(id, theme, themeIndex);
}
inline std::string ReplaceItemIdType(std::string_view id, int type) {
    return ReplaceItemId(id, type, typeIndex);
}

int GetRawTileGoType(std::string_view tileId);
bool IsEdgeTile(std::string_view tileId);
bool IsNormalTile(std::string_view tileId);

// Themes from 1000 on are variants of the theme below; levels are saved with that one.
inline int NormalizeItemTheme(int theme) { return theme % 1000; }
std::string NormalizeIdByConfigOnSaveData(std::string_view rawId);

}  // namespace talmo::DataService
