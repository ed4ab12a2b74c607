/*
 * Draws one box of the endless treasure, which has two faces: near for the box whose turn it is,
 * far for those still locked. InitData sets everything at once, and the animations then lead from
 * one state to the next: ComeNear swaps the faces, PlayUnlock makes the box current,
 * PlayBuySuccess lets it vanish. Since they leave alpha, scale and active objects changed, a box
 * goes through InitData again before it can show other data.
 */
#include "events/endless_treasure/endless_treasure_box.h"

#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "data/catalogue/item_config.h"
#include "engine/picture/particles.h"
#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(RewardUIEndless)
DESCRIBE(EndlessTreasureFace)
DESCRIBE(EndlessTreasureBox)

Words RewardUIEndless::GetQuantityString(RewardItemType type, int quantity, const std::string& prefix) const {
    return ItemConfig::GetRewardItemQuantityStringCollapsed(type, quantity, prefix, "", true);
}

// Few things have room to be large.
static float GetItemScaleFloat(std::size_t things) { return things == 1 ? 1.1f : things == 3 ? 0.9f : 1.f; }

void EndlessTreasureFace::Init(const EndlessTreasureItemData& data) {
    const MultipleRewardData chest(std::string(NameOf(data.chestType)), data.rewards);
    // Either the chest or the single rewards are shown. With a chest all reward places are hidden;
    // otherwise rewards beyond the number of places aren't drawn.
    chestIconRw->Init(data.IsChestReward() ? &chest : nullptr, ChestState::IdleAnim1);
    for (std::size_t i = 0; i < rewardUIList.size(); ++i) {
        const bool isShown = !data.IsChestReward() && i < data.rewards.size();
        rewardUIList[i]->Owner().SetActive(isShown);
        if (isShown) rewardUIList[i]->Init(data.rewards[i], "x");
    }
    // Counted from the data, not from the places shown: one reward gives 1.1, three give 0.9, any
    // other number 1.
    things->SetLocalScale(GetItemScaleFloat(data.rewards.size()));
    price->text = data.GetLocalizePrice();
}

void EndlessTreasureBox::InitData(EndlessTreasureItemData data, bool isCurrent) {
    data_ = std::move(data);
    isCurrent_ = isCurrent;
    RefreshUI_Force();
}

void EndlessTreasureBox::RefreshUI_Force() {
    // PlayBuySuccess may still be running and would go on shrinking the box that is set up here.
    taken_.Kill();
    // A price decides the ground before the turn does: a paid box looks the same whether current
    // or not, a free one changes when unlocked.
    const bool isPaid = data_.condition != ETCondition::Free;
    ground->style = isPaid ? "endless_paid_box" : isCurrent_ ? "endless_free_box" : "endless_closed_box";
    // Both faces are filled, though one is hidden, so ComeNear can fade to the other without any
    // data.
    for (const auto& face : {near, far}) face->GetComponent<EndlessTreasureFace>()->Init(data_);
    near->alpha = isCurrent_ ? 1 : 0;
    far->alpha = isCurrent_ ? 0 : 1;
    near->Owner().SetActive(isCurrent_);
    far->Owner().SetActive(!isCurrent_);
    goldGlow->SetActive(isCurrent_);
    lock->SetActive(!isCurrent_);
    lock->SetLocalScale(1);
    tick->SetActive(false);
    // Undoes the end of PlayBuySuccess, which leaves the whole box at scale 0.
    Owner().SetLocalScale(1);
}

// Follows isCurrent_, which PlayUnlock switches and ComeNear doesn't. After ComeNear alone this
// still gives the far face.
EndlessTreasureFace& EndlessTreasureBox::Face() const { return *(isCurrent_ ? near : far)->GetComponent<EndlessTreasureFace>(); }

void EndlessTreasureBox::StandAt(const Rect& place) {
    Rect& rect = *Rect::Of(Owner());
    rect.SetPosition(place.position);
    rect.SetSize(place.size);
}

Tween EndlessTreasureBox::MoveTo(const Rect& place, float duration, const Curve& curve) {
    // Returned unfinished, so the caller can join it with other tweens and choose its clock.
    return Tween::Sequence(this)
        .Insert(0, Tween::MoveRect(this, place.position, duration).SetEase(curve))
        .Insert(0, Tween::Resize(this, place.size, duration).SetEase(curve));
}

Tween EndlessTreasureBox::ComeNear(float duration) {
    // One after the other, not across each other: with a duration of 0.4 the far face fades out
    // until 0.2 and the near one in from 0.2 to 0.4. The near one has to be active from the start,
    // and the far one is switched off only at the end.
    return Tween::Sequence(this)
        .InsertCall(0, [this] { near->Owner().SetActive(true); })
        .Insert(0, Tween::Fade(far, 0, duration / 2))
        .Insert(duration / 2, Tween::Fade(near, 1, duration / 2))
        .InsertCall(duration, [this] { far->Owner().SetActive(false); });
}

void EndlessTreasureBox::PlayShow() {
    Owner().SetLocalScale(0);
    Tween::Scale(this, 1, 0.25f).SetEase(Ease::OutQuad).SetRealTime();
}

void EndlessTreasureBox::PlayBuySuccess() {
    constexpr float kStep = 0.2f;
    tick->SetActive(true);
    tick->SetLocalScale(0);
    tick->SetLocalEuler({0, 0, 60});
    // In steps of 0.2 s: the face fades, the tick turns upright as it grows from 0.2 to 0.4, it
    // stands for one step, and from 0.6 to 0.8 the whole box shrinks away.
    taken_ = Tween::Sequence(this).SetRealTime();
    taken_.Insert(0, Tween::Fade(near, 0, kStep))
        .Insert(kStep, Tween::Scale(tick, 1, kStep).SetEase(Ease::OutBack))
        .Insert(kStep, Tween::Rotate(tick, Vec3(0), kStep).SetEase(Ease::OutBack))
        .Insert(3 * kStep, Tween::Scale(this, 0, kStep).SetEase(Ease::InBack));
}

void EndlessTreasureBox::PlayUnlock() {
    isCurrent_ = true;
    // A paid box keeps its ground, as in RefreshUI_Force.
    if (data_.condition == ETCondition::Free) ground->style = "endless_free_box";
    goldGlow->SetActive(true);
    unlockFx->Play();
    // The lock swells briefly, shrinks to nothing and is switched off after 0.22 s. Its scale
    // stays 0 until RefreshUI_Force sets it back.
    Tween::Sequence(this).SetRealTime().Append(Tween::Scale(lock, 1.3f, 0.08f)).Append(Tween::Scale(lock, 0, 0.14f)).OnComplete([this] {
        lock->SetActive(false);
    });
}

void EndlessTreasureBox::OnChestClick() {
    // The bubble hangs on the chest of the face in view; single rewards are already visible and
    // need none.
    if (data_.IsChestReward()) BubbleManager::ShowRewardBubble(Face().chestIconRw->Owner(), data_.rewards);
}

}  // namespace talmo
