#pragma once
// A component hears of something for as long as it is enabled:
//
//     void RacePopup::OnEnable() { ListenWhileEnabled(Race::OnRaceData, this, &RacePopup::OnNews); }
//
// The signal has to live as long as the game. Others are left in OnDisable.
#include <functional>

#include "engine/core/component.h"

namespace talmo {

namespace detail {
void WhenDisabled(const Component& component, std::function<void()> leave);
void StopListening(const Component& component);  // the world calls it before OnDisable
}  // namespace detail

template <class Sender, class Listener, class Method>
void ListenWhileEnabled(Sender& signal, Listener* listener, Method method) {
    if (!listener->IsActiveAndEnabled()) return;  // it has hidden itself meanwhile
    signal.Add(listener, method);
    detail::WhenDisabled(*listener, [&signal, listener, method] { signal.Remove(listener, method); });
}

}  // namespace talmo
