#pragma once
// One description a type. A class lists its fields once:
//
//     struct RewardData {
//         RECORD(RewardData)
//         FIELD(std::string, type);
//         FIELD(int, quantity) = 1;
//     };
//
// and from that list come its JSON, its place in a template file, copying with inner references
// remapped, and comparing. Components use COMPONENT (component.h) in place of RECORD.
// A field type with a comma in it needs an alias first: `using Counts = Dict<int>; FIELD(Counts, counts);`
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Object;
class Value;
struct Type;
using TypeGetter = const Type& (*)();

enum class Kind : std::uint8_t {
    Bool, Int, Float, Text, Enum,
    Record,    // fields
    List,      // element, count, at, resize
    Dict,      // text keys in insertion order: element, count, at, keyAt, insert, resize(0)
    Optional,  // element; count is 0 or 1
    Pointer,   // a shared record that may be null: element; count is 0 or 1; resize(1) makes a new one
    Ref,       // a reference to a scene object or component: refGet, refSet
    Signal,    // callbacks; templates bind operations to it
    Custom,    // reads and writes itself: read, write
};

struct Field {
    std::string_view name;      // in code, templates and the engine's JSON
    std::string_view jsonName;  // in general JSON
    std::size_t offset;
    TypeGetter type;
};

// An operation that a template can bind to a signal: "Panel/Popup.Close(3)".
struct Operation {
    std::string_view name;
    void (*call)(Object& target, const std::string& argument);
};

struct Type {
    Kind kind;
    std::string name;
    std::size_t size = 0;
    bool isSigned = true;

    void (*construct)(void* at) = nullptr;  // null for an abstract class
    void (*destroy)(void* at) = nullptr;
    void (*copy)(void* to, const void* from) = nullptr;

    // Record
    const Type* base = nullptr;
    std::size_t baseOffset = 0;
    std::vector<Field> fields;  // own ones, in declaration order; the base's come before them
    std::vector<Operation> operations;
    Object* (*create)() = nullptr;  // components only
    std::uint8_t hooks = 0;         // components: which per-frame hooks the class has

    // List, Dict, Optional, Pointer
    TypeGetter element = nullptr;
    std::size_t (*count)(const void* container) = nullptr;
    void* (*at)(void* container, std::size_t index) = nullptr;
    void (*resize)(void* container, std::size_t count) = nullptr;
    const std::string& (*keyAt)(const void* container, std::size_t index) = nullptr;
    void* (*insert)(void* container, std::string key) = nullptr;

    // Enum
    std::string_view enumText;  // "A, B = 4, C"

    // Ref
    Object* (*refGet)(const void* ref) = nullptr;
    bool (*refSet)(void* ref, Object* target) = nullptr;  // false when the target is of another class
    TypeGetter refTarget = nullptr;

    // Signal
    void (*bind)(void* signal, std::function<void()> call) = nullptr;

    // Does a value of this type hold references? Copies of scene objects turn those to the copy's own parts.
    bool HoldsRefs() const;

    // Custom; a record may have `read` too, for a shorter form
    Value (*write)(const void* value) = nullptr;
    bool (*read)(void* value, const Value& from) = nullptr;

    bool Is(const Type& other) const;  // this type or a class derived from `other`
    const Field* FindField(std::string_view name, std::size_t& offset) const;
    const Operation* FindOperation(std::string_view name) const;

private:
    enum class Answer : std::uint8_t { Unknown, Asking, Yes, No };
    mutable Answer holdsRefs_ = Answer::Unknown;
};

// Classes known by name: all components, and records that said REGISTERED.
const Type* FindType(std::string_view name);
const Type& GetRegisteredType(std::string_view name);  // throws when there is none
bool RegisterType(std::string_view name, TypeGetter type);

// Numbers of any width, by their type. Writing refuses what does not fit.
std::int64_t ReadInteger(const Type& type, const void* at);
bool WriteInteger(const Type& type, void* at, std::int64_t value);

// Compares field by field; references compare by target.
bool EqualValues(const Type& type, const void* a, const void* b);

// A map with text keys that keeps the order in which they came.
template <class T>
class Dict {
public:
    using Entry = std::pair<std::string, T>;

    T* Find(std::string_view key) {
        for (Entry& entry : entries_)
            if (entry.first == key) return &entry.second;
        return nullptr;
    }
    const T* Find(std::string_view key) const { return const_cast<Dict*>(this)->Find(key); }
    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    T& operator[](std::string_view key) {
        if (T* found = Find(key)) return *found;
        return entries_.emplace_back(std::string(key), T{}).second;
    }
    bool Remove(std::string_view key) {
        return std::erase_if(entries_, [&](const Entry& entry) { return entry.first == key; }) > 0;
    }
    void Clear() { entries_.clear(); }
    std::size_t Count() const { return entries_.size(); }
    bool IsEmpty() const { return entries_.empty(); }
    std::vector<Entry>& Entries() { return entries_; }
    const std::vector<Entry>& Entries() const { return entries_; }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    bool operator==(const Dict& other) const { return entries_ == other.entries_; }  // clang can't default it

private:
    std::vector<Entry> entries_;
};

template <class T>
const Type& TypeOf();

}  // namespace talmo

#include "engine/core/type_of.h"
