#include "data/save/cosmetics.h"

#include "data/catalogue/item_config.h"
#include "engine/core/log.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

int FrameData::FindOwned(int form) const {
    for (int i = int(frameList.size()) - 1; i >= 1; --i)
        if (frameList[i] == form) return i;
    return -1;
}

bool FrameData::IsOwnedForever(int form) const {
    const int index = FindOwned(form);
    return index > 0 && index < int(listExpirationDate.size()) && listExpirationDate[index] <= 0;
}

NameStyleData* NameStyleOwned::Find(int form) {
    for (NameStyleData& style : ownedList)
        if (style.form == form) return &style;
    return nullptr;
}

bool NameStyleOwned::AddNameStyleByQuantity(int form, int minutes) {
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    return AddNameStyleByEpochTime({form, now + std::int64_t(minutes) * 60'000});
}

bool NameStyleOwned::AddNameStyleByEpochTime(const NameStyleData& grant) {
    NameStyleData* owned = Find(grant.form);
    if (!owned) {
        ownedList.push_back(grant);
        return false;
    }
    if (owned->IsInfinite()) return true;
    if (grant.IsInfinite()) {
        owned->expiration = -1;
        return false;
    }
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    if (grant.expiration <= now)
        Log::Warning("NameStyleData has lower expiration " + std::to_string(grant.expiration) + " < " +
                     std::to_string(owned->expiration));
    else
        owned->expiration += grant.expiration - now;  // durations add up
    return false;
}

const SkinData& SkinOwned::UsingSkin() {
    if (skins.empty()) *this = SkinOwned();
    usingIndex = std::clamp(usingIndex, 0, int(skins.size()) - 1);
    if (!ItemConfig::IsValidSkinForm(skins[std::size_t(usingIndex)].form)) usingIndex = 0;
    return skins[std::size_t(usingIndex)];
}

bool SkinOwned::UseSkin(int form) {
    if (IsSelecting(form)) return false;
    const auto skin = std::find_if(skins.begin(), skins.end(), [=](const SkinData& owned) { return owned.form == form; });
    if (skin == skins.end()) {
        Log::Error("Không thể dùng skinForm '" + std::to_string(form) + "' vì không sở hữu!");
        return false;
    }
    usingIndex = int(skin - skins.begin());
    return true;
}

bool SkinOwned::IsOwned(int form) const {
    return std::any_of(skins.begin(), skins.end(), [=](const SkinData& skin) { return skin.form == form; });
}

void SkinOwned::AddSkin(int form) {
    if (!IsOwned(form)) skins.emplace_back().form = form;
}

}  // namespace talmo
