/*
 * Keeps a list of all hooks, in which each enters itself when made, to report those filled more
 * than once.
 */
#include "engine/core/hook.h"

namespace talmo {
namespace {

std::vector<HookBase*>& Hooks() {
    // Made on first use, so global hooks in any file can register before main.
    static std::vector<HookBase*> hooks;
    return hooks;
}

}  // namespace

HookBase::HookBase(std::string_view name) : name_(name) { Hooks().push_back(this); }

const std::vector<HookBase*>& HookBase::All() { return Hooks(); }

std::vector<std::string_view> HookBase::FilledTwice() {
    std::vector<std::string_view> names;
    for (const HookBase* hook : Hooks())
        if (hook->fillers_ > 1) names.push_back(hook->name_);
    return names;
}

}  // namespace talmo
