/*
 * Moves, creates and drops the particles of one effect, and queues them for drawing in the world.
 * OnUpdate drives Step, which ages the living ones, then emits new ones while the state is
 * Flowing, and ends at Stopped once the flow is over and none are left. Look() makes this object's
 * copy of the effect; Emit, Collect and the ColorOf group read that copy directly, which works
 * because no particle exists before Step has called Look(). On a canvas Collect does nothing, and
 * a CanvasParticles component is added instead.
 */
#include "engine/picture/particles.h"

#include "engine/core/content.h"
#include "engine/core/time.h"
#include "engine/picture/render_queue.h"
#include "engine/ui/canvas_particles.h"

namespace talmo {

DESCRIBE(Particles)

namespace {
constexpr float kWorldGravity = 9.81f, kCanvasGravity = 2000;
constexpr float kLongestStep = 0.05f;  // longer ones are cut up, so that paths stay the same

// A source of its own: what only looks good must not change how a seeded game goes.
float Chance() {
    static std::uint32_t state = 12345;
    state = state * 1664525u + 1013904223u;
    // The upper 24 bits fit a float exactly, so the result runs from 0 to just below 1.
    return float(state >> 8) / float(1 << 24);
}
float Chance(Vec2 range) { return Lerp(range.x, range.y, Chance()); }

const Dict<ParticleLook>& Effects() {
    static const auto& known = *new auto([] {
        Dict<ParticleLook> looks;
        Value::Map all;
        std::vector<std::string> files = Content::FilesIn("effects");  // what one feature alone has: effects/party.yaml
        // The common file goes first, so a look in a later file replaces one of the same name.
        files.insert(files.begin(), "effects.yaml");
        for (const std::string& file : files) {
            const std::string path = "content/" + file;
            Value written = Content::Load(file);
            Content::FillIn(&written, all, path);
            for (auto& [name, look] : Content::Read<Dict<ParticleLook>>(written, path)) looks[name] = look;
        }
        return looks;
    }());
    return known;
}
const ContentKind effects("effects", [](const std::string&) { Effects(); });

const ParticleLook& EffectNamed(const std::string& name) {
    const ParticleLook* found = Effects().Find(name);
    if (!found) throw ContentError("No effect is named \"" + name + "\" in content/effects.yaml");
    return *found;
}
}  // namespace

bool EffectNames::Has(std::string_view name) { return Effects().Has(name); }

void Particles::ReadyPictures() {
    for (const auto& [name, look] : Effects())
        for (const Sprite& sprite : look.sprites) sprite.Locate();
}

// The effect is copied on the first call and then kept, so setting `effect` afterwards changes
// nothing here.
ParticleLook& Particles::Look() {
    if (!look_) look_ = effect.empty() ? ParticleLook() : EffectNamed(effect);
    return *look_;
}

void Particles::OnEnable() {
    Renderer::OnEnable();
    onCanvas_ = GetComponentInParent<Rect>() && !Stage();
    if (onCanvas_) Owner().GetOrAddComponent<CanvasParticles>();
    if (playOnEnable) Restart();
}
void Particles::OnDisable() {
    StopNow();
    Renderer::OnDisable();
}

// Stopped at 0.4 of 1 second, the flow goes on from 0.4; after its full duration it begins again
// at 0. Particles in the air stay.
void Particles::Play() {
    if (state_ == State::Flowing) return;
    if (time_ >= Look().duration) time_ = 0;
    state_ = State::Flowing;
}
void Particles::Stop() {
    if (state_ == State::Flowing) state_ = State::Ending;
}
void Particles::StopNow() {
    particles_.clear();
    time_ = owed_ = 0;
    // The state is already Stopped when the signal goes out, so a listener may start the effect
    // again. Nothing is raised if it wasn't running.
    if (std::exchange(state_, State::Stopped) != State::Stopped) onStopped.RaiseGuarded();
}
// Drops the living particles without raising onStopped, since the effect goes on.
void Particles::Restart() {
    particles_.clear();
    time_ = owed_ = 0;
    state_ = State::Flowing;
}

void Particles::RestartAll() {
    Owner().SetActive(true);
    for (Particles* part : Owner().GetComponentsInChildren<Particles>()) part->Restart();
}

void Particles::OnUpdate() {
    if (state_ != State::Stopped) Step(realTime ? Time::UnscaledDelta() : Time::Delta());
}

void Particles::Step(float seconds) {
    // 0.12 seconds become two steps of 0.05 and a rest of about 0.02. The inner calls don't split
    // again, as they are not longer than the limit. One of them may end the effect, hence the
    // check below.
    for (; seconds > kLongestStep; seconds -= kLongestStep) Step(kLongestStep);
    if (state_ == State::Stopped || seconds <= 0) return;
    const ParticleLook& look = Look();
    const Vec3 fall(0, -look.gravity * (onCanvas_ ? kCanvasGravity : kWorldGravity), 0);
    // Held at 0, since a strong drag would otherwise turn the flight round: a drag of 30 over 0.05
    // seconds gives -0.5.
    const float kept = std::max(0.f, 1 - look.drag * seconds);
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity = particle.velocity * kept + fall * seconds;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });

    if (state_ == State::Flowing) {
        const float before = time_;
        time_ += seconds;
        // The fraction is carried over, so that low rates still emit. At 30 a second and steps of
        // 0.02, each adds 0.6: the first emits none, the second reaches 1.2, emits one and keeps
        // 0.2.
        owed_ += look.rate * seconds;
        // A burst counts in the step that starts at or before its time and ends after it. One at 0
        // thus fires in the first step, and one on the border of two steps fires only in the
        // second.
        for (const ParticleBurst& burst : look.bursts)
            if (burst.time < time_ && (burst.time >= before)) owed_ += float(burst.count);
        Emit(int(owed_));
        owed_ -= std::floor(owed_);
        if (time_ >= look.duration && look.loop) time_ = 0;
        else if (time_ >= look.duration) state_ = State::Ending;
    }
    // Comes after the emission, so a flow that ends with nothing in the air stops in the same
    // step.
    if (state_ == State::Ending && particles_.empty()) {
        state_ = State::Stopped;
        onStopped.RaiseGuarded();
    }
}

// Particles that follow the object, and those on a canvas, stay in its own coordinates. The others
// are put into the world at birth, with position, speed and size scaled by the length of the
// object's x axis, and no longer depend on it.
void Particles::Emit(int count) {
    const ParticleLook& look = *look_;
    const bool own = moveAlong || onCanvas_;
    const Mat4& world = Owner().WorldMatrix();
    const float scale = own ? 1 : glm::length(Vec3(world[0]));
    const Vec3 forward = glm::length(look.direction) > 0 ? glm::normalize(look.direction) : Vec3(0, 1, 0);
    // Any direction across `forward` will do. The second axis steps in when `forward` runs close
    // to z, where the cross product would shrink towards zero and could not be normalized.
    const Vec3 side =
        glm::normalize(glm::cross(forward, std::abs(forward.z) < 0.9f ? Vec3(0, 0, 1) : Vec3(1, 0, 0)));
    for (int i = 0; i < count; ++i) {
        Particle particle;
        // In the world the root keeps particles from crowding around the middle of the cone: with
        // a spread of 180, a chance of 0.25 leans by 90 degrees instead of 45. A canvas is flat,
        // so there the lean is even and goes to one side or the other.
        const float lean = glm::radians(look.spread) * (onCanvas_ ? Chance() : std::sqrt(Chance()));
        const float around =
            onCanvas_ ? (Chance() < 0.5f ? 0 : glm::radians(180.f)) : Chance() * glm::radians(360.f);
        const Vec3 across = side * std::cos(around) + glm::cross(forward, side) * std::sin(around);
        Vec3 way = forward * std::cos(lean) + across * std::sin(lean);
        particle.position = look.area * Vec3(Chance({-1, 1}), Chance({-1, 1}), Chance({-1, 1}));
        if (!own) {
            particle.position = Vec3(world * Vec4(particle.position, 1));
            // The 0 leaves out the object's position, since this is a direction.
            way = glm::normalize(Vec3(world * Vec4(way, 0)));
        }
        particle.velocity = way * Chance(look.speed) * scale;
        particle.life = Chance(look.life);
        particle.size = Chance(look.size) * scale;
        particle.angle = Chance(look.angle);
        particle.spin = Chance(look.spin) * (Chance() < 0.5f ? -1.f : 1.f);
        particle.flutter = Chance() * 360;
        if (!look.sprites.empty()) particle.sprite = int(Chance() * float(look.sprites.size()));
        if (!look.colors.empty()) particle.color = int(Chance() * float(look.colors.size()));
        particles_.push_back(particle);
    }
}

// Particles hold only an index, so a changed look recolours living ones; the remainder keeps the
// index valid if the list got shorter. The alpha curve is clamped because it may run outside 0 to
// 1.
Color Particles::ColorOf(const Particle& particle) const {
    Color color = look_->colors.empty() ? Color() : look_->colors[std::size_t(particle.color) % look_->colors.size()];
    color.r *= tint.r, color.g *= tint.g, color.b *= tint.b;
    color.a *= tint.a * Clamp01(look_->alphaCurve.At(particle.age / particle.life));
    return color;
}

// With flutter the height swings between size and -size, and below 0 the picture is upside down.
// At 9 radians a second one turn takes about 0.7 seconds.
Vec2 Particles::SizeOf(const Particle& particle) const {
    const float size = particle.size * look_->sizeCurve.At(particle.age / particle.life);
    if (!look_->flutter) return Vec2(size);
    return {size, size * std::cos(glm::radians(particle.flutter) + particle.age * 9)};
}

const Sprite& Particles::SpriteOf(const Particle& particle) const {
    return look_->sprites[std::size_t(particle.sprite) % look_->sprites.size()];  // fewer, if the look was changed meanwhile
}

void Particles::Collect(RenderQueue& queue) {
    if (particles_.empty() || look_->sprites.empty() || queue.IsForShadows() || onCanvas_) return;
    static const Mesh& quad = *new Mesh(Mesh::Get("quad"));
    static const Material& plain = *new Material(Material::Get("sprite"));
    static const Material& glow = *new Material(Material::Get("glow"));
    const Material::Look& material = *(look_->glowing ? glow : plain).operator->();
    // Sends the quad's upright axis to world z, which lays it on the ground.
    static const Mat4 ground(Vec4(1, 0, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 0, 1));
    // The transpose of the view's rotation is its inverse, so its first two columns are the
    // camera's right and up in the world.
    const Mat4 turn = look_->flat ? ground : glm::transpose(queue.View().view);
    // Following particles were born unscaled, so the object's scale comes in here; the others had
    // it in Emit.
    const float scale = moveAlong ? glm::length(Vec3(Owner().WorldMatrix()[0])) : 1;
    for (const Particle& particle : particles_) {
        const float angle = glm::radians(particle.angle);
        const Vec3 right = Vec3(turn[0]) * std::cos(angle) + Vec3(turn[1]) * std::sin(angle);
        const Vec3 up = Vec3(turn[1]) * std::cos(angle) - Vec3(turn[0]) * std::sin(angle);
        const Vec2 size = SizeOf(particle) * scale;
        const Vec3 at = moveAlong ? Owner().ToWorld(particle.position) : particle.position;
        if (!queue.Sees(at, size.x)) continue;
        const Mat4 place(Vec4(right * size.x, 0), Vec4(up * size.y, 0), Vec4(turn[2]), Vec4(at, 1));
        queue.Add(*quad.operator->(), 0, material, place,
                  {ColorOf(particle), grey, SpriteOf(particle).Locate(), order});
    }
}

}  // namespace talmo
