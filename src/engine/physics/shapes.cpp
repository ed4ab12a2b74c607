// Colliders: their shapes, and what can be asked of them without a step.
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "engine/physics/bullet_world.h"
#include "engine/physics/physics.h"

namespace talmo {

// Turns collider fields into Bullet shapes and answers geometric questions about them without a
// step. Each Build fills a ShapeBuilder in unscaled measures; ColliderPart keeps the result and
// fits it to the object's world scale. The questions fetch the part through Of and fit the scale
// before they use its place, since the offset depends on it.
DESCRIBE(Collider)
DESCRIBE(BoxCollider)
DESCRIBE(SphereCollider)
DESCRIBE(CapsuleCollider)
DESCRIBE(CylinderCollider)
DESCRIBE(ConvexCollider)

// Takes a shape in the collider's own measures.
struct ShapeBuilder {
    std::unique_ptr<btConvexShape> shape;
    Vec3 center{0};
};

// Offers no shape; ColliderPart then puts a tiny sphere in its place, so its shape is not null.
void Collider::Build(ShapeBuilder&) const {}

// Bullet wants half sizes, and a negative size counts as positive: (2, -4, 6) becomes (1, 2, 3).
void BoxCollider::Build(ShapeBuilder& builder) const {
    builder.shape = std::make_unique<btBoxShape>(ToBullet(glm::abs(size) * 0.5f));
}

void SphereCollider::Build(ShapeBuilder& builder) const { builder.shape = std::make_unique<btSphereShape>(radius); }

float SphereCollider::WorldRadius() const { return radius * Owner().WorldScale().x; }

void CapsuleCollider::Build(ShapeBuilder& builder) const {
    // Bullet's height runs between the middles of the round ends: height 2 with radius 0.5 gives
    // 1. Below 2 * radius it is held at 0, which leaves a sphere.
    builder.shape = std::make_unique<btCapsuleShape>(radius, std::max(0.0f, height - 2 * radius));
}

void CylinderCollider::Build(ShapeBuilder& builder) const {
    builder.shape = std::make_unique<btCylinderShape>(btVector3(radius, height * 0.5f, radius));
}

void ConvexCollider::Build(ShapeBuilder& builder) const {
    if (points.empty()) return;
    // Around the middle of its points, where the body then balances.
    Vec3 low = points[0], high = points[0];
    for (const Vec3& point : points) low = glm::min(low, point), high = glm::max(high, point);
    builder.center = (low + high) * 0.5f;
    auto hull = std::make_unique<btConvexHullShape>();
    for (const Vec3& point : points) hull->addPoint(ToBullet(point - builder.center), false);
    hull->recalcLocalAabb();
    builder.shape = std::move(hull);
}

ColliderPart::ColliderPart(const Collider& collider) {
    ShapeBuilder builder;
    collider.Build(builder);
    shape = builder.shape ? std::move(builder.shape) : std::make_unique<btSphereShape>(0.001f);
    center = collider.center + builder.center;
}

// The cast lets const questions make the part, too. It keeps the field values of that moment, so
// later changes need Refresh.
ColliderPart& ColliderPart::Of(const Collider& collider) {
    auto& part = const_cast<Collider&>(collider).part_;
    if (!part) part = std::make_unique<ColliderPart>(collider);
    return *part;
}

void ColliderPart::Forget(Collider& collider) { collider.part_.reset(); }

void ColliderPart::FitScale(Vec3 worldScale) {
    // Mirrored scales count as positive, and 0 becomes 0.0001. The stored scale starts at 0, so
    // the first call gets past the tolerance below.
    worldScale = glm::max(glm::abs(worldScale), Vec3(1e-4f));
    if (glm::all(glm::lessThan(glm::abs(worldScale - scale), worldScale * 1e-5f))) return;
    scale = worldScale;
    offset = ToBullet(center * scale);
    shape->setLocalScaling(ToBullet(scale));
    // The margin rounds the edges; it must stay thin against the shape, and outside hulls it would lift them.
    const int kind = shape->getShapeType();
    // For these two the margin is the radius itself.
    if (kind == SPHERE_SHAPE_PROXYTYPE || kind == CAPSULE_SHAPE_PROXYTYPE) return;
    btVector3 low, high;
    // Bullet's bounds include the margin, so it is cleared before measuring. A box 1 thick then
    // gets 0.04, one 0.2 thick gets 0.01.
    shape->setMargin(0);
    shape->getAabb(btTransform::getIdentity(), low, high);
    const btVector3 size = high - low;
    const float thinnest = size[size.minAxis()];
    shape->setMargin(kind == CONVEX_HULL_SHAPE_PROXYTYPE ? std::min(0.005f, thinnest * 0.02f)
                                                         : std::min(0.04f, thinnest * 0.05f));
}

btTransform ColliderPart::PlaceNow(const Collider& collider) {
    const GameObject& object = collider.Owner();
    FitScale(object.WorldScale());
    return PlaceAt(PoseOf(object));
}

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnable() { BulletWorld::Get().Add(*this); }
void Collider::OnDisable() { BulletWorld::Get().Remove(*this); }

void Collider::Refresh() {
    const bool running = IsActiveAndEnabled();
    // The world must let go of the collider before its part, and with it the shape, is destroyed.
    if (running) BulletWorld::Get().Remove(*this);
    part_.reset();
    if (running) BulletWorld::Get().Add(*this);
}

Body* Collider::AttachedBody() const {
    // A built actor knows the answer, null for scenery. Otherwise the search goes upward and
    // passes over disabled bodies.
    if (part_ && part_->actor) return part_->actor->body;
    for (const GameObject* object = &Owner(); object; object = object->Parent())
        if (Body* body = object->GetComponent<Body>(); body && body->enabled()) return body;
    return nullptr;
}

Bounds Collider::WorldBounds() const {
    // Bullet's own bounds are those of a turned box, far too wide for what is round.
    ColliderPart& part = ColliderPart::Of(*this);
    const btTransform place = part.PlaceNow(*this);
    Bounds bounds;
    for (int axis = 0; axis < 3; ++axis) {
        // A row of the basis is the world axis as the shape sees it. The furthest points along and
        // against it give the extent, so a sphere of radius 0.5 keeps 0.5 however it is turned.
        const btVector3 way = place.getBasis().getRow(axis);
        bounds.max[axis] = place(part.shape->localGetSupportingVertex(way))[axis];
        bounds.min[axis] = place(part.shape->localGetSupportingVertex(-way))[axis];
    }
    return bounds;
}

Vec3 Collider::ClosestPoint(Vec3 point) const {
    ColliderPart& part = ColliderPart::Of(*this);
    const btTransform place = part.PlaceNow(*this);
    if (part.shape->getShapeType() == BOX_SHAPE_PROXYTYPE) {  // exact, where the general way rounds the edges
        const btVector3 half = static_cast<btBoxShape&>(*part.shape).getHalfExtentsWithMargin();
        btVector3 local = place.invXform(ToBullet(point));
        // Clamps to the box: with half sizes of 1, (3, 0.5, 0) becomes (1, 0.5, 0), and a point
        // inside stays as it is.
        local.setMin(half);
        local.setMax(-half);
        return FromBullet(place * local);
    }
    const btSphereShape at(0);
    btGjkEpaSolver2::sResults found;
    // The solver measures to the core without its margin and finds no distance when the point is
    // inside. From the core the answer lies one margin towards the point: margin 0.5 at distance 2
    // is a quarter of the way.
    if (!btGjkEpaSolver2::Distance(part.shape.get(), place, &at, ToBullet(Quat(1, 0, 0, 0), point),
                                   btVector3(1, 0, 0), found))
        return point;
    const btVector3 way = ToBullet(point) - found.witnesses[0];
    const float distance = way.length(), margin = part.shape->getMargin();
    return distance <= margin ? point : FromBullet(found.witnesses[0] + way * (margin / distance));
}

// Compares the cores, so shapes touch when the gap is no wider than both margins together, or when
// the cores overlap. Coinciding origins give the solver no direction to start with, hence the x
// axis.
bool Touching(const btConvexShape& a, const btTransform& placeA, const btConvexShape& b, const btTransform& placeB) {
    btGjkEpaSolver2::sResults found;
    const btVector3 guess = placeA.getOrigin() - placeB.getOrigin();
    if (!btGjkEpaSolver2::Distance(&a, placeA, &b, placeB, guess.fuzzyZero() ? btVector3(1, 0, 0) : guess, found))
        return true;
    return found.distance <= a.getMargin() + b.getMargin();
}

// Takes the scale from the objects but the place from the given poses, so a move can be tried out
// without moving anything. Bullet reports depth as a negative distance, which is why the sign is
// dropped.
std::optional<Physics::Separation> Physics::Penetration(const Collider& a, const Pose& poseA, const Collider& b,
                                                        const Pose& poseB) {
    ColliderPart &partA = ColliderPart::Of(a), &partB = ColliderPart::Of(b);
    partA.FitScale(a.Owner().WorldScale());
    partB.FitScale(b.Owner().WorldScale());
    btGjkEpaSolver2::sResults found;
    const btTransform placeA = partA.PlaceAt(ToBullet(poseA.rotation, poseA.position));
    const btTransform placeB = partB.PlaceAt(ToBullet(poseB.rotation, poseB.position));
    const btVector3 guess = placeA.getOrigin() - placeB.getOrigin();
    if (!btGjkEpaSolver2::Penetration(partA.shape.get(), placeA, partB.shape.get(), placeB,
                                      guess.fuzzyZero() ? btVector3(1, 0, 0) : guess, found))
        return std::nullopt;
    return Separation{FromBullet(found.normal), std::abs(found.distance)};
}

}  // namespace talmo
