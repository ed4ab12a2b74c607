// A player without patience, for what nobody thinks of: touches whatever takes a touch, in any order and at any moment, also
// while the network comes and goes. Many seeds find more than a long run.
#include "engine/core/http.h"
#include "engine/core/run_options.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/controls.h"
#include "engine/ui/finger.h"
#include "engine/ui/text_field.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo {
namespace {

// Where a finger reaches something of this kind.
template <class Kind>
std::vector<Vec2> PointsOn() {
    std::vector<Vec2> points;
    for (Component* component : FindAll(Component::StaticType(), false)) {
        std::string why;
        const auto* control = dynamic_cast<Control*>(component);
        if (!dynamic_cast<Kind*>(component) || (control && !control->IsInteractable())) continue;
        if (const auto point = Finger::PointOn(component->Owner(), why)) points.push_back(*point);
    }
    return points;
}

Vec2 OneOf(const std::vector<Vec2>& points) { return points[std::size_t(Random::Range(0, int(points.size())))]; }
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

// Half of the swipes begin where something can be drawn along, as a lesson may want just that: the pinball's plunger.
Task Swipe() {
    const auto handles = Random::Range(0, 2) == 0 ? PointsOn<DragListener>() : std::vector<Vec2>();
    co_await Glide(handles.empty() ? Anywhere() : OneOf(handles), Anywhere(), Random::Range(2, 40));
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
    const bool hasNetwork = !Run::Options().offline;
    double lastChoice = Time::UnscaledNow();
    while (Time::UnscaledNow() < end) {
        const std::vector<Vec2> points = PointsOn<Control>();
        if (!points.empty() || IsPlaying()) lastChoice = Time::UnscaledNow();
        else if (Time::UnscaledNow() > lastChoice + kPatience)
            throw ScriptFailure("nothing can be touched any more; popups: " + StateValue::Read("popups").AsText());
        const int chance = Random::Range(0, 100);
        if (IsPlaying() && chance < 8) InGameManager::Instance().AutoWin();
        else if (chance < 18 || points.empty()) co_await Swipe();
        else if (chance == 99) Device::SetOnline(hasNetwork && !Device::IsOnline());
        else co_await Finger::Press(OneOf(points));
        WriteWhereAsked();
        const bool waits = Random::Range(0, 10) > 6;
        for (int frames = waits ? Random::Range(20, 120) : Random::Range(0, 12); frames > 0; --frames) co_await NextFrame();
    }
    Device::SetOnline(hasNetwork);
});

}  // namespace
}  // namespace talmo
