#pragma once
// How a run ends: lost, or with a share of the prize. Both stand over the stage.
#include "app/popups/in_game_popup_base.h"
#include "events/space_jump/space_jump_messages.h"

namespace talmo {

class ButtonUIBase;
class PoppingObject;
class SpaceJumpPlayerUI;
class Text;
class TextAmountAnimator;

class SpaceJumpEndPopup : public InGamePopupBase {
    COMPONENT(SpaceJumpEndPopup, InGamePopupBase);
    FIELD(Ref<GameObject>, titleTrans);
    FIELD(Ref<GameObject>, contentTrans);
    FIELD(std::vector<Ref<SpaceJumpPlayerUI>>, spaceJumpPlayers);  // places for the others
    FIELD(float, scaleInterval) = 0.1f;
    FIELD(float, scaleDuration) = 0.4f;

protected:
    void Begin();  // shows the popup and what both have
    void ScaleIn(float at, GameObject& part, float scale = 1);
    // From `at` on, one after another; gives the moment after the last one.
    float ShowPlayers(float at, const std::vector<SpaceJumpPlayerData>& players);

    Tween showSeq_;
};

class SpaceJumpLosePopup : public SpaceJumpEndPopup {
    COMPONENT(SpaceJumpLosePopup, SpaceJumpEndPopup);
    static constexpr std::string_view File = "SpaceJump Lose Popup";
    FIELD(Ref<ButtonUIBase>, startNewBtn);
    FIELD(Ref<Text>, detailTmp);

    using InGamePopupBase::OnShow;
    void OnShow(const std::vector<SpaceJumpPlayerData>& survivors);
    void ShowSample() override;
    void OnStartNew();
    OPERATION(OnStartNew);
};

class SpaceJumpShareRewardPopup : public SpaceJumpEndPopup {
    COMPONENT(SpaceJumpShareRewardPopup, SpaceJumpEndPopup);
    static constexpr std::string_view File = "SpaceJump Share Reward Popup";
    FIELD(Ref<GameObject>, rewardTrans);
    FIELD(Ref<Text>, winTmp);
    FIELD(Ref<Text>, sharedTmp);
    FIELD(Ref<ButtonUIBase>, continueBtn);
    FIELD(Ref<TextAmountAnimator>, coinValueTmp);
    FIELD(Ref<SpaceJumpPlayerUI>, myUI);
    FIELD(Ref<PoppingObject>, poppingObject);

    using InGamePopupBase::OnShow;
    void OnShow(const SpaceJumpPlayerData& me, const std::vector<SpaceJumpPlayerData>& sharers, int coins);
    void ShowSample() override;
};

}  // namespace talmo
