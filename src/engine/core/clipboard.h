#pragma once
#include <string>

namespace talmo::Clipboard {

// The device's; without a display, one of the game's own.
void SetText(const std::string& text);
std::string Text();

}  // namespace talmo::Clipboard
