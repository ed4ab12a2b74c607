/*
 * Shows the two popups of the race: the one to join it, which also serves as its guide, and the
 * race itself. RacePopup's Init copies the known race, sets up the rows at the points seen last
 * and lets Advance move them to the present ones; only then does that race become SeenRace. While
 * the rows move, lockGo is active and news is merely noted, to be shown afterwards. A lost race is
 * finished at the end of this show, a won one when its prize has been granted.
 */
#include "events/race/race_popups.h"

#include "app/buttons/button_ui_base.h"
#include "app/counters/pending_rewards.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/motion/figure.h"
#include "engine/picture/particles.h"
#include "engine/ui/scroll_view.h"
#include "events/race/race_controller.h"
#include "events/race/race_player_row.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/time/system_real_time.h"
#include "home/menu/menu_ui.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(RaceJoinPopup)
DESCRIBE(RacePopup)

namespace {

using Race = RaceController;

constexpr const char* kRows = "RacePlayerRow";

// Fills the controller with a made-up race: 187,200,000 ms are 52 hours. The status has to go
// first, since TakeRace drops a race while the status is -1. The status sent here is the default
// 0, so the joining popup can be shown straight after.
void TakeSample() {
    SCGetRaceStatus status;
    status.timeLeft = 187'200'000;
    status.maxWin = 5;
    Race::TakeStatus(status);
    RaceData race;
    race.rewards.resize(3);
    const int me = DataManager::Instance().User().code;
    for (const auto& [code, name, avatar, points, rank] : {std::tuple(1, "Luna", 1, 5, 0), {me, "You", 4, 4, 1}, {3, "Bao", 2, 3, 2},
                                                           {4, "Hopper the Frog", 3, 2, 3}, {5, "Leo", 5, 1, 4}}) {
        RacePlayerData racer;
        racer.code = code;
        racer.name = name;
        racer.avatarId = avatar;
        racer.rank = rank;
        racer.point = points;
        race.players_data.push_back(racer);
    }
    Race::TakeRace(race);
}

}  // namespace

// --- Joining ----------------------------------------------------------------------------------------

void RaceJoinPopup::ShowGuide(RacePopup& race) {
    // Set before OnShow, which chooses between the join and the play button by it.
    guided_ = &race;
    OnShow();
}

void RaceJoinPopup::OnShow() {
    JoinPopup::OnShow();
    detailTmp->text = Words::Of("9_Popups/DIVOR_AVUZ_JOIN.BEAT_X_LEVEL_BEFORE",
                                "Beat <color=#84FF1A>{LEVEL} levels</color> before others to\n win amazing reward").With("{LEVEL}", Race::MaxWin);
    joinBtn->Owner().SetActive(!guided_);
    playBtn->SetActive(bool(guided_));
}

void RaceJoinPopup::OnClose() {
    // Forgotten on closing, so that the next plain OnShow offers joining again.
    guided_ = {};
    JoinPopup::OnClose();
}

void RaceJoinPopup::ShowSample() {
    TakeSample();
    OnShow();
}

void RaceJoinPopup::GoOn() {
    if (!guided_ && Race::HasRace()) GoOnTo(Popups::Get<RacePopup>());
}

void RaceJoinPopup::OnPlay() {
    // The race popup is captured on its own, because OnClose clears guided_ before the callback
    // comes to it. Its onCloseAction is emptied before it is closed.
    MenuUI::Instance().OnPlayClick([self = Ref(this), race = guided_] {
        if (self) self->OnClose();
        if (!race) return;
        race->onCloseAction = {};
        race->OnClose();
    });
}

// --- The race ---------------------------------------------------------------------------------------

void RacePopup::OnEnable() { ListenWhileEnabled(Race::OnRaceData, this, &RacePopup::OnNews); }

void RacePopup::OnShow() {
    InGamePopupBase::OnShow();
    Init();
}

void RacePopup::OnClose() {
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();
}

void RacePopup::ShowSample() {
    TakeSample();
    // Set directly, as TakeStatus would take the step from 0 to 1 for a new race, throw the sample
    // away and ask the server.
    Race::EventStatus = 1;
    OnShow();
}

// Runs on showing, when the countdown ends and on news, so it has to work on a popup that is
// already filled: it stops the running show and resets both flags first. Without a race it leaves
// lockGo inactive and the old rows alone.
void RacePopup::Init() {
    showSeq_.Kill();
    isLose_ = hasNews_ = false;
    lockGo->SetActive(Race::RaceData.has_value());
    driver->SetActive(false);
    if (!Race::RaceData) return;
    // A copy, because a message from the server or FinishRace may replace or reset RaceData while
    // the rows still move. Advance keeps it in its callback too.
    const RaceData race = *Race::RaceData;
    const std::int64_t left = Race::GetTimeLeft();
    countDownFormatDHM->CountDownWhileLeft(left, [this] { Init(); });
    ShowText(race);
    ShowRows(race);
    playButton->SetActive(!Race::IsFinished(race) && !Race::IsLose(race) && !Race::IsWin(race));
    // If the popup is still opening, the rows wait at their old points until it is fully there.
    if (CompleteShow()) Advance(race);
    else onShowCompleteAction = [this, race] { Advance(race); };
}

// Somebody has won a level while the player looks on. It moves nothing below the finger of who sees his prize already.
void RacePopup::OnNews() {
    const bool isAtPrize = Race::SeenRace && Race::IsWin(Race::SeenRace) && Race::IsWin(Race::RaceData);
    if (!IsShowing() || isAtPrize) return;
    // An active lockGo means that the rows are still moving. Starting over would cut them short,
    // so the news waits for the end of Advance, which calls this again.
    if (lockGo->IsActive()) hasNews_ = true;
    else Init();
}

void RacePopup::ShowText(const RaceData& race) {
    const auto won = [](const char* term, const char* place) {
        return Words::Of(term, std::string("<color=#84FF1A>Congratulation!</color> You ") + place);
    };
    if (Race::IsWin(race)) {
        // IsWin has made sure of an entry. `race` is turned into a temporary optional here, so the
        // pointer holds only within this expression; read the rank at once and don't keep it.
        switch (Race::GetMyData(race)->rank) {
            case 0: detailTmp->text = won("9_Popups/DIVOR_AVUZ.WIN_1ST", "finish in 1st place"); break;
            case 1: detailTmp->text = won("9_Popups/DIVOR_AVUZ.WIN_2ND", "finish in 2nd place"); break;
            case 2: detailTmp->text = won("9_Popups/DIVOR_AVUZ.WIN_3RD", "finish in 3rd place"); break;
            default: detailTmp->text = won("9_Popups/DIVOR_AVUZ.WIN", "finished the race!");
        }
    } else if (Race::IsLose(race)) {
        // Advance finishes the race by this flag once the rows have come to rest.
        isLose_ = true;
        detailTmp->text = Words::Of("9_Popups/DIVOR_AVUZ.A_BIT", "A bit too slow! You will win next time");
    } else {
        detailTmp->text = Words::Of("9_Popups/DIVOR_AVUZ.DETAIL", "Beat level to move forward");
    }
}

// A row keeps its place. Where somebody else took the seat meanwhile, his drill starts at 0.
void RacePopup::ShowRows(const RaceData& race) {
    SpawnPool& pool = PoolManager::Get(kRows);
    for (const auto& row : playerRows_) pool.Despawn(row);
    playerRows_.clear();
    const auto& racers = race.players_data;
    const auto seen = Race::SeenRace ? Race::SeenRace->players_data : std::vector<RacePlayerData>();
    // Fills at least the visible part; more racers than fit there make it higher, so that it
    // scrolls.
    playerContainer->SetSize({playerContainer->size.x, std::max(scrollView->Viewport().Size().y, leastRowHeight * float(racers.size()))});
    for (std::size_t i = 0; i < racers.size(); ++i) {
        const bool isSame = i < seen.size() && seen[i].code == racers[i].code;
        RacePlayerRow* row = pool.Spawn(*rowTemplate, &playerContainer->Owner());
        playerRows_.push_back(row);
        // Puts the rows in the order of players_data, wherever the pool's objects stood before.
        row->Owner().SetAsLastSibling();
        // Starts from the old points but with the present rank: seen at 2 and now at 3, a drill is
        // drawn at 2 and Advance moves it to 3.
        row->Init(racers[i], isSame ? seen[i].point : 0, racers[i].rank, i + 1 == racers.size(), *this);
        // Scrolls to the player's row: the first of five gives 1, the second 0.75, the last 0. The
        // lower bound of 1 avoids dividing by zero for a single racer.
        if (racers[i].code == DataManager::Instance().User().code) scrollView->SetVerticalPosition(1 - float(i) / float(std::max<std::size_t>(1, racers.size() - 1)));
    }
}

// Row i belongs to racer i, so this needs the same race that ShowRows was given. All rows start at
// 0 and move side by side.
void RacePopup::Advance(const RaceData& race) {
    showSeq_ = Tween::Sequence(this).SetRealTime();
    for (std::size_t i = 0; i < playerRows_.size(); ++i)
        showSeq_.Insert(0, playerRows_[i]->IncreaseProgress(0, race.players_data[i].point, race.players_data[i].rank));
    showSeq_.OnComplete([this, race] {
        // Has to come before OnNews below, which would otherwise just note the news again.
        lockGo->SetActive(false);
        if (Race::EventStatus != 1) return;  // it has ended meanwhile
        // Set once the rows have arrived, so that the next ShowRows starts the drills where the
        // player saw them stop.
        Race::SeenRace = race;
        if (isLose_) {
            ShowDriver(false);
            // Resets RaceData and SeenRace but doesn't raise OnRaceData, so the rows and the sad
            // driver stay on display.
            Race::FinishRace();
        } else if (hasNews_) {
            OnNews();
        }
    });
}

// He comes driving out of his tunnel.
void RacePopup::ShowDriver(bool hasWon) {
    if (!Owner().IsActive()) return;  // the player closed the popup before the race was shown to its end
    constexpr float kOutOfSight = -900;
    // A drive that is still under way would pull at the same position.
    Tween::KillAll(driver);
    driver->SetActive(true);
    driver->GetComponentInChildren<Figure>()->Play(hasWon ? "cheer" : "sad", true);
    Rect& place = *Rect::Of(*driver);
    place.SetPosition({kOutOfSight, place.position.y});
    Tween::MoveRect(driver, Axis::X, 0, 0.7f).SetEase(Ease::OutBack).SetRealTime().OnComplete([this, hasWon] {
        if (hasWon) confetti->Restart();
    });
}

void RacePopup::OnPlayClick() {
    if (!Race::InEventTime()) return Notify::Instance().EventFinished();
    MenuUI::Instance().PlayFrom(*this);
}

void RacePopup::OpenGuide() { Popups::Get<RaceJoinPopup>().ShowGuide(*this); }
void RacePopup::WaitNoti() { Notify::Instance().WaitAMomentShowToast(); }

void RacePopup::OnClaimReward(ChestIconRW& chest) {
    if (!SystemRealTime::IsConnected() || (Race::EventStatus == 1 && !Race::HasRace())) return Notify::Instance().UnConnectToServer();
    const RacePlayerData* me = Race::GetMyData(Race::RaceData);
    if (!me) return Notify::Instance().SomethingWrong();
    // Without a prize for this rank there is nothing to ask for.
    if (me->rank < 0 || me->rank >= Race::MaxReward()) return;
    // The answer may come after the popup is gone or closed, hence the Ref and the test. The value
    // returned goes back through ClaimReward as whether the player saw the prize. A refusal closes
    // the popup; an ending that is neither granted nor refused leaves it open.
    Race::ClaimReward(me->rank, [self = Ref(this), chest = Ref(&chest)](const Claims::Ending& ending) {
        Notify::ShowRefusal(ending.refusal);
        if (!self || !self->IsShowing()) return false;
        if (ending.isGranted) self->Present(*chest);
        else if (ending.isRefused) self->OnClose();
        return ending.isGranted;
    });
}

void RacePopup::Present(ChestIconRW& chest) {
    PendingRewards::HoldBackPaid(chest.MultipleReward());
    // The exchange hands onCloseAction to the chest and leaves the popup's own empty. It has to
    // happen before OnClose, so that the action isn't left with both.
    MenuUI::OpenChest(chest, std::exchange(onCloseAction, {}));
    OnClose();
}

}  // namespace talmo
