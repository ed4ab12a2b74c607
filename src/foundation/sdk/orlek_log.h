/*
 * Static log calls that fetch their channel's one instance, let it colour the text and hand the
 * result to the engine's log. Each channel passes itself as the template argument, which is how
 * static methods reach its virtual GetColor.
 */
#pragma once
#include <exception>
#include <string>
#include <string_view>

#include "foundation/sdk/f_singleton.h"

namespace talmo {

// The SDK's log channels, told apart by colour.
class OrlekLogChannel {
public:
    virtual ~OrlekLogChannel() = default;
    virtual std::string GetColor() const = 0;  // empty: none

protected:
    std::string Colored(std::string_view info) const;
};

template <class T>
class OrlekLog : public OrlekLogChannel, public FSingleton<T> {
public:
    static void Info(std::string_view info) { Log::Info(Text(info)); }
    static void Warning(std::string_view info) { Log::Warning(Text(info)); }
    // Just the message is logged; the exception's type does not show.
    static void Warning(const std::exception& exception) { Log::Warning(Text(exception.what())); }
    static void Error(const std::exception& exception) { Log::Error(Text(exception.what())); }

private:
    // Colored is protected, and the call compiles because T itself derives from OrlekLog<T>.
    static std::string Text(std::string_view info) { return FSingleton<T>::Instance().Colored(info); }
};

class CoreLogger : public OrlekLog<CoreLogger> {
    std::string GetColor() const override { return "#ecbd77"; }
};
class AnalyticLogger : public OrlekLog<AnalyticLogger> {
    std::string GetColor() const override { return "#35adcf"; }
};

}  // namespace talmo
