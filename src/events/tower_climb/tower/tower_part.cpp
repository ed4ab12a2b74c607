/*
 * Fills a tower part with the figures of the climbers on its floors, and dresses checkpoints with
 * a gate, a reward tray and a floor label. TowerPart::Init turns each climber's floor into a stair
 * index and takes a figure from the pool that the tower's parts share. PlayerUIOnStairDic records
 * who stands where, and both Despawn methods use it to give figures back. TowerCheckPoint::Init
 * does the same first, then passes the gate and the reward's state to TowerReward.
 */
#include "events/tower_climb/tower/tower_part.h"

#include "data/save/data_manager.h"
#include "engine/motion/animator.h"
#include "events/tower_climb/tower/tower_shape.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(TowerPart)
DESCRIBE(TowerBase)
DESCRIBE(TowerTop)
DESCRIBE(TowerGate)
DESCRIBE(TowerReward)
DESCRIBE(TowerCheckPoint)

namespace {
SpawnPool& Pool() { return PoolManager::Get("TowerClimb_TowerParts"); }
}  // namespace

// MyFloor must be set before this call, because it decides who is moved farther aside.
// checkPointFloor is a divisor and must not be zero.
void TowerPart::Init(const std::vector<TowerClimbPlayerData>& climbers, int startFloor, Camera* camera, int checkPointFloor,
                     int totalFloor) {
    StartFloor = startFloor;
    DespawnAll();
    for (const TowerClimbPlayerData& climber : climbers) {
        const int stair = climber.floor - StartFloor;
        // The player himself has his own figure, so he is left out here, as are those whose floor
        // lies outside this part.
        if (climber.data.code == DataManager::Instance().User().code || stair < 0 || stair >= GetTotalStair()) continue;
        auto& here = PlayerUIOnStairDic[climber.floor];
        if (std::ssize(here) >= maxPlayerShowInStair) continue;
        TowerClimbPlayerUI& figure = *Pool().Spawn(*playerTemplate, playerContainer);
        figure.Owner().SetActive(true);
        figure.Init(climber, climber.floor == totalFloor, camera);
        here.push_back(&figure);

        // Places count from 1, so with the default spacing the first three stand at 0.5, -0.5 and
        // 1 to the side, or at 1, -1 and 2 on a checkpoint.
        const int place = int(here.size());
        figure.ShowNameAbove(place - 1);
        const GameObject& on = Stair(stair);
        const Vec3 right = on.Rotation() * Vec3(1, 0, 0), forward = on.Rotation() * Vec3(0, 0, 1);
        float sideways = GetOffsetX(place, climber.floor % checkPointFloor == 0);
        // The extra distance takes the sign of the offset, so figures on both sides move outwards
        // and leave the middle to the player.
        if (climber.floor == MyFloor) sideways += std::copysign(besideMe, sideways);
        figure.Owner().SetPosition(on.Position() + playerPositionOffset + right * sideways +
                                   forward * (playerForward + GetOffsetZ(place)));
    }
}

void TowerPart::Despawn(int floor, TowerClimbPlayerUI* climber) {
    const auto here = PlayerUIOnStairDic.find(floor);
    // Only a figure that was really listed here goes back to the pool, so a second call for the
    // same one does nothing.
    if (here == PlayerUIOnStairDic.end() || std::erase(here->second, climber) == 0) return;
    Pool().Despawn(climber);
    if (here->second.empty()) PlayerUIOnStairDic.erase(here);
}

void TowerPart::DespawnAll() {
    for (const auto& [floor, climbers] : PlayerUIOnStairDic)
        for (const auto& climber : climbers)
            if (climber) Pool().Despawn(climber);
    PlayerUIOnStairDic.clear();
}

void TowerReward::Init(RewardTowerType type, const TowerGate* gate) {
    if (trayAnimator) {
        trayAnimator->Owner().SetActive(type != RewardTowerType::None);
        if (type != RewardTowerType::None)
            trayAnimator->Play(type == RewardTowerType::Received ? "TowerClimb_Rw_Open_Idle" : "TowerClimb_Rw_Idle");
    }
    SpawnGate(gate);
}

void TowerReward::SpawnGate(const TowerGate* gate) {
    // The reference is emptied as the old gate is handed back, so it is not returned twice when no
    // new gate follows.
    if (gate_) Pool().Despawn(std::exchange(gate_, {}));
    if (!gate) return;
    gate_ = Pool().Spawn(*gate, gateContainer);
    gate_->Owner().SetActive(true);
}

void TowerCheckPoint::Init(const std::vector<TowerClimbPlayerData>& climbers, int startFloor, RewardTowerType reward, Camera* camera,
                           int checkPointFloor, int totalFloor) {
    TowerPart::Init(climbers, startFloor, camera, checkPointFloor, totalFloor);
    const int floor = startFloor + TowerShape::firstCheckpointOffset;
    // Part 5 starts at floor 91, so its floor is 100 and, with a checkpoint every 100 floors, its
    // gate is 1. Checkpoints beyond the end of the list share the last gate.
    const int gate = std::clamp(floor / checkPointFloor, 0, std::max(0, int(towerGates.size()) - 1));
    floorTmp->text = floor < checkPointFloor ? Words::Of("0_Shared/START", "Start") : Words(std::to_string(floor));
    towerReward->Init(reward, towerGates.empty() ? nullptr : towerGates[std::size_t(gate)].Get());
}

}  // namespace talmo
