// A player without patience, for what nobody thinks of: touches whatever takes a touch, in any order and at any moment, also
// while the network comes and goes. Many seeds find more than a long run.
#include "engine/core/http.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/controls.h"
#include "engine/ui/finger.h"
#include "engine/ui/text_field.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo {
namespace {

std::vector<Vec2> TouchPoints() {
    std::vector<Vec2> points;
    for (const Type* type : {&Button::StaticType(), &Toggle::StaticType(), &TextField::StaticType()})
        for (Component* component : FindAll(*type, false)) {
            std::string why;
            const auto* control = dynamic_cast<Control*>(component);
            if (control && !control->IsInteractable()) continue;
            if (const auto point = Finger::PointOn(component->Owner(), why)) points.push_back(*point);
        }
    return points;
}

Vec2 Anywhere() { return Vec2(Random::Range(0.0f, 1.0f), Random::Range(0.0f, 1.0f)) * Vec2(Frame::Size()); }

bool IsPlaying() { return !InGameManager::IsNullUnchecked() && InGameManager::Instance().CanUpdateGame(); }

Task Glide(Vec2 from, Vec2 to, int frames) {
    Input::FeedDown(0, from);
    for (int i = 0; i < frames; ++i) {
        co_await NextFrame();
        Input::FeedMove(0, glm::mix(from, to, float(i) / float(frames)));
    }
    Input::FeedUp(0, to);
    co_await NextFrame();
}

void WriteWhereAsked() {
    GameObject* field = Input::Selected();
    if (!field || !field->GetComponent<TextField>()) return;
    Input::FeedText(Random::Range(0, 2) == 0 ? "Ünal <b>{0}" : "12");
    Input::FeedKey(Key::Enter, true);
    Input::FeedKey(Key::Enter, false);
}

const ScriptStep touchAnything("touch anything for #seconds", [](ScriptWords words) -> Task {
    constexpr double kPatience = 150;  // a lesson may want one certain swipe
    const double end = Time::UnscaledNow() + words.Number(0);
    double lastChoice = Time::UnscaledNow();
    while (Time::UnscaledNow() < end) {
        const std::vector<Vec2> points = TouchPoints();
        if (!points.empty() || IsPlaying()) lastChoice = Time::UnscaledNow();
        else if (Time::UnscaledNow() > lastChoice + kPatience)
            throw ScriptFailure("nothing can be touched any more; popups: " + StateValue::Read("popups").AsText());
        const int chance = Random::Range(0, 100);
        if (IsPlaying() && chance < 8) InGameManager::Instance().AutoWin();
        else if (chance < 18 || points.empty()) co_await Glide(Anywhere(), Anywhere(), Random::Range(2, 40));
        else if (chance == 99) Device::SetOnline(!Device::IsOnline());
        else co_await Finger::Press(points[std::size_t(Random::Range(0, int(points.size())))]);
        WriteWhereAsked();
        const bool waits = Random::Range(0, 10) > 6;
        for (int frames = waits ? Random::Range(20, 120) : Random::Range(0, 12); frames > 0; --frames) co_await NextFrame();
    }
    Device::SetOnline(true);
});

}  // namespace
}  // namespace talmo
