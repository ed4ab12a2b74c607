/*
 * Drives the follow camera by changing its offset from the hole. A hole level gives a scale, the
 * scale a height, and the camera's pitch the matching distance back, so the hole stays in the
 * middle of the picture at each height. ShowSides has to come before ResetPosition, which uses the
 * height it found; PlayZoomAtStartingGame then leads from that far view to the usual one. Later
 * growth runs through PlaySize. In the first level the camera lets go of the hole until a lesson
 * step calls UnForceCameraPosition.
 */
#include "gameplay/camera/camera_controller.h"

#include "data/config/game_config.h"
#include "engine/picture/camera.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/camera/camera_config.h"
#include "gameplay/camera/camera_view.h"
#include "gameplay/hole/level_table.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/level_run.h"

namespace talmo {

DESCRIBE(CameraController)

constexpr float kBarWhileFar = 0.6f;

// The table is read at the first call and kept, so a later change of CAMERA_SPACE has no effect
// while the program runs.
float CameraConfig::GetScaleByLevel(int level) {
    static const std::vector<float> scales = LevelTable::ReadFloats(
        GameConfig::Now().CAMERA_SPACE,
        {0.8f, 0.8f, 1, 1.05f, 1.125f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f, 1.8f}, "camera space scale");
    return LevelTable::AtOrBeyond(scales, level);
}

void CameraController::OnCreate() {
    EventManager::Instance().TUT_Action.Add(this, &CameraController::OnLesson);
    if (!virtualCamera) return;
    offset_ = virtualCamera->offset - (virtualCamera->target ? virtualCamera->target->Position() : Vec3(0));
    // The tangent turns height into distance back: at a pitch of 60 degrees, a height of 11.79
    // gives 11.79 / 1.732, about 6.8. With the other transition type it stays 1.
    if (transitionType == CameraTransitionType::Position)
        defaultTanRotateCamX_ = std::tan(glm::radians(virtualCamera->Owner().LocalEuler().x));
}

void CameraController::OnDestroy() {
    if (!EventManager::IsNull()) EventManager::Instance().TUT_Action.Remove(this, &CameraController::OnLesson);
}

Camera* CameraController::MainCam() const { return Camera::Main(); }

// The extra height is added before the distance back is derived, so the line of sight still meets
// the hole.
Vec3 CameraController::OffsetAt(int level, float farther) const {
    const float y = CameraConfig::GetScaleByLevel(level) * defaultGameY + farther;
    return {0, y, GetCamZByY(y)};
}

// Both copies are written together: the follow camera works from its own, while Offset and
// ResetPosition read offset_.
void CameraController::PutOffset(Vec3 offset) { virtualCamera->offset = offset_ = offset; }

Tween CameraController::ZoomTo(int level, float duration, const Curve& ease) {
    return Tween::To(this, [this] { return virtualCamera->offset; }, [this](Vec3 offset) { PutOffset(offset); },
                     OffsetAt(level), duration)
        .SetEase(ease);
}

void CameraController::JoinBar(Tween& sequence, float duration, const Curve& ease) {
    if (fillExpGo) sequence.Insert(0, Tween::Scale(fillExpGo, 1, duration).SetEase(ease));
}

void CameraController::ResetZoomAtStartingGame(int level) {
    sizeSeq_.Kill();
    ResetPosition(level);
}

void CameraController::ShowSides(const std::vector<Vec3>& tileCenters) {
    sidesFrom_ = 0;
    const Camera* camera = MainCam();
    if (!camera) return;
    const Vec2 size = camera->PixelSize();
    const Vec3 middle = camera->ScreenRay(size / 2.0f).direction, side = camera->ScreenRay({size.x, size.y / 2}).direction;
    // Half the picture's width at a depth of 1 along the line of sight.
    const float widening = std::abs(side.x) / glm::dot(side, middle);  // of the view, for each step away from the camera
    for (Vec3 tile : tileCenters)
        sidesFrom_ = std::max(sidesFrom_, -middle.y * ((std::abs(tile.x) + 0.5f) / widening - middle.z * tile.z));
}

void CameraController::ResetPosition(int level) {
    virtualCamera->target = zaduTrans;
    const float usual = OffsetAt(level, startOffsetY).y;
    // Raises the start as far as the sides need, and no lower than usual. At scale 0.8 the usual
    // height is 9.43 + 10 = 19.43: sides at 23 add 3.57, sides at 40 stop at 25, and sides at 15
    // add nothing.
    PutOffset(OffsetAt(level, startOffsetY + std::max(std::min(sidesFrom_, farthestStart) - usual, 0.0f)));
    virtualCamera->Owner().SetPosition(zaduTrans->Position() + offset_);  // at once: the board is placed by what it shows
    if (fillExpGo) fillExpGo->SetLocalScale(kBarWhileFar);
}

// Changes offset_ alone; the follow camera keeps its own offset until the next PutOffset.
void CameraController::SetSize(int level) {
    sizeSeq_.Kill();
    if (transitionType == CameraTransitionType::Position) offset_ = OffsetAt(level);
}

void CameraController::PlayZoomAtStartingGame(int level, float duration) {
    sizeSeq_.Kill();
    sizeSeq_ = Tween::Sequence(this);
    if (const LevelRun* run = LevelRun::Current(); run && run->GameLevel() == 1) {
        // The first level opens on a still picture, with a slower hole.
        zaduController->SetSpeedBonusFactor(float(GameConfig::Now().ZADU_SPEED_OF_TUTORIAL) / 100);
        // Without a target, following can't pull against the move to forcePosition. The empty
        // target is also how OnLesson knows that the camera is still held.
        virtualCamera->target = nullptr;
        sizeSeq_.Insert(0, Tween::Move(virtualCamera, forcePosition, duration).SetEase(startScaleAnimCurve));
    } else if (transitionType == CameraTransitionType::Position) {
        sizeSeq_.Insert(0, ZoomTo(level, duration, startScaleAnimCurve));
    } else {
        return;
    }
    JoinBar(sizeSeq_, duration, startScaleAnimCurve);
    sizeSeq_.OnComplete([this] { OnCompleteStartingZoom(); });
}

void CameraController::OnCompleteStartingZoom() {
    if (LevelRun* run = LevelRun::Current()) run->OnCompleteStartingZoom();
}

void CameraController::PlaySize(int level, bool) {
    sizeSeq_.Kill();
    sizeSeq_ = Tween::Sequence(this);
    if (transitionType != CameraTransitionType::Position) return;
    sizeSeq_.InsertCall(levelUpSizeDelay, [this] { unForceCameraSeq_.Kill(); });  // it leads to the old distance
    sizeSeq_.Insert(levelUpSizeDelay, ZoomTo(level, sizeDuration, sizeAnimCurve));
    // The bar starts at once while the camera waits: by default the bar is done after 0.6 seconds
    // and the camera after 0.95.
    JoinBar(sizeSeq_, sizeDuration, sizeAnimCurve);
}

void CameraController::UnForceCameraPosition(int level) {
    sizeSeq_.Kill();
    zaduController->SetSpeedBonusFactor(1);
    unForceCameraSeq_.Kill();
    unForceCameraSeq_ = Tween::Sequence(this);

    const GameObject& camera = virtualCamera->Owner();
    // Takes the present distance as the offset before the target comes back, so following resumes
    // where the picture stands and the zoom starts without a jump. A camera at (0, 8.55, -4.1) and
    // a hole at (2, 0, 1) give (-2, 8.55, -5.1).
    PutOffset(camera.Position() - zaduTrans->Position());
    virtualCamera->target = zaduTrans;
    virtualCamera->ForcePose(camera.Position(), camera.Rotation());
    unForceCameraSeq_.Insert(0, ZoomTo(level, unForceCameraDuration, startScaleAnimCurve));
    JoinBar(unForceCameraSeq_, unForceCameraDuration, startScaleAnimCurve);
}

void CameraController::OnLesson(int step) {
    constexpr int kFirstObjectiveComplete = 3;
    const LevelRun* run = LevelRun::Current();
    if (step == kFirstObjectiveComplete && run && !virtualCamera->target) UnForceCameraPosition(run->ZaduLevel());
}

// Compares x and z with the widened box around the visible ground and ignores height, so points
// somewhat outside the picture count as seen too.
bool CameraController::IsInSight(Vec3 position) const {
    const Camera* camera = MainCam();
    if (!camera) return false;
    const BoardView::Area seen = GroundView(camera).Area(visiblePaddingScale);
    return position.x >= seen.min.x && position.x <= seen.max.x && position.z >= seen.min.z &&
           position.z <= seen.max.z;
}

}  // namespace talmo
