// What an object tree is made of: the template that is named first, or the open scene.
#include "editor/checks/level_files.h"
#include "engine/core/language.h"
#include "engine/core/scene.h"
#include "engine/core/templates.h"
#include "engine/motion/figure.h"
#include "engine/ui/text.h"
#include "foundation/text/characters.h"
#include "foundation/view/transform_node.h"

namespace talmo {
namespace {

// With no name given the roots of the open scene are taken. Of several names the first alone is
// looked up as a template; the rest are for the tool that calls this.
std::vector<GameObject*> Roots(const ToolInput& input) {
    const auto chosen = Chosen(input);
    return chosen.empty() ? Scenes::Roots() : std::vector{&Templates::Get(chosen.front())};
}

std::string TitleStr(const std::string& title) {
    // A title of 12 bytes gets 188 dashes. One of 200 or more still gets a single dash, since a
    // negative count would turn into a huge length for the string.
    constexpr int kWidth = 200;
    return "<b><color=#83eb34>[" + title + "] " + std::string(std::max(kWidth - int(title.size()), 1), '-') + "</color></b>\n";
}

std::string Line(const std::string& left, const std::string& right) {
    return "<color=#83eb34>" + left + "</color> -- <color=#ffd21f>" + right + "</color>\n";
}

// The objects that use each thing, in the order in which those are met. `nameOf` is empty for what uses none.
template <class T>
ToolReport Usage(const ToolInput& input, std::string (*nameOf)(const T& component)) {
    // The lines are gathered by name first, so a thing that three objects use ends as one title
    // with three lines below it.
    Dict<std::string> users;
    for (GameObject* root : Roots(input))
        for (const T* component : root->GetComponentsInChildren<T>(true))
            if (const std::string name = nameOf(*component); !name.empty()) users[name] += Line(name, component->Owner().name);
    ToolReport report;
    for (const auto& [name, lines] : users) report.text += TitleStr(name) + lines;
    return report;
}

const LevelTool images("LogImages", "the pictures of a template (its name) or of the open scene", [](const ToolInput& input) {
    return Usage<Image>(input, [](const Image& image) { return image.sprite ? image.sprite.Name() : ""; });
});
const LevelTool figures("LogSkeletons", "the figures of a template (its name) or of the open scene", [](const ToolInput& input) {
    return Usage<Figure>(input, [](const Figure& figure) { return std::string(figure.figure); });
});

const LevelTool texts("LogText", "the texts of a template: its name, then what they may hold", [](const ToolInput& input) {
    auto wanted = Chosen(input);
    // The first name is the template, which Roots reads from the same input. What stays are the
    // parts to look for, and when none stay each text is listed.
    if (!wanted.empty()) wanted.erase(wanted.begin());
    ToolReport report{TitleStr("Text")};
    for (GameObject* root : Roots(input))
        for (const Text* text : root->GetComponentsInChildren<Text>(true)) {
            // Both sides are compared in capitals, so "play" finds "Play now". One fitting part is
            // enough, and the report shows the text as it was written.
            const std::string words = UpperCase(text->text);
            if (wanted.empty() || std::ranges::any_of(wanted, [&](const std::string& part) { return words.find(UpperCase(part)) != words.npos; }))
                report.text += Line(text->Owner().name, text->text);
        }
    return report;
});

const LevelTool localize("LogLocalize", "the terms by which a template (its name) or the open scene is translated", [](const ToolInput& input) {
    // The language in use is remembered because the tool switches the language itself and has to
    // put it back before it returns.
    const Language::Offered &before = Language::Now(), &terms = *Language::Find("Terms");
    ToolReport report{TitleStr("Words")};
    // The roots are looked up before the switch, so that a failure here would leave the language
    // as it was.
    const std::vector<GameObject*> roots = Roots(input);
    Language::Set(terms);
    for (GameObject* root : roots)
        for (const Text* text : root->GetComponentsInChildren<Text>(true)) {
            // Follow works on a copy, so the object keeps its own words. A text that comes out
            // unchanged is left out of the report.
            Words term = text->text;
            term.Follow();
            if (term != text->text) report.text += Line(text->Owner().name, term);
        }
    Language::Set(before);
    return report;
});

const LevelTool tree("LogObjectsTree", "the objects of a template (its name) or of the open scene", [](const ToolInput& input) {
    // An open scene gives one tree after the other, in the order of its roots.
    ToolReport report;
    for (GameObject* root : Roots(input)) report.text += TransformNode(*root).ToString() + "\n";
    return report;
});

}  // namespace
}  // namespace talmo
