#pragma once
// Asks once in a player's life how he likes the game. Who is happy with it is led to its page in the store.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class Animator;
class RatePopup;

class RateStar : public Component {
    COMPONENT(RateStar, Component);
    FIELD(Ref<RatePopup>, popupManager);
    FIELD(int, rateStar) = 1;
    FIELD(Ref<Animator>, animator);

    void SetEmpty();
    void SetActive(bool lit);
    void OnClick();
    OPERATION(OnClick);

private:
    bool isActivating_ = false;
};

// Sweeps over the stars, which light up below it, until the player taps one.
class RateHand : public Component {
    COMPONENT(RateHand, Component);
    FIELD(Ref<GameObject>, hand);
    FIELD(std::vector<Ref<GameObject>>, thresholds);  // one a star

    std::function<void(int count)> OnReachThreshold;
    void StartShow();
    void Hide() { Owner().SetActive(false); }

protected:
    void OnUpdate() override;

private:
    int Count() const;
    int count_ = 0;
};

class RatePopup : public InGamePopupBase {
    COMPONENT(RatePopup, InGamePopupBase);
    static constexpr std::string_view File = "Rate Popup";
    FIELD(int, version) = 0;                    // of the forms
    FIELD(std::vector<Ref<GameObject>>, forms);  // five stars; a thumb up and one down
    FIELD(std::vector<Ref<RateStar>>, rateStars);
    FIELD(Ref<RateHand>, rateHand);

    static std::string AndroidMarketUrl();

    void OnShow() override;
    void RefreshStars(int starRate);
    void OnStarRate(int starRate);
    void Rate();
    void OnLikeClick();
    void OnDislikeClick();
    OPERATION(Rate);
    OPERATION(OnLikeClick);
    OPERATION(OnDislikeClick);

private:
    int starRate_ = 5;
};

class ThanksPopup : public InGamePopupBase {
    COMPONENT(ThanksPopup, InGamePopupBase);
    static constexpr std::string_view File = "Thanks Popup";
    FIELD(Ref<GameObject>, oneToForStarsField);
    FIELD(Ref<GameObject>, fiveStarsField);
    FIELD(bool, coArtKip) = true;  // without its pictures it is passed over

    bool Is5StarsRate = false;

    void OnShow() override;
    void ShowSample() override;
};

}  // namespace talmo
