/*
 * Checks sound from its written notes to its playback. The first tests read notes and render the
 * recipes in the content folder to samples, then measure loudness, length and seams on those
 * numbers. The later ones play a clip through an AudioSource and move time on by hand with the
 * frame loop, so they look at playing states and counts instead of samples.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/game_object.h"
#include "engine/sound/recipe.h"
#include "engine/sound/sounds.h"

namespace talmo {
namespace {

TEST(NotesTest, StandWhereTheTextPutsThem) {
    float end = 0;
    // With a step of 0.5 s, A4 and the rest fill the first second, the chord of two steps lasts
    // from 1 to 2, and the group of two steps sounds A5 at 2, 3 and 4, so the end is at 5. A chord
    // gives one note for each of its tones, hence six.
    auto notes = ReadNotes("A4*0.5 . C4+E4:2 | [A5 .]x3", 0.5f, end);
    ASSERT_EQ(notes.size(), 6u);
    EXPECT_NEAR(notes[0].frequency, 440, 0.01);
    EXPECT_EQ(notes[0].strength, 0.5f);
    EXPECT_NEAR(notes[1].frequency, 261.63, 0.01);
    EXPECT_EQ(notes[2].start, 1);
    EXPECT_EQ(notes[2].length, 1);
    EXPECT_EQ(notes[4].start, 3);
    EXPECT_EQ(notes[5].start, 4);
    EXPECT_EQ(end, 5);
    for (const char* faulty : {"H4", "A", "A4:x", "A4+", "[A4", "A4]", "a4", "A44"})
        EXPECT_THROW(ReadNotes(faulty, 1, end), std::invalid_argument) << faulty;
}

TEST(RecipeTest, EveryClipRendersWithoutClipping) {
    for (const auto& entry : std::filesystem::directory_iterator(Files::ContentFolder() / "sounds")) {
        std::string name = entry.path().stem().string(), file = "sounds/" + name + ".yaml";
        auto recipe = Content::Read<SoundRecipe>(file);
        Score score(recipe, file);
        EXPECT_TRUE(recipe.seamless ? score.Length() > 30 : score.Length() < 3) << name;
        // Long loops are checked for their length alone; rendering and the peak limits are for the
        // short clips.
        if (recipe.seamless) continue;
        auto samples = score.Render();
        // Each moment has two samples, one for each channel, hence the doubling.
        EXPECT_EQ(samples.size(), std::size_t(score.Length() * Score::kRate) * 2) << name;
        auto [low, high] = std::minmax_element(samples.begin(), samples.end());
        // The lowest sample is negated as an int, since the negative of -32768 has no place in 16
        // bits.
        int loudest = std::max<int>(-*low, *high);
        EXPECT_GT(loudest, 3000) << name;
        EXPECT_LT(loudest, 29000) << name;
        EXPECT_LT(std::abs(samples.back()), 100) << name;  // ends without a click
    }
}

// The loudest tenth of a second of a clip as a phone's small speaker gives it, which plays little below 500 Hz; in dB.
float OnAPhone(const std::string& name) {
    const std::string file = "sounds/" + name + ".yaml";
    const auto samples = Score(Content::Read<SoundRecipe>(file), file).Render();
    // The share of the last output that each filter pass keeps. A steady level fades by it step
    // after step while quick changes come through, and two passes in a row make the low notes fall
    // off more steeply.
    constexpr float kKeep = 0.9312f;
    constexpr std::size_t kWindow = Score::kRate / 10;
    float before = 0, once = 0, onceBefore = 0, twice = 0, loudest = 0;
    double sum = 0;
    std::vector<float> squares;
    // Steps over pairs, so only the first channel is measured.
    for (std::size_t i = 0; i < samples.size(); i += 2) {
        const float sample = float(samples[i]) / 32768;
        once = kKeep * (once + sample - std::exchange(before, sample));
        twice = kKeep * (twice + once - std::exchange(onceBefore, once));
        squares.push_back(twice * twice);
        sum += squares.back();
        // Once the window is full, the square that falls out of it is taken off, so sum covers the
        // last kWindow squares without adding them up anew. It is a double because a long clip
        // adds and subtracts a great many times.
        if (squares.size() > kWindow) sum -= squares[squares.size() - 1 - kWindow];
        loudest = std::max(loudest, float(sum / kWindow));
    }
    // Squares are powers, so the factor is 10 and not 20. A silent clip gives minus infinity and
    // fails any lower bound.
    return 10 * std::log10(loudest);
}

TEST(RecipeTest, EveryClipIsHeardOnAPhone) {
    for (const auto& entry : std::filesystem::directory_iterator(Files::ContentFolder() / "sounds"))
        EXPECT_GT(OnAPhone(entry.path().stem().string()), -28) << entry.path().stem();
}

TEST(RecipeTest, ThePlayerHearsHimselfEat) {
    const float music = OnAPhone("Background_InGame"), bite = OnAPhone("Eat_Item"), wanted = OnAPhone("Objecttive_Get");
    EXPECT_GT(bite, music);
    EXPECT_LT(wanted, bite - 5) << "what comes with each wanted thing lies below the bite";
}

// A seamless clip flows from its last sample into its first.
TEST(RecipeTest, LoopsHaveNoSeam) {
    SoundRecipe recipe;
    recipe.step = 0.25f;
    recipe.seamless = true;
    // Four steps of 0.25 s make a loop of one second, filled by a single note.
    recipe.tracks = {{.instrument = "pad", .notes = "A3:4"}};
    auto samples = Score(recipe, "test").Render();
    int largest = 0;
    for (std::size_t i = 2; i < samples.size(); i += 2) largest = std::max(largest, std::abs(samples[i] - samples[i - 2]));
    // The jump over the seam, from the last sample of the first channel to its first, may be no
    // larger than the largest jump inside the loop.
    EXPECT_LE(std::abs(samples[0] - samples[samples.size() - 2]), largest);
    EXPECT_GT(std::abs(samples[0]) + std::abs(samples[2000]), 100);  // the end rings on at the start
}

class SoundTest : public testing::Test {
protected:
    ~SoundTest() override { FrameLoop::Shutdown(); }
    void Run(float seconds) {
        // Goes in steps of 0.05 s and may run up to one step too long, which is why the tests
        // leave 0.1 s of room on either side of a clip's end.
        for (float t = 0; t < seconds; t += 0.05f) FrameLoop::Run(0.05);
    }
    AudioSource* source = [] {
        auto* made = GameObject::Create("source")->AddComponent<AudioSource>();
        made->clip = "Eat_Item";
        return made;
    }();
    float length = Sounds::Length("Eat_Item");
};

TEST_F(SoundTest, PlaysForAsLongAsItsClip) {
    source->Play();
    Run(length - 0.1f);
    EXPECT_TRUE(source->IsPlaying());
    Run(0.2f);
    EXPECT_FALSE(source->IsPlaying());

    source->pitch = 2;
    source->Play();
    // At double pitch the clip takes half its time.
    Run(length / 2 + 0.1f);
    EXPECT_FALSE(source->IsPlaying());

    source->loop = true;
    source->Play();
    Run(3);
    EXPECT_TRUE(source->IsPlaying());
    source->loop = false;  // plays its last round
    // One full length is enough for whatever is left of the round, as the pitch is still 2.
    Run(length);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, PausedItWaits) {
    source->Play();
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    // Two seconds are longer than the clip, so it can only go on afterwards if the pause held its
    // place.
    Run(2);
    source->Resume();
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(SoundTest, OneShotsOverlapAndEndWithTheirObject) {
    source->Play();
    source->PlayOneShot();
    source->PlayOneShot();
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 3);
    source->Play();  // starts again; the one-shots ring on
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 3);
    Sounds::PlayAt("Eat_Item", Vec3(1, 0, 0));
    source->Owner().SetActive(false);
    // The source's own sound and its two one-shots end with the object; the one from PlayAt
    // belongs to no source and rings on.
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 1);
    source->PlayOneShot("No_Such_Sound");
    Run(1);
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 0);
}

}  // namespace
}  // namespace talmo
