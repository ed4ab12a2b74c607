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

protected:
    void OnUpdate() override;

private:
    Task IELoadPlayScene(int level);
};

}  // namespace talmo
