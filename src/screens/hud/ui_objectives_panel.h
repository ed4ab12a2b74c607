#pragma once
// What is still to be caught, at the top of the screen. Each caught item flies up and counts its counter down.
#include "engine/core/type.h"
#include "screens/hud/counter_panel.h"

namespace talmo {

class UIObjectivesPanel : public CounterPanel {
    COMPONENT(UIObjectivesPanel, CounterPanel);
    FIELD(Margins, padding);
    FIELD(float, space) = 0;
    FIELD(Ref<Rect>, frame);                 // grows with the row; may be missing
    FIELD(float, widest) = 736;              // a longer row gets smaller: buttons stand beside it
    FIELD(float, distanceThreshold) = 0.5f;  // squared canvas units: nearer an icon joins one that flies
    FIELD(int, maxSpawnPerObjective) = 10;
    FIELD(int, maxSpawnPerFrame) = 10;
    FIELD(float, spawnY) = 550;
    FIELD(float, spawnInterval) = 0.1f;
    FIELD(float, spawnDuration) = 0.3f;

    void Init(const Dict<int>* itemRequires);
    void ShowRequiredAnim(float delay, std::function<void()> onComplete);
    void LootAFoodObjective(const std::string& id, Vec3 startPos, int value);
    void LootABonusCoin(Vec3 startPos, int value, float delay);

protected:
    void OnUpdate() override { flyCountInFrame_.clear(); }

private:
    using OnLand = std::function<void(UIObjective&)>;
    void LootAnObjective(const std::string& id, Vec3 startPos, OnLand onLand, float delay);
    void Start(const std::string& id, Vec2 from, OnLand onLand);
    bool JoinsAnother(const std::string& id, Vec2 from) const;
    void CompleteRequire(UIObjective& counter);
    float PlaceInRow(std::size_t index) const;
    float FrameWidth() const;
    float FrameScale() const;  // smaller where the row is wider than its room
    void FitFrame(float duration);

    std::map<std::string, int> flyCountInFrame_;
    Tween showSeq_;
};

}  // namespace talmo
