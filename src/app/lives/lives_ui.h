#pragma once
// The lives on the home screen: how many, and when the next one comes.
#include "app/countdowns/count_down_time_tmp_controller.h"
#include "app/counters/currency_ui_base.h"
#include "engine/core/hook.h"
#include "foundation/time/date_time.h"

namespace talmo {

struct LivesData;
struct SCGetFreeLivesData;

class LivesUI : public CurrencyUI_Base {
    COMPONENT(LivesUI, CurrencyUI_Base);
    FIELD(Ref<GameObject>, unlimitedMark);
    FIELD(Ref<GameObject>, fullMark);
    FIELD(Ref<GameObject>, noInternetMark);
    FIELD(Ref<GameObject>, plusMark);
    FIELD(Ref<CountDownTimeTMPController>, countdown);
    FIELD(Ref<GameObject>, offeredMark);              // lives that teammates offer
    FIELD(Ref<Text>, offeredLives);
    FIELD(bool, showCacheLivesQuantity) = false;      // the life held by the running level counts too
    FIELD(bool, showPlus) = true;

    void Click();
    OPERATION(Click);

    static inline Hook<void()> openNoMoreLives{"LivesUI::openNoMoreLives"};  // the popup that sells them fills it in
    bool Shows(RewardItemType type) const override { return type == RewardItemType::Lives || type == RewardItemType::LivesUnlimited; }

protected:
    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;
    void AddEventAction() override {}
    void MinusEventAction() override {}
    void InitDataFromUserData() override {}

private:
    void Refresh(DateTime now);
    void ShowTimeLeft(int seconds);
    void WaitAndCheck();
    void OnTimeOver();
    void Check();
    Task CheckAfterLogin();
    void OnLivesChanged(const LivesData& lives);
    void OnOfferedLives(const SCGetFreeLivesData& data);
    void ShowOfferedLives(int count);

    bool first_ = true;
    int freeLives_ = 0;
    TaskHandle check_;
};

}  // namespace talmo
