/*
 * Remembers in the shared `gpu` object what the driver was last told and leaves out many calls
 * that would change nothing. Gpu::Draw hands over to GpuState::Draw, which applies the state,
 * binds the shader's textures and the geometry's array, then issues the triangles. Vertex buffers
 * call EnsureOpen, so a context exists before their first driver call. Code that binds past these
 * caches must update or restore them, or a later bind is wrongly left out. With SkipDriver on,
 * draws are counted but never reach the driver.
 */
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <stdexcept>

#include "engine/picture/gpu_state.h"

namespace talmo {

namespace {
int SizeOf(Element element) {
    switch (element) {
        case Element::Float2: return 8;
        case Element::Float3: return 12;
        case Element::Float4: return 16;
        case Element::Bytes4: return 4;
    }
    return 0;
}

// Writes into the bound vertex array and reads from the bound GL_ARRAY_BUFFER, so both must be
// bound before. With Float3, Bytes4, Float2 the stride is 24 and the elements start 0, 12 and 16
// past `offset`.
void PointTo(const VertexLayout& layout, int stride, int firstLocation, std::size_t offset, int divisor) {
    int location = firstLocation;
    for (Element element : layout) {
        auto* at = reinterpret_cast<const void*>(offset);
        glEnableVertexAttribArray(location);
        const bool bytes = element == Element::Bytes4;
        glVertexAttribPointer(location, bytes ? 4 : SizeOf(element) / 4, bytes ? GL_UNSIGNED_BYTE : GL_FLOAT, bytes,
                              stride, at);
        glVertexAttribDivisor(location, divisor);
        offset += SizeOf(element);
        ++location;
    }
}
}  // namespace

// Hints and attributes come before what reads them: video start picks the driver, window and
// context take the version. Without `show` a hidden window still carries the context.
void GpuState::Open(const char* title, int width, int height, bool show) {
    if (!show) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("No video: ") + SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE |
                         (show ? SDL_WINDOW_SHOWN : SDL_WINDOW_HIDDEN);
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) throw std::runtime_error(std::string("No OpenGL ES 3: ") + SDL_GetError());
    visible = show;
    if (show) SDL_GL_SetSwapInterval(1);
    // Rows lie without gaps. At the default of 4, a one-byte texture 5 pixels wide would be read
    // with 8 bytes a row.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

// Stale mipmaps go on even when the texture is already bound. Building them only here makes
// several updates between two draws cost one rebuild.
void GpuState::BindTexture(int unit, const Texture& texture) {
    if (units[unit] == texture.id_ && !texture.mipmapsStale_) return;
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, units[unit] = texture.id_);
    if (std::exchange(texture.mipmapsStale_, false)) glGenerateMipmap(GL_TEXTURE_2D);
}

void GpuState::BindArray(unsigned newArray) {
    if (array != newArray) glBindVertexArray(array = newArray);
}

// The driver may give a deleted texture's number to the next one, which would then look bound
// already. Shaders hold bare pointers, so those are cleared and Draw passes over them.
void GpuState::Forget(const Texture& texture) {
    for (unsigned& unit : units)
        if (unit == texture.id_) unit = 0;
    for (auto& [name, shader] : shaders)
        for (Shader::Uniform& uniform : shader->uniforms_)
            if (uniform.texture == &texture) uniform.texture = nullptr;
}

void GpuState::Apply(const DrawState& wanted) {
    auto turn = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    if (!known || state.blend != wanted.blend) {
        turn(GL_BLEND, wanted.blend != Blend::None);
        // Colours come multiplied by alpha, hence GL_ONE: white at alpha 0.5 arrives as 0.5 and
        // over 0.2 gives 0.5 + 0.2 * 0.5 = 0.6.
        if (wanted.blend == Blend::Normal) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        if (wanted.blend == Blend::Add) glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    }
    if (!known || state.cull != wanted.cull) turn(GL_CULL_FACE, wanted.cull == Cull::Back);
    if (!known || state.depthTest != wanted.depthTest) {
        turn(GL_DEPTH_TEST, wanted.depthTest);
        glDepthFunc(GL_LEQUAL);
    }
    if (!known || state.depthWrite != wanted.depthWrite) glDepthMask(wanted.depthWrite);
    if (!known || state.stencil != wanted.stencil || state.stencilLevel != wanted.stencilLevel) {
        turn(GL_STENCIL_TEST, wanted.stencil != Stencil::Off);
        // Raise and Lower also need an equal level. Raise at 0 turns 0 into 1, Inside at 1 draws
        // only there, Lower at 1 brings back 0. A second mask raised at 1 counts only within the
        // first.
        glStencilFunc(wanted.stencil == Stencil::Outside ? GL_NOTEQUAL : GL_EQUAL, wanted.stencilLevel, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP,
                    wanted.stencil == Stencil::Raise   ? GL_INCR
                    : wanted.stencil == Stencil::Lower ? GL_DECR
                                                       : GL_KEEP);
    }
    // Sent anew each time, as the same pointer may hold other numbers by now. The remembered one
    // is only compared with null: the caller's rectangle may be gone.
    if (!known || wanted.scissor || state.scissor) {
        turn(GL_SCISSOR_TEST, wanted.scissor != nullptr);
        if (const RectArea* area = wanted.scissor) {
            // Edges are rounded, not sizes, so neighbours meet: x 10.4 and width 20.3 give 10 to
            // 31, and an area from 30.7 begins at 31.
            int left = int(std::lround(area->x)), bottom = int(std::lround(area->y));
            glScissor(left, bottom, std::max(0, int(std::lround(area->Right())) - left),
                      std::max(0, int(std::lround(area->Top())) - bottom));
        }
    }
    state = wanted;
    known = true;
}

// Empty draws leave before the counter, and the counter rises before the driver is skipped, so
// measuring counts the same draw calls.
void GpuState::Draw(const Geometry& geometry, Shader& shader, const DrawState& wanted, int first, int count,
                    const Instances& instances) {
    if (count < 0) count = geometry.indexCount_ - first;
    if (count <= 0 || instances.count <= 0) return;
    ++drawCalls;
    if (skipDriver) return;
    Apply(wanted);
    if (program != shader.id_) glUseProgram(program = shader.id_);
    for (const Shader::Uniform& uniform : shader.uniforms_)
        if (uniform.unit >= 0 && uniform.texture) BindTexture(uniform.unit, *uniform.texture);
    BindArray(geometry.array_);
    const int indexSize = geometry.wide_ ? 4 : 2;
    const GLenum indexType = geometry.wide_ ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT;
    // A byte offset into the bound index buffer: index 6 lies at 12 with short indices, at 24 with
    // wide ones.
    auto* at = reinterpret_cast<const void*>(std::size_t(first) * indexSize);
    if (const VertexBuffer* buffer = instances.buffer) {
        glBindBuffer(GL_ARRAY_BUFFER, buffer->id_);
        // OpenGL ES 3.0 takes no first instance, so the attributes are pointed at it anew. After
        // geometry with three elements they start at location 3.
        PointTo(buffer->layout_, buffer->stride_, int(geometry.vertices_.layout_.size()),
                std::size_t(instances.first) * buffer->stride_, 1);
        glDrawElementsInstanced(GL_TRIANGLES, count, indexType, at, instances.count);
    } else {
        glDrawElements(GL_TRIANGLES, count, indexType, at);
    }
}

// Remembered even when the driver is skipped, so a TargetScope finds what to return to. Null is
// the window.
void GpuState::Bind(RenderTarget* next) {
    target = next;
    if (skipDriver) return;
    glBindFramebuffer(GL_FRAMEBUFFER, !next ? 0 : next->smoothFrame_ ? next->smoothFrame_ : next->frame_);
}

// Finish comes first because a multisampled frame cannot be scaled while copied. Both framebuffer
// bindings change here, so the last Bind restores the target.
void GpuState::Present(RenderTarget& picture) {
    picture.Finish();
    Apply({});  // a scissor would cut the copy
    const RectArea area = Gpu::PictureArea();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    if (area.x > 0) {
        glClearColor(0.08f, 0.1f, 0.24f, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), int(area.x), 0, int(area.x + area.width), int(area.height),
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
    SDL_GL_SwapWindow(window);
    Bind(target);
}

// --- Geometry

std::uint32_t Pack(const Color& color) {
    // Rounds to the nearest step, so 0.5 gives 128. Red is the lowest byte: (1, 0.5, 0, 1) becomes
    // 0xFF0080FF.
    const auto byte = [](float share) { return std::uint32_t(Clamp01(share) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

VertexBuffer::VertexBuffer(VertexLayout layout) : layout_(std::move(layout)) {
    gpu.EnsureOpen();
    glGenBuffers(1, &id_);
    for (Element element : layout_) stride_ += SizeOf(element);
}
VertexBuffer::~VertexBuffer() { glDeleteBuffers(1, &id_); }
void VertexBuffer::SetBytes(const void* data, std::size_t size) {
    if (gpu.skipDriver) return;
    glBindBuffer(GL_ARRAY_BUFFER, id_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size), data, GL_DYNAMIC_DRAW);
}

// `vertices_` is built first and opens the context needed here. The array keeps pointers and index
// buffer, so refilling either buffer needs no new setup.
Geometry::Geometry(VertexLayout layout) : vertices_(std::move(layout)) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &indices_);
    gpu.BindArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_.id_);
    PointTo(vertices_.layout_, vertices_.stride_, 0, 0, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
}
Geometry::~Geometry() {
    gpu.BindArray(0);
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &indices_);
}
void Geometry::SetIndices(std::span<const std::uint16_t> indices) {
    wide_ = false;
    SetIndexBytes(indices.data(), indices.size(), indices.size_bytes());
}
void Geometry::SetIndices(std::span<const std::uint32_t> indices) {
    wide_ = true;
    SetIndexBytes(indices.data(), indices.size(), indices.size_bytes());
}
// The count is kept without the driver too, as Draw needs it. The index buffer belongs to the
// bound array: with another one bound, that geometry's indices would be overwritten.
void Geometry::SetIndexBytes(const void* indices, std::size_t count, std::size_t size) {
    indexCount_ = int(count);
    if (gpu.skipDriver) return;
    gpu.BindArray(array_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(size), indices, GL_DYNAMIC_DRAW);
}

// --- Gpu

namespace {

// A window is smaller where the desktop is small, and then no narrower than it has to be.
void FitDesktop(int& width, int& height) {
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return;
    constexpr float kFrame = 40;  // of the desktop, around the picture
    const float share = std::min({1.f, float(room.w) / float(width), (float(room.h) - kFrame) / float(height)});
    if (share == 1) return;
    constexpr float kUpright = 9.f / 16;
    height = int(float(height) * share);
    // Keeps narrow windows wide enough: 400 x 1600 on a desktop of 1000 x 840 has share 0.5 and
    // height 800, but width min(400, 450, 1000) = 400, not 200.
    width = std::max(int(float(width) * share), std::min({width, int(float(height) * kUpright), room.w}));
}

}  // namespace

void Gpu::OpenWindow(const char* title, int width, int height) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("No video: ") + SDL_GetError());
    // What the library falls back to where there is no display.
    if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !std::getenv("SDL_VIDEODRIVER"))
        throw std::runtime_error("There is no display for a window; --headless plays without one");
    FitDesktop(width, height);
    gpu.Open(title, width, height, true);
}

void Gpu::ResizeWindow(int width, int height) {
    FitDesktop(width, height);
    SDL_SetWindowSize(gpu.window, width, height);
}

bool Gpu::HasWindow() { return gpu.visible; }

float Gpu::ScreenDpi() {
    float dpi = 0;
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}
std::string Gpu::Name() {
    const auto* name = gpu.context ? reinterpret_cast<const char*>(glGetString(GL_RENDERER)) : nullptr;
    return name ? name : "";
}
Vec2 Gpu::WindowSize() {
    int width = 0, height = 0;
    if (gpu.window) SDL_GL_GetDrawableSize(gpu.window, &width, &height);
    return {width, height};
}

// With widestPicture at 0.5625, a window of 1920 x 1080 gives width 608 (607.5 rounded), starting
// at 656.
RectArea Gpu::PictureArea() {
    const Vec2 window = WindowSize();
    const float width = std::min(window.x, std::round(window.y * widestPicture));
    return {std::floor((window.x - width) / 2), 0, width, window.y};
}

void Gpu::SetWindowIcon(const Pixels& icon) {
    auto* rgba = const_cast<std::uint8_t*>(icon.rgba.data());
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(rgba, icon.width, icon.height, 32, icon.width * 4,
                                                              SDL_PIXELFORMAT_RGBA32);
    if (!surface) return;
    SDL_SetWindowIcon(gpu.window, surface);
    SDL_FreeSurface(surface);
}

void Gpu::Present(RenderTarget& picture) { gpu.Present(picture); }

// Saves target and viewport before overwriting them. Nested scopes must end in reverse order.
TargetScope::TargetScope(RenderTarget& target) : before_(gpu.target), viewportBefore_(gpu.viewport) {
    gpu.Bind(&target);
    Gpu::SetViewport({0, 0, float(target.Width()), float(target.Height())});
}
TargetScope::~TargetScope() {
    gpu.Bind(before_);
    Gpu::SetViewport(viewportBefore_);
}

void Gpu::SetViewport(const RectArea& pixels) {
    gpu.viewport = pixels;
    if (!gpu.skipDriver) glViewport(int(pixels.x), int(pixels.y), int(pixels.width), int(pixels.height));
}

void Gpu::Clear(const Color* color, bool depth, const RectArea* scissor) {
    if (gpu.skipDriver) return;
    // glClear obeys depth mask and scissor, so both are set first; with the mask off, old depth
    // would stay.
    gpu.Apply({.depthWrite = true, .scissor = scissor});
    if (color) glClearColor(color->r * color->a, color->g * color->a, color->b * color->a, color->a);
    glClearStencil(0);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0) | (depth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0));
}

void Gpu::Draw(const Geometry& geometry, Shader& shader, const DrawState& state, int firstIndex,
               int indexCount, const Instances& instances) {
    gpu.Draw(geometry, shader, state, firstIndex, indexCount, instances);
}

int Gpu::DrawCalls() { return gpu.drawCalls; }
void Gpu::ResetDrawCalls() { gpu.drawCalls = 0; }
void Gpu::SkipDriver(bool skip) { gpu.skipDriver = skip; }

}  // namespace talmo
