#pragma once
// A player in a ranking, and the whole ranking with the local player's own row always in sight:
//
//     - List: {use: app/ranking, Rect: {size: [1000, 900]}}
//
//     ranking->Show(players);
//
// A row with another look, such as the picture of what is counted, is a template that builds on app/player_row.
#include <optional>

#include "app/lists/detect_element.h"
#include "data/catalogue/reward_data.h"
#include "data/save/player_cards.h"
#include "engine/ui/style.h"
#include "engine/ui/text.h"

namespace talmo {

class AvatarUI;
class ChestIconRW;
class NameDisplay;
class PlayerNameController;
class RewardUI;

// What the rows of players and of teams share: the place, the score, and the look of one's own.
class RankRow : public Component {
    COMPONENT(RankRow, Component);
    FIELD(Ref<GameObject>, Container);               // what moves when rows change places
    FIELD(Ref<Text>, txtRank);
    FIELD(Ref<Image>, imgRank);                      // in place of the number
    FIELD(std::vector<Sprite>, ranksSpr);            // for the first places
    FIELD(Ref<Text>, txtScore);
    FIELD(std::vector<Ref<GameObject>>, othersLook);
    FIELD(std::vector<Ref<GameObject>>, myLook);
    FIELD(std::vector<Ref<Text>>, words);            // ink on paper, white on one's own row
    FIELD(std::vector<Ref<Text>>, softWords);        // the same in paler ink
    FIELD(ContentName<TextStyleNames>, othersWords) = "ink";
    FIELD(ContentName<TextStyleNames>, myWords) = "on_green";

    void ForceInitRank(int rank);  // from 1; below 0: far down

protected:
    void ShowScore(int score, bool isMine);
    const ContentName<TextStyleNames>& WordsStyle(bool isMine) const { return isMine ? myWords : othersWords; }
};

struct RankedPlayer {
    UserInfo player;
    int rank = 0;  // from 1
    int score = 0;
    std::optional<MultipleRewardData> reward = {};
};

class PlayerRow : public RankRow {
    COMPONENT(PlayerRow, RankRow);
    FIELD(Ref<Text>, txtId);
    FIELD(Ref<NameDisplay>, nameDisplay);
    FIELD(Ref<PlayerNameController>, playerNameController);
    FIELD(Ref<AvatarUI>, avatar);
    FIELD(Ref<RewardUI>, monoReward);    // a reward that comes in no chest
    FIELD(Ref<ChestIconRW>, rewardIcon);  // a touch tells what is in it
    FIELD(int, longestName) = 16;

    void Init(const RankedPlayer& player);
    void ViewProfile();
    void ViewRewardInside();
    OPERATION(ViewProfile);
    OPERATION(ViewRewardInside);

    static bool IsMe(const RankedPlayer& player);

private:
    void ShowReward(const std::optional<MultipleRewardData>& reward);
};

class Ranking : public Component {
    COMPONENT(Ranking, Component);
    FIELD(Ref<InfScroll>, list);
    FIELD(Ref<DetectElement>, ownRow);

    void Show(std::vector<RankedPlayer> players);  // opens at the local player's place

private:
    std::vector<RankedPlayer> players_;
};

}  // namespace talmo
