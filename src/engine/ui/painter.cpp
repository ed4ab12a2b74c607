/*
 * Turns pictures, boxes and letters into quads of one format and draws them in the order in which
 * they were added. Begin() empties the lists, the drawing methods fill them, and Send() uploads
 * all quads at once and makes one draw call for each batch. Matrix, fading, greyness and clip
 * count as they stand when a quad is added, so they may change between graphics. A batch ends
 * where the clip changes or its texture slots run out.
 */
#include "engine/ui/painter.h"

#include "engine/picture/gpu.h"
#include "engine/ui/font.h"
#include "engine/ui/style.h"

namespace talmo {
namespace {

// These numbers travel in shape.z, so their order has to agree with the shader.
enum Kind { kPicture, kBox, kLetter };

std::array<Vec3, 4> CornersOf(const RectArea& area) {
    return {Vec3(area.x, area.y, 0), Vec3(area.x, area.Top(), 0), Vec3(area.Right(), area.Top(), 0),
            Vec3(area.Right(), area.y, 0)};
}

// For slots that no quad reads.
const Texture& NoPicture() {
    // Made on first use and never destroyed, so it outlasts whatever still draws.
    static const Texture& none = *new Texture(1, 1, {.format = TextureFormat::Single}, "");
    return none;
}

}  // namespace

UiQuad& Painter::Add(const Texture* texture, const std::array<Vec3, 4>& corners) {
    // Quads of one batch share a clip, since the clip is set once per draw call.
    if (batches_.empty() || !(batches_.back().clip == clip_)) {
        batches_.push_back({int(quads_.size()), {}, clip_});
    }
    // A texture already in the batch keeps its slot: A, B, A, C get 0, 1, 0, 2. A ninth different
    // one opens a new batch at slot 0. Quads without a texture take no slot and never split a
    // batch for want of one.
    int slot = 0;
    if (texture) {
        const auto& textures = batches_.back().textures;
        while (slot < int(textures.size()) && textures[slot] && textures[slot] != texture) ++slot;
        if (slot == int(textures.size())) {
            // Taken before the quad is added, so the new batch begins with that very quad.
            batches_.push_back({int(quads_.size()), {}, clip_});
            slot = 0;
        }
        batches_.back().textures[slot] = texture;
    }
    UiQuad& quad = quads_.emplace_back();
    for (int i = 0; i < 4; ++i) quad.corners[i] = Vec3(matrix_ * Vec4(corners[i], 1));
    quad.shape.w = float(slot);
    return quad;
}

void Painter::Picture(const Texture& texture, const RectArea& part, const RectArea& place, const PictureLook& look) {
    Picture(texture, part, CornersOf(place), look);
}

void Painter::Picture(const Texture& texture, const RectArea& part, const std::array<Vec3, 4>& corners,
                      const PictureLook& look) {
    const Color color = look.color.WithAlpha(look.color.a * alpha_);
    if (color.a <= 0 || (look.fill && look.amount <= 0)) return;
    UiQuad& quad = Add(&texture, corners);
    quad.part = {part.x, part.y, part.Right(), part.Top()};
    // Measured before the matrix is applied, so the radius stays in the graphic's units even when
    // it is turned or scaled.
    quad.shape.x = glm::length(corners[3] - corners[0]);
    quad.shape.y = glm::length(corners[1] - corners[0]);
    quad.shape.z = kPicture;
    quad.tint = Pack(color);
    quad.sizes = {look.radius, std::max(look.grey, grey_), look.shine, float(look.fill)};
    quad.more = {look.amount, look.glowing ? 1.0f : 0.0f, 0, 0};
}

void Painter::Box(const RectArea& place, const BoxStyle& style, Color tint, float grey, float sunk) {
    tint.a *= alpha_;
    if (tint.a <= 0 || place.width <= 0 || place.height <= 0) return;
    // Room for the shade; the shader reckons with the same.
    const float blur = std::max(style.shadeBlur, 0.0f), drop = std::abs(style.shadeDrop);
    // With blur 10 and drop 4 the margins are 12 and 16, so a box of 100 x 50 gets a quad of 124 x
    // 82, while shape keeps the 100 x 50.
    const Vec2 room(blur + 2, drop + blur + 2);
    UiQuad& quad = Add(nullptr, CornersOf({place.x - room.x, place.y - room.y, place.width + 2 * room.x,
                                           place.height + 2 * room.y}));
    quad.shape = {place.width, place.height, kBox, 0};
    quad.tint = Pack(tint);
    quad.top = Pack(style.top);
    quad.bottom = Pack(style.bottom);
    quad.rim = Pack(style.rim);
    quad.lip = Pack(style.lip);
    quad.light = Pack(style.light);
    quad.shade = Pack(style.shade);
    quad.sizes = {style.radius, style.rimWidth, style.lipHeight, style.lightHeight};
    quad.more = {style.shadeDrop, blur, sunk, std::max(grey, grey_)};
}

void Painter::Plain(const RectArea& place, Color color) {
    BoxStyle style;
    style.top = style.bottom = color;
    Box(place, style);
}

void Painter::Letter(const Texture& texture, const RectArea& part, const std::array<Vec3, 4>& corners,
                     const LetterLook& look) {
    if (alpha_ <= 0 || (look.top.a <= 0 && look.bottom.a <= 0)) return;
    UiQuad& quad = Add(&texture, corners);
    quad.part = {part.x, part.y, part.Right(), part.Top()};
    // The part's width in texels, divided by 72 texels to a letter height (12 / (1 / 6)): 36
    // texels are 0.5.
    quad.shape.x = part.width * texture.Width() * Fonts::kReach / Fonts::kReachTexels;  // in letter heights
    quad.shape.y = part.height * texture.Height() * Fonts::kReach / Fonts::kReachTexels;
    quad.shape.z = kLetter;
    // The branch's fading goes into the tint, which leaves the gradient's own colours as they are.
    quad.tint = Pack({1, 1, 1, alpha_});
    quad.top = Pack(look.top);
    quad.bottom = Pack(look.bottom);
    const float texels = Fonts::kReachTexels / Fonts::kReach;
    // Distances are known only up to kReach, which growth and blur must share: with 0.1 for each,
    // growth is cut to about 0.067, or 4.8 texels.
    const float growth = std::min(look.growth, Fonts::kReach - look.blur);  // fades out before the quad ends
    quad.sizes = {growth * texels, look.blur * texels, look.low, look.high};
    quad.more = {Fonts::kReachTexels, texture.Width(), grey_, look.shine};
}

// The matrix is not reset here, so it has to be set before the first quad.
void Painter::Begin() {
    quads_.clear();
    batches_.clear();
    clip_ = {};
    alpha_ = 1;
    grey_ = 0;
    shift_ = Vec3(0);
}

void Painter::Send(const Mat4& viewProjection, bool amongSolids) {
    if (quads_.empty()) return;
    // The buffer is read as raw memory: the elements listed below must follow the fields of UiQuad
    // in order and size. The four corners are 12 floats, read as three Float4.
    static_assert(sizeof(UiQuad) == 28 * sizeof(float) + 7 * 4);
    static Geometry& unit = *[] {
        auto* geometry = new Geometry({Element::Float2});
        // The same order of corners as in UiQuad; each quad is an instance of this one square.
        geometry->SetVertices(std::array{Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)});
        geometry->SetIndices(std::array<std::uint16_t, 6>{0, 1, 2, 0, 2, 3});
        return geometry;
    }();
    static VertexBuffer& buffer = *new VertexBuffer({
        Element::Float4, Element::Float4, Element::Float4,  // corners
        Element::Float4, Element::Float4,                   // part, shape
        Element::Bytes4, Element::Bytes4, Element::Bytes4, Element::Bytes4, Element::Bytes4, Element::Bytes4,
        Element::Bytes4,                                    // colours
        Element::Float4, Element::Float4});                 // sizes, more
    buffer.Set(quads_);

    Shader& shader = Shader::Get("ui");
    shader.Set("viewProjection", viewProjection);
    static constexpr std::string_view names[] = {"picture0", "picture1", "picture2", "picture3",
                                                 "picture4", "picture5", "picture6", "picture7"};
    for (std::size_t i = 0; i < batches_.size(); ++i) {
        const Batch& batch = batches_[i];
        // A batch runs up to the first quad of the next, the last one to the end of the list.
        const int end = i + 1 < batches_.size() ? batches_[i + 1].first : int(quads_.size());
        // Slots without a texture are filled too, so that none still holds a picture of the batch
        // before.
        for (std::size_t slot = 0; slot < batch.textures.size(); ++slot)
            shader.Set(names[slot], batch.textures[slot] ? *batch.textures[slot] : NoPicture());
        const Clip& clip = batch.clip;
        shader.Set("clip", clip.area);
        shader.Set("clipRadius", clip.radius);
        shader.Set("hole", clip.hole);
        shader.Set("holeRadius", clip.holeRadius);
        // The clip holds edges, the scissor a corner and a size.
        const RectArea scissor{clip.area.x, clip.area.y, clip.area.z - clip.area.x, clip.area.w - clip.area.y};
        DrawState state;
        state.depthTest = amongSolids;
        // An unlimited clip needs no scissor; radius and hole are left to the shader and don't
        // call for one.
        if (clip.area != Clip().area) state.scissor = &scissor;
        Gpu::Draw(unit, shader, state, 0, -1, {&buffer, batch.first, end - batch.first});
    }
}

}  // namespace talmo
