/*
 * Fills a single popup with a text and up to two choices, and runs what belongs to the pressed
 * button. Each OnShow replaces the message and choices before it. PressedByEscape watches whether
 * the popup is open and leaves the key to it.
 */
#include "editor/scene/create_map_popup.h"

namespace talmo {

DESCRIBE(CreateMapPopup)
DESCRIBE(PressedByEscape)

void CreateMapPopup::OnShow(const std::string& title, const std::string& message, Choice left, Choice right) {
    titleTmp->text = title;
    contentTmp->text = message;
    needsAnswer_ = false;
    left_ = std::move(left);
    right_ = std::move(right);
    leftButton->GetComponentInChildren<Text>(true)->text = left_.text;
    rightButton->GetComponentInChildren<Text>(true)->text = right_.text;
    rightButton->Owner().SetActive(!right_.text.empty());
    content->SetActive(true);
}

void CreateMapPopup::Ask(const std::string& title, const std::string& question, Choice left, Choice right) {
    OnShow(title, question, std::move(left), std::move(right));
    // Must follow OnShow, which clears it.
    needsAnswer_ = true;
}

void CreateMapPopup::AskToReplace(const std::filesystem::path& file, std::function<void()> write) {
    if (!std::filesystem::exists(file)) return write();
    OnShow("CẢNH BÁO", "File <b>" + file.stem().string() + "</b> đã tồn tại và sẽ bị ghi đè bởi file mới! \nĐồng ý ghi đè?",
           {"Đồng ý", std::move(write)}, {"Xem lại", {}});
}

void CreateMapPopup::Choose(const Choice& choice) {
    OnClose();
    // Copied because `choice` refers to left_ or right_, which a next question overwrites while
    // this function still runs.
    if (const auto then = choice.then) then();  // may show the next question
}

void CreateMapPopup::OnUpdate() {
    if (content->IsActive() && !needsAnswer_ && Input::KeyWentDown(Key::Escape)) OnClose();
}

void PressedByEscape::OnUpdate() {
    // The last frame counts too: the popup may have closed on this very key press before this
    // update ran.
    const bool wasBelow = std::exchange(isBelow_, !CreateMapPopup::IsNullUnchecked() && CreateMapPopup::Instance().IsOpen());
    if (!wasBelow && !isBelow_ && Input::KeyWentDown(Key::Escape)) GetComponent<Button>()->Click();
}

}  // namespace talmo
