/*
 * Holds what the selling views share: a card that shows one product and buys it, the counting of
 * displays, and the check before a timed offer is bought. Init must run before OnBuy, because it
 * stores the product and the collapsed rewards that the purchase then uses. Displays are counted
 * by a task that starts on enabling, and a card inside an offer's popup leaves the counting to
 * that popup.
 */
#include "shop/screens/pack_ui.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/rewards/reward_ui_base.h"
#include "app/toasts/notify.h"
#include "app/widgets/skin_ui.h"
#include "engine/core/http.h"
#include "engine/motion/figure.h"
#include "engine/ui/text.h"
#include "foundation/common/some_common_function.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/system_real_time.h"
#include "shop/catalogue/super_offer.h"
#include "shop/catalogue/weekend_loop_pack.h"
#include "shop/purchase/purchase_log.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/shop_screens.h"
#include "shop/screens/shop_selection.h"

namespace talmo {

DESCRIBE(PackUIBase)
DESCRIBE(IAPPackPopupBase)

namespace {

// Who is switched on and off at once was never seen.
Task CountDisplay(std::function<std::vector<std::string>()> products) {
    co_await EndOfFrame();
    co_await EndOfFrame();
    // The list is asked for after the wait, not when the task starts. A card created first and
    // given its product by Init right afterwards is therefore still counted.
    for (const std::string& product : products()) PurchaseLogController::CountDisplay(product);
}

constexpr std::array kGifts = {"PurpleBox", "BlueBox", "GreenBox", "PinkBox", "RedBox", "PurpleBox"};

// A bundle's index must lie within kBundles, 0 to 5. Families without a case get an empty name.
Words NameOfPack(const Product& product) {
    using enum Product::Family;
    constexpr const char* kBundles[] = {"Starter pack", "Small pack", "Medium pack", "Large pack", "XL pack", "Ultimate pack"};
    switch (product.family) {
        case Bundle: return Words::Of("1_Shop/BUNDLE_" + std::to_string(product.index), kBundles[product.index]);
        case RemoveAds: return Words::Of("1_Shop/REMOVE_ADS", "Remove ads");
        case SuperOffer: return Words::Of("1_Shop/SUPER_OFFER", "Super offer");
        case WeekendLoop: return Words::Of("1_Shop/WEEKEND", "Weekend pack");
        default: return "";
    }
}

}  // namespace

Words ValueTag() { return Words::Of("0_Shared/X_N_VALUE", "x{VALUE} Value").With("{VALUE}", 5); }

std::string WeekendCard() {
    constexpr const char* kCards[WeekendLoopPackService::MAX_THEME] = {"shop/weekend", "shop/weekend_2", "shop/weekend_3"};
    return kCards[WeekendLoopPackService::ThemeIndex()];
}

bool CanBuyOffer(TimeCountDownFormatDHM& timeLeft) {
    Words obstacle;
    // The first obstacle found is the one told: an offer that has ended says so even when the
    // device is offline.
    if (timeLeft.TimeCountDown() <= 0) obstacle = ZeroZuzirizo_Shared::OfferEnded();
    else if (!Device::IsOnline()) obstacle = ZeroZuzirizo_Shared::NoInternetConnection();
    else if (!SystemRealTime::GetServerTimeSuccess()) obstacle = ZeroZuzirizo_Shared::PleaseWaitAMoment___();
    if (!obstacle.empty()) Notify::Instance().OnShowToast(obstacle);
    return obstacle.empty();
}

void IAPPackPopupBase::OnEnable() {
    StartTask(CountDisplay([this] { return GetIAPKeys(); }));
}

void PackUIBase::OnEnable() {
    StartTask(CountDisplay([this] { return Counted(); }));
}

// An offer's popup counts for all in it. A shop may build its cards anew: they are the same display.
std::vector<std::string> PackUIBase::Counted() {
    // A card that is enabled but has no product yet reports nothing.
    if (!product_ || GetComponentInParent<IAPPackPopupBase>()) return {};
    auto* shop = GetComponentInParent<IAPShopController>();
    // Outside a shop every display counts; inside one, NoteSeen decides.
    return !shop || shop->NoteSeen(product_->id) ? std::vector{product_->id} : std::vector<std::string>();
}

void PackUIBase::Init(const Product& product) {
    // Keeps the address, not a copy, so the product must outlive the card.
    product_ = &product;
    rewards_ = SomeCommonFunction::GetCollapseRewards(IAPKey::ToPurchaseRewardData(product));
    if (nameTmp) nameTmp->text = NameOfPack(product);
    const bool isWeekend = product.family == Product::Family::WeekendLoop;  // its gift goes with the week's look
    // Indexes past the last colour start again: 4 gives RedBox, 7 gives BlueBox.
    if (gift && !isWeekend) gift->SetSkin(kGifts[std::size_t(product.index) % kGifts.size()]);
    if (heaps) heaps->Children()[std::size_t(product.index)]->SetActive(true);
    sellPrice->text = product.price;
    // Any timed card that isn't the weekend's runs on the super offer's clock.
    if (timeLeft)
        timeLeft->StartCountDown(isWeekend ? WeekendLoopPackService::GetTimeLeftInSecond() : SuperOfferController::GetTimeLeft());
    ShowRewards();
    if (extraTag) {
        const float extra = IAPKey::GetExtra(product.id);
        extraTag->SetActive(extra > 0);
        // Rounds up to full tens: an extra of 0.25 becomes 2.5, then 3, and reads 30%.
        extraTmp->text = Words::Made([percent = std::to_string(int(std::ceil(extra * 10)) * 10)] {
            return ZeroZuzirizo_Shop::BonusJR() + " " + percent + "%";
        });
    }
}

void PackUIBase::ShowRewards() {
    // Hidden first, and shown again below once a coin reward turns up.
    if (currencyText) currencyText->Owner().Parent()->SetActive(false);
    for (const RewardData& reward : rewards_) {
        if (skin && reward.GetRewardItemType() == RewardItemType::Skin) {
            skin->Show(reward.form);
            skin->Owner().SetActive(true);
            gift->Owner().SetActive(false);
        }
        // A skin comes through here too, so besides taking the gift's place it gets an entry among
        // the things.
        if (reward.GetRewardItemType() != RewardItemType::Coin) {
            if (things) Instantiate(*thingTemplate, things)->GetComponent<RewardUIBase>()->Init(reward, "x", true);
        } else if (currencyText) {
            currencyText->text = NumberFormatter::FormatWithSpace(reward.quantity);
            currencyText->Owner().Parent()->SetActive(true);
        }
    }
    if (things) thingTemplate->SetActive(false);
}

void PackUIBase::OnBuy() {
    // Cards without a countdown skip this check, as they have no end to miss.
    if (timeLeft && !CanBuyOffer(*timeLeft)) return;
    if (!ShopSelection::CanBuy(*product_)) return Notify::Instance().FailedShowToast();
    const PackType countedAs = product_->family == Product::Family::CoinPack ? PackType::Bundle_coin : product_->Type();
    // Passes on the rewards stored by Init, so the purchase matches what the card shows. Coin
    // packs are counted under a type of their own.
    Purchaser::Buy(product_->id, rewards_, onBuyCompleteEvent, countedAs);
}

}  // namespace talmo
