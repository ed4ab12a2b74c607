#pragma once
// Asks the player for the newest version: kindly, or where this one is too old, without a way around it.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class OrlekPopupForceUpdate : public InGamePopupBase {
    COMPONENT(OrlekPopupForceUpdate, InGamePopupBase);
    FIELD(Ref<GameObject>, groupOkCancel);
    FIELD(Ref<GameObject>, groupOk);

    void Show(bool isForced);
    void ShowSample() override { Show(false); }
    void Update();  // opens the store's page; the popup stays
    OPERATION(Update);

    // 1 when `a` is newer, -1 when it is older or can't be read. Only the parts that both have count.
    static int CompareVersion(std::string_view a, std::string_view b);
};

}  // namespace talmo
