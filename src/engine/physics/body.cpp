// Bodies, and the fixed scenery: what Bullet's world holds of them.
#include "engine/core/layers.h"
#include "engine/physics/bullet_world.h"

namespace talmo {

// Keeps one Bullet rigid body in step with one game object. Build joins the colliders into a shape
// around a centre of mass, stores that centre as frame, and AddToWorld registers the result as
// dynamic or kinematic. ReadObject carries changes made by code into Bullet, and WriteObject
// brings a simulated pose back; both convert through frame, since Bullet places a body by its
// centre of mass. Body's methods reach the rigid body through RigidOf, which settles pending
// changes first.
DESCRIBE(Body)

void Actor::Build() {
    stale = false;
    // Has to come before compound is dropped, because the search for neighbours to wake still uses
    // the old shape. Without colliders the actor then stays out of the world.
    RemoveFromWorld();
    if (colliders.empty()) return;

    const btTransform pose = PoseOf(object);
    for (Collider* collider : colliders) ColliderPart::Of(*collider).actor = this;

    btCollisionShape* shape;
    compound.reset();
    const bool ownCenter = body && body->centerOfMass_;
    // One collider on the object itself needs no compound: its own place becomes the frame.
    // Otherwise the middle is the mean of the shapes' middles, so two at x = 0 and x = 2 give 1,
    // and the compound holds them at -1 and 1.
    if (colliders.size() == 1 && &colliders[0]->Owner() == &object && !ownCenter) {
        frame = Look(0, pose);
        shape = ColliderPart::Of(*colliders[0]).shape.get();
    } else {
        compound = std::make_unique<btCompoundShape>(true, int(colliders.size()));
        std::vector<btTransform> places;
        btVector3 middle(0, 0, 0);
        for (std::size_t i = 0; i < colliders.size(); ++i) {
            places.push_back(Look(i, pose));
            middle += places.back().getOrigin() / btScalar(colliders.size());
        }
        // The pose carries no scale, so a centre given in the object's space is brought to world
        // units here.
        if (ownCenter) middle = ToBullet(*body->centerOfMass_ * object.WorldScale());
        frame = btTransform(btQuaternion::getIdentity(), middle);
        for (std::size_t i = 0; i < colliders.size(); ++i)
            compound->addChildShape(frame.inverse() * places[i], ColliderPart::Of(*colliders[i]).shape.get());
        shape = compound.get();
    }
    frameInverse = frame.inverse();

    if (!rigid) {
        rigid = std::make_unique<btRigidBody>(0, nullptr, shape);
        rigid->setUserPointer(this);
        rigid->setSleepingThresholds(0.1f, 0.2f);  // slower than anything tips over
    }
    rigid->setCollisionShape(shape);
    rigid->setWorldTransform(pose * frame);
    rigid->setInterpolationWorldTransform(rigid->getWorldTransform());
    rigid->setFriction(colliders[0]->friction);
    rigid->setRollingFriction(colliders[0]->rollingFriction);
    rigid->setRestitution(colliders[0]->bounciness);
    seenMoves = object.MoveCount();
    layered = &colliders[0]->Owner();
    layer = layered->layer;
    AddToWorld();
}

void Actor::AddToWorld() {
    btVector3 inertia(0, 0, 0);
    if (IsDynamic()) {
        rigid->getCollisionShape()->calculateLocalInertia(body->mass, inertia);
        rigid->setDamping(body->damping, body->angularDamping);
        // Must be set before addRigidBody, which gives the world's gravity to a dynamic body
        // without this flag.
        rigid->setFlags(body->useGravity ? 0 : BT_DISABLE_WORLD_GRAVITY);
    }
    // Mass 0 makes Bullet flag the body as static. The collision flags set below replace that, so
    // the order matters.
    rigid->setMassProps(IsDynamic() ? body->mass : 0, inertia);
    rigid->updateInertiaTensor();
    // Fixed scenery counts as kinematic too: all of it may be moved by code.
    rigid->setCollisionFlags(IsDynamic() ? 0 : btCollisionObject::CF_KINEMATIC_OBJECT);
    BulletWorld& world = BulletWorld::Get();
    const int group = int(Layers::Mask(layer)), mask = int(world.MetBy(layer));
    if (IsDynamic()) {
        world.Bullet().addRigidBody(rigid.get(), group, mask);
        Wake();
    } else {
        rigid->setLinearVelocity({0, 0, 0});
        rigid->setAngularVelocity({0, 0, 0});
        world.Bullet().addCollisionObject(rigid.get(), group, mask);
        // Awake for one step, so that what lies on it notices.
        rigid->forceActivationState(ACTIVE_TAG);
        world.pushed_.push_back(rigid.get());
    }
    inWorld = true;
}

// Does nothing when it is already out. The neighbours are sought with the layer still stored here,
// so a change of layer must wait until this is done.
void Actor::RemoveFromWorld() {
    if (!inWorld) return;
    BulletWorld& world = BulletWorld::Get();
    world.Bullet().removeCollisionObject(rigid.get());
    std::erase(world.pushed_, rigid.get());
    std::erase(world.awake_, this);
    inWorld = false;
    // What rested on it may have to fall.
    for (Actor* other : world.FindNear(*rigid->getCollisionShape(), rigid->getWorldTransform(), world.MetBy(layer)))
        if (other->IsDynamic()) other->Wake();
}

// Without a compound the one collider sits on the object itself, whose own move count already
// tells.
bool Actor::HasMovedParts() const {
    return compound && std::ranges::any_of(colliders, [](const Collider* collider) {
        return collider->Owner().MoveCount() != ColliderPart::Of(*collider).seenMoves;
    });
}

// Also notes the move count and scale as seen, so a caller that wants to compare sizes must copy
// the old scale first.
btTransform Actor::Look(std::size_t part, const btTransform& pose) {
    const Collider& collider = *colliders[part];
    ColliderPart& seen = ColliderPart::Of(collider);
    const btTransform place = pose.inverse() * seen.PlaceNow(collider);
    seen.seenMoves = collider.Owner().MoveCount();
    seen.seenScale = seen.scale;
    return place;
}

void Actor::ReadObject() {
    if (!inWorld) return;
    if (const int now = layered->layer; now != layer) {
        // What lies still on a floor that it no longer meets has to fall.
        RemoveFromWorld();
        layer = now;
        AddToWorld();
    }
    bool moved = object.MoveCount() != seenMoves;
    if (!moved && !HasMovedParts()) return;

    const btTransform pose = PoseOf(object);
    seenMoves = object.MoveCount();
    bool resized = false;
    for (std::size_t i = 0; i < colliders.size(); ++i) {
        const ColliderPart& part = ColliderPart::Of(*colliders[i]);
        const Vec3 size = part.seenScale;
        const btTransform place = Look(i, pose);
        const bool grown = part.seenScale != size;
        resized |= grown;
        if (!compound) {
            if (grown) frame = place, frameInverse = frame.inverse();
            continue;
        }
        const btTransform now = frameInverse * place;
        const btTransform& known = compound->getChildTransform(int(i));
        // Leaves parts alone that moved less than 0.0001 units; the limit is for the squared
        // distance. The absolute value is needed because q and -q are the same rotation.
        if (!grown && now.getOrigin().distance2(known.getOrigin()) < 1e-8f &&
            std::abs(now.getRotation().dot(known.getRotation())) > 0.999999f)
            continue;
        compound->updateChildTransform(int(i), now);
        moved = true;
    }
    if (!moved) return;
    if (resized && IsDynamic()) {
        btVector3 inertia;
        rigid->getCollisionShape()->calculateLocalInertia(body->mass, inertia);
        rigid->setMassProps(body->mass, inertia);
    }
    // Both transforms are set alike, so that Bullet has no way between the old and the new place
    // to interpolate or turn into speed.
    rigid->setWorldTransform(pose * frame);
    rigid->setInterpolationWorldTransform(rigid->getWorldTransform());
    rigid->updateInertiaTensor();
    Wake();
    if (!IsDynamic()) BulletWorld::Get().pushed_.push_back(rigid.get());
    BulletWorld::Get().Bullet().updateSingleAabb(rigid.get());
}

// The rigid body stands at pose * frame, so frameInverse leads back to the object. The move count
// is noted last, or ReadObject would take this write for a move by code.
void Actor::WriteObject(const btTransform& middle) {
    const btTransform pose = middle * frameInverse;
    object.SetPosition(FromBullet(pose.getOrigin()));
    object.SetRotation(FromBullet(pose.getRotation()));
    object.WorldMatrix();  // read, so that the next change counts
    seenMoves = object.MoveCount();
}

// --- Body

void Body::OnEnable() { BulletWorld::Get().Add(*this); }
void Body::OnDisable() { BulletWorld::Get().Remove(*this); }

// Null while it is disabled or has no collider.
btRigidBody* Actor::RigidOf(const Body& body) {
    if (!body.actor_) return nullptr;
    BulletWorld::Get().Settle();
    return body.actor_->rigid.get();
}

// Mass, flags and the way of adding differ between the two kinds, so the body is taken out and
// added anew. Outside the world the new value waits for the next AddToWorld.
void Body::SetKinematic(bool value) {
    if (kinematic == value) return;
    kinematic = value;
    if (!actor_ || !actor_->inWorld) return;
    actor_->RemoveFromWorld();
    actor_->AddToWorld();
}

Vec3 Body::Velocity() const {
    const btRigidBody* rigid = Actor::RigidOf(*this);
    return rigid ? FromBullet(rigid->getLinearVelocity()) : Vec3(0);
}
void Body::SetVelocity(Vec3 velocity) {
    if (btRigidBody* rigid = kinematic ? nullptr : Actor::RigidOf(*this)) {
        rigid->setLinearVelocity(ToBullet(velocity));
        if (velocity != Vec3(0)) Wake();
    }
}
Vec3 Body::AngularVelocity() const {
    const btRigidBody* rigid = Actor::RigidOf(*this);
    return rigid ? FromBullet(rigid->getAngularVelocity()) : Vec3(0);
}
void Body::SetAngularVelocity(Vec3 velocity) {
    if (btRigidBody* rigid = kinematic ? nullptr : Actor::RigidOf(*this)) {
        rigid->setAngularVelocity(ToBullet(velocity));
        if (velocity != Vec3(0)) Wake();
    }
}

// Kinematic bodies and zero forces are passed over, so neither wakes anything. A sleeping body has
// to wake, or the step would not move it.
void Body::AddForce(Vec3 force) {
    if (btRigidBody* rigid = kinematic || force == Vec3(0) ? nullptr : Actor::RigidOf(*this)) {
        Wake();
        rigid->applyCentralForce(ToBullet(force));
    }
}
void Body::AddAcceleration(Vec3 acceleration) { AddForce(acceleration * mass); }
// An impulse of 6 on mass 2 adds 3 to the velocity. The mass must not be 0.
void Body::AddImpulse(Vec3 impulse) { SetVelocity(Velocity() + impulse / mass); }

Vec3 Body::CenterOfMass() const {
    if (centerOfMass_) return *centerOfMass_;
    // RigidOf runs first, so that frame is up to date. Its origin is in world units: 2 at scale 2
    // gives 1 in the object's space.
    return Actor::RigidOf(*this) ? FromBullet(actor_->frame.getOrigin()) / Owner().WorldScale() : Vec3(0);
}
void Body::SetCenterOfMass(Vec3 center) {
    centerOfMass_ = center;
    Rebuild();
}
void Body::ResetCenterOfMass() {
    centerOfMass_.reset();
    Rebuild();
}
// Carries both velocities across Build. Without an actor the new centre just stays stored until
// one is built.
void Body::Rebuild() {
    if (!actor_) return;
    const Vec3 velocity = Velocity(), spin = AngularVelocity();
    actor_->Build();
    SetVelocity(velocity);
    SetAngularVelocity(spin);
}

void Body::Wake() {
    if (btRigidBody* rigid = kinematic ? nullptr : Actor::RigidOf(*this); rigid) actor_->Wake();
}
bool Body::IsSleeping() const {
    const btRigidBody* rigid = Actor::RigidOf(*this);
    return !rigid || !rigid->isActive();
}

}  // namespace talmo
