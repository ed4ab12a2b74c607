/*
 * Checks sounds, music and vibration by their effects: how many sources play a clip, how loud they
 * are, which strengths reach the haptic device and how many warnings are logged. The fixture turns
 * the three settings on before each test, since some tests leave one off. Time is moved by Run in
 * frames of 0.05 seconds, and the tests use it to get past cooldowns, timed stops and the ends of
 * clips.
 */
#include "app/audio/audio_manager.h"

#include <gtest/gtest.h>

#include "app/audio/button_sound_controller.h"
#include "app/audio/sound_pool.h"
#include "data/wallet/constant.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/picture/camera.h"
#include "engine/sound/haptics.h"
#include "gameplay/level_run.h"
#include "gameplay/neighbours.h"

namespace talmo {
namespace {

using Name = AudioManager::SoundName;
namespace Setting = Constant::Setting;

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        Setting::SetPlayMusic(true);
        Setting::SetSound(true);
        Setting::SetShake(true);
        // Names are strung together without a separator, so a medium and then a light one read
        // "MediumLight".
        Haptics::SetDevice([this](Haptic strength) { felt += NameOf(strength); });
    }
    ~AudioTest() override {
        // The device function writes into this fixture, so it has to go before the fixture does.
        Haptics::SetDevice(nullptr);
        FrameLoop::Shutdown();
    }
    bool Plays(Name name) { return Sounds::PlayingCount(NameOf(name)) > 0; }
    void Run(float seconds) {
        // Rounded, so that a float just below a whole number loses no frame: 0.15 gives 3 frames,
        // 0.7 gives 14.
        for (int i = 0; i < std::lround(seconds * 20); ++i) FrameLoop::Run(0.05);
    }
    std::string felt;
    int warnings = 0;
    Log::Sink sink{[this](const LogLine& line) { warnings += line.level == LogLevel::Warning; }};
    AudioManager& audio = AudioManager::Instance();
};

TEST_F(AudioTest, EveryNameHasItsClip) {
    // The loop ends at GetItem, so a name added behind it would go unchecked. The first two names
    // are the ones expected to loop.
    for (int i = 0; i <= int(Name::GetItem); ++i) {
        Sound* sound = nullptr;
        ASSERT_TRUE(audio.TryGetSound(NameOf(Name(i)), sound)) << i;
        EXPECT_TRUE(Sounds::Exists(sound->clip)) << sound->clip;
        EXPECT_GT(sound->pitch, 0) << sound->clip;
        EXPECT_EQ(sound->loop, i < 2) << sound->clip;
    }
}

TEST_F(AudioTest, MusicFollowsItsSwitchOnly) {
    Setting::SetSound(false);
    audio.Play(Name::OnClick);
    EXPECT_FALSE(Plays(Name::OnClick));
    audio.PlayOrStopBGMusic(true, true);
    // Plays although sounds are off: that switch silences the click, not the music.
    EXPECT_TRUE(Plays(Name::Background_OutGame));
    Setting::SetPlayMusic(false);
    EXPECT_FALSE(Plays(Name::Background_OutGame));
    // Asked for while the music is off, it stays silent, but turning the switch on is then enough
    // to start it.
    audio.PlayOrStopBGMusic(true, true);
    EXPECT_FALSE(Plays(Name::Background_OutGame));
    Setting::SetPlayMusic(true);
    EXPECT_TRUE(Plays(Name::Background_OutGame));
    audio.PlayOrStopBGMusic(false, true);
    EXPECT_FALSE(Plays(Name::Background_OutGame));
}

TEST_F(AudioTest, OneShotsShareACooldown) {
    audio.Play(Name::Eat_Item, false, true);
    audio.Play(Name::Eat_Item, false, true);
    // Refused although it is another clip: the cooldown belongs to one-shots together, not to a
    // name.
    audio.Play(Name::Bomb, false, true);
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 1);
    EXPECT_FALSE(Plays(Name::Bomb));
    audio.Play(Name::Bomb);  // not a one-shot
    EXPECT_TRUE(Plays(Name::Bomb));
    // Long enough for the cooldown but not for the first clip, which is why two are counted
    // afterwards.
    Run(0.15f);
    audio.Play(Name::Eat_Item, false, true);
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 2);
}

TEST_F(AudioTest, StopsAndPauses) {
    audio.PlayWithTime(Name::Background_InGame, 0.5f);
    audio.PlayWithTime(Name::Background_OutGame, 0.5f);  // takes the place of the first timed stop
    // Past both stops of 0.5 seconds. The music of the first call plays on because its stop was
    // replaced.
    Run(0.7f);
    EXPECT_TRUE(Plays(Name::Background_InGame));
    EXPECT_FALSE(Plays(Name::Background_OutGame));
    audio.Play(Name::Times_Up);
    audio.StopAllSoundExc(Name::Times_Up);
    EXPECT_FALSE(Plays(Name::Background_InGame));
    EXPECT_TRUE(Plays(Name::Times_Up));
    audio.Stop(Name::Times_Up);
    EXPECT_FALSE(Plays(Name::Times_Up));
    EXPECT_EQ(warnings, 0);
    // The cast names the overload for a Sound pointer. A null must end in one warning, and the
    // stops before it in none.
    audio.Stop(static_cast<const Sound*>(nullptr));
    EXPECT_EQ(warnings, 1);
}

TEST_F(AudioTest, VolumesByGroup) {
    Sound *click = nullptr, *music = nullptr;
    audio.TryGetSound("OnClick", click);
    audio.TryGetSound("Background_InGame", music);
    // The rest of the group goes to 0 while the click keeps its own volume.
    audio.SetupSoundExc(SoundType::Sound, Name::OnClick, 0);
    EXPECT_EQ(click->source->volume, click->volume);
    // The factor applies to the sound's own volume, not to the current one, and music, being of
    // another group, stays as it was.
    audio.SetupSound(SoundType::Sound, 0.5f);
    EXPECT_EQ(click->source->volume, click->volume * 0.5f);
    EXPECT_EQ(music->source->volume, music->volume);
}

TEST_F(AudioTest, AtAPointInView) {
    audio.PlayAtPos(Name::Glass, 0, 0, true, false);
    EXPECT_FALSE(Plays(Name::Glass));  // nobody looks
    GameObject* eye = GameObject::Create("eye");
    eye->tag = "MainCamera";
    auto* camera = eye->AddComponent<Camera>();
    camera->orthographic = true;
    camera->orthographicSize = 5;
    // The limit lies inside the camera's size of 5: 4.4 is in view, 4.6 downwards is not, nor is x
    // at the size times the aspect.
    EXPECT_TRUE(audio.InCamera(0, 4.4f));
    EXPECT_FALSE(audio.InCamera(0, -4.6f));
    EXPECT_FALSE(audio.InCamera(5 * camera->Aspect(), 0));
    audio.PlayAtPos(Name::Glass, 0, 9, true, false);
    EXPECT_FALSE(Plays(Name::Glass));
    // Differs from the call before in the fourth argument alone: with false the place doesn't
    // matter.
    audio.PlayAtPos(Name::Glass, 0, 9, false, false);
    EXPECT_TRUE(Plays(Name::Glass));
}

TEST_F(AudioTest, HapticsFollowTheirSwitch) {
    AudioManager::OnclickShake();
    audio.GetItemShake();
    audio.GetItemShake();  // too soon
    // Felt right after a refused item, so the item's cooldown doesn't hold back a bomb.
    AudioManager::BombShake();
    EXPECT_EQ(felt, "MediumLightHeavy");
    Run(0.15f);
    audio.GetItemShake();
    // The item above adds the last "Light"; with the switch off, neither call below adds anything.
    Setting::SetShake(false);
    AudioManager::OnclickShake();
    AudioManager::BombShake();
    EXPECT_EQ(felt, "MediumLightHeavyLight");
}

TEST_F(AudioTest, LevelsReachItByName) {
    // Levels pass names as text, so the spelling must be exactly that of the enum, odd or not.
    GameSounds::play("Coin_Pickkup");
    GameSounds::playOneShot("Eat_Item");
    GameSounds::playOneShot("Eat_Item");
    GameSounds::itemImpact();
    EXPECT_TRUE(Plays(Name::Coin_Pickkup));
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 1);
    EXPECT_EQ(felt, "Light");
    EXPECT_EQ(warnings, 0);
    GameSounds::play("No_Such_Sound");
    EXPECT_EQ(warnings, 1);
}

TEST_F(AudioTest, ButtonsClickUnlessSwitchedOff) {
    GameObject* object = GameObject::Create("button");
    auto* button = object->AddComponent<Button>();
    auto* sound = object->AddComponent<ButtonSoundController>();
    Run(0.05f);
    button->interactable = false;
    // A button that can't be used gives neither sound nor vibration; the single "Medium" at the
    // end comes from the second click.
    sound->OnPointerClick({});
    EXPECT_FALSE(Plays(Name::OnClick));
    button->interactable = true;
    sound->OnPointerClick({});
    EXPECT_TRUE(Plays(Name::OnClick));
    EXPECT_EQ(felt, "Medium");
}

TEST_F(AudioTest, APoolReusesIdleSources) {
    GameObject* object = GameObject::Create("pool");
    auto* pool = object->AddComponent<SoundPool>();
    pool->PlaySound("Eat_Item", 1, 1);
    // The first source is still busy, so a second one is added.
    pool->PlaySound("Eat_Item", 0.5f, 1);
    EXPECT_EQ(object->GetComponents<AudioSource>().size(), 2u);
    Setting::SetSound(false);
    EXPECT_EQ(object->GetComponent<AudioSource>()->volume, 0);
    // Muted sources play on at volume 0, but nothing new starts, so the count stays at 2.
    pool->PlaySound("Eat_Item", 1, 1);
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 2);
    Setting::SetSound(true);
    // Lets both clips end, so the next sound finds an idle source and the pool stays at two.
    Run(1);
    pool->PlaySound("Eat_Item", 1, 1);
    EXPECT_EQ(object->GetComponents<AudioSource>().size(), 2u);
    DestroyNow(object);
    EXPECT_EQ(Sounds::PlayingCount("Eat_Item"), 0);
}

}  // namespace
}  // namespace talmo
