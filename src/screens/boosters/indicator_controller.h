#pragma once
// The compass: an arrow at the edge for each thing out of view, a mark over each one in view.
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"
#include "gameplay/boosters/level_boosters.h"

namespace talmo {

class Image;

class UIIndicator : public Component {
    COMPONENT(UIIndicator, Component);
    FIELD(Ref<Image>, iconImage);
    FIELD(Ref<GameObject>, arrowRt);      // turns to where the thing lies
    FIELD(Ref<Rect>, indicatorUI);        // at the edge
    FIELD(Ref<Rect>, targetUI);           // over the thing
    FIELD(Margins, padding){20, 20, 20, 20};  // so far inside the area a thing counts as seen
    FIELD(float, indicatorPadding) = 90;  // from the edge
    FIELD(float, defaultArrowEulerZ) = 90;

    void PointAt(ItemInGame& item);
    void PointAt(const MapController::Placement& placement);
    bool IsFor(const ItemInGame& item) const { return item_.Get() == &item; }
    bool IsFor(const MapController::Placement& placement) const { return placement_ && placement_ == placement; }
    void RefreshIndicator();

protected:
    void OnLateUpdate() override { RefreshIndicator(); }

private:
    Ref<ItemInGame> item_;
    MapController::Placement placement_;  // until its thing appears
    Vec3 target_{0};
};

class IndicatorController : public Component {
    COMPONENT(IndicatorController, Component);
    FIELD(Ref<UIIndicator>, indicatorTemplate);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Show(const LevelBoosters::CompassTargets& targets);
    void Swap(ItemInGame& item, const MapController::Placement& placement);
    void DeSpawnIndicator(ItemInGame& item);
    void DeSpawnAll();
    UIIndicator& SpawnIndicator();

    std::vector<Ref<UIIndicator>> indicators_;  // those that aren't shown are free
};

// Grows into view each time it is shown.
class IndicatorContainer : public Component {
    COMPONENT(IndicatorContainer, Component);
    FIELD(Curve, ease) = Ease::OutBack;

protected:
    void OnEnable() override;

private:
    Tween showSeq_;
};

}  // namespace talmo
