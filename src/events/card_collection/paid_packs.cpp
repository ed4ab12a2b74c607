/*
 * Draws the cards of a pack when the pack is granted, and keeps them in memory until a reward
 * popup shows them. Pay handles grants and FillIn serves the popup; both work on `paid`, which
 * runs from the oldest pack to the newest.
 */
#include "events/card_collection/paid_packs.h"

#include <algorithm>
#include <deque>

#include "app/rewards/reward_popup.h"
#include "data/catalogue/item_config.h"
#include "data/neighbours.h"
#include "events/card_collection/collection_controller.h"

namespace talmo::PaidPacks {
namespace {

constexpr std::size_t kMost = 200;  // nobody will ask for older ones

struct Paid {
    CardPackType colour;
    Pack cards;
};
std::deque<Paid> paid;

void Pay(const FeatureRewards::Grant& grant) {
    const CardPackType colour = ItemConfig::GetCardPackType(grant.reward.form);
    for (int i = 0; i < grant.reward.quantity; ++i) {
        // A chest may be about to open: the newest packs are its own.
        const auto place = FeatureRewards::isUnseen ? paid.begin() : paid.end();
        paid.insert(place, {colour, CollectionDataFunction::RandomCard(int(colour))});
        // A dropped pack loses only its showing, since RandomCard has already booked the cards.
        if (paid.size() > kMost) paid.pop_front();
    }
}

std::vector<Pack> TakeNewest(CardPackType colour, int count) {
    std::vector<Pack> packs;
    // Going backwards finds the newest first, and erasing at i doesn't shift the entries still to
    // be visited.
    for (std::size_t i = paid.size(); i-- > 0 && int(packs.size()) < count;) {
        if (paid[i].colour != colour) continue;
        packs.push_back(std::move(paid[i].cards));
        paid.erase(paid.begin() + std::ptrdiff_t(i));
    }
    // Back to the order of drawing: from A, B, C with a count of 2 the loop takes C, B and returns
    // B, C.
    std::ranges::reverse(packs);
    return packs;
}

const Fill<decltype(FeatureRewards::cardPacks)> pays(FeatureRewards::cardPacks, &Pay);
const Fill<decltype(RewardPopup::fillCardPacks)> fills(RewardPopup::fillCardPacks, &FillIn);
// Packs of a past edition must not turn up in the new one.
const SignalToken forgets = CollectionController::newEdition.Add([] { paid.clear(); });

}  // namespace

void FillIn(std::vector<RewardData>& rewards) {
    // The last reward is served first because it gets the newest packs. Rewards that have contents
    // are skipped, so a second call takes nothing for them.
    for (auto reward = rewards.rbegin(); reward != rewards.rend(); ++reward) {
        if (reward->GetRewardItemType() != RewardItemType::CardPack || reward->contents) continue;
        auto packs = TakeNewest(ItemConfig::GetCardPackType(reward->form), reward->quantity);
        if (!packs.empty()) reward->contents = std::make_shared<std::vector<Pack>>(std::move(packs));
    }
}

std::vector<Pack> Of(const RewardData& reward) {
    // The cast relies on FillIn, which stores exactly this type.
    return reward.contents ? *static_cast<const std::vector<Pack>*>(reward.contents.get()) : std::vector<Pack>();
}

}  // namespace talmo::PaidPacks
