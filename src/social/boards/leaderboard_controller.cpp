/*
 * Runs the rankings' page from its opening to the settling of ended weeks. Open waits for a
 * connection if need be, then OpenStep asks for the standing, chooses the default board and leads
 * through the name popup and the guide to EndWelcome. Standings arrive in the shared Data, from
 * which CheckEndTime decides whether to settle, to count down or to ask again. Settled weeks
 * gather in ended_ until they can be shown together. isWelcome_ and claimed_ hold that part back
 * while the welcome or a claim is under way.
 */
#include "social/boards/leaderboard_controller.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/localization/texts.h"
#include "app/players/player_names.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/listening.h"
#include "engine/core/templates.h"
#include "foundation/time/system_real_time.h"
#include "level/manager/level_manager.h"
#include "net/account/login.h"
#include "net/boards/board_messages.h"
#include "net/link/net_monobehavior.h"
#include "net/session/login_state.h"
#include "screens/banner/weekly_banner.h"
#include "social/boards/board.h"
#include "social/boards/board_list.h"
#include "social/boards/edit_name_popup.h"
#include "social/boards/ranking_leaderboard.h"
#include "social/boards/weekly_prize.h"

namespace talmo {

DESCRIBE(LeaderboardController)
DESCRIBE(RankingPage)
DESCRIBE(RankingNavigatorField)
namespace {

constexpr std::string_view kGuideSeen = "lB_GUDE";
LeaderBoardEventManager& Hub() { return LeaderBoardEventManager::Instance(); }

const Templates::InPlaceOf page("home/pages/ranking", "social/boards/page");
const Templates::InPlaceOf tab("home/pages/ranking_tab", "social/boards/tab");

bool IsLocked() { return LevelManager::GetMaxLevelUnlocked() < GameConfig::Now().LB_LEVEL_UNLOCK; }

// These listeners live as long as the program, so Data is kept up to date with the page closed,
// and one account's standing isn't shown to the next.
const SignalToken account = Login::OnAccountKnown.Add([](int) { LeaderboardController::Data.reset(); });
const SignalToken standing = Hub().GetNewMyRankingData.Add([](const NewRankingData& data) { LeaderboardController::Data = data; });
const SignalToken login = Login::OnLogin.Add([] {
    if (!IsLocked()) CSGetWeeklyLeaderboardRanking().Send();
});

}  // namespace

void RankingNavigatorField::OnEnable() {
    hasNotice = [] { return !IsLocked() && LeaderboardController::Data && LeaderboardController::Data->myEndData; };
    ListenWhileEnabled(Hub().GetNewMyRankingData, this, &RankingNavigatorField::OnStanding);
    RefreshDot();
}

void RankingPage::OnSelect() { controller->Open(); }
void RankingPage::OnDeselect() { controller->RemoveAction(); }

// --- Opening and closing

void LeaderboardController::Open() {
    const bool isLocked = IsLocked();
    lockPopup->SetActive(isLocked);
    content->SetActive(!isLocked);
    unlockTmp->text = ZeroZuzirizo_LeaderBoard::UnLockLevel(GameConfig::Now().LB_LEVEL_UNLOCK);
    // A locked page isn't marked open, as the exchange isn't reached then, so it can still open
    // once the level is there.
    if (isLocked || std::exchange(isOpen_, true)) return;

    Hub().SelectLeaderBoardName.Add(this, &LeaderboardController::OnSelectLeaderboard);
    Hub().GetNewMyRankingData.Add(this, &LeaderboardController::OnGetMyRankingData);
    Login::OnLogin.Add(this, &LeaderboardController::OnLogin);
    if (NetMonobehavior::sessionActive) return OpenStep();
    noInternet->SetActive(true);
    content->SetActive(false);
    connecting_ = StartTask(OpenWhenConnected());
    if (!NetMonobehavior::IsNull()) NetMonobehavior::Instance().ForceReconnect();
}

Task LeaderboardController::OpenWhenConnected() {
    co_await Until([] { return NetMonobehavior::sessionActive && Login::Succeeded(); });
    OpenStep();
}

void LeaderboardController::OpenStep() {
    noInternet->SetActive(false);
    content->SetActive(true);
    // A week whose claim was refused earlier may be tried again at each opening.
    settledWeek_ = 0;
    isWelcome_ = true;
    CSGetWeeklyLeaderboardRanking().Send();
    // The boards drop their lists before the default one is chosen, since choosing it makes it
    // show its list or ask for it.
    for (Board* board : boards) board->OnControllerDisable();
    defaultLBName->SelectToggle();

    DataManager& player = DataManager::Instance();
    if (!PlayerNames::IsMadeUp(player.User().displayName) || player.Game().claimEditNameReward) return GuideStep();
    Popups::Get<LBEditNamePopup>().ShowThen([self = Ref(this)] {
        if (self && self->isOpen_) self->GuideStep();
    });
    // Where the popup can be closed, the flag is set at once and it comes only this once. A forced
    // one leaves that to BtnClaim, so quitting before the claim brings it back.
    if (GameConfig::Now().LB_EDIT_NAME_FORCE) return;
    player.Game().claimEditNameReward = true;
    player.SaveData_Server();
}

void LeaderboardController::GuideStep() {
    if (Preferences::GetInt(kGuideSeen) != 0) return EndWelcome();
    Preferences::SetInt(kGuideSeen, 1);
    PageManager::LockSwipe = true;
    guide->OnComplete = [this] {
        PageManager::LockSwipe = false;
        EndWelcome();
    };
    guide->OnShow();
}

void LeaderboardController::EndWelcome() {
    isWelcome_ = false;
    CheckEndTime();
}

// It still slides out.
void LeaderboardController::RemoveAction() {
    // Both OnDeselect and OnDisable lead here, and the second call finds the page closed and does
    // nothing.
    if (!std::exchange(isOpen_, false)) return;
    connecting_.Stop();
    Hub().SelectLeaderBoardName.Remove(this, &LeaderboardController::OnSelectLeaderboard);
    Hub().GetNewMyRankingData.Remove(this, &LeaderboardController::OnGetMyRankingData);
    Login::OnLogin.Remove(this, &LeaderboardController::OnLogin);
    PageManager::LockSwipe = false;
}

void LeaderboardController::OnDisable() {
    RemoveAction();
    for (Board* board : boards) board->Owner().SetActive(false);
    for (GameObject* panel : {soloEndWeek.Get(), noInternet.Get(), &guide->Owner()}) panel->SetActive(false);
    guide->OnComplete = {};
}

// What was asked without a login gets no answer.
void LeaderboardController::OnLogin() {
    // OpenStep is still to come and asks for everything itself.
    if (connecting_.IsRunning()) return;
    CSGetWeeklyLeaderboardRanking().Send();
    Board& board = *boards[std::size_t(lbName)];
    if (board.IsWaiting()) board.SendCS();
}

void LeaderboardController::EnableLoading(bool loading) { loadingObj->SetActive(loading); }

void LeaderboardController::OnSelectLeaderboard(LeaderboardName name) {
    lbName = name;
    // This comes before Open, which may switch the loading sign on again.
    EnableLoading(false);
    // The order of boards has to follow LeaderboardName, which is the index. The board is enabled
    // before Open, because it hears the tab that Open selects only while it is enabled.
    for (Board* board : boards) board->Owner().SetActive(board == boards[std::size_t(name)]);
    boards[std::size_t(name)]->Open();
    if (name == LeaderboardName::Ranking) CheckEndTime();  // its clock stood still while it was hidden
}

// --- The week

void LeaderboardController::OnGetMyRankingData(const NewRankingData& data) {
    // With an ended week in the data, timeEnd is that week's and says nothing of the running one.
    if (!data.myEndData) rankingLB->LeaveWeekBefore(data.timeEnd);
    CheckEndTime();
}

void LeaderboardController::CheckEndTime() {
    if (!Data) return;
    const std::int64_t left = Data->timeEnd - SystemRealTime::EpochMilliseconds();
    // Less than a second counts as over, since the countdown takes whole seconds and would get 0.
    if (left < 1000 && Data->myEndData) return SettleWeek();
    ShowEndedWeeks();
    if (left >= 1000) CountDown(left);
    else AskForStanding(2);  // the server has yet to begin the next week
}

void LeaderboardController::SetNewTimeEnd(std::int64_t timeEnd) {
    if (!Data) return;
    if (!Data->myEndData) Data->timeEnd = timeEnd;  // else it is the ended week's
    CountDown(timeEnd - SystemRealTime::EpochMilliseconds());
}

void LeaderboardController::CountDown(std::int64_t milliseconds) {
    // With 61,500 ms left it counts 61 seconds, half a second short. The extra second before
    // asking makes up for what the division cuts off.
    if (milliseconds >= 1000) timeCountDown->StartCountDown(milliseconds / 1000, [this] { AskForStanding(1); });
}

void LeaderboardController::AskForStanding(float delay) {
    // One request waits at a time; a newer one replaces it.
    asking_.Kill();
    asking_ = Tween::Call(this, delay, [this] {
        if (isOpen_) CSGetWeeklyLeaderboardRanking().Send();
    }).SetRealTime();
}

// The server tells one ended week at a time, until it is claimed.
void LeaderboardController::SettleWeek() {
    // EndWelcome checks again later, and claimed_ being set means that a claim is still running.
    if (isWelcome_ || claimed_) return;
    const std::int64_t week = Data->timeEnd;
    if (week == settledWeek_) return ShowEndedWeeks();  // its claim was refused
    if (!ended_) ended_.emplace();
    // The place is that of the week told last, while the prizes add up. With two weeks unclaimed,
    // the first is settled and the standing asked for again, then the second likewise, and the
    // answer without an ended week shows both prizes at once.
    ended_->place = *Data->myEndData;
    const std::optional<MultipleRewardData> prize = WeeklyPrize::GetRankingRewardData(ended_->place.rank);
    if (!prize) {
        CSClaimWeeklyLeaderboadReward request;
        request.index = ended_->place.rank;
        request.Send();
        settledWeek_ = week;
        return AskForStanding(0);
    }
    claimed_ = prize;
    // The callback may run after the page is gone, so Data is updated before self is tested.
    // Without a grant or a refusal the week stays unsettled and can be claimed again at a later
    // check. True is returned only where the page shows the prize itself.
    WeeklyPrize::Claim(*Data, *prize, [self = Ref(this), week](const Claims::Ending& ending) {
        const bool isOver = ending.isGranted || ending.isRefused;
        if (Data && isOver) Data->myEndData = nullptr, Data->myTeamEndData = nullptr;
        if (!self) return false;
        const bool isSeen = ending.isGranted && self->isOpen_;
        if (isSeen) self->TakePrize();
        self->claimed_.reset();
        if (isOver) {
            self->settledWeek_ = week;
            self->AskForStanding(0);
        }
        return isSeen;
    });
}

// It is the player's, but he hasn't seen it yet.
void LeaderboardController::TakePrize() {
    // There is an ended_ to add to, because ShowEndedWeeks doesn't take it while claimed_ is set.
    MultipleRewardData& prizes = ended_->prizes;
    if (prizes.rewardDatas.empty()) prizes.chestType = claimed_->chestType;
    std::ranges::copy(claimed_->rewardDatas, std::back_inserter(prizes.rewardDatas));
    prizes.Collapse();
    claimed_.reset();
}

void LeaderboardController::ShowEndedWeeks() {
    if (!ended_ || claimed_ || isWelcome_) return;
    const EndedWeeks ended = *std::exchange(ended_, {});
    playerEndRow->Init(ended.place);
    if (ended.prizes.rewardDatas.empty()) return ShowEndPanel();
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.ShowThen([self = Ref(this)] {
        if (self && self->isOpen_) self->ShowEndPanel();
    });
    popup.InitReward(ended.prizes, {}, RewardPopup::Layout::Grid);
}

void LeaderboardController::ShowEndPanel() {
    soloEndWeek->SetActive(true);
    PageManager::LockSwipe = true;
}

// StartNewWeek waits until the player has closed the panel with his final place.
void LeaderboardController::CloseSoloEndWeek() {
    PageManager::LockSwipe = false;
    soloEndWeek->SetActive(false);
    WeeklyLeaderboardEndgameBanner::Data.reset();
    rankingLB->StartNewWeek();
}

}  // namespace talmo
