#include "editor/scene/ui_interacting.h"

#include "engine/ui/text_field.h"

namespace talmo::CreateMap_UIInteracting {

bool IsInteracting() { return Input::IsOverInterface(); }

bool IsTyping() {
    const GameObject* selected = Input::Selected();
    const auto* field = selected ? selected->GetComponent<TextField>() : nullptr;
    return field && field->IsFocused();
}

}  // namespace talmo::CreateMap_UIInteracting
