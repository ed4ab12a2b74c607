#pragma once
#include "engine/ui/controls.h"

namespace talmo {

enum class TranslateStatus {
    Translate,    // a tap asks for it
    Translating,  // the answer is on its way
    Revert,       // it shows; a tap brings the text back
};

class TranslateButton : public Component {
    COMPONENT(TranslateButton, Component);
    FIELD(Ref<Button>, button);
    FIELD(Ref<GameObject>, translateGo);  // one look for each status
    FIELD(Ref<GameObject>, translatingGo);
    FIELD(Ref<GameObject>, revertGo);

    void Show(TranslateStatus status);
};

// The translation of one label, laid over it in the label's own look. The label keeps its place and its words.
class TranslatedLabel {
public:
    explicit TranslatedLabel(Text& label) : label_(&label) {}

    bool IsAlive() const { return bool(label_); }
    const std::string& Original() const { return label_->text; }
    bool IsBlank() const;
    // Its letters may shrink to that share of the label's, but not below the readable size.
    void Show(const std::string& translation, float smallest, float readable = 1);
    void Hide();
    bool IsShown() const { return over_ && over_->Owner().IsActiveSelf(); }
    Text& Shown() const { return IsShown() ? *over_ : *label_; }
    Text& Label() const { return *label_; }

private:
    Ref<Text> label_, over_;
};

}  // namespace talmo
