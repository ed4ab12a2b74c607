/*
 * Pairs a recycled row with the list that holds its state. The list hands a row a member, a place,
 * the player's rights and itself; the row hands taps back through Select, so one member at most
 * has his actions open. Rows change members while scrolling, which is why the selection lives in
 * the list.
 */
#pragma once
// A team's members. A touch on one opens what may be done with him; leaders manage the team there.
#include "app/lists/inf_scroll.h"
#include "engine/ui/controls.h"
#include "social/team/team_rules.h"

namespace talmo {

class AvatarUI;
class PlayerNameController;
class TeamMemberList;

class TeamMemberUI : public RecyclableBase {
    COMPONENT(TeamMemberUI, RecyclableBase);
    FIELD(Ref<Box>, background);
    FIELD(std::vector<Ref<GameObject>>, ranks);  // badges of the first ones
    FIELD(Ref<Text>, txtRank);                   // for all others
    FIELD(Ref<AvatarUI>, avatar);
    FIELD(Ref<Text>, txtName);
    FIELD(Ref<PlayerNameController>, nameController);
    FIELD(Ref<Text>, txtRole);
    FIELD(Ref<Text>, txtLastLogin);
    FIELD(Ref<GameObject>, stats);
    FIELD(Ref<Text>, txtLevel);
    FIELD(Ref<Text>, txtHelps);
    FIELD(Ref<Text>, txtPoints);
    FIELD(Ref<GameObject>, interactPanel);
    FIELD(Ref<GameObject>, btnCoLeader);
    FIELD(Ref<Text>, txtCoLeader);
    FIELD(Ref<GameObject>, btnRemove);

    void Show(const MemberData& member, int place, const TeamRights& rights, TeamMemberList& list);
    void ShowActions(bool shown);
    int Code() const { return data_.code; }

    void BtnInteract();
    void BtnViewMemberInfo();
    void BtnMakeCoLeader();
    void BtnKickMember();
    OPERATION(BtnInteract);
    OPERATION(BtnViewMemberInfo);
    OPERATION(BtnMakeCoLeader);
    OPERATION(BtnKickMember);

private:
    void ShowRole();
    // Closes the panel, sends a Request about this row's member and runs onSuccess only after a
    // successful reply; a refusal shows the server's message.
    template <class Request> void Send(std::function<void()> onSuccess);

    MemberData data_;
    // Set by Show, which has to come before any tap, as the handlers use it without a test.
    Ref<TeamMemberList> list_;
};

class TeamMemberList : public Component {
    COMPONENT(TeamMemberList, Component);
    FIELD(Ref<InfScroll>, scroll);

    void Show(const TeamData& team);
    void Select(int member);  // again: closes; 0: none
    int Selected() const { return selected_; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnRemoved(const MemberData& member);
    void OnScroll(Vec2);
    void Fill(int from);

    std::vector<MemberData> members_;
    TeamRights rights_;
    // The selection is a member's code rather than an index, so it still fits after a refresh
    // changes the order.
    int team_ = 0, selected_ = 0;
};

}  // namespace talmo
