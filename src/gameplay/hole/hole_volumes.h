#pragma once
// The hole as physics feels it. Put it beside the hole's object, not below it: the opening follows that object's
// place and scale, while the depths and the widths around it stay as they are.
#include "engine/physics/listeners.h"

namespace talmo {

class HoleRim;
class ZaduMovement;

class HoleVolumes : public Component {
    COMPONENT(HoleVolumes, Component);
    FIELD(Ref<GameObject>, zadu);      // the hole; a shape of radius kLocalRadius below it is as wide as the opening
    FIELD(Ref<HoleRim>, rim);
    FIELD(Ref<ZaduMovement>, movement);  // tells when it stands in a corner of the board
    FIELD(Ref<GameObject>, catching);  // colliders of radius 1
    FIELD(Ref<GameObject>, pushing);
    FIELD(Ref<GameObject>, waking);
    FIELD(Ref<GameObject>, destroyTrigger);  // what reaches it was caught
    FIELD(float, catchMargin) = 0.05f;
    FIELD(float, wakeMargin) = 0.5f;

    static constexpr float kLocalRadius = 25.0f / 3;

    float Radius() const;
    // A round opening can't get to the corners of the board: what lies there is drawn in from afar.
    bool IsInCorner(Vec3 place) const;
    void Place();  // also done before every physics step

protected:
    void OnStart() override { Place(); }
    void OnPhysicsStep() override { Place(); }

private:
    void PlaceDestroyTrigger(float radius);
};

// Helps what fits through the opening to find its middle, so that nothing jams at the edge. What is too large is
// left alone and stays lying over the hole.
class HoleDraw : public TriggerListener {
    COMPONENT(HoleDraw, TriggerListener);
    FIELD(Ref<HoleVolumes>, volumes);
    FIELD(float, acceleration) = 5;    // at the edge; less towards the middle
    FIELD(float, fittingShare) = 0.9f;  // of the opening's radius
    FIELD(float, reach) = 0.5f;         // how much of an item may still lie beside the opening, in half widths

    void OnTriggerEnter(Collider& other) override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    struct Guest {
        Ref<Collider> collider;
        float halfWidth;     // as it stood when it came
        Vec3 onBoard{1e9f};  // where it last lay with the board below
    };
    std::vector<Guest> guests_;
};

}  // namespace talmo
