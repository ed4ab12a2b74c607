// Screens in a layout that players don't get, by themselves: ./play --show gallery/skin_list and gallery/skip_popup
#include "engine/core/listening.h"
#include "events/season_pass/pass_offers.h"
#include "foundation/time/system_real_time.h"
#include "home/inventory/skin_screens.h"
#include "shop/purchase/purchaser.h"

namespace talmo {

class SkinListSample : public Component {
    COMPONENT(SkinListSample, Component);
    FIELD(Ref<SkinListBase>, list);

protected:
    void OnStart() override { list->OnSelect(); }
};

// No home screen asks for the month's pass here, so the sample does.
class SkipPopupSample : public Component {
    COMPONENT(SkipPopupSample, Component);
    FIELD(Ref<QuorellPassSkipPopup>, popup);

    void Show() { popup->OnShow(); }
    OPERATION(Show);

protected:
    void OnEnable() override { ListenWhileEnabled(QuorellPass::OnJoinNewQuorellPassEvent, this, &SkipPopupSample::Show); }
    void OnStart() override {
        Show();
        StartTask(AskForPass());
    }

private:
    static Task AskForPass() {  // once all is ready that the two buttons need
        co_await Until([] { return SystemRealTime::GetServerTimeSuccess() && Purchaser::Instance().IsInitialized(); });
        CsQuorellPassInfo().Send();
    }
};

DESCRIBE(SkinListSample)
DESCRIBE(SkipPopupSample)

}  // namespace talmo
