// The game as it ships, from its start scene on.
#include "../data/player_fixture.h"

#include "app/scenes/scene_controller.h"
#include "engine/core/http.h"
#include "engine/core/scene.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo {
namespace {

// Plays the shipped game offline from the loading scene, with no events or scenes made up for it.
class WholeGame : public PlayerTest {
protected:
    WholeGame() {
        Device::SetOnline(false);
        Scenes::Load("Loading");
    }
    ~WholeGame() override { Device::SetOnline(true); }
    static bool StartsToPlay() {
        // Gives up after 1000 frames of 0.02, which is 20 seconds of game time. Waiting for the
        // workers at each frame keeps the result from depending on how fast they are.
        for (int frame = 0; frame < 1000; ++frame) {
            FrameLoop::Run(0.02);
            Workers::WaitUntilIdle();
            if (!InGameManager::IsNullUnchecked() && InGameManager::Instance().CanUpdateGame()) return true;
        }
        return false;
    }
};

TEST_F(WholeGame, StartsAgainInTheMiddleOfALevel) {
    ASSERT_TRUE(StartsToPlay());
    Run(1);
    InGameManager::Instance().CheckFirstMove();
    InGameManager::Instance().AutoWin();
    // The restart falls after AutoWin but before the win is recorded, so the game must come back
    // at level 1.
    Run(0.3);
    SceneController::Instance().RestartGame();
    Run(0.5);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
    ASSERT_TRUE(StartsToPlay());
    Run(3);
    EXPECT_EQ(InGameManager::Instance().GetStatus(), GameStatus::Playing);
    EXPECT_EQ(InGameManager::Instance().GameLevel(), 1) << "the win was not yet one";
}

}  // namespace
}  // namespace talmo
