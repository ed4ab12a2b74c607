#pragma once
// Packs that were paid in this run and still wait to be opened before the player's eyes. Their cards are his already.
#include <vector>

#include "data/catalogue/reward_data.h"
#include "events/card_collection/cards.h"

namespace talmo::PaidPacks {

using Pack = std::vector<CardRewardData>;

// Card packs among rewards that are about to be shown get the cards that were drawn for them. One that was paid without
// a word, because an answer came late, keeps its own: the newest packs of a colour are those that are shown now.
void FillIn(std::vector<RewardData>& rewards);
std::vector<Pack> Of(const RewardData& reward);  // empty before it was filled

}  // namespace talmo::PaidPacks
