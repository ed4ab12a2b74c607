/*
 * Plays a run on the stage: sets figures on the grounds, lets them appear, replays a win or a
 * fall, and then frees a button to leave by. OnShowAndInit and ForceRetry copy the controller's
 * data into run_, from which the later steps take players and streaks. These steps are chained by
 * callbacks: appearing, leaping to the next ground, falling into the water, then claiming the
 * prize or End. Prepare has to come before figures are placed, since it removes the old ones and
 * lays out the grounds. Bots who stay and bots who drop out are kept in separate lists.
 */
#include "events/space_jump/space_jump_popup.h"

#include "app/audio/sound_pool.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/players/avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/widgets/text_amount_animator.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "events/space_jump/space_jump_end_popups.h"
#include "events/space_jump/space_jump_texts.h"
#include "events/space_jump/space_jump_views.h"
#include "foundation/pools/spawn_pool.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(SpaceJumpPopup)

namespace {

using Jump = SpaceJumpController;
constexpr const char* kFigures = "SJ_PlayerUI";
constexpr float kMyScale = 1.1f;

// The result serves as an index into grounds, so a streak below 0 counts as 0 and one beyond the
// last level as MAX_STREAK.
int Clamped(int streak) { return std::clamp(streak, 0, Jump::MAX_STREAK); }
float BotScale() { return Random::Range(0.9f, 1.f); }
std::string OutOf(int whole) { return "<size=75%>/" + std::to_string(whole) + "</size>"; }

}  // namespace

// --- Opening ----------------------------------------------------------------------------------------

void SpaceJumpPopup::OnShowAndInit(SpaceJumpStatus mode, bool isAppearAnim, bool isInGame, bool firstJoin) {
    OnShow();
    isInGame_ = isInGame;
    showsGuide_ = mode == SpaceJumpStatus::None && firstJoin;
    if (!Jump::Data) {
        Log::Error("Data null");
        // Without a run the stage stays empty, but End still shows a button, so the player can
        // leave.
        return End();
    }
    // A copy keeps the numbers of the replay steady, whatever becomes of the controller's data
    // while it plays.
    run_ = *Jump::Data;
    const int streak = Clamped(run_.myData.streak);
    // After a win the streak already counts the new level, so the figures start one ground lower:
    // with streak 3 they stand on ground 2 and leap to 3.
    const int ground = mode == SpaceJumpStatus::Win ? Clamped(streak - 1) : streak;
    Prepare(streak);
    DropTopBar();
    InitGround(ground);
    // Outside of None three of the 15 places are held back, which leaves 12 for bots with the
    // player's streak. After a win those three go to bots whose streak ends at the ground being
    // left.
    InitBotsAtGround(streak, ground, mode == SpaceJumpStatus::None ? MAX_BOT_UI : MAX_BOT_UI - MAX_BOT_LOSE_UI, winPlayerUIList_, isAppearAnim);
    if (mode == SpaceJumpStatus::Win) InitBotsAtGround(ground, ground, MAX_BOT_LOSE_UI, losePlayerUIList_, isAppearAnim);
    InitMyUI(ground, isAppearAnim);
    // After a win the count begins with those about to fall. With 11 bots at streak 3 and 13 at
    // streak 2 it shows 11 + 1 + 13 = 25, and ReplayWin brings it down to 12.
    ShowCounters(ground, StillIn(streak) + 1 + (mode == SpaceJumpStatus::Win ? StillIn(ground) : 0));

    PlayAppearPlayerUI(!isAppearAnim, [=, this] {
        const Step claim = [this] { CheckAndClaimReward([this] { End(); }); };
        // A win claims after its replay and a plain look claims at once; a fall goes straight to
        // End.
        if (mode == SpaceJumpStatus::Win) ReplayWin(ground, streak, claim);
        else if (mode == SpaceJumpStatus::Lose) ReplayFall(ground, [this] { End(); });
        else claim();
    });
}

// Works on the stage as it stands, without OnShow and without dropping the top bar. isInGame_
// keeps its value, so End shows the same button as before.
void SpaceJumpPopup::ForceRetry() {
    if (!Jump::Data) return Log::Error("Data null");
    run_ = *Jump::Data;
    const int streak = Clamped(run_.myData.streak);
    Prepare(streak);
    InitGround(streak);
    InitBotsAtGround(streak, streak, MAX_BOT_UI, winPlayerUIList_, true);
    InitMyUI(streak, true);
    ShowCounters(streak, StillIn(streak) + 1);
    showsGuide_ = true;
    PlayAppearPlayerUI(false, [this] { End(); });
}

void SpaceJumpPopup::ShowSample() {
    Jump::TimeEndEvent = DateTime::UtcNow().AddHours(29);
    Jump::Data = SampleRun(3, 11);
    OnShowAndInit(SpaceJumpStatus::None, true, false, false);
}

// Makes a group of 50: the player and 49 bots. The first `others` bots share his streak, the rest
// are one to three levels behind but not below 0. At streak 0 they would therefore all be level
// with him.
SpaceJumpData SpaceJumpPopup::SampleRun(int streak, int others) {
    const auto player = [](int code, int reached) { return SpaceJumpPlayerData{.code = code, .avatar_id = code % 7, .frame_id = code % 3, .streak = reached}; };
    SpaceJumpData run;
    run.myData = player(DataManager::Instance().User().code, streak);
    for (int i = 1; i < 50; ++i) run.botData.push_back(player(i, i <= others ? streak : std::max(0, streak - 1 - i % 3)));
    run.rewardData.rewards.emplace_back(RewardItemType::Coin, 3000);
    return run;
}

// What a new look at a run has in common, whatever follows.
void SpaceJumpPopup::Prepare(int streak) {
    using namespace ZeroZuzirizo_SpaceJump;
    const int prize = run_.rewardData.GrandPrize();
    DespawnAll();
    eventCountdown->StartCountDown(Jump::GetTimeLeft());
    guidePopup->Owner().SetActive(false);
    // Both buttons stay hidden until End, so neither can be pressed in the middle of a replay.
    continueBtn->SetActive(false);
    closeBtn->SetActive(false);
    playerGuideTmp->text = GuideStart();
    coinGuideTmp->text = GuideReward(prize);
    myAvatarUI->ShowLocalPlayer();
    for (Text* label : coinRewardTmp) label->text = Prize(prize);
    detailTmp->text = streak >= Jump::MAX_STREAK ? DetailWin() : Detail(Jump::MAX_STREAK - streak);
    Ui::LayOutNow(Owner());  // figures are placed by where the grounds lie
}

void SpaceJumpPopup::DropTopBar() {
    // The resting place is read once, before the first drop. Read again later, it could catch the
    // bar halfway through an unfinished move, and the bar would come to rest in the wrong place.
    if (!topAnchorOrigin_) topAnchorOrigin_ = topRect->position;
    topSeq_.Kill();
    topRect->SetPosition(*topAnchorOrigin_ + Vec2(0, GetComponent<Rect>()->Height() / 2));
    topSeq_ = Tween::MoveRect(topRect, Axis::Y, topAnchorOrigin_->y, 0.3f).SetEase(Ease::OutBack).SetRealTime();
}

void SpaceJumpPopup::InitGround(int streak) {
    for (int i = 0; i < std::ssize(grounds); ++i) {
        // For streak 3 the grounds 1 and 2 are drowned and 3 is the current one; the start, ground
        // 0, is never drowned. Init has to precede SetCurrent, which looks at whether the base is
        // active.
        grounds[std::size_t(i)]->Init(i > 0 && i < streak);
        grounds[std::size_t(i)]->SetCurrent(i == streak);
    }
}

void SpaceJumpPopup::ShowCounters(int streak, int players) {
    levelAmountTmp->SetAmount(streak, "", OutOf(Jump::MAX_STREAK));
    playerAmountTmp->SetAmount(players, "", OutOf(run_.GroupSize()));
}

// --- Figures ----------------------------------------------------------------------------------------

void SpaceJumpPopup::InitBotsAtGround(int streak, int ground, int most, Figures& list, bool animated) {
    const auto bots = run_.GetBotsWithStreakValue(Clamped(streak));
    // Figures are capped at `most`, while the counters use the full number of bots, so fewer may
    // be seen than are counted.
    const auto places = GetSortedPositions(*grounds[std::size_t(ground)], std::min(int(bots.size()), most));
    for (std::size_t i = 0; i < places.size(); ++i) {
        SpaceJumpPlayerUI* figure = PoolManager::Get(kFigures).Spawn(*playerTemplate, playerContainer);
        figure->Init(bots[i]);
        figure->Owner().SetLocalPosition(places[i]);
        // Zero scale and alpha are what PlayAppearPlayerUI starts from. Without that animation the
        // figure needs its final values right here.
        figure->Owner().SetLocalScale(animated ? 0 : BotScale());
        figure->Canvas->alpha = animated ? 0 : 1;
        // Places come from the farthest to the nearest, so putting each figure last draws the
        // nearer ones over those behind.
        figure->Owner().SetAsLastSibling();
        list.push_back(figure);
    }
}

// Has to follow the bots: being the last sibling, the player's figure is drawn over them.
void SpaceJumpPopup::InitMyUI(int ground, bool animated) {
    myUI_ = PoolManager::Get(kFigures).Spawn(*myTemplate, playerContainer);
    myUI_->Init(run_.myData);
    myUI_->Owner().SetLocalPosition(InContainer(*grounds[std::size_t(ground)]->MySpawnRect));
    myUI_->Owner().SetLocalScale(animated ? 0 : kMyScale);
    myUI_->Canvas->alpha = animated ? 0 : 1;
    myUI_->Owner().SetAsLastSibling();
}

void SpaceJumpPopup::DespawnAll() {
    // Stopped before the figures go back to the pool, so that no pending step moves one that may
    // already be in use again.
    for (Tween* tween : {&appearPlayerSeq_, &jumpToNextGroundSeq_, &jumpToWaterSeq_}) tween->Kill();
    PoolManager::Get(kFigures).DespawnAll();
    winPlayerUIList_.clear();
    losePlayerUIList_.clear();
    myUI_ = {};
}

Vec3 SpaceJumpPopup::InContainer(const Rect& place) const { return playerContainer->ToLocal(place.Owner().Position()); }

Vec3 SpaceJumpPopup::GetRandomPlayerLocalPosition(const SpaceJumpGroundUI& ground) const {
    Rect& room = *ground.BotSpawnRect;
    const Vec2 half = room.Size() * 0.5f;
    // A room without any extent would lead to a division by zero below; the ground's own position
    // serves instead.
    if (half.x <= 0 || half.y <= 0) return playerContainer->ToLocal(ground.Owner().Position());
    // Picks a point inside the ellipse that fills the rectangle: x first, then y within the height
    // left at that x. With half sizes 100 and 40 and x = 60, y stays within 40 * sqrt(1 - 0.36) =
    // 32.
    const float x = Random::Range(-half.x, half.x), high = half.y * std::sqrt(1 - x * x / (half.x * half.x));
    return playerContainer->ToLocal(room.Owner().ToWorld({x, Random::Range(-high, high), 0}));
}

// From the farthest to the nearest. Of several points by chance each takes the one with the most room.
std::vector<Vec3> SpaceJumpPopup::GetSortedPositions(const SpaceJumpGroundUI& ground, int count) const {
    // More tries spread the figures more evenly but cost more distance checks, as each try is
    // measured against every place taken so far.
    constexpr int kTries = 12;
    const Vec3 me = InContainer(*ground.MySpawnRect);
    std::vector<Vec3> places, taken{me, me + Vec3(0, 55, 0)};  // who stands right behind the player is hidden
    const auto room = [&](Vec3 place) {
        float least = std::numeric_limits<float>::max();
        // Distance in y counts double: two figures 30 apart in y are held to be as far from each
        // other as two that are 60 apart in x.
        for (Vec3 other : taken) least = std::min(least, glm::length((place - other) * Vec3(1, 2, 1)));  // seen from above
        return least;
    };
    while (std::ssize(places) < count) {
        Vec3 best = GetRandomPlayerLocalPosition(ground);
        for (int i = 1; i < kTries; ++i)
            if (const Vec3 other = GetRandomPlayerLocalPosition(ground); room(other) > room(best)) best = other;
        places.push_back(best);
        taken.push_back(best);
    }
    std::sort(places.begin(), places.end(), [](Vec3 a, Vec3 b) { return a.y > b.y; });
    return places;
}

void SpaceJumpPopup::PlayAppearPlayerUI(bool forceDone, Step onComplete) {
    appearPlayerSeq_.Kill();
    // Runs the next step at once, within this call, so whatever that step needs must already be
    // set up.
    if (forceDone) return onComplete();
    appearPlayerSeq_ = Tween::Sequence(this).SetRealTime();
    float at = 0;
    const auto appear = [&](SpaceJumpPlayerUI& figure, float scale) {
        appearPlayerSeq_.Insert(at, Tween::Scale(figure, scale, spawnDuration).SetEase(Ease::OutBack));
        appearPlayerSeq_.Insert(at, Tween::Fade(figure.Canvas, 1, spawnDuration));
        at += spawnIntervalDuration;
    };
    appear(*myUI_, kMyScale);
    for (const Figures* list : {&winPlayerUIList_, &losePlayerUIList_})
        for (SpaceJumpPlayerUI* figure : *list) appear(*figure, BotScale());
    // The player and 15 bots start 0.01 s apart, so `at` ends at 0.16 and the next step comes at
    // 0.46 s, just after the last figure is full size at 0.45.
    appearPlayerSeq_.InsertCall(at + spawnDuration, std::move(onComplete));  // nobody leaps before he stands
}

// --- Replays ----------------------------------------------------------------------------------------

void SpaceJumpPopup::ReplayWin(int from, int to, Step onComplete) {
    SpaceJumpGroundUI &left = *grounds[std::size_t(from)], &reached = *grounds[std::size_t(to)];
    PlayChangeAmount(*levelAmountTmp, from, to, 0.8f, 0.3f, Jump::MAX_STREAK);
    // The callback holds references to both grounds, which belong to the popup and not to this
    // call.
    JumpToNextGround(reached, [=, this, &left, &reached] {
        const int players = StillIn(to) + 1;
        PlayChangeAmount(*playerAmountTmp, players + StillIn(from), players, 0, 0.5f, run_.GroupSize());
        JumpToWater(false, left, onComplete);
        reached.SetCurrent(true);
        // The start only loses its current look, while a higher ground sinks. This matches what
        // InitGround shows for the same streak.
        if (from > 0) left.PlayDrownedAnim();
        else left.SetCurrent(false);
    });
}

void SpaceJumpPopup::ReplayFall(int ground, Step onComplete) {
    // Who falls keeps his streak, so the bots with the same number are the survivors. The player
    // is not among them, hence the count from left + 1 down to left.
    const auto survivors = run_.GetBotsWithStreakValue(ground);
    const int left = int(survivors.size());
    PlayChangeAmount(*playerAmountTmp, left + 1, left, 0, 0.5f, run_.GroupSize());
    JumpToWater(true, *grounds[std::size_t(ground)], [=, this] {
        Popups::Get<SpaceJumpLosePopup>().OnShow(survivors);
        PlaySound(loseSfx);
        // The run is ended only after the fall has played; the list of survivors was copied into
        // the callback beforehand.
        Jump::EndLostRun();
        onComplete();
    });
}

void SpaceJumpPopup::JumpToNextGround(SpaceJumpGroundUI& nextGround, Step onComplete) {
    jumpToNextGroundSeq_.Kill();
    jumpToNextGroundSeq_ = Tween::Sequence(this).SetRealTime();
    const auto leap = [this](float at, SpaceJumpPlayerUI& figure, Vec3 to) {
        jumpToNextGroundSeq_.Insert(at, figure.JumpToGround(to));
        jumpToNextGroundSeq_.InsertCall(at, [this] { PlaySound(jumpSfx); });
    };
    leap(0, *myUI_, InContainer(*nextGround.MySpawnRect));
    const float duration = myUI_->jumpDuration, othersLeap = duration + jumpIntervalDuration;
    // Timed to the moment when the player's own leap ends; the bots set off one interval later.
    jumpToNextGroundSeq_.InsertCall(duration, [&nextGround] { nextGround.landing->Restart(); });

    auto places = GetSortedPositions(nextGround, int(winPlayerUIList_.size()));
    // Figures in front choose first and take the nearest free place. There are as many places as
    // figures and each is erased once taken, so the search never meets an empty list.
    for (int i = int(winPlayerUIList_.size()) - 1; i >= 0; --i) {
        SpaceJumpPlayerUI& figure = *winPlayerUIList_[std::size_t(i)];
        GameObject& object = figure.Owner();
        const auto distance = [&](Vec3 place) { return glm::length(place - object.LocalPosition()); };
        const auto nearest = std::min_element(places.begin(), places.end(), [&](Vec3 a, Vec3 b) { return distance(a) < distance(b); });
        const float at = othersLeap + jumpIntervalDuration * float(i);
        leap(at, figure, *nearest);
        places.erase(nearest);
        // In the air he is before all others.
        jumpToNextGroundSeq_.InsertCall(at + 0.25f * duration, [&object] { object.SetAsLastSibling(); });
        // The sibling index is read now, while the sequence is being built, and not when the call
        // runs. By then the figure has been moved to the front and its old position in the order
        // would be lost.
        jumpToNextGroundSeq_.InsertCall(at + 0.75f * duration, [&object, place = object.SiblingIndex()] { object.SetSiblingIndex(place); });
    }
    // The last of 12 bots leaps 0.22 s after othersLeap and this call comes at 0.24 s plus one
    // leap, so everybody has landed.
    jumpToNextGroundSeq_.InsertCall(othersLeap + jumpIntervalDuration * float(winPlayerUIList_.size()) + duration, std::move(onComplete));
}

void SpaceJumpPopup::JumpToWater(bool includeMe, SpaceJumpGroundUI& ground, Step onComplete) {
    std::vector<Vec3> waters;
    for (const Rect* water : ground.WatersRect) waters.push_back(InContainer(*water));
    Figures fallers = losePlayerUIList_;
    // On a fall the other list is empty, since it is filled only for a win, so the player goes
    // down alone.
    if (includeMe) fallers.insert(fallers.begin(), myUI_);
    const auto toWater = [&](const Ref<SpaceJumpPlayerUI>& figure) {
        float least = std::numeric_limits<float>::max();
        for (Vec3 water : waters) least = std::min(least, glm::length(water - figure->Owner().LocalPosition()));
        return least;
    };
    // Those closest to any water come first and are paired with the waters in their listed order.
    // The stable sort keeps earlier figures ahead on a tie.
    std::stable_sort(fallers.begin(), fallers.end(), [&](const auto& a, const auto& b) { return toWater(a) < toWater(b); });

    jumpToWaterSeq_.Kill();
    jumpToWaterSeq_ = Tween::Sequence(this).SetRealTime();
    float longest = 0;
    // With more figures than waters, those left over, the farthest from any water, stay where they
    // are.
    for (std::size_t i = 0; i < std::min(fallers.size(), waters.size()); ++i) {
        SpaceJumpPlayerUI& figure = *fallers[i];
        GameObject& object = figure.Owner();
        const int place = object.SiblingIndex();
        object.SetAsLastSibling();
        jumpToWaterSeq_.Insert(0, figure.JumpToWater(waters[i]));
        jumpToWaterSeq_.InsertCall(figure.fallDuration, [this, &object, place] {
            object.SetSiblingIndex(place);
            PlaySound(waterSfx);
        });
        longest = std::max(longest, figure.fallDuration);
    }
    // Without fallers `longest` is 0 and the next step follows without a wait, so the chain does
    // not break.
    jumpToWaterSeq_.InsertCall(longest, std::move(onComplete));
}

void SpaceJumpPopup::PlayChangeAmount(TextAmountAnimator& label, int from, int to, float delay, float duration, int whole) {
    Tween change = Tween::Sequence(label).SetRealTime();
    change.Insert(delay, Tween::Scale(label, 1.2f, 0.2f).SetEase(Ease::OutBack));
    // With delay 0.8 and duration 0.3 the label grows from 0.8 to 1.0 s, counts until 1.3, shrinks
    // until 1.5 and then sets off its particles.
    change.InsertCall(delay + 0.2f, [=, &label] { label.PlayAnim(from, to, duration, "", OutOf(whole)); });
    change.Insert(delay + 0.2f + duration, Tween::Scale(label, 1, 0.2f).SetEase(Ease::InBack));
    change.InsertCall(delay + 0.4f + duration, [&label] { label.GetComponentInChildren<Particles>(true)->Restart(); });
}

void SpaceJumpPopup::PlaySound(const std::string& clip) { soundPool->PlaySound(clip, 0.1f, 1); }

// --- The end ----------------------------------------------------------------------------------------

void SpaceJumpPopup::CheckAndClaimReward(Step onComplete) {
    if (run_.myData.streak < Jump::MAX_STREAK || !Jump::Data) return onComplete();
    Jump::ClaimReward([=, self = Ref(this)](const Claims::Ending& ending) {
        // The answer may come after the stage has been closed; then no prize popup is opened.
        if (!self || !self->IsShowing()) return false;
        // When nothing was granted the chain still goes on, so that End can show the way out.
        if (!ending.isGranted) return onComplete(), false;
        SpaceJumpShareRewardPopup& prize = Popups::Get<SpaceJumpShareRewardPopup>();
        // onComplete is not called on this path: the stage's buttons stay hidden, and closing the
        // prize popup closes the stage as well.
        prize.onCloseAction = [self] {
            if (self) self->OnClose();
        };
        // The amount is the one the claim reports, not the grand prize of the run, and 0 if it
        // lists no rewards.
        prize.OnShow(self->run_.myData, self->run_.GetBotsWithStreakValue(Jump::MAX_STREAK),
                     ending.rewards.empty() ? 0 : ending.rewards[0].quantity);
        return true;
    });
}

void SpaceJumpPopup::End() {
    continueBtn->SetActive(isInGame_);
    closeBtn->SetActive(!isInGame_);
    // The flag is cleared as it is read, so the guide opens by itself once and not at a later End.
    if (std::exchange(showsGuide_, false)) guidePopup->OnShow();
}

void SpaceJumpPopup::OnShowGuide() { guidePopup->OnShow(); }

void SpaceJumpPopup::OnClose() {
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();
}

}  // namespace talmo
