// How play scripts play a level: through the on-screen stick, as a finger would.
#include <numbers>

#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/picture/camera.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "gameplay/camera/camera_controller.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/hole_reach.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/items/items.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "gameplay/run/run_neighbours.h"
#include "level/board/map_controller.h"
#include "level/items/item_transform_data.h"
#include "level/loading/in_game_assets_data.h"

namespace talmo {
namespace {

// Null while no manager exists, so the states below fall back to defaults and the steps test it
// first. It is asked anew at each use, since a level can end while a step waits for the next
// frame.
InGameManager* Run() { return InGameManager::IsNullUnchecked() ? nullptr : &InGameManager::Instance(); }

// --- State ----------------------------------------------------------------------------------------

const StateValue status("status", [] {
    return Value(Run() ? NameOf(Run()->GetStatus()) : NameOf(GameStatus::Default));
});
const StateValue playing("playing", [] { return Value(Run() ? Run()->GameLevel() : 0); });
const StateValue timeLeft("time", [] { return Value(Run() ? Run()->Clock().TimeLeftDisplay() : 0.0f); });
const StateValue objectives("objectives", [] {
    int left = 0;
    // Counts below zero are taken as zero, so one kind cannot hide what is left of another: 3 and
    // -1 give 3, not 2.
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

    // Meant to be called once a frame: the first call presses and moves, later ones only move. A
    // press that the stick does not hold is counted on the next three calls; the one after them
    // lifts the finger, and the following one presses afresh.
    void Push(Vec2 direction) {
        // What lies over the stick, such as the cover that fades out, may have taken the press: try again.
        if (stick_->IsBlocked() || (down_ && !stick_->IsHeld() && ++unheard_ > 3)) return Lift();
        Rect& area = *Rect::Of(stick_->Owner());
        if (!down_) Input::FeedDown(0, rest_);
        down_ = true;
        // The offset is added in the stick's own coordinates and then turned back to the screen,
        // so a direction of length 1 goes as far as reach at whatever scale the screen has.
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

// For pictures of a whole board.
const ScriptStep look("look from #height", [](ScriptWords words) -> Task {
    if (!Run()) throw ScriptFailure("no level is being played");
    Vec3& offset = Run()->cameraController->virtualCamera->offset;
    offset *= words.Number(0) / offset.y;
    co_await Seconds(0.5);
});

// The player gets the skin, and the hole wears it at once.
const ScriptStep wear("wear #form", [](ScriptWords words) -> Task {
    const int form = int(words.Number(0));
    DataManager& player = DataManager::Instance();
    player.AddSkin(form, true);
    player.Game().skinOwned.UseSkin(form);
    if (Run() && Run()->zaduController) Run()->zaduController->ReplaceZaduSkin(form);
    co_return;
});

// --- Playing by itself ------------------------------------------------------------------------------

// Goes to the nearest item that is asked for. While one of those is still too large for the hole, everything that
// makes it grow counts too. Ways lead around the bombs. A clumsy one errs half of the time: it goes anywhere then,
// and sees no bomb.
class Player {
public:
    explicit Player(bool isClumsy) : isClumsy_(isClumsy) {}

    // Gives a stick direction of length 1 at most. An error goes before any goal; otherwise the
    // goal is kept until 0.2 seconds have passed or its item is gone. A goal out of sight has no
    // target_, so it is chosen anew each frame.
    Vec2 Steer(InGameManager& run) {
        if (isClumsy_ && Time::Now() > decideAgainAt_) {
            decideAgainAt_ = Time::Now() + 0.7;
            const float angle = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
            error_ = Random::Range(0, 2) ? std::optional(Vec2(std::cos(angle), std::sin(angle))) : std::nullopt;
        }
        if (error_) return *error_;
        const Vec3 zadu = run.ZaduGo()->Position();
        const bool isGone = !target_ || !target_->Owner().IsActive();
        if (!goal_ || isGone || Time::Now() > lookAgainAt_) Choose(run, zadu);
        const Vec3 way = (goal_ ? *goal_ : zadu) - zadu;
        const float distance = std::hypot(way.x, way.z);
        // Full push from 0.3 away, less inside that and none within 0.03, so the hole does not
        // shake about its goal: at 0.15 the stick is pushed half way.
        return distance < 0.03f ? Vec2(0) : Vec2(way.x, way.z) / std::max(distance, 0.3f);
    }

private:
    struct Choice {
        Vec3 place{0};
        int level = 1;
        float worth = 0;
        ItemInGame_Food* food = nullptr;  // none: out of the camera's sight
    };

    // Takes the choice of highest worth that has a way to it. The first pass asks for a wide
    // margin, the second for a narrow one and passes level 1 for each choice. With no choices
    // goal_ stays empty and Steer stands still.
    void Choose(InGameManager& run, Vec3 zadu) {
        lookAgainAt_ = Time::Now() + 0.2;
        std::vector<Choice> choices = FindChoices(run, zadu);
        std::ranges::sort(choices, std::greater(), &Choice::worth);
        goal_ = std::nullopt;
        target_ = nullptr;
        for (const bool dares : {false, true}) {  // what lies by a bomb or in a corner is left for the end
            const HoleReach reach = Look(run, zadu, dares ? 0.05f : 0.35f);
            for (const Choice& choice : choices) {
                // The assignment is wanted: goal_ is the next step on the way, not the item
                // itself, and a failed try leaves it empty.
                if (!(goal_ = reach.NextStepTo(choice.place, dares ? 1 : choice.level))) continue;
                target_ = choice.food;
                return;
            }
        }
        if (choices.empty()) return;
        goal_ = choices.front().place;  // against the edge, as near as the hole comes
        target_ = choices.front().food;
    }

    std::vector<Choice> FindChoices(InGameManager& run, Vec3 zadu) {
        std::vector<Choice> choices;
        const bool mustGrow = MustGrow(run);
        for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
            auto* food = dynamic_cast<ItemInGame_Food*>(item.Get());
            if (!food || !food->ActiveFlag || LevelFor(*food->Data()) > run.ZaduLevel()) continue;
            const int* left = run.ItemRequire().Find(food->Data()->id);
            const bool isWanted = run.IsCoinMap() || (left && *left > 0);
            if (!isWanted && !mustGrow) continue;
            // While the hole must grow, score counts for both sorts: a score of 2 makes a wanted
            // item 1.6 and another 0.62. Otherwise only wanted items come this far, at 1.
            const float worth = (isWanted ? 1.0f : 0.02f) + (mustGrow ? 0.3f * float(food->Data()->score) : 0);
            const Vec3 place = food->Owner().Position();
            // Worth falls with distance: it is divided by 1 at 0.5 away and by 8 at 3.5. The added
            // 0.5 keeps the divisor above zero when the hole is right at the item.
            choices.push_back({place, LevelFor(*food->Data()), worth / std::pow(0.5f + glm::distance(place, zadu), 1.5f), food});
        }
        // These have no object to follow, so food stays null. The 0.9 puts them just behind a
        // wanted item in sight at the same distance.
        for (const auto& item : run.mapController->GetObjectiveItemTransformList()) {
            const auto* food = run.inGameAssetsData->GetProps<FoodInGameProps>(item->id);
            if (food && LevelFor(*food) <= run.ZaduLevel())
                choices.push_back({item->GetPos(), LevelFor(*food), 0.9f / std::pow(0.5f + glm::distance(item->GetPos(), zadu), 1.5f)});
        }
        return choices;
    }

    // Large things fall in one level before the hole is as wide as their props want it.
    static int LevelFor(const FoodInGameProps& food) { return food.level - (food.level > 2); }

    static bool MustGrow(InGameManager& run) {
        for (const auto& [id, left] : run.ItemRequire()) {
            const auto* food = left > 0 ? run.inGameAssetsData->GetProps<FoodInGameProps>(id) : nullptr;
            if (food && LevelFor(*food) > run.ZaduLevel()) return true;
        }
        return false;
    }

    HoleReach Look(InGameManager& run, Vec3 zadu, float room) {
        // Built once and kept, so a Player serves one level only; PlayUntil makes a new one for
        // each run.
        if (!walls_) walls_ = HoleReach::Walls::Of(*run.mapController->OriginalLevelMapData());
        std::vector<Vec3> bombs;
        const float size = ZaduConfig::GetScaleByLevel(run.ZaduLevel());
        // Half the growth is added, as the margin is taken from the edge: a scale of 1 now and 1.4
        // at the next level adds 0.2.
        room += (ZaduConfig::GetScaleByLevel(run.ZaduLevel() + 1) - size) / 2;  // it may grow beside a bomb
        for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
            if (!item || !item->ActiveFlag || !dynamic_cast<ItemInGame_Bomb*>(item.Get())) continue;
            bombs.push_back(item->Owner().Position());
            const Vec3 way = bombs.back() - zadu;
            // A hole already closer to a bomb than the margin gets a smaller one, so that its own
            // place stays outside: with size 1 and a bomb 0.8 away, room is 0.28 at most. The
            // nearest bomb sets it for all of them.
            room = std::min(room, std::hypot(way.x, way.z) - size / 2 - 0.02f);
        }
        return HoleReach(*walls_, run.ZaduLevel(), room, std::move(bombs), zadu);
    }

    bool isClumsy_;
    std::optional<Vec2> error_;
    double decideAgainAt_ = 0;
    Ref<ItemInGame_Food> target_;
    std::optional<Vec3> goal_;
    double lookAgainAt_ = 0;
    std::optional<HoleReach::Walls> walls_;
};

// True when the level ended in time.
Task PlayUntil(double end, bool& ended, bool isClumsy = false) {
    while (!(Run() && Run()->CanUpdateGame()) && Time::UnscaledNow() < end) co_await NextFrame();
    // Throws when there is still no stick after the wait, which fails the step if no level opened
    // in time.
    Thumb thumb(Stick());
    Player player(isClumsy);
    while (Run() && Run()->CanUpdateGame() && Time::UnscaledNow() < end) {
        if (Run()->IsPausing()) LevelExtras::doAsTold();
        thumb.Push(player.Steer(*Run()));
        co_await NextFrame();
    }
    ended = !Run() || !Run()->CanUpdateGame();
}

const ScriptStep autoplay("autoplay within #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended);
    // Running out of time and losing fail with different messages, so the status is read only once
    // the level has ended.
    if (!ended) throw ScriptFailure("the level still runs; objectives left: " + StateValue::Read("objectives").AsText());
    if (!Run() || Run()->GetStatus() != GameStatus::Win) throw ScriptFailure("the level was not won");
});

const ScriptStep playOn("autoplay for #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended);
});

const ScriptStep playClumsily("autoplay clumsily for #seconds", [](ScriptWords words) -> Task {
    bool ended = false;
    co_await PlayUntil(Time::UnscaledNow() + words.Number(0), ended, true);
});

}  // namespace
}  // namespace talmo
