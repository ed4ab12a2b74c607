/*
 * Loads the settings shared by pressed buttons and moves an object down and back up with them.
 * Down and Up both start through Begin, which notes the resting pose and then replaces the running
 * sequence. Up glides back to the noted pose, while End jumps there at once.
 */
#include "app/buttons/button_anim_settings.h"

#include "app/localization/localize_font_data.h"
#include "engine/core/content.h"
#include "engine/core/game_object.h"

namespace talmo {
namespace {

const std::string kName = "Button DOT Animation Settings", kFile = "resources/" + kName + ".yaml";

}  // namespace

const ButtonAnimSettings& ButtonAnimSettings::Get() {
    // Read on the first call and kept until the program ends, so a later change of the file has no
    // effect.
    static const ButtonAnimSettings settings = [] {
        if (!Content::Has(kFile)) {
            Log::Error("[Danger] " + kName + " cannot be found!!! Use new default setting!");
            return ButtonAnimSettings();
        }
        auto found = Content::Read<ButtonAnimSettings>(kFile);
        Log::Info("[Button DOT Anim] Load " + kName + " success!");
        return found;
    }();
    return settings;
}
// The base part of the same object, so both Get methods share one load.
const ButtonDOTAnimSettings& ButtonDOTAnimSettings::Get() { return ButtonAnimSettings::Get(); }

std::string ButtonAnimSettings::GreyFontMat() {
    return LocalizeDataSource::fontDataSO().GetMaterialOf(LocalizeMaterialPreset::OutlineNormal);
}

// Scale and turn are the object's own and noted once; its place may change between two presses.
void PressMotion::NoteRest(GameObject& object) {
    // An object that is down or still moving isn't at rest. If it rests at 0 and is pressed again
    // at -4 on its way back, noting -4 would let it creep further with each quick press.
    if (isAway_ || seq_.IsActive()) return;
    restPosition_ = object.LocalPosition();
    if (std::exchange(knowsRest_, true)) return;
    restEuler_ = object.LocalEuler();
    restScale_ = object.LocalScale();
}

void PressMotion::Begin(GameObject& object) {
    // This has to come before Kill: NoteRest asks whether the old sequence is still active to know
    // that the object is on its way.
    NoteRest(object);
    seq_.Kill();
    seq_ = Tween::Sequence(object).SetRealTime();
}

void PressMotion::Down(GameObject& object, const Parts& parts, Vec2 offset, const ButtonDOTAnimSettings& settings) {
    Begin(object);
    // Set only after Begin, since NoteRest would otherwise return without noting anything, even on
    // the first press.
    isAway_ = true;
    if (parts.position)
        seq_.Insert(0, Tween::MoveLocal(object, object.LocalPosition() + Vec3(offset, 0), parts.duration)
                           .SetEase(settings.moveLocalPosAnimCurve));
    if (parts.rotation)
        seq_.Insert(0, Tween::Rotate(object, object.LocalEuler() + Vec3(0, 0, settings.toZAngle), parts.duration, Turn::Full)
                           .SetEase(settings.rotateAnimCurve));
    if (parts.scale)
        seq_.Insert(0, Tween::Scale(object, Vec3(settings.toScale, 1), parts.duration).SetEase(settings.scaleAnimCurve));
}

void PressMotion::Up(GameObject& object, const Parts& parts, const ButtonDOTAnimSettings& settings) {
    Begin(object);
    isAway_ = false;
    if (parts.position)
        seq_.Insert(0, Tween::MoveLocal(object, restPosition_, parts.duration).SetEase(settings.moveLocalPosAnimCurve));
    if (parts.rotation)
        seq_.Insert(0, Tween::Rotate(object, restEuler_, parts.duration).SetEase(settings.rotateAnimCurve));
    if (parts.scale)
        seq_.Insert(0, Tween::Scale(object, restScale_, parts.duration).SetEase(settings.scaleAnimCurve));
}

void PressMotion::End(GameObject& object, const Parts& parts) {
    // Nothing to undo. This also covers an object that was never pressed, whose rest values are
    // still the initial ones and would throw it to the origin.
    if (!isAway_ && !seq_.IsActive()) return;
    seq_.Kill();
    isAway_ = false;
    if (parts.position) object.SetLocalPosition(restPosition_);
    if (parts.rotation) object.SetLocalEuler(restEuler_);
    if (parts.scale) object.SetLocalScale(restScale_);
}

}  // namespace talmo
