#pragma once
// The clock has run out, or a bomb went off: the player may play on, for coins at a price that grows each time, or once a
// level for an ad. Who declines sees first what would be lost.
#include "app/popups/in_game_popup_base.h"
#include "data/catalogue/source_sink.h"
#include "services/ads/ads_manager.h"

namespace talmo {

class LostPanel;
class Text;

class PlayOnPopup : public InGamePopupBase {
    COMPONENT(PlayOnPopup, InGamePopupBase);
    FIELD(Ref<Text>, price);
    FIELD(Ref<GameObject>, adButton);
    FIELD(Ref<GameObject>, stage);       // makes room for the losses
    FIELD(Ref<LostPanel>, lostPanel);

    void OnShow() override;
    void OnPlayOnClick();
    void OnAdsPlayOnClick();
    void OnCloseClick() override;
    OPERATION(OnPlayOnClick);
    OPERATION(OnAdsPlayOnClick);

    static int Price();

protected:
    struct Kind {
        std::string where;
        SourceSinkTypeEnum sink = SourceSinkTypeEnum::Revive_TimesUp;
        AdsManager::RewardAdsType ad = AdsManager::RewardAdsType::Play_On_Times_Up_RW;
        bool* isAdUsed = nullptr;
    };
    virtual Kind GetKind() const { return {}; }
    virtual void PlayOnSuccess(bool byAd) { (void)byAd; }

private:
    bool showLost_ = false, isLeaving_ = false;
};

class TimesUpPopup : public PlayOnPopup {
    COMPONENT(TimesUpPopup, PlayOnPopup);
    static constexpr std::string_view File = "Times Up Popup";
    FIELD(Ref<Text>, seconds);
    FIELD(Ref<Text>, adSeconds);
    void OnShow() override;

protected:
    Kind GetKind() const override;
    void PlayOnSuccess(bool byAd) override;
};

class ExplodedPopup : public PlayOnPopup {
    COMPONENT(ExplodedPopup, PlayOnPopup);
    static constexpr std::string_view File = "Exploded Popup";

protected:
    Kind GetKind() const override;
    void PlayOnSuccess(bool byAd) override;
};

}  // namespace talmo
