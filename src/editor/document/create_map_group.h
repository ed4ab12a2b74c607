#pragma once
// One item group of the edited level, with its items where the game will lay them.
#include <memory>
#include <vector>

#include "level/groups/item_group_data.h"
#include "level/items/item_transform_data.h"

namespace talmo {

class CreateMapGroup {
public:
    explicit CreateMapGroup(std::shared_ptr<ItemGroupDataBase> itemGroupData) : itemGroupData(std::move(itemGroupData)) { RefreshGroup(); }

    std::shared_ptr<ItemGroupDataBase> itemGroupData;
    bool IsGroupEnable = true;  // shown on the board; a hidden one is saved as well

    void RefreshGroup();  // after a change of the data
    void MoveTo(Vec3 center);
    static void Dilate(ItemGroupDataBase& data);  // small food in a ring or a rectangle stands as close as it can

    // Empty for an item or a free shape that the editor doesn't know.
    const std::vector<ItemTransformData>& ItemInGamesList() const { return items_; }
    // As the readers of levels do, known items or not.
    int CountItems() const { return count_; }
    static int CountItems(const ItemGroupDataBase& data);
    // What lies on the board for sure; what comes in a placeholder's place follows from the player's last levels.
    bool IsInVersion1() const;
    int Changes() const { return changes_; }  // views follow it

    // Of a brush; one that places groups has those of its shape.
    static std::shared_ptr<ItemGroupDataBase> NewData(BrushType brush, const std::string& id);
    static std::vector<ItemTransformData> LayOut(const ItemGroupDataBase& data);

private:
    std::vector<ItemTransformData> items_;
    int count_ = 0;
    int changes_ = 0;
};

}  // namespace talmo
