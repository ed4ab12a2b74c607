/*
 * Keeps, by a component's address, the calls that end its subscriptions, until StopListening runs
 * them in the order they came.
 */
#include "engine/core/listening.h"

#include <unordered_map>

namespace talmo::detail {
namespace {

using Leaving = std::unordered_map<const Component*, std::vector<std::function<void()>>>;

Leaving& Listeners() {
    static Leaving& listeners = *new Leaving;  // outlives the objects that go at the program's end
    return listeners;
}

}  // namespace

void WhenDisabled(const Component& component, std::function<void()> leave) { Listeners()[&component].push_back(std::move(leave)); }

void StopListening(const Component& component) {
    // The list leaves the map before its calls run, so a second stop finds nothing.
    if (const auto listener = Listeners().extract(&component))
        for (const auto& leave : listener.mapped()) leave();
}

}  // namespace talmo::detail
