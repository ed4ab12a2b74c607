/*
 * Holds what the game shows of others: a full profile, a shorter player entry, a team and a
 * compact card. They are plain data with defaults of zero or empty text, so an untouched field
 * can't be told from a real zero. The compact card names the same facts differently, such as
 * frameId for avatar_frame, and nothing here converts one record into another.
 */
#pragma once
// Other players and teams, as server replies show them.
#include "data/save/cosmetics.h"

namespace talmo {

struct UserBasicInfo {
    RECORD(UserBasicInfo)
    FIELD(int, code) = 0;
    FIELD(std::string, displayName);
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, team_avatar) = 0;
    FIELD(std::string, team_name);
    FIELD(int, team_code) = 0;
    FIELD(int, level) = 0;
    FIELD(std::string, created_day);
    FIELD(std::string, country_code);
    FIELD(int, firstTryWins) = 0;
    FIELD(int, star) = 0;
    FIELD(int, helpsMade) = 0;
    FIELD(int, helpsReceived) = 0;
    FIELD(int, quorellRaceWin) = 0;
    FIELD(int, starTourWin) = 0;
    FIELD(int, duelWin) = 0;
    FIELD(int, friend_status) = 0;
    FIELD(int, avatar_frame) = 0;
    FIELD(int, online) = 0;
    FIELD(std::int64_t, avatar_frame_expiration) = 0;  // epoch ms
    FIELD(NameStyleData, nameStyleData) = {0, 0};
};

// Its fields are a subset of those in UserBasicInfo, with the same names, types and defaults. Keep
// the two in step when one of them changes.
struct PlayerSortData {
    RECORD(PlayerSortData)
    FIELD(int, code) = 0;
    FIELD(std::string, displayName);
    FIELD(int, avatar_id) = 0;
    FIELD(std::string, avatar_url);
    FIELD(int, level) = 0;
    FIELD(std::string, country_code);
    FIELD(int, avatar_frame) = 0;
    FIELD(int, online) = 0;
    FIELD(std::int64_t, avatar_frame_expiration) = 0;
    FIELD(NameStyleData, nameStyleData) = {0, 0};
};

struct TeamBasicInfo {
    RECORD(TeamBasicInfo)
    FIELD(int, teamCode) = 0;
    FIELD(std::string, teamName);
    FIELD(int, teamAvatar) = 0;
    FIELD(int, numOfMembers) = 0;
    FIELD(int, maxMembers) = 0;
};

// The compact card of duel and leaderboard lists.
struct UserInfo {
    RECORD(UserInfo)
    FIELD(int, code) = 0;
    FIELD(std::string, name);
    FIELD(int, avatarId) = 0;
    FIELD(std::string, avatarUrl);
    FIELD(int, frameId) = 0;
    FIELD(std::int64_t, frameExpiration) = 0;
    FIELD(NameStyleData, nameStyle) = {0, 0};

    // Has to be spelled out: the constructor below would otherwise take away the implicit one, and
    // an empty card could no longer be made.
    UserInfo() = default;
    UserInfo(int code, std::string name, int avatarId, std::string avatarUrl, int frameId,
             std::int64_t frameExpiration, NameStyleData nameStyle)
        : code(code), name(std::move(name)), avatarId(avatarId), avatarUrl(std::move(avatarUrl)),
          frameId(frameId), frameExpiration(frameExpiration), nameStyle(nameStyle) {}
};

}  // namespace talmo
