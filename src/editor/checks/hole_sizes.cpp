/*
 * Lays out one hole per level in a row, centred on x = 0 and in front of the board. Missing
 * children are made from the marker first, then the row is measured, then each child is placed and
 * labelled.
 */
#include "editor/checks/hole_sizes.h"

#include "editor/document/create_map_data.h"
#include "engine/ui/text.h"
#include "gameplay/hole/growth.h"

namespace talmo {

DESCRIBE(CreateMap_ZaduConfig)

void CreateMap_ZaduConfig::RefreshHoles() {
    constexpr float kRoom = 0.35f;
    while (Owner().ChildCount() < levels) Instantiate(*marker, &Owner());
    // One gap fewer than there are holes: 8 holes have 7 gaps, so the sum starts a gap short.
    float width = -kRoom, board = 0;
    for (int level = 1; level <= levels; ++level) width += ZaduConfig::GetScaleByLevel(level) + kRoom;
    // The lowest z among the tiles, or 0 if none lies below it.
    for (const auto& [cell, tile] : CreateMapData::Instance().MapTiles()) board = std::min(board, tile.GetPos(0).z);
    const float z = board - 1.2f - ZaduConfig::GetScaleByLevel(levels) / 2;
    float x = -width / 2;
    for (int level = 1; level <= levels; ++level) {
        const float scale = ZaduConfig::GetScaleByLevel(level);
        GameObject& shown = *Owner().Child(level - 1);
        shown.SetPosition({x + scale / 2, 0, z});
        shown.Find("Hole")->SetLocalScale(scale);
        shown.GetComponentInChildren<Text>()->text = "Size " + std::to_string(level);
        x += scale + kRoom;
    }
    farCorner_ = {x, 0, z - 2};
}

}  // namespace talmo
