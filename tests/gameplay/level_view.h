#pragma once

namespace talmo {

// All that a level needs to be played, and nothing to look at.
inline constexpr const char* kLevelView = R"(
InGameManager: {levelController: Run, joystickController: Stick, zaduController: Hole, cameraController: Run,
                mapController: Map, inGameAssetsData: Map, magnetController: Hole/Zadu/Magnet}
children:
  - Run: {LevelController: {}, CameraController: {virtualCamera: Eye, zaduController: Hole, zaduTrans: Hole/Zadu}}
  - Map: {InGameAssetsData: {}, MapController: {itemContainer: Map, tileContainer: Map, cameraView: Eye}}
  - Eye: {tag: MainCamera, position: [0, 12, -6], rotation: [64.4, 0, 0], Camera: {}, FollowCamera: {target: Hole}, CameraView: {}}
  - Hole: {use: hole/hole}
  - Stick: {Canvas: {}, FloatingJoystick: {}}
)";

}  // namespace talmo
