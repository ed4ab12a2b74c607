/*
 * Shows the new weekly board as a strip of cards and plays the way from the board seen before to
 * this one. Show swaps the new board into the static Data, works out a Way from the old one, and
 * lays the cards out in the order before the climb. One sequence, showSeq_, then runs the slide
 * in, the points in flight, the counting scores and the move of the player's card. The calls in it
 * hold references to pooled cards, so it has to be killed before DespawnAll, as Show and OnDisable
 * do.
 */
#include "screens/banner/weekly_banner.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/players/player_name.h"
#include "app/widgets/des_fx.h"
#include "app/widgets/place_in.h"
#include "app/widgets/text_amount_animator.h"
#include "data/save/data_manager.h"
#include "engine/core/trace.h"
#include "engine/script/state.h"
#include "engine/ui/scroll_view.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/time/system_real_time.h"
#include "net/account/login.h"

namespace talmo {

DESCRIBE(WLEndgamePlayerUI)
DESCRIBE(WeeklyLeaderboardEndgameBanner)
namespace {

bool IsOwn(const PlayerLBDataNew& entry) { return entry.info.code == DataManager::Instance().User().code; }

const PlayerLBDataNew* FindPlayer(const std::vector<PlayerLBDataNew>& players, int code) {
    const auto found = std::ranges::find(players, code, [](const PlayerLBDataNew& one) { return one.info.code; });
    return found == players.end() ? nullptr : &*found;
}

// Forgets the last board whenever an account is reported, so that a climb isn't measured from
// ranks another account has seen.
const SignalToken account = Login::OnAccountKnown.Add([](int) { WeeklyLeaderboardEndgameBanner::Data.reset(); });

// The place that the player's own card shows.
[[maybe_unused]] const StateValue weekRank("weekRank", [] {
    const auto* banner = FindFirst<WeeklyLeaderboardEndgameBanner>();
    if (banner)
        for (const auto& player : banner->Players())
            if (IsOwn(player->Data)) return Value(player->shownRank);
    return Value();
});

}  // namespace

// --- A card

void WLEndgamePlayerUI::Init(const PlayerLBDataNew& entry, int newRankDiff) {
    Data = entry;
    rankDiff = newRankDiff;
    PlayerRow::Init({entry.info, entry.rank, entry.score});
    SetRank(entry.rank);
    rankUpTmp->text = std::to_string(std::abs(rankDiff));
    rankUp->SetActive(false);
    speedLines->SetActive(false);
}

void WLEndgamePlayerUI::SetRank(int rank) {
    shownRank = rank;
    ForceInitRank(rank);
    rankBadge->SetActive(rank < 1 || rank > int(ranksSpr.size()));
}

void WLEndgamePlayerUI::SetScore(int newScore) { score->SetAmount(newScore); }
void WLEndgamePlayerUI::IncreaseScore(int from, int to, float duration) { score->PlayAnim(from, to, duration); }

void WLEndgamePlayerUI::ShowRankDiff() {
    // A fall or an unchanged place shows nothing.
    if (rankDiff <= 0) return;
    rankUp->SetActive(true);
    rankUp->SetLocalScale(0);
    Tween::Scale(rankUp, 1, 0.25f).SetEase(Ease::OutBack).SetRealTime();
}

Rect& WLEndgamePlayerUI::Place() const { return *Rect::Of(Owner()); }

// --- The strip

std::vector<PlayerLBDataNew> WeeklyLeaderboardEndgameBanner::GetOldPlayerDatas(std::vector<PlayerLBDataNew> players, int insertPosition) {
    const auto own = std::ranges::find_if(players, &IsOwn);
    if (insertPosition < 0 || own == players.end()) return players;
    // For A, B, own, C and position 3, the second rotate gives A, B, C, own: the others close up
    // and keep their order. A position past the end counts as the last place.
    const auto there = players.begin() + std::min(insertPosition, int(players.size()) - 1);
    if (there < own) std::rotate(there, own, own + 1);
    else std::rotate(own, own + 1, there + 1);
    return players;
}

// Unknown unless both places lie on the strip: then the new board just shows.
WeeklyLeaderboardEndgameBanner::Way WeeklyLeaderboardEndgameBanner::WayTo(const NewPlayerRankingData& data,
                                                                          const NewPlayerRankingData& before) const {
    const int rows = int(data.playerDatas.size());
    const auto isOnStrip = [&](const auto& entry) { return entry && entry->rank >= 1 && entry->rank <= rows; };
    if (rows < 2 || !isOnStrip(before.myData) || !isOnStrip(data.myData) || std::ranges::none_of(data.playerDatas, &IsOwn)) return {};
    // Ranks 8 and then 5 on a strip of ten give from 7 and to 4. Both index players_ later, which
    // is why ranks off the strip are refused above.
    return {before.myData->rank - 1, data.myData->rank - 1, data.myData->score - before.myData->score};
}

float WeeklyLeaderboardEndgameBanner::XOf(int place) const {
    // The middle of a card: at width 200 with the default margins and spacing, place 0 lies at 120
    // and place 2 at 560.
    const float width = playerTemplate->Place().size.x;
    return width / 2 + margins.x + (width + spacing) * float(place);
}

float WeeklyLeaderboardEndgameBanner::ScrollOf(int place) const {
    // Goes evenly from 0 at the first place to the full overhang at the last: 1200 of overhang and
    // 11 cards put place 5 at -600. Needs the container size and players_ that Fill sets, so Fill
    // has to run first.
    const float room = playerContainer->size.x - scrollRect->Viewport().Width();
    return players_.size() < 2 ? 0 : -std::max(room, 0.f) * float(place) / float(players_.size() - 1);
}

void WeeklyLeaderboardEndgameBanner::Show(const NewPlayerRankingData& data) {
    Owner().SetActive(true);
    timeCountDown->StartCountDown((data.timeEnd - SystemRealTime::EpochMilliseconds()) / 1000);
    ResetTrails();
    // Another week begins at nothing.
    const std::optional<NewPlayerRankingData> old = std::exchange(Data, data);
    // timeEnd tells the weeks apart. Without a board from the same week the new one is compared
    // with itself, so nothing counts or moves.
    const NewPlayerRankingData& before = old && old->timeEnd == data.timeEnd ? *old : data;
    const Way way = WayTo(data, before);

    leaving_.Kill();
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    const float flyDelay = way.points != 0 ? delayToFlyTrailDuration : 0, flyTime = way.points != 0 ? flyTrailDuration : 0;
    // With points the defaults add up to 1.4 seconds, without them to 0.45, as nothing has to land
    // first.
    const float countAt = contentShowDuration + flyDelay + flyTime + delayToIncreaseScoreDuration;
    Fill(data, before, way, countAt);

    rect->SetPosition({rect->position.x, offsetY});
    showSeq_.Insert(0, Tween::MoveRect(rect, Axis::Y, 0, contentShowDuration).SetEase(Ease::OutBack));
    scrollRect->Stop();
    if (way.IsKnown()) {
        showSeq_.Insert(0, Tween::MoveRect(playerContainer, Axis::X, ScrollOf(way.from), 0.1f));
        // Waits until the strip has scrolled to the card, since FlyTrails takes its target's place
        // once. The trails then land at 1.05 seconds, before the count begins at 1.4.
        if (way.points != 0) showSeq_.InsertCall(0.1f, [=, this] { FlyTrails(way, flyDelay, flyTime); });
        if (way.to != way.from) MoveOwn(way, countAt + increaseScoreDuration);
    } else {
        const int rank = data.myData ? data.myData->rank : 0;
        playerContainer->position.x = ScrollOf(std::clamp(rank - 1, 0, std::max(int(players_.size()) - 1, 0)));
    }
    showSeq_.OnComplete([this] {
        scrollRect->horizontal = true;
        for (WLEndgamePlayerUI* player : players_) player->ShowRankDiff();
    });
}

void WeeklyLeaderboardEndgameBanner::Fill(const NewPlayerRankingData& data, const NewPlayerRankingData& before, const Way& way, float countAt) {
    DespawnAll();
    playerContainer->size.x = margins.x + margins.y + (playerTemplate->Place().size.x + spacing) * float(data.playerDatas.size());
    // The entries carry the new scores and ranks but stand in the order before the climb, so
    // SetRank below replaces the rank from Init by the place.
    for (const PlayerLBDataNew& entry : GetOldPlayerDatas(data.playerDatas, way.from)) {
        const int place = int(players_.size());
        const PlayerLBDataNew* previous = FindPlayer(before.playerDatas, entry.info.code);
        WLEndgamePlayerUI& player = *pool->Spawn(*playerTemplate, &playerContainer->Owner());
        players_.push_back(&player);
        player.Owner().SetAsLastSibling();
        player.Owner().SetLocalScale(1);
        // From rank 8 to 5 gives 3; a newcomer or an entry unranked before gives 0 and so no sign.
        player.Init(entry, previous && previous->rank > 0 ? previous->rank - entry.rank : 0);
        player.SetRank(place + 1);
        player.Place().SetPosition({XOf(place), 0});
        const int from = previous && isChangeRankAnim ? previous->score : entry.score, to = entry.score;
        player.SetScore(from);
        if (from == to) continue;
        showSeq_.InsertCall(countAt, [&player, from, to, duration = increaseScoreDuration] {
            Log::Trace(std::to_string(from) + " -> " + std::to_string(to));
            player.IncreaseScore(from, to, duration);
        });
    }
}

void WeeklyLeaderboardEndgameBanner::DespawnAll() {
    for (WLEndgamePlayerUI* player : players_) {
        // The shifts from PassOthers run outside showSeq_, so they are stopped here before the
        // card goes back to the pool.
        Tween::KillAll(player->Owner());
        pool->Despawn(player);
    }
    players_.clear();
}

// --- Points fly to the player's card

void WeeklyLeaderboardEndgameBanner::ResetTrails() {
    for (Tween& flight : flights_) flight.Kill();
    flights_.clear();
    // A killed flight never gets to the call that hides its trail.
    for (GameObject* trail : trailsFx) trail->SetActive(false);
}

void WeeklyLeaderboardEndgameBanner::FlyTrails(const Way& way, float delay, float duration) {
    const Vec3 target = PlaceIn(*fxContainer, players_[std::size_t(way.from)]->Owner());
    const std::size_t count = std::min({trailsFx.size(), trailsStartTrans.size(), std::size_t(std::abs(way.points))});
    for (std::size_t i = 0; i < count; ++i) {
        GameObject& trail = *trailsFx[i];
        const Vec3 start = PlaceIn(*fxContainer, *trailsStartTrans[i]);
        trail.SetLocalPosition(start);
        Tween flight = Tween::Sequence(this).SetRealTime();
        flight.InsertCall(delay, [&trail] { trail.SetActive(true); });
        flight.Insert(delay, Tween::MoveLocal(trail, {Bezier::Bent(start, target, {0, 1}, {-0.4f, 0.1f})}, duration));
        flight.InsertCall(delay + duration, [this, &trail] {
            trail.SetActive(false);
            desFx->ShowFx(&trail);
        });
        flights_.push_back(flight);
    }
}

// --- The player's card moves

void WeeklyLeaderboardEndgameBanner::MoveOwn(const Way& way, float at) {
    // No dragging while the strip follows the card; the end of showSeq_ or OnDisable gives it
    // back.
    scrollRect->horizontal = false;
    WLEndgamePlayerUI& own = *players_[std::size_t(way.from)];
    // Three places take 0.6 seconds; from five on it stays at 1.
    const float duration = std::min(movePerRankDuration * float(std::abs(way.from - way.to)), maxMoveDuration);
    const float moveAt = at + delayMove + scaleDuration, from = XOf(way.from), to = XOf(way.to);
    showSeq_.InsertCall(at, [&own] { own.Owner().SetAsLastSibling(); });
    showSeq_.Insert(at + delayMove, Tween::Scale(own, 1.1f, scaleDuration).SetEase(Ease::OutBack));
    showSeq_.InsertCall(moveAt, [&own] { own.speedLines->SetActive(true); });
    showSeq_.Insert(moveAt, Tween::MoveRect(playerContainer, Axis::X, ScrollOf(way.to), duration).SetEase(moveCurve));
    // cursor lives in the closure and keeps the place reached from one frame to the next.
    showSeq_.Insert(moveAt, Tween::Share([=, this, &own, cursor = way.from](float share) mutable {
        own.Place().SetPosition({std::lerp(from, to, share), 0});
        PassOthers(own, cursor, way);
    }, duration).SetEase(moveCurve));
    showSeq_.InsertCall(moveAt + duration, [&own] { own.speedLines->SetActive(false); });
    showSeq_.Insert(moveAt + duration, Tween::Scale(own, 1, scaleDuration).SetEase(Ease::InBack));
}

// Those whom the card has reached make room and take the place behind it.
void WeeklyLeaderboardEndgameBanner::PassOthers(WLEndgamePlayerUI& own, int& cursor, const Way& way) {
    const int step = way.to > way.from ? 1 : -1;
    // A loop, as one frame can carry the card past several others. On the way from place 7 to 4,
    // reaching the x of place 6 makes own show 7, while the passed card shows 8 and slides to
    // place 7. players_ keeps its first order, so next still finds the right card.
    for (; cursor != way.to; cursor += step) {
        const int next = cursor + step;
        if ((own.Place().position.x - XOf(next)) * float(step) < 0) return;
        WLEndgamePlayerUI& passed = *players_[std::size_t(next)];
        own.SetRank(next + 1);
        passed.SetRank(cursor + 1);
        Tween::MoveRect(passed, Axis::X, XOf(cursor), movePerRankDuration).SetRealTime();
    }
}

void WeeklyLeaderboardEndgameBanner::Leave() {
    leaving_ = Tween::MoveRect(rect, Axis::Y, offsetY, 0.2f).SetEase(Ease::InQuad).SetRealTime();
}

void WeeklyLeaderboardEndgameBanner::OnDisable() {
    showSeq_.Kill();
    ResetTrails();
    DespawnAll();
    // The killed sequence won't reach its end, where scrolling is given back.
    scrollRect->horizontal = true;
}

}  // namespace talmo
