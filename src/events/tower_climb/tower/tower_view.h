#pragma once
// The tower. The player stands still before the camera while it turns and sinks under him, so that his stair always faces
// the viewer. Only the parts around what is seen exist.
#include <set>

#include "engine/ui/scroll_view.h"
#include "events/tower_climb/tower/tower_part.h"
#include "events/tower_climb/tower/tower_shape.h"

namespace talmo {

class SoundPool;

class TowerClimbUIController : public Component {
    COMPONENT(TowerClimbUIController, Component);
    FIELD(Ref<Camera>, mapCamera);
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(std::string, runSound);
    FIELD(Ref<GameObject>, towerContainer);
    FIELD(Ref<TowerBase>, basePart);        // templates
    FIELD(Ref<TowerCheckPoint>, checkPointPart);
    FIELD(Ref<TowerTop>, topPart);
    FIELD(float, stairHeight) = 0.25f;
    FIELD(float, partSpacingY) = 5;
    FIELD(float, originTowerPositionY) = -7.48f;
    FIELD(float, moveStepPerAngleRatio) = 0.01f;        // seconds a degree
    FIELD(float, intervalFloorPerStepDuration) = 0.02f;
    FIELD(Curve, moveDefaultCurve) = Ease::InOutSine;
    FIELD(Curve, moveAfterCheckPointCurve) = Ease::OutSine;
    FIELD(Curve, moveBeforeCheckPointCurve) = Ease::InSine;
    FIELD(int, towerPartCacheNum) = 2;      // parts on each side of the present one
    FIELD(Ref<TowerClimbPlayerUI>, myUI);
    FIELD(Ref<GameObject>, myStair);        // under the player while he rests
    FIELD(Ref<Text>, myFloorTmp);
    FIELD(Vec2, nextToMe){0.62f, 0.06f};    // as it is seen, where the first of those stands whom he pushes
    FIELD(Vec2, nextToThem){0.3f, 0.1f};
    FIELD(float, scrollToTowerRatio) = 0.0035f;
    FIELD(float, scrollRecycleThreshold) = 1;

    Ref<ScrollView> scrollView;  // lets the player look up and down

    void InitTower(const TowerClimbData& data, int checkPointFloor, int totalFloor);
    void AnimateTowerForNewFloor(int oldFloor, int newFloor, std::function<void()> onComplete, float timeScale);
    void OnScrollValueChanged();
    void LookAtMe();  // back from wherever the player has scrolled to
    // Those on the player's stair who are pushed step up before him, where his fist reaches them and his face is free.
    std::vector<Ref<TowerClimbPlayerUI>> Confront(const std::vector<int>& pushed, float duration);
    // Who was pushed down is gone until newer data tells where he is.
    void Hide(int code);
    void ShowClaimed(int reward);

    const std::vector<Ref<TowerPart>>& TowerPartList() const { return towerPartList_; }
    TowerPart* PartWith(int floor) const;
    TowerClimbPlayerUI& MyUI() const { return *myUI; }

    Vec3 GetStairLocalPosition(int floor) const;
    float GetFloorAngle(int floor) const;  // degrees
    static float NormalizeAngle(float degrees);
    Vec2 TowerContainerClampY() const;
    float HeightAt(int floor) const { return originTowerPositionY - stairHeight * float(floor); }

protected:
    void OnCreate() override;

private:
    void DespawnAllPartOfTower();
    void RotateTowerImmediate(int floor);
    void SpawnInitialParts(int floor);
    void SetParentForMyUI(bool home);
    TowerPart* SpawnPartByIndex(int index);
    RewardTowerType GetRewardTowerType(int floor) const;
    void RecycleTowerPartsIfNeeded(int floor, int direction);
    void UpdateVisibleTowerParts(int index);
    void KeepParts(int first, int last);
    void ShowMyFloor(int floor);
    void CenterScroll();

    TowerClimbData data_;
    TowerShape shape_;
    std::vector<Ref<TowerPart>> towerPartList_;  // by index
    Ref<GameObject> myUIoriginParent_;
    Vec3 myUIoriginLocalPosition_{0}, towerOriginPos_{0};
    float lastRecycleFloor_ = -1;
    Tween moveTowerSeq_, looking_;
};

}  // namespace talmo
