#pragma once
// Avatar frames, name styles and hole skins that the player owns.
#include "engine/core/type.h"

namespace talmo {

// Two parallel lists. Position 0 of both mirrors the frame in use; owned frames follow.
struct FrameData {
    RECORD(FrameData)
    FIELD(std::vector<int>, frameList) = {0, 0, 1, 2, 3, 4};
    // Epoch ms; 0 or less: for ever.
    FIELD(std::vector<std::int64_t>, listExpirationDate) = {-1, -1, -1, -1, -1, -1};

    int FindIndexOfFrame(int form) const;       // its last position from 1 on; -1 when there is none
    bool HasForeverFrame(int form) const;
    std::int64_t ExpirationOf(int form) const;  // 0 for one that isn't owned
    void Use(int form);
    void Add(int form, std::int64_t expiration);  // an owned one lasts until the later end
    std::vector<int> RemoveExpired(std::int64_t now);  // frame 0 takes the place of one in use
};

struct NameStyleData {
    RECORD(NameStyleData)
    FIELD(int, form) = 0;
    FIELD(std::int64_t, expiration) = -1;      // epoch ms; 0 or less: for ever

    NameStyleData() = default;
    NameStyleData(int form, std::int64_t expiration) : form(form), expiration(expiration) {}
    bool IsInfinite() const { return expiration <= 0; }
    bool IsExpired() const;
    bool operator==(const NameStyleData&) const = default;
};

struct NameStyleOwned {
    RECORD(NameStyleOwned)
    FIELD(int, usingIndex) = 0;
    FIELD(std::vector<NameStyleData>, ownedList) = {NameStyleData()};

    NameStyleData* Find(int form);
    const NameStyleData& UsingNameStyle();
    bool UseNameStyle(int form);  // false when it is in use already, or not owned
    // Once the server's time is known. The default style takes its place.
    bool CheckAndRemoveExpiredNameStyle(int form);
    // Both return true when the style was owned for ever already: then nothing changes.
    bool AddNameStyleByQuantity(int form, int minutes);
    bool AddNameStyleByEpochTime(const NameStyleData& grant);
};

struct SkinData {
    RECORD(SkinData)
    FIELD(int, form) = 0;
};

struct SkinOwned {
    RECORD(SkinOwned)
    FIELD(std::vector<SkinData>, skins) = {SkinData()};
    FIELD(int, usingIndex) = 0;

    const SkinData& UsingSkin();  // mends a record that names no skin of the game
    bool IsOwned(int form) const;
    bool IsSelecting(int form) { return UsingSkin().form == form; }
    bool UseSkin(int form);       // false when it is worn already or not owned
    void AddSkin(int form);
};

}  // namespace talmo
