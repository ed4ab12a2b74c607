/*
 * Lists offered lives and keeps the list in step with what is taken. Enabling it clears the rows
 * and starts a task that asks for the list once the login has succeeded. The answer comes through
 * the event manager to OnGetData, which builds the rows, and a claimed row reports back through
 * IncreaseSuccess.
 */
#include "app/lives/free_lives_popup.h"

#include "app/lives/free_lives_row.h"
#include "app/toasts/notify.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "engine/ui/text.h"
#include "foundation/singletons/event_manager.h"

namespace talmo {

DESCRIBE(FreeLivesPopup)

Task AskForOfferedLives() {
    co_await Until([] { return DataManager::Instance().LoginSuccess(); });
    CSGetFreeLivesData().Send();
}

void FreeLivesPopup::OnStart() { EventManager::Instance().GetFreeLivesData.Add(this, &FreeLivesPopup::OnGetData); }

void FreeLivesPopup::OnDestroy() {
    InGamePopupBase::OnDestroy();
    // The manager may be gone before this popup, so its existence is checked before Instance() is
    // used.
    if (!EventManager::IsNull()) EventManager::Instance().GetFreeLivesData.Remove(this, &FreeLivesPopup::OnGetData);
}

void FreeLivesPopup::OnEnable() {
    ClearAll();
    waiting->SetActive(true);
    noLives->SetActive(false);
    StartTask(AskForOfferedLives());
}

void FreeLivesPopup::ClearAll() {
    // The exchange empties rows_ before the first object is destroyed. Rows that are gone already
    // are skipped.
    for (const auto& row : std::exchange(rows_, {}))
        if (row) Destroy(&row->Owner());
}

void FreeLivesPopup::ShowTotal(int count) {
    total = count;
    totalTMP->text = std::to_string(count);
}

void FreeLivesPopup::OnGetData(const SCGetFreeLivesData& message) {
    waiting->SetActive(false);
    noLives->SetActive(message.data.empty());
    ShowTotal(int(message.data.size()));
    // A further answer replaces the rows instead of adding to them.
    ClearAll();
    for (const FreeLiveRowData& data : message.data) {
        rows_.push_back(Instantiate(*rowTemplate, container));
        rows_.back()->Init(data, *this);
    }
}

void FreeLivesPopup::ShowSample() {
    OnShow();
    SCGetFreeLivesData offers;
    for (const char* name : {"Mia", "Bartholomäus von Hohenstein", "李小龙", "R2", "Ünal"}) offers.data.push_back({1, name});
    OnGetData(offers);
}

void FreeLivesPopup::IncreaseSuccess(FreeLivesRow& row) {
    std::erase(rows_, &row);
    Destroy(&row.Owner());
    ShowTotal(total - 1);
    // The new life is already counted here, because FreeLivesRow::Take adds it before it calls
    // this method.
    if (LivesManager::IsMaxLivesQuantity(false)) {
        Notify::Instance().FullLivesToast();
        OnClose();
        if (noMoreLivesPopup && noMoreLivesPopup->IsShowing())
            noMoreLivesPopup->OnClose();
    }
    EventManager::Instance().UpdateTotalFreeLives(total);
}

}  // namespace talmo
