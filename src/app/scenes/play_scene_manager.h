#pragma once
// The scene "Play" holds the home screen and the level side by side; this switches between them.
#include "foundation/singletons/singleton.h"

namespace talmo {

class CoverLoadingPopup;
class FbManager;
class InGameManager;

ENUM(PlayScene, Home = 0, InGame = 1)

class PlaySceneManager : public Singleton<PlaySceneManager> {
    COMPONENT(PlaySceneManager, Singleton<PlaySceneManager>);
    FIELD(Ref<InGameManager>, inGameManager);
    FIELD(Ref<GameObject>, homeManager);
    FIELD(Ref<GameObject>, navigator);
    FIELD(Ref<FbManager>, fbManager);  // none: the one on the same object

    PlayScene currentScene = PlayScene::Home;

    void PlayCurrentLevel(bool resetProgressBar);
    void Play(int level, bool resetProgressBar);
    void RetryCurrentLevel();
    void ReleasePlay();
    void LoadHomeScene();  // behind the cover
    void ShowHome();
    void ForcePlay(bool resetProgressBar);  // the first levels follow each other without the home screen
    void ForcePlayNextLevel();
    CoverLoadingPopup& coverBg() const;

    void LoginFb();
    void LogoutFb();
    bool FbIsLoggedIn();
    void GetListFriend();
    OPERATION(PlayCurrentLevel);
    OPERATION(LoadHomeScene);

    // What a start or a login brought up in the scene before went with it, and may show again from here on.
    static inline Signal<> onStarted;

protected:
    void OnStart() override { onStarted.RaiseGuarded(); }

private:
    Task ReturnHome();
    FbManager& Fb();

    bool goesHome_ = false;
};

// On the home screen: each time it is shown it gets the next levels' themes ready and asks how the live events stand.
class HomeManager : public Component {
    COMPONENT(HomeManager, Component);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    void AskForEvents();
    void OnEventsKnown() { isAnswerAwaited_ = false; }

    bool isAnswerAwaited_ = false;
};

}  // namespace talmo
