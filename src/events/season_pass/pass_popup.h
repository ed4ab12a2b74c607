/*
 * Declares the main popup of the season pass and the chest panel at the end of its road. The panel
 * draws itself from the pass data and knows the popup only through onBuy, while the popup tells it
 * when to redraw. The popup's scrolling list binds reused rows to tiers, and three flags and four
 * tweens carry what has to last between taps, pass events and openings.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"
#include "events/season_pass/pass_track.h"

namespace talmo {

class Bubble;
class ClaimToastReward;
class EventGuide;
class PlayerNameController;
class Slider;
class TimeCountDownFormatDHM;

// The bonus chest at the end of the road.
class QuorellPassChestPanel : public Component {
    COMPONENT(QuorellPassChestPanel, Component);
    FIELD(Ref<ChestIconRW>, chest);
    FIELD(Ref<GameObject>, glow);
    FIELD(Ref<Text>, detail);
    FIELD(Ref<GameObject>, hint);         // why it doesn't fill yet
    FIELD(Ref<Text>, hintText);
    FIELD(Ref<Slider>, progress);
    FIELD(Ref<Text>, progressText);
    FIELD(Ref<GameObject>, claimButton);

    // OnClick calls it for players without the premium track, so it has to be set before the first
    // tap. QuorellPassPopup does that in OnCreate.
    std::function<void()> onBuy;

    void Show();
    void ShowUnlocked();  // the premium track has just been bought
    void OnClaimClick();
    void OnClick();       // what may be in it; or the way to it
    OPERATION(OnClaimClick);
    OPERATION(OnClick);

private:
    // The pop of the chest after the purchase. Show completes it before it draws.
    Tween seq_;
};

class QuorellPassPopup : public InGamePopupBase {
    COMPONENT(QuorellPassPopup, InGamePopupBase);
    static constexpr std::string_view File = "Quorell Pass Popup";
    FIELD(Ref<Box>, ground);
    FIELD(Ref<Image>, key);
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Ref<GameObject>, progressField);
    FIELD(Ref<GameObject>, endedEventField);
    FIELD(Ref<Text>, levelTmp);
    FIELD(Ref<Text>, nextTierTmp);
    FIELD(Ref<Slider>, progress);
    FIELD(Ref<Text>, levelProgressTmp);
    FIELD(Ref<GameObject>, activateButton);
    FIELD(Ref<GameObject>, crown);            // in its place once it is bought
    FIELD(Ref<InfScroll>, infScroll);
    FIELD(Ref<QuorellPassChestPanel>, chestPanel);
    FIELD(Ref<GameObject>, activateField);    // below the list of an ended pass
    FIELD(Ref<GameObject>, claimAllButton);
    FIELD(Ref<GameObject>, activateEndedButton);
    FIELD(Ref<Bubble>, notice);
    FIELD(Ref<ClaimToastReward>, toasts);
    FIELD(Ref<EventGuide>, guide);
    FIELD(Ref<Text>, collectKeyTmp);
    FIELD(Ref<Text>, unlockQuorellPassTmp);
    FIELD(Ref<FrameRewardUI>, frame);         // what the player would wear
    FIELD(Ref<PlayerNameController>, goldenName);

    void OnShow() override;
    void OnClose() override;
    // Unlike OnClose, this may lead to the quit warning, and it decides whether an ended pass is
    // left for good.
    void OnCloseClick() override;
    void ShowSample() override;
    void OnDetailClick();
    void OnActiveClick();
    void OnClaimAllClick();
    void SkipLevel();
    OPERATION(OnDetailClick);
    OPERATION(OnActiveClick);
    OPERATION(OnClaimAllClick);
    OPERATION(SkipLevel);

protected:
    void OnCreate() override;
    void OnEnable() override;
    bool IsAnimateScaleContent() const override { return false; }

private:
    void ShowHeader();
    void ShowField(bool animated);
    void OnTap(QuorellPassReward& cell);
    void ClaimCell(QuorellPassReward& cell);
    // Says why a claim brought nothing, but stays silent once leaves_ is set.
    void Refuse();
    void ShowNotice(QuorellPassReward& cell);

    void OnGoldenActive();
    // The numbers in the event aren't used; the popup reads the pass again instead.
    void OnIncreaseKeys(int before, int gained);
    void OnFinished();
    void OnQuit();

    // Gives the y of the list's content, kept within what can be scrolled. A tier past the last
    // one stands for the chest.
    float PositionOf(int tier);
    // A new call drops the run before it together with its onArrival. A duration of 0 jumps.
    void GoTo(int tier, float duration, std::function<void()> onArrival);
    void ShowSelecting();
    std::vector<QuorellPassLevelReward*> Rows() const;  // those in view, from above

    // wasOpened_ stays set, so the long run down the road comes once for each popup object.
    // showsNow_ is true while the current tier may be marked, which it isn't while the road moves.
    // leaves_ is true from the moment the pass is given up until the next OnShow.
    bool wasOpened_ = false, showsNow_ = false, leaves_ = false;
    // One for each movement, so that restarting one, say the scrolling, doesn't cut off the
    // others.
    Tween scrolling_, unlocking_, resizing_, noticing_;
};

}  // namespace talmo
