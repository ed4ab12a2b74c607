#pragma once
// Sounds, music and haptics by name, under the player's three switches.
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/sound/sounds.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

ENUM(SoundType, All, Music, Sound)

struct Sound {
    RECORD(Sound)
    FIELD(std::string, soundName);  // one of AudioManager::SoundName
    FIELD(ContentName<SoundNames>, clip);
    FIELD(float, volume) = 0.5f;
    FIELD(float, pitch) = 0;
    FIELD(bool, loop) = false;
    FIELD(int, priority) = 128;
    FIELD(SoundType, type) = SoundType::All;
    FIELD(Ref<AudioSource>, source);  // made at the start, one a sound
};

class AudioManager : public SingletonDontDestroy<AudioManager> {
    COMPONENT(AudioManager, SingletonDontDestroy<AudioManager>);
    FIELD(std::vector<Sound>, sounds);  // where a scene gives none: content/audio.yaml

    // The first two are music, the others effects.
    ENUM_IN_CLASS(SoundName, Background_InGame, Background_OutGame, OnClick, Countdown, CountdownFinish,
                  Booster_Chrono, Booster_Lightning, Button_Popup, Coin_Get_Main_Menu, Coin_Pickkup, Eat_Item,
                  Info_Bubble, Level_Complete, Level_Lose, Level_Start_Button, Objecttive_Complete, Objecttive_Get,
                  Open_Shop, Progress_Bar, Size_Up, Star_Check, Tab_Sfx, Times_Up, Bomb, Glass, AchievementBell,
                  GetItem, Booster_Magnet, Booster_Freeze, Booster_Compass, Booster_Speed)

    // `continuePlay` leaves a sound alone that is playing. `playOneShot` plays it over what its source plays, at
    // most once in a tenth of a second for all sounds together.
    void Play(SoundName soundName, bool continuePlay = false, bool playOneShot = false);
    void Play(const Sound& sound, bool continuePlay, bool playOneShot);
    void PlayWithTime(SoundName soundName, float time, bool continuePlay = false, bool playOneShot = false);
    void SetPitchAndPlay(SoundName soundName, float pitch);
    void PlayAtPos(SoundName soundName, float x, float y, bool playInsideCamera, bool continuePlay);
    bool InCamera(float x, float y) const;  // with half a unit to spare

    void PlayOrStopBGMusic(bool isPlay, bool wave);
    void Stop(SoundName soundName);
    void Stop(const Sound* sound);
    void Pause(SoundName soundName);
    void StopAllSound();
    void StopAllSoundExc(SoundName soundName);

    void SetupSound(SoundType type, float value);  // a share of each sound's configured volume
    void SetupSoundExc(SoundType soundType, SoundName soundName, float value);
    bool TryGetSound(std::string_view name, Sound*& sound);

    static void OnclickShake();
    void GetItemShake();
    static void BombShake();

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnAppPause(bool paused) override;

private:
    Sound* FirstNamed(SoundName soundName);
    Sound* FirstNamedOrWarn(SoundName soundName);
    Task StopLater(SoundName soundName, float time);

    static constexpr float countDownOneShotConigs = 0.1f;
    static constexpr float getItemshakeCountDownConigs = 0.1f;
    std::unordered_map<std::string, std::size_t> soundDictionary;  // places in `sounds`
    float countDownOneShot = 0;
    float getItemshakeCountDown = 0;
    TaskHandle IEStopWithTimeCo;
};

}  // namespace talmo
