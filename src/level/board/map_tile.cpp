/*
 * Puts a tile where its data says and, for tiles with a decor component, scatters random copies of
 * its templates as children of the tile.
 */
#include "level/board/map_tile.h"

#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"

namespace talmo {

DESCRIBE(MapTile)
DESCRIBE(TileDecor)

void MapTile::Init(const TileData& tileData) {
    Owner().SetPosition(tileData.posData.Vec3Pos());
    Owner().SetEuler(tileData.posData.Vec3EulerRotation());
}

void MapTile::TurnOffPhysics() {
    for (Collider* collider : Owner().GetComponentsInChildren<Collider>(true)) collider->SetEnabled(false);
}

void TileDecor::Init() {
    if (tileDecorList.empty() || initialized_) return;
    // Set before the draw, so a tile that loses it stays bare for good.
    initialized_ = true;
    // The draw gives 0 to 99, so 100 passes every time and 0 fails every time.
    if (Random::Range(0, 100) >= spawnPercent) return;
    // The upper end is excluded, hence the added 1: 0 and 3 give 0 to 3. An empty template slot
    // uses up one of the count.
    int count = Random::Range(minAmount, maxAmount + 1);
    for (int i = 0; i < count; ++i) {
        GameObject* original = tileDecorList[std::size_t(Random::Range(0, int(tileDecorList.size())))];
        if (!original) continue;
        GameObject* decoration = Instantiate(*original, &Owner());
        decoration->layer = Layers::Number("Normal");
        decoration->SetLocalPosition({Random::Range(-randomRange, randomRange), 0, Random::Range(-randomRange, randomRange)});
        decoration->SetLocalEuler({90, 0, 0});
        decoration->SetLocalScale(Random::Range(randomScaleMin, randomScaleMax));
    }
}

}  // namespace talmo
