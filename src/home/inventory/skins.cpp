/*
 * Holds the names and ranks of the skins, reads their prices from the config text and carries out
 * buying and wearing. The text is split into SkinPriceInfo records, and the resulting table is
 * kept until the text changes; lists, lookups and product ids all go through it. Buy handles coins
 * and stars: it takes the price, adds the skin, puts it on and saves. Wear just puts a skin on and
 * saves.
 */
#include "home/inventory/skins.h"

#include <array>

#include "app/localization/texts.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/core/log.h"
#include "foundation/text/number_formatter.h"
#include "foundation/text/split.h"
#include "shop/purchase/purchaser.h"

namespace talmo {
namespace {

struct Entry {
    const char* name;
    int priority;
};
// The form is the index into this table, so moving an entry would give its form another name. The
// second value sets the order on screen and is free of the position.
constexpr std::array<Entry, 18> kSkins{{{"Talmo", 0},     {"Blue Zadu", 1}, {"Pink Zadu", 2},    {"Green Zadu", 3}, {"Golden Zadu", 9},
                                        {"Holerange?", 4}, {"Spiral", 10},   {"Pot Zadu", 5},     {"Donut", 11},     {"Well Well", 6},
                                        {"Outta Space", 12}, {"Raccoole", 13}, {"Holepybara", 7}, {"Jaws", 14},      {"Moo-ole", 8},
                                        {"Pandahole", 15}, {"Froggo", 16},   {"Meole", 17}}};
bool IsKnown(int form) { return form >= 0 && form < std::ssize(kSkins); }

SkinOwned& Owned() { return DataManager::Instance().Game().skinOwned; }

// Text that is no number is logged and counts as 0, and the rest of the record is still read.
int ReadNumber(std::string_view text) {
    const auto number = ParseInt(text);
    if (!number) Log::Error("Cannot parse config str '" + std::string(text) + "' to int.");
    return number.value_or(0);
}

const Fill name(ZeroZuzirizo_Inventory::skinName, &SkinEnumUtils::GetSkinName);

// Finds the form that a product id stands for. If several skins share the id, the first one not
// yet owned is taken; -1 means none is left.
const Fill soldAs(Skins::soldAs, [](const std::string& productId) {
    for (const SkinPriceInfo& skin : SkinConfigService::SkinPriceInfoDic())
        if (skin.Is(PurchaseType::InApp) && skin.iapKey == productId && !Owned().IsOwned(skin.form)) return skin.form;
    return -1;
});

}  // namespace

// An unknown form borrows the name of entry 0, but ranks behind all known ones with 99.
std::string SkinEnumUtils::GetSkinName(int form) { return kSkins[IsKnown(form) ? std::size_t(form) : 0].name; }
int SkinEnumUtils::GetSkinPriority(int form) { return IsKnown(form) ? kSkins[std::size_t(form)].priority : 99; }

// --- Prices -------------------------------------------------------------------------------------------

SkinPriceInfo::SkinPriceInfo(std::string_view record) {
    // Fields go by position, and those missing at the end keep their defaults: "3,1,500" sets form
    // 3, purchaseType 1 and 500 coins, and leaves product, stars and source alone.
    const auto pieces = SplitFilled(record, ',');
    if (pieces.size() > 0) form = ReadNumber(pieces[0]);
    if (pieces.size() > 1) purchaseType = ReadNumber(pieces[1]);
    if (pieces.size() > 2) coins = ReadNumber(pieces[2]);
    // "0" means no product. Otherwise dots turn into underscores, so "4.99" ends up as the prefix
    // with "_4_99", and the key is kept only if IAPKey knows it.
    if (pieces.size() > 3 && pieces[3] != "0") {
        std::string product = std::string(IAPKey::SkinPrefix) + "_" + std::string(pieces[3]);
        std::replace(product.begin(), product.end(), '.', '_');
        if (IAPKey::Find(product)) iapKey = std::move(product);
    }
    if (pieces.size() > 4) stars = ReadNumber(pieces[4]);
    if (pieces.size() > 5) source = pieces[5];
}

Words SkinPriceInfo::GetPriceStr() const {
    switch (PurchaseType(purchaseType)) {
        case PurchaseType::Coin: return Words("<sprite=coin> {PRICE}").With("{PRICE}", NumberFormatter::FormatWithComma(coins));
        case PurchaseType::InApp: return Purchaser::GetLocalizedPrice(iapKey);
        case PurchaseType::Star: return Words("<sprite=star> {PRICE}").With("{PRICE}", NumberFormatter::FormatWithComma(stars));
        case PurchaseType::InPack: return ZeroZuzirizo_Shared::UpString("In Pack");
    }
    return ZeroZuzirizo_Shared::UpString("Upcoming");
}

std::int64_t SkinPriceInfo::SortingValue() const {
    // Lower comes first. Being owned outweighs the purchase type, that the coins, and those the
    // priority: an unowned skin of priority 2, type 1 and 500 coins gets 2 + 5,000 - 10,000,000 =
    // -9,994,998. The 64-bit factors keep large prices from overflowing.
    return SkinEnumUtils::GetSkinPriority(form) + std::int64_t(10) * coins - std::int64_t(10'000'000) * purchaseType -
           (Owned().IsOwned(form) ? 100'000'000 : 0);
}

const std::vector<SkinPriceInfo>& SkinConfigService::SkinPriceInfoDic() {
    static std::string read;
    static std::vector<SkinPriceInfo> table;
    const std::string& text = GameConfig::Now().SKIN_PRICE_CONFIG;
    // The same text returns the table as it is. A new one clears it, so pointers and references to
    // its entries must not be kept.
    if (text == read) return table;
    read = text;
    table.clear();
    for (std::string_view record : SplitFilled(text, '|')) {
        SkinPriceInfo skin(record);
        // The first record of a form wins; later ones and invalid forms are dropped.
        const bool isListed = std::ranges::any_of(table, [&](const SkinPriceInfo& other) { return other.form == skin.form; });
        if (ItemConfig::IsValidSkinForm(skin.form) && !isListed) table.push_back(std::move(skin));
    }
    return table;
}

const SkinPriceInfo* SkinConfigService::TryGetSkinPriceInfo(int form) {
    for (const SkinPriceInfo& skin : SkinPriceInfoDic())
        if (skin.form == form) return &skin;
    return nullptr;
}

// --- Getting and wearing one --------------------------------------------------------------------------

bool SkinConfigService::Buy(const SkinPriceInfo& skin) {
    if (!skin.Is(PurchaseType::Coin) && !skin.Is(PurchaseType::Star)) return false;
    DataManager& player = DataManager::Instance();
    const int price = skin.Is(PurchaseType::Coin) ? skin.coins : skin.stars;
    const int balance = skin.Is(PurchaseType::Coin) ? player.Coin() : player.StarsLeft();
    // A balance equal to the price is enough. An owned skin is refused so that nobody pays twice.
    if (balance < price || Owned().IsOwned(skin.form)) return false;
    const std::string detail = "Buy skin form " + std::to_string(skin.form) + " at the Inventory";
    // The price is booked as a loss: 500 from a balance of 700 goes in as -500, with 700 before
    // and 200 after. A star skin that costs nothing is not booked.
    if (skin.Is(PurchaseType::Coin))
        Constant::CurrencyManager::AddCurrency(-price, SourceSinkTypeEnum::Skin_Inventory, balance, balance - price,
                                               {"Inventory", detail}, false);
    else if (price > 0)
        Constant::CurrencyManager::AddStar(-price, SourceSinkTypeEnum::Skin_Inventory, balance, balance - price,
                                           {"Inventory", detail + " by Star"}, false);
    player.AddSkin(skin.form, false);
    // UseSkin can refuse a form, so the skin is added first; saving comes last, when payment, skin
    // and choice are all in place.
    Owned().UseSkin(skin.form);
    player.SaveData_Server();
    return true;
}

bool SkinConfigService::Wear(int form) {
    // A refused form changes nothing worth saving.
    if (!Owned().UseSkin(form)) return false;
    DataManager::Instance().SaveData_Local(true);
    return true;
}

}  // namespace talmo
