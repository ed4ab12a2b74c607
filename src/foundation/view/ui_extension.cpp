/*
 * Works out scroll positions, lays one element over another by way of screen coordinates, and cuts
 * text to a width by measuring it with the component that will show it.
 */
#include "foundation/view/ui_extension.h"

#include "engine/ui/canvas.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "foundation/text/characters.h"

namespace talmo {

Canvas* UIExtension::GetRootCanvas(const Rect& element) { return element.GetRootCanvas(); }

float UIExtension::GetVerticalNormalizedPosition(ScrollView* scrollView, Rect* item, float offset) {
    return item ? GetVerticalNormalizedPosition(scrollView, item->Owner().LocalPosition().y + offset) : 0;
}

float UIExtension::GetVerticalNormalizedPosition(ScrollView* scrollView, float localY) {
    if (!scrollView || !scrollView->content) return 0;
    const float content = scrollView->content->Height(), viewport = scrollView->Viewport().Height();
    if (content == viewport) return 0;  // nothing to scroll
    // The height counts from the content's middle. With content 1000 and viewport 400, a height of
    // 0 gives (500 - 200) / 600 = 0.5, and 500 gives 1.33, clamped to 1.
    return Clamp01((content / 2 + localY - viewport / 2) / (content - viewport));
}

void UIExtension::SyncPosition(Rect& element, const Rect& target) {
    Canvas* canvas = target.GetRootCanvas();
    Rect* parent = element.ParentRect();
    if (!canvas || !parent) return;
    // Going through the screen lets the two elements have different parents, since a local
    // position holds under its own parent alone.
    const Vec2 screen = canvas->WorldToScreen(target.Owner().Position());
    element.Owner().SetLocalPosition(Vec3(parent->FromScreen(screen), 0));
}

Rect* UIExtension::RectTransform(const Component& component) { return Rect::Of(component.Owner()); }

std::string TMPUtils::TruncateWithSignStr(Text& component, std::string_view input, std::string_view signStr) {
    const float room = component.GetRect().Width() - component.PreferredWidth(signStr);
    const int length = CharacterCount(input);
    int low = 0, high = length;
    while (low < high) {
        // Rounding up keeps the search moving: with low 3 and high 4, rounding down would try 3
        // again and again.
        const int middle = (low + high + 1) / 2;
        if (component.PreferredWidth(FirstCharacters(input, middle)) <= room) low = middle;
        else high = middle - 1;
    }
    if (low == length) return std::string(input);
    return std::string(FirstCharacters(input, low)) + std::string(signStr);
}

}  // namespace talmo
