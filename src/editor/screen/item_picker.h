#pragma once
// The cells from which the designer picks tiles, items and shapes. A middle click on an item or a shape moves it
// towards the top, a right click towards the end.
#include "editor/document/item_favourites.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"

namespace talmo {

class ItemToggle : public Component {
    COMPONENT(ItemToggle, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, idTmp);

    std::string id;
    void OnSelect();
    OPERATION(OnSelect);
};

class ItemPicker : public Component {
    COMPONENT(ItemPicker, Component);
    FIELD(Ref<GridLayout>, grid);
    FIELD(Ref<GameObject>, cell);  // a template
    FIELD(Ref<Slider>, columns);
    FIELD(Ref<Text>, columnsTmp);
    FIELD(Ref<ScrollView>, scroll);

    void ResetFavourites();
    OPERATION(ResetFavourites);

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    ItemToggle* CellUnderMouse() const;
    void RefreshGridItems();
    void TakeFavours();

    std::optional<PickerKind> shown_;
    std::vector<std::string> offered_;
    std::vector<Ref<ItemToggle>> cells_;
    bool isComplete_ = false;
    Ref<ItemToggle> held_;
    int heldWith_ = 0;  // button of the mouse
    Vec2 defaultCellSize_{0}, defaultSpacing_{0};
    int defaultConstraintCount_ = 1;
};

class TilePicker : public Component {
    COMPONENT(TilePicker, Component);
    FIELD(Ref<GameObject>, cell);  // a template

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    std::vector<Ref<ItemToggle>> cells_;
};

}  // namespace talmo
