/*
 * Plays clips on audio sources that it adds to its own object, taking a new one only when each it
 * has is still playing. Sources are reused once they fall quiet, so their number follows the most
 * sounds ever heard at the same time.
 */
#include "app/audio/sound_pool.h"

#include "data/wallet/constant.h"
#include "engine/core/listening.h"

namespace talmo {

DESCRIBE(SoundPool)

void SoundPool::PlaySound(std::string_view audioClip, float volume, float pitch) {
    if (!Constant::Setting::Sound()) return;
    auto idle =
        std::find_if(sources.begin(), sources.end(), [](const auto& source) { return !source->IsPlaying(); });
    // insert may move the whole vector, so `idle` is taken anew from its result, which points at
    // the added source.
    if (idle == sources.end()) idle = sources.insert(idle, Owner().AddComponent<AudioSource>());
    AudioSource& source = **idle;
    source.clip = audioClip;
    source.volume = volume;
    source.pitch = pitch;
    source.Play();
}

void SoundPool::OnEnable() { ListenWhileEnabled(Constant::Setting::OnSoundChangeEvent, this, &SoundPool::OnSoundChange); }

void SoundPool::OnSoundChange(bool on) {
    for (const auto& source : sources)
        if (source) source->volume = on ? 1 : 0;
}

void SoundPool::OnDestroy() {
    for (const auto& source : sources)
        if (source) source->Stop();
}

}  // namespace talmo
