#pragma once
// What a group of placeholders becomes: the editor's popup for its dynamic properties.
#include "engine/core/component.h"
#include "engine/ui/text_field.h"
#include "level/dynamic/dynamic_items.h"

namespace talmo {

struct ItemGroupDataBase;

// The fields of one kind, in the order in which its record lists them.
class DynamicPropsPanel : public Component {
    COMPONENT(DynamicPropsPanel, Component);
    FIELD(std::vector<Ref<TextField>>, inputs);
    FIELD(std::vector<Ref<Image>>, icons);  // of the inputs that name an item; those come first

    void Show(DynamicPropsBase& props);
    void CopyTo(DynamicPropsBase& props);

private:
    void ShowIcons();
};

class DynamicPropsPopup : public Component {
    COMPONENT(DynamicPropsPopup, Component);
    FIELD(std::vector<Ref<DynamicPropsPanel>>, panels);  // one for each DynamicObjectType
    FIELD(Ref<Text>, title);
    FIELD(Ref<Button>, saveButton);

    // Nothing happens for a group of ordinary items.
    void Show(std::shared_ptr<ItemGroupDataBase> group);
    void Hide();
    void Save();
    void OnSaveClick();
    OPERATION(Hide);

    void OnWillShowEdited();
    void OnWillHideEdited();
    void OnSwapPosEdited();
    void OnTransformerEdited();
    OPERATION(OnWillShowEdited);
    OPERATION(OnWillHideEdited);
    OPERATION(OnSwapPosEdited);
    OPERATION(OnTransformerEdited);

protected:
    void OnStart() override;

private:
    template <class Props> void TakeEdit(DynamicObjectType kind);

    std::shared_ptr<ItemGroupDataBase> group_;
    std::shared_ptr<DynamicPropsBase> cachingProps_;  // the group's own change only with Save
};

}  // namespace talmo
