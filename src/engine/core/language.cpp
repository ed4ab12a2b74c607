#include "engine/core/language.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/content.h"
#include "engine/core/files.h"

namespace talmo::Language {
namespace {

ENUM(MadeUp, No, LongWords, RightToLeft, Terms)

using Group = Dict<std::string>;
using Groups = Dict<Group>;
struct LanguageFile {
    RECORD(LanguageFile)
    FIELD(std::string, code);
    FIELD(std::string, title);
    FIELD(MadeUp, madeUp) = MadeUp::No;
    FIELD(Groups, terms);
};

LanguageFile Read(const std::string& name) { return Content::Read<LanguageFile>("languages/" + name + ".yaml"); }

const ContentKind languages("languages/", [](const std::string& name) { Read(name); });

int timesChanged = 0;

// A word half as long again, with signs above its letters.
std::string Longer(std::string_view word) {
    static constexpr std::string_view plain = "aeiouAEIOU", kTail = "enschaftlichkeiten";
    static constexpr std::string_view marked[] = {"ä", "é", "î", "ö", "ü", "Ä", "É", "Î", "Ö", "Ü"};
    std::string longer;
    for (const char c : word) {
        if (const std::size_t vowel = plain.find(c); vowel != plain.npos) longer += marked[vowel];
        else longer += c;
    }
    if (word.size() < 3) return longer;
    const bool capitals = std::all_of(word.begin(), word.end(), [](unsigned char c) { return std::isupper(c); });
    for (const char c : kTail.substr(0, (word.size() + 1) / 2)) longer += capitals ? char(std::toupper(c)) : c;
    return longer;
}

std::string InHebrewLetters(std::string_view word) {
    static constexpr std::string_view letters[] = {"א", "ב", "כ", "ד", "ה", "פ", "ג", "ח", "י", "ז", "ק", "ל", "מ",
                                                   "נ", "ו", "פ", "ק", "ר", "ס", "ת", "ע", "ו", "ש", "צ", "ט", "ז"};
    std::string written;
    for (const unsigned char c : word) written += letters[std::tolower(c) - 'a'];
    return written;
}

// Tags and the places to be filled stay.
std::string MakeUp(std::string_view english, std::string (*change)(std::string_view word)) {
    std::string text;
    for (std::size_t at = 0; at < english.size();) {
        std::size_t end = at;
        const char open = english[at];
        if (open == '<' || open == '{') {
            end = std::min(english.find(open == '<' ? '>' : '}', at), english.size() - 1) + 1;
            text += english.substr(at, end - at);
        } else if (std::isalpha(static_cast<unsigned char>(open))) {
            while (end < english.size() && std::isalpha(static_cast<unsigned char>(english[end]))) ++end;
            text += change(english.substr(at, end - at));
        } else {
            text += english[end++];
        }
        at = end;
    }
    return text;
}

using Change = std::string (*)(std::string_view word);

Change ChangeOf(MadeUp madeUp) {
    return madeUp == MadeUp::LongWords ? &Longer : madeUp == MadeUp::RightToLeft ? &InHebrewLetters : nullptr;
}

struct Table {
    const Offered* language;
    Change change;  // of a made-up one
    bool showsTerms;
    std::unordered_map<std::string, std::string> terms;

    explicit Table(const Offered& offered) : language(&offered) {
        const LanguageFile file = Read(offered.name);
        change = ChangeOf(file.madeUp);
        showsTerms = file.madeUp == MadeUp::Terms;
        for (const auto& [group, texts] : (change ? Read("English") : file).terms)
            for (const auto& [term, text] : texts) terms[group + '/' + term] = change ? MakeUp(text, change) : text;
    }
};

Table& Current() {
    static Table table = [] {
        const Offered* english = Find("English");
        if (!english) throw ContentError("content/languages/English.yaml", 0, "English must be there");
        return Table(*english);
    }();
    return table;
}

}  // namespace

const std::vector<Offered>& All() {
    static const std::vector<Offered> all = [] {
        std::vector<Offered> found;
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(Files::ContentFolder() / "languages", none)) {
            const std::string name = entry.path().stem().string();
            const LanguageFile file = Read(name);
            found.push_back({name, file.code, file.title, file.madeUp != MadeUp::No});
        }
        std::sort(found.begin(), found.end(), [](const Offered& a, const Offered& b) { return a.name < b.name; });
        return found;
    }();
    return all;
}

const Offered* Find(std::string_view name) {
    for (const Offered& language : All())
        if (language.name == name) return &language;
    return nullptr;
}

const Offered& Now() { return *Current().language; }

void Set(const Offered& language) {
    if (&Now() == &language) return;
    Current() = Table(language);
    ++timesChanged;
    OnChange().RaiseGuarded();
}

Signal<>& OnChange() {
    static Signal<> signal;
    return signal;
}

int TimesChanged() { return timesChanged; }

std::optional<std::string> Translation(std::string_view term, std::string_view english) {
    const Table& table = Current();
    if (table.showsTerms) return std::string(term);
    if (const auto found = table.terms.find(std::string(term)); found != table.terms.end()) return found->second;
    return table.change ? std::optional(MakeUp(english, table.change)) : std::nullopt;
}

}  // namespace talmo::Language
