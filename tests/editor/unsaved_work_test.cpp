/*
 * Takes unsaved work through four editor sessions: left by a session that ends abruptly, offered
 * at the next opening, kept while nobody answers, restored by the popup's left button, and no
 * longer offered once forgotten.
 */
#include <gtest/gtest.h>

#include "editor/checks/level_tool.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/unsaved_work.h"
#include "engine/core/files.h"
#include "engine/ui/pointer.h"
#include "editor_scene.h"

namespace talmo {
namespace {

// With interval at 0 the single frame run here has to store the work, since a test may shut down
// right after it.
void Place() {
    CreateMapSelection::Instance().SelectBrush(BrushType::Mono);
    CreateMapSelection::Instance().PlaceHolder(Vec3(0));
    UnsavedWork::Instance().interval = 0;
    FrameLoop::Run(0.02);
}

TEST(UnsavedWork, IsOfferedAfterACrash) {
    OpenEditor();
    EXPECT_FALSE(CreateMapPopup::Instance().content->IsActive());
    Place();
    FrameLoop::Shutdown();  // without a word
    // What changes all levels leaves it alone.
    const auto levels = Files::DataFolder() / "Data/Brio";
    std::filesystem::create_directories(levels);
    LevelTool::Find("StartConvertPlayTileId")->run({levels, "m.0.4=m.0.5"});

    OpenEditor();
    ASSERT_TRUE(CreateMapPopup::Instance().content->IsActive());
    EXPECT_TRUE(CreateMapData::Instance().IsEmptyMapCurrent());
    Input::FeedKey(Key::Escape, true);
    FrameLoop::Run(0.02);
    Input::FeedKey(Key::Escape, false);
    ASSERT_TRUE(CreateMapPopup::Instance().content->IsActive()) << "only an answer drops the work";
    UnsavedWork::Instance().interval = 0;
    // The current map is the empty one, so storing it in this frame would replace the kept work.
    // The one group counted after the next opening shows that it did not.
    CreateMapData::Instance().Touch();
    FrameLoop::Run(0.02);
    FrameLoop::Quit();
    FrameLoop::Shutdown();

    OpenEditor();
    ASSERT_TRUE(CreateMapPopup::Instance().content->IsActive()) << "closing the window is no answer";
    CreateMapPopup::Instance().OnButtonLeftClick();
    EXPECT_EQ(CreateMapData::Instance().Groups().size(), 1u);
    EXPECT_FALSE(CreateMapData::Instance().IsSaved());
    Place();
    UnsavedWork::Instance().Forget();
    FrameLoop::Shutdown();

    OpenEditor();
    EXPECT_FALSE(CreateMapPopup::Instance().content->IsActive());
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
