/*
 * Two components that ask for translations and show them through TranslatedLabel, one for a single
 * label, one for a group. Both go from Translate over Translating to Revert and back. Answers come
 * through one signal to all listeners, so a component keeps the uuid of what it sent and ignores
 * answers with another; dropping the uuid is how a request is given up. Changed words take either
 * component back to Translate.
 */
#include "social/translation/translators.h"

#include "engine/core/listening.h"
#include "engine/core/log.h"
#include "foundation/text/characters.h"
#include "net/link/net_monobehavior.h"
#include "social/translation/translate_messages.h"

namespace talmo {

DESCRIBE(GoogleClientTranslateSingle)
DESCRIBE(GoogleClientTranslateGroup)
namespace {
// Shares of the label's size: at size 40 a translation may shrink to 30 in a single label and to
// 24 in a group. kReadable is a lower bound for the single one.
constexpr float kSmallestOfOne = 0.75f, kSmallestOfMany = 0.6f, kReadable = 24;
}  // namespace

// --- One label

void GoogleClientTranslateSingle::OnCreate() {
    label_.emplace(*GetComponent<Text>());
    translateButton->button->onClick.Add([this] { OnTranslateButtonClick(); });
}

void GoogleClientTranslateSingle::OnEnable() {
    ListenWhileEnabled(SCTranslateRsp::onGetDataEvent, this, &GoogleClientTranslateSingle::OnGetTranslatedDataEvent);
    translateButton->Owner().SetActive(false);  // until the words are here
    if (status_ == TranslateStatus::Translating) requestUuid_.clear();  // given up
    // A translation that shows survives being disabled; OnLateUpdate removes it if the words have
    // changed since.
    if (status_ != TranslateStatus::Revert) SetStatus(TranslateStatus::Translate);
}

// A list shows one message after another in the same label.
void GoogleClientTranslateSingle::OnLateUpdate() {
    // In Translate there is nothing to undo, as a tap compares the words itself before it reuses a
    // translation.
    if (status_ != TranslateStatus::Translate && label_->Original() != OriginalTextData) ResetData();
    translateButton->Owner().SetActive(!label_->IsBlank());
    PlaceButton();
}

void GoogleClientTranslateSingle::SetStatus(TranslateStatus status) {
    status_ = status;
    translateButton->Show(status);
}

void GoogleClientTranslateSingle::OnTranslateButtonClick() {
    if (label_->Original().empty() || status_ == TranslateStatus::Translating) return;
    if (status_ == TranslateStatus::Revert) {
        label_->Hide();
        return SetStatus(TranslateStatus::Translate);
    }
    // Going back to the text keeps both strings, so the next tap needs no request. Other words
    // fail the comparison and are sent.
    if (!translatedTextData_.empty() && OriginalTextData == label_->Original()) return Show(translatedTextData_);
    CSTranslateReq request(label_->Original());
    // The uuid, the words and the status are set before sending, so the answer finds what it is
    // checked against.
    requestUuid_ = request.request_uuid;
    OriginalTextData = label_->Original();
    translatedTextData_.clear();
    SetStatus(TranslateStatus::Translating);
    request.Send();
}

void GoogleClientTranslateSingle::OnGetTranslatedDataEvent(const SCTranslateRsp& answer) {
    // The check for empty keeps an answer without a uuid from matching a label that waits for
    // none.
    if (requestUuid_.empty() || answer.request_uuid != requestUuid_) return;
    const bool isLate = label_->Original() != OriginalTextData;
    // The words may have changed since the last OnLateUpdate. A blank translation isn't laid over
    // them either; the button returns to Translate and can be tapped again.
    if (isLate || label_->IsBlank() || Trim(answer.text_translated).empty()) return ResetData();
    translatedTextData_ = answer.text_translated;
    Show(translatedTextData_);
}

void GoogleClientTranslateSingle::Show(const std::string& translation) {
    label_->Show(translation, kSmallestOfOne, kReadable);
    SetStatus(TranslateStatus::Revert);
}

void GoogleClientTranslateSingle::ResetData() {
    label_->Hide();
    requestUuid_.clear();
    OriginalTextData.clear();
    translatedTextData_.clear();
    SetStatus(TranslateStatus::Translate);
}

void GoogleClientTranslateSingle::PlaceButton() {
    constexpr float kShare = 0.8f, kSmallest = 30, kGap = 14;
    // A label of size 50 gets a button of 40; one of size 30 would get 24 and gets 30.
    const float size = std::max(kSmallest, label_->Label().size * kShare);
    Text& shown = label_->Shown();
    // The layout is read only when the shown words differ from those at the last placing.
    if (shown.text == placedBehind_) return;
    placedBehind_ = shown.text;
    const auto& letters = shown.Layout().characters;
    // Searched from the end, so invisible characters there are skipped. Where no letter is
    // visible, the button stays where it was.
    const auto last = std::find_if(letters.rbegin(), letters.rend(), [](const TextCharacter& letter) { return letter.visible; });
    if (last == letters.rend()) return;
    // Counted from where the words begin, it keeps its place whatever becomes of the row.
    const RectArea area = shown.GetRect().Area();
    Rect& place = *Rect::Of(translateButton->Owner());
    place.anchor = Anchors::At({0, 1});
    place.pivot = Vec2(0.5f);
    place.size = Vec2(size);
    // At size 40 the button's centre is 20 + 14 = 34 beyond the letter's corner, which leaves the
    // gap free, and 16 off its baseline.
    place.position = {last->corners[3].x - area.x + size / 2 + kGap, last->baseline - area.Top() + size * 0.4f};
}

// --- Several labels

void GoogleClientTranslateGroup::OnCreate() {
    // Empty entries get no unit, so positions in the two lists need not match.
    for (const Ref<Text>& label : needTranslateList)
        if (label) translateUnitList_.push_back({TranslatedLabel(*label)});
    translateButton->button->onClick.Add([this] { OnClickTranslateButton(); });
}

void GoogleClientTranslateGroup::AddNewTranslateText(Text& label) {
    // Compares the label objects, not their words.
    if (std::ranges::find(needTranslateList, &label, &Ref<Text>::Get) != needTranslateList.end()) return;
    needTranslateList.push_back(&label);
    translateUnitList_.push_back({TranslatedLabel(label)});
}

void GoogleClientTranslateGroup::OnEnable() {
    RefreshStatus();
    // SetStatus redraws only on a change, so the look of the first status has to be drawn here.
    translateButton->Show(status_);
    ListenWhileEnabled(SCTranslateRsp::onGetDataEvent, this, &GoogleClientTranslateGroup::OnGetTranslatedData);
}

void GoogleClientTranslateGroup::OnUpdate() {
    // One label with other words ends the round for the whole group, also while answers are
    // awaited.
    if (status_ != TranslateStatus::Translate && std::ranges::any_of(translateUnitList_, &TranslateUnit::HasChanged)) RefreshStatus();
}

void GoogleClientTranslateGroup::SetStatus(TranslateStatus status) {
    if (std::exchange(status_, status) != status) translateButton->Show(status);
}

void GoogleClientTranslateGroup::OnClickTranslateButton() {
    if (status_ == TranslateStatus::Translate) TranslatePieceByPiece();
    else if (status_ == TranslateStatus::Translating) StopTranslate();
    else Revert();
}

void GoogleClientTranslateGroup::TranslatePieceByPiece() {
    // Left before anything is touched, so the status stays Translate and the tap can be repeated.
    if (!NetMonobehavior::sessionActive) return Log::Error("Session is not available!");
    std::vector<CSTranslateReq> requests;
    for (TranslateUnit& unit : translateUnitList_) {
        if (!unit.label.IsAlive()) continue;
        if (unit.NeedTranslate()) {
            unit.originText = unit.label.Original();
            unit.translatedText.clear();
            unit.requestUuid = requests.emplace_back(unit.originText).request_uuid;
        } else if (!unit.label.IsBlank()) {
            // Still has the translation of these very words, so it shows without a request.
            unit.label.Show(unit.translatedText, kSmallestOfMany);
        } else {
            // Noted although nothing is sent: a label holding only blanks would otherwise count as
            // changed and end the round at the next update.
            unit.originText = unit.label.Original();
        }
    }
    // The list and the status must be ready before the first Send. Of three labels, one blank, one
    // translated earlier and one new, a single request remains; with none at all the group goes
    // straight to Revert.
    requestingUuidList_.clear();
    for (const CSTranslateReq& request : requests) requestingUuidList_.push_back(request.request_uuid);
    SetStatus(requests.empty() ? TranslateStatus::Revert : TranslateStatus::Translating);
    for (CSTranslateReq& request : requests) request.Send();
}

void GoogleClientTranslateGroup::OnGetTranslatedData(const SCTranslateRsp& answer) {
    // Nothing erased means that the answer belongs to someone else or to a round that was stopped.
    if (std::erase(requestingUuidList_, answer.request_uuid) == 0) return;
    for (TranslateUnit& unit : translateUnitList_) {
        if (!unit.label.IsAlive() || unit.requestUuid != answer.request_uuid) continue;
        unit.translatedText = answer.text_translated;
        unit.label.Show(unit.translatedText, kSmallestOfMany);
    }
    if (requestingUuidList_.empty()) SetStatus(TranslateStatus::Revert);
}

void GoogleClientTranslateGroup::StopTranslate() {
    // Answers still on their way no longer count. Units that already have theirs keep it, so the
    // next round asks just for the rest.
    requestingUuidList_.clear();
    Revert();
}

void GoogleClientTranslateGroup::Revert() {
    SetStatus(TranslateStatus::Translate);
    for (TranslateUnit& unit : translateUnitList_) unit.label.Hide();
}

void GoogleClientTranslateGroup::RefreshStatus() {
    // Waiting is broken off whether or not a label has changed; a shown translation goes only when
    // it is stale.
    const bool isStale = status_ == TranslateStatus::Revert && std::ranges::any_of(translateUnitList_, &TranslateUnit::HasChanged);
    if (isStale || status_ == TranslateStatus::Translating) StopTranslate();
}

void GoogleClientTranslateGroup::ResetData() {
    for (TranslateUnit& unit : translateUnitList_) {
        unit.label.Hide();
        unit.requestUuid = unit.translatedText = "";
        // With the present words noted, a living label doesn't count as changed; the empty
        // translation is what makes NeedTranslate ask again.
        unit.originText = unit.label.IsAlive() ? unit.label.Original() : "";
    }
}

}  // namespace talmo
