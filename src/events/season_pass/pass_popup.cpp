/*
 * Runs the main screen of the season pass: the header, the scrolling road of tiers, the field
 * below an ended pass and the bonus chest. The state lives in QuorellPass; the popup reads it,
 * draws it and asks for claims, and the pass events bring it up to date while it is open. OnCreate
 * wires the rows once, OnShow fills everything and scrolls to the current tier, and only on
 * arrival is that tier marked. Leaving an ended pass goes through OnCloseClick, which warns about
 * unclaimed rewards before the next pass is requested.
 */
#include "events/season_pass/pass_popup.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/claim_toast_reward.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/ui/group.h"
#include "engine/ui/scroll_view.h"
#include "events/season_pass/pass_offers.h"
#include "events/season_pass/pass_texts.h"
#include "foundation/time/system_real_time.h"
#include "net/events/event_runs.h"

namespace talmo {

DESCRIBE(QuorellPassPopup)
DESCRIBE(QuorellPassChestPanel)

using namespace ZeroZuzirizo_QuorellPass;
using QuorellPassConfig::kLastTier;

namespace {

// How it opens: the road runs past up to where the player stands.
constexpr float kPerTier = 0.1f, kShortest = 0.5f, kLongest = 1.5f;

void ShowRefusal() {
    // If claiming is possible in general, the failure lies elsewhere and the general message fits.
    // Otherwise the connection is named.
    const auto why = QuorellPass::CanClaimReward() ? ZeroZuzirizo_Shared::SomethingGoesWrong_PleaseTryAgain___()
                                                   : ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork();
    Notify::Instance().OnShowToast(why);
}

// What is shown of a reward: a thing that the player had already came as coins, the lives and the name show elsewhere.
std::vector<RewardData> Shown(const std::vector<RewardData>& rewards) {
    std::vector<RewardData> shown;
    for (const RewardData& reward : rewards) {
        const RewardItemType type = reward.GetRewardItemType();
        // Duplicates are tested first, so a name style that the player already had still shows up
        // as its coins instead of being dropped.
        if (reward.IsDuplicated()) shown.emplace_back(RewardItemType::Coin, GameConfigService::ExclusiveValue());
        else if (type != RewardItemType::MaxLive && type != RewardItemType::NameStyle) shown.push_back(reward);
    }
    return shown;
}

template <class Popup> void CloseIfOpen() {
    Popup& popup = Popups::Get<Popup>();
    if (popup.IsShowing()) popup.OnClose();
}

}  // namespace

// --- Opening and closing ------------------------------------------------------------------------------

void QuorellPassPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    infScroll->OnRow<QuorellPassLevelReward>([this](QuorellPassLevelReward& row, int tier) {
        // The list reuses its rows, so everything that depends on the tier is set each time a row
        // is bound. showsNow_ is read at that moment: a row that scrolls in during the opening run
        // has no mark, a later one does.
        row.free->onTap = row.premium->onTap = [this](QuorellPassReward& cell) { OnTap(cell); };
        row.onSkip = [this] { SkipLevel(); };
        row.Owner().name = "Tier " + std::to_string(tier);
        row.SetData(tier, showsNow_);
        row.Appear();
        // What a row has at its foot lies over the next one.
        const bool comesBelow = std::ranges::any_of(infScroll->Items(), [=](const auto& other) { return other->Index == tier - 1; });
        // If row 5 comes in while row 4 is in view, it goes to the back, under the foot of row 4.
        // If row 4 isn't there, the list is moving up, and row 5 goes to the front, over row 6.
        if (comesBelow) row.Owner().SetAsFirstSibling();
        else row.Owner().SetAsLastSibling();
    });
    chestPanel->onBuy = [this] { OnActiveClick(); };
}

void QuorellPassPopup::OnEnable() {
    ListenWhileEnabled(QuorellPass::OnGoldenActiveEvent, this, &QuorellPassPopup::OnGoldenActive);
    ListenWhileEnabled(QuorellPass::OnIncreaseKey, this, &QuorellPassPopup::OnIncreaseKeys);
    ListenWhileEnabled(QuorellPass::OnFinishedEvent, this, &QuorellPassPopup::OnFinished);
    ListenWhileEnabled(QuorellPass::OnQuitCurrentQuorellPassEvent, this, &QuorellPassPopup::OnQuit);
}

void QuorellPassPopup::OnShow() {
    InGamePopupBase::OnShow();
    // The flag is read and cleared at once, but the guide waits until the road has come to rest,
    // so isNew travels along in the arrival callback.
    const bool isNew = QuorellPass::ShowFirstTimeFlag();
    if (isNew) QuorellPass::SetShowFirstTimeFlag(false);
    // Both are reset before the list is filled, since binding a row reads showsNow_, and Refuse
    // and OnQuit keep quiet as long as leaves_ is set.
    leaves_ = showsNow_ = false;
    guide->Owner().SetActive(false);
    collectKeyTmp->text = CollectKeys();
    unlockQuorellPassTmp->text = YouCanActive();
    frame->Init(QuorellPassConfig::ToWear(RewardItemType::AvatarFrame).form);
    goldenName->SetData(DataManager::Instance().User().displayName, {QuorellPassConfig::ToWear(RewardItemType::NameStyle).form, -1});

    // A theme beyond the range falls back to the nearest end, so 15 gives the ground of 12.
    const int theme = std::clamp(QuorellPass::Data().theme, 0, 12);
    ground->style = "pass_ground_" + std::to_string(theme);
    key->sprite = Sprite::Get(QuorellPass::KeyPicture());
    ShowHeader();
    // This changes the height of the list, so it happens without a tween and before GoTo works out
    // where to scroll.
    ShowField(false);
    chestPanel->Show();

    const int tier = QuorellPass::Now().tier;
    const bool isFirst = !std::exchange(wasOpened_, true);
    // Tiers count from 0, hence one row more than kLastTier. The first opening starts at the top
    // and runs down; later ones start at the current tier, which is capped because the pass can be
    // past its last row.
    infScroll->Init(kLastTier + 1, isFirst ? 0 : std::min(tier, kLastTier));
    QuorellPassReward::MakeChests(int(infScroll->Items().size()), infScroll->Owner());
    const auto arrived = [this, isNew] {
        ShowSelecting();
        if (isNew) OnDetailClick();
    };
    // On the first opening, tier 3 would take 0.3 seconds and gets 0.5, tier 12 takes 1.2, and
    // from tier 15 on it stays at 1.5. Later openings jump there directly.
    GoTo(tier, isFirst ? std::clamp(kPerTier * float(tier), kShortest, kLongest) : 0, arrived);
}

void QuorellPassPopup::OnClose() {
    BubbleManager::HideRewardBubble();
    notice->Owner().SetActive(false);
    // Without this the arrival callback could still fire and open the guide on a closed popup.
    scrolling_.Kill();
    InGamePopupBase::OnClose();
}

void QuorellPassPopup::OnCloseClick() {
    QuorellPass::CheckExpired();
    // While the pass runs, or when nothing can be claimed at the moment, this is an ordinary
    // close. Only an ended pass that can still pay out is left for good, and only then is the next
    // one requested.
    if (!QuorellPass::CanClaimReward() || !QuorellPass::Data().IsExpired()) return OnClose();
    const auto leave = [this] {
        // Set first, so that a quit event raised while leaving finds it in OnQuit and returns
        // there, without a toast or a second close.
        leaves_ = true;
        EventRuns::Tell(*LiveEvents::Find(QuorellPass::Name));  // he has seen here how it ended
        QuorellPass::RequestJoinNewEvent();
        OnClose();
    };
    if (QuorellPass::GetUnclaimedRewards() == 0) return leave();
    auto& warning = Popups::Get<QuorellPassQuitWarningPopup>();
    warning.OnQuitClickCallback = leave;
    warning.OnShow();
}

void QuorellPassPopup::ShowSample() {
    // The sample is written into the shared pass data and then opened like a real pass. It ends in
    // 1'915'000 seconds, a little over 22 days.
    QuorellPassData& pass = QuorellPass::Data();
    pass.eventId = "0_sample";
    pass.goldenKeys = 62;
    pass.expired = SystemRealTime::EpochMilliseconds() + 1'915'000'000;
    pass.freeClaimed = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    OnShow();
}

// --- The header and what lies below the list ------------------------------------------------------------

void QuorellPassPopup::ShowHeader() {
    // When the time is up, CheckExpired is called. The redrawing is left to OnFinished, which
    // listens for the end of the pass.
    countdown->StartCountDown(QuorellPass::SecondsLeft(), [] { QuorellPass::CheckExpired(); });
    const QuorellPassConfig::Progress now = QuorellPass::Now();
    const bool isExpired = QuorellPass::Data().IsExpired(), isGolden = QuorellPass::Data().IsGolden();
    progressField->SetActive(!isExpired);
    endedEventField->SetActive(isExpired);
    levelTmp->text = std::to_string(now.CurrentLevelClamped());
    progress->SetValue(now.Share());
    // In spite of its name, keysLeft counts the keys already gathered in this tier: 3 of 10 reads
    // 3/10.
    levelProgressTmp->text = now.IsReachedMaxLevel() ? ZeroZuzirizo_Shared::UpString("Completed")
                                              : Words(std::to_string(now.keysLeft) + "/" + std::to_string(now.keysRequire));
    nextTierTmp->Owner().SetActive(!now.IsReachedMaxLevel());
    activateButton->SetActive(!isGolden);
    crown->SetActive(isGolden);
}

void QuorellPassPopup::ShowField(bool animated) {
    const bool isExpired = QuorellPass::Data().IsExpired();
    // Both buttons belong to an ended pass: one if there is something to claim, the other if the
    // premium track wasn't bought. With neither, the field slides out and the list gets its room
    // back.
    claimAllButton->SetActive(isExpired && QuorellPass::GetUnclaimedRewards() > 0);
    activateEndedButton->SetActive(isExpired && !QuorellPass::Data().IsGolden());
    const bool shows = claimAllButton->IsActiveSelf() || activateEndedButton->IsActiveSelf();
    Rect& field = *Rect::Of(*activateField);
    Rect& list = *Rect::Of(infScroll->Owner());
    // The share is how much of the field has come up. With a height of 200 and a share of 0.25,
    // the field stands at -150 and the bottom of the list at 50, so the two stay edge to edge.
    const auto place = [&list, &field](float share) {
        const float height = field.Height() * share;
        field.Owner().SetActive(share > 0);
        field.SetPosition({0, height - field.Height()});
        list.SetOffsets({list.OffsetMin().x, height}, list.OffsetMax());
    };
    // The start is read back from where the field stands, -150 of 200 giving 0.25. A tween that
    // was cut off thus goes on from there without a jump.
    const float from = 1 + field.position.y / field.Height(), to = shows ? 1 : 0;
    resizing_.Kill();
    if (!animated) return place(to);
    resizing_ = Tween::Share([=](float share) { place(from + (to - from) * share); }, 0.25f).SetTarget(this).SetRealTime();
}

// --- The road -------------------------------------------------------------------------------------------

std::vector<QuorellPassLevelReward*> QuorellPassPopup::Rows() const {
    std::vector<QuorellPassLevelReward*> rows;
    for (const auto& row : infScroll->Items()) rows.push_back(static_cast<QuorellPassLevelReward*>(row.Get()));
    // The list's items needn't be in the order of their tiers, and the unlocking in OnGoldenActive
    // runs from top to bottom.
    std::ranges::sort(rows, {}, [](const QuorellPassLevelReward* row) { return row->Index; });
    return rows;
}

// So that the tier stands in the middle of the view; past the last one, the chest does.
float QuorellPassPopup::PositionOf(int tier) {
    // With a view of 1000 and a content of 5000, a row at -1800 gives 1800 - 500 = 1300. Tiers
    // near the top end at 0, and the chest at 4000. If the content is shorter than the view, the
    // result is 0.
    const float view = infScroll->ViewportRt().Height(), content = infScroll->ContentRt().Height();
    const float middle = tier > kLastTier ? content : -infScroll->GetItemAnchoredPosOfIndex(tier).y;
    return std::clamp(middle - view / 2, 0.0f, std::max(0.0f, content - view));
}

void QuorellPassPopup::GoTo(int tier, float duration, std::function<void()> onArrival) {
    Rect& content = infScroll->ContentRt();
    const float to = PositionOf(tier);
    // The player's own scrolling is stopped and the earlier run killed before the new one starts.
    // Otherwise they would pull at the same content, and the earlier arrival would still be
    // called.
    infScroll->ScrollRect().Stop();
    scrolling_.Kill();
    scrolling_ = Tween::Sequence(this).SetRealTime();
    if (duration > 0) scrolling_.Insert(0, Tween::MoveRect(content, Axis::Y, to, duration).SetEase(Ease::InOutSine));
    else content.SetPosition({content.position.x, to});
    // The call comes 0.1 seconds after the movement, even when there was none, so onArrival never
    // runs inside GoTo itself.
    scrolling_.InsertCall(duration + 0.1f, std::move(onArrival));
}

void QuorellPassPopup::ShowSelecting() {
    // The flag is for rows that are bound later; those already in view are marked by the loop.
    showsNow_ = true;
    for (QuorellPassLevelReward* row : Rows())
        if (row->Index == QuorellPass::Now().tier) row->ShowNow();
}

void QuorellPassPopup::OnTap(QuorellPassReward& cell) {
    noticing_.Complete();  // what was said of another cell goes
    const bool isGolden = QuorellPass::Data().IsGolden();
    // The order matters. Completed means ready to claim here and comes first. The top premium cell
    // leads to the purchase, while a chest further down shows its contents even if the track isn't
    // bought. Other premium cells then offer the purchase, and what is still locked gets the
    // notice.
    if (cell.Status() == QuorellPassStatus::Completed) return ClaimCell(cell);
    if (cell.isPremium && cell.Tier() == 0) return OnActiveClick();
    if (cell.IsChest()) return BubbleManager::ShowRewardBubble(cell.Owner(), cell.Rewards().rewardDatas);
    if (cell.isPremium && !isGolden) return OnActiveClick();
    if (cell.Status() == QuorellPassStatus::Locking) ShowNotice(cell);
}

void QuorellPassPopup::ClaimCell(QuorellPassReward& cell) {
    std::vector<RewardData> rewards = QuorellPass::Claim(cell.Track(), cell.Tier());
    RewardPopup::fillCardPacks(rewards);  // other packs may be paid before they open
    // The cell is redrawn even when nothing came back, so after a refusal it also shows its real
    // status.
    cell.ShowStatus(true);
    if (rewards.empty()) return Refuse();
    toasts->OnClaimFrom(cell.Owner(), Shown(rewards));
    // Three rewards give a wait of 1.3 seconds. The list is captured by value, since the local one
    // is gone by then.
    Tween::Call(this, 1 + 0.1f * float(rewards.size()), [rewards] { RewardPopup::OpenCardPacks(rewards); }).SetRealTime();  // after the toasts
    // This may have been the last open reward of an ended pass, and then the button for claiming
    // all has to go.
    ShowField(true);
}

void QuorellPassPopup::Refuse() {
    if (!leaves_) ShowRefusal();  // otherwise the player has just been told that the pass is over
}

void QuorellPassPopup::ShowNotice(QuorellPassReward& cell) {
    Rect& bubble = *Rect::Of(notice->Owner());
    // The cell and the notice have different parents, so the centre goes through world coordinates
    // into those of the notice's parent. The notice sits 100 above it, 40 to the left for a
    // premium cell and 40 to the right for a free one.
    const Vec2 place = Rect::Of(*notice->Owner().Parent())->FromWorld(Rect::Of(cell.Owner())->WorldCenter());
    bubble.SetPosition(place + Vec2(cell.isPremium ? -40 : 40, 100));
    notice->OnShow();
    // A hide still pending from an earlier notice would cut this one short.
    noticing_.Kill();
    noticing_ = Tween::Call(notice, 2, [this] { notice->OnHide(); }).SetRealTime();
}

// --- What the player does -------------------------------------------------------------------------------

void QuorellPassPopup::OnDetailClick() { guide->OnShow(); }

void QuorellPassPopup::OnActiveClick() {
    if (!QuorellPass::Data().IsGolden()) Popups::Get<QuorellPassBuyV2Popup>().OnShow();
}

void QuorellPassPopup::SkipLevel() {
    // An ended pass has no tiers to skip, so the player is told so and the offer isn't opened.
    if (QuorellPass::Data().IsExpired()) return Notify::Instance().EventHasEndedShowToast();
    Popups::Get<QuorellPassSkipPopup>().OnShow();
}

void QuorellPassPopup::OnClaimAllClick() {
    const std::vector<RewardData> rewards = QuorellPass::ClaimAll();
    if (rewards.empty()) return Refuse();
    // Only the rows in view need this. The others read their status when they are bound.
    for (QuorellPassLevelReward* row : Rows()) row->Refresh(showsNow_);
    ShowField(true);
    MultipleRewardData all("", Shown(rewards));
    all.Collapse();
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.OnShow();
    popup.InitReward(all, ItemConfig::GetRewardTittle(RewardTitleType::None), RewardPopup::Layout::Grid, {.disAppearItems = true});
}

// --- What happens to the pass while it is open ------------------------------------------------------------

void QuorellPassPopup::OnGoldenActive() {
    ShowHeader();
    ShowField(true);
    chestPanel->ShowUnlocked();
    unlocking_.Kill();
    unlocking_ = Tween::Sequence(this).SetRealTime();
    float at = 0;
    // The premium cells open one after the other from above, at 0, 0.1, 0.2 seconds and so on.
    // Rows that come into view later get their state when they are bound.
    for (QuorellPassLevelReward* row : Rows()) {
        QuorellPassReward* cell = row->premium;
        unlocking_.Insert(at, Tween::Call(cell, 0, [cell] { cell->Unlock(); }));
        at += 0.1f;
    }
}

void QuorellPassPopup::OnIncreaseKeys(int, int) {
    ShowHeader();
    chestPanel->Show();
    // The mark goes from all rows before the road moves, and ShowSelecting puts it on the new tier
    // at the end of the run.
    showsNow_ = false;
    for (QuorellPassLevelReward* row : Rows()) row->Refresh(false);
    const int tier = QuorellPass::Now().tier;
    // The way is measured in rows from where the content stands now: 600 units with rows 200 high
    // are 3 rows and take 0.3 seconds. If the player has scrolled far off, it takes longer, up to
    // 1.5.
    const float way = std::abs(PositionOf(tier) - infScroll->ContentRt().position.y) / infScroll->itemSize.y;
    GoTo(tier, std::clamp(kPerTier * way, 0.3f, kLongest), [this] { ShowSelecting(); });
}

void QuorellPassPopup::OnFinished() {
    ShowHeader();
    ShowField(true);
    // The end of the pass changes more than the status, so the visible rows are filled anew with
    // their own tiers.
    for (QuorellPassLevelReward* row : Rows()) row->SetData(row->Index, showsNow_);
}

// Nothing was left to claim. What stands here belongs to a pass that is gone.
void QuorellPassPopup::OnQuit() {
    // Nothing to do if the player is leaving by himself or the popup isn't showing.
    if (leaves_ || !IsShowing()) return;
    leaves_ = true;
    // The popups that may lie over this one sell or ask about the same pass, so they go first.
    CloseIfOpen<QuorellPassSkipPopup>();
    CloseIfOpen<QuorellPassBuyV2Popup>();
    CloseIfOpen<QuorellPassQuitWarningPopup>();
    Notify::Instance().OnShowToast(EventHasEnded());
    OnClose();
}

// --- The bonus chest --------------------------------------------------------------------------------------

void QuorellPassChestPanel::Show() {
    const int steps = QuorellPass::Data().chestProgress, needed = QuorellPassConfig::LevelsRequirePerChest;
    const bool isGolden = QuorellPass::Data().IsGolden(), isReached = QuorellPass::Now().IsReachedMaxLevel();
    const bool canClaim = isReached && QuorellPass::HasFinalChestReward();
    detail->text = ZeroZuzirizo_Popup::CompleteLevel(std::to_string(needed), "");
    // A pop that is still running is brought to its end first, so the chest is back at full size
    // before it gets its new state.
    seq_.Complete();
    // Hint, progress and claim button exclude each other: the hint until the premium track is
    // bought and the last level reached, then the button if a chest is waiting, else the progress.
    hint->SetActive(!isGolden || !isReached);
    hintText->text = isGolden ? UnlockBonusChest() : BonusChestDetail();
    progress->Owner().SetActive(isGolden && isReached && !canClaim);
    // The bar stops at full even if there are more steps than one chest needs; the text gives both
    // numbers as they are.
    progress->SetValue(std::min(1.0f, float(steps) / float(needed)));
    progressText->text = std::to_string(steps) + "/" + std::to_string(needed);
    claimButton->SetActive(canClaim);
    glow->SetActive(isGolden && isReached);
    const MultipleRewardData closed("DiamondChest", {});
    chest->Init(&closed, canClaim ? ChestState::IdleAnim1 : ChestState::Idle);
}

void QuorellPassChestPanel::ShowUnlocked() {
    // Show has to come first, because it completes seq_; after the scaling had begun, it would end
    // it at once.
    Show();
    chest->Owner().SetLocalScale(0.5f);
    seq_ = Tween::Sequence(this).SetRealTime().Insert(0, Tween::Scale(chest, 1, 0.25f).SetEase(Ease::OutBack));
}

void QuorellPassChestPanel::OnClick() {
    // Without the premium track a tap leads to the purchase. With it, the bubble lists what the
    // chest can hold, of which it pays one.
    if (!QuorellPass::Data().IsGolden()) return onBuy();
    BubbleManager::ShowRewardBubble(chest->Owner(), QuorellPassConfig::QuorellChestRewardsList(), ChestPays::OneOfThem);
}

void QuorellPassChestPanel::OnClaimClick() {
    const std::optional<RewardData> reward = QuorellPass::OpenChest();
    if (!reward) {
        // Nothing was opened, so the player hears why, and the panel is drawn again from the
        // current state.
        ShowRefusal();
        return Show();
    }
    const MultipleRewardData bundle("DiamondChest", {*reward});
    chest->Init(&bundle, ChestState::Idle);
    RewardPopup& popup = Popups::Get<RewardPopup>();
    // The panel changes only once the reward popup is done, so the chest doesn't fall back to its
    // closed look behind it. The Ref covers a panel that is gone by then.
    popup.ShowThen([self = Ref(this)] { if (self) self->Show(); });
    popup.InitChestReward(*chest, ItemConfig::GetRewardTittle(RewardTitleType::Default));
}

}  // namespace talmo
