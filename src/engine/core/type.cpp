/*
 * Keeps the table from names to types, and handles values through their Type alone, by address,
 * size and offset. The table holds getters, which are called at lookup; searches for fields and
 * operations climb from a type to its bases. EqualValues walks a value by its kind and calls
 * itself for the parts. The DescribeType functions at the end build the descriptions of the
 * vector, colour and value types, some with a read of their own for a short form.
 */
#include "engine/core/type.h"

#include <map>

#include "engine/core/object.h"
#include "engine/core/value.h"

namespace talmo {
namespace {

// Made at first use and never destroyed, so types can be registered and found from static
// constructors and destructors in any order.
std::map<std::string, TypeGetter, std::less<>>& registry() {
    static auto* types = new std::map<std::string, TypeGetter, std::less<>>;
    return *types;
}

std::string_view Trim(std::string_view text) {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
    return text;
}

// Calls visit(name, value) for each entry of "A, B = 4, C" until it returns true.
template <class Visit>
void EachEnumEntry(const Type& type, Visit visit) {
    std::string_view rest = type.enumText;
    std::int64_t value = 0;
    while (!rest.empty()) {
        std::size_t comma = rest.find(',');
        std::string_view entry = rest.substr(0, comma);
        rest = comma == rest.npos ? std::string_view() : rest.substr(comma + 1);
        std::size_t equals = entry.find('=');
        std::string_view name = Trim(entry.substr(0, equals));
        // An empty entry, as after a trailing comma, takes no number.
        if (name.empty()) continue;
        // Counts as C++ does: "A, B = 4, C" gives 0, 4 and 5. Base 0 lets a number be hexadecimal
        // too, such as 0x10.
        if (equals != entry.npos) value = std::strtoll(std::string(entry.substr(equals + 1)).c_str(), nullptr, 0);
        if (visit(name, value)) return;
        ++value;
    }
}

// A record of floats that general JSON and the engine's write as {"x":1,...} and templates also as [1, ...] .
template <class T, int Count>
Type FloatTuple(const char* name, const std::array<std::string_view, Count>& members) {
    Type type = detail::Basic<T>(Kind::Record, name);
    // Holds only for a T that is Count floats in a row, in the order of the names, with nothing
    // before or between them.
    for (int i = 0; i < Count; ++i) type.fields.push_back({members[i], members[i], i * sizeof(float), &TypeOf<float>});
    return type;
}

}  // namespace

bool RegisterType(std::string_view name, TypeGetter type) {
    // The first getter under a name stays; a later one is ignored, and the result is true all the
    // same.
    registry().emplace(name, type);
    return true;
}

const Type* FindType(std::string_view name) {
    auto found = registry().find(name);
    return found == registry().end() ? nullptr : &found->second();
}

const Type& GetRegisteredType(std::string_view name) {
    if (const Type* type = FindType(name)) return *type;
    throw std::logic_error("No class is registered as '" + std::string(name) + "'");
}

// Compares addresses, so a type must have a single Type object. A type also is itself.
bool Type::Is(const Type& other) const {
    for (const Type* type = this; type; type = type->base)
        if (type == &other) return true;
    return false;
}

// The offset counts from the start of the object asked about: a field at 4 in a base that lies at
// 8 gives 12. A class's own field hides one of the same name in its base. When nothing is found,
// offset holds a leftover sum and means nothing.
const Field* Type::FindField(std::string_view wanted, std::size_t& offset) const {
    offset = 0;
    for (const Type* type = this; type; type = type->base) {
        for (const Field& field : type->fields) {
            if (field.name != wanted) continue;
            offset += field.offset;
            return &field;
        }
        offset += type->baseOffset;
    }
    return nullptr;
}

// Searches the nearest class first, so a derived class's operation hides its base's.
const Operation* Type::FindOperation(std::string_view wanted) const {
    for (const Type* type = this; type; type = type->base)
        for (const Operation& operation : type->operations)
            if (operation.name == wanted) return &operation;
    return nullptr;
}

// Asks the element, the base and the fields in turn, and keeps the answer for later calls.
bool Type::HoldsRefs() const {
    if (holdsRefs_ == Answer::Unknown) {
        holdsRefs_ = Answer::Asking;  // a type that contains itself: take the careful answer meanwhile
        bool holds = kind == Kind::Ref || (element && element().HoldsRefs()) || (base && base->HoldsRefs());
        for (const Field& field : fields) holds = holds || field.type().HoldsRefs();
        holdsRefs_ = holds ? Answer::Yes : Answer::No;
    }
    // Asking counts as yes. A record with a list of itself meets its own question here, and so is
    // kept as Yes even without a reference.
    return holdsRefs_ != Answer::No;
}

// Gives the first of several names with the same number, and an empty view when there is none. The
// view points into the type's enumText.
std::string_view EnumName(const Type& type, std::int64_t value) {
    std::string_view found;
    EachEnumEntry(type, [&](std::string_view name, std::int64_t number) {
        if (number != value) return false;
        found = name;
        return true;
    });
    return found;
}

std::optional<std::int64_t> EnumValue(const Type& type, std::string_view wanted) {
    std::optional<std::int64_t> found;
    EachEnumEntry(type, [&](std::string_view name, std::int64_t number) {
        if (name != wanted) return false;
        found = number;
        return true;
    });
    return found;
}

// Widens by sign: the byte 0xff is -1 in a signed type and 255 in an unsigned one.
std::int64_t ReadInteger(const Type& type, const void* at) {
    switch (type.size) {
        case 1: return type.isSigned ? *static_cast<const std::int8_t*>(at) : *static_cast<const std::uint8_t*>(at);
        case 2: return type.isSigned ? *static_cast<const std::int16_t*>(at) : *static_cast<const std::uint16_t*>(at);
        case 4:
            if (type.isSigned) return *static_cast<const std::int32_t*>(at);
            return *static_cast<const std::uint32_t*>(at);
        default: return *static_cast<const std::int64_t*>(at);
    }
}

bool WriteInteger(const Type& type, void* at, std::int64_t value) {
    // One signed byte takes -128 to 127, an unsigned one 0 to 255; beyond that nothing is written.
    // Eight bytes skip the check, whose shifts would not fit in 64 bits.
    if (type.size < 8) {
        int bits = int(type.size) * 8;
        std::int64_t lowest = type.isSigned ? -(std::int64_t(1) << (bits - 1)) : 0;
        std::int64_t highest = (std::int64_t(1) << (type.isSigned ? bits - 1 : bits)) - 1;
        if (value < lowest || value > highest) return false;
    }
    std::memcpy(at, &value, type.size);  // little endian, as all our machines
    return true;
}

// Both addresses must hold values of this very type, since they are cast without a check.
bool EqualValues(const Type& type, const void* a, const void* b) {
    switch (type.kind) {
        case Kind::Bool: return *static_cast<const bool*>(a) == *static_cast<const bool*>(b);
        case Kind::Int:
        case Kind::Enum: return std::memcmp(a, b, type.size) == 0;
        // Compared as numbers, not bytes: 0 equals -0, and NaN differs even from itself.
        case Kind::Float:
            return type.size == sizeof(float) ? *static_cast<const float*>(a) == *static_cast<const float*>(b)
                                              : *static_cast<const double*>(a) == *static_cast<const double*>(b);
        case Kind::Text: return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
        case Kind::Record: {
            auto at = [](const void* record, std::size_t offset) { return static_cast<const char*>(record) + offset; };
            // The base's fields are not among the type's own, so they are compared separately,
            // from where the base begins.
            if (type.base && !EqualValues(*type.base, at(a, type.baseOffset), at(b, type.baseOffset))) return false;
            for (const Field& field : type.fields)
                if (!EqualValues(field.type(), at(a, field.offset), at(b, field.offset))) return false;
            return true;
        }
        case Kind::List:
        case Kind::Dict:
        case Kind::Optional:
        case Kind::Pointer: {
            // Entries are compared by position, so the same entries in another order count as
            // different.
            std::size_t count = type.count(a);
            if (count != type.count(b)) return false;
            for (std::size_t i = 0; i < count; ++i) {
                if (type.keyAt && type.keyAt(a, i) != type.keyAt(b, i)) return false;
                if (!EqualValues(type.element(), type.at(const_cast<void*>(a), i), type.at(const_cast<void*>(b), i)))
                    return false;
            }
            return true;
        }
        // The same target is meant, not one with equal contents.
        case Kind::Ref: return type.refGet(a) == type.refGet(b);
        // Signals are left out of the comparison, so they never make two records differ.
        case Kind::Signal: return true;
        // Compares the written forms, as the type's inside is not known here.
        case Kind::Custom: return type.write(a) == type.write(b);
    }
    return false;
}

Type DescribeType(Vec2*) {
    Type type = FloatTuple<Vec2, 2>("Vec2", {"x", "y"});
    // Also as one number for both: `size: 120`.
    type.read = [](void* vector, const Value& from) {
        // NaN as the fallback tells "no number" apart from every usable number, 0 included. The
        // vector is then left as it was.
        const double both = from.AsFloat(std::nan(""));
        if (!std::isnan(both)) *static_cast<Vec2*>(vector) = Vec2(float(both));
        return !std::isnan(both);
    };
    return type;
}
Type DescribeType(Vec3*) { return FloatTuple<Vec3, 3>("Vec3", {"x", "y", "z"}); }
Type DescribeType(Vec4*) { return FloatTuple<Vec4, 4>("Vec4", {"x", "y", "z", "w"}); }
Type DescribeType(Quat*) {
    // Takes each offset from the class, so the order of its members in memory does not matter.
    Type type = detail::Basic<Quat>(Kind::Record, "Quat");
    type.fields = {{"x", "x", offsetof(Quat, x), &TypeOf<float>},
                   {"y", "y", offsetof(Quat, y), &TypeOf<float>},
                   {"z", "z", offsetof(Quat, z), &TypeOf<float>},
                   {"w", "w", offsetof(Quat, w), &TypeOf<float>}};
    return type;
}
Type DescribeType(RectArea*) { return FloatTuple<RectArea, 4>("RectArea", {"x", "y", "width", "height"}); }
Type DescribeType(Color*) {
    Type type = FloatTuple<Color, 4>("Color", {"r", "g", "b", "a"});
    // Also as text: "#ffcc00" or "#ffcc0080".
    type.read = [](void* color, const Value& from) {
        if (!from.IsText()) return false;
        const std::string& text = from.Text();
        if (text.size() != 7 && text.size() != 9) return false;
        char* end = nullptr;
        unsigned long long bits = text[0] == '#' ? std::strtoull(text.c_str() + 1, &end, 16) : 0;
        // Without a leading # end is still null; a character that is no hexadecimal digit stops
        // the parse before the text's end.
        if (!end || *end) return false;
        // Without an alpha the colour is opaque: "#ffcc00" becomes 0xffcc00ff, whose channels are
        // 1, 0.8, 0 and 1.
        if (text.size() == 7) bits = bits << 8 | 0xff;
        auto channel = [&](int shift) { return float(bits >> shift & 0xff) / 255.0f; };
        *static_cast<Color*>(color) = {channel(24), channel(16), channel(8), channel(0)};
        return true;
    };
    return type;
}
Type DescribeType(Value*) {
    Type type = detail::Basic<Value>(Kind::Custom, "value");
    type.write = [](const void* value) { return *static_cast<const Value*>(value); };
    // Whatever comes is taken as it is, so this read cannot fail.
    type.read = [](void* value, const Value& from) {
        *static_cast<Value*>(value) = from;
        return true;
    };
    return type;
}

}  // namespace talmo
