#pragma once
// Where user interface is drawn. The canvas of a whole screen lies over all, or before a camera; its units are
// those of a 1080 x 1920 picture, and a taller or wider screen shows more room, never less.
// Over all, a world point of the interface is its screen pixel.
//
// A canvas inside another one is drawn with it, or by its own layer and order when `sorted` is set.
#include <string>

#include "engine/core/content_name.h"
#include "engine/picture/camera.h"
#include "engine/ui/rect.h"

namespace talmo {

struct SortingLayerNames;

ENUM(CanvasPlace, OverAll, BeforeCamera, World);  // World: stands in the world with its own size and scale

class Canvas final : public Component {
    COMPONENT(Canvas, Component);
    FIELD(CanvasPlace, place) = CanvasPlace::OverAll;
    FIELD(Ref<Camera>, camera);          // for those not over all; else the one with the tag, else the main one
    FIELD(std::string, cameraTag);
    FIELD(float, distance) = 100;        // before the camera
    FIELD(Vec2, reference){1080, 1920};
    FIELD(bool, sorted) = false;         // a nested canvas with its own layer and order
    FIELD(ContentName<SortingLayerNames>, sortingLayer);  // content/styles.yaml lists them, lowest first
    FIELD(int, order) = 0;
    FIELD(bool, amongSolids) = false;    // of one in the world: what stands in front of it hides it; takes no touches

    bool IsRoot() const;
    Canvas& Root();
    float Scale();           // screen pixels per unit, of the root
    Camera* WorldCamera();   // of the root; null when drawn over all

    Vec2 WorldToScreen(Vec3 world);
    // The point under a screen point on the plane in which `on` lies.
    Vec3 ScreenToWorld(Vec2 screen, const GameObject& on);

private:
    friend class Rect;
    void OnEnable() override;
    void OnDisable() override;
    bool PlaceRoot(Rect& rect);  // false when the rectangle says itself where it is
    Rect* rect_ = nullptr;
};

namespace Ui {

// A copy of a template in the active scene, on a canvas of its own when it is a part of one.
GameObject* Show(std::string_view templateName);

// Lays out one branch now instead of at the end of the frame: sizes, layouts and places.
void LayOutNow(GameObject& branch);

// What a touch at a screen point would meet: the topmost touchable graphic's object.
GameObject* ObjectAt(Vec2 screen);

// Whether no group above forbids it.
bool IsInteractable(const GameObject& object);

}  // namespace Ui
}  // namespace talmo
