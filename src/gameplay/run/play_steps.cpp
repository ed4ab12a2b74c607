// How play scripts play a level: through the on-screen stick, as a finger would.
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "gameplay/hole/growth.h"
#include "gameplay/items/items.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "level/board/map_controller.h"
#include "level/items/item_transform_data.h"
#include "level/loading/in_game_assets_data.h"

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

// Goes to the nearest item that is asked for. While one of those is still too large for the hole, everything that
// makes it grow counts too. Bombs are passed at a distance.
class Player {
public:
    Vec2 Steer(InGameManager& run) {
        const Vec3 zadu = run.ZaduGo()->Position();
        FindBombs(run);
        if (!target_ || !target_->Owner().IsActive() || Time::Now() > giveUpAt_) Choose(run, zadu);
        const Vec3 goal = target_ ? target_->Owner().Position() : unseen_;
        const Vec2 way{goal.x - zadu.x, goal.z - zadu.z};
        const float distance = glm::length(way);
        return distance < 0.05f ? Vec2(0) : PastBombs({zadu.x, zadu.z}, way / std::max(distance, 0.3f));
    }

private:
    void Choose(InGameManager& run, Vec3 zadu) {
        ItemInGame_Food* stubborn = target_ && target_->Owner().IsActive() ? target_.Get() : nullptr;
        target_ = nullptr;
        giveUpAt_ = Time::Now() + 6;
        const bool mustGrow = MustGrow(run);
        float best = 0;
        for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
            auto* food = dynamic_cast<ItemInGame_Food*>(item.Get());
            if (!food || !food->ActiveFlag || food->Data()->level > run.ZaduLevel()) continue;
            const Vec3 place = food->Owner().Position();
            const int* left = run.ItemRequire().Find(food->Data()->id);
            const bool isWanted = run.IsCoinMap() || (left && *left > 0);
            float worth = (isWanted ? 1.0f : 0.02f) + (mustGrow ? 0.3f * float(food->Data()->score) : 0);
            if (IsByBomb({place.x, place.z}) || food == stubborn) worth *= 0.001f;
            worth /= 0.5f + glm::distance(place, zadu);
            if (worth <= best) continue;
            best = worth;
            target_ = food;
        }
        // What is asked for may lie beyond the camera's view.
        unseen_ = zadu;
        float nearest = 1e9f;
        for (const auto& item : run.mapController->GetObjectiveItemTransformList()) {
            const float distance = glm::distance(item->GetPos(), zadu);
            if (distance >= nearest) continue;
            nearest = distance;
            unseen_ = item->GetPos();
        }
        if (1 / (0.5f + nearest) > best) target_ = nullptr;
    }

    static bool MustGrow(InGameManager& run) {
        for (const auto& [id, left] : run.ItemRequire()) {
            const auto* food = left > 0 ? run.inGameAssetsData->GetProps<FoodInGameProps>(id) : nullptr;
            if (food && food->level > run.ZaduLevel()) return true;
        }
        return false;
    }

    // --- Bombs

    void FindBombs(InGameManager& run) {
        reach_ = ZaduConfig::GetScaleByLevel(run.ZaduLevel()) * 0.6f + 0.5f;
        bombs_.clear();
        for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
            if (!item || !item->ActiveFlag || !dynamic_cast<ItemInGame_Bomb*>(item.Get())) continue;
            const Vec3 place = item->Owner().Position();
            bombs_.push_back({place.x, place.z});
        }
    }
    bool IsByBomb(Vec2 place) const {
        return std::ranges::any_of(bombs_, [&](Vec2 bomb) { return glm::distance(bomb, place) < reach_; });
    }
    // Along a circle around a bomb that lies in the way.
    Vec2 PastBombs(Vec2 from, Vec2 way) const {
        for (const Vec2 bomb : bombs_) {
            const Vec2 offset = bomb - from;
            const float distance = glm::length(offset);
            if (distance > reach_ + 0.6f || distance < 0.01f || glm::dot(offset, way) <= 0) continue;
            const Vec2 toBomb = offset / distance, aside{-toBomb.y, toBomb.x};
            const float side = glm::dot(way, aside) < 0 ? -1.0f : 1.0f;
            way = glm::normalize(side * aside - toBomb * std::clamp(reach_ - distance, 0.0f, 1.0f) * 3.0f);
        }
        return way;
    }

    Ref<ItemInGame_Food> target_;
    Vec3 unseen_{0};
    double giveUpAt_ = 0;
    std::vector<Vec2> bombs_;
    float reach_ = 0;  // nearer to a bomb the hole would take it
};

// True when the level ended in time.
Task PlayUntil(double end, bool& ended) {
    while (!(Run() && Run()->CanUpdateGame()) && Time::UnscaledNow() < end) co_await NextFrame();
    Thumb thumb(Stick());
    Player player;
    while (Run() && Run()->CanUpdateGame() && Time::UnscaledNow() < end) {
        thumb.Push(player.Steer(*Run()));
        co_await NextFrame();
    }
    ended = !Run() || !Run()->CanUpdateGame();
}

const ScriptStep autoplay("autoplay within #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended);
    if (!ended) throw ScriptFailure("the level still runs; objectives left: " + StateValue::Read("objectives").AsText());
    if (!Run() || Run()->GetStatus() != GameStatus::Win) throw ScriptFailure("the level was not won");
});

const ScriptStep playOn("autoplay for #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended);
});

}  // namespace
}  // namespace talmo
