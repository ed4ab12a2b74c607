#pragma once
// The entries of a ranking: players with their team, or teams. The player's own row stays in sight.
#include <algorithm>
#include <memory>

#include "app/rankings/player_row.h"
#include "net/boards/board_data.h"

namespace talmo {

class TeamAvatarUI;

class LBPlayerRow : public PlayerRow {
    COMPONENT(LBPlayerRow, PlayerRow);
    FIELD(Ref<TeamAvatarUI>, teamAvatar);  // may be missing, with the name
    FIELD(Ref<Text>, teamName);
    FIELD(Ref<Rect>, name);                // moves to the middle where there is no team
    FIELD(float, nameY) = 0;               // of a player in a team

    void Init(const PlayerLBDataNew& entry, const std::optional<MultipleRewardData>& reward = {});
};

class LBTeamRow : public RankRow {
    COMPONENT(LBTeamRow, RankRow);
    FIELD(Ref<Text>, txtName);
    FIELD(Ref<Text>, txtMembers);          // may be missing
    FIELD(Ref<TeamAvatarUI>, teamUI);

    int teamCode = -1;
    void Init(const LBTeamData& entry);
};

class BoardList : public Component {
    COMPONENT(BoardList, Component);
    FIELD(Ref<InfScroll>, list);
    FIELD(Ref<DetectElement>, ownRow);

    // The first ones may stand elsewhere, on a podium.
    template <class Row, class Entry, class Fill>
    void Show(const std::vector<Entry>& entries, const std::shared_ptr<Entry>& mine, int onPodium, Fill fill) {
        const auto rest = std::make_shared<const std::vector<Entry>>(entries.begin() + std::min<std::ptrdiff_t>(onPodium, std::ssize(entries)), entries.end());
        list->OnRow<Row>([=](Row& row, int index) {
            if (index >= 0 && index < std::ssize(*rest)) fill(row, (*rest)[std::size_t(index)]);
        });
        Begin(int(rest->size()), mine ? std::optional(mine->rank) : std::nullopt, onPodium);
        if (mine && ownRow->detectedElement) fill(*ownRow->detectedElement->template GetComponent<Row>(), *mine);
    }
    void Clear();
    void ToTop();

private:
    void Begin(int count, std::optional<int> ownRank, int onPodium);
};

}  // namespace talmo
