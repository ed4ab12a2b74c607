#pragma once
#include "engine/core/component.h"

namespace talmo {

// How a screen's own pool looks from outside.
template <class T>
class SimplePool : public Component {
public:
    virtual T* Spawn() = 0;
    virtual T* Spawn(GameObject* parent) = 0;
    virtual void Despawn(T* item) = 0;
};

}  // namespace talmo
