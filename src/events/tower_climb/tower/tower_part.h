#pragma once
// The parts of which the tower is stacked, with those who stand on their stairs.
#include <map>

#include "events/tower_climb/tower/climber.h"

namespace talmo {

class Animator;

class TowerPart : public Component {
    COMPONENT(TowerPart, Component);
    FIELD(Ref<GameObject>, stairs);           // holds them, the lowest first
    FIELD(Ref<GameObject>, playerContainer);
    FIELD(Ref<TowerClimbPlayerUI>, playerTemplate);
    FIELD(Vec3, playerPositionOffset){0};
    FIELD(float, playerForward) = 0;          // from a stair's middle to where one stands
    FIELD(int, maxPlayerShowInStair) = 3;
    FIELD(float, playerSpaceX) = 0.5f;
    FIELD(float, playerSpaceSpecialX) = 1;    // on a checkpoint
    FIELD(float, besideMe) = 0;               // how much farther to the side where the player himself stands

    int StartFloor = 0, Index = 0;
    int MyFloor = -1;  // where the player himself stands
    std::map<int, std::vector<Ref<TowerClimbPlayerUI>>> PlayerUIOnStairDic;  // by floor

    virtual int GetTotalStair() const { return 20; }
    GameObject& Stair(int index) const { return *stairs->Child(index); }

    void Init(const std::vector<TowerClimbPlayerData>& climbers, int startFloor, Camera* camera, int checkPointFloor, int totalFloor);
    void Despawn(int floor, TowerClimbPlayerUI* climber);
    void DespawnAll();

    float GetOffsetX(int index, bool special) const { return float(Side(index)) * (special ? playerSpaceSpecialX : playerSpaceX); }
    float GetOffsetZ(int index) const { return float(Side(index)) * 0.05f; }

private:
    static int Side(int index) { return index % 2 == 0 ? -((index + 1) / 2) : (index + 1) / 2; }  // 1, -1, 2 ..
};

class TowerBase : public TowerPart {
    COMPONENT(TowerBase, TowerPart);
};

class TowerTop : public TowerPart {
    COMPONENT(TowerTop, TowerPart);
    int GetTotalStair() const override { return 10; }
};

ENUM(RewardTowerType, None, Received, HasntReceived)

class TowerGate : public Component {
    COMPONENT(TowerGate, Component);
};

class TowerReward : public Component {
    COMPONENT(TowerReward, Component);
    FIELD(Ref<Animator>, trayAnimator);
    FIELD(Ref<GameObject>, gateContainer);

    void Init(RewardTowerType type, const TowerGate* gate);
    void SpawnGate(const TowerGate* gate);

private:
    Ref<TowerGate> gate_;
};

class TowerCheckPoint : public TowerPart {
    COMPONENT(TowerCheckPoint, TowerPart);
    FIELD(Ref<TowerReward>, towerReward);
    FIELD(std::vector<Ref<TowerGate>>, towerGates);  // by checkpoint; the first stands at the start
    FIELD(Ref<Text>, floorTmp);

    void Init(const std::vector<TowerClimbPlayerData>& climbers, int startFloor, RewardTowerType reward, Camera* camera,
              int checkPointFloor, int totalFloor);
};

}  // namespace talmo
