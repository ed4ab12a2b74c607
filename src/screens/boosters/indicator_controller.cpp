/*
 * Keeps one arrow or mark on the screen for each target of a running compass and moves it every
 * frame. The controller reacts to signals for the compass starting and ending, an item being
 * caught and a placement turning into an item. Indicators come from a pool in which an inactive
 * object counts as free. Each one follows either a live item or a placement whose item hasn't
 * appeared yet, and projects that world position onto the screen to choose between mark and arrow.
 */
#include "screens/boosters/indicator_controller.h"

#include "app/downloads/resource_manager.h"
#include "engine/picture/camera.h"
#include "engine/ui/graphic.h"
#include "gameplay/items/items.h"
#include "gameplay/run/run_neighbours.h"
#include "level/items/item_transform_data.h"

namespace talmo {

DESCRIBE(UIIndicator)
DESCRIBE(IndicatorController)
DESCRIBE(IndicatorContainer)

// --- One arrow --------------------------------------------------------------------------------------

void UIIndicator::PointAt(ItemInGame& item) {
    item_ = &item;
    placement_ = nullptr;
    iconImage->sprite = ResourceManager::ItemIcon(item.Data()->id);
    RefreshIndicator();
}

void UIIndicator::PointAt(const MapController::Placement& placement) {
    item_ = nullptr;
    placement_ = placement;
    // A placement's position is read just once, here, while an item's is read anew at each refresh
    // because it can move.
    target_ = placement->GetPos();
    iconImage->sprite = ResourceManager::ItemIcon(placement->id);
    RefreshIndicator();
}

void UIIndicator::RefreshIndicator() {
    Camera* camera = Camera::Main();
    Rect* area = Rect::Of(Owner())->ParentRect();
    if (!camera || !area) return;
    if (item_) target_ = item_->Owner().Position();
    const Vec3 onScreen = camera->WorldToScreen(target_);
    const bool isBehind = onScreen.z < 0;
    const RectArea room = area->Area();
    // A point behind the camera is projected mirrored, so its sign is turned to send the arrow to
    // the proper side. Such a point never counts as seen, even if it lands inside the area.
    const Vec2 place = area->FromScreen(isBehind ? -Vec2(onScreen) : Vec2(onScreen));
    const RectArea seen{room.x + padding.left, room.y + padding.bottom, room.width - padding.left - padding.right,
                        room.height - padding.top - padding.bottom};
    const bool isSeen = !isBehind && seen.Contains(place);
    indicatorUI->Owner().SetActive(!isSeen);
    targetUI->Owner().SetActive(isSeen);
    if (isSeen) return targetUI->SetPosition(place);

    // The arrow is held to the whole area, not to the padded one. Its direction runs from the
    // area's origin to that point; right at the origin it stays zero, since normalizing a zero
    // length would give NaN.
    const Vec2 edge = glm::clamp(place, Vec2(room.x, room.y), Vec2(room.Right(), room.Top()));
    const Vec2 direction = glm::length(edge) > 1e-5f ? glm::normalize(edge) : Vec2(0);
    // With the default of 90, a target straight up gives 90 - 90 = 0, so the unturned picture has
    // to point up; one to the right gives 0 - 90 = -90.
    arrowRt->SetLocalEuler({0, 0, glm::degrees(std::atan2(direction.y, direction.x)) - defaultArrowEulerZ});
    // Pulled back towards the origin: an edge point of (540, 0) with a padding of 90 becomes (450,
    // 0).
    indicatorUI->SetPosition(edge - direction * indicatorPadding);
}

void IndicatorContainer::OnEnable() {
    // A tween still running from the last showing would fight the new one over the scale.
    showSeq_.Kill();
    Owner().SetLocalScale(0);
    showSeq_ = Tween::Scale(this, 1, 0.3f).SetEase(ease);
}

// --- All of them ------------------------------------------------------------------------------------

void IndicatorController::OnCreate() {
    LevelBoosters::compassStarted.Add(this, &IndicatorController::Show);
    LevelBoosters::compassEnded.Add(this, &IndicatorController::DeSpawnAll);
    LevelReports::compassItemCaught.Add(this, &IndicatorController::DeSpawnIndicator);
    MapController::onSpawned.Add(this, &IndicatorController::Swap);
}

void IndicatorController::OnDestroy() {
    LevelBoosters::compassStarted.Remove(this, &IndicatorController::Show);
    LevelBoosters::compassEnded.Remove(this, &IndicatorController::DeSpawnAll);
    LevelReports::compassItemCaught.Remove(this, &IndicatorController::DeSpawnIndicator);
    MapController::onSpawned.Remove(this, &IndicatorController::Swap);
}

UIIndicator& IndicatorController::SpawnIndicator() {
    for (const auto& one : indicators_) {
        if (one->Owner().IsActive()) continue;
        // Switched on before it is returned, or the next call within the same Show would hand out
        // this one again.
        one->Owner().SetActive(true);
        return *one;
    }
    return *indicators_.emplace_back(Instantiate(*indicatorTemplate, &Owner()));
}

void IndicatorController::Show(const LevelBoosters::CompassTargets& targets) {
    // A new compass replaces the targets of the one before instead of adding to them.
    DeSpawnAll();
    for (ItemInGame* item : targets.items) SpawnIndicator().PointAt(*item);
    for (const auto& placement : targets.placements) SpawnIndicator().PointAt(placement);
}

void IndicatorController::Swap(ItemInGame& item, const MapController::Placement& placement) {
    for (const auto& one : indicators_)
        if (one->Owner().IsActive() && one->IsFor(placement)) return one->PointAt(item);
}

void IndicatorController::DeSpawnIndicator(ItemInGame& item) {
    for (const auto& one : indicators_)
        if (one->IsFor(item)) one->Owner().SetActive(false);
}

void IndicatorController::DeSpawnAll() {
    for (const auto& one : indicators_) one->Owner().SetActive(false);
}

}  // namespace talmo
