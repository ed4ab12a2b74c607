#pragma once
// How far the next theme is. The win that opens it takes its lock away, and the news of it follows.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class Box;
class Image;
class SliderUI;
class Text;

class UnlockFeatureController : public Component {
    COMPONENT(UnlockFeatureController, Component);
    FIELD(Ref<SliderUI>, slide);
    FIELD(Ref<Image>, iconImage);
    FIELD(Ref<GameObject>, lockTrans);

    // For a level that was just won. Afterwards it shows the way to the theme after the one that opened.
    void CheckAndShowUnlockFeature(int level, std::function<void()> onComplete);
    static bool Unlocks(int level);

private:
    bool Prepare(int level);  // false: there is nothing to wait for, and it hides
    void Unlock(int theme, std::function<void()> onSeen);
    void ShowNewFeature(int level);
};

// A new theme has opened.
class NewFeaturePopup : public InGamePopupBase {
    COMPONENT(NewFeaturePopup, InGamePopupBase);
    static constexpr std::string_view File = "NewFeature Popup";
    FIELD(Ref<Box>, sky);
    FIELD(Ref<Box>, land);
    FIELD(Ref<Graphic>, sea);
    FIELD(std::vector<Ref<Image>>, trees);   // the theme's first picture
    FIELD(std::vector<Ref<Image>>, things);  // the others
    FIELD(Ref<Text>, nameTmp);

    void Init(int theme);
    void ShowSample() override;
};

}  // namespace talmo
