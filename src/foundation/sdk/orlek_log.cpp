/*
 * Wraps a line in its channel's colour tag, or returns it unchanged when the channel has no
 * colour.
 */
#include "foundation/sdk/orlek_log.h"

namespace talmo {

std::string OrlekLogChannel::Colored(std::string_view info) const {
    const std::string color = GetColor();
    return color.empty() ? std::string(info) : "<color=" + color + "> " + std::string(info) + " </color>";
}

}  // namespace talmo
