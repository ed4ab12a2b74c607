#pragma once
// Another way to lay out the shop, by kinds: `./play --show gallery/shop_tabs`.
#include "engine/ui/text.h"

namespace talmo {

class FreeCoinShopPack;

class BundleShopTab : public Component {
    COMPONENT(BundleShopTab, Component);
    FIELD(std::vector<Ref<GameObject>>, packs);  // from the starter pack to the ultimate one
    FIELD(Ref<GameObject>, title);
    FIELD(Ref<GameObject>, bottomSpace);
    FIELD(bool, isShowFull) = true;

    static inline Signal<> RefreshAction;
    void Refresh();
    void ShowFull();
    int ShowShorten();  // the cheapest two that weren't bought; says how many there are

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    int Show(int most);
};

class GoldTab : public Component {
    COMPONENT(GoldTab, Component);
    FIELD(std::vector<Ref<GameObject>>, goldPacks);
    FIELD(Ref<GameObject>, freeCoinPack);    // for an ad
    FIELD(Ref<GameObject>, freeCoinPackV2);  // at once

    void ShowShorten(int bundleNum);  // the more bundles show, the fewer of these
    void ShowFull();

protected:
    void OnCreate() override;
};

class ComboTab : public Component {
    COMPONENT(ComboTab, Component);
    FIELD(std::vector<Ref<GameObject>>, comboPacks);

    void ShowShorten(int) { ShowAll(false); }
    void ShowFull() { ShowAll(true); }

private:
    void ShowAll(bool shown);
};

// So many of each booster. None is for sale yet.
class ComboShopPack : public Component {
    COMPONENT(ComboShopPack, Component);
    FIELD(int, packIndex) = 1;
    FIELD(std::vector<Ref<Text>>, amounts);

    void BuyCombo() {}
    OPERATION(BuyCombo);

protected:
    void OnStart() override;
};

class ShopTabs : public Component {
    COMPONENT(ShopTabs, Component);
    FIELD(Ref<BundleShopTab>, bundles);
    FIELD(Ref<GoldTab>, gold);
    FIELD(Ref<ComboTab>, combos);

    void ShowShorten();
    void ShowFull();
    OPERATION(ShowShorten);
    OPERATION(ShowFull);
};

}  // namespace talmo
