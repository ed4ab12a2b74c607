#pragma once
// Who may do what in a team, and what a team may be called.
#include "engine/core/words.h"
#include "net/claims/wish.h"
#include "net/teams/team_data.h"
#include "net/teams/team_messages.h"

namespace talmo {

// Of one player in one team, worked out anew for each team that shows.
struct TeamRights {
    int player = 0;
    bool isOwner = false, isCoOwner = false;

    static TeamRights Of(const TeamData& team, int player);
    bool CanEdit() const { return isOwner || isCoOwner; }
    bool CanChangeRole(const MemberData& member) const { return isOwner && member.code != player; }
    bool CanRemove(const MemberData& member) const {
        return member.code != player && (isOwner || (isCoOwner && member.role == TeamRole::Member));
    }
};

namespace TeamRules {

std::optional<Words> WrongWith(const std::string& name, const std::string& description);  // the first fault
std::string TidyName(std::string_view written);  // without blanks at its ends and double ones
int LevelInRange(int wanted);                    // required of members: what the player may choose
Words LastSeen(std::int64_t milliseconds);       // "Online: 3h ago"

// The fee is taken once, when the server has made the team; also when its answer got lost and the team shows up later.
struct Plan {
    int logo = 0;
    std::string name, description;
    bool isOpen = true;
    int requiredLevel = 0;
};
using OnDone = std::function<void(bool success, const std::string& message)>;  // no message: no answer
void Found(const Plan& plan, OnDone onDone);

// As the server tells it afterwards; its refusal counts only where that differs from what was wanted. One at a time.
void Leave(Wish::OnEnd onEnd);
bool IsLeaving();
void Save(CSEditTeamInfo& form, Wish::OnEnd onEnd);
bool IsSaving();

}  // namespace TeamRules
}  // namespace talmo
