/*
 * Lays out the counters for coins and event items in centred grids, spread over panes if there are
 * some, and closes the gap when a counter is complete. Init spawns the counters, sizes the panes
 * and then sets the positions, an order that matters because positions are read from the sized
 * panes. A caught item flies first, and its counter rises only on landing. Positions depend on the
 * total, so they are worked out anew whenever a counter goes.
 */
#include "screens/hud/ui_event_items_and_golds_panel.h"

namespace talmo {

DESCRIBE(UIEventItemsAndGoldsPanel)

namespace {
constexpr Vec2 kPaneEnds{14, 14};
}  // namespace

float UIEventItemsAndGoldsPanel::GetTotalGridHeight(int total, int columns, Vec2 cell, Vec2 gap) {
    // Rounds up: 4 counters in 3 columns make 2 rows, with one gap between them.
    int rows = (total + columns - 1) / columns;
    return cell.y * float(rows) + gap.y * float(rows - 1);
}

Vec2 UIEventItemsAndGoldsPanel::GetAnchoredPosition_LeftMiddle(int index, int columns, Vec2 cell, Vec2 gap) {
    // Rows go downwards, so y falls: in 3 columns, index 4 stands in column 1 of row 1, one step
    // right and one step down.
    return {(cell.x + gap.x) * float(index % columns), -(cell.y + gap.y) * float(index / columns)};
}

Vec2 UIEventItemsAndGoldsPanel::GetAnchoredPosition_LeftMiddle_Centered(int index, int total, int columns, Vec2 cell,
                                                                        Vec2 gap) {
    // Lifts the first row so that the grid's middle lies at 0. Two rows of 100 with a gap of 10
    // are 210 high, so the rows stand at 105 - 50 = 55 and at -55.
    return GetAnchoredPosition_LeftMiddle(index, columns, cell, gap) +
           Vec2(0, GetTotalGridHeight(total, columns, cell, gap) / 2 - cell.y / 2);
}

// More than all panes hold make their grids longer.
int UIEventItemsAndGoldsPanel::InOnePane(int total) const {
    const int count = std::max(1, int(panes.size()));
    // Ten counters in two panes of 4 give 5 for each. Rounding up keeps the pane number found from
    // an index within the list.
    return panes.empty() ? total : std::max(perPane, (total + count - 1) / count);
}

float UIEventItemsAndGoldsPanel::GridWidth(int total) const {
    const int columns = std::min(total, fixedColumn);
    return CounterSize().x * float(columns) + space.x * float(columns - 1);
}

void UIEventItemsAndGoldsPanel::ShowPanes() {
    const int total = int(activatingObjects_.size()), most = InOnePane(total);
    for (int i = 0; i < std::ssize(panes); ++i) {
        Rect& pane = *panes[std::size_t(i)];
        // Five counters with 4 to a pane give 4 and 1, and a pane past the end gets 0 and is
        // hidden.
        const int count = std::clamp(total - i * most, 0, most);
        pane.Owner().SetActive(count > 0);
        if (count > 0) pane.SetSize(Vec2(GridWidth(count), GetTotalGridHeight(count, fixedColumn, CounterSize(), space)) + kPaneEnds);
    }
}

Vec2 UIEventItemsAndGoldsPanel::GetAnchoredPosByIndex(int index, int total) const {
    if (!panes.empty()) {
        const int most = InOnePane(total), number = index / most;
        const RectArea pane = panes[std::size_t(number)]->AreaIn(*objectivesContainer), all = objectivesContainer->Area();
        const int inside = std::min(most, total - number * most);
        const Vec2 first = GetAnchoredPosition_LeftMiddle_Centered(index % most, inside, fixedColumn, CounterSize(), space);
        // Positions count from the left edge and the middle of the container, as the anchors set
        // in Init do. The first cell's centre lies half a grid left of the pane's centre and half
        // a cell back to the right.
        return first + Vec2(pane.Center().x - all.x - GridWidth(inside) / 2 + CounterSize().x / 2, pane.Center().y - all.Center().y);
    }
    Vec2 cell = CounterSize();
    float pivot = Rect::Of(objectiveTemplate->Owner())->Pivot().x;
    return GetAnchoredPosition_LeftMiddle_Centered(index, total, fixedColumn, cell, space) +
           Vec2(pivot * cell.x + padding.left - padding.right, padding.bottom - padding.top);
}

void UIEventItemsAndGoldsPanel::Init(const Dict<int>* onBoard) {
    DeSpawnAll();
    // Null means an empty panel, and the panes still have to be hidden.
    if (!onBoard) return ShowPanes();
    for (const auto& [id, count] : *onBoard)
        if (count > 0 && !CounterOf(id)) Spawn(id, 0, count);
    ShowPanes();
    int total = int(activatingObjects_.size());
    for (int i = 0; i < total; ++i) {
        Rect& rect = *Rect::Of(activatingObjects_[std::size_t(i)]->Owner());
        // The positions hold only for these anchors, and a counter from the pool gets them again.
        rect.SetAnchors(Anchors::At({0, 0.5f}));
        rect.SetPosition(GetAnchoredPosByIndex(i, total));
    }
}

void UIEventItemsAndGoldsPanel::LootAnItem(const std::string& id, Vec3 startPos, int value) {
    UIObjective* counter = CounterOf(id);
    if (!counter) return;
    counter->Owner().SetActive(true);
    // The counter is looked up again on landing, since it may have been completed and put away
    // while the icon flew.
    Fly(*counter, StartOf(startPos), [this, id, value] {
        if (UIObjective* landed = CounterOf(id))
            landed->IncreaseAmount(value, [this](UIObjective& done) { CompleteRequire(done); });
    });
}

void UIEventItemsAndGoldsPanel::CompleteRequire(UIObjective& counter) {
    // The counter must leave the row first, so that the panes and the new positions are worked out
    // for those that remain.
    DeSpawn(counter);
    ShowPanes();
    moveSeq_.Kill();
    moveSeq_ = Tween::Sequence(this);
    int total = int(activatingObjects_.size());
    for (int i = 0; i < total; ++i)
        moveSeq_.Insert(0, Tween::MoveRect(activatingObjects_[std::size_t(i)], GetAnchoredPosByIndex(i, total), 0.3f));
}

}  // namespace talmo
