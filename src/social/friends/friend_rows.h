/*
 * Declares the rows that show another player and the two controllers that list them. FriendRow
 * draws what both kinds of row share, and each derived row adds its buttons and one callback to
 * its controller. The controllers own the data; a row keeps just the player's code and that
 * callback.
 */
#pragma once
// Players whom one looked for, and those who want to be friends.
#include "engine/ui/text_field.h"
#include "net/boards/friend_messages.h"

namespace talmo {

class AvatarUI;
class InfScroll;
class NameDisplay;
class PlayerNameController;

class FriendRow : public Component {
    COMPONENT(FriendRow, Component);
    FIELD(Ref<Text>, txtId);
    FIELD(Ref<NameDisplay>, nameDisplay);
    FIELD(Ref<PlayerNameController>, playerNameController);
    FIELD(Ref<AvatarUI>, avatar);

protected:
    void Show(int newCode, const std::string& name, int avatarId, const std::string& avatarUrl, int frame, std::int64_t frameExpiration,
              const NameStyleData& nameStyle);
    // Set by Show and sent with the row's request or answer, so Init has to come before any press.
    int code = 0;
};

class PlayerSearchRow : public FriendRow {
    COMPONENT(PlayerSearchRow, FriendRow);
    FIELD(Ref<GameObject>, btnAdd);
    FIELD(Ref<GameObject>, btnRequested);  // he was asked

    // onRequest is called without a check and must not be empty.
    void Init(const UserSearchFound& found, std::function<void()> onRequest);
    void OnSendFriendRequest();
    OPERATION(OnSendFriendRequest);

private:
    // Kept after use; the next Init replaces it.
    std::function<void()> onRequestCallBack_;
};

class PlayerRequestRow : public FriendRow {
    COMPONENT(PlayerRequestRow, FriendRow);

    void Init(const UserRequest& request, std::function<void()> onResponse);
    void OnResponseRequest(int accept);  // 1 or 0
    OPERATION(OnResponseRequest);

private:
    // Good for one answer: OnResponseRequest empties it, and Init sets it again.
    std::function<void()> onResponseCallBack_;
};

class FriendSearchController : public Component {
    COMPONENT(FriendSearchController, Component);
    FIELD(Ref<InfScroll>, infScroll);
    FIELD(Ref<GameObject>, hint);      // until somebody is found
    FIELD(Ref<Text>, myTxtID);
    FIELD(Ref<TextField>, nameOrIDInput);

    void ClickBtnSearch();
    OPERATION(ClickBtnSearch);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnFriendsSearchFound(const SCFriendsSearch& reply);
    // Rows find their entry by its index here, so each change of order or size needs the scroll to
    // be filled again.
    std::vector<UserSearchFound> listSearch_;
};

class FriendRequestController : public Component {
    COMPONENT(FriendRequestController, Component);
    FIELD(Ref<InfScroll>, infScroll);
    FIELD(Ref<GameObject>, nobody);

    // Has to be set before the first answer, because it is called without a check;
    // FriendsLeaderboard does so in its OnCreate.
    std::function<void()> onAnswered;  // the player's friends may have become more

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnFriendsRequest(const SCFriendRequests& reply);
    // top is the index at which the refilled list starts.
    void ShowList(int top = 0);
    std::vector<UserRequest> listRequest_;
};

}  // namespace talmo
