#pragma once
// Leaves the editor for the game itself and comes back: the board waits meanwhile. It plays with the editor's own
// player, whose lives don't run out.
#include "foundation/singletons/singleton.h"

namespace talmo {

class CreateMapTool_TestPlaying : public SingletonDontDestroy<CreateMapTool_TestPlaying> {
    COMPONENT(CreateMapTool_TestPlaying, SingletonDontDestroy<CreateMapTool_TestPlaying>);
    FIELD(Ref<GameObject>, whilePlaying);

    void ChangeToPlayScene();  // asks first whether to save
    void ChangeToEditScene();
    OPERATION(ChangeToEditScene);
    bool changeTimeScaleMode = false;  // on the editor's screen, 1 to 9 set the speed only while this is on

protected:
    void OnUpdate() override;

private:
    Task IELoadPlayScene(int level);
};

}  // namespace talmo
