/*
 * Builds a ladder of numbered prizes that starts at the bottom and grows upwards. Milestones::Show
 * keeps the prizes and gives the list a callback, which works out index, number and state for each
 * row it is asked for. MilestoneRow then sets its look and shows its prize either as a chest or
 * item by item. A touch on the chest opens a bubble with the contents.
 */
#include "app/rewards/milestones.h"

#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "foundation/text/number_formatter.h"

namespace talmo {

DESCRIBE(MilestoneRow)
DESCRIBE(Milestones)

void MilestoneRow::Init(int number, State state, bool isFirst, const MultipleRewardData& reward) {
    struct Look {
        const char *index, *card, *letters;
    };
    static constexpr Look kLooks[]{{"milestone", "milestone_card", "on_blue"},
                                   {"milestone_next", "milestone_next_card", "on_orange"},
                                   {"milestone_received", "milestone_received_card", "on_green"}};
    // The state is the index, so the looks must stay in the order of the State values.
    const Look& look = kLooks[int(state)];
    if (indexBg) indexBg->style = look.index;
    if (card) card->style = look.card;
    rowIndexTmp->text = NumberFormatter::FormatWithComma(number);
    if (indexBg) rowIndexTmp->style = look.letters;
    if (tickObj) tickObj->SetActive(state == State::Received);
    if (rewardObj) rewardObj->SetActive(state != State::Received);
    for (GameObject* way : fillInside) way->SetActive(state != State::Ahead);
    if (fillOutside) fillOutside->SetActive(!isFirst);
    // Kept for a received row as well, since ViewReward reads it.
    reward_ = reward;
    if (state != State::Received) ShowRewards();
}

void MilestoneRow::ShowRewards() {
    const auto& all = reward_.rewardDatas;
    // Several rewards go into the chest if the row has one. Otherwise they fill the reward slots
    // in order, and those beyond the last slot aren't shown.
    const bool inChest = chest && all.size() > 1;
    if (chest) chest->Init(inChest ? &reward_ : nullptr, ChestState::Idle);
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const bool isShown = !inChest && i < all.size();
        rewards[i]->Owner().SetActive(isShown);
        if (isShown) rewards[i]->Init(all[i], "x");
    }
}

void MilestoneRow::ViewReward() {
    if (chest && reward_.rewardDatas.size() > 1) BubbleManager::ShowRewardBubble(chest->Owner(), reward_.rewardDatas);
}

void Milestones::Show(std::vector<MultipleRewardData> rewards, int reached, int step) {
    // Rows read this store when they are filled, so it must be in place before list->Init.
    rewards_ = std::move(rewards);
    const int count = int(rewards_.size());
    list->OnRow<MilestoneRow>([this, count, reached, step](MilestoneRow& row, int fromTop) {
        using enum MilestoneRow::State;
        // Row 0 is at the top and gets the last prize: of 25, it shows index 24 with the number 25
        // * step.
        const int index = count - 1 - fromTop;
        // With 4 reached, indices 0 to 3 are Received, 4 is Next and the rest are Ahead.
        row.Init((index + 1) * step, index < reached ? Received : index == reached ? Next : Ahead, index == 0,
                 rewards_[std::size_t(index)]);
    });
    list->Init(count);
    // Scrolls to the share reached, 4 of 25 being 0.16, and no further than 1. An empty ladder
    // takes 1 and avoids dividing by zero.
    list->SetDefaultScrollBarValue(count ? std::min(1.f, float(reached) / float(count)) : 1);
}

}  // namespace talmo
