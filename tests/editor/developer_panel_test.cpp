/*
 * Drives the developer panel through its text field and buttons, as a designer would, and looks at
 * the open level or the picture folder afterwards. One test changes tile ids on disk while the
 * level is open, with and without unsaved tiles. The other asks for pictures and counts the files
 * frame by frame.
 */
#include <gtest/gtest.h>

#include "editor/scene/create_map_popup.h"
#include "editor/screen/developer_panel.h"
#include "editor_scene.h"
#include "engine/core/files.h"

namespace talmo {
namespace {

// The tool reads the field when it is clicked, so the text has to be set first.
void Press(const char* tool, const char* items) {
    DeveloperPanel::Instance().items->text = items;
    DeveloperPanel::Instance().tools->Find(tool)->GetComponent<Button>()->Click();
}

// Else the next save would undo it.
TEST(DeveloperPanel, LoadsTheOpenLevelAnewWhenItsTilesGetOtherIds) {
    OpenEditor();
    CreateMapData& data = CreateMapData::Instance();
    CreateMapPopup& question = CreateMapPopup::Instance();
    const auto tiles = [&] {
        std::string ids;
        for (const auto& [cell, tile] : data.MapTiles()) ids += tile.id + " ";
        return ids;
    };
    data.SetNewTile({"m.0.1", 0, {0, 0}, 1});
    ASSERT_EQ(data.SaveData("12"), "");
    data.CachedEditingLevel = "12";
    data.LevelInput = "13";  // what the designer means to load next
    Press("StartConvertEditorTileId", "m.0.1=m.0.2");
    EXPECT_FALSE(question.IsOpen());
    EXPECT_EQ(tiles(), "m.0.2 ");

    data.SetNewTile({"m.0.4", 0, {1, 0}, 1});
    // The tile just added isn't saved, so nothing is converted until the question is answered.
    Press("StartConvertEditorTileId", "m.0.2=m.0.5");
    ASSERT_TRUE(question.IsOpen());
    EXPECT_EQ(tiles(), "m.0.2 m.0.4 ");
    question.OnButtonLeftClick();
    EXPECT_EQ(tiles(), "m.0.5 m.0.4 ") << "what wasn't saved was saved first";

    data.SetNewTile({"m.0.4", 0, {2, 0}, 1});
    Press("StartConvertEditorTileId", "m.0.1=m.0.2");
    question.OnButtonRightClick();
    EXPECT_EQ(tiles(), "m.0.5 m.0.4 m.0.4 ") << "no tile of this level was meant";
    FrameLoop::Shutdown();
}

TEST(DeveloperPanel, TakesOnePictureAFrame) {
    OpenEditor();
    Press("GenTextures", "f.1.0,f.2.0");
    Press("GenTextures", "f.3.0");  // too early
    const auto folder = Files::DataFolder() / "Data/Brio/Screenshots/0";
    const auto count = [&] { return std::distance(std::filesystem::directory_iterator(folder), {}); };
    // The first picture is there at once and the second after one frame. The count then stays at
    // 2, because the early request was dropped and not queued.
    for (const int taken : {1, 2, 2}) {
        EXPECT_EQ(count(), taken);
        FrameLoop::Run(0.02);
    }
    Press("GenTextures", "f.3.0");
    EXPECT_EQ(count(), 3);
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
