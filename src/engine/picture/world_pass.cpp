/*
 * Draws the enabled renderers as a camera sees them, and the sun's shadows. Renderers put
 * themselves in one shared list; for each picture, those on the view's stage and layers are
 * collected into a RenderQueue, which leaves out what the view can't see and is then drawn. Suns
 * and holes register in one shared Light. DrawShadows renders the depth map from the sun and
 * leaves its matrix there for Draw to hand to the shaders, so it has to run before the views that
 * show shadows.
 */
#include "engine/picture/world_pass.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>

#include "engine/core/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/render_queue.h"
#include "engine/picture/renderers.h"
#include "engine/ui/stage.h"

namespace talmo {

DESCRIBE(Renderer)
DESCRIBE(MeshRenderer)
DESCRIBE(SpriteRenderer)
DESCRIBE(Sun)
DESCRIBE(HoleCut)

namespace {
constexpr int kShadowPixels = 512;

// Pointers are not owned: OnEnable adds them and OnDisable takes them out.
struct Light {
    std::vector<Sun*> suns;       // the last one shines
    std::vector<HoleCut*> holes;  // the last one cuts
    Mat4 toMap{1};
};
Light& TheLight() {
    // Never freed, so components that go away during exit can still take themselves out.
    static Light& light = *new Light;
    return light;
}

RenderTarget& ShadowMap() {
    static auto& map = *new RenderTarget(kShadowPixels, kShadowPixels, RenderTarget::Kind::Depth);
    return map;
}

// Where there is no sun, light comes from above the player's left shoulder.
Vec3 ToSun() {
    Light& light = TheLight();
    if (light.suns.empty()) return glm::normalize(Vec3(-0.35f, 0.8f, -0.2f));
    // The sun shines along its object's z axis, so the way to the sun is the opposite.
    return -glm::normalize(Vec3(light.suns.back()->Owner().WorldMatrix()[2]));
}

void Gather(RenderQueue& queue) {
    // The shift binds before the `&`: layer 3 tests bit 8 of the view's layers.
    for (Renderer* renderer : WorldPass::All())
        if (renderer->Stage() == queue.View().stage && queue.View().layers & 1u << renderer->Owner().layer)
            renderer->Collect(queue);
}
}  // namespace

std::vector<Renderer*>& WorldPass::All() {
    static auto& all = *new std::vector<Renderer*>;
    return all;
}

void WorldPass::DrawShadows() {
    Light& light = TheLight();
    const Camera* main = Camera::Main();
    // The old map and matrix stay on this return. What hides them is `shade` in Draw, which is 0
    // without a sun, with a sun of no shadow, or when the caller passes shadows as false.
    if (!main || !main->shadows || light.suns.empty() || light.suns.back()->shadow <= 0) return;
    const CameraPass view = main->View();
    // A square of ground around what the camera looks at, as the sun sees it.
    const Mat4 back = glm::inverse(view.viewProjection);
    // The world point in the middle of the screen at a clip depth; dividing by w undoes the
    // perspective.
    auto at = [&](float depth) {
        const Vec4 point = back * Vec4(0, 0, depth, 1);
        return Vec3(point) / point.w;
    };
    const Vec3 near = at(-1), far = at(1);
    // Where the line of sight meets the ground at y = 0: from y 10 down to y -30 it is 10 / 40 =
    // 0.25 of the way. A line that doesn't descend gives 0, the near point.
    const float share = far.y < near.y ? Clamp01(near.y / (near.y - far.y)) : 0;
    const float range = light.suns.back()->shadowRange, texel = 2 * range / kShadowPixels;
    const Vec3 toSun = ToSun();
    // lookAt needs an up vector that isn't parallel to its direction, so a sun nearly overhead
    // takes z instead of y.
    const Mat4 turn = glm::lookAt(Vec3(0), -toSun, std::abs(toSun.y) > 0.99f ? Vec3(0, 0, 1) : Vec3(0, 1, 0));
    Vec3 middle = Vec3(turn * Vec4(glm::mix(near, far, share), 1));
    middle.x = std::round(middle.x / texel) * texel;  // whole steps, or the edges would crawl when the camera moves
    middle.y = std::round(middle.y / texel) * texel;
    // The copy keeps the camera's stage and layers, so Gather picks from the same renderers.
    CameraPass sun = view;
    // The sun's view looks down -z, hence the negated depths. Two ranges either way also catch
    // casters between the square and the sun.
    sun.viewProjection = glm::ortho(middle.x - range, middle.x + range, middle.y - range, middle.y + range,
                                    -middle.z - range * 2, -middle.z + range * 2) * turn;
    // Takes clip space, -1 to 1, to texture space, 0 to 1: -1 * 0.5 + 0.5 = 0.
    light.toMap = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * sun.viewProjection;

    const TargetScope into(ShadowMap());
    Gpu::Clear(nullptr);
    RenderQueue queue(sun, true);
    Gather(queue);
    queue.Draw([&](Shader& shader) { shader.Set("viewProjection", sun.viewProjection); });
}

void WorldPass::Draw(const CameraPass& view, bool shadows) {
    Light& light = TheLight();
    const Sun* sun = light.suns.empty() ? nullptr : light.suns.back();
    const Vec3 toSun = ToSun();
    Vec4 hole(0);
    if (!light.holes.empty()) {
        const HoleCut& cut = *light.holes.back();
        const Mat4& place = cut.Owner().WorldMatrix();
        // Centre on the ground and radius in world units: radius 2 on an object scaled by 1.5 cuts
        // 3. Without a hole the radius stays 0.
        hole = {place[3].x, place[3].z, cut.radius * glm::length(Vec3(place[0])), 0};
    }
    RenderQueue queue(view, false);
    Gather(queue);
    queue.Draw([&](Shader& shader) {
        shader.Set("viewProjection", view.viewProjection);
        shader.Set("eye", view.position);
        shader.Set("toSun", toSun);
        shader.Set("sunlight",
                   sun ? Vec3(sun->color.r, sun->color.g, sun->color.b) * sun->strength : Vec3(0.38f));
        shader.Set("ambient", sun ? sun->ambient : 0.72f);
        shader.Set("shade", shadows && sun ? sun->shadow : 0.f);
        // From pixels of the map to texture coordinates: 2 becomes 2 / 512.
        shader.Set("softness", sun ? sun->softness / kShadowPixels : 0.f);
        shader.Set("toShadowMap", light.toMap);
        shader.Set("shadowMap", ShadowMap().GetTexture());
        shader.Set("hole", hole);
        // Starts again each hour, because a float loses its fine steps as it grows.
        shader.Set("seconds", float(std::fmod(Time::Now(), 3600)));
    });
}

// --- Renderers

void Renderer::OnEnable() {
    const auto* stage = GetComponentInParent<talmo::Stage>();
    stage_ = stage ? &stage->Owner() : nullptr;
    place_ = WorldPass::All().size();
    WorldPass::All().push_back(this);
}
// Removes in constant time: the last renderer takes the free place and learns its new index.
// Disabling A in A B C leaves C B, so nothing may rely on the order of the list.
void Renderer::OnDisable() {
    auto& all = WorldPass::All();
    all.back()->place_ = place_;
    std::swap(all[place_], all.back());
    all.pop_back();
}

const Material& MeshRenderer::MaterialOf(int part) const {
    static const Material& standard = *new Material(Material::Get("solid"));
    // Part 1 takes the first extra material, and parts beyond the last extra one share it: with
    // two extras, part 5 takes the second.
    if (part > 0 && !moreMaterials.empty())
        return moreMaterials[std::min(std::size_t(part), moreMaterials.size()) - 1];
    return material ? material : standard;
}

Material& MeshRenderer::OwnMaterial() {
    // Copies once, and again when another material has been assigned since, so that changes by the
    // caller don't reach other users of the shared one.
    if (!material || material->id != ownMaterial_) {
        material = MaterialOf(0).Copy();
        ownMaterial_ = material->id;
    }
    return material;
}

// Cached until the mesh, the size or the object's place changes. The mesh must be set, which
// Collect checks first.
const MeshRenderer::Placed& MeshRenderer::Place() {
    const Mat4& own = Owner().WorldMatrix();  // read first, so that the next move counts
    if (placed_.mesh == mesh->id && placed_.moves == Owner().MoveCount() && placed_.size == size) return placed_;
    Mat4 world = own;
    for (int axis = 0; axis < 3; ++axis) world[axis] *= size;
    // The longest axis, so that a sphere of reach * scale still covers the mesh when it is
    // stretched unevenly.
    const float scale = std::sqrt(
        std::max({glm::dot(Vec3(world[0]), Vec3(world[0])), glm::dot(Vec3(world[1]), Vec3(world[1])),
                  glm::dot(Vec3(world[2]), Vec3(world[2]))}));
    return placed_ = {mesh->id, Owner().MoveCount(), size, scale, Vec3(world * Vec4(mesh->middle, 1)), world};
}

void MeshRenderer::Collect(RenderQueue& queue) {
    if (!mesh || (queue.IsForShadows() && !castShadow)) return;
    const Mesh::Shape& shape = *mesh.operator->();
    const auto& [id, moves, ownSize, scale, middle, world] = Place();
    if (!queue.Sees(middle, shape.reach * scale)) return;
    const bool coarse = !shape.data.coarse.empty() && queue.ShowsSmall(middle, shape.reach * scale);
    for (int part = 0; part < mesh.PartCount(); ++part) {
        const Material::Look& used = *MaterialOf(part).operator->();
        const int drawn = coarse ? Mesh::Shape::kCoarse : part;
        if (queue.IsForShadows()) {
            queue.Add(shape, drawn, used, world, {});
            continue;
        }
        const Sprite& picture = used.picture ? used.picture : shape.picture;
        queue.Add(shape, drawn, used, world, {tint, grey, picture.Locate()});
    }
    if (blob <= 0 || queue.IsForShadows()) return;
    const float height = middle.y - (shape.middle.y - shape.min.y) * scale;  // of its lowest point, while it lies flat
    // Fades as the object rises and as its middle sinks below the ground: with scale 2, a height
    // of 1 halves it, and so does a middle at -0.25.
    const float strength = blob * tint.a * Clamp01(1 - height / scale) * Clamp01(1 + middle.y / scale * 4);
    if (strength <= 0.01f) return;
    static const Mesh& plane = *new Mesh(Mesh::Get("plane"));
    static const Material& spot = *new Material(Material::Get("blob"));
    const float width = (shape.max.x - shape.min.x) * scale * 1.5f,
                depth = (shape.max.z - shape.min.z) * scale * 1.5f;
    // The blob turns with the object's x axis but lies flat. When that axis stands upright it has
    // no direction on the ground, and world x serves.
    const float length = std::sqrt(world[0].x * world[0].x + world[0].z * world[0].z);
    const Vec2 along = length > 0 ? Vec2(world[0].x, world[0].z) / length : Vec2(1, 0);
    Mat4 ground(1);
    ground[0] = Vec4(along.x * width, 0, along.y * width, 0);
    ground[2] = Vec4(-along.y * depth, 0, along.x * depth, 0);
    ground[3] = Vec4(middle.x, 0, middle.z, 1);
    queue.Add(*plane.operator->(), 0, *spot.operator->(), ground, {{1, 1, 1, strength}});
}

void SpriteRenderer::Collect(RenderQueue& queue) {
    if (!sprite || queue.IsForShadows()) return;
    static const Mesh& quad = *new Mesh(Mesh::Get("quad"));
    static const Material& plain = *new Material(Material::Get("sprite"));
    static const Material& glow = *new Material(Material::Get("glow"));
    const Mat4& own = Owner().WorldMatrix();
    Mat4 world = own;
    const Vec2 pixels = sprite.Size();
    // The picture's shape sets the height: 200 by 100 pixels stand half as high as wide.
    const float width = glm::length(Vec3(own[0])) * size,
                height = glm::length(Vec3(own[1])) * size * pixels.y / std::max(1.f, pixels.x);
    if (facing == Facing::Camera) {
        // The transpose of a rotation is its inverse, so these columns are the camera's axes in
        // the world.
        const Mat4 turn = glm::transpose(queue.View().view);
        world[0] = Vec4(Vec3(turn[0]), 0), world[1] = Vec4(Vec3(turn[1]), 0),
        world[2] = Vec4(Vec3(turn[2]), 0);
    } else if (facing == Facing::Ground) {
        // The picture's up runs along world z; the third axis points down to keep the three
        // right-handed.
        world[0] = Vec4(1, 0, 0, 0), world[1] = Vec4(0, 0, 1, 0), world[2] = Vec4(0, -1, 0, 0);
    } else {
        // Width and height already hold the object's scale, which would otherwise count twice.
        for (int i = 0; i < 3; ++i) world[i] = glm::normalize(world[i]);
    }
    world[0] *= width, world[1] *= height;
    if (!queue.Sees(Vec3(own[3]), std::max(width, height))) return;
    queue.Add(*quad.operator->(), 0, *(glowing ? glow : plain).operator->(), world,
              {tint, grey, sprite.Locate(), order});
}

void Sun::OnEnable() { TheLight().suns.push_back(this); }
// When sun B was enabled after A, disabling B lets A shine again.
void Sun::OnDisable() { std::erase(TheLight().suns, this); }
void HoleCut::OnEnable() { TheLight().holes.push_back(this); }
void HoleCut::OnDisable() { std::erase(TheLight().holes, this); }

}  // namespace talmo
