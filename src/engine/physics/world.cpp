// The physics world: what moved since the last step goes in, Bullet steps, and what came of it goes out.
#include <span>

#include "engine/core/content.h"
#include "engine/core/content_name.h"
#include "engine/core/frame_loop.h"
#include "engine/core/layers.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/physics/bullet_world.h"
#include "engine/physics/listeners.h"
#include "engine/physics/physics.h"

namespace talmo {

DESCRIBE(TriggerListener)
DESCRIBE(CollisionListener)
namespace {

// Orders by slot number. The `inside` list of a sensor is kept sorted this way, and both the
// binary search in Remove and the merge in UpdateSensors depend on it.
bool ById(const Collider* a, const Collider* b) { return a->Id().slot < b->Id().slot; }

// Walks the components once and tells those that are Listeners and active. The size is read anew
// each round, so a component added by a listener on the way is told too. The type test has to come
// before the cast, which checks nothing itself.
template <class Listener, class Tell>
void TellComponents(GameObject& object, Tell tell) {
    // By index: a listener may add components.
    for (std::size_t i = 0; i < object.Components().size(); ++i) {
        Component* component = object.Components()[i];
        if (component->GetType().Is(Listener::StaticType()) && component->IsActiveAndEnabled())
            Guarded(*component, [&] { tell(static_cast<Listener&>(*component)); });
    }
}

// The collider's object, then its body's.
template <class Listener, class Tell>
void TellBoth(Collider& collider, Tell tell) {
    // Taken before the first listener runs and tested after it, since that listener may destroy
    // the body. When the body sits on the collider's own object, that object is told once, not
    // twice.
    const Ref<Body> body = collider.AttachedBody();
    GameObject& own = collider.Owner();
    TellComponents<Listener>(own, tell);
    if (body && &body->Owner() != &own) TellComponents<Listener>(body->Owner(), tell);
}

// An empty reference counts as not running, so callers may dereference the collider once this is
// true.
bool Running(const Ref<Collider>& collider) { return collider && collider->IsActiveAndEnabled(); }

using LayerTable = Dict<std::vector<ContentName<LayerNames>>>;
const LayerTable& MeetingLayers() {
    // Read on the first call and kept until the program ends. If reading throws, the table stays
    // unset and the next call tries again.
    static const auto& table = *[] {
        const Value content = Content::Load("collisions.yaml");
        const std::string file = "content/collisions.yaml";
        auto* read = new LayerTable(Content::Read<LayerTable>(content, file));
        // The rows' keys are plain strings, so they are checked here by hand; the error points at
        // the line of the wrong key.
        for (const auto& [layer, others] : *read)
            if (!LayerNames::Has(layer)) throw ContentError(file, content[layer].line, "there is no layer '" + layer + "'");
        return read;
    }();
    return table;
}
// Goes through the same function as the world's constructor, so a mistake in the file raises the
// same error in both places.
const ContentKind collisions("collisions.yaml", [](const std::string&) { MeetingLayers(); });

}  // namespace

// --- The world

BulletWorld& BulletWorld::Get() {
    static BulletWorld& world = *new BulletWorld();  // outlives the scenes that are destroyed last
    return world;
}

// Room for the contacts of a full board; Bullet's own four times as much take milliseconds to lay out when a level opens.
static btDefaultCollisionConstructionInfo ContactRoom() {
    btDefaultCollisionConstructionInfo room;
    room.m_defaultMaxPersistentManifoldPoolSize = room.m_defaultMaxCollisionAlgorithmPoolSize = 1024;
    return room;
}

// Sets Bullet up, fills the layer table and hooks the world into the frame loop. It works on its
// own members directly: calling Get() in here would enter the static's initialisation a second
// time.
BulletWorld::BulletWorld()
    : configuration_(ContactRoom()), dispatcher_(&configuration_), world_(&dispatcher_, &broadphase_, &solver_, &configuration_) {
    world_.setGravity(ToBullet(Physics::kGravity));
    // Bullet then refreshes the bounding boxes of active objects only. Whoever moves a resting one
    // from outside has to see to its box as well.
    world_.setForceUpdateAllAabbs(false);
    world_.getPairCache()->setOverlapFilterCallback(&filter_);
    // Overlaps are undone without giving speed: nothing is thrown off by the moving rim.
    world_.getSolverInfo().m_splitImpulse = true;
    // Contacts with a distance below this are corrected apart from the velocity. At 0 that takes
    // in the shallowest overlap; Bullet's own threshold lies below zero and would let slight ones
    // add speed.
    world_.getSolverInfo().m_splitImpulsePenetrationThreshold = 0;
    // Small bodies must not lose their contacts within one step, not even when the magnet drags them, nor stay sunk
    // in the floor: they would spin in place there for ever.
    dispatcher_.setDispatcherFlags(0);
    // With the dispatcher's flags at 0, new manifolds take this fixed distance instead of one
    // scaled to the size of the shapes.
    gContactBreakingThreshold = 0.04f;
    // The share of an overlap that one step undoes: 0.02 becomes about 0.01, then 0.005.
    world_.getSolverInfo().m_erp2 = 0.5f;
    // A plain function pointer, global to Bullet, so the callback is static and finds its world
    // through Get().
    gContactStartedCallback = &OnContactStarted;
    gDeactivationTime = 0.3f;  // what a near hole has woken lies still again at once

    std::fill(std::begin(meets_), std::end(meets_), ~0u);
    std::uint32_t named = 0;
    for (const auto& [layer, others] : MeetingLayers()) {
        named |= Layers::Mask(Layers::Number(layer));
        for (const std::string& other : others) named |= Layers::Mask(Layers::Number(other));
    }
    // A layer the file names starts with no partners and gets just those listed; an unnamed one
    // meets all other unnamed layers and itself. If 3 and 5 are the only ones named, their masks
    // start at 0 and the other thirty at everything but 3 and 5.
    for (int layer = 0; layer < 32; ++layer) meets_[layer] = named & Layers::Mask(layer) ? 0 : ~named;
    // Both directions are set at once, so a pair needs to stand in just one of its two rows.
    // Listing it twice changes nothing.
    for (const auto& [layer, others] : MeetingLayers())
        for (const std::string& other : others) SetLayersMeet(Layers::Number(layer), Layers::Number(other), true);

    FrameLoop::Add(Phase::PhysicsStep, &Physics::Step);
    FrameLoop::Add(Phase::LateUpdate, [] { Get().ShowOnTheWay(FrameLoop::PhysicsFraction()); });
    FrameLoop::Add(Phase::Input, [] { Get().PutBack(); });
}

// Decides which overlapping boxes become pairs at all. One direction of the layer test is enough
// for masks from the table, as SetLayersMeet changes both sides together. Two kinematic objects
// make no pair, since neither would give way.
bool BulletWorld::PairFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    if (!(a->m_collisionFilterGroup & b->m_collisionFilterMask)) return false;
    return !static_cast<btCollisionObject*>(a->m_clientObject)->isKinematicObject() ||
           !static_cast<btCollisionObject*>(b->m_clientObject)->isKinematicObject();
}

// Groups moving bodies that really touch, so that they fall asleep and wake together. Bullet
// itself joins bodies as soon as their boxes overlap, which keeps near but separate ones awake.
// With A and B touching and C close by, the tags are 0, 1 and 2, and C stays an island of its own.
void IslandsByTouch::calculateSimulationIslands() {
    btSimulationIslandManager& islands = *getSimulationIslandManager();
    int moving = 0;
    // The tags index the union-find array, so they must run from 0 to `moving` - 1 without gaps.
    for (int i = 0; i < m_collisionObjects.size(); ++i)
        if (!m_collisionObjects[i]->isStaticOrKinematicObject()) m_collisionObjects[i]->setIslandTag(moving++);
    islands.initUnionFind(moving);
    for (int i = 0; i < getDispatcher()->getNumManifolds(); ++i) {
        const btPersistentManifold& contact = *getDispatcher()->getManifoldByIndexInternal(i);
        const btCollisionObject &a = *contact.getBody0(), &b = *contact.getBody1();
        // Static and kinematic objects do not merge islands. Otherwise everything on one floor
        // would be a single island, and one rolling body would keep all of it awake. They also get
        // no tag in the loop above.
        if (contact.getNumContacts() && a.mergesSimulationIslands() && b.mergesSimulationIslands())
            islands.getUnionFind().unite(a.getIslandTag(), b.getIslandTag());
    }
    islands.storeIslandActivationState(this);
}

// A manifold exists as soon as two boxes overlap and may hold no point yet. Such pairs are left
// out, so the solver works on real touches alone.
void SolverByTouch::convertContacts(btPersistentManifold** pairs, int count, const btContactSolverInfo& info) {
    for (btPersistentManifold* pair : std::span(pairs, std::size_t(count)))
        if (pair->getNumContacts()) convertContact(pair, info);
}

// Keeps the table symmetric: b's bit in a's mask changes together with a's bit in b's. If nothing
// changes it returns early and spares the actors below.
void BulletWorld::SetLayersMeet(int a, int b, bool meet) {
    const std::uint32_t toA = Layers::Mask(a), toB = Layers::Mask(b);
    if (bool(meets_[a] & toB) == meet) return;
    meets_[a] = meet ? meets_[a] | toB : meets_[a] & ~toB;
    meets_[b] = meet ? meets_[b] | toA : meets_[b] & ~toA;
    for (auto& actor : actors_) {
        // Leaving and entering again makes Bullet drop the pairs it has cached for the actor and
        // look for new ones under the changed masks.
        if (!actor->inWorld || (actor->layer != a && actor->layer != b)) continue;
        actor->RemoveFromWorld();
        actor->AddToWorld();
    }
}

// Just queues the collider. Settle chooses its place later, when it is known whether a body has
// come along with it.
void BulletWorld::Add(Collider& collider) { newcomers_.push_back(&collider); }

// Takes the collider out of each list that holds a plain pointer to it: the queue, the sensors and
// what other sensors have inside. It leaves quietly, with no Exit queued.
void BulletWorld::Remove(Collider& collider) {
    std::erase(newcomers_, &collider);
    std::erase_if(sensors_, [&](const auto& sensor) { return sensor->collider == &collider; });
    for (auto& sensor : sensors_) {
        const auto at = std::lower_bound(sensor->inside.begin(), sensor->inside.end(), &collider, ById);
        if (at != sensor->inside.end() && *at == &collider) sensor->inside.erase(at);
    }
    ColliderPart& part = ColliderPart::Of(collider);
    if (Actor* actor = std::exchange(part.actor, nullptr)) {
        std::erase(actor->colliders, &collider);
        // Out of the world at once: until Settle rebuilds the actor, its shape no longer matches
        // its colliders by index. A body's actor is kept even when empty, one without a body is
        // released with its last collider.
        actor->RemoveFromWorld();
        if (actor->colliders.empty() && !actor->body) Release(*actor);
        else actor->stale = anyStale_ = true;
    }
}

void BulletWorld::Add(Body& body) {
    Actor::Of(body) = &NewActor(body.Owner(), &body);
    // Colliders that were on their own until now.
    for (Collider* collider : body.Owner().GetComponentsInChildren<Collider>()) {
        // Triggers have no actor; they look up their body anew in each UpdateSensors.
        if (!collider->IsActiveAndEnabled() || collider->isTrigger) continue;
        // Back into the queue, so that Settle hands it to the body. A collider without an actor is
        // still waiting there and finds the body by itself.
        if (ColliderPart::Of(*collider).actor) Remove(*collider), Add(*collider);
    }
}

// Needs a body that was added before. Its colliders go back into the queue, and Settle then gives
// those whose body has no actor an actor of their own.
void BulletWorld::Remove(Body& body) {
    Actor* actor = std::exchange(Actor::Of(body), nullptr);
    for (Collider* collider : std::exchange(actor->colliders, {})) {
        ColliderPart::Of(*collider).actor = nullptr;
        newcomers_.push_back(collider);
    }
    Release(*actor);
}

// Each actor has its own allocation, so pointers to it stay valid while the list grows. The index
// must match its place in the list, as Release relies on it.
Actor& BulletWorld::NewActor(GameObject& object, Body* body) {
    Actor& made = *actors_.emplace_back(std::make_unique<Actor>(object, body));
    made.index = actors_.size() - 1;
    return made;
}

void BulletWorld::Release(Actor& actor) {
    actor.RemoveFromWorld();
    // The last actor takes the freed place, so nothing else shifts. Releasing number 1 of five
    // puts number 4 at 1 and cuts the end off. If the actor is itself the last, it is swapped with
    // itself.
    actors_.back()->index = actor.index;
    std::swap(actors_[actor.index], actors_.back());
    actors_.pop_back();
}

// Turns the queue into sensors and actors, then builds the shapes of all changed actors in one go,
// so ten colliders added to one body cost one build.
void BulletWorld::Settle() {
    for (Collider* collider : std::exchange(newcomers_, {})) {
        if (collider->isTrigger) {
            sensors_.push_back(std::make_unique<Sensor>(Sensor{collider, {}}));
            continue;
        }
        Body* body = collider->AttachedBody();
        Actor* actor = body ? Actor::Of(*body) : nullptr;
        // Reached without a body and also with one that has no actor at the moment.
        if (!actor) actor = &NewActor(collider->Owner(), nullptr);
        actor->colliders.push_back(collider);
        actor->stale = anyStale_ = true;
    }
    if (!std::exchange(anyStale_, false)) return;
    for (std::size_t i = 0; i < actors_.size(); ++i)
        if (actors_[i]->stale) actors_[i]->Build();
}

// Settles first, so that new actors are there to read their objects too. Queries call it as well
// and thus see what has moved since the last step.
void BulletWorld::SeeMoves() {
    Settle();
    for (auto& actor : actors_) actor->ReadObject();
}

// One fixed step. The true poses come back first, so that no in-between pose goes in, and PutBack
// still needs the old `awake_` list, which is refilled after it. Objects are written before the
// messages go out, so listeners find them at their new places.
void BulletWorld::Step() {
    PutBack();
    SeeMoves();
    awake_.clear();
    for (int i = 0; i < world_.Dynamic().size(); ++i) {
        const btRigidBody& rigid = *world_.Dynamic()[i];
        if (!rigid.isActive()) continue;
        awake_.push_back(static_cast<Actor*>(rigid.getUserPointer()));
        // The pose before the step, from which ShowOnTheWay blends.
        awake_.back()->before = rigid.getWorldTransform();
    }
    // With 0 substeps Bullet takes one step of exactly this length and keeps no clock of its own;
    // the frame loop counts the time.
    world_.stepSimulation(Time::kPhysicsStep, 0);
    // Forced, because the plain setter would leave a body whose deactivation is disabled as it is.
    for (btRigidBody* rigid : std::exchange(pushed_, {})) rigid->forceActivationState(ISLAND_SLEEPING);
    for (Actor* actor : awake_) actor->WriteObject(actor->rigid->getWorldTransform());
    UpdateSensors();
    Deliver();
}

// Draws objects between their last two poses: from x = 2 to x = 4 a fraction of 0.25 shows 2.5.
// Just the object is written and Bullet's own pose stays, so the simulation does not notice.
void BulletWorld::ShowOnTheWay(float fraction) {
    onTheWay_ = true;
    for (Actor* actor : awake_) {
        if (actor->object.MoveCount() != actor->seenMoves) continue;  // code moved it since
        const btTransform& now = actor->rigid->getWorldTransform();
        actor->WriteObject(btTransform(actor->before.getRotation().slerp(now.getRotation(), fraction),
                                       actor->before.getOrigin().lerp(now.getOrigin(), fraction)));
    }
}

// Undoes ShowOnTheWay. The flag makes a second call free, since both the Input phase and Step call
// this. Objects moved by code in the meantime keep their new place.
void BulletWorld::PutBack() {
    if (!std::exchange(onTheWay_, false)) return;
    for (Actor* actor : awake_)
        if (actor->object.MoveCount() == actor->seenMoves) actor->WriteObject(actor->rigid->getWorldTransform());
}

// --- Messages

void BulletWorld::OnContactStarted(btPersistentManifold* const& manifold) {
    // Called while Bullet looks for contacts: the velocities are still those from before the impact.
    Contact contact;
    // Bullet calls this when a manifold gets its first point, so point 0 exists and a lasting
    // touch is reported once. The contact is just stored, as listeners could change the world in
    // the middle of the step.
    const btCollisionObject* bodies[2] = {manifold->getBody0(), manifold->getBody1()};
    Ref<Collider>* colliders[2] = {&contact.a, &contact.b};
    // The first collider stands for the whole actor, so an actor in the world needs at least one.
    for (int i = 0; i < 2; ++i) {
        *colliders[i] = static_cast<Actor*>(bodies[i]->getUserPointer())->colliders[0];
        const btRigidBody& rigid = *btRigidBody::upcast(bodies[i]);
        contact.velocity[i] = FromBullet(rigid.getLinearVelocity());
        contact.angularVelocity[i] = FromBullet(rigid.getAngularVelocity());
    }
    const btManifoldPoint& point = manifold->getContactPoint(0);
    contact.point = FromBullet(point.getPositionWorldOnB());
    contact.normal = FromBullet(point.m_normalWorldOnB);
    Get().contacts_.push_back(contact);
}

// Compares bounding boxes alone, so it may return actors that do not touch the shape; FindTouching
// sorts them out.
std::vector<Actor*> BulletWorld::FindNear(const btCollisionShape& shape, const btTransform& place,
                                          std::uint32_t layers) {
    struct Near : btBroadphaseAabbCallback {
        std::uint32_t layers;
        std::vector<Actor*> actors;
        bool process(const btBroadphaseProxy* proxy) override {
            if (std::uint32_t(proxy->m_collisionFilterGroup) & layers)
                actors.push_back(static_cast<Actor*>(
                    static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer()));
            return true;
        }
    } near;
    near.layers = layers;
    btVector3 low, high;
    shape.getAabb(place, low, high);
    broadphase_.aabbTest(low, high, near);
    return near.actors;
}

template <class Visit>
void BulletWorld::FindTouching(const btConvexShape& shape, const btTransform& place, std::uint32_t layers,
                               Visit visit) {
    // The visitor should just take notes: adding or removing colliders here would upset the lists
    // being walked.
    for (Actor* actor : FindNear(shape, place, layers)) {
        const btTransform& pose = actor->rigid->getWorldTransform();
        for (std::size_t i = 0; i < actor->colliders.size(); ++i) {
            // Child i of the compound belongs to collider i. Without a compound the single shape
            // sits right at the body's pose.
            const btTransform at = actor->compound ? pose * actor->compound->getChildTransform(int(i)) : pose;
            if (Touching(shape, place, *ColliderPart::Of(*actor->colliders[i]).shape, at))
                visit(*actor->colliders[i]);
        }
    }
}

// Finds what each sensor touches now and compares it with the step before. Both lists are sorted,
// so one walk through them is enough: {2, 5} before and {5, 7} now give Exit 2, Stay 5, Enter 7.
void BulletWorld::UpdateSensors() {
    std::vector<Collider*> now;
    for (auto& sensor : sensors_) {
        ColliderPart& part = ColliderPart::Of(*sensor->collider);
        now.clear();
        const Body* own = sensor->collider->AttachedBody();
        FindTouching(*part.shape, part.PlaceNow(*sensor->collider), MetBy(sensor->collider->Owner().layer),
                     [&](Collider& other) {
                         // A sensor ignores the colliders of its own body; one without a body
                         // ignores none.
                         if (!own || other.AttachedBody() != own) now.push_back(&other);
                     });
        std::sort(now.begin(), now.end(), ById);
        auto before = sensor->inside.begin();
        const auto left = [&] { crossings_.push_back({sensor->collider, *before++, Crossing::Exit}); };
        for (Collider* other : now) {
            while (before != sensor->inside.end() && ById(*before, other)) left();
            const bool stays = before != sensor->inside.end() && *before == other;
            if (stays) ++before;
            crossings_.push_back({sensor->collider, other, stays ? Crossing::Stay : Crossing::Enter});
        }
        while (before != sensor->inside.end()) left();
        // Still sorted, as the next step and Remove need it.
        sensor->inside = now;
    }
}

// Hands out the stored contacts, then the crossings. Each list is emptied before its first
// listener runs, so whatever a listener sets off waits for the next delivery.
void BulletWorld::Deliver() {
    for (const Contact& contact : std::exchange(contacts_, {})) {
        if (!Running(contact.a) || !Running(contact.b)) continue;
        // The normal leaves the side that holds still.
        const Body* a = contact.a->AttachedBody();
        // Bullet's normal points from b to a. For a ball b resting on a floor a without a body it
        // points down, and is turned to point up, out of the floor.
        const Vec3 normal = !a || a->IsKinematic() ? -contact.normal : contact.normal;
        const auto tell = [&](const Ref<Collider>& to, const Ref<Collider>& other, int index) {
            // Asked again for each side, since listeners of the first may have switched off or
            // destroyed either collider.
            if (!Running(to) || !Running(other)) return;
            const Collision collision{*other, contact.point, normal, contact.velocity[index],
                                      contact.angularVelocity[index]};
            TellBoth<CollisionListener>(*to, [&](CollisionListener& listener) { listener.OnCollisionEnter(collision); });
        };
        // Each side learns the velocity of the other one, hence the crossed index.
        tell(contact.a, contact.b, 1);
        tell(contact.b, contact.a, 0);
    }
    for (const TriggerEvent& event : std::exchange(crossings_, {})) {
        const auto tell = [&](const Ref<Collider>& to, const Ref<Collider>& other) {
            if (!Running(to)) return;
            TellBoth<TriggerListener>(*to, [&](TriggerListener& listener) {
                // Tested before each listener, as the one before may have ended either collider.
                // An Exit is therefore not told once the other is gone.
                if (!Running(to) || !Running(other)) return;
                if (event.crossing == Crossing::Enter) listener.OnTriggerEnter(*other);
                else if (event.crossing == Crossing::Stay) listener.OnTriggerStay(*other);
                else listener.OnTriggerExit(*other);
            });
        };
        tell(event.sensor, event.other);
        tell(event.other, event.sensor);
    }
}

// --- What others call

void Physics::Step() { BulletWorld::Get().Step(); }
void Physics::SetLayersMeet(int a, int b, bool meet) { BulletWorld::Get().SetLayersMeet(a, b, meet); }
bool Physics::LayersMeet(int a, int b) { return BulletWorld::Get().MetBy(a) & Layers::Mask(b); }

std::optional<Physics::Hit> Physics::CastRay(Vec3 from, Vec3 direction, float limit, std::uint32_t layers) {
    BulletWorld& world = BulletWorld::Get();
    world.SeeMoves();
    // The direction may have any length but zero, which cannot be normalized.
    const Vec3 to = from + glm::normalize(direction) * limit;
    btCollisionWorld::ClosestRayResultCallback found(ToBullet(from), ToBullet(to));
    // All group bits are set, so `layers` decides what is hit, not the masks the actors have for
    // each other.
    found.m_collisionFilterGroup = -1;
    found.m_collisionFilterMask = int(layers);
    world.Bullet().rayTest(found.m_rayFromWorld, found.m_rayToWorld, found);
    if (!found.hasHit()) return std::nullopt;
    const Actor& actor = *static_cast<Actor*>(found.m_collisionObject->getUserPointer());
    const Vec3 point = FromBullet(found.m_hitPointWorld);
    // Bullet names the actor it hit, not the collider. The one whose surface lies closest to the
    // hit point is taken, and the earlier one on a tie.
    Collider* nearest = actor.colliders[0];
    for (Collider* collider : actor.colliders)
        if (glm::distance(collider->ClosestPoint(point), point) < glm::distance(nearest->ClosestPoint(point), point))
            nearest = collider;
    // The fraction becomes a distance: 0.25 of a limit of 20 is 5.
    return Hit{nearest, point, FromBullet(found.m_hitNormalWorld), found.m_closestHitFraction * limit};
}

// Finds solid colliders, not triggers, which have no actor. The order is that of the broadphase,
// and the pointers hold only as long as the colliders do.
std::vector<Collider*> Physics::OverlapBox(Vec3 center, Vec3 halfSize, Quat rotation, std::uint32_t layers) {
    BulletWorld& world = BulletWorld::Get();
    world.SeeMoves();
    std::vector<Collider*> found;
    world.FindTouching(btBoxShape(ToBullet(halfSize)), ToBullet(rotation, center), layers,
                       [&](Collider& collider) { found.push_back(&collider); });
    return found;
}

}  // namespace talmo
