/*
 * Keeps the row of goal counters and turns caught items into icons that fly to them. Init builds
 * the row out of place at spawnY, and ShowRequiredAnim slides it in. A caught item finds its
 * counter by id and either sends an icon, which changes the count on landing, or changes the count
 * at once. When a food counter completes it is despawned and the rest close the gap.
 */
#include "screens/hud/ui_objectives_panel.h"

#include "data/ids/data_service.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo {

DESCRIBE(UIObjectivesPanel)

float UIObjectivesPanel::PlaceInRow(std::size_t index) const {
    // With a left padding of 20, a space of 10 and counters 100 wide, index 2 stands at 20 + 110 *
    // 2 = 240.
    return padding.left + (space + CounterSize().x) * float(index);
}

float UIObjectivesPanel::FrameWidth() const {
    const std::size_t count = activatingObjects_.size();
    // There is one space fewer than counters. The empty row is handled first because count is
    // unsigned and count - 1 would wrap.
    return count == 0 ? 0 : padding.left + padding.right + float(count) * CounterSize().x + float(count - 1) * space;
}

float UIObjectivesPanel::FrameScale() const {
    const float width = FrameWidth();
    // With widest at 736, a row of 920 is scaled to 0.8 and a shorter one stays at 1. An empty row
    // gives 0, which hides the frame.
    return width > 0 ? std::min(1.0f, widest / width) : 0;
}

void UIObjectivesPanel::FitFrame(float duration) {
    if (!frame) return;
    Tween::Scale(frame, FrameScale(), duration);
    if (const float width = FrameWidth(); width > 0) Tween::Resize(frame, {width, frame->size.y}, duration);
}

// Null just clears the row.
void UIObjectivesPanel::Init(const Dict<int>* itemRequires) {
    showSeq_.Kill();
    DeSpawnAll();
    flyCountInFrame_.clear();
    if (!itemRequires) return;
    for (const auto& [id, count] : *itemRequires) {
        // Bonus coins may start at 0 because they count up; for other items a count of 0 leaves
        // nothing to catch.
        if (CounterOf(id) || (count <= 0 && !DataService::IsBonusCoinItem(id))) continue;
        float x = PlaceInRow(activatingObjects_.size());
        Rect& rect = *Rect::Of(Spawn(id, count, -1).Owner());
        rect.SetAnchors(Anchors::At({0, 0.5f}));
        rect.SetPivot({0, 0.5f});
        rect.SetPosition({x, spawnY});
    }
    FitFrame(0.01f);
}

void UIObjectivesPanel::ShowRequiredAnim(float delay, std::function<void()> onComplete) {
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();  // also behind a lesson that halts the level
    if (frame && delay > 0) {  // it comes with the first goal, not empty before it
        frame->Owner().SetLocalScale(0);
        showSeq_.Insert(delay * 0.6f, Tween::Scale(frame, FrameScale(), 0.3f).SetEase(Ease::OutBack));
    }
    for (std::size_t i = 0; i < activatingObjects_.size(); ++i) {
        Ref<UIObjective> counter = activatingObjects_[i];
        counter->InitForShowAnim();
        // With a delay of 0.5 and the default times, the third counter starts at 0.7 and plays its
        // appearance at 1.0, while the frame starts at 0.3.
        float start = spawnInterval * float(i) + delay;
        showSeq_.Insert(start, Tween::MoveRect(counter, Axis::Y, 0, spawnDuration).SetEase(Ease::OutBack));
        showSeq_.InsertCall(start + spawnDuration, [counter] { counter->ShowAppearAnim(); });
    }
    if (onComplete) showSeq_.OnComplete(std::move(onComplete));
}

// --- Caught items ---------------------------------------------------------------------------------

void UIObjectivesPanel::LootAFoodObjective(const std::string& id, Vec3 startPos, int value) {
    LootAnObjective(id, startPos, [this, value](UIObjective& counter) {
        counter.DecreaseAmount(value, [this](UIObjective& done) { CompleteRequire(done); });
    }, 0);
}

void UIObjectivesPanel::LootABonusCoin(Vec3 startPos, int value, float delay) {
    LootAnObjective(std::string(DataService::PrefixCoinBonus), startPos,
                    [value](UIObjective& counter) { counter.IncreaseAmount(value, {}); }, delay);
}

// Many at once would cost more than they show: past the limits the count changes without an icon.
void UIObjectivesPanel::LootAnObjective(const std::string& id, Vec3 startPos, OnLand onLand, float delay) {
    UIObjective* counter = CounterOf(id);
    if (!counter) return;
    Vec2 from = StartOf(startPos);
    // The count covers icons begun since the last update, which clears it.
    if (flyCountInFrame_[id] > maxSpawnPerFrame || JoinsAnother(id, from)) return onLand(*counter);
    ++flyCountInFrame_[id];
    if (delay > 0) Tween::Call(this, delay, [=, this] { Start(id, from, onLand); });
    else Start(id, from, onLand);
}

// An item joins only if an icon of its id is near, enough of them are flying, and the run requires
// more than are flying. With 10 in the air it joins at 12 required, but at 10 it gets its own
// icon. The threshold is squared: 0.5 means about 0.71 units.
bool UIObjectivesPanel::JoinsAnother(const std::string& id, Vec2 from) const {
    int flying = 0;
    bool isNear = false;
    for (const Ref<UIObjectiveFly>& fly : flyUsingList_) {
        if (fly->ItemId() != id) continue;
        ++flying;
        Vec2 way = flyContainer->FromWorld(fly->Owner().Position()) - from;
        isNear = isNear || glm::dot(way, way) < distanceThreshold;
    }
    const int* left = InGameManager::Instance().ItemRequire().Find(id);
    return isNear && flying >= maxSpawnPerObjective && left && *left > flying;
}

// The counter is looked up by id at the start and again on landing, since it may be gone after a
// delay or a flight; then nothing is counted.
void UIObjectivesPanel::Start(const std::string& id, Vec2 from, OnLand onLand) {
    UIObjective* counter = CounterOf(id);
    if (!counter) return;
    Fly(*counter, from, [this, id, onLand] {
        if (UIObjective* landed = CounterOf(id)) onLand(*landed);
    });
}

void UIObjectivesPanel::CompleteRequire(UIObjective& counter) {
    DeSpawn(counter);
    // A second goal may complete while the row still moves; the old sequence would pull counters
    // to outdated places.
    moveSeq_.Kill();
    moveSeq_ = Tween::Sequence(this);
    for (std::size_t i = 0; i < activatingObjects_.size(); ++i)
        moveSeq_.Insert(0, Tween::MoveRect(activatingObjects_[i], Axis::X, PlaceInRow(i), 0.3f));
    FitFrame(0.3f);
}

}  // namespace talmo
