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

// What the messages say, the newest first.
[[maybe_unused]] const StateValue chat("chat", [] {
    Value::List shown;
    if (const auto* list = FindFirst<MessageList>())
        for (std::size_t i = 0; const TeamMessageUIBase* view = list->ViewOf(i); ++i)
            shown.push_back(view->data.Is(RoomMessageType::TEXT) ? view->data.room_message_content : view->data.room_message_type);
    return Value(std::move(shown));
});

const ScriptStep tap("in message #place tap $part", [](ScriptWords words) -> Task {
    const auto* list = FindFirst<MessageList>();
    TeamMessageUIBase* view = list ? list->ViewOf(std::size_t(words.Number(1))) : nullptr;
    GameObject* part = view ? view->Owner().FindDeep(words.Text(1)) : nullptr;
    std::string why = "there is none";
    const auto point = part ? Finger::PointOn(*part, why) : std::nullopt;
    if (!point) throw ScriptFailure(why);
    co_await Finger::Press(*point);
});

}  // namespace
}  // namespace talmo
