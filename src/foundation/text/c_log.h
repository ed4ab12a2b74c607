#pragma once
// The game's own lines in the engine's log, marked by a coloured tag.
#include <string>
#include <string_view>

#include "engine/core/log.h"
#include "foundation/text/any_text.h"

namespace talmo::CLog {

inline constexpr std::string_view Sign = "<color=#ffca38>[CLog]</color> ";

inline void Log(const AnyText& message, const Object* context = nullptr) {
    talmo::Log::Info(std::string(Sign) + message.text, context);
}
inline void LogWarning(const AnyText& message, const Object* context = nullptr) {
    talmo::Log::Warning(std::string(Sign) + message.text, context);
}
inline void LogError(const AnyText& message, const Object* context = nullptr) {
    talmo::Log::Error(std::string(Sign) + message.text, context);
}

}  // namespace talmo::CLog
