/*
 * Shows a jointed figure as a tree of objects and plays animations on it. Public calls go through
 * Ready, which builds the State for the present figure name and builds it anew when that name
 * changes. Time runs in Advance, which moves the tracks on; Show then has Poses mix them and
 * writes the result to the joints and graphics. Dress settles what a part looks like, from its
 * skin, a keyed picture or a replacement. It only notes the colour, so a Show has to follow it.
 */
#include "engine/motion/figure.h"

#include <deque>
#include <map>

#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/motion/figure_data.h"
#include "engine/ui/graphic.h"

namespace talmo {

DESCRIBE(Figure)

static const Templates::Trial skins(Figure::StaticType(), [](Component& component) {
    // Refuses a template whose skin its figure doesn't have. With either name empty there is
    // nothing to compare.
    const Figure& figure = static_cast<Figure&>(component);
    if (!figure.figure.empty() && !figure.skin.empty() && !FigureData::Get(figure.figure)->skins.Has(figure.skin))
        throw std::invalid_argument("the figure " + figure.figure + " has no skin " + figure.skin);
});

// All that belongs to one built figure. The parts stand in the order of data->parts, so one index
// serves both.
struct Figure::State {
    struct Part {
        Ref<Rect> joint;  // turns and moves; parts under it hang on it
        Ref<Rect> look;   // what is seen of it
        Sprite replacement;
        Vec2 replacementScale{1}, replacementOffset{0};
        const Sprite* keyed = nullptr;  // the picture that an animation shows at present
        // The look's own colour, before tint and alpha. Show multiplies from it each time, so that
        // fades don't pile up.
        Color color;
    };
    struct TrackState {
        // Held by pointer, so that a FigureTrack handed out by Queue keeps its address when it
        // moves up from the queue.
        std::unique_ptr<FigureTrack> now;
        std::deque<std::unique_ptr<FigureTrack>> queue;
    };

    std::string name;
    std::shared_ptr<const FigureData> data;
    Ref<GameObject> frame;
    std::vector<Part> parts;
    // Sorted by number: Poses goes through it upwards, which lets higher tracks override lower
    // ones.
    std::map<int, TrackState> tracks;

    void Build(GameObject& owner);
    FigureLook LookOf(const std::string& part, const std::string& skin) const;
    void Dress(std::size_t index, const std::string& skin);
    void Show(Figure& figure);
    std::vector<FigurePose> Poses() const;
};

namespace {

constexpr const char* kFrameName = "Figure parts";

Ref<Rect> MakeRect(const std::string& name, GameObject* parent) {
    return GameObject::Create(name, parent)->AddComponent<Rect>();
}

template <class T> T* Shown(GameObject& object, bool shown) {
    // The component is added only when it is needed; one that is already there is switched off,
    // not removed.
    T* graphic = shown ? object.GetOrAddComponent<T>() : object.GetComponent<T>();
    if (graphic) {
        graphic->touchable = false;
        graphic->SetEnabled(shown);
    }
    return graphic;
}

}  // namespace

void Figure::State::Build(GameObject& owner) {
    if (GameObject* copied = owner.Find(kFrameName)) DestroyNow(copied);  // another figure's, or the object is a copy of a living one
    frame = &MakeRect(kFrameName, &owner)->Owner();
    for (const auto& [name, part] : data->parts) {
        // The parent is already in parts, because FigureData::Get lets a part hang only under one
        // that stands before it.
        GameObject* parent =
            part.under.empty() ? frame.Get() : &parts[data->PartIndex(part.under)].joint->Owner();
        Part made;
        made.joint = MakeRect(name, parent);
        made.look = MakeRect("Look", &made.joint->Owner());
        made.look->pivot = part.pivot;
        // Takes the place of the parent's look among its siblings, so that it is drawn before that
        // look and ends up behind it.
        if (part.behind && !part.under.empty())
            made.joint->Owner().SetSiblingIndex(
                parts[data->PartIndex(part.under)].look->Owner().SiblingIndex());
        parts.push_back(made);
    }
}

FigureLook Figure::State::LookOf(const std::string& part, const std::string& skin) const {
    const FigurePart& plain = *data->parts.Find(part);
    FigureLook look = plain;
    // The borrowed colour comes before the skin's own changes, so a skin can still give this part
    // another one. The recursion ends because dyedLike must name an earlier part.
    if (!plain.dyedLike.empty()) look.color = LookOf(plain.dyedLike, skin).color;
    if (const auto* looks = data->skins.Find(skin))
        if (const FigureLook* changes = looks->Find(part)) look.Take(*changes);
    return look;
}

void Figure::State::Dress(std::size_t index, const std::string& skin) {
    Part& dressed = parts[index];
    if (!dressed.look) return;
    FigureLook look = LookOf(data->parts.Entries()[index].first, skin);
    // The order decides: a picture from SetPicture beats a keyed one, and that beats the skin's.
    if (dressed.keyed) look.picture = *dressed.keyed;
    if (dressed.replacement) look.picture = dressed.replacement;

    GameObject& object = dressed.look->Owner();
    object.SetActive(!look.hidden.value_or(false));
    if (Box* box = Shown<Box>(object, look.box.has_value())) {
        box->style = look.box.value_or("");
        box->radius = look.radius;
    }
    if (Image* image = Shown<Image>(object, look.picture.has_value()))
        image->sprite = look.picture.value_or(Sprite());
    dressed.color = look.color.value_or(Color{});
    // Without a size of its own a part is as large as its picture, and without a picture it is 0.
    // Scale and offset of a replacement touch only the look, so parts hanging on the joint stay
    // put.
    Vec2 size = look.size.value_or(look.picture ? look.picture->Size() : Vec2(0));
    dressed.look->size = size * (dressed.replacement ? dressed.replacementScale : Vec2(1));
    dressed.look->position = dressed.replacement ? dressed.replacementOffset : Vec2(0);
}

std::vector<FigurePose> Figure::State::Poses() const {
    std::vector<FigurePose> poses(parts.size());
    for (const auto& [number, track] : tracks) {
        if (!track.now) continue;
        // Find can't miss here: Play and Queue let only animations through that the data has.
        for (const auto& channel : data->animations.Find(track.now->animation)->channels) {
            FigurePose& pose = poses[channel.part];
            // Channels overwrite and don't add up, so a higher track wins only for the values that
            // it keys.
            if (channel.apply) channel.apply(pose, channel.curve.At(track.now->time));
            for (const auto& [time, picture] : channel.pictures)
                if (time <= track.now->time) pose.picture = &picture;
        }
    }
    return poses;
}

void Figure::State::Show(Figure& figure) {
    // The smaller ratio makes the whole figure fit: 400 by 400 units in a rectangle of 200 by 300
    // are scaled by 0.5. A rectangle without area leaves the scale as it is.
    if (Rect* rect = figure.GetComponent<Rect>(); frame && rect && rect->Width() > 0 && rect->Height() > 0)
        frame->SetLocalScale(std::min(rect->Width() / data->size.x, rect->Height() / data->size.y));
    std::vector<FigurePose> poses = Poses();
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const FigurePart& part = data->parts.Entries()[i].second;
        const FigurePose& pose = poses[i];
        Part& shown = parts[i];
        if (!shown.look) continue;  // somebody destroyed it
        shown.joint->position = part.at + Vec2(pose.x, pose.y);
        shown.joint->Owner().SetLocalEuler({0, 0, part.turn + pose.turn});
        shown.joint->Owner().SetLocalScale({pose.scaleX, pose.scaleY, 1});
        // Dress reads keyed, so the new picture is stored first. Dressing again only on a change
        // spares the work in other frames.
        if (std::exchange(shown.keyed, pose.picture) != pose.picture) Dress(i, figure.skin);
        const Color &a = shown.color, &b = figure.color;
        for (Graphic* graphic : shown.look->Owner().GetComponents<Graphic>())
            graphic->color = {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a * pose.alpha};
    }
}

// Both are defined here because unique_ptr needs the complete State to destroy it.
Figure::Figure() = default;
Figure::~Figure() = default;

Figure::State& Figure::Ready() {
    // Another name in figure is noticed at the next call. Tracks, queues and replaced pictures go
    // with the old State, and so do the FigureTrack pointers handed out before.
    if (state_ && state_->name == figure) return *state_;
    state_ = std::make_unique<State>();
    state_->name = figure;
    static const auto none = std::make_shared<const FigureData>();
    state_->data = figure.empty() ? none : FigureData::Get(figure);
    state_->Build(Owner());
    // SetSkin calls Ready again; that returns at once because state_ and its name are already set.
    SetSkin(skin);
    return *state_;
}

FigureTrack* Figure::Play(std::string_view animation, bool loop, int track) {
    State& state = Ready();
    // A missing animation leaves the track and its queue as they were.
    if (!HasAnimation(animation)) return nullptr;
    auto& playing = state.tracks[track];
    playing.queue.clear();
    playing.now =
        std::make_unique<FigureTrack>(FigureTrack{.animation = std::string(animation), .loop = loop});
    state.Show(*this);
    return playing.now.get();
}

FigureTrack* Figure::Queue(std::string_view animation, bool loop, int track) {
    // An animation that has ended but holds its last picture still counts as playing; the queued
    // one follows at the next Advance.
    if (!Track(track)) return Play(animation, loop, track);
    if (!HasAnimation(animation)) return nullptr;
    auto& queue = state_->tracks[track].queue;
    queue.push_back(
        std::make_unique<FigureTrack>(FigureTrack{.animation = std::string(animation), .loop = loop}));
    return queue.back().get();
}

void Figure::Stop(int track) {
    Ready().tracks.erase(track);
    state_->Show(*this);
}

void Figure::StopAll() {
    Ready().tracks.clear();
    state_->Show(*this);
}

FigureTrack* Figure::Track(int track) {
    State& state = Ready();
    // Looks without operator[], which would add an empty track for each number asked about.
    auto found = state.tracks.find(track);
    return found == state.tracks.end() ? nullptr : found->second.now.get();
}

bool Figure::HasAnimation(std::string_view animation) { return Ready().data->animations.Has(animation); }

float Figure::Length(std::string_view animation) {
    const FigureAnimation* found = Ready().data->animations.Find(animation);
    return found ? found->length : 0;
}

bool Figure::HasSkin(std::string_view name) { return Ready().data->skins.Has(name); }

void Figure::SetSkin(std::string_view name) {
    State& state = Ready();
    // An empty name is allowed and shows the parts as they are without a skin.
    if (!name.empty() && !state.data->skins.Has(name)) return;
    skin = name;
    for (std::size_t i = 0; i < state.parts.size(); ++i) state.Dress(i, skin);
    state.Show(*this);
}

void Figure::SetPicture(std::string_view name, const Sprite& picture, Vec2 scale, Vec2 offset) {
    State& state = Ready();
    std::size_t index = state.data->PartIndex(name);
    // PartIndex gives the number of parts for an unknown name.
    if (index == state.parts.size()) return;
    state.parts[index].replacement = picture;
    state.parts[index].replacementScale = scale;
    state.parts[index].replacementOffset = offset;
    state.Dress(index, skin);
    state.Show(*this);
}

GameObject* Figure::Part(std::string_view name) {
    State& state = Ready();
    std::size_t index = state.data->PartIndex(name);
    const Rect* joint = index < state.parts.size() ? state.parts[index].joint.Get() : nullptr;
    return joint ? &joint->Owner() : nullptr;
}

void Figure::Advance(float seconds) {
    State& state = Ready();
    OneShotList completed;  // called last: they may play something else, or destroy the figure
    Ref<Figure> self(this);
    for (auto& [number, track] : state.tracks) {
        // Each turn uses up part of the step, and what is left goes to the next round or the
        // queued animation.
        for (float left = seconds; track.now;) {
            FigureTrack& now = *track.now;
            float length = Length(now.animation);
            // Only now is the speed known that the caller set after Play; going backwards starts
            // at the end.
            if (!std::exchange(now.begun, true) && now.speed < 0) now.time = length;
            float time = now.time + left * now.speed;
            bool isOver = now.speed < 0 ? time <= 0 : time >= length;
            now.time = std::clamp(time, 0.0f, length);
            if (!isOver) now.over = false;
            // An ended animation that holds, with nothing queued, stops here, so its end isn't
            // reported in every frame. Setting its time back clears over, and it can end again.
            if (!isOver || (now.over && track.queue.empty())) break;
            // The time beyond the end: with length 1, time 0.9, speed 2 and 0.3 left, time gets to
            // 1.5, and 0.5 / 2 = 0.25 seconds remain.
            left = now.speed != 0 ? std::abs((time - now.time) / now.speed) : 0;
            // The call and the name are copied, since the track may be gone when they run.
            completed.Add([self, call = now.onComplete] {
                if (self && call) call();
            });
            completed.Add([self, name = now.animation] {
                if (self) self->onComplete.RaiseGuarded(name);
            });
            // Checked before loop, so a looping animation gives way at the end of its round. After
            // the move, now refers to a destroyed track.
            if (!track.queue.empty()) {
                track.now = std::move(track.queue.front());
                track.queue.pop_front();
            } else if (now.loop && length > 0) {
                now.time = now.speed < 0 ? length : 0;
                // Whole rounds are dropped: 2.5 seconds left over at length 1 and speed 1 become
                // 0.5, and the end is reported once for them. A loop of length 0 would never get
                // done, so it holds instead.
                left = std::fmod(left * std::abs(now.speed), length) / std::abs(now.speed);
            } else {
                now.over = true;  // holds its last picture
            }
        }
    }
    state.Show(*this);
    // Nothing may touch state or this after it, as a callback can destroy the figure or swap its
    // State.
    completed.Run();
}

void Figure::OnEnable() {
    Ready();
    // Starts from the beginning each time the object is enabled, dropping what track 0 played or
    // had queued.
    if (!startAnimation.empty()) Play(startAnimation, startLoop);
}

void Figure::OnUpdate() {
    if (speed != 0) Advance((realTime ? Time::UnscaledDelta() : Time::Delta()) * speed);
}

}  // namespace talmo
