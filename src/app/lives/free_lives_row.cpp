/*
 * Claims one offered life from the server. A touch runs from AddOnClick through a check of the
 * lives data to Claim, and the reply ends in Take. Both callbacks hold a Ref and test it, because
 * the row may be destroyed in between.
 */
#include "app/lives/free_lives_row.h"

#include "app/lives/free_lives_popup.h"
#include "app/toasts/notify.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "engine/ui/text.h"
#include "net/session/future.h"

namespace talmo {

DESCRIBE(FreeLivesRow)

void FreeLivesRow::Init(const FreeLiveRowData& data, FreeLivesPopup& popup) {
    data_ = data;
    popup_ = &popup;
    nameTMP->text = data.player_name;
    waitingResponse = false;
}

void FreeLivesRow::AddOnClick() {
    if (waitingResponse) return;
    LivesManager::CheckAndResetAllData([row = Ref(this)] { if (row) row->Claim(); }, {}, false);
}

void FreeLivesRow::Claim() {
    if (LivesManager::IsMaxLivesQuantity(false)) return Notify::Instance().FullLivesToast();
    if (!DataManager::Instance().LoginSuccess()) return Notify::Instance().NetworkNoticeShowPopup();
    // Set only after both refusals, so that a refused touch can be repeated.
    waitingResponse = true;
    CSGetFreeLive request;
    request.player_code = data_.player_code;
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 1, [row = Ref(this)](const CSSCResponse& reply) {
        Take(row, reply.success);
    });
}

// The list may have been read anew while the reply was on its way; the life counts all the same.
void FreeLivesRow::Take(Ref<FreeLivesRow> row, bool success) {
    if (row) row->waitingResponse = false;
    if (!success) return Notify::Instance().FailedShowToast();
    // Comes before IncreaseSuccess, which asks whether the lives are full now. That call also
    // destroys the row, so nothing may use it afterwards.
    LivesManager::IncreaseLives(1, true);
    if (row) row->popup_->IncreaseSuccess(*row);
}

}  // namespace talmo
