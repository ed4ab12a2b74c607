/*
 * Gives a click its sound and its haptic, either from a pointer click on the object or through a
 * direct static call. A Button that can't be interacted with stays silent; an object without a
 * Button always answers.
 */
#include "app/audio/button_sound_controller.h"

#include "app/audio/audio_manager.h"

namespace talmo {

DESCRIBE(ButtonSoundController)

void ButtonSoundController::OnClickEffect() {
    if (AudioManager::IsNull()) return;
    AudioManager::Instance().Play(AudioManager::SoundName::OnClick, false, false);
    AudioManager::OnclickShake();
}

void ButtonSoundController::OnPointerClick(const PointerEvent&) {
    if (!btn || btn->IsInteractable()) OnClickEffect();
}

}  // namespace talmo
