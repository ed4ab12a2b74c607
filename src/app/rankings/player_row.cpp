/*
 * Turns ranked players into rows and keeps the local player's own row in reach. Ranking::Show
 * stores the players, and the list then asks for rows by index, each of which PlayerRow::Init
 * fills from that store. Whether a row is one's own is decided by the player's code and sets its
 * look, word styles and name style. The rank and score part sits in RankRow, which other kinds of
 * rows can build on.
 */
#include "app/rankings/player_row.h"

#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "data/save/data_manager.h"
#include "foundation/text/number_formatter.h"

namespace talmo {

DESCRIBE(RankRow)
DESCRIBE(PlayerRow)
DESCRIBE(Ranking)

void RankRow::ForceInitRank(int rank) {
    // With three sprites, rank 3 shows the last picture and rank 4 the text "4". Zero and negative
    // ranks also take the text, and negative ones read "99+".
    const bool hasPicture = imgRank && rank >= 1 && rank <= std::ssize(ranksSpr);
    if (imgRank) imgRank->Owner().SetActive(hasPicture);
    if (hasPicture) imgRank->sprite = ranksSpr[std::size_t(rank - 1)];
    txtRank->Owner().SetActive(!hasPicture);
    txtRank->text = rank < 0 ? "99+" : std::to_string(rank);
}

void RankRow::ShowScore(int score, bool isMine) {
    txtScore->text = NumberFormatter::FormatWithComma(score);
    for (GameObject* look : othersLook) look->SetActive(!isMine);
    for (GameObject* look : myLook) look->SetActive(isMine);
    for (Text* text : words) text->style = WordsStyle(isMine);
    // The paler ink is for others' rows only; on one's own row these words look like the rest.
    for (Text* text : softWords) text->style = isMine ? WordsStyle(isMine) : "soft_ink";
}

bool PlayerRow::IsMe(const RankedPlayer& player) { return player.player.code == DataManager::Instance().User().code; }

void PlayerRow::Init(const RankedPlayer& ranked) {
    const UserInfo& player = ranked.player;
    const bool isMine = IsMe(ranked);
    ForceInitRank(ranked.rank);
    ShowScore(ranked.score, isMine);
    if (txtId) txtId->text = "ID: " + std::to_string(player.code);
    nameDisplay->Init(player.code, player.name, longestName);
    playerNameController->SetPlainStyle(WordsStyle(isMine));
    playerNameController->SetNameStyle(isMine, player.nameStyle);
    avatar->Init(player.code, player.avatarId, player.avatarUrl, player.frameId, player.frameExpiration);
    ShowReward(ranked.reward);
}

// A reward without a chest type shows its first item alone, if the row has a place for that. Any
// other reward goes to the chest icon. The one not used gets hidden, which matters because rows
// are filled again for other players.
void PlayerRow::ShowReward(const std::optional<MultipleRewardData>& reward) {
    const bool isSingle = reward && monoReward && !reward->rewardDatas.empty() &&
                          (reward->chestType.empty() || reward->chestType == "None");
    if (monoReward) monoReward->Owner().SetActive(isSingle);
    if (isSingle) monoReward->Init(reward->rewardDatas.front());
    if (rewardIcon) rewardIcon->Init(reward && !isSingle ? &*reward : nullptr, ChestState::Idle);
}

void PlayerRow::ViewProfile() { avatar->ShowInfoPopup(); }

void PlayerRow::ViewRewardInside() {
    if (rewardIcon) BubbleManager::ShowRewardBubble(rewardIcon->Owner(), rewardIcon->MultipleReward().rewardDatas);
}

void Ranking::Show(std::vector<RankedPlayer> players) {
    players_ = std::move(players);
    const auto me = std::ranges::find_if(players_, &PlayerRow::IsMe);
    const bool isIn = me != players_.end();
    // Equals the number of players when the local one isn't among them, so it may only be used
    // together with isIn.
    const int place = int(me - players_.begin());
    // Rows read players_ whenever they are asked for, so it has to be filled before the list
    // starts and must not shrink under it.
    list->OnRow<PlayerRow>([this](PlayerRow& row, int index) { row.Init(players_[std::size_t(index)]); });
    constexpr int kAbove = 2;  // in view before one's own
    // Place 11 opens the list at 9; places 0 to 2 open it at the top.
    list->Init(int(players_.size()), isIn ? std::max(0, place - kAbove) : 0);
    if (isIn || ownRow->detectedElement) ownRow->InitDetectedIndex(isIn ? place : 0, isIn);
}

}  // namespace talmo
