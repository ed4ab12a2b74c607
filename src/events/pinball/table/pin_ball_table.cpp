/*
 * Runs the visible side of a pinball round and keeps its count. The order is OnReset, then Run,
 * which plays a recorded path on the ball; each hit comes back through OnHitPinBonus and the end
 * through Land. triggerTime_, resultPoint_ and pinPoint_ carry the state from hit to hit, and only
 * OnReset sets them back. Shape hands the same layout as plain numbers to the code that makes and
 * checks the paths, so what is seen and what is recorded fit together.
 */
#include "events/pinball/table/pin_ball_table.h"

#include "engine/ui/canvas.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(PinBallTable)

namespace {

constexpr const char* kPool = "PB_BonusAmount";
using PinBallPath::MAX_VALUE_CAN_GET, PinBallPath::PINS_TRIGGER, PinBallPath::PINS_VALUE;
constexpr int kBestSlot = 10;  // its multiplier: the whole table lights up

Vec2 PlaceOf(const Component& piece) { return Vec2(piece.Owner().LocalPosition()); }

// The index of the one that is nearest, the first of several; -1 when there is none.
template <class Pieces>
int NearestTo(Vec2 place, const Pieces& pieces) {
    const auto nearest = std::min_element(pieces.begin(), pieces.end(), [&](auto& a, auto& b) {
        return glm::distance(PlaceOf(*a), place) < glm::distance(PlaceOf(*b), place);
    });
    // An empty list gives end from min_element, so it must be caught before anything is read from
    // it.
    return nearest == pieces.end() ? -1 : int(nearest - pieces.begin());
}

}  // namespace

void PinBallTable::OnReset(int balls) {
    triggerTime_ = resultPoint_ = 0;
    pinPoint_ = PINS_VALUE[0];
    balls_ = balls;
    loading_.Kill();
    StopMultiplerGlowEffect();
    // Shows what the first hit will bring: one point for each ball.
    InitBonusPinAmount(balls, 0, false);
    if (onCount) onCount(0);
    ball->Init();
    arrowEffect->StopEffect();
    doorTrigger->door->SetActive(false);
    bgSkeleton->Play("idle");
    // Land stops these particles on the best slot, so they are started again here.
    for (const auto& area : multiplierAreas)
        if (area->idlePtc) area->idlePtc->Play();
}

// The count isn't cleared here. Without OnReset before it, a run would go on from the hits and
// points of the last one.
void PinBallTable::Run(int point, int balls, std::function<void(MultiplierArea*)> onLanded) {
    balls_ = balls;
    arrowEffect->StopEffect();
    ball->onHit = [this] { OnHitPinBonus(); };
    ball->PlayRecord(point, [this, onLanded = std::move(onLanded)] { Land(onLanded); });
}

int PinBallTable::OnHitPinBonus() {
    ++triggerTime_;
    // For 3 balls this is 60: ten hits of 3 make 30, and the eleventh brings the other 30. The
    // steps meet the limit exactly, so no amount has to be cut.
    const int most = balls_ * MAX_VALUE_CAN_GET;
    if (resultPoint_ >= most) return 0;
    if (const int pin = GetClosestPinIndex(); pin >= 0) bonusPins[std::size_t(pin)]->PlayBounceFx();
    resultPoint_ += pinPoint_ * balls_;
    ShowAmount(pinPoint_ * balls_);
    if (onCount) onCount(resultPoint_);
    // After the points are added, so the tenth hit still brings the low value, but before the pins
    // are set, so they show the higher one.
    if (triggerTime_ == PINS_TRIGGER) pinPoint_ = PINS_VALUE[1];
    if (resultPoint_ < most) {
        InitBonusPinAmount(balls_ * pinPoint_, float(triggerTime_) / PINS_TRIGGER, false);
    } else {
        InitBonusPinAmount(-1, -1, false);
        PinLoading();
        PlayMultiplerGlowEffect();
    }
    // The value of one ball for the next hit, not multiplied by balls_. The hit that reaches the
    // limit still gives 10, and only later ones give 0.
    return pinPoint_;
}

void PinBallTable::Land(const std::function<void(MultiplierArea*)>& onLanded) {
    MultiplierArea* area = GetNearestMultiplierArea(ball->Place());
    // The glow would otherwise go on, since it loops until it is killed.
    StopMultiplerGlowEffect();
    if (area) {
        if (area->collectPtc) area->collectPtc->Restart();
        if (area->point == kBestSlot) {
            bgSkeleton->Play("x10");
            if (area->idlePtc) area->idlePtc->Stop();
        }
    }
    onLanded(area);
}

void PinBallTable::InitBonusPinAmount(int amount, float progress, bool isAnim) {
    for (const auto& pin : bonusPins) {
        pin->Init(amount, progress);
        if (isAnim) pin->PoppingAmount();
    }
}

MultiplierArea* PinBallTable::GetNearestMultiplierArea(Vec2 ballPosition) const {
    const int nearest = NearestTo(ballPosition, multiplierAreas);
    return nearest < 0 ? nullptr : multiplierAreas[std::size_t(nearest)].Get();
}

int PinBallTable::GetClosestPinIndex() const { return NearestTo(ball->Place(), bonusPins); }

void PinBallTable::ShowAmount(int amount) {
    // The label comes from a pool and may still show its last use, so Init sets its text and its
    // empty state before it is shown.
    BonusAmount* label = PoolManager::Get(kPool).Spawn(*bonusAmount, amountContainer);
    label->Owner().SetLocalPosition({ball->Place(), 0});
    label->Init(amount);
    label->ShowAmount([label = Ref(label)] {
        // The label may be gone by the time the animation ends, hence the check.
        if (label) PoolManager::Get(kPool).Despawn(label);
    });
}

void PinBallTable::PinLoading() {
    loading_.Kill();
    // Turns from 0 to 1 evenly, so the end of one round meets the start of the next without a
    // jump. It goes on after the ball has landed, until OnReset.
    loading_ = Tween::To(this, [] { return 0.f; },
                         [this](float turn) {
                             for (const auto& pin : bonusPins) pin->loadingImage->SetLocalEuler({0, 0, -360 * turn});
                         },
                         1.f, loadingDuration).SetEase(Ease::Linear).SetLoops(kForever);
}

void PinBallTable::PlayMultiplerGlowEffect() {
    const auto glow = [this](std::size_t which) {
        for (std::size_t i = 0; i < multiplierAreas.size(); ++i)
            if (const auto& light = multiplierAreas[i]->glowPtc) light->SetActive(i % 2 == which);
    };
    glowSeq_.Kill();
    glowSeq_ = Tween::Sequence(this);
    // Even slots light up at 0 and odd ones after glowInterval. The pause at the end gives the odd
    // ones their time too, or the loop would start over at once.
    glowSeq_.InsertCall(0, [=] { glow(0); }).InsertCall(glowInterval, [=] { glow(1); }).AppendPause(glowInterval).SetLoops(kForever);
}

// Killing the sequence leaves its last lights as they are, so each one is switched off too.
void PinBallTable::StopMultiplerGlowEffect() {
    glowSeq_.Kill();
    for (const auto& area : multiplierAreas)
        if (area->glowPtc) area->glowPtc->SetActive(false);
}

TableShape PinBallTable::Shape() const {
    // The areas are read right below, so the layout has to be up to date first.
    Ui::LayOutNow(Owner());
    Rect& field = *Rect::Of(Owner());
    const auto areaOf = [&](const Component& piece) { return Rect::Of(piece.Owner())->AreaIn(field); };
    TableShape shape;
    shape.field = field.Area();
    shape.corner = corner;
    shape.ballRadius = areaOf(*ball).width / 2;
    // This is a local position while the areas are measured in the field, so the ball and the pins
    // must lie directly under the table.
    shape.start = PlaceOf(*ball);
    for (const auto& pin : bonusPins) {
        shape.pins.push_back(PlaceOf(*pin));
        // One radius serves for all pins, and the last one sets it, so they must be equally wide.
        shape.pinRadius = areaOf(*pin).width / 2;
    }
    for (const auto& wall : walls) shape.walls.push_back(areaOf(*wall));
    for (const auto& area : multiplierAreas) shape.slots.push_back({areaOf(*area), area->point});
    shape.door = Rect::Of(*doorTrigger->door)->AreaIn(field);
    // Measured in the trigger's own parent, which therefore must be this table.
    shape.doorTrigger = doorTrigger->Area();
    return shape;
}

}  // namespace talmo
