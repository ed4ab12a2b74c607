/*
 * Keeps the texts of the present language in one table and answers from it. All() reads the head
 * of each language file once, and the addresses of its entries then stand for the languages: Find
 * gives one out, Set takes it and builds a full table for it. English has a table of its own that
 * is kept throughout, because Translation and FormFor fall back on it and it decides which terms
 * count as listed. Made-up languages have no texts to look up here; their words are worked out
 * from the English ones at each call.
 */
#include "engine/core/language.h"

#include <algorithm>
#include <sstream>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/log.h"

namespace talmo::Language {
namespace {

// LongWords changes words through Longer, RightToLeft through InHebrewLetters, and Terms shows the
// term instead of any text.
ENUM(MadeUp, No, LongWords, RightToLeft, Terms)

using Group = Dict<std::string>;
using Groups = Dict<Group>;
struct LanguageFile {
    RECORD(LanguageFile)
    FIELD(std::string, code);
    FIELD(std::string, title);
    FIELD(MadeUp, madeUp) = MadeUp::No;
    FIELD(std::vector<std::string>, plurals);
    FIELD(std::string, thousands) = ",";
    FIELD(std::vector<std::string>, untranslated);  // in English.yaml: files, or how their names begin
    FIELD(Groups, terms);
};

std::string FileOf(const std::string& name) { return "languages/" + name + ".yaml"; }
LanguageFile Read(const std::string& name) { return Content::Read<LanguageFile>(FileOf(name)); }

// What stands above the terms: a start reads it of every language.
LanguageFile ReadHead(const std::string& name) {
    // A file that can't be read counts as empty text.
    const std::string file = "content/" + FileOf(name), text = Files::Read(Files::ContentFolder() / FileOf(name)).value_or("");
    // The line break before the key makes sure that only a "terms:" at the start of a line cuts
    // the text. Without one, find gives npos and the whole text is read.
    return Content::Read<LanguageFile>(Content::Parse(std::string_view(text).substr(0, text.find("\nterms:")), file), file);
}

const ContentKind languages("languages/", [](const std::string& name) { Read(name); });

int timesChanged = 0;

// A word half as long again, with signs above its letters.
std::string Longer(std::string_view word) {
    // The place of a vowel here is the index of its marked form below, so both lists must keep the
    // same order.
    static constexpr std::string_view plain = "aeiouAEIOU", kTail = "enschaftlichkeiten";
    static constexpr std::string_view marked[] = {"ä", "é", "î", "ö", "ü", "Ä", "É", "Î", "Ö", "Ü"};
    std::string longer;
    for (const char c : word) {
        if (const std::size_t vowel = plain.find(c); vowel != plain.npos) longer += marked[vowel];
        else longer += c;
    }
    // Words of one or two letters get the signs but no tail: "to" becomes "tö".
    if (word.size() < 3) return longer;
    const bool capitals = std::all_of(word.begin(), word.end(), [](unsigned char c) { return std::isupper(c); });
    // The tail has half as many letters as the word, rounded up: "PLAY" has 4, so (4 + 1) / 2 = 2
    // and it becomes "PLÄYEN". Beyond 36 letters the tail is used whole, as substr stops at its
    // end.
    for (const char c : kTail.substr(0, (word.size() + 1) / 2)) longer += capitals ? char(std::toupper(c)) : c;
    return longer;
}

// Takes letters from a to z only, since each is an index into the list: "cab" reads places 2, 0
// and 1. MakeUp cuts out such runs before it calls. Capitals are lost.
std::string InHebrewLetters(std::string_view word) {
    static constexpr std::string_view letters[] = {"א", "ב", "כ", "ד", "ה", "פ", "ג", "ח", "י", "ז", "ק", "ל", "מ",
                                                   "נ", "ו", "פ", "ק", "ר", "ס", "ת", "ע", "ו", "ש", "צ", "ט", "ז"};
    std::string written;
    for (const unsigned char c : word) written += letters[std::tolower(c) - 'a'];
    return written;
}

// Tags and the places to be filled stay, but for a place's forms of a counted word.
std::string MakeUp(std::string_view english, std::string (*change)(std::string_view word)) {
    std::string text;
    for (std::size_t at = 0; at < english.size();) {
        std::size_t end = at;
        const char open = english[at];
        if (open == '<' || open == '{') {
            // A tag is copied up to its ">", a place up to its "}" or first "|". Of
            // "{VALUE|life|lives}" the part "{VALUE|" stays, then "life" and "lives" are changed
            // as words, and the signs between them are copied one by one. If no end is found, npos
            // is cut down to the last character and the rest is copied as it is.
            end = std::min(english.find_first_of(open == '<' ? ">" : "|}", at), english.size() - 1) + 1;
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

// Null for real languages and for Terms, which Translation handles before it looks at the change.
Change ChangeOf(MadeUp madeUp) {
    return madeUp == MadeUp::LongWords ? &Longer : madeUp == MadeUp::RightToLeft ? &InHebrewLetters : nullptr;
}

struct Table {
    // Points into All(), whose list doesn't change once it is built.
    const Offered* language;
    Change change;  // of a made-up one
    bool showsTerms;
    std::vector<std::string> plurals, untranslated;
    std::string thousands;
    std::unordered_map<std::string, std::string> terms;

    explicit Table(const Offered& offered) : language(&offered) {
        const LanguageFile file = Read(offered.name);
        change = ChangeOf(file.madeUp);
        showsTerms = file.madeUp == MadeUp::Terms;
        plurals = file.plurals;
        thousands = file.thousands == " " ? "\u00A0" : file.thousands;  // a number doesn't break over lines
        untranslated = file.untranslated;
        Add(file.terms);
        // Parts in the language's folder are added after the main file, so a term found in both
        // takes the text of the part.
        for (const std::string& part : Content::FilesIn("languages/" + offered.name)) Add(Content::Read<LanguageFile>(part).terms);
    }
    void Add(const Groups& groups) {
        // The key joins group and term, such as "0_Shared/PLAY", which is the form in which
        // callers ask.
        for (const auto& [group, texts] : groups)
            for (const auto& [term, text] : texts) terms[group + '/' + term] = text;
    }
    const std::string* Text(std::string_view term) const {
        const auto found = terms.find(std::string(term));
        return found == terms.end() ? nullptr : &found->second;
    }
};

const Table& English() {
    static const Table table = [] {
        // If this throws, the static stays unset and the next call tries again.
        const Offered* english = Find("English");
        if (!english) throw ContentError("content/languages/English.yaml", 0, "English must be there");
        return Table(*english);
    }();
    return table;
}

std::optional<Table> chosen;  // none: English
const Table& Current() { return chosen ? *chosen : English(); }

std::optional<std::unordered_set<std::string>> toldMissing;  // once terms are expected to be listed

void TellMissing(std::string_view term, std::string_view english) {
    // The set remembers what was told, so each missing term is reported once. Before
    // ExpectListedTerms there is no set and nothing is reported.
    if (!toldMissing || term.starts_with(kUntranslated) || !toldMissing->emplace(term).second) return;
    // The exception doesn't leave this call: Guarded catches it and logs its text as a fault under
    // the file's name.
    Guarded("content/languages/English.yaml", [&] {
        throw std::out_of_range("the term '" + std::string(term) + "' is missing, in English '" + std::string(english) + "'");
    });
}

bool EndsWith(std::string_view number, std::string_view sign) {
    return sign.starts_with('*') ? number.ends_with(sign.substr(1)) : number == sign;
}

// For "*1 -*11", the number 21 fits "*1" and is taken, while 111 also fits "*11" and is refused. A
// fitting exclusion ends the search at once, so the order of the signs doesn't matter.
bool Takes(std::string_view signs, std::string_view number) {
    bool takes = false;
    std::istringstream words{std::string(signs)};
    for (std::string sign; words >> sign;) {
        const bool excludes = sign.starts_with('-');
        // The bool counts as 0 or 1 here and so drops the leading minus.
        if (!EndsWith(number, std::string_view(sign).substr(excludes))) continue;
        if (excludes) return false;
        takes = true;
    }
    return takes;
}

}  // namespace

const std::vector<Offered>& All() {
    static const std::vector<Offered> all = [] {
        std::vector<Offered> found;
        std::error_code none;
        // With an error code, a folder that can't be opened gives an empty list instead of an
        // exception.
        for (const auto& entry : std::filesystem::directory_iterator(Files::ContentFolder() / "languages", none)) {
            if (entry.is_directory()) continue;  // of terms that one feature alone has
            const std::string name = entry.path().stem().string();
            const LanguageFile file = ReadHead(name);
            found.push_back({name, file.code, file.title, file.madeUp != MadeUp::No});
        }
        // A folder is listed in no set order, so the names are sorted.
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
    // Languages are compared by address, and the table keeps that address. The argument must
    // therefore be an entry of All(), not a copy.
    if (&Now() == &language) return;
    // No chosen table means English, which so needs no second one. It is also what remains if
    // reading the new language throws.
    chosen.reset();
    if (&language != English().language) chosen.emplace(language);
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
    // English is asked first whatever the present language is, so that a missing term is told in
    // each of them.
    const std::string* listed = English().Text(term);
    if (!listed) TellMissing(term, english);
    if (table.showsTerms) return std::string(term);
    // Made-up words start from the listed English text, or from the caller's words if there is
    // none.
    if (table.change) return MakeUp(listed ? *listed : english, table.change);
    if (const std::string* own = table.Text(term)) return *own;
    return listed ? std::optional(*listed) : std::nullopt;
}

std::string AllTexts() {
    std::string all;
    // The texts follow each other without separators and in no set order.
    for (const auto& [term, text] : Current().terms) all += text;
    return all;
}

bool IsListed(std::string_view term) { return English().Text(term); }

bool IsTranslated(std::string_view file) {
    // The entries are compared as beginnings: "tools/" would cover every file whose name starts
    // so.
    return std::ranges::none_of(English().untranslated, [&](const std::string& start) { return file.starts_with(start); });
}

void ExpectListedTerms() { toldMissing.emplace(); }

// The view points into the present table, so don't keep it over a call of Set.
std::string_view ThousandsMark() { return Current().thousands; }

std::size_t FormFor(std::int64_t number, std::size_t forms) {
    // With another number of forms than the language has, it is English that stands in.
    const std::vector<std::string>& own = Current().plurals;
    // The last form has no entry in the list, hence the one added: two entries go with three
    // forms.
    const std::vector<std::string>& plurals = own.size() + 1 == forms ? own : English().plurals;
    const std::string digits = std::to_string(std::abs(number));
    const auto form = std::ranges::find_if(plurals, [&](const std::string& signs) { return Takes(signs, digits); });
    // With the Russian list of the header and three forms, 22 gives 1, while 12 is excluded there,
    // fits no entry and gives 2. The cap matters when English stands in with more entries than
    // there are forms.
    return std::min(std::size_t(form - plurals.begin()), forms - 1);
}

}  // namespace talmo::Language
