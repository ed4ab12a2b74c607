#pragma once
// Frames and name styles that were won for a while, once they are over.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

struct RewardData;

namespace ExpiredItems {
void CheckAndTell();  // takes them away; nothing happens before the server has told the time
}

class ExclusiveExpiredPopup : public InGamePopupBase {
    COMPONENT(ExclusiveExpiredPopup, InGamePopupBase);
    FIELD(Ref<GameObject>, frameExpiredContainer);

    void Init(const std::vector<RewardData>& items);
    void ShowSample() override;
};

}  // namespace talmo
