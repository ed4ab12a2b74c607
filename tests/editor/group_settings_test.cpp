/*
 * Opens the editor's scene, edits a group whose angle lies beyond the slider, and drives the
 * angle's row as the designer would: text into the field, then RefreshSlider. The group's own
 * angle is read after it, and the field must agree with it.
 */
#include <gtest/gtest.h>

#include "editor/screen/group_setting_manager.h"
#include "editor_scene.h"
#include "foundation/text/any_text.h"

namespace talmo {
namespace {

TEST(GroupSettings, AnAngleSlidesOverFullTurnsAndStaysWhenItIsOnlyShown) {
    OpenEditor();
    const auto data = ItemGroupDataBase::CreateByBrushType(BrushType::Mono, "f.1.0");
    data->rotationEuler.x = 720.126f;  // of an old file
    CreateMapSelection::Instance().StartEditGroup(CreateMapData::Instance().CreateNewGroup(data), ItemGroupEditType::Edit);
    FrameLoop::Run(0.02);
    const auto rows = GroupSettingManager::Instance().Owner().GetComponentsInChildren<GroupSettingRow>();
    const auto turned = std::ranges::find(rows, GroupSetting::Angle, [](const auto* row) { return row->Setting().kind; });
    ASSERT_NE(turned, rows.end());
    SliderMinMaxInput& input = *(*turned)->input;
    EXPECT_EQ(input.slider->min, -360);
    EXPECT_EQ(input.value->text, "720.13");
    // Writing back the shown 720.13 would lose the angle's third decimal.
    input.RefreshSlider();  // the designer was in the field, and left it
    EXPECT_EQ(data->rotationEuler.x, 720.126f);
    // The rounds build on each other: the product gives 91.5, 1/0 is no usable number and leaves
    // that 91.5, and 400 is cut to 360.
    for (const auto& [written, angle] : {std::pair("3*30.5", 91.5f), {"1/0", 91.5f}, {"400", 360.0f}}) {
        input.value->SetSilently(written);
        input.RefreshSlider();
        FrameLoop::Run(0.02);
        EXPECT_EQ(data->rotationEuler.x, angle) << written;
        EXPECT_EQ(ParseFloat(input.value->text), angle) << written;
    }
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
