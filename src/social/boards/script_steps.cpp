// What play scripts read of the ranking that shows.
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/lists/detect_element.h"
#include "engine/script/state.h"
#include "social/boards/board_list.h"
#include "social/boards/leaderboard_controller.h"

namespace talmo {
namespace {

// How many rows it has below its podium, and the player's own row while that stands at the list's edge.
[[maybe_unused]] const StateValue ranking("ranking", [] {
    const auto* list = FindFirst<BoardList>();
    if (!list) return Value();
    Value::Map state;
    state["rows"] = Value(list->list->MaxIndex);
    const auto& own = list->ownRow->detectedElement;
    state["own"] = Value(own && own->Owner().IsActive() ? std::string(own->GetComponent<RankRow>()->txtRank->text) : std::string("-"));
    const auto* page = FindFirst<LeaderboardController>();
    state["secondsLeft"] = Value(page ? page->timeCountDown->TimeCountDown() : 0);  // of the week
    return Value(std::move(state));
});

}  // namespace
}  // namespace talmo
