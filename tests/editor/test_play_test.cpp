/*
 * Opens the editor's scene and checks two limits on playing from it. Leaving for a level goes by
 * its number, so a saved level with another kind of name opens the popup with a reason instead.
 * Keys are fed into Input frame by frame, and the time scale tells whether they counted.
 */
#include <gtest/gtest.h>

#include "editor/scene/create_map_popup.h"
#include "editor/scene/create_map_tool_test_playing.h"
#include "editor_scene.h"
#include "engine/core/time.h"

namespace talmo {
namespace {

// A level is played by its number: "012" would start the game's own twelfth one.
TEST(TestPlay, RefusesNamesThatTheGameDoesNotKnow) {
    OpenEditor();
    CreateMapData& data = CreateMapData::Instance();
    data.SetNewTile({"m.0.4", 0, {0, 0}, 1});
    for (const char* name : {"012", "abc", "0", "-3", "+7"}) {
        // Saving works under these names, so the refusal comes from the name alone.
        ASSERT_EQ(data.SaveData(name), "");
        data.CachedEditingLevel = name;
        CreateMapPopup::Instance().OnClose();
        CreateMapTool_TestPlaying::Instance().ChangeToPlayScene();
        EXPECT_TRUE(CreateMapPopup::Instance().IsOpen());
        EXPECT_EQ(CreateMapPopup::Instance().contentTmp->text, "Level '" + std::string(name) + "' chưa được lưu với một số!");
    }
    FrameLoop::Shutdown();
}

TEST(TestPlay, InTheEditorDigitsSetTheSpeedOnlyWithTheBackquote) {
    OpenEditor();
    const auto speedAfter = [](std::initializer_list<Key> keys) {
        // Keys go down in one frame and up in the next, so the backquote is no longer held in the
        // following call.
        for (const bool isDown : {true, false}) {
            for (const Key key : keys) Input::FeedKey(key, isDown);
            FrameLoop::Run(0.02);
        }
        return Time::Scale();
    };
    EXPECT_EQ(speedAfter({Key::Digit4}), 1);
    EXPECT_EQ(speedAfter({Key::Backquote, Key::Digit5, Key::Digit3}), 3);
    EXPECT_EQ(speedAfter({Key::Digit4}), 3) << "it was let go";
    EXPECT_EQ(speedAfter({Key::Backquote, Key::Digit1}), 1);
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
