#pragma once
// What is for sale only now, to swipe through: the cheapest two of these offers, with a dot for each.
#include "engine/core/component.h"
#include "engine/core/signal.h"
#include "shop/catalogue/iap_key.h"

namespace talmo {

class ScrollSnap;

class MiniPackController : public Component {
    COMPONENT(MiniPackController, Component);
    FIELD(Ref<ScrollSnap>, scrollSnap);
    FIELD(Ref<GameObject>, dotContainer);
    FIELD(Ref<GameObject>, dotTemplate);
    FIELD(int, maxPack) = 2;

    // That can be bought now, cheapest first. Of the super offer's packs the one that suits the player; its popup has all.
    static std::vector<const Product*> Packs();
    static inline Signal<> RefreshAction;        // whoever sold one of them says so
    static inline Signal<> DisableAction;        // none is left: whatever stands around closes the gap

    void RefreshUI();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SelectDot(int page);
};

}  // namespace talmo
