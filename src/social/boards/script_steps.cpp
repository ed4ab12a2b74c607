// What play scripts read of the ranking that shows.
#include "app/lists/detect_element.h"
#include "engine/script/state.h"
#include "social/boards/board_list.h"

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
    return Value(std::move(state));
});

}  // namespace
}  // namespace talmo
