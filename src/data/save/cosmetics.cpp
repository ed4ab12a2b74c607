/*
 * Keeps what the player owns of frames, name styles and skins, and which of each is in use. Frames
 * repeat the one in use at position 0 of their lists, while styles and skins point to it by index,
 * so a change to a list must also bring the mirror or the index up to date. Frames get the time
 * from the caller; name styles read the clock themselves. Nothing here saves: that is left to the
 * caller.
 */
#include "data/save/cosmetics.h"

#include "data/catalogue/item_config.h"
#include "engine/core/log.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

// Position 0 is skipped because it only mirrors the frame in use. With the default {0, 0, 1, 2, 3,
// 4}, form 0 is found at 1, so a result above 0 means owned.
int FrameData::FindIndexOfFrame(int form) const {
    for (int i = int(frameList.size()) - 1; i >= 1; --i)
        if (frameList[i] == form) return i;
    return -1;
}

std::int64_t FrameData::ExpirationOf(int form) const {
    const int index = FindIndexOfFrame(form);
    return index > 0 && index < int(listExpirationDate.size()) ? listExpirationDate[index] : 0;
}

// The search is needed too: ExpirationOf also gives 0 for a frame that isn't owned.
bool FrameData::HasForeverFrame(int form) const { return FindIndexOfFrame(form) > 0 && ExpirationOf(form) <= 0; }

void FrameData::Use(int form) {
    const bool isOwned = FindIndexOfFrame(form) > 0;
    if (!isOwned) Log::Error("Frame with index " + std::to_string(form) + " has no expiration! Set as -1");
    listExpirationDate[0] = isOwned ? ExpirationOf(form) : -1;
    frameList[0] = form;
}

void FrameData::Add(int form, std::int64_t expiration) {
    expiration = std::max<std::int64_t>(expiration, -1);
    // Both lists must be equally long before the push_back calls, or the new date would land at
    // another position than its frame.
    listExpirationDate.resize(frameList.size(), -1);
    const int owned = FindIndexOfFrame(form);
    if (owned < 0) {
        frameList.push_back(form);
        listExpirationDate.push_back(expiration);
    } else if (std::int64_t& end = listExpirationDate[owned]; end > 0 && (expiration <= 0 || expiration > end)) {
        // A frame owned for ever never gets an end. With an end of 5000, a grant until 3000
        // changes nothing, one until 8000 moves the end to 8000, and -1 makes it last for ever.
        end = expiration;
    }
    // Position 0 holds its own copy of the date, which would otherwise stay at the old end.
    if (frameList[0] == form) Use(form);
}

std::vector<int> FrameData::RemoveExpired(std::int64_t now) {
    std::vector<int> removed;
    // Runs backwards so that an erase doesn't shift entries still to be checked; inserting at the
    // front keeps the result in list order.
    for (std::size_t i = std::min(frameList.size(), listExpirationDate.size()); --i >= 1;) {
        if (listExpirationDate[i] <= 0 || listExpirationDate[i] > now) continue;
        removed.insert(removed.begin(), frameList[i]);
        frameList.erase(frameList.begin() + i);
        listExpirationDate.erase(listExpirationDate.begin() + i);
    }
    // This comes after the erasing, because Use looks up the date of frame 0 in the lists.
    if (std::ranges::find(removed, frameList[0]) != removed.end()) Use(0);
    return removed;
}

bool NameStyleData::IsExpired() const { return !IsInfinite() && expiration < SystemRealTime::EpochMilliseconds(); }

// The pointer leads into ownedList and is void once a style is added or erased.
NameStyleData* NameStyleOwned::Find(int form) {
    for (NameStyleData& style : ownedList)
        if (style.form == form) return &style;
    return nullptr;
}

const NameStyleData& NameStyleOwned::UsingNameStyle() {
    if (ownedList.empty()) ownedList.emplace_back();
    if (usingIndex < 0 || usingIndex >= int(ownedList.size())) usingIndex = 0;
    return ownedList[usingIndex];
}

bool NameStyleOwned::UseNameStyle(int form) {
    // UsingNameStyle runs first and mends a bad index, so the comparison is with a style that
    // exists.
    const NameStyleData* style = UsingNameStyle().form == form ? nullptr : Find(form);
    if (style) usingIndex = int(style - ownedList.data());
    return style != nullptr;
}

bool NameStyleOwned::CheckAndRemoveExpiredNameStyle(int form) {
    if (!SystemRealTime::GetServerTimeSuccess()) return false;
    const auto isOver = [=](const NameStyleData& style) { return style.form == form && style.IsExpired(); };
    const auto expired = std::ranges::find_if(ownedList, isOver);
    if (expired == ownedList.end()) return false;
    // Erasing shifts the later positions, so the index is found anew. Style 0 is added when
    // missing, which keeps Find(0) from being null.
    ownedList.erase(expired);
    if (!Find(0)) ownedList.emplace_back();
    usingIndex = int(Find(0) - ownedList.data());
    return true;
}

bool NameStyleOwned::AddNameStyleByQuantity(int form, int minutes) {
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    // The cast comes before the multiplication: as an int, the product would overflow from 35,792
    // minutes on.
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
    // Example with now at 100,000 and a grant until 130,000, so 30,000 are left: an end of 160,000
    // becomes 190,000, but an end of 50,000 would only reach 80,000 and is set to 130,000. A grant
    // that is over already changes nothing.
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    if (grant.expiration <= now)
        Log::Warning("NameStyleData has lower expiration " + std::to_string(grant.expiration) + " < " +
                     std::to_string(owned->expiration));
    else if (const std::int64_t left = grant.expiration - now; owned->expiration + left > now)
        owned->expiration += left;  // durations add up
    else
        owned->expiration = grant.expiration;  // the old one is over for longer than this one lasts
    return false;
}

const SkinData& SkinOwned::UsingSkin() {
    if (skins.empty()) *this = SkinOwned();
    usingIndex = std::clamp(usingIndex, 0, int(skins.size()) - 1);
    if (!ItemConfig::IsValidSkinForm(skins[std::size_t(usingIndex)].form)) usingIndex = 0;
    return skins[std::size_t(usingIndex)];
}

bool SkinOwned::UseSkin(int form) {
    // IsSelecting goes through UsingSkin, so even a failed call may have mended the index.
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
