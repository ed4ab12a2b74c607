#pragma once
// Packs that bring one member rewards and the whole team double score for some time, and who has bought them.
#include "app/lists/inf_scroll.h"
#include "events/team_collection/team_collection_messages.h"
#include "shop/screens/pack_ui.h"

namespace talmo {

class AvatarUI;
class Group;
class RewardUIBase;

class TeamCollectionOfferUI : public Component {
    COMPONENT(TeamCollectionOfferUI, Component);
    FIELD(int, index) = 1;  // from 1
    FIELD(Ref<Group>, cvGroup);
    FIELD(Ref<Text>, txtPrice);
    FIELD(Ref<Text>, txtCoin);
    FIELD(Ref<Text>, txtBoosterUnlimit);
    FIELD(Ref<Text>, txtLivesUnlimit);       // none: it brings no such lives
    FIELD(Ref<GameObject>, livesUnlimit);    // shown with that text
    FIELD(Ref<GameObject>, boosters);
    FIELD(Ref<RewardUIBase>, boosterTemplate);
    FIELD(Ref<Text>, txtTCX2);
    FIELD(Ref<Text>, txtBonusLivesUnlimit);

    void Refresh(bool isFresh);  // one that is bought fades away, where the player saw it before
    bool IsOffered() const;
    void BuyTCOffer();
    OPERATION(BuyTCOffer);

private:
    void Init(const std::vector<RewardData>& main, const std::vector<RewardData>& bonus);

    std::vector<Ref<GameObject>> shown_;
    Tween fading_;
};

class TeamCollectionOfferPopup : public IAPPackPopupBase {
    COMPONENT(TeamCollectionOfferPopup, IAPPackPopupBase);
    static constexpr std::string_view File = "TeamCollectionOffer Popup";
    FIELD(std::vector<Ref<TeamCollectionOfferUI>>, offerUis);
    FIELD(Ref<TimeCountDownFormatDHM>, countDownFormatDHM);

    void ShowSample() override;

protected:
    std::vector<std::string> GetIAPKeys() const override;
    void OnEnable() override;

private:
    void OnBought();
};

// --- Who gave the team double score

class TCPlayerBuyOfferRow : public Component {
    COMPONENT(TCPlayerBuyOfferRow, Component);
    FIELD(Ref<AvatarUI>, avatarUI);
    FIELD(Ref<Text>, txtDetails);

    void Init(const PlayerBuyOfferData& bought);
};

class TCX2BonusPopup : public InGamePopupBase {
    COMPONENT(TCX2BonusPopup, InGamePopupBase);
    static constexpr std::string_view File = "TeamCollectionX2 Popup";
    FIELD(Ref<InfScroll>, infScroll);
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDown);
    FIELD(Ref<GameObject>, nobodyYet);
    FIELD(Ref<GameObject>, offer);  // leads to the packs while one is left

    void OpenOffer();
    OPERATION(OpenOffer);
    void ShowSample() override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnRefresh();
    void OnTCGetUserBuyOffer(const std::vector<PlayerBuyOfferData>& playersBuyOffer);

    std::vector<PlayerBuyOfferData> playersBuyOffer_;
    std::int64_t doubleUntil_ = 0;
};

}  // namespace talmo
