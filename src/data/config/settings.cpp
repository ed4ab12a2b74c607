/*
 * Keeps three switches in memory, backed by text preferences. The getters first load all of them
 * through InitSetting(), which uses the public setters, so loading also starts or stops the music.
 */
#include "data/config/settings.h"

#include "data/neighbours.h"
#include "engine/core/files.h"
#include "engine/core/language.h"

namespace talmo::Constant {

namespace Setting {

namespace {
struct Switch {
    std::string_view key;
    bool on = true;

    void Set(bool value) {
        on = value;
        Preferences::SetText(key, value ? "On" : "Off");
    }
    // Only "Off" means off; an empty or unknown text reads as on.
    bool Stored() const { return Preferences::GetText(key) != "Off"; }
    bool Get() const {
        InitSetting();
        return on;
    }
};
Switch music{"Music"}, sound{"Sound"}, shake{"Shake"};
bool hasInit = false;
}  // namespace

void InitSetting() {
    if (hasInit) return;
    // Set first: a listener that asks for a switch during the load would otherwise start it again.
    hasInit = true;
    SetPlayMusic(music.Stored());
    SetSound(sound.Stored());
    SetShake(shake.Stored());
}

bool PlayMusic() { return music.Get(); }
bool Sound() { return sound.Get(); }
bool Shake() { return shake.Get(); }

void SetPlayMusic(bool on) {
    music.Set(on);
    AppShell::playOrStopMusic(on);
}
void SetSound(bool on) {
    const bool changed = sound.on != on;
    sound.Set(on);
    if (changed) OnSoundChangeEvent(on);
}
void SetShake(bool on) { shake.Set(on); }
std::string UILanguage() { return Language::Now().code; }

}  // namespace Setting

}  // namespace talmo::Constant
