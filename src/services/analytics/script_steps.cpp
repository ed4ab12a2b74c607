#include "engine/core/http.h"
#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "services/analytics/log_send_service.h"

namespace talmo {
namespace {

// The first part of the story that no record tells after the ones before it; empty when it is told to its end.
std::string MissingFrom(const Value& records, std::string_view story) {
    std::size_t record = 0;
    for (std::size_t from = 0; from <= story.size();) {
        const std::size_t to = std::min(story.find(" > ", from), story.size());
        const std::string part(story.substr(from, to - from));
        while (record < records.Items().size() && Json::Print(records.Items()[record]).find(part) == part.npos) ++record;
        if (record++ == records.Items().size()) return part;
        from = to + 3;
    }
    return "";
}

// Texts from the records that the analytics service has, in the order of those records:
//     until analytics tell "start_level_1" > "status$":1 within 900
const ScriptStep tell("until analytics tell $story within #seconds", [](ScriptWords words) -> Task {
    const double end = Time::UnscaledNow() + words.Number(1);
    std::string missing;
    do {
        auto answer = std::make_shared<std::optional<HttpResponse>>();
        HttpRequest question;
        question.url = LogSendService::Host() + "/event-log-v2";
        Http::Send(question, [answer](HttpResponse response) { *answer = std::move(response); });
        while (!*answer) co_await NextFrame();
        Value records;
        if (!(*answer)->IsSuccess() || Json::Parse((*answer)->body, records)) missing = "an answer";
        else missing = MissingFrom(records, words.Text(0));
        if (missing.empty()) co_return;
        co_await RealSeconds(1);
    } while (Time::UnscaledNow() < end);
    throw ScriptFailure("missing: " + missing);
});

}  // namespace
}  // namespace talmo
