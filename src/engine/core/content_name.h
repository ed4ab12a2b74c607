#pragma once
// A name that stands for something in content/. Where a template or a record holds one, a wrong name is an error
// with its line.
//
//     struct EffectNames {
//         static constexpr const char* kKind = "effect";
//         static bool Has(std::string_view name);
//     };
//     FIELD(ContentName<EffectNames>, effect);
#include <string>

#include "engine/core/value.h"

namespace talmo {

template <class Names>
class ContentName : public std::string {
public:
    using std::string::string;
    using std::string::operator=;
};

template <class Names>
Type DescribeType(ContentName<Names>*) {
    using Name = ContentName<Names>;
    Type type = detail::Basic<Name>(Kind::Custom, Names::kKind);
    type.write = [](const void* name) { return Value(static_cast<const std::string&>(*static_cast<const Name*>(name))); };
    type.read = [](void* name, const Value& from) {
        if (!from.IsText() || (!from.Text().empty() && !Names::Has(from.Text()))) return false;
        *static_cast<Name*>(name) = from.Text();
        return true;
    };
    return type;
}

}  // namespace talmo
