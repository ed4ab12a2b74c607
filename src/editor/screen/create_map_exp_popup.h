#pragma once
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

// The rows of the check of experience, as long as it is open.
class CreateMapExpPopup : public Singleton<CreateMapExpPopup> {
    COMPONENT(CreateMapExpPopup, Singleton<CreateMapExpPopup>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<GameObject>, rows);
    FIELD(Ref<GameObject>, row);  // a template: a Box with a Text in it

    void ShowHide();
    OPERATION(ShowHide);

protected:
    void OnUpdate() override;

private:
    int changes_ = -1;
};

}  // namespace talmo
