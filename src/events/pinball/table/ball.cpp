/*
 * Replays a recorded path as the ball's run. PlayRecord picks a record at random among those for
 * the wanted points, OnPhysicsStep advances step_ and reports hits, and OnLateUpdate draws ball
 * and trail between two steps. A set onComplete_ means that a run is on. Before a run, ShowBall
 * lifts the ball into place with a tween, and Sink moves it only once that tween is done.
 */
#include "events/pinball/table/ball.h"

#include "app/audio/sound_pool.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/time.h"

namespace talmo {

DESCRIBE(Ball)

namespace {

constexpr int kPause = 5;  // steps from the end of its way to what follows

}  // namespace

// Keeps the place found at the first call, so that call must come before the ball is moved. Init,
// ShowBall and Sink ask for it first.
Vec2 Ball::OriginPos() {
    if (!originPos_) originPos_ = Vec2(Owner().LocalPosition());
    return *originPos_;
}

void Ball::Init() {
    Stop();
    // Stop leaves the rise alone; without this the tween would go on moving the hidden ball and
    // then call onShown.
    rising_.Kill();
    place_ = OriginPos();
    Owner().SetLocalPosition({place_, 0});
    Owner().SetActive(false);
}

void Ball::ShowBall(std::function<void()> onShown) {
    // A ball already there doesn't rise again, and the new onShown is dropped.
    if (Owner().IsActiveSelf()) return;
    const Vec3 place(OriginPos(), 0);
    rising_.Kill();
    Owner().SetLocalPosition(place - Vec3(0, rise, 0));
    Owner().SetActive(true);
    rising_ = Tween::MoveLocal(this, place, 0.2f).SetEase(Ease::OutBack).OnComplete(std::move(onShown));
}

void Ball::Sink(float depth) {
    if (!onComplete_ && !rising_.IsActive()) Owner().SetLocalPosition({OriginPos() - Vec2(0, depth), 0});
}

void Ball::PlayRecord(int point, std::function<void()> onComplete) {
    Stop();
    const auto files = PinBallPath::FilesFor(point);
    if (files.empty()) {
        Log::Info("No Record Found!");
        return onComplete();
    }
    const auto path = PinBallPath::Read(Files::Read(files[std::size_t(Random::Range(0, int(files.size())))]).value_or(""));
    // An unreadable record costs only the sight of the run: onComplete still runs, so the caller's
    // chain goes on.
    if (!path) {
        Log::Error("Parse Error!!!");
        return onComplete();
    }
    Log::Info("Replaying Record: " + std::to_string(point));
    path_ = *path;
    onComplete_ = std::move(onComplete);
}

void Ball::OnPhysicsStep() {
    if (!onComplete_) return;
    const int last = int(path_.points.size()) - 1;
    // For a path of 100 points last is 99, and End comes at step 105. In between the ball rests on
    // its final point.
    if (++step_ > last + kPause) return End();
    if (step_ > last) return;
    const PB_Point& point = path_.points[std::size_t(step_)];
    place_ = point.Place();
    if (!point.point) return;
    if (onHit) onHit();
    if (soundPool) soundPool->PlaySound(bounceSound, 0.5f, 1);
}

// Steps come 50 times a second, pictures more often.
void Ball::OnLateUpdate() {
    // Drawing stays one step behind, so both points to mix are known: step 10 with a fraction of
    // 0.25 shows 9.25.
    if (onComplete_) Show(float(step_) - 1 + FrameLoop::PhysicsFraction());
}

void Ball::Show(float step) {
    const auto placeAt = [this](float at) {
        const float last = float(path_.points.size()) - 1;
        // Clamping holds the ball at the first or last point when at lies outside the path.
        const float before = std::floor(std::clamp(at, 0.f, last));
        const auto from = std::size_t(before), to = std::size_t(std::min(before + 1, last));
        return Vec3(glm::mix(path_.points[from].Place(), path_.points[to].Place(), Clamp01(at - before)), 0);
    };
    Owner().SetLocalPosition(placeAt(step));
    for (std::size_t i = 0; i < trailFx.size(); ++i) {
        // At step 10 with a trailStep of 1.6 the first picture stands at 8.4 and the second at
        // 6.8. Those not yet past the start stay hidden.
        const float behind = step - trailStep * float(i + 1);
        trailFx[i]->SetActive(behind > 0);
        trailFx[i]->SetLocalPosition(placeAt(behind));
    }
}

void Ball::End() {
    // Taken out first because Stop clears onComplete_. Calling it last lets it start a new run
    // that Stop won't wipe out.
    const auto complete = std::exchange(onComplete_, {});
    Stop();
    if (soundPool) soundPool->PlaySound(endPath, 0.5f, 1);
    complete();
}

void Ball::Stop() {
    onComplete_ = {};
    step_ = 0;
    for (const auto& one : trailFx) one->SetActive(false);
}

}  // namespace talmo
