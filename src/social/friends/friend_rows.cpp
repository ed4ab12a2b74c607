/*
 * Fills the rows for found players and for friend requests, and runs the two lists that hold them.
 * A controller listens for the server's reply while it is enabled, copies the reply into its own
 * vector and tells the scroll how many rows there are; the scroll then asks for rows by index. A
 * pressed row calls back into its controller, which changes the vector, and the row sends the
 * message to the server itself. The vector therefore has to be right before the scroll is filled.
 */
#include "social/friends/friend_rows.h"

#include "app/lists/inf_scroll.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/ui/rich_text.h"
#include "net/account/player_requests.h"
#include "net/boards/leaderboard_event_manager.h"
#include "net/link/net_monobehavior.h"

namespace talmo {

DESCRIBE(FriendRow)
DESCRIBE(PlayerSearchRow)
DESCRIBE(PlayerRequestRow)
DESCRIBE(FriendSearchController)
DESCRIBE(FriendRequestController)
namespace {
LeaderBoardEventManager& Hub() { return LeaderBoardEventManager::Instance(); }
}  // namespace

// --- Rows

void FriendRow::Show(int newCode, const std::string& name, int avatarId, const std::string& avatarUrl, int frame,
                     std::int64_t frameExpiration, const NameStyleData& nameStyle) {
    constexpr int kLongestName = 16;
    code = newCode;
    txtId->text = "ID: " + std::to_string(code);
    nameDisplay->Init(code, name, kLongestName);
    // The first argument tells whether the row shows the player himself.
    playerNameController->SetNameStyle(code == DataManager::Instance().User().code, nameStyle);
    avatar->Init(code, avatarId, avatarUrl, frame, frameExpiration);
}

void PlayerSearchRow::Init(const UserSearchFound& found, std::function<void()> onRequest) {
    onRequestCallBack_ = std::move(onRequest);
    Show(found.code, found.displayName, found.avatar_id, found.avatar_url, found.frame_id, found.frame_expiratin, found.nameStyleData);
    // Any status other than None or Sent hides both buttons.
    btnAdd->SetActive(found.friend_status == int(FriendStatus::None));
    btnRequested->SetActive(found.friend_status == int(FriendStatus::Sent));
}

void PlayerSearchRow::OnSendFriendRequest() {
    btnAdd->SetActive(false);
    btnRequested->SetActive(true);
    // The callback marks the entry in the controller's list as Sent. Without it the row would
    // offer the button again when it is next filled from that list.
    onRequestCallBack_();
    CSSendRequest request;
    request.code = code;
    request.Send();
}

void PlayerRequestRow::Init(const UserRequest& request, std::function<void()> onResponse) {
    onResponseCallBack_ = std::move(onResponse);
    Show(request.code, request.displayName, request.avatar_id, request.avatar_url, request.frame_id, request.frame_expiration, request.nameStyleData);
}

void PlayerRequestRow::OnResponseRequest(int accept) {
    CSResponseRequest answer;
    answer.code = code;  // the row shows the next one as soon as this one is off the list
    answer.accept = accept;
    // The callback erases the entry and refills the list, which can call Init on this very row and
    // assign a new callback. Moving the old one out first keeps it alive while it runs and leaves
    // the new one in place afterwards.
    std::exchange(onResponseCallBack_, {})();
    answer.Send();
}

// --- Search

void FriendSearchController::OnCreate() {
    nameOrIDInput->onSubmit.Add([this](const std::string&) { ClickBtnSearch(); });
    infScroll->OnRow<PlayerSearchRow>([this](PlayerSearchRow& row, int index) {
        UserSearchFound& found = listSearch_[std::size_t(index)];
        // The index is captured and not the reference, so the entry is looked up in the vector at
        // the time of the press.
        row.Init(found, [this, index] { listSearch_[std::size_t(index)].friend_status = int(FriendStatus::Sent); });
    });
}

void FriendSearchController::OnEnable() {
    ListenWhileEnabled(Hub().FriendsSearch, this, &FriendSearchController::OnFriendsSearchFound);
    myTxtID->text = Words::Made([code = std::to_string(DataManager::Instance().User().code)] {
        return ReplacedAll(ZeroZuzirizo_LeaderBoard::MyID(code), "<color=white>", "");
    });
    // The vector is emptied together with the scroll, so no row can ask for an entry that has
    // gone.
    listSearch_.clear();
    infScroll->ResetAll();
    infScroll->Owner().SetActive(false);
    hint->SetActive(true);
}

void FriendSearchController::ClickBtnSearch() {
    if (nameOrIDInput->text.empty()) return Notify::Instance().ShowText("Name or ID can not be empty!");
    if (!NetMonobehavior::sessionActive) return Notify::Instance().UnConnectToServer();
    CSFriendsSearch request;
    request.search = nameOrIDInput->text;
    request.Send();
}

void FriendSearchController::OnFriendsSearchFound(const SCFriendsSearch& reply) {
    // An empty reply ends here: earlier results stay on screen, and the toast quotes what the
    // field holds now.
    if (reply.users.empty())
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::UserNotFoundToast(Literally(nameOrIDInput->text)));
    hint->SetActive(false);
    infScroll->Owner().SetActive(true);
    listSearch_ = reply.users;
    infScroll->ResetAll();
    infScroll->Init(int(listSearch_.size()));
}

// --- Requests

void FriendRequestController::OnCreate() {
    infScroll->OnRow<PlayerRequestRow>([this](PlayerRequestRow& row, int index) {
        row.Init(listRequest_[std::size_t(index)], [this, index] {
            // Runs for a refusal as well as for an acceptance, and before the answer is sent.
            onAnswered();
            // Erasing shifts the later entries, so the indices held by the rows are out of date
            // until ShowList fills them anew. With five requests, answering index 2 leaves four,
            // and the former index 3 becomes 2.
            listRequest_.erase(listRequest_.begin() + index);
            // CachingIndex is read before ShowList resets the scroll, so the list is refilled from
            // that index and not from 0.
            ShowList(infScroll->CachingIndex());
        });
    });
}

void FriendRequestController::OnEnable() {
    ListenWhileEnabled(Hub().GetFriendRequest, this, &FriendRequestController::OnFriendsRequest);
    // Requests from an earlier visit are dropped at once; the list stays empty until the reply
    // comes.
    listRequest_.clear();
    ShowList();
    CSFriendRequests().Send();
}

void FriendRequestController::OnFriendsRequest(const SCFriendRequests& reply) {
    listRequest_ = reply.users;
    ShowList();
}

void FriendRequestController::ShowList(int top) {
    nobody->SetActive(listRequest_.empty());
    infScroll->ResetAll();
    infScroll->Init(int(listRequest_.size()), top);
}

}  // namespace talmo
