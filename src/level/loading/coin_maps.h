#pragma once
// The designed maps on which bonus-coin levels are played.
#include "engine/core/text_asset.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class CoinMapLoaderMono : public Singleton<CoinMapLoaderMono> {
    COMPONENT(CoinMapLoaderMono, Singleton<CoinMapLoaderMono>);
    FIELD(std::vector<TextAsset>, coinMapList);

    static TextAsset GetRandomCoinMapTextAsset();
    static TextAsset GetRandomCoinMapTextAssetExclude(const std::string& preCoinMapName);
    static TextAsset GetCoinMapTextAsset(const std::string& coinMapName);
    static TextAsset GetFallbackMapCoin();  // the one that is always there

private:
    static std::vector<TextAsset> List();
};

}  // namespace talmo
