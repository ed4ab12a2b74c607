#pragma once
#include "editor/document/create_map_selection.h"
#include "engine/core/frame_loop.h"
#include "engine/core/scene.h"

namespace talmo {

// As when the program has just started.
inline void OpenEditor() {
    CreateMapData::Instance() = {};
    CreateMapSelection::Instance() = {};
    const auto load = Scenes::Load("TestScene");
    while (!load->IsDone()) FrameLoop::Run(0.02);
    FrameLoop::Run(0.02);
}

}  // namespace talmo
