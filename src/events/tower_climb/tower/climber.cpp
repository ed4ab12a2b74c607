/*
 * Dresses one climber, plays his animations and keeps him turned to the camera. Init has to come
 * first, as it stores the data and the camera that other methods use, and it clears what an
 * earlier use left, such as a fall half played. Hops and falls move the character against this
 * object, so the object itself keeps its place on the stair. The name's canvas follows the
 * character late in each frame.
 */
#include "events/tower_climb/tower/climber.h"

#include <array>

#include "data/save/data_manager.h"
#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(TowerClimbPlayerUI)

std::string_view TowerClimbPlayerUI::AnimationOf(PlayerTowerState state) {
    // Stands in the order of PlayerTowerState, which indexes it: Stuned is 3 and gives "dmg2". A
    // new state needs its name at the same place. The empty one belongs to None, which
    // SetAnimationState turns away.
    static constexpr std::array<std::string_view, 8> names{"", "attack", "dmg", "dmg2", "idle", "run", "sleep2", "victory"};
    return names[std::size_t(state)];
}

void TowerClimbPlayerUI::Init(const TowerClimbPlayerData& data, bool victory, Camera* camera) {
    PlayerData = data;
    towerCamera_ = camera;
    canvas->camera = camera;
    const bool isMe = data.data.code == DataManager::Instance().User().code;
    skeletonAnimation->SetSkin(isMe ? "green" : "blue");
    nameTmp->text = isMe ? Words::Of("0_Shared/YOU", "You") : Words(data.data.displayName);
    nameTmp->color = isMe ? myNameColor : Color();
    // The fall has to stop before the character is put back, or it would go on moving him.
    knockoutSeq_.Kill();
    character->SetLocalPosition(Vec3(0));
    skeletonAnimation->Owner().SetLocalEuler(Vec3(0));
    ShowNameAbove(0);
    canvas->order = isMe ? 2 : 0;  // his fist reaches over those whom he pushes
    skeletonAnimation->StopAll();
    const bool isAwake = isMe || data.data.online != 0;
    SetAnimationState(victory ? PlayerTowerState::Victory : isAwake ? PlayerTowerState::Idle : PlayerTowerState::Sleep, true, 1);
    skeletonAnimation->Advance(0);
}

void TowerClimbPlayerUI::SetAnimationState(PlayerTowerState state, bool loop, float timeScale) {
    if (state == PlayerTowerState::None) return;
    skeletonAnimation->speed = timeScale;
    skeletonAnimation->Play(AnimationOf(state), loop);
}

Tween TowerClimbPlayerUI::PlayBounceAnimation(float duration) {
    // The curve brings him back, not the target: at half the time it stands at 1, which is one
    // unit up, and at the end at 0.
    return Tween::MoveLocal(character, Axis::Y, 1, duration).SetEase(bounceCurve);
}

void TowerClimbPlayerUI::ShowNameAbove(int others) {
    constexpr float kLine = 1.1f;  // of the name's height
    // The pivot lies below the text, which lifts the text above its place. With two others on the
    // stair it is -2.2, so the name stands 2.2 of its heights higher.
    nameTmp->GetRect().SetPivot({0.5f, -kLine * float(others)});
}

void TowerClimbPlayerUI::StepAside(Vec3 to, float duration) {
    SetAnimationState(PlayerTowerState::Idle, true, 1);
    Tween::Move(this, to, duration).SetEase(Ease::OutQuad);
    PlayBounceAnimation(duration);
}

void TowerClimbPlayerUI::KnockOut() {
    SetAnimationState(PlayerTowerState::Attack, false, 1);
    skeletonAnimation->Queue(AnimationOf(PlayerTowerState::Idle), true);
}

float TowerClimbPlayerUI::BeingKnockOut(std::function<void()> onComplete) {
    // Measured on Stuned even where GotAttack plays, so that all fall equally long.
    const float duration = skeletonAnimation->Length(AnimationOf(PlayerTowerState::Stuned));
    // Above the others, who have 0, but below the 2 that Init gives the player.
    canvas->order = 1;
    SetAnimationState(PlayerData.data.online == 1 ? PlayerTowerState::GotAttack : PlayerTowerState::Stuned, false, 1);
    knockoutSeq_.Kill();
    knockoutSeq_ = Tween::Sequence(this);
    // He flies up and away before he falls.
    knockoutSeq_.Insert(0, Tween::MoveLocal(character, Axis::Y, pushedTo.y, duration).SetEase(Ease::InBack));
    knockoutSeq_.Insert(0, Tween::MoveLocal(character, Axis::X, pushedTo.x, duration).SetEase(Ease::OutQuad));
    knockoutSeq_.Insert(duration / 2, Tween::MoveLocal(character, Axis::Z, pushedTo.z, duration / 2));
    knockoutSeq_.Insert(0, Tween::Rotate(skeletonAnimation, {0, 0, -720}, duration, Turn::Full).SetEase(Ease::InQuad));
    knockoutSeq_.OnComplete(std::move(onComplete));
    return duration;
}

void TowerClimbPlayerUI::OnLateUpdate() {
    if (!towerCamera_ || !cameraFlip) return;
    const Vec3 away = Owner().Position() - towerCamera_->Owner().Position();
    // Turns him about the upright axis only, so he doesn't lean when the camera looks from above
    // or below. Away along z gives 0 degrees, away along x gives 90.
    Owner().SetEuler({0, glm::degrees(std::atan2(away.x, away.z)), 0});
    canvas->Owner().SetPosition(character->Position() - towerCamera_->Owner().Rotation() * Vec3(0, 0, inFront));
}

}  // namespace talmo
