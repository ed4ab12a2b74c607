/*
 * Keeps a window of pooled tower parts around the floor in view and moves their container so that
 * the wanted stair comes before the camera. InitTower stores the data and the shape first, since
 * spawning, angles and heights all read them. towerOriginPos_ is the container's resting place: a
 * climb ends by updating it, and scrolling is measured from it. While moveTowerSeq_ runs, it alone
 * moves the tower and scroll changes are ignored. KeepParts is the one place where parts come and
 * go, and it leaves the list sorted by index.
 */
#include "events/tower_climb/tower/tower_view.h"

#include "app/audio/sound_pool.h"
#include "engine/motion/animator.h"
#include "events/tower_climb/tower/background_slide.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(TowerClimbUIController)
DESCRIBE(BackgroundSlide)

namespace {
SpawnPool& Pool() { return PoolManager::Get("TowerClimb_TowerParts"); }
}  // namespace

void TowerClimbUIController::OnCreate() {
    // SetParentForMyUI needs this parent and position to bring the player home, so they are taken
    // before anything attaches him to the tower.
    myUIoriginParent_ = myUI->Owner().Parent();
    myUIoriginLocalPosition_ = myUI->Owner().LocalPosition();
}

// --- Where things are

Vec3 TowerClimbUIController::GetStairLocalPosition(int floor) const {
    // The position is read from the template, so the floor's own part need not exist. With a
    // checkpoint every 100 floors and 1000 in all, floor 30 is stair 19 of a base part, floor 105
    // is stair 14 of a checkpoint and floor 995 is stair 4 of the top.
    const auto [kind, index] = shape_.StairOf(floor);
    const TowerPart& part = kind == TowerPartKind::Top ? static_cast<TowerPart&>(*topPart)
                          : kind == TowerPartKind::CheckPoint ? static_cast<TowerPart&>(*checkPointPart) : *basePart;
    return part.Stair(index).LocalPosition();
}

float TowerClimbUIController::GetFloorAngle(int floor) const {
    const Vec3 at = GetStairLocalPosition(floor);
    // The angle is measured around the vertical axis from +z towards +x, so a stair at x = 1, z =
    // 0 lies at 90 degrees. Turning the container by the negative angle brings it to the front.
    return glm::degrees(std::atan2(at.x, at.z));
}

float TowerClimbUIController::NormalizeAngle(float degrees) {
    // fmod keeps the sign of its input, so -30 stays -30 and needs a full turn added to become
    // 330.
    const float rest = std::fmod(degrees, 360.f);
    return rest < 0 ? rest + 360 : rest;
}

// The lower limit comes first, because the tower sinks as the floor rises. Both ends leave 4 units
// to spare: with the default sizes and 1000 floors the range is -261.48 to -3.48.
Vec2 TowerClimbUIController::TowerContainerClampY() const { return {HeightAt(shape_.totalFloor) - 4, originTowerPositionY + 4}; }

// Gives null when the floor's part is not among those spawned at the moment, so callers have to
// check.
TowerPart* TowerClimbUIController::PartWith(int floor) const {
    for (const auto& part : towerPartList_)
        if (part->StartFloor <= floor && floor < part->StartFloor + part->GetTotalStair()) return part;
    return nullptr;
}

// --- Building

void TowerClimbUIController::InitTower(const TowerClimbData& data, int checkPointFloor, int totalFloor) {
    if (!data.IsWhole()) return;
    // A climb still under way would go on moving the container and recycling parts while the tower
    // is rebuilt.
    moveTowerSeq_.Kill();
    data_ = data;
    shape_ = {checkPointFloor, totalFloor};
    const int floor = data_.myData->floor;
    // The player is taken off the tower before it is turned and placed, and joins it again only
    // afterwards, so these moves do not carry him along.
    SetParentForMyUI(true);
    DespawnAllPartOfTower();
    RotateTowerImmediate(floor);
    SpawnInitialParts(floor);
    myUI->Init(*data_.myData, floor >= totalFloor, mapCamera);
    ShowMyFloor(floor);
    SetParentForMyUI(false);
    // This comes last because the scroll range is worked out from towerOriginPos_, which
    // SpawnInitialParts has just set.
    CenterScroll();
}

// The range from 1 to 0 is empty, so every part is given back and none is spawned.
void TowerClimbUIController::DespawnAllPartOfTower() { KeepParts(1, 0); }

void TowerClimbUIController::RotateTowerImmediate(int floor) { towerContainer->SetLocalEuler({0, -GetFloorAngle(floor), 0}); }

void TowerClimbUIController::SpawnInitialParts(int floor) {
    floor = std::clamp(floor, 0, shape_.totalFloor);
    const Vec3 at = towerContainer->LocalPosition();
    towerOriginPos_ = {at.x, HeightAt(floor), at.z};
    towerContainer->SetLocalPosition(towerOriginPos_);
    UpdateVisibleTowerParts(TowerShape::PartOf(floor));
}

// At home he stands still before the camera; otherwise he moves with the tower.
void TowerClimbUIController::SetParentForMyUI(bool home) {
    GameObject& me = myUI->Owner();
    if (!home) return me.SetParent(towerContainer);
    me.SetParent(myUIoriginParent_, false);
    me.SetLocalPosition(myUIoriginLocalPosition_);
}

RewardTowerType TowerClimbUIController::GetRewardTowerType(int floor) const {
    for (const TowerClimbRewardData& reward : data_.rewardData)
        if (reward.floor == floor) return reward.claim ? RewardTowerType::Received : RewardTowerType::HasntReceived;
    return RewardTowerType::None;
}

TowerPart* TowerClimbUIController::SpawnPartByIndex(int index) {
    const TowerPartKind kind = shape_.KindOf(index);
    const int start = TowerShape::StartFloor(index);
    // Each template has its own type, and the generic lambda returns a pointer of that type, which
    // the checkpoint branch needs.
    const auto spawn = [&]<class Part>(const Part& original) {
        Part* part = Pool().Spawn(original, towerContainer);
        part->Owner().SetActive(true);
        // With the default spacing part 5 hangs at a height of 25, which is a hundred stairs of
        // 0.25. The spacing has to equal twenty stair heights for the parts to join.
        part->Owner().SetLocalPosition({0, partSpacingY * float(index), 0});
        part->Owner().SetLocalRotation(Quat(1, 0, 0, 0));
        part->Index = index;
        // Init reads MyFloor when it places the figures, so it has to be known before the calls
        // below.
        part->MyFloor = data_.myData->floor;
        towerPartList_.push_back(part);
        return part;
    };
    if (kind == TowerPartKind::None) return nullptr;
    if (kind == TowerPartKind::CheckPoint) {
        // Init is not virtual. A checkpoint must be initialized through its own type, or its gate,
        // tray and label would be left out.
        TowerCheckPoint* part = spawn(*checkPointPart);
        const RewardTowerType reward = GetRewardTowerType(index * TowerShape::totalBaseStair);
        part->Init(data_.playerData, start, reward, mapCamera, shape_.checkPointFloor, shape_.totalFloor);
        return part;
    }
    TowerPart* part = kind == TowerPartKind::Top ? static_cast<TowerPart*>(spawn(*topPart)) : spawn(*basePart);
    part->Init(data_.playerData, start, mapCamera, shape_.checkPointFloor, shape_.totalFloor);
    return part;
}

// Those outside go, those that are missing come.
void TowerClimbUIController::KeepParts(int first, int last) {
    std::erase_if(towerPartList_, [&](const Ref<TowerPart>& part) {
        if (part->Index >= first && part->Index <= last) return false;
        // The figures are pooled separately from the part, so they go back first and the part does
        // not take them along.
        part->DespawnAll();
        Pool().Despawn(part);
        return true;
    });
    for (int index = first; index <= last; ++index) {
        const bool isThere = std::any_of(towerPartList_.begin(), towerPartList_.end(), [=](auto& part) { return part->Index == index; });
        if (!isThere) SpawnPartByIndex(index);
    }
    // New parts were appended at the end. RecycleTowerPartsIfNeeded takes the front as the lowest
    // and the back as the highest, so the order must be restored.
    std::sort(towerPartList_.begin(), towerPartList_.end(), [](auto& a, auto& b) { return a->Index < b->Index; });
}

void TowerClimbUIController::UpdateVisibleTowerParts(int index) { KeepParts(index - towerPartCacheNum, index + towerPartCacheNum); }

void TowerClimbUIController::RecycleTowerPartsIfNeeded(int floor, int direction) {
    if (direction == 0 || towerPartList_.empty()) return;
    const int present = floor / TowerShape::totalBaseStair, n = towerPartCacheNum;
    const int lowest = towerPartList_.front()->Index, highest = towerPartList_.back()->Index;
    // Only the parts left behind are dropped. On the way up to floor 100 with two parts on each
    // side, those below 3 go, while everything from there up to 7, or to a higher one already
    // present, stays.
    if (direction > 0) KeepParts(present - n, std::max(highest, present + n));
    else KeepParts(std::min(lowest, present - n), present + n);
}

std::vector<Ref<TowerClimbPlayerUI>> TowerClimbUIController::Confront(const std::vector<int>& pushed, float duration) {
    const int floor = data_.myData->floor;
    std::vector<Ref<TowerClimbPlayerUI>> rivals;
    // The list is copied, so the filter below does not touch the part's own record. Asking
    // contains first keeps the lookup from adding an empty entry.
    if (TowerPart* part = PartWith(floor); part && part->PlayerUIOnStairDic.contains(floor)) rivals = part->PlayerUIOnStairDic[floor];
    std::erase_if(rivals, [&](const auto& one) { return std::ranges::find(pushed, one->PlayerData.data.code) == pushed.end(); });
    for (std::size_t i = 0; i < rivals.size(); ++i) {
        // With the default offsets the first rival goes to (0.62, 0.06) and the second to (0.92,
        // 0.16). The camera's rotation then turns this from screen directions into world
        // directions.
        const Vec2 aside = nextToMe + nextToThem * float(i);
        rivals[i]->StepAside(myUI->Owner().Position() + mapCamera->Owner().Rotation() * Vec3(aside, 0), duration);
    }
    return rivals;
}

void TowerClimbUIController::Hide(int code) {
    // This changes only the stored data, so parts spawned later leave him out. A figure that
    // already stands on a stair is not removed here.
    std::erase_if(data_.playerData, [=](const TowerClimbPlayerData& one) { return one.data.code == code; });
}

void TowerClimbUIController::ShowClaimed(int reward) {
    if (reward >= std::ssize(data_.rewardData)) return;
    // These names refer to the stored entry itself, so a checkpoint spawned again later also shows
    // its reward as received. The animation is played only if that checkpoint is present now.
    auto& [floor, claim] = data_.rewardData[std::size_t(reward)];
    claim = 1;
    if (auto* part = dynamic_cast<TowerCheckPoint*>(PartWith(floor))) part->towerReward->trayAnimator->Play("TowerClimb_Rw_Open_Idle");
}

void TowerClimbUIController::ShowMyFloor(int floor) {
    myStair->SetActive(true);
    myFloorTmp->text = std::to_string(floor);
}

// --- Climbing

void TowerClimbUIController::AnimateTowerForNewFloor(int oldFloor, int newFloor, std::function<void()> onComplete, float timeScale) {
    moveTowerSeq_.Kill();
    if (towerPartList_.empty()) InitTower(data_, shape_.checkPointFloor, shape_.totalFloor);
    if (oldFloor == newFloor) return onComplete ? onComplete() : void();
    // The view returns to the player before the new sequence exists, because OnScrollValueChanged
    // does nothing while one is active.
    CenterScroll();
    SetParentForMyUI(true);
    if (scrollView) scrollView->SetEnabled(false);
    myStair->SetActive(false);
    myUI->SetAnimationState(PlayerTowerState::Move, true, timeScale);

    moveTowerSeq_ = Tween::Sequence(this);
    const int direction = newFloor > oldFloor ? 1 : -1;
    float at = 0, nextFootstep = 0;
    for (int from = oldFloor; from != newFloor; from += direction) {
        const int to = from + direction;
        float turn = NormalizeAngle(GetFloorAngle(from) - GetFloorAngle(to));
        // Takes the shorter way round: 350 degrees becomes -10, which lasts 0.1 seconds at the
        // default ratio and a time scale of 1.
        if (turn > 180) turn -= 360;
        const float duration = moveStepPerAngleRatio * std::abs(turn) / timeScale;
        // Arriving is tested before leaving, so a step between two checkpoints would use the
        // arrival curve.
        const Curve& curve = to % shape_.checkPointFloor == 0     ? moveBeforeCheckPointCurve
                             : from % shape_.checkPointFloor == 0 ? moveAfterCheckPointCurve
                                                                  : moveDefaultCurve;
        // The bounce, the sinking and the turning start at the same moment and last equally long,
        // so they look like one step.
        moveTowerSeq_.Insert(at, myUI->PlayBounceAnimation(duration));
        moveTowerSeq_.Insert(at, Tween::MoveLocal(towerContainer, Axis::Y, HeightAt(to), duration).SetEase(curve));
        moveTowerSeq_.Insert(at, Tween::Rotate(towerContainer, {0, -GetFloorAngle(to), 0}, duration).SetEase(moveDefaultCurve));
        // Runs as the step begins, so the parts around the next floor are there before the tower
        // reaches it.
        moveTowerSeq_.InsertCall(at, [=, this] { RecycleTowerPartsIfNeeded(to, direction); });
        // Keeps footsteps from overlapping. If the sound lasts 0.3 seconds and steps start every
        // 0.2, it is played at 0 and 0.4.
        if (at >= nextFootstep) {
            moveTowerSeq_.InsertCall(at, [this] { soundPool->PlaySound(runSound, 0.1f, 1); });
            nextFootstep = at + Sounds::Length(runSound);
        }
        at += duration + intervalFloorPerStepDuration;
    }
    moveTowerSeq_.OnComplete([=, this] {
        myUI->SetAnimationState(newFloor == shape_.totalFloor ? PlayerTowerState::Victory : PlayerTowerState::Idle, true, 1);
        // The new resting place must be stored before scrolling is allowed again, since scroll
        // offsets are added to it.
        towerOriginPos_ = towerContainer->LocalPosition();
        ShowMyFloor(newFloor);
        SetParentForMyUI(false);
        if (onComplete) onComplete();
        if (scrollView) scrollView->SetEnabled(true);
    });
}

// --- Looking up and down

// The tower stands where the player is, and from there the list goes as far as it does.
void TowerClimbUIController::CenterScroll() {
    if (!scrollView) return;
    looking_.Kill();
    scrollView->Stop();
    // How far the tower may still move down (x, negative) and up (y) from where it rests, in units
    // of the scroll content.
    const Vec2 seen = scrollView->Viewport().Size(), room = (TowerContainerClampY() - towerOriginPos_.y) / scrollToTowerRatio;
    Rect& content = *scrollView->content;
    const float height = seen.y + room.y - room.x;
    // The pivot is put where the player is, so content position zero means his stair. For a view
    // 1000 high and room from -3000 to 1000, the content is 5000 high and the pivot lies at 0.3.
    content.SetPivot({0.5f, (seen.y / 2 + room.y) / height});
    content.SetSize({seen.x, height});
    content.SetPosition(Vec2(0));
    OnScrollValueChanged();
}

void TowerClimbUIController::LookAtMe() {
    if (!scrollView) return;
    scrollView->Stop();
    // Zero is the player's stair, as CenterScroll has laid out the content. The tween is kept so
    // that CenterScroll can stop it.
    looking_ = Tween::MoveRect(scrollView->content, Vec2(0), 0.4f);
}

void TowerClimbUIController::OnScrollValueChanged() {
    if (towerPartList_.empty() || !scrollView || moveTowerSeq_.IsActive()) return;
    const float y = towerOriginPos_.y + scrollView->content->position.y * scrollToTowerRatio;
    const Vec2 room = TowerContainerClampY();
    towerContainer->SetLocalPosition({towerOriginPos_.x, std::clamp(y, room.x, room.y), towerOriginPos_.z});
    // The reverse of HeightAt: with the default sizes a height of -32.48 gives floor 100.
    const float floor = (originTowerPositionY - y) / stairHeight;
    // The last floor is stored only after an update, so slow scrolling adds up until it reaches
    // the threshold.
    if (std::abs(floor - lastRecycleFloor_) < scrollRecycleThreshold) return;
    // Rounds down rather than towards zero, so -0.5 counts as floor -1 below the start.
    UpdateVisibleTowerParts(TowerShape::PartOf(int(std::floor(floor))));
    lastRecycleFloor_ = floor;
}

}  // namespace talmo
