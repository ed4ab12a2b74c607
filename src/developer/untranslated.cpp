// Finds what a player whose language has letters of its own still reads in English, while a run goes on.
#include <regex>
#include <set>

#include "developer/text_look.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/script/play_script.h"
#include "engine/ui/rich_text.h"
#include "foundation/text/characters.h"

namespace talmo {
namespace {

// An ad speaks as its owner likes.
bool IsInAd(const Text& text) {
    const std::string path = text.Owner().Path();
    return path.starts_with("full_screen(") || path.starts_with("banner(");
}

bool IsEnglish(const Text& text) {
    static const std::regex everywhere("Talmo|Facebook|ID|VS|[IVX]+"), word("[A-Za-z]{2}");
    if (!text.tags || IsInAd(text)) return false;  // players' own words have no tags
    const std::u32string letters = RichText::Parse(text.text, true, text.sprites).letters;
    const bool hasOwn = std::ranges::any_of(letters, [](char32_t c) { return c >= 0x370 && c < 0x2000; });
    return !hasOwn && std::regex_search(std::regex_replace(LettersToUtf8(letters), everywhere, ""), word);
}

void LookAtAll() {
    constexpr int kFrames = 15;
    static int frame = 0;
    static std::set<std::string> told;
    if (++frame % kFrames != 0) return;
    const TextLook look;
    for (const auto& [text, seen] : look.All()) {
        if (!IsEnglish(*text) || !told.insert(seen.words).second) continue;
        Guarded(text->Owner().Path(), [&] { throw std::runtime_error("'" + seen.words + "' is English"); });
    }
}

const ScriptStep only("from now on names alone are in Latin letters", [](ScriptWords) -> Task {
    FrameLoop::Add(Phase::LateUpdate, &LookAtAll);
    co_return;
});

}  // namespace
}  // namespace talmo
