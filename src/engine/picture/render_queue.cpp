/*
 * Gathers what a camera shows, sorts it by a 64-bit key and draws equal neighbours with one
 * instanced call. The constructor takes the planes of the view from its matrix, for callers to
 * test against; Add stores an entry and its instance data, and Draw sorts and merges them. Entries
 * hold bare pointers to mesh, material and texture, which must live until Draw. All queues share
 * the same lists, so making a new one empties what an earlier one gathered.
 */
#include "engine/picture/render_queue.h"

#include <bit>

namespace talmo {

namespace {
// One list for all queues: they live one after the other and need as much room each frame.
template <class T> std::vector<T>& Reused() {
    static auto& list = *new std::vector<T>;
    return list;
}

const Texture& White() {
    static const Texture& texture = [] () -> Texture& {
        Pixels pixel(1, 1);
        pixel.rgba.assign(4, 255);
        return *new Texture(pixel);
    }();
    return texture;
}
}  // namespace

RenderQueue::RenderQueue(const CameraPass& view, bool shadows)
    : view_(view),
      shadows_(shadows),
      entries_(Reused<Entry>()),
      instances_(Reused<Instance>()) {
    entries_.clear();
    instances_.clear();
    // glm indexes columns, so the transposed matrix gives rows. Each plane is the last row plus or
    // minus one of the first three: i = 3 gives w - y, the upper border. Dividing by the length
    // makes distances comparable with a radius.
    const Mat4 rows = glm::transpose(view.viewProjection);
    depth_ = rows[3];
    for (int i = 0; i < 6; ++i) {
        planes_[i] = rows[3] + (i & 1 ? -1.f : 1.f) * rows[i / 2];
        planes_[i] /= glm::length(Vec3(planes_[i]));
    }
}

bool RenderQueue::Sees(Vec3 middle, float radius) const {
    for (const Vec4& plane : planes_)
        if (glm::dot(Vec3(plane), middle) + plane.w < -radius) return false;
    return true;
}

bool RenderQueue::ShowsSmall(Vec3 middle, float radius) const {
    constexpr float kPixels = 60;
    const float depth = glm::dot(Vec3(depth_), middle) + depth_.w;
    // Compares the diameter on screen with kPixels, without dividing by depth, so a place behind
    // the camera is never small. Radius 0.5, projection 2 and height 1080 make it small beyond
    // depth 18.
    return radius * view_.projection[1][1] * view_.viewport.height < kPixels * depth;
}

void RenderQueue::Add(const Mesh::Shape& mesh, int part, const Material::Look& material, const Mat4& world,
                      const Look& look) {
    Entry entry{
        0, &mesh, &material, look.picture.texture, part, std::uint32_t(instances_.size()), look.tint.a < 1};
    if (shadows_) {
        // The part has 8 bits in the key; a larger one would run into the mesh id.
        entry.key = std::uint64_t(mesh.id) << 8 | std::uint64_t(part);
        entry.texture = nullptr;
    } else if (material.kind == SurfaceKind::Solid && !entry.faded) {
        entry.key = std::uint64_t(material.id) << 32 | std::uint64_t(mesh.id) << 8 | std::uint64_t(part);
    } else {
        const float distance = std::max(0.f, glm::length(Vec3(world[3]) - view_.position));
        // Inverted so that far things come first: 2.0 becomes 0xBFFFFFFF, below 0xC07FFFFF for
        // 1.0.
        const auto nearness = ~std::bit_cast<std::uint32_t>(distance);  // floats above zero sort like whole numbers
        // The top bit puts these behind the solid ones. Adding 0x4000 keeps orders down to -16384
        // from going negative.
        entry.key = 1ull << 63 | std::uint64_t(look.order + material.order + 0x4000) << 40 | nearness;
    }
    entries_.push_back(entry);
    const RectArea& from = look.picture.part;
    instances_.push_back({{{world[0].x, world[1].x, world[2].x, world[3].x},
                           {world[0].y, world[1].y, world[2].y, world[3].y},
                           {world[0].z, world[1].z, world[2].z, world[3].z}},
                          {from.x, from.y, from.width, from.height},
                          look.tint == Color() ? ~0u : Pack(look.tint),
                          look.grey == 0 ? 0 : Pack({look.grey, 0, 0, 0})});
}

void RenderQueue::Draw(const std::function<void(Shader&)>& prepare) {
    if (entries_.empty()) return;
    // The elements must match the fields of Instance in order and size.
    static VertexBuffer& buffer = *new VertexBuffer({Element::Float4, Element::Float4, Element::Float4,
                                                     Element::Float4, Element::Bytes4, Element::Bytes4});
    std::sort(entries_.begin(), entries_.end(), [](const Entry& a, const Entry& b) { return a.key < b.key; });
    static auto& ordered = *new std::vector<Instance>;
    ordered.clear();
    // Laid out in sorted order, so that each merged run is one unbroken range of the buffer.
    for (const Entry& entry : entries_) ordered.push_back(instances_[entry.instance]);
    buffer.Set(ordered);

    Shader* prepared = nullptr;
    for (std::size_t first = 0, end; first < entries_.size(); first = end) {
        const Entry& entry = entries_[first];
        // Only neighbours merge, which keeps the order of transparent things. Entries A, A, B give
        // the runs 0 to 2 and 2 to 3.
        for (end = first + 1; end < entries_.size() && entry.Joins(entries_[end]);) ++end;

        const Material::Look& material = *entry.material;
        Shader& shader = Shader::Get(shadows_ ? "shadow" : material.shader);
        if (&shader != prepared) prepare(shader);
        prepared = &shader;
        DrawState state{.blend = Blend::None,
                        .cull = material.twoSided ? Cull::None : Cull::Back,
                        .depthTest = true,
                        .depthWrite = true};
        if (!shadows_) {
            // A faded solid blends but still writes depth; the other kinds don't write it.
            if (material.kind != SurfaceKind::Solid || entry.faded) state.blend = Blend::Normal;
            if (material.kind != SurfaceKind::Solid) state.depthWrite = false;
            if (material.kind == SurfaceKind::Glowing) state.blend = Blend::Add;
            shader.Set("color", material.color);
            shader.Set("picture", entry.texture ? *entry.texture : White());
            for (const auto& [name, color] : material.colors) shader.Set(name, color);
            for (const auto& [name, number] : material.numbers) shader.Set(name, number);
        }
        const auto [start, count] = entry.mesh->Part(entry.part);
        Gpu::Draw(entry.mesh->GetGeometry(), shader, state, start, count,
                  {&buffer, int(first), int(end - first)});
    }
}

}  // namespace talmo
