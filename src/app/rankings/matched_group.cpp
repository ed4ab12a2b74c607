/*
 * Plays the joining screen as one real-time sequence on which every step has a fixed start time.
 * Show first puts all parts into their hidden state, then lays out title, content, player and
 * others, and runs the counter beside the others. Input stays off until the counter is done; then
 * OnContinueJoin can hand over to the stored callback. Figures made for one Show are kept and
 * filled again by the next.
 */
#include "app/rankings/matched_group.h"

#include "app/players/avatar_ui.h"
#include "app/widgets/popping_object.h"
#include "app/widgets/text_amount_animator.h"
#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(MatchedGroup)

namespace {
void Fill(AvatarUI& figure, const UserInfo& player) {
    figure.Init(player.code, player.avatarId, player.avatarUrl, player.frameId, -1);
}
}  // namespace

void MatchedGroup::FillPlaces(const std::vector<UserInfo>& group) {
    const std::size_t shown = std::min(group.size(), places.size());
    // Only missing figures are made, each at the place of its own index. `shown` is never above
    // places.size(), so that index is valid.
    while (figures_.size() < shown) {
        GameObject* figure = Instantiate(*otherTemplate, others);
        Rect::Of(*figure)->SetPosition(places[figures_.size()]);
        figures_.push_back(figure->GetComponent<AvatarUI>());
    }
    // Goes over all figures, not just the shown ones, so that those left from a larger group are
    // switched off.
    for (std::size_t i = 0; i < figures_.size(); ++i) {
        figures_[i]->Owner().SetActive(i < shown);
        figures_[i]->Owner().SetLocalScale(0);
        if (i < shown) Fill(*figures_[i], group[i]);
    }
}

// Parts that a template leaves out are skipped. The scale is set to 0 at once, as the tween only
// begins at `at`.
void MatchedGroup::PopIn(float at, const Ref<GameObject>& part, float scale) {
    if (!part) return;
    part->SetLocalScale(0);
    joiningSeq_.Insert(at, Tween::Scale(part, scale, scaleDuration).SetEase(Ease::OutBack));
}

// Squeezes the height alone after a pop: the player goes from 1.1 to 1 and stays 1.1 wide, the
// others go from 1 to 0.9.
void MatchedGroup::Settle(float at, GameObject& figure, float height) {
    joiningSeq_.Insert(at, Tween::Scale(figure, Axis::Y, height, appearDuration).SetEase(appearCurve));
}

void MatchedGroup::Show(const UserInfo& me, const std::vector<UserInfo>& group, std::function<void()> onContinue,
                        int totalPlayer) {
    onContinue_ = std::move(onContinue);
    // An earlier run must end before the parts are reset, or its tweens and calls would go on
    // working on them.
    joiningSeq_.Kill();
    Owner().SetActive(true);
    joiningCanvasGroup->alpha = 0;
    joiningCanvasGroup->interactable = false;
    continueTabTmp->SetActive(false);
    Fill(*myUI, me);
    FillPlaces(group);
    // Counts the whole group and the player, also those for whom there is no place to stand.
    const int all = int(group.size()) + 1;
    const std::string suffix = "<size=60%>/" + std::to_string(std::max(all, totalPlayer)) + "</size>";
    playerAmount->SetAmount(1, "", suffix);

    joiningSeq_ = Tween::Sequence(this).SetRealTime();
    joiningSeq_.Insert(0, Tween::Fade(joiningCanvasGroup, 1, 0.2f));
    // With the default durations the title comes at 0.1, the content at 0.4 and the others at 1.0;
    // the player comes at 0.7 with a base and at 0.4 without.
    const float titleComes = 0.1f, contentComes = titleComes + scaleDuration, othersCome = contentComes + 2 * scaleDuration;
    const float playerComes = contentComes + (baseTrans ? scaleDuration : 0);
    PopIn(titleComes, joiningTitleTrans);
    PopIn(contentComes, contentTrans);
    PopIn(contentComes, baseTrans, 1.1f);
    PopIn(playerComes, playerTrans);
    PopIn(playerComes, &myUI->Owner(), 1.1f);
    Settle(playerComes + scaleDuration, myUI->Owner(), 1);

    const int shown = int(std::min(group.size(), places.size()));
    for (int i = 0; i < shown; ++i) {
        GameObject& figure = figures_[std::size_t(i)]->Owner();
        const float comes = othersCome + spawnIntervalDuration * float(i);
        PopIn(comes, &figure);
        Settle(comes + scaleDuration, figure, 0.9f);
    }
    // Lasts one interval longer than the others take. With three of them the last has settled at
    // 1.5 and the counter, 0.55 long, ends at 1.55.
    const float counts = appearDuration + scaleDuration + spawnIntervalDuration * float(shown);
    joiningSeq_.InsertCall(othersCome, [this, all, counts, suffix] { playerAmount->PlayAnim(1, all, counts, "", suffix); });
    joiningSeq_.InsertCall(othersCome + counts, [this] {
        poppingAmount->PlayPopping();
        continueTabTmp->SetActive(true);
        joiningCanvasGroup->interactable = true;
    });
}

void MatchedGroup::Hide() {
    joiningSeq_.Kill();
    Owner().SetActive(false);
}

void MatchedGroup::OnContinueJoin() {
    // The callback is taken out before it runs, so a second tap does nothing and a Show from
    // inside it can store a new one.
    if (const auto next = std::exchange(onContinue_, {})) next();
}

}  // namespace talmo
