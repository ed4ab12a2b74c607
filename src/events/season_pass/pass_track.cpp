/*
 * Draws the rows of the season pass. SetData loads a tier from the config into a row and its two
 * cells, and ShowStatus paints what the player's record says about a cell. Refresh compares the
 * painted status with the record, so that only cells which changed are animated. Chest icons are
 * shared between cells through one pool for the whole file, so a cell that gets a tier without a
 * chest has to hand its icon back.
 */
#include "events/season_pass/pass_track.h"

#include "app/audio/audio_manager.h"
#include "app/buttons/button_ui_base.h"
#include "app/players/avatar_ui.h"
#include "app/rewards/chest_icon_rw.h"
#include "engine/core/templates.h"
#include "engine/picture/particles.h"
#include "engine/ui/group.h"
#include "foundation/text/number_formatter.h"

namespace talmo {

DESCRIBE(QuorellPassReward)
DESCRIBE(QuorellPassLevelReward)

namespace {

// Refs that have become empty are erased before the pool is counted or searched.
std::vector<Ref<ChestIconRW>> chests;  // hidden ones are free

constexpr float kPop = 0.2f;

Tween Pop(GameObject& object) {
    object.SetLocalScale(0);
    return Tween::Scale(object, 1, kPop).SetEase(Ease::OutBack).SetRealTime();
}

}  // namespace

// --- A cell -------------------------------------------------------------------------------------------

void QuorellPassReward::SetData(int tier) {
    tier_ = tier;
    rewards_ = QuorellPassConfig::Cell(Track(), tier);
    reward->Owner().SetActive(!IsChest());
    if (special) special->SetActive(IsSpecial());
    if (IsSpecial()) {
        frame->Init(QuorellPassConfig::ToWear(RewardItemType::AvatarFrame).form);
        lives->text = std::to_string(QuorellPassConfig::ToWear(RewardItemType::MaxLive).quantity);
        // An expired pass no longer raises the limit of lives, so their part of the special cell
        // is hidden.
        lives->Owner().Parent()->SetActive(!QuorellPass::Data().IsExpired());  // they go with the pass
        coins->text = NumberFormatter::FormatWithComma(QuorellPassConfig::ToWear(RewardItemType::Coin).quantity);
    }
    // The special cell has several rewards too, but shows them in a layout of its own. This comes
    // before ShowStatus, which sets up the chest that is held by then.
    if (IsChest() && !IsSpecial()) TakeChest();
    else GiveChestBack();
    // Relies on the table giving every cell at least one reward.
    if (!IsChest()) reward->Init(rewards_.rewardDatas[0], "x", true);
    ShowStatus(false);
}

void QuorellPassReward::MakeChests(int rowsInView, GameObject& place) {
    std::erase_if(chests, [](const Ref<ChestIconRW>& chest) { return !chest; });
    // Two tracks, and one chest tier in five: 7 rows in view give 2 * (7 / 5 + 1) = 4 icons.
    while (int(chests.size()) < 2 * (rowsInView / 5 + 1)) {
        chests.push_back(Templates::Create<ChestIconRW>("events/season_pass/chest", &place));
        chests.back()->Owner().SetActive(false);
    }
}

void QuorellPassReward::TakeChest() {
    if (chest_) return;
    std::erase_if(chests, [](const Ref<ChestIconRW>& chest) { return !chest; });
    // The icon's own flag counts, so one that merely sits in a hidden row is still taken. With
    // none to spare the pool grows.
    const auto spare = std::ranges::find_if(chests, [](const Ref<ChestIconRW>& chest) { return !chest->Owner().IsActiveSelf(); });
    chest_ = spare != chests.end() ? *spare
                                   : chests.emplace_back(Templates::Create<ChestIconRW>("events/season_pass/chest", &content->Owner()));
    chest_->Owner().SetParent(&content->Owner(), false);
    chest_->Owner().SetActive(true);
}

void QuorellPassReward::GiveChestBack() {
    // The ref is cleared along with hiding, as another cell may take the icon from then on.
    if (Ref<ChestIconRW> chest = std::exchange(chest_, {})) chest->Owner().SetActive(false);
}

void QuorellPassReward::Place() {
    // Only a claimable cell shows its button; its content shifts, and icon and quantity stand side
    // by side instead of one above the other.
    const bool isOpen = status_ == QuorellPassStatus::Completed;
    const auto at = [](Component& view, Vec2 place) { Rect::Of(view.Owner())->SetPosition(place); };
    at(*content, {0, isOpen ? 22 : 0});
    at(*reward->icon, isOpen ? Vec2(-54, 0) : Vec2(0, 16));
    at(*reward->txtQuantity, isOpen ? Vec2(72, 0) : Vec2(0, -44));
}

void QuorellPassReward::ShowStatus(bool animated) {
    using enum QuorellPassStatus;
    // Ends a running animation first, or it would go on changing the scales and angles set below.
    seq_.Complete();
    status_ = QuorellPass::StatusOf(Track(), tier_);
    const bool isClaimed = status_ == Claimed, canClaim = status_ == Completed;
    const bool isGolden = QuorellPass::Data().IsGolden();
    const std::string track = isPremium ? "pass_premium" : "pass_free";
    ground->style = isClaimed ? "pass_claimed" : canClaim ? track + "_ready" : track;
    content->alpha = isClaimed ? 0.55f : 1;
    ring->SetActive(canClaim);
    tick->SetActive(isClaimed);
    claimButton->SetActive(canClaim);
    lock->Owner().SetActive(isPremium && !isGolden);
    // Unlock leaves an open lock shrunk to nothing, so picture and scale are both put back for the
    // next use of the cell.
    lock->sprite = Sprite::Get("lock");
    lock->Owner().SetLocalScale(1);
    Place();
    if (chest_) chest_->Init(&rewards_, isClaimed ? ChestState::Open : ChestState::Idle);
    for (GameObject* mark : {tick.Get(), claimButton.Get()}) mark->SetLocalScale(1);
    // A locked cell has neither tick nor button to pop up.
    if (!animated || status_ == Locking) return;
    seq_ = Tween::Sequence(this).SetRealTime().Insert(0, Pop(isClaimed ? *tick : *claimButton));
    if (!isClaimed) return;
    tick->SetLocalEuler({0, 0, 60});
    seq_.Insert(0, Tween::Rotate(tick, Vec3(0), kPop).SetEase(Ease::OutBack));
}

void QuorellPassReward::Unlock() {
    // The record must already be golden here: ShowStatus then hides the lock, and the next lines
    // bring it back just to open and shrink away.
    ShowStatus(true);
    lock->Owner().SetActive(true);
    lock->sprite = Sprite::Get("open_lock");
    AudioManager::Instance().Play(AudioManager::SoundName::GetItem);
    if (unlockFx) unlockFx->Restart();
    Tween::Scale(lock, 0, 0.35f).SetEase(Ease::InBack).SetDelay(0.1f).SetRealTime();
}

// --- A row --------------------------------------------------------------------------------------------

void QuorellPassLevelReward::SetData(int tier, bool showsNow) {
    // The cells go first: Refresh takes the tier from the free one, and finds both statuses up to
    // date, so a row that scrolls in doesn't animate them.
    free->SetData(tier);
    premium->SetData(tier);
    number->text = std::to_string(tier);
    skipCost->text = std::to_string(QuorellPassConfig::GetSkipCost(tier));
    Refresh(showsNow);
}

void QuorellPassLevelReward::Refresh(bool showsNow) {
    const int current = QuorellPass::Now().tier, tier = free->Tier();
    for (QuorellPassReward* cell : {free.Get(), premium.Get()})
        if (QuorellPass::StatusOf(cell->Track(), tier) != cell->Status()) cell->ShowStatus(true);
    const bool isPassed = tier < current, isNow = tier == current;
    road->color = isPassed ? Color{1, 0.77f, 0.18f, 1} : Color{0, 0, 0, 0.4f};
    Rect::Of(road->Owner())->SetSize({32, isPassed ? 242 : 240});  // without a seam
    mark->style = isPassed ? "pass_mark_done" : isNow ? "pass_mark_now" : "pass_mark_next";
    number->style = isPassed ? "on_orange" : isNow ? "on_green" : "on_grey";
    Rect::Of(mark->Owner())->SetPosition({0, isNow ? 40 : 0});
    skipButton->Owner().SetActive(isNow && !QuorellPass::Data().IsExpired());
    // Ends the fade of ShowNow before the light is switched on or off for this tier.
    lighting_.Complete();
    now->Owner().SetActive(isNow && showsNow);
}

void QuorellPassLevelReward::Appear() {
    GameObject& row = Owner();
    Group& group = *row.GetComponent<Group>();
    // Killed, not completed, since the start values are set anew right below.
    appearing_.Kill();
    group.alpha = 0;
    row.SetLocalScale(0.75f);
    appearing_ = Tween::Sequence(this).SetRealTime()
        .Insert(0, Tween::Fade(row, 1, kPop / 2)).Insert(0, Tween::Scale(row, 1, kPop).SetEase(Ease::OutBack));
}

void QuorellPassLevelReward::ShowNow() {
    // The light fades in while its lines grow from zero width, the lower one a tenth of a second
    // after the upper.
    now->Owner().SetActive(true);
    now->alpha = 0;
    lighting_ = Tween::Sequence(this).SetRealTime().Insert(0, Tween::Fade(now, 1, 0.3f));
    for (GameObject* line : {upperLine.Get(), lowerLine.Get()}) {
        line->SetLocalScale({0, 1, 1});
        lighting_.Insert(line == upperLine.Get() ? 0 : 0.1f, Tween::Scale(line, Vec3(1), 0.35f).SetEase(Ease::OutCubic));
    }
}

}  // namespace talmo
