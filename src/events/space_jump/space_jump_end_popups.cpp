/*
 * Plays the closing scenes of a run, one for a loss and one for a shared prize. Both start with
 * Begin, which makes a fresh sequence, and then place their parts on it at absolute times, one
 * scaleInterval apart. ShowPlayers returns the time after its last figure, so whatever follows
 * waits for as many players as there are.
 */
#include "events/space_jump/space_jump_end_popups.h"

#include "app/buttons/button_ui_base.h"
#include "app/popups/popups_loader.h"
#include "app/widgets/popping_object.h"
#include "app/widgets/text_amount_animator.h"
#include "events/space_jump/space_jump_join_popup.h"
#include "events/space_jump/space_jump_popup.h"
#include "events/space_jump/space_jump_texts.h"
#include "events/space_jump/space_jump_views.h"

namespace talmo {

DESCRIBE(SpaceJumpEndPopup)
DESCRIBE(SpaceJumpLosePopup)
DESCRIBE(SpaceJumpShareRewardPopup)

void SpaceJumpEndPopup::Begin() {
    InGamePopupBase::OnShow();
    // A popup shown again would otherwise still be moved by the sequence of its last showing.
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    ScaleIn(0, *titleTrans);
    ScaleIn(scaleInterval, *contentTrans);
}

void SpaceJumpEndPopup::ScaleIn(float at, GameObject& part, float scale) {
    // Hidden at once and not when its turn comes, or the part would be visible until then.
    part.SetLocalScale(0);
    showSeq_.Insert(at, Tween::Scale(part, scale, scaleDuration).SetEase(Ease::OutBack));
}

// Fills the figures in order and switches off the spare ones; players beyond the number of figures
// aren't drawn. Starting at 3 intervals, two players appear at 3 and 4, and 5 is returned.
float SpaceJumpEndPopup::ShowPlayers(float at, const std::vector<SpaceJumpPlayerData>& players) {
    for (std::size_t i = 0; i < spaceJumpPlayers.size(); ++i) {
        SpaceJumpPlayerUI& figure = *spaceJumpPlayers[i];
        figure.Owner().SetActive(i < players.size());
        if (i >= players.size()) continue;
        figure.Init(players[i]);
        ScaleIn(at, figure.Owner());
        at += scaleInterval;
    }
    return at;
}

// --- Lost -------------------------------------------------------------------------------------------

void SpaceJumpLosePopup::OnShow(const std::vector<SpaceJumpPlayerData>& survivors) {
    Begin();
    detailTmp->Owner().SetActive(!survivors.empty());
    detailTmp->text = ZeroZuzirizo_SpaceJump::Lose(int(survivors.size()));
    ScaleIn(2 * scaleInterval, detailTmp->Owner());
    // The button follows the last survivor, or takes the first one's place when there are none.
    ScaleIn(ShowPlayers(3 * scaleInterval, survivors), startNewBtn->Owner());
}

void SpaceJumpLosePopup::ShowSample() { OnShow(SpaceJumpPopup::SampleRun(3, 12).GetBotsWithStreakValue(3)); }

void SpaceJumpLosePopup::OnStartNew() {
    SpaceJumpJoinPopup& join = Popups::Get<SpaceJumpJoinPopup>();
    // Closing the join popup closes this one too. The reference is checked because this popup may
    // be gone by then.
    join.onCloseAction = [self = Ref(this)] {
        if (self) self->OnClose();
    };
    join.OnInitAndShow(true);
}

// --- Won --------------------------------------------------------------------------------------------

void SpaceJumpShareRewardPopup::OnShow(const SpaceJumpPlayerData& me, const std::vector<SpaceJumpPlayerData>& sharers, int coins) {
    const float step = scaleInterval;
    Begin();
    // Hidden until the scene has played to its end; the last call of the sequence brings it back.
    continueBtn->Owner().SetActive(false);
    coinValueTmp->SetAmount(0);
    myUI->Init(me);
    ScaleIn(2 * step, winTmp->Owner());
    ScaleIn(3 * step, *rewardTrans);
    // The coins start counting when the reward has reached its full size, and the popping waits
    // for the count to end.
    showSeq_.InsertCall(3 * step + scaleDuration, [this, coins] {
        coinValueTmp->PlayAnim(0, coins, 1, "", "", [this] { poppingObject->PlayPopping(); });
    });
    ScaleIn(4 * step, myUI->Owner(), 2);
    sharedTmp->text = ZeroZuzirizo_SpaceJump::ShareReward(int(sharers.size()));
    // Set by hand because ScaleIn is skipped when nobody shares; the text of an earlier showing
    // would otherwise stay visible.
    sharedTmp->Owner().SetLocalScale(0);
    if (!sharers.empty()) ScaleIn(5 * step, sharedTmp->Owner());
    showSeq_.InsertCall(ShowPlayers(5 * step, sharers), [this] { continueBtn->Owner().SetActive(true); });
}

void SpaceJumpShareRewardPopup::ShowSample() {
    const SpaceJumpData run = SpaceJumpPopup::SampleRun(7, 3);
    OnShow(run.myData, run.GetBotsWithStreakValue(7), 750);
}

}  // namespace talmo
