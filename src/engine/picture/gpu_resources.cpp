// Textures, the targets that draw into them, and shaders.
#include <GLES3/gl3.h>

#include <cmath>
#include <sstream>
#include <stdexcept>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/picture/gpu_state.h"

namespace talmo {

// Shared by both renderbuffers of a target, as a frame whose attachments differ in samples is
// incomplete. OpenGL ES 3.0 promises at least 4.
static constexpr int kSamples = 4;

// --- Texture

Texture::Texture(int width, int height, TextureOptions options, const void* pixels)
    : width_(width), height_(height), options_(options) {
    gpu.EnsureOpen();
    glGenTextures(1, &id_);
    Edit();
    const TextureFormat format = options.format;
    GLenum inner = format == TextureFormat::Color    ? GL_RGBA8
                   : format == TextureFormat::Single ? GL_R8
                                                     : GL_DEPTH_COMPONENT24;
    // Room for all sizes at once: asked for the smaller ones later, drivers move the whole texture.
    const int halvings = options.mipmaps ? std::min(options.smallestMipmap, int(std::log2(std::max(width, height)))) : 0;
    // The storage is fixed from here on; Update only changes contents. 1024 x 512 with mipmaps has
    // log2(1024) = 10 halvings, so 11 sizes; with smallestMipmap at 3 it has 4.
    glTexStorage2D(GL_TEXTURE_2D, 1 + halvings, inner, width, height);
    if (pixels) Update(0, 0, width, height, pixels);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    const GLint smooth = options.sharp ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, options.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : smooth);
    if (format == TextureFormat::Depth) {  // compared when read, which gives soft shadow edges for free
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    }
    // Stale even without pixels, so the first BindTexture fills the smaller sizes although Edit
    // has already put the texture on unit 0.
    mipmapsStale_ = options.mipmaps;
}

// Takes unit 0 from whatever was there. Because `units[0]` follows, the next BindTexture notices
// and puts the right texture back.
void Texture::Edit() {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, gpu.units[0] = id_);
}

Texture::Texture(const Pixels& pixels, TextureOptions options)
    : Texture(pixels.width, pixels.height, options, pixels.rgba.data()) {}

Texture::~Texture() {
    gpu.Forget(*this);
    glDeleteTextures(1, &id_);
}

void Texture::Update(int x, int y, int width, int height, const void* pixels) {
    if (width <= 0 || height <= 0) return;
    Edit();
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height,
                    options_.format == TextureFormat::Color ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, pixels);
    mipmapsStale_ = options_.mipmaps;
}

// --- RenderTarget

RenderTarget::RenderTarget(int width, int height, Kind kind)
    : texture_(width, height, {.format = kind == Kind::Color ? TextureFormat::Color : TextureFormat::Depth}) {
    // Attaches to whichever framebuffer is bound, so `smoothFrame_` must be bound before the calls
    // below.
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
    // Colour is drawn with samples into `smoothFrame_` and later copied to `frame_`, which holds
    // the texture. A depth target draws straight into its texture and has no stencil for masks.
    if (kind == Kind::Color) {
        glGenFramebuffers(1, &smoothFrame_);
        glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame_);
        storage(color_, GL_RGBA8, GL_COLOR_ATTACHMENT0);
        storage(depth_, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    }
    const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    // The setup above bound other frames; the earlier target returns before the throw, so a
    // failure does not redirect later draws.
    gpu.Bind(gpu.target);
    if (!complete) throw std::runtime_error("The graphics driver refuses a drawing target");
}

RenderTarget::~RenderTarget() {
    // Else the next Bind(gpu.target) would follow a dead pointer.
    if (gpu.target == this) gpu.target = nullptr;
    glDeleteFramebuffers(1, &frame_);
    FreeSamples();
}

void RenderTarget::FreeSamples() {
    glDeleteFramebuffers(1, &smoothFrame_);  // 0 is ignored
    glDeleteRenderbuffers(1, &color_);
    glDeleteRenderbuffers(1, &depth_);
    // Zeros make a second call harmless, as in the destructor after KeepTexture, and tell Finish
    // that there is nothing to copy.
    smoothFrame_ = color_ = depth_ = 0;
}

// Saves much memory: at 1080 x 1920, 4 samples of 4 bytes are about 33 MB of colour and as much of
// depth and stencil.
void RenderTarget::KeepTexture() {
    Finish();
    FreeSamples();
}

// Merges the samples into the texture. Does nothing for depth targets and after KeepTexture, where
// `smoothFrame_` is 0.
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
    // The driver gives the bottom row first. With 5 rows, 0 swaps with 4 and 1 with 3; row 2
    // stays.
    for (int y = 0; y < Height() / 2; ++y)
        std::swap_ranges(pixels.At(0, y), pixels.At(0, y) + std::size_t(Width()) * 4,
                         pixels.At(0, Height() - 1 - y));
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
    std::string text =
        std::string(
            "#version 300 es\nprecision highp float;\nprecision highp int;\n"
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
    for (std::size_t i = 0; i < sources.size(); ++i)
        message += "\n  " + std::to_string(i) + " is " + sources[i];
    throw ContentError(message + "\n" + log);
}
}  // namespace

// The constructor runs before emplace, so a shader that throws leaves no entry and the next Get
// tries again. Entries are held by pointer, so a reference stays good while more are added.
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
    // The glUniform1i calls below write to the program in use.
    glUseProgram(gpu.program = id_);
    glGetProgramiv(id_, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0, unit = 0; i < count; ++i) {
        char text[200];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(id_, unsigned(i), sizeof text, nullptr, &size, &type, text);
        std::string uniform = text;
        // The driver lists an array as `name[0]`; Set finds it by the plain name.
        if (uniform.ends_with("[0]")) uniform.resize(uniform.size() - 3);
        const int location = glGetUniformLocation(id_, text);
        const bool isTexture = type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW;
        // A sampler keeps its unit for good, counted in the order the driver lists them; Draw
        // later puts the texture there.
        if (isTexture) glUniform1i(location, unit);
        uniforms_.push_back({std::move(uniform), location, isTexture ? unit++ : -1});
    }
}

Shader::~Shader() { glDeleteProgram(id_); }

// Makes the program current, since glUniform writes to that one. Null means nothing to set: an
// unknown name, or the driver is left out. Values stay in the program until set again, also across
// draws.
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
void Shader::Set(std::string_view name, const Texture& texture) {
    // Only the address is kept; Draw binds it, and Forget clears it when the texture dies.
    if (Uniform* uniform = Use(name)) uniform->texture = &texture;
}

}  // namespace talmo
