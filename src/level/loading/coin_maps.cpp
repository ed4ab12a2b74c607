/*
 * Picks coin maps from the loader's list, by name or at random, and logs an error and falls back
 * to a fixed map when none fits.
 */
#include "level/loading/coin_maps.h"

#include "engine/core/time.h"

namespace talmo {

DESCRIBE(CoinMapLoaderMono)
namespace {

TextAsset Pick(const std::vector<TextAsset>& maps) {
    if (maps.empty()) return CoinMapLoaderMono::GetFallbackMapCoin();
    // The draw is used directly as an index, so it must stay below the size.
    return maps[std::size_t(Random::Range(0, int(maps.size())))];
}

}  // namespace

std::vector<TextAsset> CoinMapLoaderMono::List() {
    auto* loader = FindFirst<CoinMapLoaderMono>(true);
    return loader ? loader->coinMapList : std::vector<TextAsset>();
}

TextAsset CoinMapLoaderMono::GetFallbackMapCoin() {
    Log::Error("Cannot get random coin map! Fallback default coin map...");
    return TextAsset("MapCoin/Lvl1_20");
}

TextAsset CoinMapLoaderMono::GetRandomCoinMapTextAsset() { return Pick(List()); }

TextAsset CoinMapLoaderMono::GetRandomCoinMapTextAssetExclude(const std::string& preCoinMapName) {
    auto others = List();
    // List returns a copy, so the loader keeps its maps. If the excluded map was the only one,
    // Pick falls back.
    std::erase_if(others, [&](const TextAsset& map) { return map.Name() == preCoinMapName; });
    return Pick(others);
}

TextAsset CoinMapLoaderMono::GetCoinMapTextAsset(const std::string& coinMapName) {
    // An empty name asks for a random map, an unknown one gets the fallback.
    if (coinMapName.empty()) return GetRandomCoinMapTextAsset();
    for (const TextAsset& map : List())
        if (map.Name() == coinMapName) return map;
    return GetFallbackMapCoin();
}

}  // namespace talmo
