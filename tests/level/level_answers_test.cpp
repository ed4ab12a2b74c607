/*
 * Stores a compressed level in the data folder and checks that one answer returns that text
 * unchanged while the other unpacks it and keeps the timer alone, or gives nothing for a level
 * without a text.
 */
#include "level/download/level_answers.h"

#include <gtest/gtest.h>

#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"

using namespace talmo;

TEST(LevelAnswers, TellOfTheDownloadedLevelWithADecimalPoint) {
    const std::string text = JsonCompressing::Compressing(R"({"version":1,"timer":90.5})");
    ASSERT_TRUE(Files::Replace(Files::DataFolder() / "LevelData/Level 9999.txt", text));
    EXPECT_EQ(LevelAnswers::GetLevelData(9999), text);
    EXPECT_EQ(LevelAnswers::GetLevelParam(9999), R"({"timer":90.5})");
    EXPECT_EQ(LevelAnswers::GetLevelParam(9998), std::nullopt);
    EXPECT_NE(LevelAnswers::GetLevelData(1), std::nullopt) << "ships with the game";
}
