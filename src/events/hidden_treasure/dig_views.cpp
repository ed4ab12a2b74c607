/*
 * Draws one board as pooled grass tufts over pooled treasure pictures and plays what follows a
 * dig. A tap goes from the tuft to GridTreasure, which asks the popup to dig and starts the rake
 * and the fading grass only when that succeeded. The grid's lists run parallel to the board: tufts
 * by row * size + column, treasures by their place in treasureDatas. Init and InitTreasure append
 * to these lists, so DespawnAll must come before a grid is filled again. HiddenRewardPopup borrows
 * one treasure from the grid, flies it to the middle and calls back after the player's tap.
 */
#include "events/hidden_treasure/dig_views.h"

#include "app/audio/audio_manager.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "events/hidden_treasure/hidden_treasure_popup.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

DESCRIBE(SquareTreasure)
DESCRIBE(HiddenTreasureItemUI)
DESCRIBE(GridTreasure)
DESCRIBE(HiddenRewardPopup)

// --- Grass ----------------------------------------------------------------------------------------

void SquareTreasure::Init(int index, int size, GridTreasure& board) {
    index_ = index;
    gridTreasure_ = &board;
    // A tuft from the pool may still have its last fade and switch-off waiting; left alive, they
    // would hide the new square.
    openSeq_.Kill();
    // Makes a chequered lawn. With size 6, index 7 is row 1, column 1, sum 2 and light; index 8
    // has the sum 3 and is dark.
    icon->style = (index / size + index % size) % 2 ? "dark_grass" : "light_grass";
    grass->alpha = 1;
    vfx->StopNow();
    button->SetIsLock(false);
}

void SquareTreasure::OnClick() {
    // Both checks only tell the player why nothing happens; the digging itself can still be
    // refused further on.
    if (!SystemRealTime::IsConnected()) return Notify::Instance().UnConnectToServer();
    if (DataManager::Instance().Events().hiddenTreasureData.pickAxe <= 0) return Notify::Instance().ShowText("No rakes left!");
    if (gridTreasure_) gridTreasure_->ExploreSquareSuccess(index_);
}

void SquareTreasure::OpenGrass(float delay) {
    // Locked at once, not after the delay, so a second tap can't dig the same square again. Init
    // takes the lock off.
    button->SetIsLock(true);
    Owner().SetAsLastSibling();  // earth flies over the other squares
    openSeq_.Kill();
    openSeq_ = Tween::Sequence(this).SetRealTime();
    openSeq_.Insert(delay, Tween::Fade(grass, 0, 0.35f).SetEase(Ease::InBack));
    openSeq_.InsertCall(delay, [this] {
        AudioManager::Instance().Play(AudioManager::SoundName::Glass, true, true);
        vfx->Restart();
    });
    // The grass is gone after 0.35 s, but the object must stay active longer or its particles
    // would be cut off.
    openSeq_.InsertCall(delay + 1.5f, [this] { Owner().SetActive(false); });
}

// --- Treasures ------------------------------------------------------------------------------------

void HiddenTreasureItemUI::Init(const HiddenItem& kind) {
    // The popping animations leave the icon at 1.2, and the pool hands it out like that.
    icon->Owner().SetLocalScale(Vec3(1));
    icon->sprite = Sprite::Get(ItemConfig::GetRewardItemSprite(kind.type));
    quantityTmp->text = ItemConfig::GetRewardItemQuantityString(kind.type, kind.value, "x", "");
    quantityTmp->color = ItemConfig::IsTimeItem(kind.type) ? Color(163 / 255.f, 1, 122 / 255.f, 1) : Color(1);
    quantityTmp->Owner().SetActive(false);
    glow->StopNow();
    glow->Owner().SetActive(false);
    shine->StopNow();
}

void HiddenTreasureItemUI::ShowReward() {
    quantityTmp->Owner().SetActive(true);
    glow->RestartAll();
}

// --- The board ------------------------------------------------------------------------------------

void GridTreasure::DespawnAll() {
    for (auto& one : squareTreasures_) PoolManager::Get("SquareTreasure").Despawn(one);
    // InitTreasure leaves empty entries for treasures it couldn't place, so these are passed over.
    for (auto& one : hiddenTreasures_)
        if (one) PoolManager::Get("HiddenTreasure").Despawn(one);
    squareTreasures_.clear();
    hiddenTreasures_.clear();
}

void GridTreasure::Init(const std::vector<std::vector<Flag>>& status, HiddenTreasurePopup& popup) {
    constexpr int kLargeFrom = 7;
    controller_ = &popup;
    // The board is taken as a square: the number of rows serves as the number of columns too.
    size_ = int(status.size());
    const bool isLarge = size_ >= kLargeFrom;
    const float edge = Rect::Of(square->Owner())->Width();
    Owner().SetLocalScale(Vec3(isLarge ? 1 : 1.2f));
    Rect::Of(*middle)->SetPosition({0, isLarge ? -14 : 0});
    background->SetSize(Vec2((isLarge ? 45 : 35) + edge * float(size_)));
    for (Rect* layer : {Rect::Of(holes->Owner()), gridTopRect.Get(), gridTreasureRect.Get()}) layer->SetSize(Vec2(edge * float(size_)));
    GameObject& bed = holes->Owner();
    holes->columns = size_;
    while (bed.ChildCount() < size_ * size_) Instantiate(*bed.Child(0), &bed);
    // Holes are added when needed and never removed. After a board of 7 the bed has 49 of them,
    // and a later board of 6 shows 36 and hides 13.
    for (int i = 0; i < bed.ChildCount(); ++i) bed.Child(i)->SetActive(i < size_ * size_);
    for (int i = 0; i < size_ * size_; ++i) {
        const int row = i / size_, column = i % size_;
        SquareTreasure* tuft = PoolManager::Get("SquareTreasure").Spawn(*square, &gridTopRect->Owner());
        tuft->Owner().name = "Square " + std::to_string(i + 1);
        tuft->Init(i, size_, *this);
        // Places count from the middle of the board, with y upwards. With size 6, row 0, column 0
        // lies 2.5 edges to the left and 2.5 edges up.
        Rect::Of(tuft->Owner())->SetPosition({edge * (float(column) - float(size_ - 1) / 2), edge * (float(size_ - 1) / 2 - float(row))});
        // Open squares get a tuft as well, only switched off, so that an index still finds its
        // square in the list.
        tuft->Owner().SetActive(!status[std::size_t(row)][std::size_t(column)]);
        tuft->Owner().SetAsLastSibling();
        squareTreasures_.push_back(tuft);
    }
}

void GridTreasure::InitTreasure(const TreasuresData& board) {
    const float edge = Rect::Of(square->Owner())->Width();
    for (int i = 0; i < std::ssize(board.treasureDatas); ++i) {
        const HiddenItemData& data = board.treasureDatas[std::size_t(i)];
        const HiddenItem* kind = HiddenTreasureController::GetTreasureByIndex(data.index);
        // The grid of occupied squares names a treasure by its place in the list plus one, hence i
        // + 1. The caller must make sure that treasureOccupy is there.
        const Cell corner = HiddenTreasureOccupy::FindTopLeftIndex(*board.treasureOccupy, i + 1);
        if (!kind || corner.row < 0) {
            Log::Warning("Không tìm thấy vị trí cho kho báu index " + std::to_string(data.index));
            // The empty entry keeps later treasures at their own index, which TreasureAt relies
            // on.
            hiddenTreasures_.push_back({});
            continue;
        }
        HiddenTreasureItemUI* item = PoolManager::Get("HiddenTreasure").Spawn(*treasure, &gridTreasureRect->Owner());
        item->Init(*kind);
        item->Owner().SetLocalScale(Vec3(1));
        Rect& rect = *Rect::Of(item->Owner());
        // Anchor and pivot are set each time because the flight in HiddenRewardPopup moves the
        // pivot to the centre. From the top left corner, row 2, column 3 lies at 3 edges to the
        // right and 2 edges down.
        rect.SetAnchors(Anchors::At({0, 1}));
        rect.SetPivot({0, 1});
        rect.SetPosition({edge * float(corner.column), -edge * float(corner.row)});
        rect.SetSize(Vec2(edge * float(data.size)));
        // Paid treasures start hidden. One that was paid by the very dig that brought these views
        // must be switched on by the caller.
        item->Owner().SetActive(!data.claimed);
        hiddenTreasures_.push_back(item);
    }
}

HiddenTreasureItemUI* GridTreasure::TreasureAt(int index) const {
    // Null for -1, for an index past the end and for a treasure without a place, so callers can
    // pass a dig's result unchecked.
    return index >= 0 && index < std::ssize(hiddenTreasures_) ? hiddenTreasures_[std::size_t(index)].Get() : nullptr;
}

void GridTreasure::ClearAllTop() {
    for (auto& one : squareTreasures_)
        if (one->Owner().IsActiveSelf()) one->OpenGrass(0);
}

void GridTreasure::ExploreSquareSuccess(int index) {
    SquareTreasure& dug = *squareTreasures_[std::size_t(index)];
    // The dig comes before any animation: when it is refused, the tuft stays closed and can be
    // tapped again.
    if (!controller_ || !controller_->ExploreSquareSuccess({index / size_, index % size_})) return;
    controller_->OnRakeAnimation(dug.Owner());
    dug.OpenGrass(0.3f);
}

// --- What was found -------------------------------------------------------------------------------

void HiddenRewardPopup::OnCreate() {
    // Taken before OnShow first moves both texts off their resting places.
    titlePlace_ = Rect::Of(titleImage->Owner())->position;
    continuePlace_ = Rect::Of(tabToContinueTmp->Owner())->position;
}

void HiddenRewardPopup::OnShow(float delay, HiddenTreasureItemUI* item, std::function<void()> onComplete) {
    item_ = item;
    onComplete_ = std::move(onComplete);
    canClose_ = false;
    // From its first moment on it takes all touches: the next board may already be the one that counts.
    Owner().SetActive(true);
    popupCanvasGr->alpha = 1;
    background->color.a = titleImage->color.a = tabToContinueTmp->color.a = 0;
    Rect& title = *Rect::Of(titleImage->Owner());
    Rect& words = *Rect::Of(tabToContinueTmp->Owner());
    title.SetPosition(titlePlace_ - Vec2(0, 30));
    words.SetPosition(continuePlace_ - Vec2(0, 50));
    titleImage->Owner().SetLocalScale(Vec3(0));

    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    // With the default durations and a delay of 0.7 the flight starts at 1.4 and the title part at
    // 1.8. The flight lasts 0.5, so the amount appears 0.1 s before the treasure lands.
    const float flight = delay + popDuration + idleDelayShiny, shown = flight + popupDelay;
    if (item) {
        showSeq_.InsertCall(delay, [this] { item_->Owner().SetParent(rewardContainer.Get(), true); });
        showSeq_.Insert(delay, Tween::Scale(item->icon, 1.2f, popDuration).SetEase(popCurve));
        showSeq_.InsertCall(delay + popDuration, [this] { item_->Shiny(); });
        showSeq_.InsertCall(flight, [this] {
            // A large treasure grows as well, as far as the words leave room.
            constexpr float kInHand = 116, kSmallest = 290, kLargest = 560;
            GameObject& view = item_->Owner();
            Rect& rect = *Rect::Of(view);
            rect.SetPivot(Vec2(0.5f));
            // The size seen now is measured first, then expressed as a scale of a 116 wide
            // picture, so nothing jumps. A treasure 232 wide gets scale 2 and grows to 348, scale
            // 3; one of 150 would reach only 225 and is raised to 290.
            const float lay = rect.Width() * view.LocalScale().x;
            rect.SetSize(Vec2(kInHand));
            view.SetLocalScale(lay / kInHand);
            Tween::MoveLocal(view, {Bezier::Bent(view.LocalPosition(), Vec3(0), A, B)}, flyDuration).SetEase(flyCurve).SetRealTime();
            Tween::Scale(view, std::clamp(1.5f * lay, kSmallest, kLargest) / kInHand, flyDuration).SetEase(scaleCurve).SetRealTime();
        });
        showSeq_.InsertCall(shown, [this] { item_->ShowReward(); });
    }
    showSeq_.Insert(shown, Tween::Fade(background, 0.7f, 0.15f));
    showSeq_.Insert(shown + 0.1f, Tween::Fade(titleImage, 1, 0.2f));
    showSeq_.Insert(shown + 0.1f, Tween::Scale(titleImage, 1, 0.25f).SetEase(Ease::OutBack));
    showSeq_.Insert(shown + 0.1f, Tween::MoveRect(titleImage, titlePlace_, 0.25f).SetEase(Ease::OutBack));
    showSeq_.Insert(shown + 0.1f, Tween::Fade(tabToContinueTmp, 1, 0.15f));
    showSeq_.Insert(shown + 0.1f, Tween::MoveRect(tabToContinueTmp, continuePlace_, 0.25f));
    // Taps are ignored until the last tween has ended.
    showSeq_.OnComplete([this] { canClose_ = true; });
}

void HiddenRewardPopup::OnClose() {
    // Taking the flag away lets only one tap through, so the callback can't run twice during the
    // fade.
    if (!std::exchange(canClose_, false)) return;
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Append(Tween::Fade(popupCanvasGr, 0, 0.125f)).AppendCall([this] {
        Owner().SetActive(false);
        // Only hidden, not given back: the grid still lists the treasure and despawns it with the
        // others.
        if (item_) item_->Owner().SetActive(false);
        // The callback is moved out before it runs, so one that shows this popup again doesn't
        // lose its new callback.
        if (auto next = std::exchange(onComplete_, {})) next();
    });
}

}  // namespace talmo
