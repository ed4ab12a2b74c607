/*
 * Turns the stored data of one item group into the items that the editor shows, and keeps both in
 * step. LayOut computes the items from the data alone and calls itself for shapes made of inner
 * groups; RefreshGroup keeps its result together with the count. Whoever changes the data directly
 * has to call RefreshGroup afterwards, while MoveTo updates data and items in one go. Both raise
 * the counter that views compare.
 */
#include "editor/document/create_map_group.h"

#include "data/ids/data_service.h"
#include "editor/document/editor_items.h"
#include "editor/document/shape_data.h"
#include "level/groups/group_data_service.h"

namespace talmo {

std::shared_ptr<ItemGroupDataBase> CreateMapGroup::NewData(BrushType brush, const std::string& id) {
    auto data = ItemGroupDataBase::CreateByBrushType(brush, id);
    if (auto* shape = dynamic_cast<ItemGroupDataShapeV2*>(data.get()))
        if (const ShapeDataV2* known = ShapeLibrary<ShapeDataV2>::Find(id)) shape->groupDataList = known->groupsDataNorm.ToDataBaseList();
    return data;
}

std::vector<ItemTransformData> CreateMapGroup::LayOut(const ItemGroupDataBase& data) {
    if (data.brushType == BrushType::Shape) {
        const ShapeData* shape = ShapeLibrary<ShapeData>::Find(data.id);
        return shape ? shape->LayOut(data) : std::vector<ItemTransformData>();
    }
    if (const auto* made = dynamic_cast<const ItemGroupDataShapeV2*>(&data)) {
        std::vector<ItemTransformData> all;
        for (const auto& inner : made->groupDataList) {
            // The inner group belongs to the shape's data, so a clone is shifted; otherwise each
            // new layout would push it further away. An inner centre at x 2 in a shape centred at
            // x 5 is laid out around x 7.
            const auto placed = inner->Clone();
            placed->positionCenter += data.positionCenter;
            for (ItemTransformData& item : LayOut(*placed)) all.push_back(std::move(item));
        }
        return all;
    }
    if (EditorItems::TemplateOf(data.id)) return data.Normalize()->GetItemTransformDataList();
    if (!data.id.empty()) Log::Error("Pool not contain item " + data.id + "!");
    return {};
}

void CreateMapGroup::RefreshGroup() {
    items_ = LayOut(*itemGroupData);
    count_ = CountItems(*itemGroupData);
    ++changes_;
}

int CreateMapGroup::CountItems(const ItemGroupDataBase& data) {
    return data.brushType == BrushType::Shape ? 0 : data.Normalize()->GetAmount();  // no reader knows free shapes
}

void CreateMapGroup::MoveTo(Vec3 center) {
    // The way is measured from the old centre, so the items shift before the centre is
    // overwritten.
    for (ItemTransformData& item : items_) item.Shift(center - itemGroupData->positionCenter);
    itemGroupData->positionCenter = center;
    ++changes_;
}

bool CreateMapGroup::IsInVersion1() const {
    return itemGroupData->brushType != BrushType::Shape && !DataService::IsSpecialFood(itemGroupData->id);
}

void CreateMapGroup::Dilate(ItemGroupDataBase& data) {
    const FoodInGameProps* food = EditorItems::FoodProps(data.id);
    if (!food) return Log::Error("Cannot get props!");
    if (food->size != FoodSize::Small) return;
    if (auto* circle = dynamic_cast<ItemGroupDataCircle*>(&data)) {
        circle->amount = GroupDataService::RoundToInt(std::ceil(circle->radius * 20));
    } else if (auto* rect = dynamic_cast<ItemGroupDataRect*>(&data); rect && data.brushType == BrushType::Rect) {
        constexpr float kSpace = 0.3f;
        // Needs the old spacing, so it comes before the next line. 4 at a spacing of 0.6 give
        // 7.99992, rounded up to 8; a second run gives 8 again.
        rect->size = glm::ceil(rect->size * rect->space * 3.3333f);
        rect->space = Vec2(kSpace);
    }
}

}  // namespace talmo
