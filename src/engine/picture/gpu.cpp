#include "engine/picture/gpu.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/core/files.h"
#include "engine/core/log.h"
#include "engine/core/content.h"

namespace talmo {

namespace {
constexpr int kSamples = 4;

int SizeOf(Element element) {
    switch (element) {
        case Element::Float1: return 4;
        case Element::Float2: return 8;
        case Element::Float3: return 12;
        case Element::Float4: return 16;
        case Element::Bytes4: return 4;
        case Element::Shorts4: return 8;
    }
    return 0;
}

void PointTo(const VertexLayout& layout, int stride, int firstLocation, std::size_t offset, int divisor) {
    int location = firstLocation;
    for (Element element : layout) {
        auto* at = reinterpret_cast<const void*>(offset);
        glEnableVertexAttribArray(location);
        if (element == Element::Bytes4) glVertexAttribPointer(location, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, at);
        else if (element == Element::Shorts4) glVertexAttribPointer(location, 4, GL_SHORT, GL_TRUE, stride, at);
        else glVertexAttribPointer(location, SizeOf(element) / 4, GL_FLOAT, GL_FALSE, stride, at);
        glVertexAttribDivisor(location, divisor);
        offset += SizeOf(element);
        ++location;
    }
}
}  // namespace

// What the driver was last told, so that it is told only what changes.
struct GpuState {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool visible = false;
    bool skipDriver = false;
    int drawCalls = 0;
    RenderTarget* target = nullptr;
    RectArea viewport;
    std::map<std::string, std::unique_ptr<Shader>, std::less<>> shaders;

    unsigned program = 0, array = 0;
    unsigned units[8] = {};
    DrawState state;
    bool known = false;  // whether `state` is what the driver has

    void Open(const char* title, int width, int height, bool show);
    void EnsureOpen() {
        if (!context) Open("", 16, 16, false);
    }
    void BindTexture(int unit, const Texture& texture) {
        if (units[unit] == texture.id_ && !texture.mipmapsStale_) return;
        glActiveTexture(GL_TEXTURE0 + unit);
        glBindTexture(GL_TEXTURE_2D, texture.id_);
        units[unit] = texture.id_;
        if (std::exchange(texture.mipmapsStale_, false)) glGenerateMipmap(GL_TEXTURE_2D);
    }
    void EditTexture(unsigned texture) {  // on the first unit
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, units[0] = texture);
    }
    void BindArray(unsigned newArray) {
        if (array != newArray) glBindVertexArray(array = newArray);
    }
    void Forget(unsigned texture) {
        for (unsigned& unit : units)
            if (unit == texture) unit = 0;
    }
    void Apply(const DrawState& wanted);
    void Draw(const Geometry& geometry, Shader& shader, const DrawState& state, int first, int count,
              const Instances& instances);
    void Bind(RenderTarget* target);
    void Present(RenderTarget& picture);
};

// Never destroyed, since the driver's own end may come first.
static GpuState& gpu = *new GpuState;

void GpuState::Open(const char* title, int width, int height, bool show) {
    if (!show) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("No video: ") + SDL_GetError());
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
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

void GpuState::Apply(const DrawState& wanted) {
    auto turn = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    if (!known || state.blend != wanted.blend) {
        turn(GL_BLEND, wanted.blend != Blend::None);
        if (wanted.blend == Blend::Normal) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        if (wanted.blend == Blend::Add) glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
        if (wanted.blend == Blend::Multiply) glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
    }
    if (!known || state.cull != wanted.cull) {
        turn(GL_CULL_FACE, wanted.cull != Cull::None);
        glCullFace(wanted.cull == Cull::Front ? GL_FRONT : GL_BACK);
    }
    if (!known || state.depthTest != wanted.depthTest) {
        turn(GL_DEPTH_TEST, wanted.depthTest);
        glDepthFunc(GL_LEQUAL);
    }
    if (!known || state.depthWrite != wanted.depthWrite) glDepthMask(wanted.depthWrite);
    if (!known || state.colorWrite != wanted.colorWrite) {
        GLboolean on = wanted.colorWrite;
        glColorMask(on, on, on, on);
    }
    if (!known || state.stencil != wanted.stencil || state.stencilLevel != wanted.stencilLevel) {
        turn(GL_STENCIL_TEST, wanted.stencil != Stencil::Off);
        glStencilFunc(wanted.stencil == Stencil::Outside ? GL_NOTEQUAL : GL_EQUAL, wanted.stencilLevel, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP,
                    wanted.stencil == Stencil::Raise   ? GL_INCR
                    : wanted.stencil == Stencil::Lower ? GL_DECR
                                                       : GL_KEEP);
    }
    if (!known || wanted.scissor || state.scissor) {
        turn(GL_SCISSOR_TEST, wanted.scissor != nullptr);
        if (const RectArea* area = wanted.scissor) {
            int left = int(std::lround(area->x)), bottom = int(std::lround(area->y));
            glScissor(left, bottom, std::max(0, int(std::lround(area->Right())) - left),
                      std::max(0, int(std::lround(area->Top())) - bottom));
        }
    }
    state = wanted;
    known = true;
}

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
    auto* at = reinterpret_cast<const void*>(std::size_t(first) * indexSize);
    if (const VertexBuffer* buffer = instances.buffer) {
        glBindBuffer(GL_ARRAY_BUFFER, buffer->id_);
        PointTo(buffer->layout_, buffer->stride_, int(geometry.vertices_.layout_.size()),
                std::size_t(instances.first) * buffer->stride_, 1);
        glDrawElementsInstanced(GL_TRIANGLES, count, indexType, at, instances.count);
    } else {
        glDrawElements(GL_TRIANGLES, count, indexType, at);
    }
}

void GpuState::Bind(RenderTarget* next) {
    target = next;
    if (skipDriver) return;
    glBindFramebuffer(GL_FRAMEBUFFER, !next ? 0 : next->smoothFrame_ ? next->smoothFrame_ : next->frame_);
    if (next) Gpu::SetViewport({0, 0, float(next->Width()), float(next->Height())});
}

void GpuState::Present(RenderTarget& picture) {
    picture.Finish();
    const Vec2 size = Gpu::WindowSize();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), 0, 0, int(size.x), int(size.y), GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
    SDL_GL_SwapWindow(window);
    Bind(target);
}

// --- Texture

Texture::Texture(int width, int height, TextureOptions options, const void* pixels)
    : width_(width), height_(height), options_(options) {
    gpu.EnsureOpen();
    glGenTextures(1, &id_);
    gpu.EditTexture(id_);
    const TextureFormat format = options.format;
    GLenum inner = format == TextureFormat::Color ? GL_RGBA8 : format == TextureFormat::Single ? GL_R8 : GL_DEPTH_COMPONENT24;
    GLenum outer = format == TextureFormat::Color ? GL_RGBA : format == TextureFormat::Single ? GL_RED : GL_DEPTH_COMPONENT;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(inner), width, height, 0, outer,
                 format == TextureFormat::Depth ? GL_UNSIGNED_INT : GL_UNSIGNED_BYTE, pixels);
    const GLint wrap = options.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    const GLint smooth = options.sharp ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, options.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : smooth);
    if (format == TextureFormat::Depth) {  // compared when read, which gives soft shadow edges for free
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    }
    if (options.mipmaps) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, options.smallestMipmap);
    mipmapsStale_ = options.mipmaps;
}

Texture::Texture(const Pixels& pixels, TextureOptions options)
    : Texture(pixels.width, pixels.height, options, pixels.rgba.data()) {}

Texture::~Texture() {
    if (!gpu.context) return;
    gpu.Forget(id_);
    glDeleteTextures(1, &id_);
}

void Texture::Update(int x, int y, int width, int height, const void* pixels) {
    if (width <= 0 || height <= 0) return;
    gpu.EditTexture(id_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, options_.format == TextureFormat::Color ? GL_RGBA : GL_RED,
                    GL_UNSIGNED_BYTE, pixels);
    mipmapsStale_ = options_.mipmaps;
}

// --- RenderTarget

RenderTarget::RenderTarget(int width, int height, Kind kind)
    : texture_(width, height, {.format = kind == Kind::Color ? TextureFormat::Color : TextureFormat::Depth}) {
    auto storage = [&](unsigned& buffer, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, kind == Kind::Color ? GL_COLOR_ATTACHMENT0 : GL_DEPTH_ATTACHMENT,
                           GL_TEXTURE_2D, texture_.id_, 0);
    if (kind == Kind::Color) {
        glGenFramebuffers(1, &smoothFrame_);
        glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame_);
        storage(color_, GL_RGBA8, GL_COLOR_ATTACHMENT0);
        storage(depth_, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    }
    const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    gpu.Bind(gpu.target);
    if (!complete) throw std::runtime_error("The graphics driver refuses a drawing target");
}

RenderTarget::~RenderTarget() {
    if (gpu.target == this) gpu.target = nullptr;
    if (!gpu.context) return;
    glDeleteFramebuffers(1, &frame_);
    if (smoothFrame_) glDeleteFramebuffers(1, &smoothFrame_);
    if (color_) glDeleteRenderbuffers(1, &color_);
    if (depth_) glDeleteRenderbuffers(1, &depth_);
}

void RenderTarget::Finish() {
    if (!smoothFrame_) return;
    gpu.Apply({});  // a scissor would cut the copy
    glBindFramebuffer(GL_READ_FRAMEBUFFER, smoothFrame_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
    gpu.Bind(gpu.target);
}

Pixels RenderTarget::ReadPixels() {
    Finish();
    Pixels pixels(Width(), Height());
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    gpu.Bind(gpu.target);
    for (int y = 0; y < Height() / 2; ++y)
        std::swap_ranges(pixels.At(0, y), pixels.At(0, y) + std::size_t(Width()) * 4, pixels.At(0, Height() - 1 - y));
    return pixels;
}

// --- Shader

namespace {
std::string WithIncludes(const std::filesystem::path& file, int source, std::vector<std::string>& sources) {
    auto text = Files::Read(file);
    if (!text) throw ContentError("No shader " + file.string());
    sources.push_back(file.string());
    std::istringstream lines(*text);
    std::string out = "#line 1 " + std::to_string(source) + "\n", line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (!line.starts_with("#include \"")) {
            out += line + "\n";
            continue;
        }
        std::string name = line.substr(10, line.find('"', 10) - 10);
        out += WithIncludes(file.parent_path() / name, int(sources.size()), sources);
        out += "#line " + std::to_string(number + 1) + " " + std::to_string(source) + "\n";
    }
    return out;
}

unsigned Compile(GLenum stage, const std::string& body, const std::vector<std::string>& sources) {
    const bool vertex = stage == GL_VERTEX_SHADER;
    std::string text = std::string("#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                   "precision highp sampler2DShadow;\n") +
                       (vertex ? "#define VERTEX\n#define between out\n" : "#define FRAGMENT\n#define between in\n") + body;
    const char* start = text.c_str();
    unsigned shader = glCreateShader(stage);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    char log[4000] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    glDeleteShader(shader);
    std::string message = "Shader does not compile (source:line):";
    for (std::size_t i = 0; i < sources.size(); ++i) message += "\n  " + std::to_string(i) + " is " + sources[i];
    throw ContentError(message + "\n" + log);
}
}  // namespace

Shader& Shader::Get(std::string_view name) {
    auto found = gpu.shaders.find(name);
    if (found == gpu.shaders.end())
        found = gpu.shaders.emplace(std::string(name), std::unique_ptr<Shader>(new Shader(name))).first;
    return *found->second;
}

Shader::Shader(std::string_view name) {
    gpu.EnsureOpen();
    std::vector<std::string> sources;
    const std::string body =
        WithIncludes(Files::ContentFolder() / "shaders" / (std::string(name) + ".glsl"), 0, sources);
    unsigned vertex = Compile(GL_VERTEX_SHADER, body, sources);
    unsigned fragment = Compile(GL_FRAGMENT_SHADER, body, sources);
    id_ = glCreateProgram();
    glAttachShader(id_, vertex);
    glAttachShader(id_, fragment);
    glLinkProgram(id_);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint fine = 0, count = 0;
    glGetProgramiv(id_, GL_LINK_STATUS, &fine);
    if (!fine) {
        char log[4000] = "";
        glGetProgramInfoLog(id_, sizeof log, nullptr, log);
        throw ContentError("Shader " + sources.front() + ": " + log);
    }
    glUseProgram(gpu.program = id_);
    glGetProgramiv(id_, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0, unit = 0; i < count; ++i) {
        char text[200];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(id_, unsigned(i), sizeof text, nullptr, &size, &type, text);
        std::string uniform = text;
        if (uniform.ends_with("[0]")) uniform.resize(uniform.size() - 3);
        const int location = glGetUniformLocation(id_, text);
        const bool isTexture = type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW;
        if (isTexture) glUniform1i(location, unit);
        uniforms_.push_back({std::move(uniform), location, isTexture ? unit++ : -1});
    }
}

Shader::~Shader() {
    if (gpu.context && id_) glDeleteProgram(id_);
}

Shader::Uniform* Shader::Use(std::string_view name) {
    if (gpu.skipDriver) return nullptr;
    for (Uniform& uniform : uniforms_) {
        if (uniform.name != name) continue;
        if (gpu.program != id_) glUseProgram(gpu.program = id_);
        return &uniform;
    }
    return nullptr;
}

void Shader::Set(std::string_view name, float value) {
    if (Uniform* uniform = Use(name)) glUniform1f(uniform->location, value);
}
void Shader::Set(std::string_view name, int value) {
    if (Uniform* uniform = Use(name)) glUniform1i(uniform->location, value);
}
void Shader::Set(std::string_view name, Vec2 value) {
    if (Uniform* uniform = Use(name)) glUniform2fv(uniform->location, 1, &value.x);
}
void Shader::Set(std::string_view name, Vec3 value) {
    if (Uniform* uniform = Use(name)) glUniform3fv(uniform->location, 1, &value.x);
}
void Shader::Set(std::string_view name, Vec4 value) {
    if (Uniform* uniform = Use(name)) glUniform4fv(uniform->location, 1, &value.x);
}
void Shader::Set(std::string_view name, const Mat4& value) {
    if (Uniform* uniform = Use(name)) glUniformMatrix4fv(uniform->location, 1, GL_FALSE, &value[0][0]);
}
void Shader::Set(std::string_view name, std::span<const Vec4> values) {
    if (Uniform* uniform = Use(name); uniform && !values.empty())
        glUniform4fv(uniform->location, GLsizei(values.size()), &values[0].x);
}
void Shader::Set(std::string_view name, const Texture& texture) {
    if (Uniform* uniform = Use(name)) uniform->texture = &texture;
}

// --- Geometry

VertexBuffer::VertexBuffer(VertexLayout layout) : layout_(std::move(layout)) {
    gpu.EnsureOpen();
    glGenBuffers(1, &id_);
    for (Element element : layout_) stride_ += SizeOf(element);
}
VertexBuffer::~VertexBuffer() {
    if (gpu.context) glDeleteBuffers(1, &id_);
}
void VertexBuffer::SetBytes(const void* data, std::size_t size) {
    if (gpu.skipDriver) return;
    glBindBuffer(GL_ARRAY_BUFFER, id_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size), data, GL_DYNAMIC_DRAW);
}

Geometry::Geometry(VertexLayout layout) : vertices_(std::move(layout)) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &indices_);
    gpu.BindArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_.id_);
    PointTo(vertices_.layout_, vertices_.stride_, 0, 0, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
}
Geometry::~Geometry() {
    if (!gpu.context) return;
    gpu.BindArray(0);
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &indices_);
}
void Geometry::SetIndices(std::span<const std::uint16_t> indices) {
    indexCount_ = int(indices.size());
    wide_ = false;
    if (gpu.skipDriver) return;
    gpu.BindArray(array_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_DYNAMIC_DRAW);
}
void Geometry::SetIndices(std::span<const std::uint32_t> indices) {
    indexCount_ = int(indices.size());
    wide_ = true;
    if (gpu.skipDriver) return;
    gpu.BindArray(array_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_DYNAMIC_DRAW);
}

// --- Gpu

void Gpu::OpenWindow(const char* title, int width, int height) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("No video: ") + SDL_GetError());
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) == 0) {
        constexpr float kFrame = 40;  // of the desktop, around the picture
        const float share = std::min({1.f, float(room.w) / float(width), (float(room.h) - kFrame) / float(height)});
        width = int(float(width) * share), height = int(float(height) * share);
    }
    gpu.Open(title, width, height, true);
}
bool Gpu::HasWindow() { return gpu.visible; }

void Gpu::Close() {
    if (!gpu.context) return;
    gpu.shaders.clear();
    SDL_GL_DeleteContext(gpu.context);
    SDL_DestroyWindow(gpu.window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    gpu = {};
}

Vec2 Gpu::WindowSize() {
    int width = 0, height = 0;
    if (gpu.window) SDL_GL_GetDrawableSize(gpu.window, &width, &height);
    return {width, height};
}

void Gpu::Present(RenderTarget& picture) {
    gpu.Present(picture);
}

TargetScope::TargetScope(RenderTarget& target) : before_(gpu.target), viewportBefore_(gpu.viewport) { gpu.Bind(&target); }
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
    gpu.Apply({.depthWrite = true, .scissor = scissor});
    if (color) glClearColor(color->r * color->a, color->g * color->a, color->b * color->a, color->a);
    glClearStencil(0);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0) | (depth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0));
}

void Gpu::Draw(const Geometry& geometry, Shader& shader, const DrawState& state, int firstIndex, int indexCount,
               const Instances& instances) {
    gpu.Draw(geometry, shader, state, firstIndex, indexCount, instances);
}

int Gpu::DrawCalls() { return gpu.drawCalls; }
void Gpu::ResetDrawCalls() { gpu.drawCalls = 0; }
void Gpu::SkipDriver(bool skip) { gpu.skipDriver = skip; }

}  // namespace talmo
