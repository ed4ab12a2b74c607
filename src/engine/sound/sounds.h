#pragma once
// Sounds. A clip is a short recipe in content/sounds, named by its file; it is rendered on first use.
#include <string>
#include <string_view>

#include "engine/core/component.h"
#include "engine/core/content_name.h"

namespace talmo {

namespace Sounds {

bool Exists(std::string_view clip);
float Length(std::string_view clip);  // seconds; 0 when missing
void Preload(std::string_view clip);  // in the background, so that its first play does not wait

// Once at a point of the world, through a voice of its own.
void PlayAt(std::string_view clip, Vec3 point, float volume = 1, float pitch = 1);
void SetListener(Vec3 position);      // the main camera's place

void PauseAll(bool paused);           // while the app is in the background
int PlayingCount(std::string_view clip);  // one-shots too

// Until this is called, as in tests and headless runs, everything behaves the same and takes the same time, silently.
void OpenDevice();

}  // namespace Sounds

struct SoundNames {
    static constexpr const char* kKind = "sound";
    static bool Has(std::string_view name) { return Sounds::Exists(name); }
};

// One source plays one clip at a time, and any number of one-shots over it.
// Volume, pitch and loop follow the fields at once, also while it plays.
class AudioSource : public Component {
    COMPONENT(AudioSource, Component);
    FIELD(ContentName<SoundNames>, clip);
    FIELD(float, volume) = 1;
    FIELD(float, pitch) = 1;
    FIELD(bool, loop) = false;
    FIELD(int, priority) = 128;       // 0 is the most important; the least important give way when voices run out
    FIELD(bool, playWhenShown) = false;

    void Play();                      // from the beginning
    void Stop();                      // its one-shots too
    void Pause();
    void Resume();
    void PlayOneShot();               // its clip, over what it is playing
    void PlayOneShot(std::string_view otherClip, float volumeFactor = 1);
    bool IsPlaying() const;           // one-shots do not count
    void PlayClip(std::string otherClip) { PlayOneShot(otherClip); }
    OPERATION(Play);
    OPERATION(Stop);
    OPERATION(PlayClip);

protected:
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;        // falls silent with its object

private:
    std::uint64_t voice_ = 0;         // the one that plays its clip
};

}  // namespace talmo
