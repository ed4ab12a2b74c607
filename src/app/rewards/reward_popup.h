#pragma once
// Shows the player what was just received; whoever opens it has credited the rewards before. Requests that come while it
// is open wait their turn in it.
//
//     RewardPopup& popup = Popups::Get<RewardPopup>();
//     popup.ShowThen([this] { Refresh(); });
//     popup.InitReward(chest.RewardFixed(), ItemConfig::GetRewardTittle(RewardTitleType::Default));
#include <deque>

#include "app/popups/in_game_popup_base.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/chest_reward.h"
#include "app/rewards/reward_ui.h"
#include "engine/core/hook.h"

namespace talmo {

class DesFxManager;
class GridLayout;

struct RewardExtras {
    float autoSkip = 0;             // other than 0: the popup closes by itself once all is shown
    bool disAppearItems = false;    // they vanish one by one at the end
    Words detail;                   // below the title
    bool isButtonContinue = false;  // the second of its buttons
};

class RewardPopup : public InGamePopupBase {
    COMPONENT(RewardPopup, InGamePopupBase);
    static constexpr std::string_view File = "Reward Popup";
    FIELD(Ref<RewardUI>, dynamicReward);
    FIELD(Ref<GameObject>, backLight);  // comes and goes with the background
    FIELD(Ref<GameObject>, chestRwContainer);
    FIELD(Ref<GameObject>, circleRwContainer);
    FIELD(Ref<GridLayout>, gridRwContainer);
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<Text>, detailTmp);
    FIELD(std::vector<Ref<ChestReward>>, chestRewards);
    FIELD(Ref<GameObject>, continueBtn);
    FIELD(Ref<GameObject>, continueBtn2);
    FIELD(Ref<GameObject>, skipBtn);
    FIELD(Ref<DesFxManager>, vanishFx);  // where a reward goes
    FIELD(Ref<GameObject>, beam);      // of light, from the chest to a reward
    FIELD(Ref<Rect>, head);            // rewards that leave the chest stay below it
    FIELD(Signal<>, onCheer);          // rewards that come out of no chest appear
    FIELD(float, flyDuration) = 0.5f;
    FIELD(float, scaleDuration) = 0.5f;
    FIELD(float, delay) = 0.1f;        // from one reward to the next
    FIELD(Curve, showItemCurve) = Ease::OutCubic;
    FIELD(Curve, scaleItemCurve) = Ease::OutBack;
    FIELD(Vec2, startRewardInChestPos){0, 450};
    FIELD(float, radius) = 410;        // of the arcs above the chest
    FIELD(float, offsetArc) = 280;
    FIELD(float, circleRadius) = 250;
    FIELD(float, timeScale) = 3;       // of all that still moves after a touch on Skip

    enum class Layout { Grid, Funnel, Circle };

    // Opens with some rewards that come out of no chest.
    static RewardPopup& Present(const std::vector<RewardData>& rewards, RewardTitleType title = RewardTitleType::Default,
                                const RewardExtras& extras = {});
    // Opens with a bundle, which comes out of its chest if it has one.
    static RewardPopup& PresentBundle(const MultipleRewardData& bundle, RewardTitleType title = RewardTitleType::Default,
                                      const RewardExtras& extras = {});
    // Opens with the chest of that icon, which starts from there.
    static RewardPopup& PresentChest(ChestIconRW& chest, RewardTitleType title = RewardTitleType::Default,
                                     const RewardExtras& extras = {});

    // A chest that serves the bundle's chest type opens and throws them out, whatever the layout says.
    void InitReward(const MultipleRewardData& reward, const Words& title, Layout layout = Layout::Grid, const RewardExtras& extras = {});
    // The bundle of that icon; its chest starts from there. Beside card packs the other rewards vanish before these open.
    void InitChestReward(ChestIconRW& chestPreGetRw, const Words& title, const RewardExtras& extras = {});

    void OnShow() override;
    void OnShowWithNoBackground();
    void OnClose() override;  // goes on to the next request, if one waits
    void Skip();
    OPERATION(Skip);
    void ShowSample() override;

    bool HasCards() const;
    const std::vector<Ref<RewardUI>>& RewardUIs() const { return rewardUIs_; }

    // Card packs are opened once all else has been seen. Calls `onClosed` when that is over.
    struct CardPack {
        RewardData reward;
        std::optional<Vec3> position;  // in the world, where it stood; none: it comes from outside
    };
    // For rewards that were shown in another way, such as a toast.
    static void OpenCardPacks(const std::vector<RewardData>& rewards, std::function<void()> onClosed = [] {});
    // Before card packs are shown: each takes its cards along.
    static inline Hook<void(std::vector<RewardData>&)> fillCardPacks{"RewardPopup::fillCardPacks", [](std::vector<RewardData>&) {}};
    static inline Hook<void(const std::vector<CardPack>&, std::function<void()> onClosed)> openCardPacks{
        "RewardPopup::openCardPacks", [](const std::vector<CardPack>&, std::function<void()> onClosed) { onClosed(); }};

protected:
    bool IsAnimateScaleContent() const override { return false; }
    void OnCompleteClose() override;

private:
    struct RewardPopupData {
        MultipleRewardData reward;
        Layout layout;
        Words title;
        RewardExtras extras;
    };
    // What one request wants done at the last close, with its own views.
    struct Caller {
        std::function<void()> before, after;
        std::vector<Ref<RewardUI>> views;
    };
    void Accept(RewardPopupData request);
    void KeepActions();
    void KeepViews();
    void AnswerCallers();
    void Show(const RewardPopupData& request);
    void ShowNext();
    void ClearViews();
    ChestReward* PrepareChests(const std::string& chestType);
    RewardUI& AddView(const RewardData& reward, GameObject& parent);
    void ShowGrid(const RewardPopupData& request);
    void ShowCircle(const RewardPopupData& request);
    void ShowChest(const RewardPopupData& request, ChestReward& chest);
    Tween Throw(const std::vector<RewardData>& rewards, const std::vector<Vec2>& places, GameObject& parent, Vec2 from, float flight);
    void AddBeam(Vec2 to, float at);
    std::vector<Vec2> Fitted(std::vector<Vec2> places) const;
    void GrowWords(float at);
    void Shown(const RewardPopupData& request);
    void ShowContinue(bool second);
    void Vanish();
    void Leave();
    void HandOnCards();

    std::vector<Ref<RewardUI>> rewardUIs_;
    std::vector<Ref<GameObject>> beams_;
    Ref<ChestIconRW> chestPreGetRw_;
    std::deque<RewardPopupData> waiting_;
    std::vector<Caller> callers_;               // since it opened
    int shown_ = -1;                            // which of them
    std::vector<Ref<RewardUI>> earlierViews_;   // hidden, until the next ones show
    std::vector<CardPack> cardPacks_;  // of all that was shown since it opened
    bool isShowing_ = false, disAppearItems_ = true;
    Tween showSeq_, closeSeq_;
};

}  // namespace talmo
