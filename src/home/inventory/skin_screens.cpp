/*
 * Builds the skin lists, lets the player look at, buy and wear skins, and plays their effects.
 * SkinListBase makes cells from the price table, sorts them and shows them in waves; touches come
 * back to it, and it turns to SkinConfigService or Purchaser. What is owned and worn is read from
 * the save at each refresh, so a change shows only after Refresh has run. The grid keeps a detail
 * view in step with selecting_, while the simple list has its buttons in the cells.
 */
#include "home/inventory/skin_screens.h"

#include "app/audio/audio_manager.h"
#include "app/buttons/button_ui_base.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "app/widgets/skin_ui.h"
#include "data/config/orlek_config.h"
#include "data/save/data_manager.h"
#include "engine/core/http.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "gameplay/hole/zadu_skin.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/shop_screens.h"

namespace talmo {

DESCRIBE(SkinCellBase)
DESCRIBE(SkinListBase)
DESCRIBE(NewZaduSkinUI)
DESCRIBE(NewZaduDetailFieldUI)
DESCRIBE(NewZaduSkinFieldUI)
DESCRIBE(ZaduSkinUI)
DESCRIBE(ZaduSkinFieldUI)

namespace {

SkinOwned& Owned() { return DataManager::Instance().Game().skinOwned; }

void Play(Particles* effect) {
    if (effect) effect->RestartAll();
}

// Grows only what was hidden until now, so a refresh that leaves a button in sight doesn't play
// its entrance again.
void PopIn(GameObject& what, bool shown) {
    if (shown && !what.IsActive()) {
        what.SetLocalScale(0);
        Tween::Scale(what, 1, 0.25f).SetEase(Ease::OutBack).SetRealTime();
    }
    what.SetActive(shown);
}

void TellPack(const SkinPriceInfo& skin) {
    if (skin.source.empty()) return Notify::Instance().SomethingWrong();
    // This one source has a text key of its own; others are shown as they stand in the price
    // table.
    const Words source = skin.source == "Starter Pack" ? Words::Of("1_Shop/STARTER", "Starter Pack") : Words(skin.source);
    Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::UpStringToast("Obtain from {source}").With("{source}", source));
}

}  // namespace

// --- One of them --------------------------------------------------------------------------------------

void SkinCellBase::Init(SkinListBase& list, const SkinPriceInfo& price) {
    list_ = &list;
    // A copy, since InitUI hands over entries of a local list that is gone when it returns.
    price_ = price;
    Owner().name = "Skin " + std::to_string(price.form);
}

void SkinCellBase::RefreshUI(int selecting) {
    const bool isOwned = Owned().IsOwned(price_.form);
    tick->SetActive(Owned().IsSelecting(price_.form));
    glow->SetActive(price_.form == selecting);
    ownedBg->SetActive(isOwned);
    closedBg->SetActive(!isOwned);
}

void SkinCellBase::HideBeforeShowing() {
    showSeq_.Kill();
    canvasGroup->alpha = 0;
    canvasGroup->blocksTouches = false;  // nobody buys what he doesn't see yet
}

void SkinCellBase::Show() {
    showSeq_.Kill();
    skin->Show(price_.form);  // not before: making all of them at once would take too long for a frame
    canvasGroup->blocksTouches = true;
    canvasGroup->Owner().SetLocalScale(0.5f);
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(0, Tween::Scale(canvasGroup, 1, 0.3f).SetEase(Ease::OutBack));
    showSeq_.Insert(0, Tween::Fade(canvasGroup, 1, 0.15f));
}

// --- All of them --------------------------------------------------------------------------------------

void SkinListBase::OnCreate() {
    zaduSkinUIPrefab->Owner().SetActive(false);
    // New prices rebuild the list only while it is open; a closed one reads them at its next
    // OnSelect.
    onConfig_ = OrlekConfig::OnUpdateFromNet().Add([this] {
        if (IsActiveAndEnabled()) OnSelect();
    });
}
// The handler holds a bare this, so it must not outlive the list.
void SkinListBase::OnDestroy() { OrlekConfig::OnUpdateFromNet().Remove(onConfig_); }

void SkinListBase::InitUI() {
    std::vector<SkinPriceInfo> skins = SkinConfigService::SkinPriceInfoDic();
    // The lowest value comes first, and skins of equal value keep their order from the price
    // table. SortingValue is virtual, so each kind of list can rank in its own way.
    std::ranges::stable_sort(skins, {}, [this](const SkinPriceInfo& skin) { return SortingValue(skin); });
    while (zaduSkinUIList_.size() < skins.size()) zaduSkinUIList_.push_back(Instantiate(*zaduSkinUIPrefab, &gridLayoutGroup->Owner()));
    for (std::size_t i = 0; i < zaduSkinUIList_.size(); ++i) {
        // Cells left over from a longer table are switched off and kept for later.
        zaduSkinUIList_[i]->Owner().SetActive(i < skins.size());
        if (i < skins.size()) zaduSkinUIList_[i]->Init(*this, skins[i]);
    }
    Refresh();
}

void SkinListBase::Refresh() {
    for (const Ref<SkinCellBase>& cell : zaduSkinUIList_) cell->RefreshUI(selecting_);
}

void SkinListBase::OnSelect() {
    Owner().SetActive(true);
    InitUI();
    scrollRect->SetVerticalPosition(1);
    // Without this reset the grid's SelectSkin would return early when the worn skin was also the
    // last one selected, and the detail view would keep its old price.
    selecting_ = -1;
    SelectSkin(Owned().UsingSkin().form);
    // Waves of an earlier visit would go on showing cells that the new run has just hidden.
    show_.Stop();
    show_ = StartTask(ShowInWaves());
}

// From the top left corner, one diagonal after the other.
Task SkinListBase::ShowInWaves() {
    for (const Ref<SkinCellBase>& cell : zaduSkinUIList_) cell->HideBeforeShowing();
    co_await NextFrame();  // the layout knows its columns by then
    const int count = int(zaduSkinUIList_.size());
    const int columns = gridLayoutGroup->Columns(*Rect::Of(gridLayoutGroup->Owner()), count);
    const int rows = (count + columns - 1) / columns;
    // With 7 cells in 3 columns there are 3 rows and 5 waves. Wave 2 shows cells 6, 4 and 2, from
    // the bottom left up to the right; wave 3 reaches only cell 5, as 9 and 7 lie past the end.
    // The check wave >= x leaves out places above the first row.
    for (int wave = 0; wave < rows + columns - 1; ++wave) {
        for (int x = 0; x < columns; ++x)
            if (const int i = x + (wave - x) * columns; wave >= x && i < count) zaduSkinUIList_[std::size_t(i)]->Show();
        co_await RealSeconds(delaySecondSpawn);
    }
}

void SkinListBase::SelectSkin(int form) {
    selecting_ = form;
    Refresh();
}

void SkinListBase::OnEquipSkinClick(int form) {
    SkinConfigService::Wear(form);
    Refresh();
}

void SkinListBase::OnPriceSkinClick(int form) {
    const SkinPriceInfo* found = SkinConfigService::TryGetSkinPriceInfo(form);
    if (!found) return Notify::Instance().SomethingWrong();
    // Copied because found points into the shared table, which is cleared when the config text
    // changes.
    const SkinPriceInfo skin = *found;
    switch (PurchaseType(skin.purchaseType)) {
        case PurchaseType::Coin:
            if (SkinConfigService::Buy(skin)) return OnBuySuccess(form);
            Notify::Instance().NotEnoughCoinShowToast();
            return Popups::Get<MiniShopPopup>().OnShow();
        case PurchaseType::Star:
            if (SkinConfigService::Buy(skin)) return OnBuySuccess(form);
            return Notify::Instance().NotEnoughStarShowToast();
        case PurchaseType::InApp:
            if (!Device::IsOnline()) return Notify::Instance().NetworkNoticeShowToast();
            // The answer may come when this list is gone. The skin is put on all the same; only
            // the refresh and the reward popup need self.
            return Purchaser::BuySkin(skin.iapKey, form, [self = Ref(this), form] {
                SkinConfigService::Wear(form);
                if (self) self->OnBuySuccess(form);
            });
        case PurchaseType::InPack: return TellPack(skin);
        default: return ShowNotOnSale();
    }
}

void SkinListBase::ShowNotOnSale() { Notify::Instance().ComingSoonShowToast(); }

void SkinListBase::OnBuySuccess(int form) {
    Refresh();
    RewardPopup::Present({{RewardItemType::Skin, 1, form}}, RewardTitleType::New_Skin,
                         {.detail = ZeroZuzirizo_Inventory::ZaduName(form)});
}

// --- The grid -----------------------------------------------------------------------------------------

void NewZaduSkinUI::OnCreate() {
    button->onClick.Add([this] {
        // Show lets touches through from its start, so this check is what holds them back while
        // the cell is still popping in.
        if (!showSeq_.IsActive()) list_->SelectSkin(price_.form);
    });
}

void NewZaduSkinFieldUI::OnCreate() {
    SkinListBase::OnCreate();
    // The handlers read selecting_ at the click, so they are added once and act on whichever skin
    // is looked at by then.
    zaduDetailUI->equipButton->onClick.Add([this] { OnEquipSkinClick(selecting_); });
    for (const auto& button : {zaduDetailUI->buyButton, zaduDetailUI->inPackButton})
        button->onClick.Add([this] { OnPriceSkinClick(selecting_); });
}

void NewZaduSkinFieldUI::Refresh() {
    SkinListBase::Refresh();
    if (zaduDetailUI->IsActiveAndEnabled()) zaduDetailUI->RefreshButtonsState();
}

void NewZaduSkinFieldUI::SelectSkin(int form) {
    // Touching the selected skin again doesn't restart the detail view.
    if (form == selecting_) return;
    const SkinPriceInfo* price = SkinConfigService::TryGetSkinPriceInfo(form);
    SkinPriceInfo unsold;
    unsold.form = form;  // worn, but no longer in the list
    // The detail view comes first: the base call runs Refresh, which sets the buttons by the price
    // stored here. The other way round they would be set for the previous skin.
    zaduDetailUI->SelectSkin(price ? *price : unsold);
    SkinListBase::SelectSkin(form);
}

// --- The closer look ----------------------------------------------------------------------------------

void NewZaduDetailFieldUI::OnCreate() {
    playEatingFxBtn->onClick.Add([this] { PlayEatingFx(); });
    playLevelUpFxBtn->onClick.Add([this] { PlayLevelUpFx(); });
}

void NewZaduDetailFieldUI::OnDisable() {
    // A killed tween leaves the skin at whatever size it had reached, hence the scale of 1.
    // SelectSkin calls this too, to end the effects of the skin before.
    for (Tween* running : {&showSeq_, &eatingSeq_, &levelUpSeq_}) running->Kill();
    skin->Owner().SetLocalScale(1);
}

void NewZaduDetailFieldUI::SelectSkin(const SkinPriceInfo& price) {
    // Compared before price_ is overwritten.
    const bool isAnother = price.form != price_.form;
    price_ = price;
    RefreshButtonsState();
    // The same skin, chosen again while it still pops in, gets its new price and buttons without
    // starting over.
    if (!isAnother && showSeq_.IsActive()) return;
    skinNameTmp->text = ZeroZuzirizo_Inventory::ZaduName(price.form);
    skin->Show(price.form);
    OnDisable();
    skin->Owner().SetLocalScale(0.4f);
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(0, Tween::Scale(skin, 1, 0.35f).SetEase(Ease::OutBack)).InsertCall(0.35f, [this] { PlayEatingFx(); });
}

void NewZaduDetailFieldUI::RefreshButtonsState() {
    // At most one of the three buttons shows: equip for a skin that is owned but not worn, buy or
    // in-pack for one that isn't owned. An owned skin that is worn has just the tick.
    const bool isOwned = Owned().IsOwned(price_.form), isWorn = Owned().IsSelecting(price_.form);
    const bool isInPack = price_.Is(PurchaseType::InPack);
    PopIn(*tick, isWorn);
    PopIn(equipButton->Owner(), isOwned && !isWorn);
    PopIn(buyButton->Owner(), !isOwned && !isInPack);
    PopIn(inPackButton->Owner(), !isOwned && isInPack);
    buyButtonTmp->text = price_.GetPriceStr();
}

void NewZaduDetailFieldUI::PlayEatingFx() {
    if (eatingSeq_.IsActive()) return;
    constexpr float kFall = 0.45f;
    snack->Play("Fall");
    eatingSeq_ = Tween::Sequence(this).SetRealTime();
    // Sound and effect wait until the snack has fallen for 0.45 seconds.
    eatingSeq_.InsertCall(kFall, [this] {
        AudioManager::Instance().Play(AudioManager::SoundName::Eat_Item);
        if (ZaduSkin* worn = skin->Skin()) Play(worn->lootRequirementFx);
    });
    // The empty call keeps the sequence active up to eatingFxDuration, 0.9 seconds by default;
    // without it the check at the top would allow another snack after 0.45.
    eatingSeq_.InsertCall(eatingFxDuration, [] {});
}

void NewZaduDetailFieldUI::PlayLevelUpFx() {
    // The entrance scales the same skin, so the two must not run together.
    if (levelUpSeq_.IsActive() || showSeq_.IsActive()) return;
    AudioManager::Instance().Play(AudioManager::SoundName::Size_Up);
    if (ZaduSkin* worn = skin->Skin()) Play(worn->levelUpFx);
    levelUpSeq_ = Tween::Sequence(this).SetRealTime();
    levelUpSeq_.Insert(0, Tween::Scale(skin, 1.22f, 0.35f).SetEase(Ease::OutBack));
    // The skin has swollen by 0.35, stays so until 0.6 and shrinks for the rest, 0.3 seconds by
    // default. levelUpFxDuration therefore has to be above 0.6.
    levelUpSeq_.Insert(0.6f, Tween::Scale(skin, 1, levelUpFxDuration - 0.6f).SetEase(Ease::InOutQuad));
}

// --- The simple list ----------------------------------------------------------------------------------

void ZaduSkinUI::OnCreate() {
    equipButton->onClick.Add([this] { list_->OnEquipSkinClick(price_.form); });
    priceButton->onClick.Add([this] { list_->OnPriceSkinClick(price_.form); });
}

void ZaduSkinUI::RefreshUI(int) {
    const bool isOwned = Owned().IsOwned(price_.form), isWorn = Owned().IsSelecting(price_.form);
    // The base gets the worn form, not the list's selecting_, which OnEquipSkinClick leaves
    // unchanged; so the glow moves along when another skin is put on.
    SkinCellBase::RefreshUI(Owned().UsingSkin().form);
    titleTmp->text = ZeroZuzirizo_Inventory::ZaduName(price_.form);
    priceTmp->text = price_.GetPriceStr();
    PopIn(equipButton->Owner(), isOwned && !isWorn);
    PopIn(priceButton->Owner(), !isOwned);
}

std::int64_t ZaduSkinFieldUI::SortingValue(const SkinPriceInfo& skin) const {
    // Priorities run from 0 to 17, with 99 for unknown forms, so taking off 1000 puts all owned
    // skins in front: an owned one of priority 17 gets -983.
    return SkinEnumUtils::GetSkinPriority(skin.form) - (Owned().IsOwned(skin.form) ? 1000 : 0);
}

void ZaduSkinFieldUI::ShowNotOnSale() { Notify::Instance().SomethingWrong(); }

}  // namespace talmo
