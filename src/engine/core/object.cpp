/*
 * Gives each object a slot in a table and an id made of slot and generation, by which references
 * learn whether it still lives. Slots are used again, and the generation tells the former owner
 * from the new one.
 */
#include "engine/core/object.h"

namespace talmo {
namespace {

struct Slot {
    Object* object = nullptr;
    std::uint32_t generation = 1;
};

// Slot 0 stays empty: it is what an empty reference names.
struct Slots {
    // One empty slot: the 1 is a count.
    std::vector<Slot> all{1};
    std::vector<std::uint32_t> free;
};
Slots& slots() {
    static Slots* slots = new Slots;  // outlives every static that holds an object
    return *slots;
}

}  // namespace

Object::Object() {
    Slots& table = slots();
    if (table.free.empty()) {
        id_.slot = std::uint32_t(table.all.size());
        table.all.emplace_back();
    } else {
        id_.slot = table.free.back();
        table.free.pop_back();
    }
    table.all[id_.slot].object = this;
    id_.generation = table.all[id_.slot].generation;
}

Object::~Object() { Expire(); }

void Object::Expire() {
    // The destructor comes here again after an earlier Expire; the slot must not be freed twice.
    if (!IsAlive(id_)) return;
    Slot& slot = slots().all[id_.slot];
    slot.object = nullptr;
    // An id {5, 1} no longer fits once slot 5 is at generation 2, even when a new object moves in.
    ++slot.generation;
    slots().free.push_back(id_.slot);
}

bool Object::IsAlive(ObjectId id) {
    return id.slot && slots().all[id.slot].generation == id.generation;
}

Object* Object::Find(ObjectId id) { return IsAlive(id) ? slots().all[id.slot].object : nullptr; }

std::string_view detail::ClassNameIn(std::string_view signature) {
    std::size_t start = signature.find("T = ") + 4;
    std::string_view name = signature.substr(start, signature.find_first_of(";]", start) - start);
    // "talmo::Body" gives "Body". Without a colon, npos + 1 is 0 and the name stays whole.
    return name.substr(name.rfind(':') + 1);
}

}  // namespace talmo
