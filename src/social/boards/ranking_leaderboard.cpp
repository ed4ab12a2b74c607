/*
 * Shows a players tab or a teams tab from the data last received for each, and asks the server
 * when the chosen tab has none. An answer is stored and its filled flag cleared; ShowTab then
 * builds the rows once, at once if that tab is showing, else when it is next shown. Player rows
 * slide in after an answer, or after StartNewWeek the old ones first slide out. Both motions share
 * two sequences and one input lock, which EndMotion clears.
 */
#include "social/boards/ranking_leaderboard.h"

#include "app/players/avatar_ui.h"
#include "app/widgets/lock_action_manager.h"
#include "engine/core/listening.h"
#include "engine/picture/particles.h"
#include "engine/ui/canvas.h"
#include "net/account/login.h"
#include "screens/banner/weekly_banner.h"
#include "social/boards/board_list.h"
#include "social/boards/bubble_chat.h"
#include "social/boards/weekly_prize.h"

namespace talmo {

DESCRIBE(RankingLeaderboard)
namespace {

constexpr int kOnPodium = 3;
LeaderBoardEventManager& Hub() { return LeaderBoardEventManager::Instance(); }

// MyRanking is static and outlives the board, so another login would otherwise keep the former
// rank until the next fill.
const SignalToken account = Login::OnAccountKnown.Add([](int) { RankingLeaderboard::MyRanking = -1; });

// A place for which there is nobody yet stays empty.
template <class Place, class Entry, class Fill>
void FillPodium(const std::vector<Ref<Place>>& podium, const std::vector<Entry>& entries, Fill fill) {
    // With three places and two entries, the third container is hidden and fill isn't called for
    // it, as there is no entries[2].
    for (std::size_t i = 0; i < podium.size(); ++i) {
        podium[i]->Container->SetActive(i < entries.size());
        if (i < entries.size()) fill(*podium[i], entries[i]);
    }
}

}  // namespace

void RankingLeaderboard::OnEnable() {
    Board::OnEnable();
    ListenWhileEnabled(Hub().GetNewPlayerRankingData, this, &RankingLeaderboard::OnPlayerRankingData);
    ListenWhileEnabled(Hub().GetTeamRankingData, this, &RankingLeaderboard::OnTeamRankingData);
}
// Leaving in the middle of a refresh must give the input lock back, since the call that ends it
// sits at the end of the sequence. With the flag cleared, the next answer slides in plainly.
void RankingLeaderboard::OnDisable() {
    finishAnimate_ = false;
    EndMotion();
}

void RankingLeaderboard::Open() {
    Board::Open();
    players->ToTop();
    teams->ToTop();
}

// With both answers dropped, IsWaiting is true again and the next SendCS asks anew. The filled
// flags can stay as they are, because an answer clears its own.
void RankingLeaderboard::OnControllerDisable() {
    Board::OnControllerDisable();
    playerRankingData_.reset();
    teamRankingData_.reset();
}

// --- What the server tells

bool RankingLeaderboard::IsWaiting() const { return lbType == LeaderboardType::Team ? !teamRankingData_ : !playerRankingData_; }

// IsWaiting and ShowTab take whatever isn't Team for Player, so another type must not get through.
void RankingLeaderboard::OnSelectLeaderboardType(LeaderboardType type) {
    if (type == LeaderboardType::Player || type == LeaderboardType::Team) Board::OnSelectLeaderboardType(type);
}

void RankingLeaderboard::SendCS() {
    controller->EnableLoading(IsWaiting());
    if (!IsWaiting()) return ShowTab();
    if (lbType == LeaderboardType::Team) {
        CSGetNewRankingDataCompress request;
        request.rankingType = int(lbType);
        return request.Send();
    }
    // Old rows go at once here, which is why StartNewWeek goes round SendCS when it wants them to
    // stay for the slide out.
    players->Clear();
    WeeklyLeaderboardController::GetData();
}

void RankingLeaderboard::OnPlayerRankingData(const NewPlayerRankingData& data) {
    WeeklyLeaderboardEndgameBanner::Data = data;
    playerRankingData_ = data;
    hasFilledPlayers_ = false;
    controller->SetNewTimeEnd(data.timeEnd);
    // Taken before the tab is checked, so a refresh begun on the players tab and answered on the
    // teams tab isn't played at some later answer.
    const bool isRefresh = std::exchange(finishAnimate_, false);
    if (lbType != LeaderboardType::Player) return;
    controller->EnableLoading(false);
    if (isRefresh) return PlayRefresh();
    EndMotion();
    // The order matters: motion ends first, then the rows are built, then SlideIn collects the
    // rows that exist by now.
    ShowTab();
    SlideIn(false);
}

void RankingLeaderboard::OnTeamRankingData(const SCGetTeamRankingData& data) {
    teamRankingData_ = data;
    hasFilledTeams_ = false;
    if (lbType != LeaderboardType::Team) return;
    controller->EnableLoading(false);
    ShowTab();
}

// While the board is inactive the data are just dropped, and the next SendCS finds them gone and
// asks.
void RankingLeaderboard::StartNewWeek() {
    teamRankingData_.reset();
    playerRankingData_.reset();
    if (!IsActiveAndEnabled()) return;
    finishAnimate_ = lbType == LeaderboardType::Player;
    if (finishAnimate_) WeeklyLeaderboardController::GetData();  // the old rows stay until it answers
    else SendCS();
}

// A board ending at 1000 is left when 2000 is given, but kept for 1000, which is the same week.
// Without player data nothing happens.
void RankingLeaderboard::LeaveWeekBefore(std::int64_t timeEnd) {
    if (playerRankingData_ && playerRankingData_->timeEnd < timeEnd) StartNewWeek();
}

// --- Rows

void RankingLeaderboard::ShowTab() {
    const bool isTeams = lbType == LeaderboardType::Team;
    soloLB->SetActive(!isTeams);
    teamLB->SetActive(isTeams);
    if (isTeams ? !hasFilledTeams_ : !hasFilledPlayers_) isTeams ? FillTeams() : FillPlayers();
}

void RankingLeaderboard::FillPlayers() {
    hasFilledPlayers_ = true;
    const NewPlayerRankingData& data = *playerRankingData_;
    // -1 stands for a player who isn't in the board.
    MyRanking = data.myData ? data.myData->rank : -1;
    bubbles->ForgetLines();
    const auto fill = [this](LBPlayerRow& row, const PlayerLBDataNew& entry) {
        row.Init(entry, WeeklyPrize::GetRankingRewardData(entry.rank));
        bubbles->RegisterChat(entry, row.avatar->Owner());
    };
    // List and podium get the same entries and the same fill; kOnPodium tells the list how many
    // belong to the podium.
    players->Show<LBPlayerRow>(data.playerDatas, data.myData, kOnPodium, fill);
    FillPodium(playerTop, data.playerDatas, fill);
}

void RankingLeaderboard::FillTeams() {
    hasFilledTeams_ = true;
    const auto fill = [](LBTeamRow& row, const LBTeamData& entry) { row.Init(entry); };
    teams->Show<LBTeamRow>(teamRankingData_->teamDatas, teamRankingData_->myData, kOnPodium, fill);
    FillPodium(teamTop, teamRankingData_->teamDatas, fill);
}

// --- Their motion

// From the top of the screen down, with the player's own row where it stands.
std::vector<Rect*> RankingLeaderboard::GetListPlayerRowForAnimation(bool includeTop) const {
    std::vector<Rect*> rows;
    for (RecyclableBase* row : players->list->Items()) rows.push_back(Rect::Of(*row->GetComponent<LBPlayerRow>()->Container));
    if (const auto& own = players->ownRow->detectedElement; own && own->Owner().IsActive())
        rows.push_back(Rect::Of(*own->GetComponent<LBPlayerRow>()->Container));
    // Sorted by the parents, because the motion shifts the containers themselves. The podium is
    // put in front afterwards and moves as one piece.
    std::ranges::stable_sort(rows, std::greater(), [](Rect* row) { return row->ParentRect()->WorldCenter().y; });
    if (includeTop) rows.insert(rows.begin(), topContainer);
    return rows;
}

float RankingLeaderboard::Aside() const {
    constexpr float kBeyond = 200;
    return controller->GetComponent<Rect>()->Width() + kBeyond;
}

// Tells when the last one stands.
float RankingLeaderboard::SlideIn(bool includeTop) {
    // Every row is set aside at once, or the later ones would stand in view until their turn. With
    // the default times, the last of 10 rows starts at 0.45 s and stands at 0.80 s; the result,
    // 0.85 s, is one step later.
    const std::vector<Rect*> rows = GetListPlayerRowForAnimation(includeTop);
    showSeq_ = Tween::Sequence(this).SetRealTime();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetPosition({Aside(), 0});
        showSeq_.Insert(float(i) * delaySpawnInterval, Tween::MoveRect(*rows[i], Vec2(0), moveRowDuration).SetEase(showCurve));
    }
    return moveRowDuration + float(rows.size()) * delaySpawnInterval;
}

void RankingLeaderboard::PlayRefresh() {
    // Has to come before the lock, since EndMotion releases it.
    EndMotion();
    LockInput(true);
    const std::vector<Rect*> rows = GetListPlayerRowForAnimation(true);
    hideSeq_ = Tween::Sequence(this).SetRealTime();
    for (std::size_t i = 0; i < rows.size(); ++i)
        hideSeq_.Insert(float(i) * delaySpawnInterval, Tween::MoveRect(*rows[i], Vec2(-Aside(), 0), moveRowDuration).SetEase(showCurve));
    // For 10 rows and the default times this comes after 0.90 s. The new data are already stored,
    // but the old rows stay drawn until then.
    hideSeq_.InsertCall(float(rows.size()) * delaySpawnInterval + moveRowDuration + delayDuration, [this] {
        // Put back before the rebuild, since the new week may show fewer rows and SlideIn moves
        // just those it then finds.
        for (Rect* row : GetListPlayerRowForAnimation(true)) row->SetPosition({0, 0});
        ShowTab();
        const float end = SlideIn(true);
        // Added after SlideIn, which makes a new showSeq_. The podium starts first, so it stands
        // after one moveRowDuration.
        showSeq_.InsertCall(moveRowDuration, [this] { blinkFx->Restart(); });
        showSeq_.InsertCall(end, [this] { LockInput(false); });
    });
}

// Whatever ends it, the rows stand in their places and take touches again.
void RankingLeaderboard::EndMotion() {
    // Stopped before the rows are put back, or a running tween would carry them off again.
    hideSeq_.Kill();
    showSeq_.Kill();
    for (Rect* row : GetListPlayerRowForAnimation(true)) row->SetPosition({0, 0});
    LockInput(false);
}

void RankingLeaderboard::LockInput(bool lock) {
    LockActionManager* input = LockActionManager::Instance();
    // Only a change of the flag reaches the manager, so repeated calls of EndMotion don't undo a
    // lock that somebody else holds.
    if (std::exchange(isInputLocked_, lock) == lock || !input) return;
    if (lock) input->Lock();
    else input->Unlock();
}

}  // namespace talmo
