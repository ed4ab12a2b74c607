#pragma once
// What hole skins are called and what they cost.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/words.h"

namespace talmo {

ENUM(PurchaseType, Coin, InApp, Star, InPack)

struct SkinPriceInfo {
    int form = -1;
    int purchaseType = 0;  // others than those above: not on sale yet
    int coins = 0;
    std::string iapKey;
    int stars = 0;
    std::string source;    // the pack that brings it

    SkinPriceInfo() = default;
    explicit SkinPriceInfo(std::string_view record);  // "form,type,coins,product,stars,source"
    bool Is(PurchaseType type) const { return purchaseType == int(type); }
    Words GetPriceStr() const;
    std::int64_t SortingValue() const;  // owned ones first, then by how one gets them, then by price
};

namespace SkinConfigService {
const std::vector<SkinPriceInfo>& SkinPriceInfoDic();  // one of each skin that there is
const SkinPriceInfo* TryGetSkinPriceInfo(int form);    // null when there is none

// For coins or stars: pays, grants, wears and saves. False, and nothing changes, for who has too few or owns it.
bool Buy(const SkinPriceInfo& skin);
bool Wear(int form);  // and saves
}  // namespace SkinConfigService

namespace SkinEnumUtils {
std::string GetSkinName(int form);
int GetSkinPriority(int form);
}  // namespace SkinEnumUtils

}  // namespace talmo
