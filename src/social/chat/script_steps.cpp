// Play scripts in a team's chat. Messages count from the foot, from 0 on.
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/finger.h"
#include "social/chat/message_list.h"
#include "social/chat/message_views.h"

namespace talmo {
namespace {

[[maybe_unused]] const StateValue team("team", [] { return DataManager::IsNull() ? Value() : Value(DataManager::Instance().User().team_code); });

// What the newest message says, or its kind.
[[maybe_unused]] const StateValue lastMessage("lastMessage", [] {
    const auto* list = FindFirst<MessageList>();
    const TeamMessageUIBase* view = list ? list->ViewOf(0) : nullptr;
    if (!view) return Value();
    return Value(view->data.Is(RoomMessageType::TEXT) ? view->data.room_message_content : view->data.room_message_type);
});

// The list may still be on its way to the newest one.
const ScriptStep tap("in message #place tap $part", [](ScriptWords words) -> Task {
    const double end = Time::UnscaledNow() + 5;
    for (;; co_await NextFrame()) {
        const auto* list = FindFirst<MessageList>();
        TeamMessageUIBase* view = list ? list->ViewOf(std::size_t(words.Number(0))) : nullptr;
        GameObject* part = view ? view->Owner().FindDeep(words.Text(1)) : nullptr;
        std::string why = "there is none";
        if (const auto point = part ? Finger::PointOn(*part, why) : std::nullopt) co_return co_await Finger::Press(*point);
        if (Time::UnscaledNow() > end) throw ScriptFailure(why);
    }
});

}  // namespace
}  // namespace talmo
