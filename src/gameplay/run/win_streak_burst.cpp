/*
 * Throws bonus items up and outward in a ring around one point. IESpawnWinStreakItems waits a
 * moment, has Spawn take the items from the board with the two kinds mixed, and hands each to
 * Throw with its share of a full circle. It then waits a second more before it returns; when the
 * counts add up to zero it returns at once.
 */
#include "gameplay/run/win_streak_burst.h"

#include <numbers>

#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "level/board/map_controller.h"

namespace talmo {
namespace {

constexpr const char *kLightning = "p.2.0", *kChrono = "p.1.0";
constexpr Vec3 kSpawnOffset{0, 0.8f, 0}, kForceMin{1, 5, 1}, kForceMax{1.7f, 6, 1.7f};
constexpr float kSpawnRadius = 0.1f, kStartSize = 0.3f, kGrowing = 0.5f;

std::vector<ItemInGame*> Spawn(MapController& board, int lightnings, int chronos) {
    std::vector<ItemInGame*> items;
    for (int i = 0; i < lightnings; ++i)
        if (ItemInGame* item = board.SpawnItemInContainer(kLightning)) items.push_back(item);
    // Chronos go to places 1, 3, 5 and so on, or to the end of a shorter list: three lightnings
    // and two chronos alternate throughout.
    for (int i = 0; i < chronos; ++i)
        if (ItemInGame* item = board.SpawnItemInContainer(kChrono))
            items.insert(items.begin() + std::min(2 * i + 1, int(items.size())), item);
    return items;
}

void Throw(ItemInGame& item, float angle) {
    const Vec3 way{std::cos(angle), 0, std::sin(angle)};
    const auto turn = [] { return Random::Range(-360.0f, 360.0f); };
    // Physics is held off while the item is placed and shrunk, and let in again before the
    // velocity is given.
    item.SetRigidbodyKinematic(true);
    item.Init(std::make_shared<ItemTransformData>(item.Data()->id, kSpawnOffset + way * kSpawnRadius,
                                                  Vec3(turn(), turn(), turn()), Vec3(1)));
    item.Owner().SetLocalScale(kStartSize);
    Tween::Scale(&item, 1, kGrowing);
    item.SetRigidbodyKinematic(false);
    const auto force = [](int axis) { return Random::Range(kForceMin[axis], kForceMax[axis]); };
    item.SetVelocity({way.x * force(0), force(1), way.z * force(2)});
}

}  // namespace

Task WinStreakBurst::IESpawnWinStreakItems(MapController& board, int lightnings, int chronos) {
    if (lightnings + chronos == 0) co_return;
    co_await Seconds(0.1);  // the cover already lets the board through
    const std::vector<ItemInGame*> items = Spawn(board, lightnings, chronos);
    for (std::size_t i = 0; i < items.size(); ++i)
        Throw(*items[i], float(i) * 2 * std::numbers::pi_v<float> / float(items.size()));
    co_await Seconds(1);
}

}  // namespace talmo
