/*
 * Reads the team logos from the catalogue and draws the chosen one on a TeamAvatarUI, which also
 * keeps the team that ViewTeamInfo opens.
 */
#include "app/players/team_avatar_ui.h"

#include "engine/core/content.h"
#include "net/teams/team_event_manager.h"

namespace talmo {

DESCRIBE(TeamAvatarUI)
namespace {
const ContentKind logos("catalogue/team_logos.yaml", [](const std::string&) { TeamLogo::All(); });
}  // namespace

const std::vector<TeamLogo>& TeamLogo::All() {
    // Read at the first call and kept for the whole run.
    static const std::vector<TeamLogo> all = Content::Read<std::vector<TeamLogo>>("catalogue/team_logos.yaml");
    return all;
}

// A logo of a newer version shows as the first one.
void TeamAvatarUI::InitAvatar(int code, int avatarId, bool canView) {
    teamCode = code;
    canViewTeamInfo = canView;
    const std::vector<TeamLogo>& all = TeamLogo::All();
    // The cast makes a negative number huge, so -1 gives the first logo too. The catalogue must
    // hold at least one.
    const TeamLogo& logo = all[std::size_t(avatarId) < all.size() ? avatarId : 0];
    if (avatarIcon) avatarIcon->sprite = logo.picture;
    if (ground) ground->color = logo.bottom;
    if (light) light->color = logo.top;
}

void TeamAvatarUI::ViewTeamInfo() {
    if (canViewTeamInfo) Teams::View(teamCode);
}

}  // namespace talmo
