// What the rooms below ask of the ones above them, from the lowest room up.
#include "app/wiring.h"

#include "app/localization/texts.h"
#include "app/neighbours.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "app/scenes/scene_controller.h"
#include "app/sign_in/fb_result_popup.h"
#include "app/toasts/notify.h"
#include "data/config/build_constant.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/templates.h"
#include "engine/picture/frame.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "gameplay/run/try_counter.h"
#include "level/download/level_answers.h"
#include "level/download/server_levels.h"
#include "level/loading/in_game_assets_data.h"
#include "level/manager/level_manager.h"
#include "level/map/level_map_data.h"
#include "level/neighbours.h"
#include "net/account/binding.h"
#include "net/account/login.h"
#include "net/sync/notice_messages.h"

namespace talmo {
namespace {

// Fills the hooks that the data, net, level and gameplay code call without knowing who answers.
// ConnectRooms runs the four groups in turn; afterwards control comes back through the lambdas and
// function pointers stored here. Most of them look up their singleton at the time of the call, so
// the screens needn't exist yet while the hooks are being set. Run gives the current
// InGameManager, or null where there is none, and the hooks that may be called outside a run test
// for that.
InGameManager* Run() { return InGameManager::IsNullUnchecked() ? nullptr : &InGameManager::Instance(); }

void ConnectData() {
    AppShell::restartGame = [] { SceneController::Instance().RestartGame(); };
    AppShell::toastUnableToConnect = [] {
        Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::UnableToConnectToTheServer_PleaseCheckYourNetwork());
    };
    AppShell::toastNoInternet = [] {
        Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::NoInternetConnection());
    };
    // A plain function is enough here and for the hooks set the same way below: nothing has to be
    // captured.
    LevelUnlockBooster = &LevelManager::GetLevelUnlockBooster;
}

void ConnectNet() {
    Login::showNetworkNotice = [] { Notify::Instance().NetworkNoticeShowToast(); };
    Login::OnAccountKnown.Add([](int code) {
        // The account may become known while there is no Notify; the version text is then left as
        // it is.
        if (Notify::IsNull()) return;
        // Code 12 and version 1.5 would read "12 A1.5".
        Notify::Instance().TxtVer(std::to_string(code) + " A" + std::string(BuildConstant::AppVersion));
    });
    SCNotifyFromServer::OnNotice.Add([](const SCNotifyFromServer& notice) {
        Notify::Instance().NotifyFromServer(notice);
    });
    LevelTexts::data = &LevelAnswers::Data;
    LevelTexts::param = &LevelAnswers::Param;
    LevelTexts::difficulty = &LevelAnswers::Difficulty;
    LevelTexts::save = [](std::map<int, std::string> texts) { LevelDataSaver(4).SaveLevelsAsync(texts); };

    // Shared by the sign-in and binding events below. The popup is fetched only when one of them
    // arrives, and without a PlaySceneManager the event is dropped.
    const auto signIn = [](auto act) {
        if (PlaySceneManager::IsNullUnchecked()) return;
        act(Popups::Get<FbResultPopup>());
    };
    FbManager::OnPleaseWait.Add([signIn] { signIn([](FbResultPopup& popup) { popup.ShowPleaseWait(); }); });
    FbManager::OnResult.Add([signIn](bool loggedIn, const FbMessage& profile) {
        // Capturing by reference is fine here, as signIn calls the lambda before it returns.
        signIn([&](FbResultPopup& popup) { popup.ShowResult(loggedIn, profile); });
    });
    AccountBinding::OnRewardPaid.Add([signIn] { signIn([](FbResultPopup& popup) { popup.ShowReward(); }); });
}

void ConnectLevel() {
    // Beyond the designed levels they come round again, until levels can be made on the device.
    LevelNeighbours::generateLevel = [](std::shared_ptr<LevelMapDataBase>& made) -> Task {
        const std::vector<TextAsset>& designed = Run()->inGameAssetsData->localLevelList;
        // Levels count from 1 and the list from 0. With 50 designed levels, level 50 takes index
        // 49 and level 51 takes 50 % 50 = 0, the first one again. The list must not be empty, or
        // the remainder would divide by zero.
        const int level = DataManager::Instance().CurrentLevel() - 1;
        made = LevelMapDataVer1::FromText(designed[std::size_t(level) % designed.size()].Text());
        // Nothing is awaited, but this makes the lambda a coroutine, as its Task return type
        // needs.
        co_return;
    };
    LevelNeighbours::setHoleGlow = [](int theme) {
        // The glow is only decoration, so a missing run or controller is passed over.
        if (Run() && Run()->zaduController) Run()->zaduController->SetGlowColor(theme);
    };
    AfterWin& afterWin = LevelManager::afterWin;
    afterWin.levelResult = [] {
        if (Run()) Run()->SendResult(true);
    };
    afterWin.tryTimes = &TryCounter::Get;
    afterWin.clearTries = [] { TryCounter::Set(0); };
}

void ConnectGameplay() {
    LevelCover::raise = [](std::function<void()> onCovered) {
        CoverLoadingPopup& cover = CoverLoadingPopup::Instance();
        // An action that is already waiting is taken out first and wrapped, so it runs before
        // onCovered instead of being overwritten. This has to be set before StartCover, which may
        // use it.
        cover.onBeforeCoverAction = [before = std::exchange(cover.onBeforeCoverAction, {}), onCovered] {
            if (before) before();
            onCovered();
        };
        cover.StartCover("", false, true);
    };
    LevelCover::setProgress = [](float progress) {
        CoverLoadingPopup::Instance().SetProgress(progress);
        // The board's first picture takes longest: it is drawn while the cover still hides it.
        if (progress >= 1) Frame::isWorldCovered = false;
    };
    LevelCover::end = [] { CoverLoadingPopup::Instance().EndCover(true); };
    LevelExtras::releasePopups = [] { PopupsLoader::Instance().ReleaseAllPopups(); };

    // Until there are popups for it, a won level leads to the next one and a lost one starts again.
    auto afterTwoSeconds = [](void (PlaySceneManager::*next)(), std::string_view sign) {
        // The sign outlives the two seconds before the scene call by half a second, so there is no
        // gap between the sign and the cover.
        Destroy(Templates::Create(sign), 2.5f);  // by then the cover hides it
        // The manager is looked up again when the time is over; `next` is a member pointer and
        // needs an object to be called on.
        Tween::Call(PlaySceneManager::Instance(), 2, [next] { (PlaySceneManager::Instance().*next)(); });
    };
    LevelOutcome::won = [afterTwoSeconds](const LevelOutcome::Win&) {
        // This and the other outcomes use Run() without a test: they must be called while a run
        // exists.
        Run()->PlayPhaoGiayFx();
        GameSounds::play("Level_Complete");
        afterTwoSeconds(&PlaySceneManager::ForcePlayNextLevel, "level/won");
    };
    // Both outcomes get a copy of the same handler. Unlike won and failed, it starts no timer:
    // what follows is left to the fail popup.
    LevelOutcome::timeUp = LevelOutcome::exploded = [] {
        GameSounds::play("Times_Up");
        Run()->ShowFailPopup();
    };
    LevelOutcome::failed = [afterTwoSeconds] {
        // The result is sent and the difficulty told at once, while the run still stands; the
        // retry follows two seconds later.
        Run()->SendResult(false);
        LevelCustomController::OnLevelFailed();
        afterTwoSeconds(&PlaySceneManager::RetryCurrentLevel, "level/lost");
    };
}

}  // namespace

// To be called once, before the hooks are used. A second call would set the plain hooks to the
// same again, but would add the listeners of the signals in ConnectNet a second time.
void ConnectRooms() {
    ConnectData();
    ConnectNet();
    ConnectLevel();
    ConnectGameplay();
}

}  // namespace talmo
