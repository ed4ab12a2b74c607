#pragma once
// Short messages to the player: toasts that come and go by themselves, and one notice with up to two buttons.
#include "engine/ui/controls.h"
#include "foundation/containers/deque.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class ToastCell;
struct SCNotifyFromServer;

class Notify : public SingletonDontDestroy<Notify> {
    COMPONENT(Notify, SingletonDontDestroy<Notify>);
    using Action = std::function<void()>;

    FIELD(Ref<Text>, txtVer);
    FIELD(std::vector<Ref<ToastCell>>, listToast);  // those not in use
    FIELD(Ref<ToastCell>, toastTemplate);
    FIELD(Ref<GameObject>, toastCellParent);
    FIELD(Ref<GameObject>, popupNotify);
    FIELD(Ref<Text>, txtTitle);
    FIELD(Ref<Text>, txtPopup);
    FIELD(Ref<Button>, btnLeft);
    FIELD(Ref<Button>, btnRight);
    FIELD(Ref<Text>, txtBtnLeft2);
    FIELD(Ref<Text>, txtBtnRight2);
    FIELD(bool, canDisablePopUp) = true;

    void TxtVer(const std::string& version) { txtVer->text = version; }

    // --- Toasts. The next one shows half a second after the last at the earliest; until then it waits.
    void OnShowToast(const Words& content, bool specialBg = false);

    void ShowText(const std::string& english);  // in the player's language
    // Of a request; empty where the player has nothing to be told.
    static void ShowRefusal(const std::string& refusal) {
        if (!refusal.empty()) Instance().ShowText(refusal);
    }
    void SomethingWrongShowToast();
    void SomethingWrong() { SomethingWrongShowToast(); }
    void NotEnoughCoinShowToast() { ShowText("Not enough coins!"); }
    void NotEnoughStarShowToast() { ShowText("Not enough stars!"); }
    void NotEnoughCollectionStarShowToast() { ShowText("Not enough Collection Star"); }
    void ComingSoonShowToast() { ShowText("Coming soon!"); }
    void NotEnoughDiamondShowToast() { ShowText("Not enough diamond"); }
    void FailedShowToast() { ShowText("Failed"); }
    void SuccessShowToast() { ShowText("Success"); }
    void FullLivesToast() { ShowText("Your lives are full!"); }
    void WaitAMomentShowToast() { ShowText("Please wait a moment..."); }
    void UnlockAtLevel(int level);
    void YourRequestHasBeenSendToast() { ShowText("Your Request Has Been Sent"); }
    void NetworkNoticeShowToast() { ShowText("Connect to a stable network to continue!"); }
    void UnConnectToServer() { ShowText("Unconnected to server!"); }
    void EventFinished() { ShowText("Event finished!"); }
    void EventHasEndedShowToast() { ShowText("The event has ended"); }

    // --- The notice. A button without an action is hidden.
    void OnShowPopup(const Words& title, const Words& content, Action actionBtnLeft,
                     const Words& textBtnLeft, Action actionBtnRight, const Words& textBtnRight);
    void OnShowPopup(const Words& title, const Words& content);
    void OnShowPopup(const Words& content) { OnShowPopup(Notice(), content); }
    void OnShowPopup(const Words& content, Action actionBtnLeft, const Words& textBtnLeft,
                     Action actionBtnRight, const Words& textBtnRight);
    void OnShowPopup(const Words& content, Action action, const Words& txt);
    void NetworkNoticeShowPopup();
    void DisablePopup();
    bool IsShowingPopup() const { return popupNotify->IsActive(); }
    void NotifyFromServer(const SCNotifyFromServer& sc);

protected:
    void OnStart() override { canShowToast_ = true; }

private:
    static Words Notice();
    ToastCell& FreeCell();
    void MakeRoomFor(ToastCell& cell);
    Task OpenGate();
    Task ShowWaiting();

    bool canShowToast_ = false;
    Deque<Words> toastQueue_{16};
    TaskHandle queueTask_;
};

}  // namespace talmo
