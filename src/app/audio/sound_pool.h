#pragma once
#include "engine/sound/sounds.h"

namespace talmo {

// A screen's own sounds: any number at once, silent at once when the player switches sounds off.
class SoundPool : public Component {
    COMPONENT(SoundPool, Component);

    void PlaySound(std::string_view audioClip, float volume, float pitch);

protected:
    void OnEnable() override;
    void OnDestroy() override;

private:
    void OnSoundChange(bool on);
    std::vector<Ref<AudioSource>> sources;  // it never shrinks
};

}  // namespace talmo
