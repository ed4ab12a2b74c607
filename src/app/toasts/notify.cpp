/*
 * Shows short toasts and a notice popup, for the game itself and for messages from the server. A
 * toast appears at once if the gate is open and closes it for half a second; those that come
 * meanwhile wait in a queue that one task empties in order. Each new toast takes a free cell and
 * pushes the visible ones up. The notice popup is a single object that is set up anew for each
 * message, with one or two buttons.
 */
#include "app/toasts/notify.h"

#include <set>

#include "app/localization/texts.h"
#include "app/toasts/toast_cell.h"
#include "data/ids/build_constant.h"
#include "data/neighbours.h"
#include "engine/core/frame_loop.h"
#include "engine/core/http.h"
#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "engine/script/play_script.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rich_text.h"
#include "foundation/text/characters.h"
#include "net/account/login.h"
#include "net/sync/notice_messages.h"

namespace talmo {

DESCRIBE(Notify)

using ZeroZuzirizo_Shared::UpString;

namespace {

constexpr double TIME_RESHOW_TOAST = 0.5;  // seconds between two toasts
constexpr int TOAST_LIMIT_SIZE = 40;       // characters in a line

const Fill toastUnableToConnect(AppShell::toastUnableToConnect, [] {
    Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork());
});
const Fill toastNoInternet(AppShell::toastNoInternet, [] {
    Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::NoInternetConnection());
});
const Fill tellNothingIsSaved(AppShell::tellNothingIsSaved, [] {
    // The result tells the caller whether the player was told; without a Notify nobody was.
    if (Notify::IsNull()) return false;
    Notify::Instance().ShowText("Your progress can't be saved! Please free some space.");
    return true;
});
const Fill showNetworkNotice(Login::showNetworkNotice, [] { Notify::Instance().NetworkNoticeShowToast(); });

[[maybe_unused]] const SignalToken accountKnown = Login::OnAccountKnown.Add([](int code) {
    if (!Notify::IsNull()) Notify::Instance().TxtVer(std::to_string(code) + " A" + std::string(BuildConstant::AppVersion));
});
[[maybe_unused]] const SignalToken notice = SCNotifyFromServer::OnNotice.Add(
    [](const SCNotifyFromServer& notice) { Notify::Instance().NotifyFromServer(notice); });

// A long text breaks once, at the last blank that the first line can hold. Tags take no room.
std::string WithBreak(std::string text) {
    const std::u32string shown = RichText::Parse(text, true).letters;
    // The limit counts visible letters: 40 still fit on one line. A text that has a line break of
    // its own stays as it is.
    if (shown.size() <= TOAST_LIMIT_SIZE || shown.find(U'\n') != shown.npos) return text;
    std::size_t blank = text.npos;
    int letters = 0;
    // Here at counts bytes and letters counts what is seen. With blanks after 35 and 42 letters,
    // the loop stops at 40 and the break goes in at the first of them. Without a blank in that
    // range the text stays whole.
    for (std::size_t at = 0; at < text.size() && letters < TOAST_LIMIT_SIZE;) {
        // A '<' that no '>' follows is no tag and counts as a letter.
        const std::size_t end = text[at] == '<' ? text.find('>', at) : text.npos;
        if (end != text.npos) {
            at = end + 1;
            continue;
        }
        if (text[at] == ' ') blank = at;
        // Steps over a whole character, which may take several bytes in UTF-8, so that the count
        // stays right and no character is cut.
        at += NextCharacter(std::string_view(text).substr(at)).size();
        ++letters;
    }
    // The break goes before the blank, which stays in the text.
    if (blank != text.npos) text.insert(blank, "\n");
    return text;
}

Words Wrapped(const Words& content) {
    // The break is worked out from the text each time the words are made, not once for good, so it
    // fits whatever the content says then.
    return Words::Made([content = content]() mutable {
        content.Follow();
        return WithBreak(content);
    });
}

// As it is read, wherever its lines break.
std::string Read(const std::string& text) {
    std::u32string letters = RichText::Parse(text, true).letters;
    // Drops blanks and control characters alike, so "Not now" matches a toast that WithBreak has
    // split between the two words.
    std::erase_if(letters, [](char32_t letter) { return letter <= U' '; });
    return LettersToUtf8(letters);
}

// It comes up at once, or after those that were told before it.
const ScriptStep toast("toast $words", [](ScriptWords words) -> Task {
    if (Notify::IsNull()) throw ScriptFailure("nobody shows toasts here");
    // Seconds of unscaled time. Toasts come half a second apart, so the wanted one may have
    // several before it.
    constexpr double kPatience = 3;
    const double end = Time::UnscaledNow() + kPatience;
    // Gathers what was seen during the whole wait, without repeats; a failure names the first in
    // sorted order.
    std::set<std::string> others;
    for (;;) {
        for (const GameObject* cell : Notify::Instance().toastCellParent->Children()) {
            // An inactive cell may still hold the text of an earlier toast.
            if (!cell->IsActive()) continue;
            const std::string& text = cell->GetComponent<ToastCell>()->txtContent->text;
            if (Read(text) == Read(words.Text(0))) co_return;
            others.insert(text);
        }
        if (Time::UnscaledNow() >= end) throw ScriptFailure(others.empty() ? "no toast shows" : "it says '" + *others.begin() + "'");
        co_await NextFrame();
    }
});

}  // namespace

// --- Toasts

void Notify::ShowText(const std::string& english) { OnShowToast(ZeroZuzirizo_Toast::Refusal(english)); }

void Notify::SomethingWrongShowToast() { OnShowToast(ZeroZuzirizo_Toast::OOPWrong()); }
void Notify::UnlockAtLevel(int level) { OnShowToast(ZeroZuzirizo_Inventory::UnlockAtLevelX(level)); }

// Told A, B and B at the same moment, it shows A, queues B and drops the second B, since only the
// last in the queue is compared. A repeat of the toast on show is still queued if the queue is
// empty.
void Notify::OnShowToast(const Words& content, bool specialBg) {
    if (canShowToast_) {
        ToastCell& cell = FreeCell();
        cell.Owner().SetActive(true);
        cell.OnShow(Wrapped(content), specialBg);
        // Comes after OnShow, because the cell's height depends on its text.
        MakeRoomFor(cell);
        canShowToast_ = false;
        StartTask(OpenGate());
    } else if (toastQueue_.IsEmpty() || toastQueue_.PeekBack() != content) {
        toastQueue_.PushBack(content);
        // One task empties the queue; toasts added while it runs are picked up by its loop.
        if (!queueTask_.IsRunning()) queueTask_ = StartTask(ShowWaiting());
    }
}

Task Notify::OpenGate() {
    // Counted in real time, as the moves of the cells are, so toasts go on whatever the time scale
    // is.
    co_await RealSeconds(TIME_RESHOW_TOAST);
    canShowToast_ = true;
}

Task Notify::ShowWaiting() {
    while (!toastQueue_.IsEmpty()) {
        co_await Until([this] { return canShowToast_; });
        // The gate is open at this point, so the toast is shown and not queued again. Showing it
        // closes the gate, which makes the next round wait.
        OnShowToast(toastQueue_.PopFront());
    }
}

ToastCell& Notify::FreeCell() {
    // The list holds only free cells, and a new one is made when it has run out.
    if (listToast.empty()) listToast.push_back(Instantiate(*toastTemplate, toastCellParent));
    ToastCell& cell = *listToast.front();
    // Taken off the list so that the next toast doesn't get a cell that is still being read.
    listToast.erase(listToast.begin());
    cell.Parent = this;
    return cell;
}

// Those still to be read move up.
void Notify::MakeRoomFor(ToastCell& cell) {
    constexpr float kGap = 20;
    // The height is needed right now, with the new text in it, and not after the next regular
    // layout.
    Ui::LayOutNow(cell.Owner());
    const float step = Rect::Of(cell.Owner())->Area().height + kGap;
    // With a height of 80 the step is 100: the new cell goes to 0, and one at 100 moves to 200.
    // The move starts from the current position, so it has to be over before the next toast; it
    // takes 0.2 seconds, and toasts are at least 0.5 apart.
    for (GameObject* other : toastCellParent->Children()) {
        Rect& rect = *Rect::Of(*other);
        if (other == &cell.Owner()) rect.position.y = 0;
        else if (other->IsActive()) Tween::MoveRect(other, Axis::Y, rect.position.y + step, 0.2f).SetRealTime();
    }
}

// --- The notice

Words Notify::Notice() { return UpString("NOTIFY"); }

void Notify::OnShowPopup(const Words& title, const Words& content, Action actionBtnLeft,
                         const Words& textBtnLeft, Action actionBtnRight, const Words& textBtnRight) {
    txtTitle->text = title;
    txtPopup->text = content;
    const auto setUp = [](Button& button, Text& label, Action action, const Words& text) {
        // A button without an action is hidden, which is how callers ask for a popup with one
        // button. This is tested before the action is moved away below.
        button.Owner().SetActive(bool(action));
        // The popup is used again and again; without this a press would also run the actions of
        // earlier messages.
        button.onClick.Clear();
        if (action) button.onClick.Add(std::move(action));
        label.text = text;
    };
    setUp(*btnLeft, *txtBtnLeft2, std::move(actionBtnLeft), textBtnLeft);
    setUp(*btnRight, *txtBtnRight2, std::move(actionBtnRight), textBtnRight);
    popupNotify->SetActive(true);
}

void Notify::OnShowPopup(const Words& title, const Words& content) {
    // The empty action hides the right button.
    OnShowPopup(title, content, [this] { DisablePopup(); }, Words::Of("8_Toast/ACCEPT", "Accept"), {}, "");
}

void Notify::OnShowPopup(const Words& content, Action actionBtnLeft, const Words& textBtnLeft,
                         Action actionBtnRight, const Words& textBtnRight) {
    OnShowPopup(Notice(), content, std::move(actionBtnLeft), textBtnLeft, std::move(actionBtnRight), textBtnRight);
}

void Notify::OnShowPopup(const Words& content, Action action, const Words& txt) {
    OnShowPopup(Notice(), content, std::move(action), txt, {}, "");
}

void Notify::NetworkNoticeShowPopup() {
    OnShowPopup(ZeroZuzirizo_Toast::UpStringToast("No Internet Connection.<br>Connect To A Stable Network To Continue!"));
}

void Notify::DisablePopup() {
    // While canDisablePopUp is false, buttons that call this leave the popup open.
    if (canDisablePopUp) popupNotify->SetActive(false);
}

void Notify::NotifyFromServer(const SCNotifyFromServer& sc) {
    // A message with an empty type, or one not listed below, shows nothing.
    if (sc.type.empty()) return;
    // Both are compared in upper case, so the server may write them in any case.
    const std::string type = UpperCase(sc.type), action = UpperCase(sc.action.actionType);
    const Action hide = [this] { DisablePopup(); };
    // For the type that can't be closed, the left button gets an action that does nothing: it has
    // to be there for the button to show, but the popup stays.
    if (type == "OK_CANCEL") OnShowPopup(sc.title, sc.content, hide, UpString("OK"), hide, UpString("Cancel"));
    else if (type == "OK_ONLY_CAN_CLOSE") OnShowPopup(sc.title, sc.content, hide, UpString("OK"), {}, "");
    else if (type == "OK_ONLY_CANNOT_CLOSE") OnShowPopup(sc.title, sc.content, [] {}, UpString("OK"), {}, "");
    else return;
    // Added after OnShowPopup, which clears the button's listeners. The press then does both, the
    // popup's own action and this one. The link is copied, since the message may be gone by the
    // time of the press.
    if (action == "OPEN_URL") btnLeft->onClick.Add([url = sc.action.data] { Device::OpenLink(url); });
    else if (action == "QUIT_APP") btnLeft->onClick.Add(&FrameLoop::Quit);
}

}  // namespace talmo
