#pragma once
// The player's switches on this device.
#include <string>

#include "engine/core/signal.h"
#include "engine/core/type.h"

namespace talmo::Constant {

namespace Setting {

ENUM(SettingType, None, Music, Sound, Shake)

void InitSetting();  // reads the switches once
bool PlayMusic();
void SetPlayMusic(bool on);
bool Sound();
void SetSound(bool on);
bool Shake();
void SetShake(bool on);
std::string UILanguage();

inline Signal<bool> OnSoundChangeEvent;
inline Signal<std::string> OnLanguageChangeEvent;

}  // namespace Setting

}  // namespace talmo::Constant
