/*
 * Opens card packs one after another: a pack flies in, tears, deals its cards into slots, and
 * Continue turns duplicates into stars before the next one comes. The cards are drawn beforehand;
 * this code only shows them. Packs queue in waiting_, from which Next takes the first or closes
 * the popup when none is left. The opening runs on the timeline showSeq_, which OnSkip replaces
 * with a short one leading to the same final picture, and the farewell runs on endSeq_, whose last
 * call is Next. The reward popup gets here through openCardPacks, which is filled in below.
 */
#include "events/card_collection/card_reward_popup.h"

#include <algorithm>

#include "app/audio/sound_pool.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/widgets/des_fx.h"
#include "data/catalogue/item_config.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "events/card_collection/collection_data_function.h"
#include "events/card_collection/paid_packs.h"

namespace talmo {

DESCRIBE(CardRewardPopup)

namespace {

constexpr float kFaceScale = 0.8f, kPackAtFoot = -1000, kChestHidden = 200, kChestShown = -100;

// In the order in which they were shown, one entry a pack.
std::vector<CardPackUI> GetCardPacksUI(const std::vector<RewardPopup::CardPack>& shown) {
    std::vector<RewardData> rewards;
    for (const auto& pack : shown) rewards.push_back(pack.reward);
    PaidPacks::FillIn(rewards);  // those that were paid after they were shown
    std::vector<CardPackUI> packs;
    // Rewards and shown are read with the same index, so they must stay in step. A reward that
    // holds several packs gives an entry for each, all starting from the same position.
    for (std::size_t i = 0; i < rewards.size(); ++i)
        for (const PaidPacks::Pack& cards : PaidPacks::Of(rewards[i])) packs.push_back({rewards[i], shown[i].position, cards});
    return packs;
}

const Fill<decltype(RewardPopup::openCardPacks)> opens(
    RewardPopup::openCardPacks, [](const std::vector<RewardPopup::CardPack>& shown, std::function<void()> onClosed) {
        const std::vector<CardPackUI> packs = GetCardPacksUI(shown);
        // With nothing to open, the caller is told at once, so whatever waits for the closing
        // still goes on.
        if (packs.empty()) return onClosed();
        Popups::Get<CardRewardPopup>().OnShowReward(packs, std::move(onClosed));
    });

// Pack, cards and stars hang under different parents, so a world position has to be converted for
// the parent in which it will be used.
Vec3 PlaceIn(GameObject& parent, Vec3 world) { return Vec3(Rect::Of(parent)->FromWorld(world), 0); }

}  // namespace

void CardRewardPopup::OnShowReward(const std::vector<CardPackUI>& packs, std::function<void()> onClosed) {
    const bool isOpen = IsShowing();
    waiting_.insert(waiting_.end(), packs.begin(), packs.end());
    // When the popup is already open, the new packs join the queue and the earlier closing action
    // is wrapped, so both callers are told, in their order, after the last pack. Either action may
    // be empty.
    const auto closed = [before = isOpen ? std::exchange(onCloseAction, {}) : nullptr, onClosed = std::move(onClosed)] {
        if (before) before();
        if (onClosed) onClosed();
    };
    if (isOpen) {
        onCloseAction = closed;
        return;
    }
    ShowThen(closed);
    Next();
}

void CardRewardPopup::ShowSample() {
    using enum CollectionType;
    const RewardData gold(RewardItemType::CardPack, 1, int(CardPackType::CardPackGold));
    const RewardData purple(RewardItemType::CardPack, 1, int(CardPackType::CardPackPurple));
    OnShowReward({{gold, {}, {{CakePastry, 8}, {TastyFruit, 3, true}, {FastFood, 8}, {Toys, 8}, {FastFood, 4, true}, {SushiAsianFood, 5}}},
                  {purple, {}, {{CakePastry, 8}, {TastyFruit, 3, true}, {FastFood, 8}, {FastFood, 4, true}}}},
                 {});
}

// --- One pack -----------------------------------------------------------------------------------------

void CardRewardPopup::Next() {
    if (waiting_.empty()) return OnClose();
    // Taken out before pop_front, which destroys the element at the front.
    const CardPackUI pack = std::move(waiting_.front());
    waiting_.pop_front();
    OnShowCards(pack);
}

void CardRewardPopup::OnShowCards(const CardPackUI& pack) {
    showSeq_.Kill();
    continueBtn->SetActive(false);
    skipBtn->SetActive(true);
    cardContent->alpha = 1;
    title->SetLocalScale(0);
    // The order matters: the cards are created inside the container that PreparePack has put into
    // the pack, and PlayOpening reads both the pack's starting place and the list of cards.
    PreparePack(pack);
    PrepareCards(pack.cards);
    PlayOpening();
}

void CardRewardPopup::PreparePack(const CardPackUI& pack) {
    Tween::KillAll(packTrans);
    const Sprite picture = Sprite::Get(ItemConfig::GetCardPackSprite(pack.data.form));
    packFront->sprite = packStrip->sprite = picture;
    // Undoes what TearOpen did to the strip of the pack before: moved, turned and faded out.
    packStrip->Owner().SetLocalPosition({0, 0, 0});
    packStrip->Owner().SetLocalEuler({0, 0, 0});
    packStrip->color.a = 1;
    packBack->SetActive(false);
    const float outside = Rect::Of(Owner())->Width();
    // A pack with a known origin starts there at a quarter of its size. Others come in from the
    // right, a full popup width away and at full size.
    packTrans->SetLocalPosition(pack.from ? PlaceIn(*packTrans->Parent(), *pack.from) : Vec3(outside, 0, 0));
    packTrans->SetLocalScale(pack.from ? 0.25f : 1);
    HoldCards(*packBone);
    // HoldCards has just changed the parent, so place and scale are set anew within the pack.
    cardContainer->SetLocalPosition({0, 0, 0});
    cardContainer->SetLocalScale(1);
}

void CardRewardPopup::PrepareCards(std::vector<CardRewardData> cards) {
    ResetAll();
    // New cards come first, and each part keeps its order. The sample's purple pack, new, double,
    // new, double, is dealt as both new ones and then both doubles.
    std::ranges::stable_partition(cards, [](const CardRewardData& card) { return !card.isDuplicate; });
    // The number of slots limits the views, so a card beyond the last slot gets none.
    for (std::size_t i = 0; i < std::min(cards.size(), cardsPostion.size()); ++i) {
        CardRewardUI* view = Instantiate(*cardTemplate, cardContainer);
        view->Owner().SetActive(true);
        view->InitHide(cards[i]);
        view->Owner().SetLocalPosition({0, 0, 0});
        // Each further card goes behind the ones before it, so the first lies on top of the pile
        // and is also the first to leave.
        view->Owner().SetAsFirstSibling();
        view->EnableCard(false);
        cards_.push_back(view);
        cardsPostion[i]->SetActive(true);
    }
    // Two cards stand in a single column, one above the other; any other number uses two columns.
    flexibleGridLayout->columns = cards_.size() == 2 ? 1 : 2;
}

void CardRewardPopup::ResetAll() {
    // The list is emptied before the views are destroyed, so cards_ holds none of them afterwards.
    for (const auto& card : std::exchange(cards_, {}))
        if (card) Destroy(&card->Owner());
    for (const auto& slot : cardsPostion) slot->SetActive(false);
}

void CardRewardPopup::PlayOpening() {
    // Both times count from the start of the timeline: at dropped the pack is down and the first
    // card leaves, at landed all have arrived. Of six cards the last leaves five intervals after
    // dropped; landed allows six, plus one flight and the delay for new cards.
    const float dropped = delay + 2 + movePackToBottomDuration;
    const float landed = dropped + showCardIntervalDuration * float(cards_.size()) + showCardDuration + delayForNewCard;
    const bool hasNew = std::ranges::any_of(cards_, [](const auto& card) { return !card->Data().isDuplicate; });
    title->GetComponent<Text>()->text = ZeroZuzirizo_Shared::UpString(hasNew ? "New cards!" : "Stars for doubles!");
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(delay, MovePackToMiddle())
        .InsertCall(delay + 0.5f, [this] { TearOpen(); })
        .Insert(delay + 1, Tween::Scale(title, 1, 0.5f).SetEase(Ease::OutBack))
        .Insert(delay + 2, MovePackToBottom())
        .InsertCall(dropped, [this] { skipBtn->SetActive(false); });
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        const float leaves = dropped + showCardIntervalDuration * float(i);
        const Ref<CardRewardUI> card = cards_[i];
        // The flight is worked out when the card leaves, not when the timeline is built, because
        // the container has moved down with the pack by then. The pitch rises by 0.06 a card, so
        // the third sounds at 1.12.
        showSeq_.InsertCall(leaves, [this, card, i] {
            soundPool->PlaySound("GetItem", 1, 1 + 0.06f * float(i));
            MoveCard(*card, *cardsPostion[i]);
            Tween::Scale(card, kFaceScale, showCardDuration).SetRealTime();
        });
        // A double is turned over as soon as it arrives. New cards wait until all have landed and
        // are revealed together.
        if (card->Data().isDuplicate) showSeq_.InsertCall(leaves + showCardDuration, [card] { card->ShowCard(); });
        else showSeq_.Insert(landed, card->ShowNewCard());
    }
    if (hasNew) showSeq_.InsertCall(landed, [this] { soundPool->PlaySound("AchievementBell", 1, 1); });
    // The cards leave the pack a tenth of a second before it drops out of view; otherwise they
    // would go down with it.
    showSeq_.InsertCall(landed, [this] { HoldCards(cardContent->Owner()); })
        .Insert(landed + 0.1f, Tween::MoveLocal(packTrans, Axis::Y, -Rect::Of(Owner())->Height(), 0.4f).SetRelative().SetEase(Ease::InBack))
        .InsertCall(landed + (hasNew ? 1.1f : 0.5f), [this] { continueBtn->SetActive(true); });
}

void CardRewardPopup::HoldCards(GameObject& parent) {
    cardContainer->SetParent(&parent, true);
    // Inside the pack the order of siblings stays as it is; outside, the container is brought to
    // the front.
    if (&parent == packBone.Get()) return;
    cardContainer->SetAsLastSibling();
}

Tween CardRewardPopup::MovePackToMiddle() {
    const Vec3 from = packTrans->LocalPosition();
    const Vec3 rise(0, std::abs(from.y), 0);
    // From (400, -300) the curve bends by way of (400, 0) and (200, 300) to the middle, so the
    // pack leaps above its goal and drops into it. A pack from the side has y = 0 and comes
    // straight in.
    const Bezier leap{from + rise, Vec3(from.x * 0.5f, std::abs(from.y), 0), Vec3(0)};
    return Tween::Sequence(this)
        .SetRealTime()
        .Insert(0, Tween::MoveLocal(packTrans, std::vector{leap}, 1).SetEase(Ease::OutCubic))  // it tears half-way, and is nearly there by then
        .Insert(0, Tween::Scale(packTrans, 1, 0.5f).SetEase(Ease::OutBack))
        .Insert(0, Tween::Rotate(packTrans, {0, 0, 8}, 0.25f).SetEase(Ease::InOutSine))
        .Insert(0.25f, Tween::Rotate(packTrans, {0, 0, 0}, 0.5f).SetEase(Ease::OutBack));
}

Tween CardRewardPopup::MovePackToBottom() {
    return Tween::Sequence(this)
        .SetRealTime()
        .Insert(0, Tween::MoveLocal(packTrans, Axis::Y, kPackAtFoot, movePackToBottomDuration).SetEase(Ease::InOutBack))
        .Insert(0, Tween::Scale(packTrans, 1.15f, movePackToBottomDuration));
}

Tween CardRewardPopup::MoveCard(CardRewardUI& card, const GameObject& slot) {
    const Vec3 from = card.Owner().LocalPosition(), to = PlaceIn(*cardContainer, slot.Position());
    return Tween::MoveLocal(card, {Bezier::Bent(from, to, {0, 1}, {-0.2f, -0.1f})}, showCardDuration).SetEase(Ease::OutQuad).SetRealTime();
}

// The strip at its top flies off, and light comes out.
void CardRewardPopup::TearOpen() {
    // Until now the cards were kept disabled inside the closed pack.
    for (const auto& card : cards_) card->EnableCard(true);
    packBack->SetActive(true);
    soundPool->PlaySound("Glass", 1, 1);
    appearFx->Restart();
    Tween::Sequence(packStrip)
        .SetRealTime()
        .Insert(0, Tween::MoveLocal(packStrip, {320, 420, 0}, 0.7f).SetEase(Ease::OutQuad))
        .Insert(0, Tween::Rotate(packStrip, {0, 0, -140}, 0.7f, Turn::Full))
        .Insert(0.3f, Tween::Fade(packStrip, 0, 0.4f));
}

// --- Buttons ------------------------------------------------------------------------------------------

void CardRewardPopup::OnSkip() {
    skipBtn->SetActive(false);
    // The rest of the opening will not run, so everything it would have changed is set by hand
    // below: pack out of view, cards in their slots, title and Continue shown.
    showSeq_.Kill();
    Tween::KillAll(packTrans);
    packTrans->SetLocalPosition({0, -Rect::Of(Owner())->Height() - 1000, 0});
    HoldCards(cardContent->Owner());
    // The container needs its final place before the loop, since PlaceIn converts the slots'
    // positions into its space.
    cardContainer->SetLocalPosition({0, 0, 0});
    cardContainer->SetLocalEuler({0, 0, 0});
    cardContainer->SetLocalScale(1);
    cardContent->alpha = 0;
    appearFx->Restart();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(0, Tween::Scale(title, 1, 0.25f).SetEase(Ease::OutBack)).Insert(0, Tween::Fade(cardContent, 1, 0.5f).SetEase(Ease::InCubic));
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        GameObject& card = cards_[i]->Owner();
        // MoveCard and the scaling run as tweens of their own, so killing showSeq_ does not end
        // them.
        Tween::KillAll(card);
        card.SetLocalScale(0);
        card.SetLocalPosition(PlaceIn(*cardContainer, cardsPostion[i]->Position()));
        cards_[i]->ForceShow();
        cards_[i]->EnableCard(true);
        showSeq_.Insert(0, Tween::Scale(card, kFaceScale, 0.5f).SetEase(Ease::OutBack));
    }
    showSeq_.InsertCall(0.6f, [this] { continueBtn->SetActive(true); });
}

// Duplicates turn into stars, which fly into the chest. Then the new cards go, and the next pack comes.
void CardRewardPopup::OnContinue() {
    // Hidden at once, so a second tap cannot start the farewell again.
    continueBtn->SetActive(false);
    endSeq_.Kill();
    endSeq_ = Tween::Sequence(this).SetRealTime();
    endSeq_.Insert(0, Tween::Scale(title, 0, 0.5f).SetEase(Ease::InBack));
    const bool hasStars = std::ranges::any_of(cards_, [](const auto& card) { return card->Data().isDuplicate; });
    // The same sum as lands in AddStar. The doubles shrink at once, while the chest and the new
    // cards wait for the stars to arrive; without doubles this is 0 and the new cards go
    // immediately.
    const float starsLanded = hasStars ? flyStarDuration + cardIdleDuration + starScaleOutDuration + 0.1f : 0;
    if (hasStars)
        endSeq_.Insert(0, Tween::MoveRect(chestTrans, Axis::X, kChestShown, 0.5f).SetEase(Ease::OutBack))
            .Insert(starsLanded, Tween::MoveRect(chestTrans, Axis::X, kChestHidden, 0.5f).SetEase(Ease::InBack));
    for (const auto& card : cards_) {
        const float leaves = card->Data().isDuplicate ? 0 : starsLanded;
        if (card->Data().isDuplicate) AddStar(*card);
        endSeq_.Insert(leaves, Tween::Scale(card, 0, cardScaleInDuration).SetEase(Ease::InBack))
            .InsertCall(leaves + 0.3f, [this, card] { Burst(card->Owner()); });
    }
    // Appended last, after AddStar has put its own steps into endSeq_, so the next pack waits for
    // the stars as well as for the cards.
    endSeq_.AppendPause(0.1f).AppendCall([this] {
        if (!waiting_.empty()) waiting_.front().from = {};  // only the first still stands before the player's eyes
        Next();
    });
}

void CardRewardPopup::AddStar(const CardRewardUI& card) {
    const Ref<CollectionStarFly> star = Instantiate(*starTemplate, starContainer);
    star->Owner().SetActive(true);
    star->Init(CollectionDataFunction::GetStarOfCard(card.Data()));
    star->Owner().SetLocalScale(0);
    star->Owner().SetLocalPosition(PlaceIn(*starContainer, card.Owner().Position()));
    // Counted from the start of endSeq_: the star grows from 0.3 seconds on, rests, leaves at
    // flies and is destroyed at lands.
    const float flies = cardIdleDuration + starScaleOutDuration + 0.1f, lands = flies + flyStarDuration;
    endSeq_.Insert(0.3f, Tween::Scale(star, 1, starScaleOutDuration).SetEase(Ease::OutBack))
        .InsertCall(flies - 0.1f, [star] { star->PlayIdle(); })
        .InsertCall(flies, [this, star] {
            // The goal is read as the star leaves, because the chest slides in only after the
            // timeline has been built.
            Tween::MoveLocal(star, PlaceIn(*starContainer, endStarTrans->Position()), flyStarDuration).SetEase(Ease::InBack).SetRealTime();
        })
        .InsertCall(lands, [this, star] {
            soundPool->PlaySound("Star_Check", 0.6f, 1);
            Burst(*endStarTrans);
            Destroy(&star->Owner());
        });
}

void CardRewardPopup::Burst(const GameObject& at) { burst->ShowFx(&at); }

}  // namespace talmo
