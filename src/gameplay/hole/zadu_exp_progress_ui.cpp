/*
 * Projects two points near the hole onto the screen, works out from them where the growth bar
 * belongs, and glides the bar's object there.
 */
#include "gameplay/hole/zadu_exp_progress_ui.h"

#include "engine/core/time.h"
#include "engine/picture/camera.h"
#include "engine/ui/canvas.h"
#include "gameplay/hole/growth.h"
#include "gameplay/level_run.h"

namespace talmo {

DESCRIBE(ZaduExpProgressUI)

void ZaduExpProgressUI::OnEnable() {
    if (!mainCam) mainCam = Camera::Main();
    if (Canvas* canvas = GetComponentInParent<Canvas>(); canvas && !uiCam) uiCam = canvas->Root().WorldCamera();
    RefreshPosition();
}

void ZaduExpProgressUI::RefreshPosition() {
    if (!mainCam || !targetTransform || !bottomEdgeZaduTransform) return;
    Vec3 bar = mainCam->WorldToScreen(targetTransform->Position());
    const float rim = mainCam->WorldToScreen(bottomEdgeZaduTransform->Position()).y;
    const LevelRun* run = LevelRun::Current();
    if (run && run->ZaduLevel() > 1) {
        const float scale = ZaduConfig::GetScaleByLevel(run->ZaduLevel());
        // The present gap to the rim, divided by the scale, is the gap at scale 1, and the bar
        // moves by what growth added to it. With scale 2, bar 300, rim 200 and deltaY 0 that is 1
        // * (-100 / 2) = -50, so the bar lands at 250.
        bar.y += (scale - 1) * ((rim - bar.y) / scale + deltaY);
    }
    // Interface drawn over all has its world in screen pixels.
    const Vec3 place = uiCam ? uiCam->ScreenToWorld({bar.x, bar.y, uiCam->nearDistance}) : Vec3(bar.x, bar.y, 0);
    const Vec3 now = Owner().Position();
    // The clamp keeps a long frame from overshooting: at followSpeed 15 a frame of 0.02 s covers
    // 30% of the way, and one of 0.1 s all of it.
    Owner().SetPosition(now + (place - now) * Clamp01(Time::Delta() * followSpeed));
}

}  // namespace talmo
