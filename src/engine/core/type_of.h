/*
 * Builds one Type for each C++ type at its first request and hands out that same object from then
 * on. TypeOf asks a class that describes itself for its StaticType and sends the rest to MakeType,
 * which picks a branch at compile time and fills in the functions that let generic code work
 * through a void pointer. For records, the macros at the end leave numbered DescribeMember_
 * overloads, which CollectMembers walks in order. Fields and elements are held as getters, not as
 * finished descriptions, so a record can hold a list of itself without asking for a description
 * that is still being built.
 */
#pragma once
// How TypeOf<T>() finds the description of each kind of type. Include type.h, not this file.

namespace talmo {

// Declared first, as the types of another namespace are not looked for here.
Type DescribeType(Vec2*);
Type DescribeType(Vec3*);
Type DescribeType(Vec4*);
Type DescribeType(Quat*);
Type DescribeType(Color*);
Type DescribeType(RectArea*);
Type DescribeType(Value*);

// Carries no data: its number alone picks the DescribeMember_ overload.
template <int N>
struct MemberSlot {};

namespace detail {

// In these four pairs Element exists only in the matching specialization, so it can be named just
// inside the branch that tested `value`.
template <class T> struct IsVector : std::false_type {};
template <class T> struct IsVector<std::vector<T>> : std::true_type { using Element = T; };
template <class T> struct IsDict : std::false_type {};
template <class T> struct IsDict<Dict<T>> : std::true_type { using Element = T; };
template <class T> struct IsOptional : std::false_type {};
template <class T> struct IsOptional<std::optional<T>> : std::true_type { using Element = T; };
template <class T> struct IsShared : std::false_type {};
template <class T> struct IsShared<std::shared_ptr<T>> : std::true_type { using Element = T; };

// A class that derives from a described one without a RECORD line of its own passes too, by
// inheritance, and then gets the base's description.
template <class T>
concept DescribesItself = requires { { T::StaticType() } -> std::same_as<const Type&>; };
// EnumText is looked up beside the enum, in its namespace or class. An enum without one is no
// error: MakeType treats it as Kind::Int.
template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T* none) { EnumText(none); };

// Erases T behind plain function pointers. Where T has no default constructor or no copy
// assignment, that pointer stays null.
template <class T>
Type Basic(Kind kind, std::string name) {
    Type type{};
    type.kind = kind;
    type.name = std::move(name);
    type.size = sizeof(T);
    // The parentheses value-initialize, so a plain number starts at 0 and not with what the memory
    // held before.
    if constexpr (std::is_default_constructible_v<T>) type.construct = [](void* at) { new (at) T(); };
    type.destroy = [](void* at) { static_cast<T*>(at)->~T(); };
    // Assigns and does not construct, so `to` must already hold a live T.
    if constexpr (std::is_copy_assignable_v<T>)
        type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    return type;
}

// Each FIELD and OPERATION line of a class added one overload of DescribeMember_.
inline void AddMember(Type& type, const Field& field) { type.fields.push_back(field); }
inline void AddMember(Type& type, const Operation& operation) { type.operations.push_back(operation); }
// Asks for slot 0, 1, 2 and so on, and stops at the first that has no overload. If RECORD took
// counter 10 and two FIELD lines took 11 and 12, they are slots 0 and 1, and slot 2 ends the walk.
// Anything else in the class body that uses __COUNTER__ between two members would leave a gap, and
// the members after it would be lost.
template <class T, int N = 0>
void CollectMembers(Type& type) {
    if constexpr (requires { T::DescribeMember_(MemberSlot<N>{}); }) {
        AddMember(type, T::DescribeMember_(MemberSlot<N>{}));
        CollectMembers<T, N + 1>(type);
    }
}

template <class T, class Base>
Type MakeRecord(std::string_view name) {
    Type type{};
    // An abstract class gets no construct, destroy or copy, as no value can be of that class
    // alone.
    if constexpr (std::is_abstract_v<T>) {
        type.kind = Kind::Record;
        type.name = name;
        type.size = sizeof(T);
    } else {
        type = Basic<T>(Kind::Record, std::string(name));
    }
    if constexpr (!std::is_void_v<Base>) {
        type.base = &TypeOf<Base>();
        // The cast needs an address that is not null, as a null pointer stays null whatever the
        // offset. This raw storage lends one; no T is ever built in it.
        alignas(T) static char space[sizeof(T)];
        type.baseOffset = reinterpret_cast<char*>(static_cast<Base*>(reinterpret_cast<T*>(space))) - space;
    }
    CollectMembers<T>(type);
    return type;
}

// The order of the branches matters: bool is also an integral type, and a named enum is also an
// enum, so each is tested before the wider case.
template <class T>
Type MakeType() {
    if constexpr (std::is_same_v<T, bool>) {
        return Basic<T>(Kind::Bool, "bool");
    } else if constexpr (NamedEnum<T>) {
        Type type = Basic<T>(Kind::Enum, "enum");
        type.enumText = EnumText(static_cast<T*>(nullptr));
        return type;
    } else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>) {
        Type type = Basic<T>(Kind::Int, "int");
        if constexpr (std::is_integral_v<T>) type.isSigned = std::is_signed_v<T>;
        return type;
    } else if constexpr (std::is_floating_point_v<T>) {
        return Basic<T>(Kind::Float, "float");
    } else if constexpr (std::is_same_v<T, std::string>) {
        return Basic<T>(Kind::Text, "text");
    } else if constexpr (IsVector<T>::value) {
        // That vector packs its values as bits, so `at` could not give the address of one.
        static_assert(!std::is_same_v<T, std::vector<bool>>, "use std::vector<char> or a list of records");
        Type type = Basic<T>(Kind::List, "list");
        type.element = &TypeOf<typename IsVector<T>::Element>;
        type.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
        // The index is not checked, and the pointer holds only until the list reallocates, as
        // `resize` may make it do.
        type.at = [](void* list, std::size_t i) -> void* { return &(*static_cast<T*>(list))[i]; };
        type.resize = [](void* list, std::size_t count) { static_cast<T*>(list)->resize(count); };
        return type;
    } else if constexpr (IsDict<T>::value) {
        Type type = Basic<T>(Kind::Dict, "dict");
        type.element = &TypeOf<typename IsDict<T>::Element>;
        type.count = [](const void* dict) { return static_cast<const T*>(dict)->Count(); };
        type.at = [](void* dict, std::size_t i) -> void* { return &static_cast<T*>(dict)->Entries()[i].second; };
        type.keyAt = [](const void* dict, std::size_t i) -> const std::string& {
            return static_cast<const T*>(dict)->Entries()[i].first;
        };
        // A key that is already there gives its present value and keeps its place in the order. A
        // new one may move the entries, so pointers from earlier calls do not last.
        type.insert = [](void* dict, std::string key) -> void* { return &(*static_cast<T*>(dict))[key]; };
        // Growing this way would add entries that all have an empty key, of which Find sees only
        // the first.
        type.resize = [](void* dict, std::size_t count) { static_cast<T*>(dict)->Entries().resize(count); };
        return type;
    } else if constexpr (IsOptional<T>::value) {
        Type type = Basic<T>(Kind::Optional, "optional");
        type.element = &TypeOf<typename IsOptional<T>::Element>;
        type.count = [](const void* value) { return std::size_t(static_cast<const T*>(value)->has_value()); };
        // The index plays no part. The count must be 1 here, as an empty optional has no value to
        // point to.
        type.at = [](void* value, std::size_t) -> void* { return &**static_cast<T*>(value); };
        type.resize = [](void* value, std::size_t count) {
            // A value that is already there is replaced by a fresh one, not kept.
            if (count) static_cast<T*>(value)->emplace();
            else static_cast<T*>(value)->reset();
        };
        return type;
    } else if constexpr (IsShared<T>::value) {
        using Element = typename IsShared<T>::Element;
        Type type = Basic<T>(Kind::Pointer, "pointer");
        type.element = &TypeOf<Element>;
        type.count = [](const void* value) { return std::size_t(*static_cast<const T*>(value) != nullptr); };
        type.at = [](void* value, std::size_t) -> void* { return static_cast<T*>(value)->get(); };
        // Only this pointer changes: others that share the old record keep it as it was.
        type.resize = [](void* value, std::size_t count) {
            *static_cast<T*>(value) = count ? std::make_shared<Element>() : nullptr;
        };
        return type;
    } else {
        // A type from outside the house describes itself through an overload beside it.
        return DescribeType(static_cast<T*>(nullptr));
    }
}

}  // namespace detail

template <class T>
const Type& TypeOf() {
    if constexpr (detail::DescribesItself<T>) {
        return T::StaticType();
    } else {
        // Built once and kept to the end of the program, so pointers to it, such as a record's
        // `base`, stay good.
        static const Type type = detail::MakeType<T>();
        return type;
    }
}

// Names and numbers of an ENUM, both ways.
std::string_view EnumName(const Type& type, std::int64_t value);  // empty when there is none
std::optional<std::int64_t> EnumValue(const Type& type, std::string_view name);
template <class E> std::string_view NameOf(E value) { return EnumName(TypeOf<E>(), std::int64_t(value)); }
// Gives nullopt for a name that EnumValue does not find, so a caller can tell that from an
// enumerator with number 0.
template <class E> std::optional<E> ParseEnum(std::string_view name) {
    auto value = EnumValue(TypeOf<E>(), name);
    return value ? std::optional<E>(E(*value)) : std::nullopt;
}

}  // namespace talmo

// ENUM(Fruit, Apple, Pear = 4, Plum) at namespace scope; ENUM_IN_CLASS inside a class.
#define ENUM(Name, ...)          \
    enum class Name { __VA_ARGS__ }; \
    constexpr std::string_view EnumText(Name*) { return #__VA_ARGS__; }
// The friend makes EnumText a function of the enclosing namespace that is found only through its
// argument, which works as the enum is a member of the class.
#define ENUM_IN_CLASS(Name, ...) \
    enum class Name { __VA_ARGS__ }; \
    friend constexpr std::string_view EnumText(Name*) { return #__VA_ARGS__; }

// Stands ahead of the members, since their slots count from kFirstMember_. StaticType is a
// template so that its body is compiled on use, when the class is complete and its size and
// offsets are known. What follows the macro in the class is public.
#define TALMO_DESCRIBED_(Self, Base)                                                     \
public:                                                                                  \
    using Self_ = Self;                                                                  \
    enum { kFirstMember_ = __COUNTER__ };                                                \
    static void DescribeMember_(::talmo::MemberSlot<-1>); /* hides the base's */         \
    template <class = void>                                                              \
    static const ::talmo::Type& StaticType() {                                           \
        static const ::talmo::Type type = ::talmo::detail::MakeRecord<Self, Base>(#Self); \
        return type;                                                                     \
    }

#define RECORD(Self) TALMO_DESCRIBED_(Self, void)
#define RECORD_FROM(Self, Base) TALMO_DESCRIBED_(Self, Base)

// Ends on the bare declaration, so the line that uses it adds the default, if any, and the
// semicolon.
#define FIELD(FieldType, name) FIELD_AS(FieldType, name, #name)
// For a member that general JSON knows under another name.
#define FIELD_AS(FieldType, name, json)                                                            \
    template <class = void> /* made only where the class is described */                           \
    static ::talmo::Field DescribeMember_(::talmo::MemberSlot<__COUNTER__ - kFirstMember_ - 1>) {      \
        return {#name, json, offsetof(Self_, name), &::talmo::TypeOf<FieldType>};                  \
    }                                                                                              \
    FieldType name
