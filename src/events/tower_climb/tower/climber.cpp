#include "events/tower_climb/tower/climber.h"

#include <array>

#include "data/save/data_manager.h"
#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(TowerClimbPlayerUI)

std::string_view TowerClimbPlayerUI::AnimationOf(PlayerTowerState state) {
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
    knockoutSeq_.Kill();
    character->SetLocalPosition(Vec3(0));
    canvas->order = 0;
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
    return Tween::MoveLocal(character, Axis::Y, 1, duration).SetEase(bounceCurve);
}

void TowerClimbPlayerUI::KnockOut() {
    SetAnimationState(PlayerTowerState::Attack, false, 1);
    skeletonAnimation->Queue(AnimationOf(PlayerTowerState::Idle), true);
}

float TowerClimbPlayerUI::BeingKnockOut(std::function<void()> onComplete) {
    const float duration = skeletonAnimation->Length(AnimationOf(PlayerTowerState::Stuned));
    canvas->order = 1;
    SetAnimationState(PlayerData.data.online == 1 ? PlayerTowerState::GotAttack : PlayerTowerState::Stuned, false, 1);
    knockoutSeq_.Kill();
    knockoutSeq_ = Tween::Sequence(this);
    knockoutSeq_.Insert(duration / 2, Tween::MoveLocal(character, Axis::Y, -50, duration / 2).SetEase(Ease::InBack));
    knockoutSeq_.Insert(duration / 2, Tween::MoveLocal(character, Axis::Z, -2.5f, duration / 2));
    knockoutSeq_.OnComplete(std::move(onComplete));
    return duration;
}

void TowerClimbPlayerUI::OnLateUpdate() {
    if (!towerCamera_ || !cameraFlip) return;
    const Vec3 away = Owner().Position() - towerCamera_->Owner().Position();
    Owner().SetEuler({0, glm::degrees(std::atan2(away.x, away.z)), 0});
    canvas->Owner().SetPosition(character->Position() - towerCamera_->Owner().Rotation() * Vec3(0, 0, inFront));
}

}  // namespace talmo
