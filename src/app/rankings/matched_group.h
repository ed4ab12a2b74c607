#pragma once
// Who has just been put together for an event: the player, then the others pop in while a counter runs up to their
// number. A tap then goes on. An event's join popup carries it above all else:
//
//     - Joining: {use: app/matched_group, MatchedGroup: {places: [[-300, 80], [-100, 120], [100, 120]]}}
//
//     joining->Show(me, others, [this] { OnContinueJoin(); });
#include "data/save/player_cards.h"
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"

namespace talmo {

class AvatarUI;
class Group;
class PoppingObject;
class TextAmountAnimator;

class MatchedGroup : public Component {
    COMPONENT(MatchedGroup, Component);
    FIELD(Ref<Group>, joiningCanvasGroup);
    FIELD(Ref<GameObject>, joiningTitleTrans);
    FIELD(Ref<GameObject>, contentTrans);
    FIELD(Ref<GameObject>, baseTrans);            // on which they stand, in Base; where there is one, the player comes after it
    FIELD(Ref<GameObject>, playerTrans);
    FIELD(Ref<AvatarUI>, myUI);
    FIELD(Ref<GameObject>, others);               // holds the other players
    FIELD(Ref<GameObject>, otherTemplate);
    FIELD(std::vector<Vec2>, places);             // of the others, the farthest first; more of them aren't shown
    FIELD(Ref<TextAmountAnimator>, playerAmount);
    FIELD(Ref<PoppingObject>, poppingAmount);     // its effect plays as the number is complete
    FIELD(Ref<GameObject>, continueTabTmp);
    FIELD(float, scaleDuration) = 0.3f;
    FIELD(float, appearDuration) = 0.1f;
    FIELD(float, spawnIntervalDuration) = 0.05f;
    FIELD(Curve, appearCurve) = Ease::OutQuad;

    // `totalPlayer`: places in the group, some of which may still be free; 0: as many as there are players.
    void Show(const UserInfo& me, const std::vector<UserInfo>& group, std::function<void()> onContinue, int totalPlayer = 0);
    void Hide();
    void OnContinueJoin();
    OPERATION(OnContinueJoin);

private:
    void FillPlaces(const std::vector<UserInfo>& group);
    void PopIn(float at, const Ref<GameObject>& part, float scale = 1);
    void Settle(float at, GameObject& figure, float height);

    std::vector<Ref<AvatarUI>> figures_;
    std::function<void()> onContinue_;
    Tween joiningSeq_;
};

}  // namespace talmo
