#pragma once
// For developers (`--show gallery/event_parts`): what events share, filled with made-up players and prizes.
#include "app/rankings/matched_group.h"
#include "app/rankings/player_row.h"
#include "app/rewards/milestones.h"
#include "app/rewards/stage_chest.h"

namespace talmo {

class EventPartsDemo : public Component {
    COMPONENT(EventPartsDemo, Component);
    FIELD(std::vector<Ref<StageChest>>, stages);
    FIELD(Ref<Ranking>, ranking);
    FIELD(Ref<Milestones>, ladder);
    FIELD(Ref<MatchedGroup>, group);

    void Join();
    OPERATION(Join);

protected:
    void OnStart() override;
};

}  // namespace talmo
