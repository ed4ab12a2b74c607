/*
 * Shows requests one after the other in a single popup and closes once for all of them. Accept
 * shows the first and queues later ones; Show picks chest, circle or grid and builds the views and
 * showSeq_. OnClose goes on to the next request or ends in Leave, by way of Vanish where rewards
 * are to disappear. Leave joins the actions of all callers into one pair and puts the opening of
 * card packs before them. callers_ and shown_ tie each request to its views.
 */
#include "app/rewards/reward_popup.h"

#include "app/audio/audio_manager.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_places.h"
#include "app/widgets/des_fx.h"
#include "data/catalogue/item_config.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(RewardPopup)

namespace {

constexpr const char* kPool = "RewardItem";
constexpr float kWordsGrow = 0.3f, kVanish = 0.5f;

bool IsCardPack(const RewardUI& view) { return view.Data().GetRewardItemType() == RewardItemType::CardPack; }

}  // namespace

// --- Requests -------------------------------------------------------------------------------------

RewardPopup& RewardPopup::Present(const std::vector<RewardData>& rewards, RewardTitleType title, const RewardExtras& extras) {
    return PresentBundle({"", rewards}, title, extras);
}

RewardPopup& RewardPopup::PresentBundle(const MultipleRewardData& bundle, RewardTitleType title, const RewardExtras& extras) {
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.OnShow();
    popup.InitReward(bundle, ItemConfig::GetRewardTittle(title), Layout::Circle, extras);
    return popup;
}

RewardPopup& RewardPopup::PresentChest(ChestIconRW& chest, RewardTitleType title, const RewardExtras& extras) {
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.OnShow();
    popup.InitChestReward(chest, ItemConfig::GetRewardTittle(title), extras);
    return popup;
}

void RewardPopup::InitReward(const MultipleRewardData& reward, const Words& title, Layout layout, const RewardExtras& extras) {
    chestPreGetRw_ = nullptr;
    disAppearItems_ = extras.disAppearItems;
    Accept({reward, layout, title, extras});
}

void RewardPopup::InitChestReward(ChestIconRW& chestPreGetRw, const Words& title, const RewardExtras& extras) {
    const auto& rewards = chestPreGetRw.MultipleReward().rewardDatas;
    const bool hasCards = std::ranges::count(rewards, RewardItemType::CardPack, &RewardData::GetRewardItemType) > 0;
    // The icon and the choice to vanish serve the request on show, so one that has to wait leaves
    // them alone here.
    if (!isShowing_) {
        chestPreGetRw_ = &chestPreGetRw;
        disAppearItems_ = extras.disAppearItems || hasCards;
    }
    Accept({chestPreGetRw.MultipleReward(), Layout::Funnel, title, extras});
}

void RewardPopup::Accept(RewardPopupData request) {
    // Done on the request's own copy before it is queued or shown, so the views, and later the
    // packs taken from them, carry the cards.
    fillCardPacks(request.reward.rewardDatas);
    // The actions now standing in the popup belong to the newest caller so far. They are put away
    // before the next entry is added, or they would go to the wrong one.
    KeepActions();
    callers_.emplace_back();
    // Only bundle, layout and title wait; a queued request is shown with default extras.
    if (isShowing_) return waiting_.push_back({request.reward, request.layout, request.title});
    isShowing_ = true;
    shown_ = 0;
    Show(request);
}

void RewardPopup::KeepActions() {
    if (callers_.empty()) return;
    callers_.back().before = std::exchange(beforOnClose, {});
    callers_.back().after = std::exchange(onCloseAction, {});
}

// The views are hidden rather than returned to the pool, because their caller's action at the last
// close may need them. Emptying rewardUIs_ keeps ClearViews from despawning them when the next
// request shows.
void RewardPopup::KeepViews() {
    if (shown_ < 0) return;
    for (const auto& view : rewardUIs_)
        if (view) view->Owner().SetActive(false);
    callers_[std::size_t(shown_)].views = std::exchange(rewardUIs_, {});
}

// Each finds its own rewards in the popup, so that all that was shown flies.
void RewardPopup::AnswerCallers() {
    KeepActions();
    callers_[std::size_t(std::exchange(shown_, -1))].views = rewardUIs_;
    const auto callers = std::make_shared<std::vector<Caller>>(std::exchange(callers_, {}));
    // The last caller's views stay in rewardUIs_; those of the others are listed here so that
    // ClearViews returns them to the pool.
    for (std::size_t i = 0; i + 1 < callers->size(); ++i)
        earlierViews_.insert(earlierViews_.end(), (*callers)[i].views.begin(), (*callers)[i].views.end());
    // RewardUIs() gives each action its own caller's views. The loop ends with the last caller,
    // which leaves rewardUIs_ as it was.
    beforOnClose = [this, callers] {
        for (Caller& caller : *callers) {
            rewardUIs_ = caller.views;
            if (caller.before) caller.before();
        }
    };
    onCloseAction = [callers] {
        for (Caller& caller : *callers)
            if (caller.after) caller.after();
    };
}

void RewardPopup::ShowNext() {
    const RewardPopupData next = std::move(waiting_.front());
    waiting_.pop_front();
    // Comes before shown_ moves on, as the views belong to the request just seen.
    KeepViews();
    ++shown_;
    // Vanish may have switched touches off before this request arrived.
    contentCanvasGroup->blocksTouches = true;
    Show(next);
}

// --- Showing --------------------------------------------------------------------------------------

void RewardPopup::OnShow() {
    for (const auto& part : {&background->Owner(), backLight.Get()}) part->SetActive(true);
    InGamePopupBase::OnShow();
}

void RewardPopup::OnShowWithNoBackground() {
    for (const auto& part : {&background->Owner(), backLight.Get()}) part->SetActive(false);
    InGamePopupBase::OnShow();
}

void RewardPopup::ClearViews() {
    for (auto* views : {&rewardUIs_, &earlierViews_}) {
        for (const auto& view : std::exchange(*views, {})) {
            if (!view) continue;
            // A view goes back at full size and without tweens, or old ones could go on moving it
            // for its next user.
            view->Owner().SetLocalScale(1);
            Tween::KillAll(view);
            PoolManager::Get(kPool).Despawn(view);
        }
    }
    for (const auto& one : std::exchange(beams_, {})) Destroy(one);
}

ChestReward* RewardPopup::PrepareChests(const std::string& chestType) {
    ChestReward* serving = nullptr;
    for (const auto& chest : chestRewards) {
        if (!chest) continue;
        const bool serves = chest->HasType(chestType);
        chest->Owner().SetActive(serves);
        if (!serves) continue;
        chest->InitSkin(chestType);
        chest->SetSpeed(1);
        serving = chest;
    }
    return serving;
}

void RewardPopup::Show(const RewardPopupData& request) {
    showSeq_.Kill();
    closeSeq_.Kill();
    ClearViews();
    for (const auto& button : {continueBtn, continueBtn2}) button->SetActive(false);
    skipBtn->SetActive(true);
    ChestReward* chest = PrepareChests(request.reward.chestType);
    for (const auto& [words, text] : {std::pair(titleTmp, &request.title), {detailTmp, &request.extras.detail}}) {
        words->Owner().SetLocalScale(0);
        words->Owner().SetActive(!text->empty());
        words->text = *text;
    }
    showSeq_ = Tween::Sequence(this).SetRealTime();
    const int count = int(request.reward.rewardDatas.size());
    // A chest has places for 1 to 10 rewards. A circle takes at most three, so four with
    // Layout::Circle come in a grid, as does Funnel without a chest.
    if (chest && count >= 1 && count <= RewardPlaces::kMost) ShowChest(request, *chest);
    else {
        showSeq_.InsertCall(0.1f, [this] { onCheer.Raise(); });
        if (request.layout == Layout::Circle && count >= 1 && count <= 3) ShowCircle(request);
        else ShowGrid(request);
    }
}

RewardUI& RewardPopup::AddView(const RewardData& reward, GameObject& parent) {
    RewardUI& view = *PoolManager::Get(kPool).Spawn(*dynamicReward, &parent);
    view.Owner().SetAsLastSibling();
    view.Init(reward, "x", true);
    rewardUIs_.push_back(&view);
    return view;
}

void RewardPopup::ShowGrid(const RewardPopupData& request) {
    const auto& rewards = request.reward.rewardDatas;
    constexpr std::size_t kMany = 13;
    gridRwContainer->spacing = {48, rewards.size() < kMany ? 96.f : 0.f};
    const float scale = rewards.size() == 1 ? 2.f : 1.f;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        RewardUI& view = AddView(rewards[i], gridRwContainer->Owner());
        view.Owner().SetLocalScale(0);
        showSeq_.Insert(0.04f * float(i), Tween::Scale(view, scale, 0.3f).SetEase(scaleItemCurve));
    }
    GrowWords(0);
    // The grid doesn't wait for its sequence: the button is there while the rewards still grow.
    ShowContinue(request.extras.isButtonContinue);
}

void RewardPopup::ShowCircle(const RewardPopupData& request) {
    const auto& rewards = request.reward.rewardDatas;
    const bool isSkin = rewards.front().GetRewardItemType() == RewardItemType::Skin;
    // Multiplies the scale set in Throw: a single reward ends at 1.3 times 1.7, or 2.21, a single
    // skin at 3, and two or three at 1.5 times 1.1, or 1.65.
    circleRwContainer->SetLocalScale(rewards.size() > 1 ? 1.5f : isSkin ? 1.f : 1.3f);  // up to three have the whole screen
    GrowWords(0.1f);
    // The sequence outlives the caller's request, so the lambda takes a copy.
    showSeq_.Insert(0, Throw(rewards, RewardPlaces::InCircle(int(rewards.size()), circleRadius), *circleRwContainer, startRewardInChestPos, 0))
        .OnComplete([this, request] { Shown(request); });
}

void RewardPopup::ShowChest(const RewardPopupData& request, ChestReward& chest) {
    const std::vector<RewardData> rewards = RewardPlaces::PlaceCards(request.reward.rewardDatas);
    const std::vector<Vec2> places = Fitted(RewardPlaces::Around(int(rewards.size()), {radius, offsetArc}));
    chest.InitRect(chestPreGetRw_ ? chestPreGetRw_->Spine() : nullptr);
    const Tween opening = chest.Open();
    // Rewards leave 0.4 s after the opening ends, but at 1.4 s at the latest: an opening of 0.8 s
    // gives 1.2, one of 2 s gives 1.4.
    const float thrown = std::min(opening.Duration() + 0.4f, 1.4f);
    for (std::size_t i = 0; i < places.size(); ++i) AddBeam(places[i], thrown + delay * float(i));
    showSeq_.Insert(0, opening)
        .Insert(thrown, Throw(rewards, places, *chestRwContainer, startRewardInChestPos, flyDuration))
        .OnComplete([this, request] { Shown(request); });
    GrowWords(thrown);
}

// The outermost places may lie beyond a narrow or low screen.
std::vector<Vec2> RewardPopup::Fitted(std::vector<Vec2> places) const {
    constexpr Vec2 kAround{115, 150};  // what a reward takes on each side
    const RectArea title = head->AreaIn(*chestRwContainer->GetComponent<Rect>());
    // Room to each side of the middle and up to the title's lower edge. A title 1000 wide with
    // that edge at 700 leaves 385 by 550.
    const Vec2 room = Vec2(title.width / 2, title.y) - kAround;
    Vec2 fits(1);
    // The tightest place sets one factor per axis for all, so the arcs keep their order; an x of
    // 550 in a room of 385 gives 0.7. Starting from 1 never enlarges, and the lower limit of 1
    // avoids dividing by 0 for a place straight above.
    for (const Vec2& place : places) fits = glm::min(fits, room / glm::max(glm::abs(place), Vec2(1)));
    for (Vec2& place : places) place *= fits;
    return places;
}

// Builds a sequence of its own, so the caller picks its start. It needs at least one reward and a
// place for each. With a flight of 0 the rewards grow at their places, and `from` has no effect.
Tween RewardPopup::Throw(const std::vector<RewardData>& rewards, const std::vector<Vec2>& places, GameObject& parent, Vec2 from,
                         float flight) {
    const std::size_t count = rewards.size();
    const bool isSkin = rewards.front().GetRewardItemType() == RewardItemType::Skin;
    const float scale = count == 1 ? (isSkin ? 3.f : 1.7f) : count < 5 ? 1.1f : 1.f;
    const float arrives = std::max(flight, scaleDuration);
    Tween thrown = Tween::Sequence(this).SetRealTime();
    for (std::size_t i = 0; i < count; ++i) {
        RewardUI& view = AddView(rewards[i], parent);
        const Vec3 start(from, 0), end(places[i], 0), way = end - start;
        view.Owner().SetLocalScale(0);
        view.Owner().SetLocalPosition(flight > 0 ? start : end);
        const float at = delay * float(i);
        // Up and outwards, as out of a fountain.
        const Bezier arc{start + way * Vec3(0.1f, 0.75f, 0), end + Vec3(way.x * -0.3f, 70, 0), end};
        if (flight > 0) thrown.Insert(at, Tween::MoveLocal(view, std::vector{arc}, flight).SetEase(showItemCurve));
        // The calls hold a Ref and test it, as a view may be gone when its turn comes.
        thrown.Insert(at, Tween::Scale(view, scale, scaleDuration).SetEase(scaleItemCurve))
            .InsertCall(at, [i, view = Ref<RewardUI>(&view), arrives] {
                if (!AudioManager::IsNull())
                    AudioManager::Instance().SetPitchAndPlay(AudioManager::SoundName::GetItem, 1 + 0.06f * float(i));
                if (view) view->CountUp(arrives + 0.3f);
            })
            .InsertCall(arrives + at + 0.1f, [view = Ref<RewardUI>(&view)] {
                if (view) view->RunIdleAnimation();
            });
    }
    // Leaves a moment to look before the button comes or the popup closes.
    return thrown.AppendPause(0.75f);
}

void RewardPopup::AddBeam(Vec2 to, float at) {
    if (!beam) return;
    GameObject* made = Instantiate(*beam, beam->Parent());
    beams_.push_back(made);
    made->SetSiblingIndex(beam->SiblingIndex());  // behind the chest
    made->GetComponent<Rect>()->size.y = glm::length(to);
    // The beam lies along y, so a place straight up, at 90 degrees, needs no turn, and one to the
    // right needs -90. It grows over the same time and curve as its reward flies.
    made->SetLocalEuler({0, 0, glm::degrees(std::atan2(to.y, to.x)) - 90});
    made->SetLocalScale({1, 0, 1});
    made->SetActive(true);
    showSeq_.Insert(at, Tween::Scale(made, 1, flyDuration).SetEase(showItemCurve));
}

void RewardPopup::GrowWords(float at) {
    for (const auto& words : {titleTmp, detailTmp})
        showSeq_.Insert(at, Tween::Scale(words, 1, kWordsGrow).SetEase(scaleItemCurve));
}

void RewardPopup::Shown(const RewardPopupData& request) {
    // The value is only tested against 0, not used as a time.
    if (request.extras.autoSkip != 0) OnClose();
    else ShowContinue(request.extras.isButtonContinue);
}

void RewardPopup::ShowContinue(bool second) {
    (second ? continueBtn2 : continueBtn)->SetActive(true);
    skipBtn->SetActive(false);
}

void RewardPopup::Skip() {
    // The chests keep a speed of their own, so both are set. The next request builds a new
    // sequence, and PrepareChests sets its chest back to 1.
    showSeq_.SetSpeed(timeScale);
    for (const auto& chest : chestRewards)
        if (chest) chest->SetSpeed(timeScale);
}

void RewardPopup::OpenCardPacks(const std::vector<RewardData>& rewards, std::function<void()> onClosed) {
    std::vector<CardPack> packs;
    for (const RewardData& reward : rewards)
        if (reward.GetRewardItemType() == RewardItemType::CardPack) packs.push_back({reward, {}});
    // Called even when there are no packs, so that onClosed still reaches the hook, which then
    // gets an empty list.
    openCardPacks(packs, std::move(onClosed));
}

bool RewardPopup::HasCards() const {
    return std::ranges::any_of(rewardUIs_, [](const auto& view) { return view && IsCardPack(*view); });
}

// --- Closing --------------------------------------------------------------------------------------

void RewardPopup::OnClose() {
    // While the rewards vanish a second close is ignored; it would list the same card packs twice.
    if (!IsShowing() || closeSeq_.IsActive() || IsOnWayOut()) return;
    for (const auto& view : rewardUIs_) {
        if (!view) continue;
        view->StopIdleAnimation();
        // The position is read now, while the view still stands there. The list grows over all
        // requests until the last close.
        if (IsCardPack(*view)) cardPacks_.push_back({view->Data(), view->Owner().Position()});
    }
    if (!waiting_.empty()) ShowNext();
    else if (disAppearItems_) Vanish();
    else Leave();
}

// Card packs stay where they are: they are opened from there.
void RewardPopup::Vanish() {
    contentCanvasGroup->blocksTouches = false;
    closeSeq_ = Tween::Sequence(this).SetRealTime();
    const auto shrink = [this](TweenTarget what) { closeSeq_.Insert(0, Tween::Scale(what, 0, kVanish).SetEase(Ease::InBack)); };
    for (const auto& view : rewardUIs_) {
        if (!view || !view->Owner().IsActive() || IsCardPack(*view)) continue;
        shrink(view);
        closeSeq_.InsertCall(0.4f, [this, view] {
            if (view) vanishFx->ShowFx(&view->Owner());
        });
    }
    shrink(titleTmp);
    shrink(detailTmp);
    closeSeq_.InsertCall(0.6f, [this] { Leave(); });
}

void RewardPopup::Leave() {
    closeSeq_ = {};
    if (!waiting_.empty()) return ShowNext();  // it came while the rewards vanished
    // HandOnCards wraps the joined actions, so it comes second, and both come before the base
    // class closes.
    AnswerCallers();
    HandOnCards();
    for (const auto& chest : chestRewards)
        if (chest) chest->Owner().SetActive(false);
    for (const auto& one : std::exchange(beams_, {})) Destroy(one);
    InGamePopupBase::OnClose();
}

// The callers hear of the close once the cards have been seen, too.
void RewardPopup::HandOnCards() {
    if (cardPacks_.empty()) return;
    // Both actions are taken out and handed to the hook as one. An onCloseAction left in place
    // could run before the packs are done.
    auto closed = [before = std::exchange(beforOnClose, {}), after = std::exchange(onCloseAction, {})] {
        if (before) before();
        if (after) after();
    };
    beforOnClose = [packs = std::exchange(cardPacks_, {}), closed = std::move(closed)] { openCardPacks(packs, closed); };
}

void RewardPopup::OnCompleteClose() {
    isShowing_ = false;
    // Requests that came after Leave were queued, since isShowing_ was still true. shown_ is -1
    // then, so ShowNext starts at 0 with the first of the new callers.
    if (waiting_.empty()) return;
    isShowing_ = true;
    OnShow();
    ShowNext();
}

void RewardPopup::ShowSample() {
    OnShow();
    const auto reward = [](RewardItemType type, int quantity, int form = 0) { return RewardData(type, quantity, form); };
    using enum RewardItemType;
    // In a popup just opened this one shows and the other four wait: the full ten of a chest, a
    // bundle of two, a circle of three, and eleven, which are too many for a chest.
    InitReward({"WoodenChest",
                {reward(Coin, 12500), reward(Magnet, 2), reward(Lightning, 1), reward(CardPack, 1), reward(Freeze, 1),
                 reward(Compass, 1), reward(LivesUnlimited, 90)}},
               ZeroZuzirizo_Shared::UpString("Level Treasure"));
    MultipleRewardData ten{"DiamondChest", {}};
    for (RewardItemType type : {Coin, Magnet, Lightning, CardPack, Freeze, Compass, LivesUnlimited, SpeedUp, Chrono, SizeUp})
        ten.rewardDatas.push_back(reward(type, type == Coin ? 100'000 : 15));
    InitReward(ten, ItemConfig::GetRewardTittle(RewardTitleType::Default));
    InitReward({"Party_2", {reward(Coin, 500), reward(Skin, 1, 2)}}, ItemConfig::GetRewardTittle(RewardTitleType::Default));
    InitReward({"", {reward(SizeUp, 3), reward(Chrono, 1), reward(Star, 1)}}, ItemConfig::GetRewardTittle(RewardTitleType::New_Booster),
               Layout::Circle);
    MultipleRewardData many;
    for (RewardItemType type : {Coin, SizeUp, Magnet, Compass, Freeze, Lightning, Chrono, Lives, LivesUnlimited, AvatarFrame, CardPack})
        many.rewardDatas.push_back(reward(type, 10, 1));
    InitReward(many, ItemConfig::GetRewardTittle(RewardTitleType::Bonus_Unlock), Layout::Grid, {.disAppearItems = true});
}

}  // namespace talmo
