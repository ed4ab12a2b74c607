// How play scripts play a level: through the on-screen stick, as a finger would.
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "gameplay/items/items.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "level/board/map_controller.h"
#include "level/items/item_transform_data.h"

namespace talmo {
namespace {

InGameManager* Run() { return InGameManager::IsNullUnchecked() ? nullptr : &InGameManager::Instance(); }

// --- State ----------------------------------------------------------------------------------------

const StateValue status("status", [] {
    return Value(Run() ? NameOf(Run()->GetStatus()) : NameOf(GameStatus::Default));
});
const StateValue playing("playing", [] { return Value(Run() ? Run()->GameLevel() : 0); });
const StateValue timeLeft("time", [] { return Value(Run() ? Run()->Clock().TimeLeftDisplay() : 0.0f); });
const StateValue objectives("objectives", [] {
    int left = 0;
    if (Run())
        for (const auto& [id, count] : Run()->ItemRequire()) left += std::max(count, 0);
    return Value(left);
});
const StateValue hole("hole", [] {
    Value value;
    GameObject* zadu = Run() ? Run()->ZaduGo() : nullptr;
    value["level"] = Run() ? Run()->ZaduLevel() : 0;
    value["x"] = zadu ? zadu->Position().x : 0;
    value["z"] = zadu ? zadu->Position().z : 0;
    return value;
});

// --- The stick ------------------------------------------------------------------------------------

// A finger on the lower half of the screen.
class Thumb {
public:
    explicit Thumb(FloatingJoystick& stick)
        : stick_(&stick), rest_(Rect::Of(stick.Owner())->ToScreen({0, -400})) {}
    ~Thumb() { Lift(); }

    void Push(Vec2 direction) {
        // What lies over the stick, such as the cover that fades out, may have taken the press: try again.
        if (stick_->IsBlocked() || (down_ && !stick_->IsHeld() && ++unheard_ > 3)) return Lift();
        Rect& area = *Rect::Of(stick_->Owner());
        if (!down_) Input::FeedDown(0, rest_);
        down_ = true;
        Input::FeedMove(0, area.ToScreen(area.FromScreen(rest_) + direction * stick_->reach));
    }
    void Lift() {
        if (std::exchange(down_, false)) Input::FeedUp(0, rest_);
        unheard_ = 0;
    }

private:
    FloatingJoystick* stick_;
    Vec2 rest_;
    bool down_ = false;
    int unheard_ = 0;
};

FloatingJoystick& Stick() {
    auto* stick = FindFirst<FloatingJoystick>();
    if (!stick) throw ScriptFailure("no level is being played");
    return *stick;
}

const ScriptStep pushStick("stick #x #y #seconds", [](ScriptWords words) -> Task {
    Thumb thumb(Stick());
    const double end = Time::UnscaledNow() + words.Number(2);
    while (Time::UnscaledNow() < end) {
        thumb.Push({words.Number(0), words.Number(1)});
        co_await NextFrame();
    }
});

// --- Playing by itself ------------------------------------------------------------------------------

// Chooses where to go: to the nearest item that is asked for and fits; with none, to whatever makes the hole grow.
class Player {
public:
    Vec2 Steer(InGameManager& run) {
        Vec3 zadu = run.ZaduGo()->Position();
        if (!target_ || !target_->Owner().IsActive() || Time::Now() > giveUpAt_) Choose(run, zadu);
        Vec3 goal = target_ ? target_->Owner().Position() : unseen_;
        Vec2 way{goal.x - zadu.x, goal.z - zadu.z};
        float distance = glm::length(way);
        return distance < 0.05f ? Vec2(0) : way / std::max(distance, 0.3f);
    }

private:
    void Choose(InGameManager& run, Vec3 zadu) {
        if (target_ && target_->Owner().IsActive()) avoided_ = target_;  // it wouldn't fall: try another one first
        target_ = nullptr;
        giveUpAt_ = Time::Now() + 6;
        float best = 1e9f;
        for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
            auto* food = dynamic_cast<ItemInGame_Food*>(item.Get());
            if (!food || !food->ActiveFlag || food == avoided_ || food->Data()->level > run.ZaduLevel()) continue;
            const int* left = run.ItemRequire().Find(food->Data()->id);
            bool isWanted = run.IsCoinMap() || (left && *left > 0);
            float cost = glm::distance(food->Owner().Position(), zadu) + (isWanted ? 0 : 8) + Danger(run, *food);
            if (cost >= best) continue;
            best = cost;
            target_ = food;
        }
        // What is asked for may lie beyond the camera's view.
        unseen_ = zadu;
        float nearest = best;
        for (const auto& item : run.mapController->GetObjectiveItemTransformList()) {
            float distance = glm::distance(item->GetPos(), zadu);
            if (distance >= nearest) continue;
            nearest = distance;
            unseen_ = item->GetPos();
        }
        if (nearest < best && best > 8) target_ = nullptr;
    }

    static float Danger(InGameManager& run, const ItemInGame& near) {
        for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems())
            if (item && item->ActiveFlag && dynamic_cast<ItemInGame_Bomb*>(item.Get()) &&
                glm::distance(item->Owner().Position(), near.Owner().Position()) < 1.5f)
                return 20;
        return 0;
    }

    Ref<ItemInGame_Food> target_, avoided_;
    Vec3 unseen_{0};
    double giveUpAt_ = 0;
};

const ScriptStep autoplay("autoplay within #seconds", [](ScriptWords words) -> Task {
    const double end = Time::UnscaledNow() + words.Number(0);
    while (!(Run() && Run()->CanUpdateGame()) && Time::UnscaledNow() < end) co_await NextFrame();
    Thumb thumb(Stick());
    Player player;
    while (Run() && Run()->CanUpdateGame()) {
        if (Time::UnscaledNow() >= end)
            throw ScriptFailure("the level still runs; objectives left: " + StateValue::Read("objectives").AsText());
        thumb.Push(player.Steer(*Run()));
        co_await NextFrame();
    }
    if (!Run() || Run()->GetStatus() != GameStatus::Win) throw ScriptFailure("the level was not won");
});

}  // namespace
}  // namespace talmo
