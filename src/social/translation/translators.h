#pragma once
// Translations on request. A label that another player wrote gets a button; a tap shows the translation, the next one the
// text itself. What was translated once isn't asked for again while the text stays.
#include "social/translation/translate_button.h"

namespace talmo {

struct SCTranslateRsp;

// For one label, on whose object it stands. The button follows the last letter.
class GoogleClientTranslateSingle : public Component {
    COMPONENT(GoogleClientTranslateSingle, Component);
    FIELD(Ref<TranslateButton>, translateButton);

    std::string OriginalTextData;  // sent last

    TranslateStatus Status() const { return status_; }
    const std::string& Shown() const { return label_->Shown().text; }  // the words or their translation
    void OnTranslateButtonClick();
    void ResetData();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;

private:
    void OnGetTranslatedDataEvent(const SCTranslateRsp& answer);
    void Show(const std::string& translation);
    void SetStatus(TranslateStatus status);
    void PlaceButton();

    std::optional<TranslatedLabel> label_;
    std::string requestUuid_, translatedTextData_, placedBehind_;
    TranslateStatus status_ = TranslateStatus::Translate;
};

// For several labels with one button.
class GoogleClientTranslateGroup : public Component {
    COMPONENT(GoogleClientTranslateGroup, Component);
    FIELD(Ref<TranslateButton>, translateButton);
    FIELD(std::vector<Ref<Text>>, needTranslateList);

    TranslateStatus Status() const { return status_; }
    void AddNewTranslateText(Text& label);
    void OnClickTranslateButton();
    void StopTranslate();
    void Revert();
    void ResetData();      // forgets what was translated
    void RefreshStatus();  // after a label got other words

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;

private:
    struct TranslateUnit {
        TranslatedLabel label;
        std::string requestUuid, originText, translatedText;
        bool HasChanged() const { return !label.IsAlive() || label.Original() != originText; }
        bool NeedTranslate() const { return !label.IsBlank() && (translatedText.empty() || HasChanged()); }
    };
    void TranslatePieceByPiece();
    void OnGetTranslatedData(const SCTranslateRsp& answer);
    void SetStatus(TranslateStatus status);

    std::vector<TranslateUnit> translateUnitList_;
    std::vector<std::string> requestingUuidList_;
    TranslateStatus status_ = TranslateStatus::Translate;
};

}  // namespace talmo
