#pragma once
// The home screen is a row of full-screen pages, changed by the tabs at the foot or by swiping sideways.
#include <functional>

#include "engine/core/component.h"
#include "engine/core/hook.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"

namespace talmo {

class ButtonUIBase;
class Group;
class Navigator;
class Rect;
class Text;

class PageBase : public Component {
    COMPONENT(PageBase, Component);
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    void Sleep();
    void WakeUp();
};

class HomePage : public PageBase {
    COMPONENT(HomePage, PageBase);
};

class PageManager : public Component {
    COMPONENT(PageManager, Component);
    FIELD(Ref<Group>, canvasGroup);  // takes no touches while pages slide
    FIELD(Ref<Navigator>, Nav);
    FIELD(float, minSwipeDistance) = 75;

    static inline bool LockSwipe = false;  // a page shows something that must not slide away
    static inline Hook<bool()> isQueuePlaying{"PageManager::isQueuePlaying"};  // of what awaits the player at home

    const std::vector<Ref<PageBase>>& Pages() const { return pages_; }
    bool IsSwapping() const { return isSwapping_; }
    void InitPages(int startPage);
    void GoToPanel(int prePageIndex, int newPageIndex);
    void OnSelectHome() { SelectFirst(HomePage::StaticType()); }
    void SelectFirst(const Type& page);  // nothing without one

    Signal<> onHomeComes;  // the home page is about to slide in

protected:
    void OnUpdate() override;

private:
    bool IsSwipeBlocked() const;

    std::vector<Ref<PageBase>> pages_;
    Ref<PageBase> prePage_, currentPage_;
    Tween swapSeq_;
    Vec2 touchStartPos_{0};
    bool isSwapping_ = false;
};

// One tab. The selected one is half as wide again, its picture stands higher and its name shows.
class NavigatorField : public Component {
    COMPONENT(NavigatorField, Component);
    FIELD(Ref<ButtonUIBase>, button);
    FIELD(Ref<GameObject>, icon);
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<Graphic>, selectBG);
    FIELD(Ref<GameObject>, dot);
    FIELD(float, YSelect) = 128;
    FIELD(float, YDeselect) = 77;

    // Whether something waits on its page; the page's room fills it in.
    std::function<bool()> hasNotice;

    void Setup(float width, std::function<void()> onClick);
    void Select();
    void Deselect();
    void RefreshDot();
    bool IsSelecting() const { return isSelecting_; }

private:
    void Animate();

    float defaultSizeX_ = 0;
    bool isSelecting_ = false;
    Tween selectSeq_;
};

class Navigator : public Component {
    COMPONENT(Navigator, Component);
    FIELD(Ref<PageManager>, pageManager);
    FIELD(std::vector<Ref<NavigatorField>>, navigatorFields);  // one a page, in their order
    FIELD(int, startIndex) = 0;

    void OnSelectPanel(int index, bool isClick);
    int CurrentIndex() const { return current_; }  // -1 before the start
    PageBase* CurrentPage() const;

protected:
    void OnStart() override;

private:
    int current_ = -1;
};

}  // namespace talmo
