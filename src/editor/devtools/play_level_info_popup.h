#pragma once
// Shows how the level in a test play goes: S opens it, H closes it.
#include "editor/devtools/level_play_info.h"
#include "engine/ui/controls.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

// How the values of one kind of bar show.
ENUM(BarMode, Hidden, Normal, Forced)  // Normal: while the mouse is over the bar

// Two bars of one growth of the hole: the points it took, and when it came.
class PlayLevelInfo_LevelChart : public Component, public HoverListener {
    COMPONENT(PlayLevelInfo_LevelChart, Component);
    FIELD(Ref<Rect>, expBar);
    FIELD(Ref<Rect>, durationBar);
    FIELD(Ref<Text>, expTmp);
    FIELD(Ref<Text>, durationTmp);
    FIELD(Ref<Text>, levelTmp);

    void InitProps(int number, int exp, float expShare, float duration, float durationShare);  // they grow anew
    void SetShowType(BarMode exp, BarMode duration) { showExpType_ = exp, showDurationType_ = duration; }
    void OnPointerEnter(const PointerEvent&) override { isUnderMouse_ = true; }
    void OnPointerExit(const PointerEvent&) override { isUnderMouse_ = false; }

protected:
    void OnUpdate() override;

private:
    BarMode showExpType_ = BarMode::Normal, showDurationType_ = BarMode::Normal;
    float expShare_ = 0, durationShare_ = 0;  // of the chart's height
    bool isUnderMouse_ = false;
};

class PlayLevelInfoPopup : public SingletonDontDestroy<PlayLevelInfoPopup> {
    COMPONENT(PlayLevelInfoPopup, SingletonDontDestroy<PlayLevelInfoPopup>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<GameObject>, chartField);
    FIELD(Ref<GameObject>, chartContainer);
    FIELD(Ref<GameObject>, chartItem);  // a template
    FIELD(Ref<GameObject>, textField);
    FIELD(Ref<Text>, dataTmp);
    FIELD(Ref<Text>, jsonTmp);
    FIELD(std::vector<Ref<Box>>, tabs);
    FIELD(Ref<Box>, expButton);
    FIELD(Ref<Box>, durationButton);

    void Show();
    void Hide() { content->SetActive(false); }
    void SelectField(int index);  // 0: the chart, 1: the text
    void ChangeShowExpType();
    void ChangeShowDurationType();
    void CopyRawData();
    void CopyJsonData();
    OPERATION(Hide);
    OPERATION(SelectField);
    OPERATION(ChangeShowExpType);
    OPERATION(ChangeShowDurationType);
    OPERATION(CopyRawData);
    OPERATION(CopyJsonData);

    const LevelPlayInfo& Info() const { return levelPlayInfo_; }

protected:
    void OnUpdate() override;

private:
    void Subscribe();
    void ShowChart();
    void ShowBars();

    LevelPlayInfo levelPlayInfo_;
    Ref<Component> heard_;  // the level manager whose events it hears
    BarMode showExpType_ = BarMode::Normal, showDurationType_ = BarMode::Normal;
};

}  // namespace talmo
