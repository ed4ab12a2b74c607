/*
 * Fills the popup that edits a group's dynamic properties and checks when they reach the group.
 * The kind of object picks both the group's id and the panel, whose inputs are written one by one.
 * Hiding the popup drops what was typed; its save button stores it and closes the popup, and the
 * next Show reads it back into the fields.
 */
#include <gtest/gtest.h>

#include "editor/groups/dynamic_props_popup.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/ui/text.h"
#include "level/groups/item_group_data.h"

namespace talmo {
namespace {

// By kind: the number of its fields.
class DynamicProps : public testing::TestWithParam<std::pair<DynamicObjectType, int>> {};

TEST_P(DynamicProps, ChangeOnlyWhenSaved) {
    const auto& [kind, fields] = GetParam();
    DynamicPropsPopup& popup = *Templates::Create<DynamicPropsPopup>("editor/dynamic_props_popup");
    FrameLoop::Run(0.02);
    auto group = std::make_shared<ItemGroupDataMono>();
    group->id = "s." + std::to_string(int(kind)) + ".0";

    auto write = [&](const std::string& text) {
        popup.Show(group);
        auto& panel = *popup.panels[int(kind)];
        EXPECT_TRUE(panel.Owner().IsActive());
        ASSERT_EQ(panel.inputs.size(), fields);
        for (int i = 0; i < fields; ++i) panel.inputs[i]->SetText(text + std::to_string(i));
    };
    write("left");
    popup.Hide();
    EXPECT_FALSE(group->DynamicProps());

    write("kept");
    popup.saveButton->Click();
    ASSERT_TRUE(group->DynamicProps());
    std::string saved = group->DynamicProps()->ToJson();
    // Each text starts with "kept", so one k is counted per field: three fields give kept0, kept1
    // and kept2. This holds while the JSON around them has no k.
    EXPECT_EQ(std::count(saved.begin(), saved.end(), 'k'), fields) << saved;
    EXPECT_FALSE(popup.Owner().IsActive());

    popup.Show(group);
    EXPECT_EQ(popup.panels[int(kind)]->inputs.back()->text, "kept" + std::to_string(fields - 1));
    EXPECT_EQ(popup.title->text, NameOf(kind));
    Destroy(&popup.Owner());
}

INSTANTIATE_TEST_SUITE_P(Kinds, DynamicProps,
                         testing::Values(std::pair(DynamicObjectType::WillShow, 1), std::pair(DynamicObjectType::WillHide, 1),
                                         std::pair(DynamicObjectType::SwapPos, 2),
                                         std::pair(DynamicObjectType::Transformer, 3)));

}  // namespace
}  // namespace talmo
