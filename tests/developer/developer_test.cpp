// What only developers use; the steps of play scripts are tried by tests/play/developer.play.
#include "../engine/ui/ui_test.h"
#include "../shop/shop_fixture.h"
#include "developer/f_level_manager.h"
#include "developer/shop_tabs.h"
#include "developer/terms.h"
#include "developer/text_look.h"
#include "editor/document/shape_data.h"
#include "engine/core/content.h"
#include "engine/core/language.h"
#include "engine/core/templates.h"

namespace talmo {
namespace {

struct Developer : PlayerTest {
    TestStore store;
};

// Each name is followed by a blank, which the expected texts carry too, and an empty text means
// that no pack is shown. The order is that of the list.
std::string Shown(const std::vector<Ref<GameObject>>& packs) {
    std::string names;
    for (const auto& pack : packs)
        if (pack->IsActiveSelf()) names += pack->name + " ";
    return names;
}

TEST_F(Developer, TheShopsTabsShowWhatIsForSale) {
    // Two entries for more than two packs: the pack at index 2 finds none of its own and takes the
    // last, hence x6 below.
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

    // Bundles already bought leave the shop. The purchases get some frames to finish before the
    // tab is refreshed.
    for (int i : {0, 2}) Purchaser::Buy(IAPKey::IdOf(Product::Family::Bundle, i));
    Run(0.3);
    tabs->bundles->Refresh();
    EXPECT_EQ(Shown(tabs->bundles->packs), "Small Large XL Ultimate ");
    // The short form fills its places with the next bundles still for sale, and returns how many
    // it shows.
    EXPECT_EQ(tabs->bundles->ShowShorten(), 2);
    EXPECT_EQ(Shown(tabs->bundles->packs), "Small Large ");
}

TEST_F(Developer, ServerLevelsAreFoundByNumber) {
    // Before any level has been stored, the answer is an empty list and no error.
    EXPECT_TRUE(FLevelManager::GetAllLevels().empty());
    for (const char* name : {"12.data", "3.data", "3.param", "x.data"})
        Files::Replace(std::filesystem::path(FLevelManager::GetFilePath(1, "")).parent_path() / name, "", false);
    // Sorted as numbers, since as text 12 would come before 3. Other endings and names that aren't
    // numbers are passed over.
    EXPECT_EQ(FLevelManager::GetAllLevels(), (std::vector{3, 12}));
}

// The group's centre is turned and moved with the shape but not scaled: (1, 0.5, 0) turned by 90
// degrees about y is (0, 0.5, -1), and from (10, 0, 20) that gives (10, 0.5, 19). The angles add
// up and wrap, 300 + 90 = 390 = 30, and the scale is kept on the group.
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
    // The moved group must be a copy, as other shapes may be made from the same one.
    EXPECT_EQ(group->positionCenter[0], 1) << "the shape in the library stays";
}

TEST(TermsTest, AreALanguage) {
    // The language is shared by the whole process, so the test keeps the present one and sets it
    // again.
    const Language::Offered& before = Language::Now();
    Words text = Words::Of("1_Shop/SOON", "Soon {N}").With("{N}", 3);
    Language::Set(*Language::Find("Terms"));
    // Words that exist already change when told to follow. They keep their term and their
    // arguments, so the 3 is still there when the language comes back.
    text.Follow();
    EXPECT_EQ(text, "1_Shop/SOON");
    Language::Set(before);
    text.Follow();
    EXPECT_EQ(text, "Soon 3");
}

TEST(TermsTest, OfALanguageAreAllThereAndSayTheSame) {
    const Terms terms;
    EXPECT_EQ(terms.Faults(), std::vector<std::string>());
    // Writes the English terms out as if they were a translation, with one term left out. That
    // gives a base of exactly one fault, and a change that adds one must give two.
    std::string file = "plurals: [1]\nterms:\n";
    std::string group;
    for (const auto& [name, term] : terms.All()) {
        const std::size_t slash = name.find('/');
        if (name == "0_Shared/PLAY") continue;
        // A group's heading is written when the name before the slash changes, so this relies on
        // the terms of a group coming one after another.
        if (name.substr(0, slash) != group) file += "  " + (group = name.substr(0, slash)) + ":\n";
        // Printed as JSON, so colons, braces and quotes in a text can't upset the file.
        file += "    " + Json::Print(Value(name.substr(slash + 1))) + ": " + Json::Print(Value(term.english)) + "\n";
    }
    const auto faults = [&](const std::string& more) { return terms.FaultsIn(Content::Parse(file + more, "test"), "Test").size(); };
    EXPECT_EQ(faults(""), 1u) << "PLAY";
    EXPECT_EQ(faults("  0_Other: {GONE: x}"), 2u);
    // Tries one replacement on the whole file and puts the old text back, so the changes don't
    // pile up.
    const auto with = [&](const std::string& from, const std::string& to) {
        const std::string whole = std::exchange(file, ReplacedAll(file, from, to));
        const std::size_t count = faults("");
        file = whole;
        return count;
    };
    EXPECT_EQ(with("Time left {VALUE}", "Noch {WERT}"), 2u) << "another place";
    EXPECT_EQ(with("<color=#ffe36b>top 3</color>", "top 3"), 2u) << "a tag is missing";
    EXPECT_EQ(with("{VALUE|day|days}", "{VALUE|a|b|c}"), 2u) << "a form too much";
}

TEST_F(UiTest, ATextThatDoesNotFitIsFound) {
    GameObject& screen = Show("Rect: {anchor: fill}\nchildren:\n"
                              "  - Wide: {Rect: {size: [300, 60]}, Text: {text: Play, size: 50}}\n"
                              "  - Small: {Rect: {size: [300, 60]}, Text: {text: Play, size: 50, minSize: 10}}\n"
                              "  - Cut: {Rect: {size: [300, 60]}, Text: {text: Play, size: 50, overflow: Dots}}\n"
                              "  - Torn: {Rect: {size: [300, 200]}, Text: {text: Play, size: 50, wrap: true}}\n"
                              "  - Button: {Rect: {size: [300, 90]}, Box: green, children: [{Label: {FitContent: , Text: {text: Play, size: 50}}}]}");
    // In English the texts fit. What this look has gathered is handed to the later ones.
    const TextLook english;
    EXPECT_EQ(english.Faults().size(), 0u);
    for (const char* name : {"Wide", "Small", "Cut", "Torn", "Button/Label"}) {
        Text& text = *screen.Find(name)->GetComponent<Text>();
        // One long word without a blank, so wrapping can't help. It has to be found whether the
        // text runs over, shrinks, is cut with dots, breaks inside the word or outgrows its
        // button.
        text.text = "Donaudampfschifffahrtsgesellschaftskapitän";
        RunFrames(1);
        EXPECT_EQ(TextLook(english.All()).Faults().size(), 1u) << name;
        // A short word again, so that the next name starts from a screen without faults.
        text.text = "Spielen";
        RunFrames(1);
        EXPECT_EQ(TextLook(english.All()).Faults().size(), 0u) << name;
    }
}

}  // namespace
}  // namespace talmo
