/*
 * Places marks of the interface over things on the board, following them in OnLateUpdate. World
 * positions go through the camera to the screen and from there into the mark's own layout area.
 * GoalLight also picks its goal once at the start and spans its light over the items left of it.
 */
#include "screens/tutorial/tut_marks.h"

#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "engine/picture/camera.h"
#include "engine/ui/canvas.h"
#include "gameplay/run/in_game_manager.h"
#include "level/board/map_controller.h"
#include "screens/tutorial/tut_words.h"

namespace talmo {

DESCRIBE(ZaduFollowMarker)
DESCRIBE(GoalLight)

void ZaduFollowMarker::OnStart() {
    if (!zadu && !InGameManager::IsNullUnchecked()) zadu = InGameManager::Instance().ZaduGo();
    if (!mainCam) mainCam = Camera::Main();
}

void ZaduFollowMarker::OnLateUpdate() {
    Rect* area = Rect::Of(Owner())->ParentRect();
    if (zadu && mainCam && area)
        Owner().SetLocalPosition(Vec3(area->FromScreen(mainCam->WorldToScreen(zadu->Position())), 0));
}

void GoalLight::OnStart() {
    Tween::Fade(this, 1, 0.4f);
    // Fully dark from 0.4 s to 2.6 s, and gone at 3.4 s.
    Tween::Fade(this, 0, 0.8f).SetDelay(2.6f);  // once it is seen, the level is as bright as all others
    itemId_ = FirstOpenGoal();
}

// It draws in as they are swallowed.
void GoalLight::OnLateUpdate() {
    const Camera* camera = Camera::Main();
    if (!camera || itemId_.empty() || InGameManager::IsNullUnchecked()) return;
    Rect& area = *Rect::Of(Owner());
    // The bounds start inside out, so the first item sets both; if none is found low stays above
    // high and the light keeps its place.
    Vec2 low(1e9f), high(-1e9f);
    for (const Ref<ItemInGame>& item : InGameManager::Instance().mapController->SpawnedItems()) {
        if (!item || !item->ActiveFlag || item->Data()->id != itemId_) continue;
        const Vec2 place = area.FromScreen(camera->WorldToScreen(item->Owner().Position()));
        low = glm::min(low, place), high = glm::max(high, place);
    }
    if (low.x > high.x) return;
    // The first time the light jumps to its place. Later it covers a share of the rest: at 60
    // frames a second 6/60, a tenth per frame.
    const float share = isLit_ ? Clamp01(Time::Delta() * 6) : 1;
    isLit_ = true;
    light->SetPosition(glm::mix(light->position, (low + high) * 0.5f, share));
    light->SetSize(glm::mix(light->size, high - low, share));
}

}  // namespace talmo
