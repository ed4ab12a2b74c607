/*
 * Plays the game's sounds by name, through an audio source made for each of them in OnCreate.
 * Other code comes in through the hooks filled near the top, which turn a string into a SoundName.
 * A lookup goes from the name to an index in soundDictionary and on to the entry in sounds, so
 * OnCreate must have run first. The entries keep the configured volume and pitch, while changes
 * are made on the sources. Two countdowns, run down in OnUpdate, limit one-shots and light shakes.
 */
#include "app/audio/audio_manager.h"

#include "data/neighbours.h"
#include "data/wallet/constant.h"
#include "engine/core/content.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/picture/camera.h"
#include "engine/sound/haptics.h"
#include "gameplay/level_run.h"
#include "gameplay/neighbours.h"

namespace talmo {

DESCRIBE(AudioManager)
namespace {

// Refuses a sound whose name is not in SoundName. The reverse is not checked here: a SoundName
// without an entry shows up as a warning when it is played.
const ContentKind audio("audio.yaml", [](const std::string&) {
    for (const Sound& sound : Content::Read<std::vector<Sound>>("audio.yaml"))
        if (!ParseEnum<AudioManager::SoundName>(sound.soundName))
            throw ContentError("content/audio.yaml: nobody plays a sound named \"" + sound.soundName + "\"");
});

void WarnMissing(std::string_view name) { Log::Warning("Cannot find " + std::string(name) + " Audio Clip"); }

// Calls by name; nothing happens while there is no manager.
auto Named(void (*call)(AudioManager& audio, AudioManager::SoundName name)) {
    // The name is parsed before the manager is looked for, so an unknown one is reported even
    // while there is no manager.
    return [call](std::string_view name) {
        const auto sound = ParseEnum<AudioManager::SoundName>(name);
        if (!sound) WarnMissing(name);
        else if (!AudioManager::IsNull()) call(AudioManager::Instance(), *sound);
    };
}
const Fill play(GameSounds::play, Named([](auto& audio, auto name) { audio.Play(name); }));
const Fill playOneShot(GameSounds::playOneShot, Named([](auto& audio, auto name) { audio.Play(name, false, true); }));
const Fill stop(GameSounds::stop, Named([](auto& audio, auto name) { audio.Stop(name); }));
const Fill itemImpact(GameSounds::itemImpact, [] {
    if (!AudioManager::IsNull()) AudioManager::Instance().GetItemShake();
});
// Needs no manager, unlike the hooks around it, as BombShake is static and looks at the setting
// alone.
const Fill bombImpact(GameSounds::bombImpact, &AudioManager::BombShake);
const Fill playOrStopMusic(AppShell::playOrStopMusic, [](bool on) {
    if (!AudioManager::IsNull()) AudioManager::Instance().PlayOrStopBGMusic(on, true);
});

}  // namespace

void AudioManager::OnCreate() {
    SingletonDontDestroy::OnCreate();
    // An object that did not become the instance stops here, before it adds any sources.
    if (!IsInstance()) return;
    // A list that was filled before this call is kept, and the file is not read.
    if (sounds.empty()) sounds = Content::Read<std::vector<Sound>>("audio.yaml");
    for (std::size_t i = 0; i < sounds.size(); ++i) {
        Sound& sound = sounds[i];
        auto* source = Owner().AddComponent<AudioSource>();
        source->clip = sound.clip;
        source->pitch = sound.pitch;
        source->volume = sound.volume;
        source->loop = sound.loop;
        source->priority = sound.priority;
        sound.source = source;
        Sounds::Preload(sound.clip);
        // Stores the index and not a pointer. With two sounds of one name the first is found by
        // name; the second still has a source, which the loops over all sounds reach.
        if (!soundDictionary.try_emplace(sound.soundName, i).second)
            Log::Warning("Sound đã tồn tại trong Dictionary: " + sound.soundName);
    }
}

void AudioManager::OnUpdate() {
    if (countDownOneShot > 0) countDownOneShot -= Time::Delta();
    if (getItemshakeCountDown > 0) getItemshakeCountDown -= Time::Delta();
    // While there is no main camera, the listener stays where it was last put.
    if (const Camera* camera = Camera::Main()) Sounds::SetListener(camera->Owner().Position());
}

void AudioManager::OnAppPause(bool paused) { Sounds::PauseAll(paused); }

void AudioManager::Play(SoundName soundName, bool continuePlay, bool playOneShot) {
    // The order of SoundName matters: the sound setting silences OnClick and all that follow it,
    // while those before it pass here whatever the setting.
    if (soundName >= SoundName::OnClick && !Constant::Setting::Sound()) return;
    if (playOneShot) {
        if (countDownOneShot > 0) return;
        // One countdown serves all sounds, so a one-shot also holds back one-shots of other names
        // until it has run out. It starts before the lookup, so a missing sound uses it up too.
        countDownOneShot = countDownOneShotConigs;
    }
    Sound* sound = nullptr;
    if (TryGetSound(NameOf(soundName), sound)) Play(*sound, continuePlay, playOneShot);
    else WarnMissing(NameOf(soundName));
}

// continuePlay goes before playOneShot: it leaves a sound that is already playing alone. A
// one-shot takes its pitch from the configured value and not from the source, so the changes do
// not add up: a pitch of 1 stays between 0.93 and 1.08.
void AudioManager::Play(const Sound& sound, bool continuePlay, bool playOneShot) {
    if (!sound.source) return;
    if (continuePlay) {
        if (!sound.source->IsPlaying()) sound.source->Play();
    } else if (playOneShot) {
        // Never quite the same twice: the hole eats hundreds in a level.
        sound.source->pitch = sound.pitch * Random::Range(0.93f, 1.08f);
        sound.source->PlayOneShot();
    } else {
        sound.source->Play();
    }
}

// There is a single pending stop: a new call cancels the one before it, whichever sound that was
// for. On an inactive object no task is started, so the sound is not stopped by time.
void AudioManager::PlayWithTime(SoundName soundName, float time, bool continuePlay, bool playOneShot) {
    Play(soundName, continuePlay, playOneShot);
    IEStopWithTimeCo.Stop();
    if (Owner().IsActive()) IEStopWithTimeCo = StartTask(StopLater(soundName, time));
}

Task AudioManager::StopLater(SoundName soundName, float time) {
    co_await Seconds(time);
    Stop(soundName);
}

// The pitch is set first, and the plain Play leaves it alone. It stays on the source until
// something else sets it.
void AudioManager::SetPitchAndPlay(SoundName soundName, float pitch) {
    Sound* sound = FirstNamed(soundName);
    if (!sound) return;
    sound->source->pitch = pitch;
    Play(soundName, false, false);
}

// With continuePlay the sound comes from its own source and the place serves only for the camera
// test. Otherwise the clip is played at the place with the source's present volume, which
// SetupSound may have scaled.
void AudioManager::PlayAtPos(SoundName soundName, float x, float y, bool playInsideCamera,
                             bool continuePlay) {
    if (playInsideCamera && !InCamera(x, y)) return;
    Sound* sound = FirstNamedOrWarn(soundName);
    if (!sound) return;
    if (continuePlay) Play(*sound, true, false);
    else Sounds::PlayAt(sound->clip, {x, y, 0}, sound->source->volume);
}

// The point must lie more than half a unit inside the edges: with a half height of 5 and an aspect
// of 0.5, less than 4.5 from the centre in y and less than 2 in x. Without a camera nothing counts
// as inside.
bool AudioManager::InCamera(float x, float y) const {
    const Camera* camera = Camera::Main();
    if (!camera) return false;
    Vec3 center = camera->Owner().Position();
    float half = camera->orthographicSize;
    return std::abs(y - center.y) + 0.5f < half && std::abs(x - center.x) + 0.5f < half * camera->Aspect();
}

// Both tracks are stopped first, so two never play together when a level begins or ends. With
// isPlay false or the music setting off, it stays silent.
void AudioManager::PlayOrStopBGMusic(bool isPlay, bool) {
    const LevelRun* run = LevelRun::Current();
    bool inLevel = run && run->GetStatus() != GameStatus::Default;
    Stop(SoundName::Background_InGame);
    Stop(SoundName::Background_OutGame);
    if (isPlay && Constant::Setting::PlayMusic())
        Play(inLevel ? SoundName::Background_InGame : SoundName::Background_OutGame, false, false);
}

void AudioManager::Stop(SoundName soundName) {
    if (Sound* sound = FirstNamedOrWarn(soundName)) Stop(sound);
}

void AudioManager::Stop(const Sound* sound) {
    if (!sound) return WarnMissing("");
    if (sound->source) sound->source->Stop();
}

void AudioManager::Pause(SoundName soundName) {
    if (Sound* sound = FirstNamedOrWarn(soundName)) sound->source->Pause();
}

void AudioManager::StopAllSound() {
    for (const Sound& sound : sounds) Stop(&sound);
}

// Names are compared, so entries that share the spared name all go on playing.
void AudioManager::StopAllSoundExc(SoundName soundName) {
    for (const Sound& sound : sounds)
        if (sound.soundName != NameOf(soundName)) Stop(&sound);
}

// Scales the configured volume and not the present one, so repeated calls do not add up: 0.8 with
// a value of 0.5 gives 0.4 each time, and a value of 1 brings back 0.8.
void AudioManager::SetupSound(SoundType type, float value) {
    for (const Sound& sound : sounds)
        if (sound.type == type) sound.source->volume = sound.volume * value;
}

void AudioManager::SetupSoundExc(SoundType soundType, SoundName soundName, float value) {
    for (const Sound& sound : sounds)
        if (sound.type == soundType && sound.soundName != NameOf(soundName))
            sound.source->volume = sound.volume * value;
}

// The pointer is set in either case, to null when the name is unknown, and the result says whether
// it was found. It points into sounds, so it holds only as long as that vector is not resized.
bool AudioManager::TryGetSound(std::string_view name, Sound*& sound) {
    auto found = soundDictionary.find(std::string(name));
    sound = found == soundDictionary.end() ? nullptr : &sounds[found->second];
    return sound;
}

void AudioManager::OnclickShake() {
    if (Constant::Setting::Shake()) Haptics::Impact(Haptic::Medium);
}

// The countdown restarts only when a shake is given, so a stream of items gives shakes at a steady
// distance instead of pushing the next one off.
void AudioManager::GetItemShake() {
    if (!Constant::Setting::Shake() || getItemshakeCountDown > 0) return;
    getItemshakeCountDown = getItemshakeCountDownConigs;
    Haptics::Impact(Haptic::Light);
}

void AudioManager::BombShake() {
    if (Constant::Setting::Shake()) Haptics::Impact(Haptic::Heavy);
}

// Gives null without a warning, for callers that pass over a missing sound quietly.
Sound* AudioManager::FirstNamed(SoundName soundName) {
    Sound* sound = nullptr;
    TryGetSound(NameOf(soundName), sound);
    return sound;
}

Sound* AudioManager::FirstNamedOrWarn(SoundName soundName) {
    Sound* sound = FirstNamed(soundName);
    if (!sound) WarnMissing(NameOf(soundName));
    return sound;
}

}  // namespace talmo
