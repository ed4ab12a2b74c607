// What only developers use; the steps of play scripts are tried by tests/play/developer.play.
#include "../shop/shop_fixture.h"
#include "developer/f_level_manager.h"
#include "developer/shop_tabs.h"
#include "editor/document/shape_data.h"
#include "engine/core/language.h"
#include "engine/core/templates.h"

namespace talmo {
namespace {

struct Developer : PlayerTest {
    TestStore store;
};

std::string Shown(const std::vector<Ref<GameObject>>& packs) {
    std::string names;
    for (const auto& pack : packs)
        if (pack->IsActiveSelf()) names += pack->name + " ";
    return names;
}

TEST_F(Developer, TheShopsTabsShowWhatIsForSale) {
    Configure("COMBO_PACK_REWARD_CONFIG", "2,6");
    GameObject* page = Templates::Create("gallery/shop_tabs");
    Purchaser::Instance();
    Run(0.3);
    auto* tabs = page->GetComponent<ShopTabs>();
    tabs->ShowShorten();
    EXPECT_EQ(Shown(tabs->bundles->packs), "Starter Small ");
    EXPECT_EQ(Shown(tabs->combos->comboPacks), "");
    tabs->ShowFull();
    EXPECT_EQ(Shown(tabs->gold->goldPacks), "A B C D E F ");
    EXPECT_EQ(tabs->combos->comboPacks[2]->GetComponent<ComboShopPack>()->amounts[0]->text, "x6") << "the last entry";

    for (int i : {0, 2}) Purchaser::Buy(IAPKey::IdOf(Product::Family::Bundle, i));
    Run(0.3);
    tabs->bundles->Refresh();
    EXPECT_EQ(Shown(tabs->bundles->packs), "Small Large XL Ultimate ");
    EXPECT_EQ(tabs->bundles->ShowShorten(), 2);
    EXPECT_EQ(Shown(tabs->bundles->packs), "Small Large ");
}

TEST_F(Developer, ServerLevelsAreFoundByNumber) {
    EXPECT_TRUE(FLevelManager::GetAllLevels().empty());
    for (const char* name : {"12.data", "3.data", "3.param", "x.data"})
        Files::Replace(std::filesystem::path(FLevelManager::GetFilePath(1, "")).parent_path() / name, "", false);
    EXPECT_EQ(FLevelManager::GetAllLevels(), (std::vector{3, 12}));
}

TEST_F(Developer, AShapesGroupsLieWhereItLies) {
    const auto group = std::make_shared<ItemGroupDataMonoNorm>();
    group->id = "f.1.0";
    group->positionCenter = {1, 0.5f, 0};
    group->rotationEuler = {0, 300, 0};
    ShapeDataV2 shape;
    shape.groupsDataNorm.Add(group);
    ItemGroupDataShapeNorm placed;
    placed.positionCenter = {10, 0, 20};
    placed.rotationEuler = {0, 90, 0};
    placed.scale = {2, 2, 2};
    shape.SynchronizeShape(placed);
    const ItemGroupDataMonoNorm& moved = *shape.groupsDataNorm.mono.front();
    EXPECT_LT(glm::distance(moved.GetPositionCenter(), Vec3(10, 0.5f, 19)), 0.001f);
    EXPECT_EQ(moved.GetRotationEuler(), Vec3(0, 30, 0));
    EXPECT_EQ(moved.GetScale(), Vec3(2));
    EXPECT_EQ(moved.yParentRotationEuler, 90);
    EXPECT_EQ(group->positionCenter[0], 1) << "the shape in the library stays";
}

TEST(Terms, AreALanguage) {
    const Language::Offered& before = Language::Now();
    Words text = Words::Of("1_Shop/SOON", "Soon {N}").With("{N}", 3);
    Language::Set(*Language::Find("Terms"));
    text.Follow();
    EXPECT_EQ(text, "1_Shop/SOON");
    Language::Set(before);
    text.Follow();
    EXPECT_EQ(text, "Soon 3");
}

}  // namespace
}  // namespace talmo
