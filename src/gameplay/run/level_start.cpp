// From the choice of a level to its first move.
#include "data/config/game_config.h"
#include "data/ids/data_service.h"
#include "data/lives/lives_manager.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/core/trace.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/picture/renderers.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/camera/camera_controller.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "gameplay/difficulty/level_relief.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/level_controller.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_effects.h"
#include "gameplay/hole/zadu_movement.h"
#include "gameplay/items/item_props.h"
#include "gameplay/items/magnet_controller.h"
#include "gameplay/neighbours.h"
#include "gameplay/physics/board_physics.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "gameplay/run/level_hud.h"
#include "gameplay/run/run_neighbours.h"
#include "gameplay/run/win_streak_burst.h"
#include "level/manager/try_times.h"
#include "level/manager/win_streak_config.h"
#include "level/board/map_controller.h"
#include "level/board/sea.h"
#include "level/items/item_transform_data.h"
#include "level/map/level_map_data.h"
#include "level/neighbours.h"
#include "level/loading/in_game_assets_data.h"

namespace talmo {

DESCRIBE(InGameManager)

// A level that another device's record ends costs no life, no try and no streak.
[[maybe_unused]] static const SignalToken takenOver = DataManager::OnTakeOverEvent.Add([](const TakeOver& takeOver) {
    // Nothing to give back unless the record says the player stayed and a run exists.
    if (!takeOver.hasStayed || InGameManager::IsNullUnchecked()) return;
    InGameManager& run = InGameManager::Instance();
    // True from StartPlayingGame until SendResult, the span in which a try is paid for but not
    // decided.
    if (!run.IsUndecided()) return;
    LivesManager::DoSomethingAfterCompleteLevel();
    // The start raised the count by one: a third try, stored as 3, goes back to 2.
    TryTimes::Set(run.ResultData().tryTimes - 1);
    // The saved streak was set to 0 at the start; the kept copy restores it.
    DataManager::Instance().Game().winStreak = InGameManager::CacheWinStreak();
    LevelReports::calledOff.RaiseGuarded();
});

static const Fill setHoleGlow(LevelNeighbours::setHoleGlow, [](int theme) {
    if (InGameManager::IsNullUnchecked()) return;
    if (ZaduController* zadu = InGameManager::Instance().zaduController) zadu->SetGlowColor(theme);
});

// --- The object's own life ------------------------------------------------------------------------

void InGameManager::OnCreate() {
    Singleton::OnCreate();
    // A second object of this kind must not subscribe, or each level-up would be handled twice.
    if (!IsInstance()) return;
    if (levelController) levelController->OnLevelUpEvent.Add(this, &InGameManager::OnLevelUpInvoke);
    else Log::Error("Level Controller is null!!!!");
}

void InGameManager::OnDestroy() {
    if (isPausing_) Resume();  // nobody else would let the time of the next scene run
    // Undoes the subscription of OnCreate, so the controller does not call an object that is gone.
    if (levelController) levelController->OnLevelUpEvent.Remove(this, &InGameManager::OnLevelUpInvoke);
    Singleton::OnDestroy();
}

int InGameManager::ZaduLevel() const { return levelController ? levelController->Level() : 1; }
// Growth level plus booster bonus: level 3 with a bonus of 2 is size 5.
int InGameManager::CurrentSize() const { return ZaduLevel() + ScaleSizeBonus; }
GameObject* InGameManager::ZaduGo() const { return zaduController ? zaduController->ZaduGo() : nullptr; }
std::string InGameManager::DestroyTriggerName() const { return destroyTriggerGo ? destroyTriggerGo->name : ""; }
bool InGameManager::IsCoinMap() const { return mapController && mapController->IsBonusCoinMap(); }

// Returns the board's own counts, so LootFood lowers them in place. Without a board it is one
// shared empty list, which nobody may fill, as later calls would see the entries.
Dict<int>& InGameManager::ItemRequire() const {
    static Dict<int> none;
    auto* board = mapController ? mapController->LevelMapDataHandler() : nullptr;
    return board ? board->itemRequire : none;
}

// A set, not a counter: switching the same type on twice still takes one call to switch it off.
void InGameManager::SetUsingBooster(Booster_PowerUp_Type type, bool isUsing) {
    if (isUsing) boostersInUse_.insert(type);
    else boostersInUse_.erase(type);
}

// --- Start ----------------------------------------------------------------------------------------

void InGameManager::ReleaseAll() {
    // The magnet lets go and the loading and outcome tasks stop before the pools take the items
    // back, so none of them goes on working with a board that is put away.
    magnetController->ForceEndEffect();
    zaduController->zaduMovement->Release();
    magnetController->ResetAffectedList();
    preload_.Stop();
    loadingBar_.Stop();
    StopOutcomes();
    mapController->Pools().ReleaseAllPools();
    LevelHud::Current().ReleaseAll();
}

// Clears all that belongs to the level before, then loads in a task. The old tasks must be stopped
// first, as they write to the same fields.
void InGameManager::PlayLevel(int level, bool resetProgressBar) {
    LevelExtras::forceEndBoosters();
    ReleaseAll();
    gameLevel_ = level;
    isPlayingIncreaseTimer_ = isZaduMoved_ = false;
    AdsBoosterUsed.clear();
    AdsPlayOnTimeUpUsed = AdsPlayOnExplodedUsed = false;
    playOnTime_ = 1;
    result_ = {};
    // Stays false while loading: no life or try is spent yet, so a takeover has nothing to give
    // back.
    isUndecided_ = false;
    custom_ = nullptr;
    clock_ = {};
    // Comes after ReleaseAll, which sets the status to Default.
    status_ = GameStatus::LoadingAsset;
    joystickController->Block();  // keys reach it through the cover
    AppShell::playOrStopMusic(true);
    preload_ = StartTask(IEPreloadAssets(resetProgressBar));
    LevelReports::started.RaiseGuarded(level);
}

// Loads the level, opens play and then waits for the first touch to zoom in. A fault on the way
// ends in notStarted instead.
Task InGameManager::IEPreloadAssets(bool resetProgressBar) {
    // Without a new progress bar the cover counts as up already, and Covered() does not wait.
    isCovered_ = !resetProgressBar;
    if (resetProgressBar) RaiseCover();
    std::string fault;
    try {
        co_await PrepareLevel();
    } catch (const std::exception& error) {
        // Only the text is kept, because a coroutine may not co_await inside a catch block and the
        // cover has to be awaited first.
        fault = error.what();
    }
    if (!fault.empty()) {
        co_await Covered();
        Log::Error("Level " + std::to_string(gameLevel_) + " does not start: " + fault);
        loadingBar_.Stop();
        LevelOutcome::notStarted();
        co_return;
    }
    StartPlayingGame();
    // InitGame has cleared IsTouched, so it takes a touch made on this level.
    co_await Until([this] { return joystickController->IsTouched; });
    cameraController->PlayZoomAtStartingGame(CurrentSize(), 1);
}

// What stood on the screen is put away only once the cover hides it, however fast the level loads.
void InGameManager::RaiseCover() {
    // The cover answers later, when the run may be gone; hence the Ref that is tested before use.
    LevelCover::raise([self = Ref(this)] {
        LevelExtras::releasePopups();
        if (self) self->isCovered_ = true;
    });
    loadingBar_ = StartTask(IEPlaySlider());
}

Task InGameManager::Covered() {
    if (!isCovered_) co_await Until([this] { return isCovered_; });
}

// The order matters: load, adapt the data to the player, wait for the cover, build the board from
// the adapted data, then set up screen and hole from that board. An exception in any step reaches
// IEPreloadAssets.
Task InGameManager::PrepareLevel() {
    co_await inGameAssetsData->LoadLevelDataAndAssets(gameLevel_, {}, InGameAssetsData::Objectives::OnBoard);
    result_.is_coin_map = inGameAssetsData->FinalLevelMapData()->mapType == LevelMapDataBase::MapType::BonusCoin;
    result_.is_gen_map = InGameAssetsData::IsGenerateLevel;

    AdaptToPlayer();
    const auto level = std::dynamic_pointer_cast<LevelMapDataVer1>(inGameAssetsData->FinalLevelMapData());
    // The cast gives null for map data of another kind, which then gets the extra time but no
    // relief on the board.
    if (custom_ && level) {
        const LevelRelief::PropsOf propsOf = [this](const std::string& id) { return inGameAssetsData->GetPropsFaster<FoodInGameProps>(id); };
        co_await LevelRelief::Apply(*custom_, *level, propsOf);
    }

    // The steps up to here work on data; the ones below change what is on the screen.
    co_await Covered();
    mapController->InitDataHandler(*inGameAssetsData->FinalLevelMapData(), inGameAssetsData->Templates());
    // Must come before InitGame, which counts the coins and event items that are left for the
    // screen.
    ThinOutBoard();
    InitGame();
    GameObject& zadu = zaduController->Owner();
    zadu.SetActive(false);
    Particles::ReadyPictures();
    co_await mapController->IEPreloadAssets();
    zadu.SetActive(true);
    mapController->CheckAndSpawnObjects();

    loadingBar_.Stop();
    LevelCover::setProgress(1);
    co_await Seconds(0.2);
    Particles::ReadyPictures();  // the first spark would make room for them in the middle of the level
    LevelHud::Current().ShowObjectivesAnim(0.5f);
    // The bonuses below already run in Playing, but the clock stands until the hole moves, and the
    // joystick is blocked until StartPlayingGame.
    status_ = GameStatus::Playing;
    co_await IEPlayBonusesBeforePlaying();
}

Task InGameManager::IEPlaySlider() {
    // The bar follows a random time of 1 to 3 seconds, not the real progress. PrepareLevel stops
    // it and sets it to full when the level is ready.
    float duration = Random::Range(1.0f, 3.0f);
    for (float elapsed = 0; elapsed <= duration; elapsed += Time::Delta()) {
        LevelCover::setProgress(Clamp01(elapsed / duration));
        co_await NextFrame();
    }
}

// More time, and on designed levels other objectives, for who needs them.
void InGameManager::AdaptToPlayer() {
    float timer = inGameAssetsData->FinalLevelMapData()->timer;
    if (!result_.is_coin_map) {
        int configType = LevelCustomController::ConfigType();
        Log::Trace("Config type: " + std::to_string(configType));
        if (configType != 0) custom_ = LevelCustomController::GetRuntimeLevelCustomInfo(result_.is_gen_map);
        // A generated map keeps only case 1. Case 2 gives type 2 on a designed level, but on a
        // generated one it is dropped and the type below is 0.
        if (custom_ && result_.is_gen_map && custom_->inCase != 1) custom_ = nullptr;
    }
    // The map's time and the bonus go in separately; coin maps get no bonus, as custom_ is still
    // null from PlayLevel.
    clock_.Start(timer, custom_ ? float(custom_->timeBonus) : 0);
    result_.level_custom_type = !custom_ ? 0 : custom_->inCase == 2 ? 2 : 1;
}

// Crowded boards go without shadows; coin maps and early levels without coins.
void InGameManager::ThinOutBoard() {
    const GameConfig& config = GameConfig::Now();
    auto& board = *mapController->LevelMapDataHandler();
    // Floats keep the fraction of the ratio: 250 items on 100 tiles are 2.5, where whole numbers
    // would give 2.
    float items = float(board.itemTransformsData.size()), tiles = float(board.tilesData.size());
    // Shadows go only if both limits are passed, the crowding and the plain number of items, so a
    // small but dense board keeps them.
    if (cameraGeneral)
        cameraGeneral->shadows = !(items / tiles > config.DISABLE_SHADOW_RATIO_BETWEEN_OBJECT_AND_TILE &&
                                   items > float(config.DISABLE_SHADOW_BY_OBJECT_COUNT));
    if (IsCoinMap()) board.eventItemTransformsData.clear();
    if (IsCoinMap() || gameLevel_ < config.COIN_SPAWN_LEVEL) board.coinTransformsData.clear();

    std::vector<Vec3> tileCenters, itemPlaces;
    for (const TileData& tile : board.tilesData)  // an inner corner is the rim of a gap, no floor
        if (DataService::IsNormalTile(tile.id) || DataService::IsEdgeTile(tile.id))
            tileCenters.push_back(tile.posData.Vec3Pos());
    for (const auto& item : board.itemTransformsData) itemPlaces.push_back(item->GetPos());
    cameraController->ShowSides(tileCenters);
    if (Sea* sea = waterMeshRenderer ? waterMeshRenderer->GetComponent<Sea>() : nullptr)
        sea->Surround(tileCenters, mapController->OriginalLevelMapData()->tileSize);
    if (boardPhysics) boardPhysics->Build(tileCenters, itemPlaces, mapController->OriginalLevelMapData()->tileSize);
}

void InGameManager::InitGame() {
    LevelHud& hud = LevelHud::Current();
    // The map may raise the start level above the default, but not lower it.
    const int startLevel = std::max(defaultZaduLevel_, mapController->LevelMapDataHandler()->startLevel);
    // The controller starts from growth points, not from a level: for start level 3 it gets the
    // total for level 2, and ZaduLevel() reads the level back from it.
    levelController->Init(LevelConfig::GetTotalExpRequire(startLevel - 1));
    // Taken without the size bonus, which may still hold the last level's value until it is
    // cleared below.
    int level = ZaduLevel();
    zaduController->Init();
    zaduController->SetScaleZadu(level);
    zaduController->SetNewSpeed(level);
    magnetController->Owner().SetActive(false);
    cameraController->ResetZoomAtStartingGame(level);
    cameraController->SetSize(level);

    auto& board = *mapController->LevelMapDataHandler();
    if (IsCoinMap()) {
        hud.InitBonusCoinObjective();
    } else {
        hud.InitObjectives(board.itemRequire);
        Dict<int> extras;
        extras["c.0.0"] = int(board.coinTransformsData.size());
        // Adds up by id, so two event items with the same id show as 2.
        for (const auto& item : board.eventItemTransformsData) ++extras[item->id];
        hud.InitEventItemAndGolds(extras);
    }
    ShowWater();
    hud.InitTimer(!IsCoinMap());
    hud.SetTime(clock_.TimeLeftDisplay(), true);
    hud.InitBoosters();
    boostersInUse_.clear();
    ScaleSizeBonus = 0;
    coinEarned_ = 0;
    hud.ForceEndAllBooster();
    hud.RefreshUIByMapType(board.mapType);
    joystickController->Block();
    // IEPreloadAssets waits for this to turn true; left over from the last level, it would start
    // the zoom at once.
    joystickController->IsTouched = false;
    OnStartNewLevelEvent.RaiseGuarded();
}

void InGameManager::ShowWater() {
    if (!waterMeshRenderer) {
        // A coin map may do without water, so only other maps report it.
        if (!IsCoinMap()) Log::Error("Water material is null!");
        return;
    }
    bool isTheme4 = mapController->OriginalLevelMapData()->GetTileTheme() == 4;
    // The coin map is asked first and so wins over theme 4.
    waterMeshRenderer->material = IsCoinMap() ? coinMapWaterMaterial
                                  : isTheme4  ? theme4WaterMaterial
                                              : normalWaterMaterial;
}

// --- Before the first move ------------------------------------------------------------------------

Task InGameManager::IEPlayBonusesBeforePlaying() {
    // Done while the cover is still up, so the player does not see the camera jump.
    cameraController->ResetZoomAtStartingGame(ZaduLevel());
    LevelCover::end();
    if (!IsCoinMap()) {
        auto isChosen = [](const auto& booster) { return booster.second != PreBoosterUse::None; };
        if (std::any_of(preBoosters_.begin(), preBoosters_.end(), isChosen)) {
            co_await Seconds(0.3);
            for (const auto& [type, use] : preBoosters_) UsePreBooster(type, use);
            // One save for all boosters, as each of them is taken off the stock without saving.
            DataManager::Instance().SaveData_Server();
        }
        // Has to be read here, since StartPlayingGame sets the saved streak to 0 soon after.
        const int streak = DataManager::Instance().Game().winStreak;
        co_await WinStreakBurst::IESpawnWinStreakItems(*mapController,
                                                       WinStreakConfig::GetLightningItemAmountByWinStreak(streak),
                                                       WinStreakConfig::GetChronoItemAmountByWinStreak(streak));
    }
}

void InGameManager::UsePreBooster(Booster_PowerUp_Type type, PreBoosterUse use) {
    if (use == PreBoosterUse::None) return;
    // Only this use takes one from the stock; any other choice plays the booster without touching
    // it.
    if (use == PreBoosterUse::Quantity)
        DataManager::Instance().AddBooster(type, -1, SourceSinkTypeEnum::InGame, {"InGame", "Use pre-booster"}, false);
    // Whatever is not Lightning is treated as extra time.
    if (type == Booster_PowerUp_Type::Lightning) {
        ++result_.pre_lighting;
        zaduController->effects->PlayLightning();
        GameSounds::play("Booster_Lightning");
        IncreaseExp(GameConfigService::GetPreBoosterLightningExp());
    } else {
        ++result_.pre_chrono;
        IncreaseTime(GameConfigService::GetPreBoosterChronoSeconds(), Vec3(0));
    }
    OnUsePowerUpsEvent.RaiseGuarded(type, 1);
}

// The point from which the try counts: controls open, the life and try are booked, and the streak
// is put aside. It is saved at once, so quitting does not undo it.
void InGameManager::StartPlayingGame() {
    DataManager& data = DataManager::Instance();
    EventManager& events = EventManager::Instance();
    events.LoadDoneNewLevel(gameLevel_);
    joystickController->Unblock();
    LivesManager::DoSomethingAfterPlay(SystemRealTime::DateTimeUtcNow());
    // Raises the stored count and the result's copy together: 2 before gives 3 in both.
    TryTimes::Set(result_.tryTimes = TryTimes::Get() + 1);
    // A win gives the streak back.
    cacheWinStreak_ = std::exchange(data.Game().winStreak, 0);
    isUndecided_ = true;
    data.SaveData_Local(true);

    events.OnTUT(0);
    // At most one of these lessons starts. Levels 1 and 2 have their own, so a bomb there does not
    // use up the bomb lesson.
    if (data.CurrentLevel() == 1) {
        events.OnTUT(1);
    } else if (data.CurrentLevel() == 2) {
        events.OnTUT(5);
    } else if (data.Game().bombTut == 0 && mapController->CheckHasBomb()) {
        events.OnTUT(7);
        data.Game().bombTut = 1;
    }
    zaduController->zaduMovement->FirstTimeMove = false;
    LevelReports::playOpened.RaiseGuarded();
}

void InGameManager::CheckFirstMove() {
    // exchange returns the old value, so only the first call of a level reports. Setting the flag
    // is also what lets AdvanceClock run the clock.
    if (!std::exchange(isZaduMoved_, true)) LevelReports::firstMove.RaiseGuarded();
}

// The screen stays locked until the zoom begun by the first touch has ended.
void InGameManager::OnCompleteStartingZoom() { LevelHud::Current().UnlockUI(); }

}  // namespace talmo
