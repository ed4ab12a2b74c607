/*
 * Answers from the present state of input, selection and popups whether tools and keys may act on
 * the board, and keeps nothing itself.
 */
#include "editor/scene/ui_interacting.h"

#include "editor/scene/create_map_popup.h"
#include "engine/ui/text_field.h"

namespace talmo::CreateMap_UIInteracting {

bool IsInteracting() { return Input::IsOverInterface(); }

// Having a text field selected isn't enough: it must be focused too.
bool IsTyping() {
    const GameObject* selected = Input::Selected();
    const auto* field = selected ? selected->GetComponent<TextField>() : nullptr;
    return field && field->IsFocused();
}

bool IsDialogOpen() { return CreateMapPopup::Instance().IsOpen() || PressedByEscape::IsThere(); }

}  // namespace talmo::CreateMap_UIInteracting
