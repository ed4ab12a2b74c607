#pragma once
// The graphics processor. Textures, targets, shaders and geometry are plain values of their owners;
// each draw call names all it needs, so no state leaks from one drawer to the next.
// Whoever keeps some in a static variable must never destroy it: the driver may end before.
//
// Colours in textures and out of shaders are multiplied by their alpha.
// Picture points count in pixels from the bottom left; texture places from the top left of the picture.
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/picture/pixels.h"

namespace talmo {

enum class TextureFormat : std::uint8_t { Color, Single, Depth };  // Single: one byte a pixel, read as .r

struct TextureOptions {
    TextureFormat format = TextureFormat::Color;
    bool mipmaps = false;  // kept up to date
    int smallestMipmap = 1000;  // how often the size may be halved
    bool sharp = false;    // nearest pixel
};

class Texture {
public:
    Texture(int width, int height, TextureOptions options, const void* pixels = nullptr);
    Texture(const Pixels& premultiplied, TextureOptions options = {});
    ~Texture();
    Texture(const Texture&) = delete;

    // A part of it; rows follow each other without gaps.
    void Update(int x, int y, int width, int height, const void* pixels);

    int Width() const { return width_; }
    int Height() const { return height_; }
    Vec2 Size() const { return {width_, height_}; }

private:
    friend class RenderTarget;
    friend struct GpuState;
    void Edit();  // on the driver's first unit
    unsigned id_ = 0;
    int width_, height_;
    TextureOptions options_;
    mutable bool mipmapsStale_ = false;
};

// A texture that is drawn into, smoothed with several samples a pixel.
// Its rows run from the bottom up: read it with the v coordinate turned round.
class RenderTarget {
public:
    enum class Kind { Color, Depth };  // both have depth; Depth has only that, readable as a texture
    RenderTarget(int width, int height, Kind kind = Kind::Color);
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;

    int Width() const { return texture_.Width(); }
    int Height() const { return texture_.Height(); }
    Texture& GetTexture() { return texture_; }
    void Finish();         // call after drawing, before the texture is read
    void KeepTexture();    // finishes and frees all that drawing needs; it is never drawn into again
    Pixels ReadPixels();   // finishes; multiplied by alpha, top row first

private:
    friend struct GpuState;
    void FreeSamples();
    Texture texture_;
    unsigned frame_ = 0, smoothFrame_ = 0, color_ = 0, depth_ = 0;
};

// content/shaders/NAME.glsl holds both stages. It is compiled twice, with VERTEX or FRAGMENT defined;
// `between` stands for out and in. #include "other.glsl" works. Vertex inputs need their location.
class Shader {
public:
    static Shader& Get(std::string_view name);  // compiled once; a fault throws ContentError

    // Unknown names are ignored: a shader variant may not need all values.
    void Set(std::string_view uniform, float value);
    void Set(std::string_view uniform, Vec2 value);
    void Set(std::string_view uniform, Vec3 value);
    void Set(std::string_view uniform, Vec4 value);
    void Set(std::string_view uniform, Color value) { Set(uniform, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(std::string_view uniform, const Mat4& value);
    void Set(std::string_view uniform, const Texture& texture);  // must live until the draw call

    ~Shader();

private:
    friend struct GpuState;
    struct Uniform {
        std::string name;
        int location;
        int unit;  // of a texture, else -1
        const Texture* texture = nullptr;
    };
    Shader(std::string_view name);
    Uniform* Use(std::string_view uniform);
    unsigned id_ = 0;
    std::vector<Uniform> uniforms_;
};

// One value of a vertex. They lie in the vertex in the order of the layout, which also is their location.
enum class Element : std::uint8_t { Float2, Float3, Float4, Bytes4 /* 0 to 1 */ };
using VertexLayout = std::vector<Element>;
std::uint32_t Pack(const Color& color);  // as Bytes4

class VertexBuffer {
public:
    explicit VertexBuffer(VertexLayout layout);
    ~VertexBuffer();
    VertexBuffer(const VertexBuffer&) = delete;
    template <class Range> void Set(const Range& vertices) {
        SetBytes(std::data(vertices), std::size(vertices) * sizeof(*std::data(vertices)));
    }
    void SetBytes(const void* data, std::size_t size);

private:
    friend class Geometry;
    friend struct GpuState;
    VertexLayout layout_;
    int stride_ = 0;
    unsigned id_ = 0;
};

// Triangles. Cheap to fill anew each frame.
class Geometry {
public:
    explicit Geometry(VertexLayout layout);
    ~Geometry();
    Geometry(const Geometry&) = delete;

    template <class Range> void SetVertices(const Range& vertices) { vertices_.Set(vertices); }
    void SetIndices(std::span<const std::uint16_t> indices);
    void SetIndices(std::span<const std::uint32_t> indices);

private:
    friend struct GpuState;
    void SetIndexBytes(const void* indices, std::size_t count, std::size_t size);
    VertexBuffer vertices_;
    unsigned array_ = 0, indices_ = 0;
    int indexCount_ = 0;
    bool wide_ = false;
};

enum class Blend : std::uint8_t { None, Normal, Add };
enum class Cull : std::uint8_t { None, Back };

// Masks count up where they lie: a mask is drawn with Raise and what it holds with Inside, one level higher;
// drawing the mask again with Lower ends it.
enum class Stencil : std::uint8_t { Off, Inside, Outside, Raise, Lower };

struct DrawState {
    Blend blend = Blend::Normal;
    Cull cull = Cull::None;
    bool depthTest = false;
    bool depthWrite = false;
    Stencil stencil = Stencil::Off;
    std::uint8_t stencilLevel = 0;
    const RectArea* scissor = nullptr;  // in pixels from the bottom left
};

struct Instances {
    const VertexBuffer* buffer = nullptr;  // its locations follow those of the geometry
    int first = 0, count = 1;
};

namespace Gpu {

// A window, or none at all: without a call, the first texture or shader opens an off-screen context.
void OpenWindow(const char* title, int width, int height);  // smaller where the desktop is small
void ResizeWindow(int width, int height);
void SetWindowIcon(const Pixels& icon);
bool HasWindow();
Vec2 WindowSize();              // in pixels
// The part of the window that the game fills. A phone's picture stays upright in the middle of a wide window.
inline float widestPicture = 1e9f;  // its width to its height
RectArea PictureArea();
float ScreenDpi();              // 0 where nobody knows
std::string Name();             // of the processor; empty before anything was drawn
void Present(RenderTarget& picture);  // shows it in the window

void SetViewport(const RectArea& pixels);
void Clear(const Color* color, bool depth = true, const RectArea* scissor = nullptr);  // stencil with depth

void Draw(const Geometry& geometry, Shader& shader, const DrawState& state, int firstIndex = 0,
          int indexCount = -1, const Instances& instances = {});

int DrawCalls();        // since ResetDrawCalls
void ResetDrawCalls();
// For measuring: all the work before a draw is done, the driver is left out.
void SkipDriver(bool skip);

}  // namespace Gpu

// Draws go into a target as long as this lives; the viewport is the whole target at first. Then all is as before.
class TargetScope {
public:
    explicit TargetScope(RenderTarget& target);
    ~TargetScope();
    TargetScope(const TargetScope&) = delete;

private:
    RenderTarget* before_;
    RectArea viewportBefore_;
};

}  // namespace talmo
