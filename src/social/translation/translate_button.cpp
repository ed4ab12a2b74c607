/*
 * Shows one of three looks of a button and lays a translation over a label. The overlay is a child
 * of the label, made at the first translation and reused after that. Meanwhile the label is only
 * disabled and keeps its text, so hiding the overlay is enough to bring the words back.
 */
#include "social/translation/translate_button.h"

#include "foundation/text/characters.h"

namespace talmo {

DESCRIBE(TranslateButton)

void TranslateButton::Show(TranslateStatus status) {
    translateGo->SetActive(status == TranslateStatus::Translate);
    translatingGo->SetActive(status == TranslateStatus::Translating);
    revertGo->SetActive(status == TranslateStatus::Revert);
}

bool TranslatedLabel::IsBlank() const { return !label_ || Trim(label_->text).empty(); }

void TranslatedLabel::Show(const std::string& translation, float smallest, float readable) {
    if (!over_) {
        GameObject* copy = GameObject::Create(label_->Owner().name + " (Translated)", &label_->Owner());
        copy->AddComponent<Rect>()->anchor = Anchors::Fill();
        over_ = copy->AddComponent<Text>();
    }
    const Text& label = *label_;
    over_->size = label.size;
    // With 0.75 and 24, a label of size 28 may shrink to 24 instead of 21; one of size 20 stays at
    // 20.
    over_->minSize = std::min(label.size, std::max(readable, std::floor(label.size * smallest)));
    over_->style = label.style;
    over_->color = label.color;
    over_->align = label.align;
    over_->anchor = label.anchor;
    over_->lineSpacing = label.lineSpacing;
    over_->wrap = true;
    over_->tags = false;
    over_->text = translation;
    over_->Owner().SetActive(true);
    label_->SetEnabled(false);
}

void TranslatedLabel::Hide() {
    if (over_) over_->Owner().SetActive(false);
    if (label_) label_->SetEnabled(true);
}

}  // namespace talmo
