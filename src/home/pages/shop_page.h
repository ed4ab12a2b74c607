#pragma once
#include "home/pages/page_manager.h"

namespace talmo {

class IAPShopController;

// Opens with a few packs; a button leads to all of them.
class ShopPage : public PageBase {
    COMPONENT(ShopPage, PageBase);
    FIELD(Ref<IAPShopController>, shopController);
    void OnSelect() override;
};

// Its dot tells that coins for nothing wait there.
class ShopNavigatorField : public NavigatorField {
    COMPONENT(ShopNavigatorField, NavigatorField);

protected:
    void OnEnable() override;
};

}  // namespace talmo
