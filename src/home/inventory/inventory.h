#pragma once
// The collection page: what the player's hole can wear, and the worlds that are open or to come.
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "home/pages/page_manager.h"
#include "screens/themes/theme_info.h"

namespace talmo {

class Animator;
class Box;
class ScrollView;
class SkinListBase;
class Toggle;

class ThemeUI : public Component {
    COMPONENT(ThemeUI, Component);
    FIELD(Ref<Box>, sky);
    FIELD(Ref<Box>, land);
    FIELD(std::vector<Ref<Image>>, pictures);
    FIELD(Ref<Group>, canvasGroup);
    FIELD(Ref<GameObject>, shade);         // over a closed one
    FIELD(Ref<Animator>, lockAnimator);
    FIELD(Ref<Text>, nameTmp);
    FIELD(Ref<Text>, closedNameTmp);
    FIELD(Ref<Text>, detailTmp);

    void Init(const ThemeInfo& theme, int currentLevel);
    void HideBeforeShowing();
    void Show();

private:
    Tween seq_;
};

class ThemeFieldUI : public Component {
    COMPONENT(ThemeFieldUI, Component);
    FIELD(Ref<ScrollView>, scrollRect);
    FIELD(Ref<ThemeUI>, themeUIPrefab);
    FIELD(int, indexOffset) = 1;     // rows before and behind the next theme that come in one by one
    FIELD(float, showGap) = 0.1f;

    void OnSelect();
    void OnDeselect() { Owner().SetActive(false); }

private:
    Task Show(int nearest);
    std::vector<Ref<ThemeUI>> themeUIList_;
    TaskHandle show_;
};

class InventoryManagerUI : public Component {
    COMPONENT(InventoryManagerUI, Component);
    FIELD(Ref<Toggle>, skinsTab);
    FIELD(Ref<Toggle>, themesTab);
    FIELD(Ref<SkinListBase>, zaduSkinFieldUI);
    FIELD(Ref<ThemeFieldUI>, fieldFieldUI);

    void OnShow();  // begins with the skins

protected:
    void OnCreate() override;
};

class CollectionPage : public PageBase {
    COMPONENT(CollectionPage, PageBase);
    FIELD(Ref<InventoryManagerUI>, inventoryManagerUI);
    FIELD(Ref<GameObject>, lives);  // their counter makes room for that of the stars, which buy skins
    FIELD(Ref<GameObject>, stars);
    void OnSelect() override;
    void OnDeselect() override { ShowStars(false); }

private:
    void ShowStars(bool shown);
};

}  // namespace talmo
