/*
 * Small parts for tabs, sliding content, show and hide events and a notice dot. They pass a change
 * on through signals or switch an object on and off.
 */
#include "app/widgets/switches.h"

#include "app/audio/audio_manager.h"

namespace talmo {

DESCRIBE(TabToggle)
DESCRIBE(SlideButton)
DESCRIBE(ScaleShowHide)
DESCRIBE(GameObjectActiveNotifier)
DESCRIBE(BaseDotNotice)

void TabToggle::OnCreate() {
    if (!toggle) toggle = GetComponent<Toggle>();
    if (toggle) toggle->onChange.Add(this, &TabToggle::OnValueChange);
}

void TabToggle::OnValueChange(bool on) {
    if (on) Onselect.Raise();
}

void TabToggle::SelectToggle() {
    // Turning the toggle on reaches OnValueChange through onChange, which raises Onselect; one
    // that is on already wouldn't change, so it is raised here.
    if (toggle && !toggle->on) toggle->SetOn(true);
    else Onselect.Raise();
}

void SlideButton::OnCreate() {
    if (content) origin_ = content->LocalPosition();
    if (btn) btn->onClick.Add([this] { Switch(); });
}

void SlideButton::OnEnable() {
    slide_.Kill();
    // A slide killed halfway never reaches its OnComplete, which would have freed the button.
    if (btn) btn->interactable = true;
    Show(0);
}

void SlideButton::Show(float value) {
    constexpr float kWay = 800;
    if (slider) slider->SetSilently(value);
    if (content) content->SetLocalPosition(origin_ - Vec3(kWay * value, 0, 0));
}

void SlideButton::Switch() {
    // A second press during a slide is ignored, so each slide starts from one end.
    if (slide_.IsActive() || !slider) return;
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::OnClick);
    if (btn) btn->interactable = false;
    slide_ = Tween::To(this, [this] { return slider->value; }, [this](float value) { Show(value); },
                       slider->value == 0 ? 1.0f : 0.0f, 0.3f)
                 .OnComplete([this] { if (btn) btn->interactable = true; });
}

void ScaleShowHide::OnHide() {
    // Emptied before the call, so the callback can set another for the next time.
    if (const auto hide = std::exchange(onHide, {})) hide();
    onHideAction.Raise();
}

void BaseDotNotice::ShowDotNotice(bool isShow) {
    if (redDot) redDot->SetActive(isShow);
}

}  // namespace talmo
