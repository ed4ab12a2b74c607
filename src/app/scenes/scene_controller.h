#pragma once
// Brings the game from its start scene "Loading" into "Play", behind the cover, and does so again at a restart.
#include "engine/core/scene.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class CoverLoadingPopup;

ENUM(SceneName, Download = 0, Loading = 1, Play = 2)
ENUM(IAPLogWhere, None = 0, QuorellPass = 1)  // where a purchase began

class SceneController : public SingletonDontDestroy<SceneController> {
    COMPONENT(SceneController, SingletonDontDestroy<SceneController>);

    void LoadPlaySceneFromLoading();
    void RestartGame();  // ignored while one is under way
    CoverLoadingPopup& coverBg() const;

    static inline Signal<> onRestarted;  // the scene before is gone, with all that it showed

    int PopupShowing = 0;  // open popups; pages aren't swiped meanwhile
    IAPLogWhere IapLogWhereState = IAPLogWhere::None;

protected:
    void OnStart() override;

private:
    Task IELoadPlaySceneFromLoading();
    Task Restart();

    TaskHandle loadPlay_, restart_;
};

// In which scene the game is while there is no play scene.
class LoadSceneManager : public SingletonDontDestroy<LoadSceneManager> {
    COMPONENT(LoadSceneManager, SingletonDontDestroy<LoadSceneManager>);
    SceneName SceneState = SceneName::Loading;
};

// Loads "Play" in steps that it logs, for developers. A scene holds it in place of the SceneController.
class LoadingSceneManager : public SingletonDontDestroy<LoadingSceneManager> {
    COMPONENT(LoadingSceneManager, SingletonDontDestroy<LoadingSceneManager>);
    FIELD(Ref<CoverLoadingPopup>, coverBg);

protected:
    void OnStart() override;

private:
    Task Load();
};

}  // namespace talmo
