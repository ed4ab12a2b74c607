#pragma once
// Shapes that touch. A collider belongs to the body on its own object or on the nearest one above it;
// without a body it is part of the fixed scenery. It takes the layer of its object and the scale of the tree.
#include <memory>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

class Body;
struct ColliderPart;
struct ShapeBuilder;

struct Bounds {
    Vec3 min{0}, max{0};
    Vec3 Center() const { return (min + max) * 0.5f; }
    Vec3 Size() const { return max - min; }
};

class Collider : public Component {
    COMPONENT(Collider, Component);
    FIELD(bool, isTrigger) = false;  // reports what is inside it (listeners.h) and stops nothing
    FIELD(Vec3, center) = Vec3(0);
    FIELD(float, friction) = 0.5f;   // two touching ones multiply theirs
    FIELD(float, rollingFriction) = 0;  // brings to rest what rolls on it
    FIELD(float, bounciness) = 0;

    Body* AttachedBody() const;
    Bounds WorldBounds() const;
    Vec3 ClosestPoint(Vec3 point) const;  // the point itself when it lies inside

    // After a change of the fields above or of the shape's own.
    void Refresh();

    Collider();
    ~Collider() override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend struct ColliderPart;
    virtual void Build(ShapeBuilder& builder) const;
    std::unique_ptr<ColliderPart> part_;  // what the physics world holds of it
};

class BoxCollider : public Collider {
    COMPONENT(BoxCollider, Collider);
    FIELD(Vec3, size) = Vec3(1);

private:
    void Build(ShapeBuilder& builder) const override;
};

class SphereCollider : public Collider {
    COMPONENT(SphereCollider, Collider);
    FIELD(float, radius) = 0.5f;
    float WorldRadius() const;  // by the object's world scale in x

private:
    void Build(ShapeBuilder& builder) const override;
};

// Upright: along the object's y axis.
class CapsuleCollider : public Collider {
    COMPONENT(CapsuleCollider, Collider);
    FIELD(float, radius) = 0.5f;
    FIELD(float, height) = 2;  // with both round ends

private:
    void Build(ShapeBuilder& builder) const override;
};

class CylinderCollider : public Collider {
    COMPONENT(CylinderCollider, Collider);
    FIELD(float, radius) = 0.5f;
    FIELD(float, height) = 1;

private:
    void Build(ShapeBuilder& builder) const override;
};

// The smallest convex shape around its points.
class ConvexCollider : public Collider {
    COMPONENT(ConvexCollider, Collider);
    FIELD(std::vector<Vec3>, points);

private:
    void Build(ShapeBuilder& builder) const override;
};

}  // namespace talmo
