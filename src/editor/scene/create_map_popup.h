#pragma once
// Tells or asks the designer something. A button closes it and then does its own.
#include <filesystem>

#include "engine/ui/controls.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class CreateMapPopup : public Singleton<CreateMapPopup> {
    COMPONENT(CreateMapPopup, Singleton<CreateMapPopup>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<Text>, contentTmp);
    FIELD(Ref<Button>, leftButton);
    FIELD(Ref<Button>, rightButton);

    struct Choice {
        std::string text;
        std::function<void()> then;
    };
    void OnShow(const std::string& title, const std::string& message, Choice left, Choice right = {});
    void Ask(const std::string& title, const std::string& question, Choice left, Choice right);  // Escape is no answer
    // At once where there is no such file yet.
    void AskToReplace(const std::filesystem::path& file, std::function<void()> write);
    void OnClose() { content->SetActive(false); }  // leaves all as it was
    bool IsOpen() const { return content->IsActive(); }
    void OnButtonLeftClick() { Choose(left_); }
    void OnButtonRightClick() { Choose(right_); }
    OPERATION(OnClose);
    OPERATION(OnButtonLeftClick);
    OPERATION(OnButtonRightClick);

protected:
    void OnUpdate() override;

private:
    void Choose(const Choice& choice);
    Choice left_, right_;
    bool needsAnswer_ = false;
};

// On the button that closes a popup. A question above it takes the key first.
class PressedByEscape : public Component {
    COMPONENT(PressedByEscape, Component);
    static bool IsThere() { return shown_ > 0; }

protected:
    void OnEnable() override { ++shown_; }
    void OnDisable() override { --shown_; }
    void OnUpdate() override;

private:
    static inline int shown_ = 0;
    bool isBelow_ = false;
};

}  // namespace talmo
