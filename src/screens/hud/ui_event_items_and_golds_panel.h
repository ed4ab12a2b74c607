#pragma once
// Coins and live events' items that lie on the board: how many are caught, of how many.
#include "engine/core/type.h"
#include "screens/hud/counter_panel.h"

namespace talmo {

class UIEventItemsAndGoldsPanel : public CounterPanel {
    COMPONENT(UIEventItemsAndGoldsPanel, CounterPanel);
    FIELD(Margins, padding);
    FIELD(Vec2, space){0};
    FIELD(int, fixedColumn) = 3;
    FIELD(std::vector<Ref<Rect>>, panes);  // they are filled one after the other, each with a grid of its own
    FIELD(int, perPane) = 4;

    void Init(const Dict<int>* onBoard);
    void LootAnItem(const std::string& id, Vec3 startPos, int value);  // a coin or an event's item

    // Rows fill from the left, and the grid stands in the middle of its pane, or of the panel where there are none.
    Vec2 GetAnchoredPosByIndex(int index, int total) const;
    static float GetTotalGridHeight(int total, int columns, Vec2 cell, Vec2 gap);
    static Vec2 GetAnchoredPosition_LeftMiddle(int index, int columns, Vec2 cell, Vec2 gap);
    static Vec2 GetAnchoredPosition_LeftMiddle_Centered(int index, int total, int columns, Vec2 cell, Vec2 gap);

private:
    void CompleteRequire(UIObjective& counter);
    int InOnePane(int total) const;
    float GridWidth(int total) const;
    void ShowPanes();
};

}  // namespace talmo
