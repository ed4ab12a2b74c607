/*
 * Draws one seat of the duel: name, avatar, the question marks of a search, and the pose that
 * tells winner from loser. Three tweens share the same pictures, so each method that sets a state
 * kills the tweens that would fight it before it places anything. A search runs from
 * StartFindingAnimation until SetOpDataOnFound slides the rival in, or until one of the ForceSet
 * methods for the opponent puts a final picture there at once. TakeSeat works on the seat as a
 * whole and is independent of who sits in it.
 */
#include "events/duel/duel_player_ui.h"

#include "app/audio/sound_pool.h"
#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "data/save/data_manager.h"
#include "engine/ui/group.h"
#include "foundation/view/ui_extension.h"

namespace talmo {

DESCRIBE(DuelPlayerUI)

namespace {

constexpr float kReveal = 0.25f, kMove = 0.45f;

struct Pose {
    float x, y, scale, turn;
};
// Mirrored by side: a loser on the left, with side -1, stands at x -362 and turns by 9, on the
// right at x 362 and turns by -9. Height and scale are the same on both sides.
Pose PoseOf(DuelSeat seat, float side) {
    switch (seat) {
        case DuelSeat::Winner: return {side * 143, -92, 1, 0};
        case DuelSeat::Loser: return {side * 362, -141, 0.667f, side * -9};
        default: return {side * 270, 0, 1, 0};
    }
}

}  // namespace

// --- Who sits there ---------------------------------------------------------------------------------

void DuelPlayerUI::ForceSetMyData() {
    DataManager& player = DataManager::Instance();
    const UserData& user = player.User();
    ShowAvatar(true);
    SetData({user.code, user.displayName, user.avatar_id, user.avatar_url, player.FrameUsingIndex(), player.FrameUsingExpiration(),
             player.Game().nameStyleOwned.UsingNameStyle()});
}

void DuelPlayerUI::ForceSetOpData(const UserInfo& info) {
    // The reveal goes first, as its delayed call and its moves would otherwise go on changing the
    // picture set here.
    foundOpSeq_.Kill();
    StopFindingAnimation();
    ShowAvatar(true);
    // A reveal that was cut short may have left the avatar anywhere along its way.
    avatarImage->SetPosition({0, 0});
    SetData(info);
}

void DuelPlayerUI::SetOpDataOnFound(const UserInfo& info) {
    foundOpSeq_.Kill();
    // Only the tween stops here. The marks stay where they were and slide out with their picture,
    // and searchFx stays on until the call at kReveal.
    findingSeq_.Kill();
    ShowAvatar(true);
    // ShowAvatar has just hidden the question picture and switched the mask off, but the slide
    // needs both, so they are turned on again after it.
    questImage->Owner().SetActive(true);
    questImage->SetPosition({0, 0});
    const float height = avatarImage->Height();
    avatarImage->SetPosition({0, height});
    window->SetEnabled(true);
    SetData(info);
    if (sounds) sounds->PlaySound(found, 1, 1);
    foundOpSeq_ = Tween::Sequence(this).SetRealTime();
    // Both pictures travel one avatar height in the same time, so they move like a single strip:
    // the question leaves as the avatar arrives. After 0.25 s the search is tidied up, then the
    // avatar swells to 1.12 and settles at 1.
    foundOpSeq_.Insert(0, Tween::MoveRect(questImage, Axis::Y, -height, kReveal))
        .Insert(0, Tween::MoveRect(avatarImage, Axis::Y, 0, kReveal))
        .InsertCall(kReveal, [this] {
            StopFindingAnimation();
            ShowAvatar(true);
        })
        .Append(Tween::Scale(avatarImage, 1.12f, 0.1f))
        .Append(Tween::Scale(avatarImage, 1, 0.25f).SetEase(Ease::OutBack));
}

void DuelPlayerUI::ForceSetDefaultOpData() {
    foundOpSeq_.Kill();
    ShowAvatar(false);
    playerNameController->SetData("???", {});
    questImage->SetPosition({0, 0});
    StopFindingAnimation();
}

void DuelPlayerUI::ShowAvatar(bool isShown) {
    avatarUI->Owner().SetActive(isShown);
    // The reveal ends with a swell, and if it is killed midway the avatar would keep that size.
    avatarImage->Owner().SetLocalScale(Vec3(1));
    if (questImage) questImage->Owner().SetActive(!isShown);
    if (window) window->SetEnabled(false);  // frames may reach beyond it
}

void DuelPlayerUI::SetData(const UserInfo& info) {
    avatarUI->Init(info.code, info.avatarId, info.avatarUrl, info.frameId, info.frameExpiration);
    playerNameController->SetData(NormalizedName(info.name), info.nameStyle);
}

std::string DuelPlayerUI::NormalizedName(const std::string& rawName) {
    return TMPUtils::TruncateWithSignStr(*playerNameController->nameTmp, rawName, lastSignStr);
}

// --- The search -------------------------------------------------------------------------------------

void DuelPlayerUI::StartFindingAnimation() {
    // A search already running isn't restarted, so its marks don't jump. A seat without the two
    // marks has no search at all.
    if (findingSeq_.IsActive() || !firstQuestionMark || !secondQuestionMark) return;
    // Must come before the lines below, since it ends in StopFindingAnimation, which turns
    // searchFx off and puts the marks in their resting places.
    ForceSetDefaultOpData();
    if (searchFx) searchFx->SetActive(true);
    const float d = slideDuration;
    const auto jumpBack = [this](const Ref<Rect>& mark) {
        mark->SetPosition({0, slideDistance});
        if (sounds) sounds->PlaySound(tick, 0.7f, 1);
    };
    for (const Ref<Rect>& mark : {firstQuestionMark, secondQuestionMark}) mark->SetPosition({0, slideDistance});
    // With slideDuration 0.3 a round lasts 0.9 s: the first mark crosses from 112 to -112 between
    // 0 and 0.6, the second between 0.3 and 0.9. Each jumps back with a tick as it finishes, ready
    // for the next round.
    findingSeq_ = Tween::Sequence(this).SetRealTime();
    findingSeq_.Insert(0, Tween::MoveRect(firstQuestionMark, Axis::Y, -slideDistance, 2 * d).SetEase(Ease::Linear))
        .InsertCall(2 * d, [=, this] { jumpBack(firstQuestionMark); })
        .Insert(d, Tween::MoveRect(secondQuestionMark, Axis::Y, -slideDistance, 2 * d).SetEase(Ease::Linear))
        .InsertCall(3 * d, [=, this] { jumpBack(secondQuestionMark); })
        .SetLoops(kForever);
}

void DuelPlayerUI::StopFindingAnimation() {
    findingSeq_.Kill();
    if (searchFx) searchFx->SetActive(false);
    if (!firstQuestionMark || !secondQuestionMark) return;
    // At rest one mark is in the middle and the other a slideDistance away, so a single question
    // mark is seen.
    firstQuestionMark->SetPosition({0, 0});
    secondQuestionMark->SetPosition({0, slideDistance});
}

// --- How it ended -----------------------------------------------------------------------------------

void DuelPlayerUI::TakeSeat(DuelSeat seat, bool animated) {
    const Pose pose = PoseOf(seat, side);
    crown->SetActive(seat == DuelSeat::Winner);
    plate->SetActive(seat != DuelSeat::Winner);
    Rect& place = *GetComponent<Rect>();
    Rect::Of(window->Owner())->grey = seat == DuelSeat::Loser;
    // An earlier move still under way would pull the seat off its new pose.
    seatSeq_.Kill();
    if (!animated) {
        place.SetPosition({pose.x, pose.y});
        Owner().SetLocalScale(Vec3(pose.scale));
        window->Owner().SetLocalEuler({0, 0, pose.turn});
        return;
    }
    seatSeq_ = Tween::Sequence(this).SetRealTime();
    seatSeq_.Insert(0, Tween::MoveRect(&place, {pose.x, pose.y}, kMove).SetEase(Ease::OutBack))
        .Insert(0, Tween::Scale(this, pose.scale, kMove).SetEase(Ease::OutBack))
        .Insert(0, Tween::Rotate(window, {0, 0, pose.turn}, kMove));
    if (seat != DuelSeat::Winner) return;
    // The crown waits at nothing while the seat moves for 0.45 s, then pops up within another 0.35
    // s.
    crown->SetLocalScale(Vec3(0));
    seatSeq_.Insert(kMove, Tween::Scale(crown, 1, 0.35f).SetEase(Ease::OutBack));
}

}  // namespace talmo
