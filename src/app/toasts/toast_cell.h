#pragma once
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"

namespace talmo {

class Notify;

// One toast. Its animation ends with AnimEvent, which makes it free for the next text.
class ToastCell : public Component {
    COMPONENT(ToastCell, Component);
    FIELD(Ref<Text>, txtContent);
    FIELD(Ref<Box>, bgImg);
    FIELD(std::string, normalSpr) = "white";  // styles of its box
    FIELD(std::string, specialSpr) = "band";

    Ref<Notify> Parent;

    void OnShow(const Words& str, bool specialBg);
    void AnimEvent();
    OPERATION(AnimEvent);
};

}  // namespace talmo
