/*
 * Plays a level by itself: each call of Steer returns a stick direction, either a random error or
 * the way to the current goal. Choose renews that goal from what FindChoices rates and what Look
 * finds within reach. The goal is the next step of a route, while the target is the item at its
 * end.
 */
#include "gameplay/run/automatic_player.h"

#include <numbers>

#include "engine/core/time.h"
#include "gameplay/hole/growth.h"
#include "gameplay/run/in_game_manager.h"
#include "level/board/map_controller.h"
#include "level/items/item_transform_data.h"
#include "level/loading/in_game_assets_data.h"

namespace talmo {
namespace {

constexpr float kErrs = 0.55f;  // so often that he needs about twice as long as a good player

// Large things fall in one level before the hole is as wide as their props want it.
int LevelFor(const FoodInGameProps& food) { return food.level - (food.level > 2); }

bool MustGrow(InGameManager& run) {
    for (const auto& [id, left] : run.ItemRequire()) {
        const auto* food = left > 0 ? run.inGameAssetsData->GetProps<FoodInGameProps>(id) : nullptr;
        if (food && LevelFor(*food) > run.ZaduLevel()) return true;
    }
    return false;
}

}  // namespace

Vec2 AutomaticPlayer::Steer(InGameManager& run) {
    // An error, or its absence, lasts 0.7 seconds. While one lasts, no goal is looked for.
    if (isClumsy_ && Time::Now() > decideAgainAt_) {
        decideAgainAt_ = Time::Now() + 0.7;
        const float angle = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
        error_ = Random::Range(0.0f, 1.0f) < kErrs ? std::optional(Vec2(std::cos(angle), std::sin(angle))) : std::nullopt;
    }
    if (error_) return *error_;
    const Vec3 zadu = run.ZaduGo()->Position();
    // A choice out of sight has no food to watch, so it counts as gone and the choice is made anew
    // on the next call.
    const bool isGone = !target_ || !target_->Owner().IsActive();
    if (!goal_ || isGone || Time::Now() > lookAgainAt_) Choose(run, zadu);
    const Vec3 way = (goal_ ? *goal_ : zadu) - zadu;
    const float distance = std::hypot(way.x, way.z);
    // The push eases off within 0.3 of the goal: 0.15 away gives half. Without a goal the way is
    // zero and the stick rests.
    return distance < 0.03f ? Vec2(0) : Vec2(way.x, way.z) / std::max(distance, 0.3f);
}

void AutomaticPlayer::Choose(InGameManager& run, Vec3 zadu) {
    lookAgainAt_ = Time::Now() + 0.2;
    std::vector<Choice> choices = FindChoices(run, zadu);
    std::ranges::sort(choices, std::greater(), &Choice::worth);
    goal_ = std::nullopt;
    target_ = nullptr;
    // The careful pass keeps 0.35 of room and passes on each item's level; the daring one keeps
    // 0.05 and passes level 1. The best choice with a route wins, so a careful route to a poor
    // item goes before a daring one to a better item.
    for (const bool dares : {false, true}) {  // what lies by a bomb or in a corner is left for the end
        const HoleReach reach = Look(run, zadu, dares ? 0.05f : 0.35f);
        for (const Choice& choice : choices) {
            if (!(goal_ = reach.NextStepTo(choice.place, dares ? 1 : choice.level))) continue;
            target_ = choice.food;
            return;
        }
    }
    if (choices.empty()) return;
    goal_ = choices.front().place;  // against the edge, as near as the hole comes
    target_ = choices.front().food;
}

std::vector<AutomaticPlayer::Choice> AutomaticPlayer::FindChoices(InGameManager& run, Vec3 zadu) {
    std::vector<Choice> choices;
    const bool mustGrow = MustGrow(run);
    for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
        auto* food = dynamic_cast<ItemInGame_Food*>(item.Get());
        if (!food || !food->ActiveFlag || LevelFor(*food->Data()) > run.ZaduLevel()) continue;
        const int* left = run.ItemRequire().Find(food->Data()->id);
        const bool isWanted = run.IsCoinMap() || (left && *left > 0);
        if (!isWanted && !mustGrow) continue;
        // While the hole must grow, an item nobody asked for with a score of 2 is worth 0.62,
        // against 1.6 for one that is asked for.
        const float worth = (isWanted ? 1.0f : 0.02f) + (mustGrow ? 0.3f * float(food->Data()->score) : 0);
        const Vec3 place = food->Owner().Position();
        // Worth falls quickly with distance: it is divided by 1 at 0.5 away and by 8 at 3.5.
        choices.push_back({place, LevelFor(*food->Data()), worth / std::pow(0.5f + glm::distance(place, zadu), 1.5f), food});
    }
    // The 0.9 lets an asked item in sight go first at equal distance.
    for (const auto& item : run.mapController->GetObjectiveItemTransformList()) {
        const auto* food = run.inGameAssetsData->GetProps<FoodInGameProps>(item->id);
        if (food && LevelFor(*food) <= run.ZaduLevel())
            choices.push_back({item->GetPos(), LevelFor(*food), 0.9f / std::pow(0.5f + glm::distance(item->GetPos(), zadu), 1.5f)});
    }
    return choices;
}

HoleReach AutomaticPlayer::Look(InGameManager& run, Vec3 zadu, float room) {
    // Read once and kept, so one player object fits one level map.
    if (!walls_) walls_ = HoleReach::Walls::Of(*run.mapController->OriginalLevelMapData());
    std::vector<Vec3> bombs;
    const float size = ZaduConfig::GetScaleByLevel(run.ZaduLevel());
    // Half the difference in size is what the edge gains on each side: growing from 1 to 1.4 adds
    // 0.2.
    room += (ZaduConfig::GetScaleByLevel(run.ZaduLevel() + 1) - size) / 2;  // it may grow beside a bomb
    for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
        if (!item || !item->ActiveFlag || !dynamic_cast<ItemInGame_Bomb*>(item.Get())) continue;
        bombs.push_back(item->Owner().Position());
        const Vec3 way = bombs.back() - zadu;
        // Never more room than there is now, or the hole would already stand too close to a bomb.
        // A bomb 1 away from a hole of size 1 leaves 0.48.
        room = std::min(room, std::hypot(way.x, way.z) - size / 2 - 0.02f);
    }
    return HoleReach(*walls_, run.ZaduLevel(), room, std::move(bombs), zadu);
}

}  // namespace talmo
