/*
 * Remembers on the device which hints were shown and shows them by their index. The manager gets
 * its key and its list from the subclass; CanShow reads a step's saved mark, and ShowTutorial sets
 * it before the step appears. An index out of range, an empty place in the list or an empty key
 * makes showing and hiding do nothing.
 */
#pragma once
// Hints for a mini-game, each shown once on a device. A popup asks which may show and shows it.
#include "engine/core/files.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"

namespace talmo {

class Group;

class TutorialUI : public Component {
    COMPONENT(TutorialUI, Component);
    FIELD(Signal<>, onShowComplete);
    FIELD(Signal<>, onHideComplete);

    virtual void OnShow();
    virtual void OnHide();
    OPERATION(OnHide);
};

template <class T>
class MiniGameTutorialManager : public Component {
public:
    // With the key "Tower", step 2 is saved as "Tower_2". The mark belongs to the place in the
    // list, so a step put in between takes over the mark of the one that stood there.
    std::string GetStrKey(int index) const { return Key() + "_" + std::to_string(index); }
    bool IsValidIndex(int index) const {
        return !Key().empty() && index >= 0 && index < std::ssize(Steps()) && Steps()[std::size_t(index)];
    }
    bool CanShow(int index) const { return IsValidIndex(index) && Preferences::GetInt(GetStrKey(index)) == 0; }
    // Doesn't ask CanShow, so a step already marked shows again; a caller who wants it once has to
    // ask first.
    void ShowTutorial(int index) {
        if (!IsValidIndex(index)) return;
        Preferences::SetInt(GetStrKey(index), 1);
        Steps()[std::size_t(index)]->OnShow();
    }
    void HideTutorial(int index) {
        if (IsValidIndex(index)) Steps()[std::size_t(index)]->OnHide();
    }

protected:
    virtual const std::string& Key() const = 0;
    virtual const std::vector<Ref<T>>& Steps() const = 0;
};

enum class TowerClimbTutorialStep { Roll, Multiplier, ViewReward, ViewHistory, ViewLeaderboard, ReachCheckPoint };

// A bubble beside what it is about, which stays lit.
class TowerClimbTutorialUI : public TutorialUI {
    COMPONENT(TowerClimbTutorialUI, TutorialUI);
    FIELD(Ref<Group>, canvasGroup);
    FIELD(Ref<Graphic>, background);
    FIELD(Ref<GameObject>, bubble);

    void OnShow() override;
    void OnHide() override;

private:
    Tween sequence_;
};

class TowerClimbTutorialManager : public MiniGameTutorialManager<TowerClimbTutorialUI> {
    COMPONENT(TowerClimbTutorialManager, Component);
    FIELD(std::string, tutKey);  // without one no step shows
    FIELD(std::vector<Ref<TowerClimbTutorialUI>>, tutorials);

protected:
    const std::string& Key() const override { return tutKey; }
    const std::vector<Ref<TowerClimbTutorialUI>>& Steps() const override { return tutorials; }
};

}  // namespace talmo
