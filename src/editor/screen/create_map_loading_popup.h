#pragma once
// Reads the shape files when the editor opens, a few each frame, and tells how far it is.
#include "engine/ui/controls.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class CreateMapLoadingPopup : public Singleton<CreateMapLoadingPopup> {
    COMPONENT(CreateMapLoadingPopup, Singleton<CreateMapLoadingPopup>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<Rect>, fill);
    FIELD(Ref<Text>, detail);

    // How fast it goes: half of the files it may read in a second. Kept on this device.
    static int Speed();
    static void SetSpeed(int speed);
    static float GapTime() { return 0.5f / float(Speed()); }  // seconds that a file may take

protected:
    void OnStart() override { StartTask(IEInitShape()); }

private:
    Task IEInitShape();
    template <class Shape> Task ReadAll(std::string text);
    void SetProgressField(std::size_t done, std::size_t count, const std::string& text);
};

}  // namespace talmo
