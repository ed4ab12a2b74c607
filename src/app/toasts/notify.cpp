#include "app/toasts/notify.h"

#include "app/neighbours.h"
#include "app/toasts/toast_cell.h"
#include "data/config/build_constant.h"
#include "data/neighbours.h"
#include "engine/core/frame_loop.h"
#include "engine/core/http.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "foundation/text/characters.h"
#include "net/account/login.h"
#include "net/sync/notice_messages.h"

namespace talmo {

DESCRIBE(Notify)

namespace {

constexpr double kPause = 0.5;     // seconds between two toasts
constexpr int kLineLength = 40;    // characters

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

// "Not enough coins!" is found under 8_Toast/NOT_ENOUGH_COINS!
std::string ToastText(std::string_view english) {
    std::string term(english);
    ReplaceAll(term, "<br>", "");
    ReplaceAll(term, " ", "_");
    return Localized("8_Toast/" + UpperCase(term), english);
}

const Fill toastUnableToConnect(AppShell::toastUnableToConnect, [] {
    Notify::Instance().OnShowToast(
        Localized("0_Shared/UNABLE_TO_CONNECT", "Unable to connect to the server, please check your network."));
});
const Fill toastNoInternet(AppShell::toastNoInternet, [] {
    Notify::Instance().OnShowToast(Localized("0_Shared/NO_INTERNET", "No internet connection"));
});
const Fill showNetworkNotice(Login::showNetworkNotice, [] { Notify::Instance().NetworkNoticeShowToast(); });

[[maybe_unused]] const SignalToken accountKnown = Login::OnAccountKnown.Add([](int code) {
    if (!Notify::IsNull()) Notify::Instance().TxtVer(std::to_string(code) + " A" + std::string(BuildConstant::AppVersion));
});
[[maybe_unused]] const SignalToken notice = SCNotifyFromServer::OnNotice.Add(
    [](const SCNotifyFromServer& notice) { Notify::Instance().NotifyFromServer(notice); });

std::string Wrapped(std::string text) {
    if (CharacterCount(text) <= kLineLength || text.find('\n') != text.npos) return text;
    const std::size_t blank = FirstCharacters(text, kLineLength).rfind(' ');
    if (blank != text.npos) text.insert(blank, "\n");
    return text;
}

}  // namespace

// --- Toasts

void Notify::ShowText(std::string_view english) { OnShowToast(ToastText(english)); }

void Notify::SomethingWrongShowToast() {
    OnShowToast(Localized("8_Toast/OOP_WRONG", "Oops! Something went wrong.\nPlease try again later."));
}

void Notify::UnlockAtLevel(int level) {
    std::string text = Localized("5_Inventory/UNLOCK_AT_LEVEL_X",
                                 "<size=64>Unlocks at <color=#FFFC3C>level {LEVEL}</color></size>");
    ReplaceAll(text, "{LEVEL}", std::to_string(level));
    OnShowToast(text);
}

void Notify::OnShowToast(const std::string& content, bool specialBg) {
    if (canShowToast_) {
        ToastCell& cell = FreeCell();
        cell.Owner().SetActive(true);
        cell.OnShow(Wrapped(content), specialBg);
        MakeRoomFor(cell);
        canShowToast_ = false;
        StartTask(OpenGate());
    } else if (toastQueue_.IsEmpty() || toastQueue_.PeekBack() != content) {
        toastQueue_.PushBack(content);
        if (!queueTask_.IsRunning()) queueTask_ = StartTask(ShowWaiting());
    }
}

Task Notify::OpenGate() {
    co_await RealSeconds(kPause);
    canShowToast_ = true;
}

Task Notify::ShowWaiting() {
    while (!toastQueue_.IsEmpty()) {
        co_await Until([this] { return canShowToast_; });
        OnShowToast(toastQueue_.PopFront());
    }
}

ToastCell& Notify::FreeCell() {
    if (listToast.empty()) listToast.push_back(Instantiate(*toastTemplate, toastCellParent));
    ToastCell& cell = *listToast.front();
    listToast.erase(listToast.begin());
    cell.Parent = this;
    return cell;
}

// Those still to be read move up.
void Notify::MakeRoomFor(ToastCell& cell) {
    constexpr float kGap = 20;
    Ui::LayOutNow(cell.Owner());
    const float step = Rect::Of(cell.Owner())->Area().height + kGap;
    for (GameObject* other : toastCellParent->Children()) {
        Rect& rect = *Rect::Of(*other);
        if (other == &cell.Owner()) rect.position.y = 0;
        else if (other->IsActive()) Tween::MoveRect(other, Axis::Y, rect.position.y + step, 0.2f).SetRealTime();
    }
}

// --- The notice

void Notify::OnShowPopup(const std::string& title, const std::string& content, Action actionBtnLeft,
                         const std::string& textBtnLeft, Action actionBtnRight, const std::string& textBtnRight) {
    txtTitle->text = title;
    txtPopup->text = content;
    const auto setUp = [](Button& button, Text& label, Action action, const std::string& text) {
        button.Owner().SetActive(bool(action));
        button.onClick.Clear();
        if (action) button.onClick.Add(std::move(action));
        label.text = text;
    };
    setUp(*btnLeft, *txtBtnLeft2, std::move(actionBtnLeft), textBtnLeft);
    setUp(*btnRight, *txtBtnRight2, std::move(actionBtnRight), textBtnRight);
    popupNotify->SetActive(true);
}

void Notify::OnShowPopup(const std::string& title, const std::string& content) {
    OnShowPopup(title, content, [this] { DisablePopup(); }, "Accept", {}, "");
}

void Notify::OnShowPopup(const std::string& content, Action actionBtnLeft, const std::string& textBtnLeft,
                         Action actionBtnRight, const std::string& textBtnRight) {
    OnShowPopup("NOTIFY", content, std::move(actionBtnLeft), textBtnLeft, std::move(actionBtnRight), textBtnRight);
}

void Notify::OnShowPopup(const std::string& content, Action action, const std::string& txt) {
    OnShowPopup("NOTIFY", content, std::move(action), txt, {}, "");
}

void Notify::NetworkNoticeShowPopup() {
    OnShowPopup(ToastText("No Internet Connection.<br>Connect To A Stable Network To Continue!"));
}

void Notify::DisablePopup() {
    if (canDisablePopUp) popupNotify->SetActive(false);
}

void Notify::NotifyFromServer(const SCNotifyFromServer& sc) {
    if (sc.type.empty()) return;
    const std::string type = UpperCase(sc.type), action = UpperCase(sc.action.actionType);
    const Action hide = [this] { DisablePopup(); };
    if (type == "OK_CANCEL") OnShowPopup(sc.title, sc.content, hide, "OK", hide, "Cancel");
    else if (type == "OK_ONLY_CAN_CLOSE") OnShowPopup(sc.title, sc.content, hide, "OK", {}, "");
    else if (type == "OK_ONLY_CANNOT_CLOSE") OnShowPopup(sc.title, sc.content, [] {}, "OK", {}, "");
    else return;
    if (action == "OPEN_URL") btnLeft->onClick.Add([url = sc.action.data] { Device::OpenLink(url); });
    else if (action == "QUIT_APP") btnLeft->onClick.Add(&FrameLoop::Quit);
}

}  // namespace talmo
