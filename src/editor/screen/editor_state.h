#pragma once
// The editor's state in words. What its templates show names it, and play scripts read it too:
//
//     Lit: {when: brush=Rect}                # another look while something holds
//     Shows: "Tiles: {tiles}"                # a text
#include "engine/core/value.h"
#include "engine/ui/graphic.h"
#include "engine/ui/style.h"

namespace talmo {

class Text;

namespace EditorState {

const Value& Now();  // of this frame
bool Holds(const std::string& condition);  // "brush=Rect"

}  // namespace EditorState

class Lit : public Component {
    COMPONENT(Lit, Component);
    FIELD(std::string, when);
    FIELD(ContentName<BoxStyleNames>, style) = "editor_on";  // of the Box on its object
    FIELD(Ref<GameObject>, part);                            // below it; shown only then

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ContentName<BoxStyleNames> usual_;
};

class Shows : public Component {
    COMPONENT(Shows, Component);
    FIELD(std::string, text);

protected:
    void OnUpdate() override;
};

// A part of a section that can be folded away; it folds by itself when something begins to hold, and opens after it.
class Fold : public Component {
    COMPONENT(Fold, Component);
    FIELD(std::string, closedWhile);
    FIELD(Ref<GameObject>, part);
    FIELD(Ref<GameObject>, arrow);

    void Toggle() { isOpen_ = !isOpen_; }
    OPERATION(Toggle);

protected:
    void OnUpdate() override;

private:
    bool isOpen_ = true, held_ = false;
};

}  // namespace talmo
