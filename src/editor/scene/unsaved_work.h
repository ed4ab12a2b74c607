#pragma once
// Keeps the edited level aside every half minute, for the day when the editor ends without asking. The next start offers it.
#include "foundation/singletons/singleton.h"

namespace talmo {

class UnsavedWork : public SingletonDontDestroy<UnsavedWork> {
    COMPONENT(UnsavedWork, SingletonDontDestroy<UnsavedWork>);
    FIELD(float, interval) = 30;  // seconds

    void Forget();  // the level was saved, or another one was opened
    bool IsThere() const;

protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnAppQuit() override;

private:
    bool isOffered_ = false;  // the designer hasn't answered yet
    int changes_ = 0;       // of the level, when it was last kept or saved
    int savedChanges_ = 0;
    double keptAt_ = 0;
};

}  // namespace talmo
