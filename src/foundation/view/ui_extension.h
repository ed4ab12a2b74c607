#pragma once
#include <string>
#include <string_view>

#include "engine/core/math.h"

namespace talmo {

class Canvas;
class Component;
class Rect;
class ScrollView;
class Text;

namespace UIExtension {

Canvas* GetRootCanvas(const Rect& element);  // null when it lies on none
// The scroll position that brings an item, or a height of the content, into view.
float GetVerticalNormalizedPosition(ScrollView* scrollView, Rect* item, float offset);
float GetVerticalNormalizedPosition(ScrollView* scrollView, float localY);
void SyncPosition(Rect& element, const Rect& target);  // lays it over the target on the screen
Rect* RectTransform(const Component& component);

}  // namespace UIExtension

namespace TMPUtils {
// The text, or as much of its start as fits the component's width together with the sign.
std::string TruncateWithSignStr(Text& component, std::string_view input, std::string_view signStr);
}

}  // namespace talmo
