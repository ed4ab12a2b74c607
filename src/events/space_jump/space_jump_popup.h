#pragma once
#include "app/popups/in_game_popup_base.h"
#include "events/space_jump/space_jump_controller.h"

namespace talmo {

class AvatarUI;
class EventGuide;
class SoundPool;
class SpaceJumpGroundUI;
class SpaceJumpPlayerUI;
class Text;
class TextAmountAnimator;
class TimeCountDownFormatDHM;

// What the stage shows: the run as it is, the win that was just counted, or the player's fall.
ENUM(SpaceJumpStatus, None = 0, Win = 1, Lose = 2)

// The stage: eight grounds in the water, from the start up to the prize, and who still stands on them.
class SpaceJumpPopup : public InGamePopupBase {
    COMPONENT(SpaceJumpPopup, InGamePopupBase);
    static constexpr std::string_view File = "SpaceJump Popup";
    static constexpr int MAX_BOT_UI = 15;
    static constexpr int MAX_BOT_LOSE_UI = 3;
    FIELD(Ref<TimeCountDownFormatDHM>, eventCountdown);
    FIELD(Ref<TextAmountAnimator>, levelAmountTmp);
    FIELD(Ref<TextAmountAnimator>, playerAmountTmp);
    FIELD(Ref<SpaceJumpPlayerUI>, playerTemplate);
    FIELD(Ref<SpaceJumpPlayerUI>, myTemplate);
    FIELD(std::vector<Ref<SpaceJumpGroundUI>>, grounds);  // by the levels that lead there
    FIELD(Ref<Text>, detailTmp);
    FIELD(std::vector<Ref<Text>>, coinRewardTmp);
    FIELD(Ref<GameObject>, playerContainer);
    FIELD(Ref<Rect>, topRect);
    FIELD(Ref<GameObject>, closeBtn);
    FIELD(Ref<GameObject>, continueBtn);                  // in place of it within the flow of levels
    FIELD(Ref<EventGuide>, guidePopup);
    FIELD(Ref<AvatarUI>, myAvatarUI);
    FIELD(Ref<Text>, playerGuideTmp);
    FIELD(Ref<Text>, coinGuideTmp);
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(std::string, jumpSfx);
    FIELD(std::string, waterSfx);
    FIELD(std::string, loseSfx);
    FIELD(float, spawnIntervalDuration) = 0.01f;
    FIELD(float, spawnDuration) = 0.3f;
    FIELD(float, jumpIntervalDuration) = 0.02f;

    // Shows the run that is known now, which has to be there. `firstJoin`: the guide follows.
    void OnShowAndInit(SpaceJumpStatus mode, bool isAppearAnim, bool isInGame, bool firstJoin);
    void ForceRetry();  // a new run begins on the open stage
    void OnClose() override;
    void ShowSample() override;
    void OnShowGuide();
    OPERATION(OnShowGuide);

    static SpaceJumpData SampleRun(int streak, int others);  // so many of them are still in

protected:
    bool IsAnimateBackground() const override { return false; }
    bool IsAnimateFadeContent() const override { return false; }
    bool IsAnimateScaleContent() const override { return false; }

private:
    using Figures = std::vector<Ref<SpaceJumpPlayerUI>>;
    using Step = std::function<void()>;

    void Prepare(int streak);
    void DropTopBar();
    void InitGround(int streak);
    void InitBotsAtGround(int streak, int ground, int most, Figures& list, bool animated);
    void InitMyUI(int ground, bool animated);
    void ShowCounters(int streak, int players);
    void PlayAppearPlayerUI(bool forceDone, Step onComplete);

    void ReplayWin(int from, int to, Step onComplete);
    void ReplayFall(int ground, Step onComplete);
    void JumpToNextGround(SpaceJumpGroundUI& nextGround, Step onComplete);
    void JumpToWater(bool includeMe, SpaceJumpGroundUI& ground, Step onComplete);
    void PlayChangeAmount(TextAmountAnimator& label, int from, int to, float delay, float duration, int whole);
    void CheckAndClaimReward(Step onComplete);
    void End();
    void DespawnAll();
    void PlaySound(const std::string& clip);

    std::vector<Vec3> GetSortedPositions(const SpaceJumpGroundUI& ground, int count) const;
    Vec3 GetRandomPlayerLocalPosition(const SpaceJumpGroundUI& ground) const;
    Vec3 InContainer(const Rect& place) const;
    int StillIn(int streak) const { return int(run_.GetBotsWithStreakValue(streak).size()); }

    SpaceJumpData run_;
    bool isInGame_ = false, showsGuide_ = false;
    Figures winPlayerUIList_, losePlayerUIList_;
    Ref<SpaceJumpPlayerUI> myUI_;
    std::optional<Vec2> topAnchorOrigin_;
    Tween topSeq_, appearPlayerSeq_, jumpToNextGroundSeq_, jumpToWaterSeq_;
};

}  // namespace talmo
