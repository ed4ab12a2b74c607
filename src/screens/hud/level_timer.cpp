/*
 * Draws the time left as a layered bar with star marks, flies sparkles to the clock for a time
 * bonus, and counts the time that has run. The bar needs Init before SetFill, since the star marks
 * decide where its layers end. Each bonus is a flight of three sparkles, owned by flights_ until
 * its sequence or ReleaseAll returns them to the pool as a set.
 */
#include "screens/hud/level_timer.h"

#include "engine/core/time.h"
#include "engine/picture/particles.h"
#include "screens/hud/board_to_hud.h"

namespace talmo {

DESCRIBE(UITimerFill)
DESCRIBE(UIIncreaseTimePanel)
DESCRIBE(TimerController)

// --- The bar --------------------------------------------------------------------------------------

float UITimerFill::GetAnchoredPosX(float percent01) const {
    // The padding is taken off the left only: in a container 624 wide with padding 24, a half lies
    // at 24 + 300 = 324.
    return fillPaddingLeft + Clamp01(percent01) * (fillContainer->Width() - fillPaddingLeft);
}

void UITimerFill::Init(std::vector<StarConfigPair> starConfigPairs, bool showStars) {
    starConfigPairs_ = std::move(starConfigPairs);
    for (std::size_t i = 0; i < stars.size(); ++i) {
        stars[i]->Owner().SetActive(showStars);
        // A percent lower: a star goes out just before the bar passes its mark.
        if (showStars && i < starConfigPairs_.size())
            stars[i]->SetPosition(
                {GetAnchoredPosX(float(starConfigPairs_[i].timeLeftPercent - 1) / 100), stars[i]->position.y});
    }
    // Comes after the pairs are stored, because SetFill does nothing without them.
    SetFill(1);
}

void UITimerFill::SetFill(float percent01) {
    if (starConfigPairs_.empty() || fillImages.size() < 3) return;
    float left = Clamp01(percent01);
    for (std::size_t i = 0; i < 3; ++i) {
        // Each layer ends where the next star's begins; the last one follows the time.
        bool isLast = i + 1 >= starConfigPairs_.size();
        float limit = isLast ? left : float(starConfigPairs_[i + 1].timeLeftPercent) / 100;
        // With the second and third stars at 60 and 30 percent and 80 percent left, the layers end
        // at 60, 30 and 80 percent of the width. At 20 percent left all three end at 20.
        fillImages[i]->SetSize({fillContainer->Width() * std::min(left, limit), fillImages[i]->Height()});
        if (i < starIcons.size() && i < starConfigPairs_.size())
            starIcons[i]->SetActive(left > float(starConfigPairs_[i].timeLeftPercent) / 100);
    }
}

// --- The time bonus -------------------------------------------------------------------------------

std::array<Ref<GameObject>, 3> UIIncreaseTimePanel::TakeSparkles() {
    std::array<Ref<GameObject>, 3> sparkles;
    if (!pool_.empty()) {
        sparkles = pool_.back();
        pool_.pop_back();
    } else {
        for (auto& sparkle : sparkles) sparkle = Instantiate(*starFx, &fxContainer->Owner());
    }
    return sparkles;
}

// The erase may destroy the flight itself, so it comes last and the reference must not be used
// after it.
void UIIncreaseTimePanel::PutAway(Flight& flight) {
    for (const auto& sparkle : flight.sparkles) sparkle->SetActive(false);
    pool_.push_back(flight.sparkles);
    std::erase_if(flights_, [&](const auto& one) { return one.get() == &flight; });
}

void UIIncreaseTimePanel::IncreaseTime(Vec3 worldPos, std::function<void()> onComplete) {
    auto flight = std::make_shared<Flight>();
    flight->sparkles = TakeSparkles();
    flights_.push_back(flight);
    flight->sequence = Tween::Sequence(this);

    Vec2 start = BoardToHud(worldPos, *fxContainer);
    Vec2 to = fxContainer->FromWorld(target->WorldCenter());
    // One swings in from each side, one comes straight on.
    const float arrivals[] = {to.x + side * endFactor.x, to.x + (to.x - start.x) * endFactor.x, to.x - side * endFactor.x};
    for (int i = 0; i < 3; ++i) {
        GameObject* sparkle = flight->sparkles[std::size_t(i)];
        sparkle->SetLocalPosition(Vec3(start, 0));
        sparkle->SetActive(true);
        if (auto* effect = sparkle->GetComponentInChildren<Particles>()) effect->Restart();
        // With the defaults this is 0.6 to 1.4, so a sparkle first swings 156 to 364 units to the
        // left, each by its own amount.
        float out = startFactor.x + Random::Range(-startRandomOffset.x, startRandomOffset.x);
        float up = startFactor.y + Random::Range(-startRandomOffset.y, startRandomOffset.y);
        Bezier way{{start.x - side * out, start.y + (to.y - start.y) * up, 0},
                   {arrivals[i], to.y - (to.y - start.y) * endFactor.y, 0},
                   Vec3(to, 0)};
        flight->sequence.Insert(0, Tween::MoveLocal(sparkle, std::vector{way}, flyDuration));
    }
    flight->sequence.InsertCall(flyDuration, std::move(onComplete));
    // The plain pointer is deliberate: the flight owns this sequence, and a shared one held in
    // here would keep both alive in a circle. The sparkles stay on for delayDeque after they
    // arrive.
    flight->sequence.InsertCall(flyDuration + delayDeque, [this, flight = flight.get()] { PutAway(*flight); });
}

void UIIncreaseTimePanel::ReleaseAll() {
    // Walks over a copy, because PutAway erases from flights_, and the copy keeps each flight
    // alive meanwhile. The sequence is killed first so that it cannot put the same set away twice.
    for (const auto& flight : std::vector(flights_)) {
        flight->sequence.Kill();
        PutAway(*flight);
    }
}

void TimerController::OnUpdate() {
    // Only the time run is counted here. TimeLeft works out the rest, so a bonus can be added at
    // any moment, also during a pause.
    if (!IsPausing) TimeLapse += Time::Delta();
}

}  // namespace talmo
