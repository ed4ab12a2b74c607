#pragma once
// Teams and their members, as the server tells of them.
#include "data/catalogue/reward_data.h"
#include "data/save/cosmetics.h"

namespace talmo {

struct MemberData {
    RECORD(MemberData)
    FIELD(int, code) = 0;
    FIELD(std::string, role);  // see TeamRole
    FIELD(int, level) = 0;
    FIELD(std::string, name);
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, helps_made) = 0;
    FIELD(int, helps_received) = 0;
    FIELD(int, contribution) = 0;
    FIELD(std::string, country_code);
    FIELD(int, frame_id) = 0;
    FIELD(std::int64_t, frame_expiration) = 0;  // epoch ms
    FIELD(NameStyleData, nameStyleData) = {0, 0};
    FIELD(std::int64_t, last_login) = 0;        // epoch ms
};

namespace TeamRole {
inline constexpr std::string_view Owner = "owner", CoOwner = "co-owner", Member = "member";
bool Is(std::string_view role, std::string_view which);  // whatever their case
}  // namespace TeamRole

struct TeamData {
    RECORD(TeamData)
    FIELD(int, code) = 0;  // 0: no team
    FIELD(int, owner_code) = 0;
    FIELD(int, avatar_id) = 0;  // its logo, from 0 on
    FIELD(std::string, name);
    FIELD(std::string, description);
    FIELD(int, num_member) = 0;
    FIELD(int, max_member) = 0;
    FIELD(int, contribution) = 0;
    FIELD(int, weekly_helps) = 0;
    FIELD(int, required_levels) = 0;
    FIELD(std::vector<MemberData>, member_infos);
    FIELD(bool, open) = false;       // or each who wants to join is asked about in its chat
    FIELD(bool, requested) = false;  // the player waits for their answer
    FIELD(int, teamLeagueRank) = 0;

    const MemberData* Find(int member) const;  // by code
};

struct TeamDataSort {
    RECORD(TeamDataSort)
    FIELD(int, code) = 0;
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, name);
    FIELD(int, num_member) = 0;
    FIELD(int, max_member) = 0;
};

struct TeamAction {
    RECORD(TeamAction)
    FIELD(int, code) = 0;
    FIELD(std::string, role);
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(std::string, name);
    FIELD(std::string, uuid);
    FIELD(std::int64_t, created_time) = 0;
    FIELD(std::string, action_type);
    FIELD(std::string, contents);
};

}  // namespace talmo
