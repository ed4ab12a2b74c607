#pragma once
// Walks the interface once a frame: lays it out, draws it, and finds what lies under a touch.
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/painter.h"

namespace talmo {

class UiPass {
public:
    static std::vector<Canvas*>& Canvases();  // the enabled ones, nested ones too

    static void LayOutAll();
    static void LayOut(GameObject& branch);
    static void Draw(const CameraPass* view);  // null: those over all
    static GameObject* ObjectAt(Vec2 screen);

    // Lets the layouts on the rectangle's object set its size, once a pass and width.
    static void SizeItself(Rect& rect);

private:
    // A canvas that is drawn on its own, with what its parents hand down.
    struct Part {
        Canvas* canvas;
        Canvas* root;
        int layer, order;
        float alpha = 1;
        bool touchable = true;
    };
    static std::vector<Part> PartsOf(const std::vector<Canvas*>& roots);
    static void CollectParts(GameObject& object, Part part, std::vector<Part>& into);
    static std::vector<Canvas*> RootsSeenBy(const CameraPass* view);
    static void DrawRoots(const std::vector<Canvas*>& roots, const CameraPass* view, bool amongSolids);

    static void LayOutBelow(GameObject& object, Rect* rect);
    static void DrawObject(GameObject& object, float alpha, Canvas& root, Painter& painter, bool top);
    static void FindTouched(GameObject& object, Vec2 screen, bool touchable, bool top, GameObject*& found);
    static void RefreshBelow(GameObject& object);
};

}  // namespace talmo
