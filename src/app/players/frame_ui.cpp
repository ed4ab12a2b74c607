/*
 * Puts the template of one frame around a picture and replaces it only when the look changes. For
 * the local player it ignores the index it is given, shows the frame in use and listens for
 * changes while it is active.
 */
#include "app/players/frame_ui.h"

#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/templates.h"
#include "engine/core/trace.h"
#include "foundation/singletons/event_manager.h"

namespace talmo {

DESCRIBE(FrameUI)

void FrameUI::SetFrameImage(int index, int code, std::int64_t) {
    const std::vector<std::string> frames = ItemConfig::ListFrame();
    const auto isOneOf = [&](int place) { return place >= 0 && place < int(frames.size()); };
    if (!isOneOf(index)) {
        Log::Error("BUG OUT OF RANGE IN FRAME LIST + " + std::to_string(index) + " - " + std::to_string(code));
        index = 0;
    }
    // With this on, an unsaved choice can't be previewed for the local player's code, as the frame
    // in use wins. Code -1 keeps the given index unless it is the player's own.
    if (autoChangeIndex) {
        isLocal_ = !DataManager::IsNull() && code == DataManager::Instance().User().code;
        if (isLocal_) index = DataManager::Instance().FrameUsingIndex();
        Follow(isLocal_ && IsActiveAndEnabled());  // a hidden one looks again when it shows
    }
    if (!isOneOf(index) || !Templates::Exists(frames[index])) {  // downloaded ones may be missing
        Log::Trace("Frameeeeeee");
        index = 0;
    }
    // Empty only when the frame list is empty; then the old frame goes and none replaces it.
    const std::string look = isOneOf(index) ? frames[index] : "";
    if (look == look_) return;  // rows of a list change often, and many players wear the same
    look_ = look;
    if (frame_) Destroy(frame_);
    frame_ = look.empty() ? nullptr : Templates::Create(look, &Owner());
}

// OnDisable has stopped the listening; SetFrameImage starts it again through Follow, even if the
// look is the same.
void FrameUI::OnEnable() {
    if (isLocal_) OnChangeMyFrame();  // the player may have chosen another one meanwhile
}

void FrameUI::Follow(bool follow) {
    // Repeated calls do nothing, so the handler isn't added twice.
    if (follow == follows_ || (!follow && EventManager::IsNull())) return;
    follows_ = follow;
    auto& changes = EventManager::Instance().OnChangeMyFrameEvent;
    if (follow) changes.Add(this, &FrameUI::OnChangeMyFrame);
    else changes.Remove(this, &FrameUI::OnChangeMyFrame);
}

void FrameUI::OnChangeMyFrame() {
    DataManager& data = DataManager::Instance();
    SetFrameImage(data.FrameUsingIndex(), data.User().code, -1);
}

}  // namespace talmo
