/*
 * Keeps the sounds that are playing in one list of voices, whose own clocks decide when they end.
 * Playing adds a voice and tries to give it a channel; once a frame Update moves the clocks on,
 * drops voices that are over or whose source is gone, and tries again for those without a channel.
 * Sources keep only the id of their voice and look it up each time, because adding and erasing
 * moves voices in memory.
 */
#include "engine/sound/sounds.h"

#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/sound/clip.h"
#include "engine/sound/device.h"

namespace talmo {

DESCRIBE(AudioSource)
namespace {

// Something that sounds. It keeps its own time, so that it lasts as long without a device.
struct Voice {
    // Counted up from 1 and not used again, so 0 can stand for no voice and an old id finds
    // nothing.
    std::uint64_t id;
    SoundClip* clip;
    Sounding how;
    int priority = 128;
    Ref<AudioSource> owner;
    // Tells a voice that never had a source, which plays to its end, from one whose source has
    // gone, which Update silences.
    bool owned = false;
    bool paused = false;
    // Seconds into the clip, not since the start: at pitch 2 it runs twice as fast.
    double time = 0;
    int channel = -1;  // -1: not heard, because it isn't rendered yet or gave way to a more important one
    bool gaveWay = false;
};

class Voices {
public:
    static Voices& Get() {
        static auto& voices = *new Voices();  // sources may still fall silent while the app ends
        return voices;
    }

    void Open() {
        if (device_) return;
        device_ = SoundDevice::Open();
        // The Voices object is never destroyed, so an exit handler has to close the device.
        if (device_) std::atexit([] { Get().Close(); });
        else Log::Warning("There is no sound device; the game stays silent");
    }

    std::uint64_t Start(std::string_view name, Sounding how, int priority, AudioSource* owner) {
        SoundClip* clip = SoundClip::Find(name);
        if (!clip) {
            Log::Warning("There is no sound \"" + std::string(name) + "\"", owner);
            return 0;
        }
        voices_.push_back({.id = ++lastId_, .clip = clip, .how = how, .priority = priority, .owner = owner,
                           .owned = owner != nullptr});
        MakeHeard(voices_.back());
        return lastId_;
    }

    Voice* Find(std::uint64_t id) {
        for (Voice& voice : voices_)
            if (voice.id == id) return &voice;
        return nullptr;
    }

    void Stop(std::uint64_t id) {
        // Silence returns true in every case, so it can stand in the condition and free the
        // channel of just those voices that are erased.
        std::erase_if(voices_, [&](Voice& voice) { return voice.id == id && Silence(voice); });
    }
    void StopAllOf(const AudioSource* owner) {
        std::erase_if(voices_, [&](Voice& voice) {
            return voice.owned && voice.owner.Get() == owner && Silence(voice);
        });
    }

    void Pause(std::uint64_t id, bool paused) {
        Voice* voice = Find(id);
        if (!voice || voice->paused == paused) return;
        voice->paused = paused;
        if (voice->channel >= 0) device_->Pause(voice->channel, paused);
    }

    void Update() {
        if (allPaused_) return;
        std::erase_if(voices_, [&](Voice& voice) {
            if (voice.owned && !voice.owner) return Silence(voice);
            if (voice.paused) return false;
            voice.time += Time::UnscaledDelta() * std::max(voice.how.pitch, 0.0f);
            if (voice.time < voice.clip->Length()) return false;
            if (!voice.how.loop) return Silence(voice);
            // The part beyond the end is kept, so that loops do not drift: with a length of 2, a
            // time of 2.03 becomes 0.03.
            voice.time = std::fmod(voice.time, voice.clip->Length());
            return false;
        });
        if (!device_) return;
        for (Voice& voice : voices_) {
            if (voice.channel >= 0) device_->Update(voice.channel, voice.how);
            else if (!voice.paused) MakeHeard(voice);
        }
    }

    int Count(const SoundClip* clip) const {
        return int(std::count_if(voices_.begin(), voices_.end(),
                                 [=](const Voice& voice) { return voice.clip == clip; }));
    }

    void PauseAll(bool paused) {
        allPaused_ = paused;
        if (device_) device_->PauseAll(paused);
    }

    SoundDevice* Device() { return device_.get(); }

private:
    void MakeHeard(Voice& voice) {
        // Until the clip is ready the voice only keeps its time; a one-shot heard late therefore
        // starts partway in.
        if (!device_ || !voice.clip->Prepare()) return;
        if (!voice.clip->buffer)
            voice.clip->buffer = device_->MakeBuffer(voice.clip->TakeSamples(), Score::kRate);
        if (voice.how.loop && !voice.gaveWay) voice.time = 0;  // music that was still being rendered misses nothing
        voice.channel = device_->Start(voice.clip->buffer, voice.how, float(voice.time));
        // A voice that gave way waits for a free channel and takes none from others; otherwise two
        // voices could push each other out in turn, frame after frame.
        if (voice.channel >= 0 || voice.gaveWay) return;
        // Finds the heard voice with the highest number, the earliest started among equals; voices
        // without a channel count as -1. If 10, 128 and 128 are heard, a newcomer of 128 takes the
        // channel of the first 128, and one of 200 has to wait.
        auto least = std::max_element(voices_.begin(), voices_.end(), [](const Voice& a, const Voice& b) {
            return (a.channel < 0 ? -1 : a.priority) < (b.channel < 0 ? -1 : b.priority);
        });
        if (least->channel >= 0 && least->priority >= voice.priority) {
            Silence(*least);
            least->gaveWay = true;
            voice.channel = device_->Start(voice.clip->buffer, voice.how, float(voice.time));
        } else {
            voice.gaveWay = true;
        }
    }

    bool Silence(Voice& voice) {
        if (voice.channel >= 0) device_->Stop(voice.channel);
        voice.channel = -1;
        return true;
    }

    void Close() {
        for (Voice& voice : voices_) Silence(voice);
        device_.reset();
    }

    std::unique_ptr<SoundDevice> device_;
    std::vector<Voice> voices_;
    std::uint64_t lastId_ = 0;
    bool allPaused_ = false;
};

const bool kUpdates = (FrameLoop::Add(Phase::LateUpdate, [] { Voices::Get().Update(); }), true);

}  // namespace

namespace Sounds {

bool Exists(std::string_view clip) { return SoundClip::Find(clip); }

float Length(std::string_view clip) {
    const SoundClip* found = SoundClip::Find(clip);
    return found ? found->Length() : 0;
}

void Preload(std::string_view clip) {
    SoundClip* found = SoundClip::Find(clip);
    // Nothing is rendered ahead without a device, as no voice would use the samples.
    if (found && Voices::Get().Device()) found->Prepare();
}

void PlayAt(std::string_view clip, Vec3 point, float volume, float pitch) {
    Voices::Get().Start(clip, {volume, pitch, false, point}, 128, nullptr);
}

void SetListener(Vec3 position) {
    if (SoundDevice* device = Voices::Get().Device()) device->SetListener(position);
}

void PauseAll(bool paused) { Voices::Get().PauseAll(paused); }
void OpenDevice() { Voices::Get().Open(); }

int PlayingCount(std::string_view clip) {
    const SoundClip* found = SoundClip::Find(clip);
    return found ? Voices::Get().Count(found) : 0;
}

}  // namespace Sounds

void AudioSource::Play() {
    Voices::Get().Stop(voice_);
    voice_ = Voices::Get().Start(clip, {volume, pitch, loop, {}}, priority, this);
}

void AudioSource::Stop() {
    Voices::Get().StopAllOf(this);
    voice_ = 0;
}

void AudioSource::Pause() { Voices::Get().Pause(voice_, true); }
void AudioSource::Resume() { Voices::Get().Pause(voice_, false); }
void AudioSource::PlayOneShot() { PlayOneShot(clip); }

void AudioSource::PlayOneShot(std::string_view otherClip, float volumeFactor) {
    // The id is dropped, so pausing and later changes of volume or pitch do not reach a one-shot;
    // Stop still finds it by its owner.
    Voices::Get().Start(otherClip, {volume * volumeFactor, pitch, false, {}}, priority, this);
}

bool AudioSource::IsPlaying() const {
    const Voice* voice = Voices::Get().Find(voice_);
    return voice && !voice->paused;
}

void AudioSource::OnEnable() {
    if (playWhenShown) Play();
}

void AudioSource::OnLateUpdate() {
    // Changes the voice only; Voices::Update hands the values on to the device.
    if (Voice* voice = Voices::Get().Find(voice_)) {
        voice->how.volume = volume;
        voice->how.pitch = pitch;
        voice->how.loop = loop;
    }
}

void AudioSource::OnDisable() { Stop(); }

}  // namespace talmo
