/*
 * Fills the reward guide with pooled rows, drawing each from its index, the player's progress and
 * the controller's reward group. OnEnable gives the former rows back to the pool, spawns a new set
 * and starts ScrollToProgress. A row keeps its index, so that a later touch can look its group up
 * again.
 */
#include "events/pinball/screens/reward_row.h"

#include "app/rewards/reward_bubble.h"
#include "data/catalogue/item_config.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/style.h"
#include "events/pinball/rules/pin_ball_controller.h"
#include "events/pinball/screens/candy_opening.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(PinBallRewardRowUI)
DESCRIBE(PinBallRewardGuidePopup)

void PinBallRewardRowUI::Init(int index) {
    const int progress = PinBallController::Data().progress;
    index_ = index;
    // Parts that a row leaves unset are skipped.
    const auto show = [](const Ref<GameObject>& part, bool shown) {
        if (part) part->SetActive(shown);
    };
    rowIndexTmp->text = std::to_string(index + 1);
    // With progress 3, indices 0 to 2 are ticked and green, index 3 is orange, and those from 4 on
    // have no number background. The prize shows from index 3 on.
    show(tickObj, index < progress);
    indexBg->style = index == progress ? crIndexSpr : receivedIndexSpr;
    indexBg->Owner().SetActive(index <= progress);
    show(fillInside, index <= progress);
    show(fillOutside, index != 0);
    show(rewardObj, index >= progress);

    const auto group = PinBallController::GetPinBallRewardDatas(index);
    if (!group) return;
    // Exactly one reward gets the plain icon and quantity; any other number is shown as a candy.
    const bool isSingle = group->rewards.size() == 1;
    basicRw->SetActive(isSingle);
    chestRw->SetActive(!isSingle);
    if (isSingle) ShowSingle(group->rewards.front());
    else chestRwIcon->SetSkin(CandyOpening::SkinOf(group->candyType));
}

void PinBallRewardRowUI::ShowSingle(const PinBallRewardData& reward) {
    const auto type = RewardItemType(reward.type);
    // Balls are tested first, because they have their own picture and text and don't go through
    // ItemConfig.
    if (infGo) infGo->SetActive(!reward.IsBalls() && ItemConfig::IsTimeItem(type));
    rwIcon->sprite = Sprite::Get(reward.IsBalls() ? "pinball_ball" : ItemConfig::GetRewardItemSprite(type));
    rwQuantity->text = reward.IsBalls() ? "x" + std::to_string(reward.quantity)
                                        : ItemConfig::GetRewardItemQuantityString(type, reward.quantity, "x", "");
}

void PinBallRewardRowUI::ViewReward() {
    if (const auto group = PinBallController::GetPinBallRewardDatas(index_))
        BubbleManager::ShowRewardBubble(Owner(), group->GetListRewardData());
}

// --- The ladder -------------------------------------------------------------------------------------

void PinBallRewardGuidePopup::OnEnable() {
    SpawnPool& pool = PoolManager::Get("PB_GuideRw");
    // rows_ is emptied before the rows go back, so it keeps no reference to a row the pool may
    // hand out again.
    for (const auto& row : std::exchange(rows_, {})) pool.Despawn(row);
    for (int index = 0; index < PinBallController::GetMaxProgress(); ++index) {
        PinBallRewardRowUI* made = pool.Spawn(*row, rowContainer);
        made->Init(index);
        // Each new row goes before the earlier ones, which puts index 0 last.
        made->Owner().SetAsFirstSibling();
        rows_.push_back(made);
    }
    StartTask(ScrollToProgress());
}

Task PinBallRewardGuidePopup::ScrollToProgress() {
    // Rows spawned in this frame need to be laid out before a scroll position can refer to their
    // full height.
    co_await EndOfFrame();
    co_await EndOfFrame();
    // Progress 5 of 20 gives 0.25.
    scrollRect->SetNormalizedPosition({0, float(PinBallController::Data().progress) / float(PinBallController::GetMaxProgress())});
}

void PinBallRewardGuidePopup::ShowSample() {
    PinBallController::Data().progress = 5;
    OnShow();
}

}  // namespace talmo
