#pragma once
// Where user interface is drawn. The canvas of a whole screen lies over all, or before a camera; its units are
// those of a 1080 x 1920 picture, and a taller or wider screen shows more room, never less.
// Over all, a world point of the interface is its screen pixel.
//
// A canvas inside another one is drawn with it, or by its own layer and order when `sorted` is set.
#include <string>

#include "engine/ui/rect.h"

namespace talmo {

class Camera;

ENUM(CanvasPlace, OverAll, BeforeCamera, World);  // World: stands in the world with its own size and scale

class Canvas final : public Component {
    COMPONENT(Canvas, Component);
    FIELD(CanvasPlace, place);
    FIELD(std::string, cameraTag);       // where it is not over all; the main camera where none is named
    FIELD(float, distance) = 100;        // from the camera
    FIELD(Vec2, reference){1080, 1920};
    FIELD(bool, sorted) = false;         // a nested canvas with its own layer and order
    FIELD(std::string, sortingLayer);    // content/styles.yaml lists them, lowest first
    FIELD(int, order) = 0;

    bool IsRoot() const;
    Canvas& Root();
    float Scale() const;  // screen pixels per unit, of the root
    Camera* WorldCamera();  // null when drawn over all
    void SetCamera(Camera& camera);

    Vec2 WorldToScreen(Vec3 world);
    // A point of the canvas plane through `on` under a screen point.
    Vec3 ScreenToWorld(Vec2 screen, Vec3 on);

    // Lays out and places everything below now instead of at the end of the frame.
    void LayOutNow();

private:
    void OnEnable() override;
    void OnDisable() override;
};

namespace Ui {

// Lays out one branch now: sizes, layouts and places.
void LayOutNow(GameObject& branch);

}  // namespace Ui
}  // namespace talmo
