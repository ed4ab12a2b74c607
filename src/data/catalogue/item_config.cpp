#include "data/catalogue/item_config.h"

#include <numeric>

#include "data/catalogue/own_currency.h"
#include "engine/core/assets.h"
#include "engine/core/content.h"
#include "engine/picture/sprite.h"
#include "foundation/common/some_common_function.h"
#include "foundation/text/characters.h"
#include "foundation/text/number_formatter.h"
#include "foundation/text/split.h"
#include "foundation/time/time_units.h"

namespace talmo {

DESCRIBE(ItemConfig)

namespace {

struct ItemLooks {
    RECORD(ItemLooks)
    FIELD(Dict<std::string>, pictures);
    FIELD(std::vector<std::string>, skins);  // by form
    FIELD(std::string, fallback);
};

// Read once and kept until the program ends, so references into it stay valid for callers.
const ItemLooks& Looks() {
    static const ItemLooks looks = Content::Read<ItemLooks>("catalogue/items.yaml");
    return looks;
}

const ContentKind looks("catalogue/items.yaml", [](const std::string&) { Looks(); });

// Tries the name inside its folder first, then the bare name, so one entry without a folder can
// serve several folders. For "Chest" and "Coin" that is "Chest/Coin", then "Coin".
std::string Picture(std::string_view folder, std::string_view name) {
    const auto& pictures = Looks().pictures;
    const std::string* found = pictures.Find(std::string(folder) + '/' + std::string(name));
    if (!found) found = pictures.Find(name);
    return found ? *found : "";
}
std::string Picture(std::string_view folder, int number) { return Picture(folder, std::to_string(number)); }

}  // namespace

// --- Reward texts

std::optional<RewardData> ItemConfig::GetRewardDataFromStringConfig(std::string_view text, char separator) {
    // "14+1+3" gives type 14 (AvatarFrame), quantity 1, form 3.
    const auto pieces = Split(text, separator);
    const int type = ParseInt(pieces[0]).value_or(0);
    const auto quantity = pieces.size() > 1 ? ParseInt(pieces[1]) : std::nullopt;
    // A missing or unreadable quantity rejects the entry, and so does type 0, which also stands
    // for a type that is no number.
    if (type == 0 || !quantity) return std::nullopt;
    // Must come before the name test below: the number of an own currency has no RewardItemType
    // name and would be rejected there. A form in the text is dropped for these.
    if (const auto* own = OwnCurrency::Find(type)) return RewardData(own->name, *quantity);
    if (NameOf(RewardItemType(type)).empty()) return std::nullopt;
    // The form counts only with exactly three pieces; otherwise, or when it is unreadable, it is
    // 0.
    const int form = pieces.size() == 3 ? ParseInt(pieces[2]).value_or(0) : 0;
    return RewardData(RewardItemType(type), *quantity, form);
}

// The separator given here parts the entries only; inside an entry it is always '+'. "1+80,11+15"
// gives 80 coins and 15 minutes of LivesUnlimited.
std::vector<RewardData> ItemConfig::GetListRewardDataFromStringConfig(std::string_view text, char separator) {
    std::vector<RewardData> rewards;
    for (std::string_view piece : Split(text, separator))
        if (auto reward = GetRewardDataFromStringConfig(piece)) rewards.push_back(std::move(*reward));
    return rewards;
}

// --- Kinds of items

bool ItemConfig::IsBoosterInGame(RewardItemType type) {
    using enum RewardItemType;
    return type == SizeUp || type == Magnet || type == Compass || type == Freeze || type == SpeedUp;
}
// IsCollapsable forwards here, so a type added to this list also stops being summed by
// MultipleRewardData::Collapse.
bool ItemConfig::IsShowingQuantityItem(RewardItemType type) {
    using enum RewardItemType;
    return type != AvatarFrame && type != MaxLive && type != NameStyle && type != CardPack;
}
bool ItemConfig::IsExclusiveItem(RewardItemType type) {
    return type == RewardItemType::AvatarFrame || type == RewardItemType::NameStyle;
}
bool ItemConfig::IsTimeItem(RewardItemType type) {
    using enum RewardItemType;
    return type == LightningUnlimited || type == LivesUnlimited || type == ChronoUnlimited;
}
// Wider than IsTimeItem: TCX2 has its quantity shown as minutes too, yet IsTimeItem says no to it.
bool ItemConfig::Is_RewardByTime_Type(RewardItemType type) {
    return IsTimeItem(type) || type == RewardItemType::TCX2;
}
int ItemConfig::DollarCostIndex(RewardItemType type) {
    const int number = int(type);
    // CardPack is 18 and SpeedUp 20, so those return their own numbers, while TCX2 (21) and later
    // types return 0.
    const bool listed = type <= RewardItemType::CardPack || type == RewardItemType::SpeedUp;
    return listed ? number : 0;
}

// --- Texts

Words ItemConfig::GetRewardItemQuantityString(RewardItemType type, int quantity,
                                                    std::string_view normalPrefix, std::string_view timePrefix) {
    return Is_RewardByTime_Type(type)
        ? InUnits(std::string(timePrefix) + SomeCommonFunction::GetTimeValueTMPFromMinutes(quantity))
        : Words(std::string(normalPrefix) + "{VALUE}").With("{VALUE}", NumberFormatter::FormatWithComma(quantity));
}

Words ItemConfig::GetRewardItemQuantityStringCollapsed(RewardItemType type, int quantity,
                                                             std::string_view normalPrefix,
                                                             std::string_view timePrefix,
                                                             bool coinWithoutPrefix) {
    // Timed items have no short form, so they get the same text as in the full version.
    if (Is_RewardByTime_Type(type)) return GetRewardItemQuantityString(type, quantity, normalPrefix, timePrefix);
    // Only coins can lose the prefix, and only when the caller asks for it.
    const bool bare = type == RewardItemType::Coin && coinWithoutPrefix;
    return (bare ? "" : std::string(normalPrefix)) + SomeCommonFunction::NumberFormatShort(quantity);
}

// Puts a space before each capital A to Z except at the start: "GoldenChest" becomes "Golden
// Chest". Neighbouring capitals are parted too, so "TCX2" becomes "T C X2".
std::string ItemConfig::SplitCamelCase(std::string_view text) {
    std::string words;
    for (char letter : text) {
        if (!words.empty() && letter >= 'A' && letter <= 'Z') words += ' ';
        words += letter;
    }
    return words;
}

std::string ItemConfig::GetCountryName(std::string_view code) {
    static const Value names = Content::Load("catalogue/countries.yaml");
    return names[UpperCase(std::string(code))].AsText("None");
}

// Works on ranges of ChestType, so the order of that enum decides the result. An unknown name
// counts as None, and None, RedBox, PurpleBox and the ST chests give an empty string.
std::string ItemConfig::GetChestSkinName(std::string_view chestType) {
    using enum ChestType;
    const ChestType type = ParseEnum<ChestType>(chestType).value_or(None);
    const int number = int(type);
    if (type >= WoodenChest && type <= StarChest) return "hom" + std::to_string(number);
    // Continues after the six chests above: HT_1 is hom7 and HT_5 is hom11.
    if (type >= HT_1 && type <= HT_5) return "hom" + std::to_string(number - int(HT_1) + 7);
    if (type >= Party_1 && type <= Party_3) return "case" + std::to_string(number - int(Party_1) + 1);
    // One range over both Duel and TC, which must stay neighbours in the enum: Duel_1 is hom12,
    // TC_1 is hom15, TC_3 is hom17.
    if (type >= Duel_1 && type <= TC_3) return "hom" + std::to_string(number - int(Duel_1) + 12);
    return "";
}

// Forms 0 to 4 have names; another number is logged and treated as the green pack, so callers
// always get a named type.
CardPackType ItemConfig::GetCardPackType(int form) {
    if (!NameOf(CardPackType(form)).empty()) return CardPackType(form);
    Log::Warning("Invalid CardPackType value: " + std::to_string(form));
    return CardPackType::CardPackGreen;
}

// --- Pictures

std::string ItemConfig::GetBackgroundSpr(int number) {
    const std::string own = Picture("Background", "BG_" + std::to_string(number));
    return own.empty() ? Picture("Background", "BG_1") : own;
}
std::string ItemConfig::GetNationFlagSprite(std::string_view code) {
    std::string flag = "flag_";
    // The cast is needed because std::tolower is undefined for negative values, which a plain char
    // can hold.
    for (char letter : code) flag += char(std::tolower(static_cast<unsigned char>(letter)));
    return Sprite::Exists(flag) ? flag : Picture("CountryFlag", "Unknown");
}
std::string ItemConfig::GetRewardAvatarSprite(int avatarId) { return Picture("Avatar", avatarId); }
std::string ItemConfig::GetRewardAvatarFrameSprite(int frameId) { return Picture("AvatarFrame", frameId); }
std::string ItemConfig::GetRewardItemSprite(std::string_view typeName) {
    const auto* own = OwnCurrency::Find(typeName);
    return own ? own->picture : Picture("RewardIcon", typeName);
}
std::string ItemConfig::GetRewardItemSpriteNoBow(RewardItemType type) {
    return Picture("RewardIconNoBow", NameOf(type));
}
std::string ItemConfig::GetRewardItemSpriteShareIcon(RewardItemType type) {
    return Picture("SharedIcon", NameOf(type));
}
std::string ItemConfig::GetRewardItemSharedSprite(RewardItemType type) { return Picture("Chest", NameOf(type)); }
// Only avatar frames and name styles have pictures by form. Form 3 of a frame looks for
// "AvatarFrame_3" and falls back to the picture of the type.
std::string ItemConfig::GetRewardItemSharedSprite(RewardItemType type, int form) {
    if (!IsExclusiveItem(type)) return GetRewardItemSharedSprite(type);
    const std::string own = Picture("Chest", std::string(NameOf(type)) + '_' + std::to_string(form));
    return own.empty() ? GetRewardItemSharedSprite(type) : own;
}
std::string ItemConfig::GetRefRewardItemSharedSprite(std::string_view name) { return Picture("Chest", name); }
std::string ItemConfig::GetCardPackSprite(int form) { return Picture("CardPack", NameOf(GetCardPackType(form))); }
std::string ItemConfig::GetChestSprite(ChestType type) { return Picture("RewardIconNoBow", NameOf(type)); }
std::string ItemConfig::GetChestSpriteHasBow(std::string_view name) { return Picture("RewardIcon", name); }
std::string ItemConfig::GetChestSpriteNoBow(std::string_view name) { return Picture("SharedIcon", name); }
// The range test guards the index, so a negative or too large form gives an empty string.
std::string ItemConfig::GetSkinTemplate(int form) { return IsValidSkinForm(form) ? "hole/skins/" + Looks().skins[form] : ""; }

Words ItemConfig::GetRewardTittle(RewardTitleType title) {
    switch (title) {
        case RewardTitleType::None: return {};
        case RewardTitleType::Default: return Words::Of("9_Popups/REWARD.TITLE", "Rewards!");
        case RewardTitleType::Bonus_Unlock: return Words::Of("9_Popups/REWARD.BONUS_UNLOCKED", "Bonus unlocked!");
        case RewardTitleType::New_Booster: return Words::Of("9_Popups/REWARD.NEW_BOOSTER", "New booster!");
        case RewardTitleType::New_Skin: return Words::Of("9_Popups/REWARD.NEW_SKIN", "New skin!");
    }
    return {};
}

// --- The catalogue object

std::vector<std::string> ItemConfig::ListFrame() {
    if (IsNull()) return {};
    const ItemConfig& catalogue = Instance();
    std::vector<std::string> frames = catalogue.listFrame;
    // The map is sorted by form, so its last key is the highest.
    const int highest = catalogue.remoteFrames_.empty() ? 0 : catalogue.remoteFrames_.rbegin()->first;
    // Grows the list, never shrinks it, so that each remote form has a place. With 3 configured
    // frames and a remote form 5 the size is 6, and places 3 and 4 are empty strings unless they
    // were set as well.
    frames.resize(std::max<std::size_t>(frames.size(), highest + 1));
    for (const auto& [form, frame] : catalogue.remoteFrames_) frames[form] = frame;
    return frames;
}

// Negative forms are refused because ListFrame uses the form as an index. A second call for the
// same form replaces the first.
void ItemConfig::SetRemoteFrame(int form, std::string frameTemplate) {
    if (form >= 0 && !frameTemplate.empty()) remoteFrames_[form] = std::move(frameTemplate);
}

// Form 0 is listed even when the table has no skins; IsValidSkinForm is false for it then.
std::vector<int> ItemConfig::ListSkinForm() {
    std::vector<int> forms(std::max<std::size_t>(Looks().skins.size(), 1));
    std::iota(forms.begin(), forms.end(), 0);
    return forms;
}
bool ItemConfig::IsValidSkinForm(int form) { return form >= 0 && form < int(Looks().skins.size()); }

// With the sprite at hand the callback runs before this returns; otherwise it waits in line, and
// only the first request starts a download. A failure leaves the sprite empty, so a later request
// tries again.
void ItemConfig::GetIconSprite(RewardItemType type, std::function<void(const std::string&)> onComplete) {
    Icon& icon = icons_[type];
    if (!icon.sprite.empty()) return onComplete(icon.sprite);
    icon.waiting.push_back(std::move(onComplete));
    if (!icon.loading) StartTask(LoadIcon(type));
}

Task ItemConfig::LoadIcon(RewardItemType type) {
    // The reference is used again after the wait. That works because std::map keeps its elements
    // in place when others are added.
    Icon& icon = icons_[type];
    icon.loading = true;
    const std::string key(NameOf(type));
    const auto download = Assets::Download(key);
    auto isDone = [download] { return download->isDone; };
    co_await Until(isDone);
    icon.sprite = download->failed ? "" : Assets::LoadText(key).value_or("");
    if (icon.sprite.empty()) Log::Error("Cannot load asset " + key);
    // Cleared before the callbacks run, so that one asking again after a failure can start a new
    // download.
    icon.loading = false;
    // The list is taken out first: a callback that calls GetIconSprite may add to icon.waiting,
    // which must not change while it is walked through. After a failure they receive an empty
    // string.
    for (const auto& onComplete : std::exchange(icon.waiting, {})) onComplete(icon.sprite);
}

}  // namespace talmo
