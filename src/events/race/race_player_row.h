#pragma once
// A racer's tunnel. His drill stands as far in it as he has points. Who has all of them leaves it, and if a prize is left for
// him, its chest slides in.
#include "app/players/avatar_ui.h"
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "engine/ui/style.h"
#include "events/race/race_messages.h"

namespace talmo {

class ChestIconRW;
class NameDisplay;
class PlayerNameController;
class RacePopup;

class RacePlayerRow : public Component {
    COMPONENT(RacePlayerRow, Component);
    FIELD(Ref<AvatarUI>, avatarUI);
    FIELD(Ref<NameDisplay>, nameDisplay);
    FIELD(Ref<PlayerNameController>, playerNameController);
    FIELD(Ref<Rect>, mascotTrans);             // the drill with what stands on it
    FIELD(Ref<Figure>, drill);
    FIELD(Ref<Particles>, earth);              // flies while it drills
    FIELD(Ref<Rect>, rewardTrans);             // the chest's place
    FIELD(Ref<Rect>, rowTrans);                // the track
    FIELD(Ref<Rect>, tunnelRect);
    FIELD(Ref<GameObject>, steps);             // holds a mark for each level that is still ahead
    FIELD(Ref<GameObject>, bottomLine);
    FIELD(Ref<GameObject>, claimTmp);          // only in the player's own row
    FIELD(Ref<GameObject>, claimBtn);
    FIELD(Ref<Text>, pointTmp);
    FIELD(Ref<Image>, rankMedal);
    FIELD(Ref<GameObject>, goalFlag);          // where no medal is to be won
    FIELD(Ref<Box>, rankBoard);
    FIELD(Ref<Box>, userBoard);
    FIELD(Ref<Particles>, finishFx);
    FIELD(Ref<ChestIconRW>, chestIconRW);
    FIELD(std::vector<Sprite>, medals);        // of the first places
    FIELD(std::vector<ContentName<BoxStyleNames>>, rankBoards);
    FIELD(ContentName<BoxStyleNames>, myRankBoard);
    FIELD(ContentName<BoxStyleNames>, otherRankBoard);
    FIELD(ContentName<BoxStyleNames>, myBoard);
    FIELD(ContentName<BoxStyleNames>, otherBoard);
    FIELD(Curve, finishCurve) = Ease::InQuad;
    FIELD(Curve, rwCurve) = Ease::OutBack;
    FIELD(float, marginLeft) = 231;            // of the track, before 0 points
    FIELD(float, marginRight) = 214;           // and behind the last one
    FIELD(float, increaseDuration) = 0.5f;     // for each point
    FIELD(float, finishDuration) = 0.3f;
    FIELD(float, rwDuration) = 0.3f;

    // `points` were shown last; `rank` is the present one.
    void Init(const RacePlayerData& racer, int points, int rank, bool isLast, RacePopup& popup);
    Tween IncreaseProgress(float delay, int points, int rank);
    float GetAnchorXByPoint(int points);
    void OnClaim();
    void OnViewReward();
    OPERATION(OnClaim);
    OPERATION(OnViewReward);

private:
    float TunnelWidth(int points);
    void MarkSteps();
    void ShowPoints(int points);
    void ShowRank(int rank, bool isMine, bool hasArrived);
    void Drill(bool drills);

    Ref<RacePopup> controller_;
    int currentPoint_ = 0;
    bool isMine_ = false;
    Tween increaseSeq_;
};

}  // namespace talmo
