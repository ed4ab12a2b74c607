/*
 * Shows speech bubbles over the rows of a board, some by chance and some with what the player
 * typed. Rows register their anchor with the player they show; Chatter rolls at intervals and
 * picks among those who may speak, while OnChat takes the player's own text. Both end in Show,
 * which leads to ShowNew and, after ten seconds, to Hide. An entry stays in activeBubbles_ until
 * its bubble has faded, so its player counts as speaking up to then.
 */
#include "social/boards/bubble_chat.h"

#include "app/toasts/notify.h"
#include "app/widgets/place_in.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/rich_text.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/text/characters.h"
#include "net/boards/board_data.h"
#include "net/link/net_monobehavior.h"
#include "social/boards/bubble_lines.h"
#include "social/boards/ranking_leaderboard.h"

namespace talmo {

DESCRIBE(BubbleChatUI)
DESCRIBE(BubbleChatController)
namespace {

constexpr int kOnPodium = 3;
int Me() { return DataManager::Instance().User().code; }

}  // namespace

// --- A bubble

void BubbleChatUI::Point(bool toTheLeft) {
    // The bubble is mirrored by a scale of -1, and the text inside it by the same again: -1 times
    // -1 is 1, so the letters aren't reversed.
    const Vec3 side(toTheLeft ? -1 : 1, 1, 1);
    Owner().SetLocalScale(side);
    text->Owner().SetLocalScale(side);
}

void BubbleChatUI::OnShow(float secondsToHide, std::function<void()> done) {
    bubbleSeq_.Kill();
    // A bubble from the pool may still have the size and alpha it was left with, so both start
    // from 0 here. The hiding is counted from the sequence's start and so includes the growing.
    rect->Owner().SetLocalScale(0);
    rect->GetComponent<Group>()->alpha = 0;
    bubbleSeq_ = Tween::Sequence(this).SetRealTime();
    bubbleSeq_.Insert(0, Tween::Scale(*rect, 1, bubbleDuration).SetEase(Ease::OutBack));
    bubbleSeq_.Insert(0, Tween::Fade(*rect, 1, bubbleDuration).SetEase(Ease::Linear));
    bubbleSeq_.InsertCall(secondsToHide, std::move(done));
}

void BubbleChatUI::OnHide(std::function<void()> done) {
    bubbleSeq_.Kill();
    bubbleSeq_ = Tween::Sequence(this).SetRealTime();
    bubbleSeq_.Insert(0, Tween::Scale(*rect, 0, bubbleDuration).SetEase(Ease::OutBack));
    bubbleSeq_.Insert(0, Tween::Fade(*rect, 0, bubbleDuration).SetEase(Ease::Linear));
    bubbleSeq_.InsertCall(bubbleDuration, std::move(done));
}

// --- Who may speak

void BubbleChatController::OnCreate() {
    inputChat->onSubmit.Add([this](const std::string& text) { OnChat(text); });
    inputChat->onEndEdit.Add([this](const std::string&) { inputChat->Owner().SetActive(false); });
}
void BubbleChatController::OnEnable() { StartTask(Chatter()); }
void BubbleChatController::OnDisable() {
    for (auto& [code, bubble] : activeBubbles_) pool->Despawn(bubble.view);
    activeBubbles_.clear();
    lastBubbleShowTime_.clear();
}

void BubbleChatController::RegisterChat(const PlayerLBDataNew& entry, GameObject& anchor) {
    // Rows are reused for other players, so the anchor is the key: a known one gets its new player
    // and rank instead of a second entry.
    const auto known = std::ranges::find(registeredChats_, &anchor, [](const Speaker& one) { return one.anchor.Get(); });
    Speaker& speaker = known == registeredChats_.end() ? registeredChats_.emplace_back() : *known;
    speaker = {&anchor, entry.info.code, entry.rank};
}

void BubbleChatController::ForgetLines() { cachedMessages_.clear(); }

// A row lives on for a while beyond the list's edge, where nobody sees it. Its pinned copy speaks for it then.
const BubbleChatController::Speaker* BubbleChatController::FindSpeaker(int code) const {
    const Speaker* found = nullptr;
    for (const Speaker& one : registeredChats_) {
        if (one.code != code || !one.anchor || !one.anchor->IsActive()) continue;
        if (!found || one.anchor->IsChildOf(*pins)) found = &one;
    }
    return found;
}

// Neither near somebody who speaks nor again too soon.
bool BubbleChatController::MaySpeak(const Speaker& speaker) const {
    constexpr int kNear = 3;
    // With no bubble up, the pause between two lines of one player isn't asked for.
    if (activeBubbles_.empty()) return true;
    const auto last = lastBubbleShowTime_.find(speaker.code);
    if (last != lastBubbleShowTime_.end() && Time::Now() - last->second < checkInterval) return false;
    // A bubble at rank 7 silences ranks 5 to 9, while 4 and 10 may speak.
    return std::ranges::all_of(activeBubbles_, [&](const auto& one) { return std::abs(speaker.rank - one.second.rank) >= kNear; });
}

std::vector<const BubbleChatController::Speaker*> BubbleChatController::Candidates() const {
    // A player with two anchors counts once, through the one FindSpeaker picks. The pointers lead
    // into registeredChats_ and hold only until the next RegisterChat.
    std::vector<const Speaker*> candidates;
    for (const Speaker& one : registeredChats_)
        if (one.code != Me() && FindSpeaker(one.code) == &one && MaySpeak(one)) candidates.push_back(&one);
    return candidates;
}

Task BubbleChatController::Chatter() {
    for (;;) {
        co_await Seconds(checkInterval);
        if (!registeredChats_.empty() && Random::Range(0.f, 1.f) <= showProbability) ShowRandomBubble();
    }
}

void BubbleChatController::ShowRandomBubble() {
    const std::vector<const Speaker*> candidates = Candidates();
    if (candidates.empty() || !NetMonobehavior::sessionActive) return;
    const Speaker speaker = *candidates[std::size_t(Random::Range(0, int(candidates.size())))];
    std::string& line = cachedMessages_[speaker.code];
    if (line.empty()) line = BubbleLines::Pick(speaker.rank, RankingLeaderboard::MyRanking);
    Show(speaker, line);
}

// --- What the player says

void BubbleChatController::Write() {
    inputChat->Owner().SetActive(true);
    inputChat->Focus();
}

void BubbleChatController::OnChat(const std::string& text) {
    constexpr int kLongest = 21;
    constexpr double kPause = 1.5;
    // Each refusal leaves before the field is emptied, so the words are still there for the next
    // try.
    if (text.empty()) return;
    if (CharacterCount(text) > kLongest) return Notify::Instance().ShowText("Maximum 21 characters allowed!");
    if (Time::UnscaledNow() < nextChat_) return Notify::Instance().WaitAMomentShowToast();
    if (!NetMonobehavior::sessionActive) return Notify::Instance().UnConnectToServer();
    if (const Speaker* own = FindSpeaker(Me())) Show(*own, Literally(own->rank == 1 ? BubbleLines::ForTheTop(text) : text));
    nextChat_ = Time::UnscaledNow() + kPause;
    inputChat->SetSilently("");
}

// --- Bubbles on the screen

void BubbleChatController::Show(const Speaker& speaker, const std::string& text) {
    const bool isOwn = speaker.code == Me();
    const Rect& anchor = *Rect::Of(*speaker.anchor);
    const Vec2 place = const_cast<Rect&>(anchor).ToScreen(const_cast<Rect&>(anchor).Area().Center());
    // The podium and the player himself may speak from anywhere, the others only where the middle
    // of their row lies within this rect.
    if (speaker.rank > kOnPodium && !isOwn && !GetComponent<Rect>()->ContainsScreenPoint(place)) return;
    if (!activeBubbles_.contains(speaker.code)) return ShowNew(speaker, text);
    // His new words wait for the old bubble to fade. Speaker and text are copied, since that
    // happens after this call has returned. Somebody else who is speaking isn't interrupted.
    if (isOwn) Hide(speaker.code, [this, speaker, text] { ShowNew(speaker, text); });
}

void BubbleChatController::ShowNew(const Speaker& speaker, const std::string& text) {
    constexpr float kSeconds = 10;
    BubbleChatUI* bubble = speaker.anchor ? pool->Spawn(*bubbleTemplate, &Owner()) : nullptr;
    if (!bubble) return;
    bubble->Owner().SetAsLastSibling();
    lastBubbleShowTime_[speaker.code] = Time::Now();
    bubble->text->text = text;
    bubble->Owner().SetLocalPosition(PlaceIn(Owner(), *speaker.anchor));
    bubble->Point(IsInLastZone(*speaker.anchor));
    activeBubbles_[speaker.code] = {bubble, speaker.rank};
    bubble->OnShow(kSeconds, [this, code = speaker.code] { Hide(code); });
}

void BubbleChatController::Hide(int code, std::function<void()> done) {
    const auto bubble = activeBubbles_.find(code);
    if (bubble == activeBubbles_.end()) return;
    bubble->second.view->OnHide([this, code, view = bubble->second.view, done = std::move(done)] {
        // The entry goes before done runs, as done may put a new bubble under the same code. The
        // old view is given back last, so that the new bubble can't be the very object whose
        // callback is still running.
        activeBubbles_.erase(code);
        if (done) done();
        pool->Despawn(view);
    });
}

void BubbleChatController::OnDisableChat() {
    for (const auto& [code, bubble] : std::map(activeBubbles_)) Hide(code);
}

bool BubbleChatController::IsInLastZone(const GameObject& anchor) const {
    Rect& screen = *GetComponent<Rect>()->GetRootCanvas()->GetComponent<Rect>();
    // The share runs from 0 at the left edge to 1 at the right. With three zones 0.7 gives 2.1,
    // which is at least 2 and so the last zone; 0.6 gives 1.8 and isn't.
    const float share = (PlaceIn(screen.Owner(), anchor).x - screen.Area().x) / screen.Width();
    return share * float(zoneCount) >= float(zoneCount - 1);
}

}  // namespace talmo
