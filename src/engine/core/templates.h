#pragma once
// Templates are text files in content/templates, one object tree each:
//
//     use: base/popup                  # builds on another template and overrides parts of it
//     Title/Text: Paused               # an entry of an object below; one value alone is a component's first field
//     Rect: {size: [900, 700]}         # capitalised keys are components with their fields
//     PausePopup: {closeButton: Close} # a reference is a path, looked for from this object, then from each parent
//     children:
//       - Title: {Text: {size: 50}}                # overrides the child that `use` brought, or adds one
//       - Body/Icon: {Image: pause}                # reaches deeper
//       - Close:
//           use: base/close_button
//           Button: {onClick: PausePopup.Close()}  # binding: [path/]Class.Operation(argument)
//
// Where `use` brings a component from whose class PausePopup derives, PausePopup takes its place, fields and all.
// Lower-case keys are the object's own: use, name, tag, layer, active, position, rotation, scale, children.
// A reference to another template is written `template:rows/Friend`.
#include <string>
#include <string_view>

#include "engine/core/content.h"
#include "engine/core/game_object.h"

namespace talmo {

namespace Templates {

// The template's own object tree, to be copied with Instantiate. Loaded once. Throws ContentError.
GameObject& Get(std::string_view name);
bool Exists(std::string_view name);
inline GameObject* Create(std::string_view name, GameObject* parent = nullptr) {
    return Instantiate(Get(name), parent);
}
template <class T> T* Create(std::string_view name, GameObject* parent = nullptr) {
    return Create(name, parent)->template GetComponent<T>();
}

// A lower room's template may only keep a place, such as a page of the home screen; a higher room brings what stands there:
//     const Templates::InPlaceOf page("home/pages/team", "social/team/page");
struct InPlaceOf {
    InPlaceOf(std::string lower, std::string higher);
};

// Names in a component that only its own class can judge. Each one of every template is tried when content is checked;
// a wrong name throws std::invalid_argument.
struct Trial {
    using Try = void (*)(Component& component);
    Trial(const Type& type, Try tryOne);
};
void TryComponents(GameObject& root, const std::string& file);  // throws ContentError

// From text, for tests and tools; `file` is named in errors.
GameObject& Parse(std::string_view text, std::string file);
// The same under a name of its own, as if there were such a file: "rows/Friend", "scenes/Empty".
GameObject& Define(const std::string& name, std::string_view text);
// From a part of a content file that was read before.
GameObject& Build(const std::string& name, const Value& root, std::string file);

}  // namespace Templates
}  // namespace talmo
