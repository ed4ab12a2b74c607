/*
 * Keeps one shared bubble and fills it anew for whatever was touched. A request goes from
 * BubbleManager to the controller, which takes reward views from a pool, sizes the panel, places
 * it and only then lets Bubble grow. That order matters, since placing reads the size that filling
 * has set. After that OnUpdate watches for a touch elsewhere or a target that is gone. isShown_
 * turns false as soon as a close begins, while the bubble is still shrinking.
 */
#include "app/rewards/reward_bubble.h"

#include "app/audio/audio_manager.h"
#include "app/popups/popups_loader.h"
#include "engine/core/templates.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(Bubble)
DESCRIBE(BubbleController)
DESCRIBE(ChestRewardUI)

namespace {

constexpr const char* kPool = "RewardInsideChest";
constexpr float kPop = 0.15f;
constexpr float kGap = 34, kMargin = 24;  // to the thing, and to the edge of the screen

}  // namespace

// A hide still under way is stopped first, as its end would switch the bubble off again.
void Bubble::OnShow() {
    seq_.Kill();
    Owner().SetLocalScale(0);
    Owner().SetActive(true);
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::Info_Bubble);
    seq_ = Tween::Scale(this, 1, kPop).SetEase(popOutCurve).SetRealTime();
}

void Bubble::OnHide(std::function<void()> onHidden) {
    seq_.Kill();
    seq_ = Tween::Scale(this, 0, kPop).SetEase(popInCurve).SetRealTime().OnComplete([this, onHidden = std::move(onHidden)] {
        if (onHidden) onHidden();
        Owner().SetActive(false);
    });
}

// --------------------------------------------------------------------------------------------------

void BubbleController::ViewReward(GameObject& target, const std::vector<RewardData>& rewards, ChestPays pays) {
    // OnUpdate leaves touches on the target alone. If it closed the bubble on them, isShown_ would
    // be false by the time the click arrives here, and the bubble would open again.
    if (isShown_ && target_ == &target) return DeSelect();
    // Fill divides by the number of rows, which is 0 for an empty list.
    if (rewards.empty()) return;
    isShown_ = true;
    target_ = &target;
    Fill(rewards, pays);
    Place();
    bubble->OnShow();
}

void BubbleController::DeSelect(std::function<void()> onHidden) {
    isShown_ = false;
    bubble->OnHide(std::move(onHidden));
}

void BubbleController::OnUpdate() {
    if (!isShown_) return;
    const bool isGone = !target_ || !target_->IsActive();
    Rect* touched = isGone ? nullptr : Rect::Of(*target_);
    // A touch on the thing itself comes as its click.
    const bool wentElsewhere = Input::WentDown() && !(touched && touched->ContainsScreenPoint(Input::Position()));
    if (isGone || wentElsewhere) DeSelect();
}

void BubbleController::Fill(const std::vector<RewardData>& rewards, ChestPays pays) {
    SpawnPool& pool = PoolManager::Get(kPool);
    for (const auto& view : std::exchange(views_, {})) pool.Despawn(view);
    constexpr int kMostInOneRow = 4;
    const bool isSum = pays == ChestPays::All;  // which reads best in two rows at most
    const int count = int(rewards.size()), fullRows = (count + kMostInOneRow - 1) / kMostInOneRow;
    // Ten rewards that are all paid get 2 rows of 5; as a choice they get 3 rows, 4 wide. Rounding
    // up lets the last row be short: five make rows of 3 and 2.
    const int rows = isSum ? std::min(fullRows, 2) : fullRows, columns = (count + rows - 1) / rows;
    gridLayout->columns = columns;
    const Vec2 cells = gridLayout->cell + gridLayout->spacing;
    panel->SetSize(cells * Vec2(columns, rows) - gridLayout->spacing + gridLayout->padding.Sum());
    for (int i = 0; i < count; ++i) {
        RewardUI* view = pool.Spawn(*rewardTemplate, &gridLayout->Owner());
        view->Owner().SetSiblingIndex(i);
        view->Init(rewards[std::size_t(i)], "x");
        // With five in 3 columns a plus goes with the first, second and fourth.
        if (GameObject* plus = view->Owner().Find("Plus")) plus->SetActive(isSum && (i + 1) % columns != 0 && i + 1 < count);
        views_.push_back(view);
    }
}

// Above the thing, or below it where there is no room; the panel stays on the screen.
void BubbleController::Place() {
    Rect &screen = *GetComponent<Rect>(), &place = *bubble->GetComponent<Rect>();
    const RectArea all = screen.Area(), thing = Rect::Of(*target_)->AreaIn(screen);
    const Vec2 size = panel->Size();
    const bool above = thing.Top() + kGap + size.y + kMargin < all.Top();
    // The bubble stands on the edge of the thing, measured from the middle of the screen; panel
    // and tip are set relative to it.
    place.SetPosition({thing.Center().x - all.Center().x, (above ? thing.Top() : thing.y) - all.Center().y});
    // How far the panel's middle may be from the screen's: 216 for a panel of 600 on a width of
    // 1080. With the thing at 400 the panel shifts by -184 while the tip stays. A panel too wide
    // for its margins is centred.
    const float side = std::max(0.f, (all.width - size.x) / 2 - kMargin);
    const float x = std::clamp(place.position.x, -side, side) - place.position.x;
    const float up = above ? 1.f : -1.f;
    panel->SetPosition({x, up * (kGap + size.y / 2)});
    tip->SetPosition({0, up * kGap});
}

// --------------------------------------------------------------------------------------------------

namespace {

Ref<BubbleController> shared;

}  // namespace

void BubbleManager::ShowRewardBubble(GameObject& target, const std::vector<RewardData>& rewards, ChestPays pays) {
    if (!shared) shared = Templates::Create<BubbleController>("app/reward_bubble", &PopupsLoader::Instance().Owner());
    shared->ViewReward(target, rewards, pays);
}

void BubbleManager::HideRewardBubble() {
    if (shared && shared->IsShown()) shared->DeSelect();
}

void ChestRewardUI::Init(const MultipleRewardData& rewards, bool open, bool showBubble) {
    rewardData_ = rewards;
    showBubble_ = showBubble;
    if (icon) icon->sprite = open ? spOpen : spClose;
    if (viewBtn) viewBtn->interactable = showBubble;
}

void ChestRewardUI::ViewRewardInside() {
    if (showBubble_ && rewardData_.rewardDatas.size() > 1) BubbleManager::ShowRewardBubble(Owner(), rewardData_.rewardDatas);
}

}  // namespace talmo
