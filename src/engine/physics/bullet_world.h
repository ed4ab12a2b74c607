#pragma once
// The door to Bullet: only the files of this folder may include it.
#include <memory>
#include <vector>

#include <btBulletDynamicsCommon.h>
#include <BulletCollision/CollisionDispatch/btSimulationIslandManager.h>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"

namespace talmo {

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(Quat rotation, Vec3 position) { return btTransform(ToBullet(rotation), ToBullet(position)); }
inline btTransform PoseOf(const GameObject& object) { return ToBullet(object.Rotation(), object.Position()); }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

// A collider's shape and its place on the object. It is built once and then follows the object's scale.
struct ColliderPart {
    explicit ColliderPart(const Collider& collider);

    static ColliderPart& Of(const Collider& collider);  // made on first use
    static void Forget(Collider& collider);

    void FitScale(Vec3 worldScale);
    btTransform PlaceAt(const btTransform& object) const { return object * btTransform(btQuaternion::getIdentity(), offset); }
    btTransform PlaceNow(const Collider& collider);  // also fits the scale

    std::unique_ptr<btConvexShape> shape;
    Vec3 center;      // unscaled
    Vec3 scale{0};    // the one that the shape was fitted to
    btVector3 offset;  // from the object to the middle of the shape, in the object's directions
    Actor* actor = nullptr;
    // When the actor last looked. Others fit the shape too, who only ask for its bounds.
    std::uint32_t seenMoves = 0;  // of its object
    Vec3 seenScale{0};
};

// An object of Bullet's world: a body with its colliders, or one collider without a body.
struct Actor {
    Actor(GameObject& object, Body* body) : object(object), body(body) {}

    static Actor*& Of(Body& body) { return body.actor_; }
    static btRigidBody* RigidOf(const Body& body);

    void Build();
    void AddToWorld();
    void RemoveFromWorld();
    bool IsDynamic() const { return body && !body->kinematic; }
    bool HasMovedParts() const;
    btTransform Look(std::size_t part, const btTransform& pose);  // where a collider's shape is, as seen from the object
    void ReadObject();   // what code moved, scaled or put on another layer since the last step
    void WriteObject(const btTransform& middle);  // where the step brought it
    void Wake() { rigid->forceActivationState(ACTIVE_TAG), rigid->setDeactivationTime(0); }

    // First what every step looks at, of all actors.
    GameObject& object;
    const GameObject* layered = nullptr;  // the first collider's, whose layer counts
    std::unique_ptr<btCompoundShape> compound;  // unless one collider of its own object is all
    std::uint32_t seenMoves = 0;
    int layer = 0;
    bool inWorld = false;
    bool stale = true;  // to be built again
    Body* body;
    std::vector<Collider*> colliders;
    std::unique_ptr<btRigidBody> rigid;
    btTransform frame, frameInverse;  // Bullet's middle of mass, as seen from the object
    btTransform before;               // where it was one step ago
    std::size_t index = 0;            // among the world's actors
};

// A collider that only reports.
struct Sensor {
    Collider* collider;
    std::vector<Collider*> inside;  // in order of their ids
};

// Bullet hands over pairs that are merely near, too. Their bodies would be solved once for each island that they are
// near to, and fall faster each time.
struct SolverByTouch : btSequentialImpulseConstraintSolver {
    void convertContacts(btPersistentManifold** pairs, int count, const btContactSolverInfo& info) override;
};

// Bullet keeps awake whatever lies close to something that moves; here only what touches it.
struct IslandsByTouch : btDiscreteDynamicsWorld {
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;
    void calculateSimulationIslands() override;
    const btAlignedObjectArray<btRigidBody*>& Dynamic() const { return m_nonStaticRigidBodies; }
};

class BulletWorld {
public:
    static BulletWorld& Get();

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(Body& body);
    void Remove(Body& body);

    void Settle();  // gives new colliders to their bodies and builds what changed
    void SeeMoves();  // also before a question between two steps
    void Step();

    // Pictures fall between two steps: what moves is shown on its way, and put back before anybody looks.
    void ShowOnTheWay(float fraction);
    void PutBack();

    void SetLayersMeet(int a, int b, bool meet);
    std::uint32_t MetBy(int layer) const { return meets_[layer]; }

    btDiscreteDynamicsWorld& Bullet() { return world_; }
    std::vector<Actor*> FindNear(const btCollisionShape& shape, const btTransform& place, std::uint32_t layers);
    // Calls visit(collider) for solid colliders of these layers that touch the shape.
    template <class Visit>
    void FindTouching(const btConvexShape& shape, const btTransform& place, std::uint32_t layers, Visit visit);

private:
    struct PairFilter : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };
    struct Contact {
        Ref<Collider> a, b;
        Vec3 point, normal;  // from b to a
        Vec3 velocity[2], angularVelocity[2];
    };
    enum class Crossing { Enter, Stay, Exit };
    struct TriggerEvent {
        Ref<Collider> sensor, other;
        Crossing crossing;
    };

    BulletWorld();
    static void OnContactStarted(btPersistentManifold* const& manifold);
    Actor& NewActor(GameObject& object, Body* body);
    void Release(Actor& actor);
    void UpdateSensors();
    void Deliver();

    btDefaultCollisionConfiguration configuration_;
    btCollisionDispatcher dispatcher_;
    btDbvtBroadphase broadphase_;
    SolverByTouch solver_;
    IslandsByTouch world_;
    PairFilter filter_;

    std::vector<std::unique_ptr<Actor>> actors_;
    std::vector<std::unique_ptr<Sensor>> sensors_;
    std::vector<Collider*> newcomers_;
    std::vector<Actor*> awake_;         // moved by the last step
    bool onTheWay_ = false;
    std::vector<btRigidBody*> pushed_;  // fixed or kinematic ones that code moved before this step
    std::vector<Contact> contacts_;
    std::vector<TriggerEvent> crossings_;
    std::uint32_t meets_[32];
    bool anyStale_ = false;
    friend struct Actor;
};

bool Touching(const btConvexShape& a, const btTransform& placeA, const btConvexShape& b, const btTransform& placeB);

}  // namespace talmo
