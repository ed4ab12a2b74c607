#pragma once
// Behind gpu.h, for the files that talk to the driver.
#include <map>

#include "engine/picture/gpu.h"

struct SDL_Window;

namespace talmo {

// What the driver was last told, so that it is told only what changes.
struct GpuState {
    SDL_Window* window = nullptr;
    void* context = nullptr;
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
    void BindTexture(int unit, const Texture& texture);
    void BindArray(unsigned newArray);
    void Forget(const Texture& texture);  // it is about to go
    void Apply(const DrawState& wanted);
    void Draw(const Geometry& geometry, Shader& shader, const DrawState& state, int first, int count,
              const Instances& instances);
    void Bind(RenderTarget* target);
    void Present(RenderTarget& picture);
};

// Never destroyed, since the driver's own end may come first.
inline GpuState& gpu = *new GpuState;

}  // namespace talmo
