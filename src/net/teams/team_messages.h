/*
 * Describes the requests that the game sends about teams and the answers that come back. A request
 * is plain data under its wire name: the sender fills in the fields and calls Send. Team info and
 * the new random list arrive packed in a text field, and their OnData unpacks them before it tells
 * the listeners, while a search result already arrives as records. Only team info can change which
 * team the player belongs to.
 */
#pragma once
// What the game and the server say to each other about teams. Answers reach the screens through TeamEventManager.
#include "net/messages/gated_message.h"
#include "net/teams/team_data.h"

namespace talmo {

struct CSTeamCreate : CSMessageWaitLoginSuccess {  // the answer's message is the new team's code
    MESSAGE(CSTeamCreate, CSMessageWaitLoginSuccess, "cs_team_create")
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, name);
    FIELD(std::string, description);
    // A new team is open unless the sender says otherwise, whereas the same field in TeamData
    // starts out false.
    FIELD(bool, open) = true;
    FIELD(int, required_level) = 0;
};

struct CSEditTeamInfo : CSMessageWaitLoginSuccess {
    MESSAGE(CSEditTeamInfo, CSMessageWaitLoginSuccess, "cs_edit_team_info")
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, name);
    FIELD(std::string, description);
    FIELD(bool, open) = true;
    FIELD(int, required_level) = 0;
};

struct CSTeamInfoCompress : CSMessageWaitLoginSuccess {
    // A request sent with nothing filled in asks for the player's own team, which is how
    // Teams::AskForOwn uses it.
    MESSAGE(CSTeamInfoCompress, CSMessageWaitLoginSuccess, "cs_team_info_compress")
    FIELD(int, team_code) = 0;  // 0: the player's own
};

struct CSTeamJoinReq : CSMessageWaitLoginSuccess {
    MESSAGE(CSTeamJoinReq, CSMessageWaitLoginSuccess, "cs_team_join_req")
    FIELD(int, team_code) = 0;
};

PLAIN_REQUEST(CSTeamLeave, "cs_team_leave")

struct CSTeamSearch : CSMessageWaitLoginSuccess {
    MESSAGE(CSTeamSearch, CSMessageWaitLoginSuccess, "cs_team_search")
    FIELD(std::string, team_name);  // empty: any that the server suggests
};

PLAIN_REQUEST(CSTeamNewRandomListCompress, "cs_team_new_random_list_compress")
PLAIN_REQUEST(CSTeamRandomList, "cs_team_random_list_compress")

struct CSSetCoLeader : CSMessage {
    MESSAGE(CSSetCoLeader, CSMessage, "cs_set_co_leader")
    FIELD(int, member_code) = 0;
};

struct CSRemoveCoLeader : CSMessage {
    MESSAGE(CSRemoveCoLeader, CSMessage, "cs_remove_co_leader")
    FIELD(int, member_code) = 0;
};

struct CSTeamRemoveMember : CSMessageWaitLoginSuccess {
    MESSAGE(CSTeamRemoveMember, CSMessageWaitLoginSuccess, "cs_team_remove_member")
    FIELD(int, member_code) = 0;
};

// --- Answers

struct SCTeamInfoCompress : SCMessage {
    SERVER_MESSAGE(SCTeamInfoCompress, "sc_team_info_compress")
    FIELD(std::string, data);
    // Decides whether the answer may change the player's own membership. With it, code 0 means
    // that he has lost his team and another code that he is in that one; without it the answer is
    // only passed on.
    FIELD(bool, my_team) = false;
    void OnData() override;

    // No field of the message: OnData fills it before listeners get the message, and it keeps its
    // defaults when the text cannot be unpacked.
    TeamData team_info;  // what `data` holds
};

struct SCTeamNewRandomListCompress : SCMessage {
    SERVER_MESSAGE(SCTeamNewRandomListCompress, "sc_team_new_random_list_compress")
    FIELD(std::string, data);
    // Unpacks into TeamDataSort, the short form without members or description.
    void OnData() override;
};

struct SCTeamRandomList : SCMessage {
    SERVER_MESSAGE(SCTeamRandomList, "sc_team_random_list")
    FIELD(std::vector<TeamData>, team_infos);
    void OnData() override {}
};

struct SCTeamRandomListCompress : SCMessage {
    SERVER_MESSAGE(SCTeamRandomListCompress, "sc_team_random_list_compress")
    FIELD(std::string, data);
    void OnData() override {}
};

struct SCTeamSearch : SCMessage {
    SERVER_MESSAGE(SCTeamSearch, "sc_team_search")
    FIELD(std::vector<TeamData>, team_infos);
    void OnData() override;
};

}  // namespace talmo
