/*
 * Passes text to and from SDL's clipboard while its video part is initialised, and otherwise reads
 * back the last text set here.
 */
#include "engine/core/clipboard.h"

#include <SDL.h>

namespace talmo::Clipboard {
namespace {
std::string own;
}

void SetText(const std::string& text) {
    own = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string Text() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return own;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

}  // namespace talmo::Clipboard
