/*
 * Checks the game's terms against the places that use them and against each language. The
 * constructor of Terms reads the English list first, then builds the templates and scenes to hear
 * which terms they read, then searches the C++ and JavaScript sources for literals. From these it
 * gives each term its places and collects faults on both sides: terms that nothing says, and uses
 * that English lacks. FaultsOf compares one language with the finished list. Two developer tools
 * print the results.
 */
#include "developer/terms.h"

#include <filesystem>
#include <regex>
#include <set>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/core/templates.h"
#include "engine/core/words.h"
#include "engine/core/words_read.h"
#include "engine/script/developer_tool.h"
#include "foundation/text/characters.h"

namespace talmo {
namespace {

namespace fs = std::filesystem;

std::string At(const std::string& file, int line) { return file + ":" + std::to_string(line); }

// As toasts make a term from their English.
std::string ToastTerm(std::string text) {
    // Breaks go before spaces become underscores, or "< br >" would no longer be recognized. "Not
    // enough coins!" gives "8_Toast/NOT_ENOUGH_COINS!".
    for (std::string_view part : {"<br>", "< br >"}) text = ReplacedAll(text, part, "");
    return "8_Toast/" + UpperCase(ReplacedAll(text, " ", "_"));
}

// The functions that make a term from their English.
std::string TermOfCall(const std::string& call, const std::string& english) {
    // An empty result means that the call makes no term, so its literal isn't reported as lacking.
    if (call == "ShowText" || call == "UpStringToast" || call == "refuse") return ToastTerm(english);
    return call == "UpString" ? "0_Shared/" + UpperCase(english) : "";
}

// What a text shows beside its words: "{LEVEL}", "<color=red>". Where lines break is the translator's choice.
struct Marks {
    // Places are a set, as a translation may name one more or less often than the English. Tags
    // are counted, so a lost closing tag shows as a difference.
    std::set<std::string> places;
    std::multiset<std::string> tags;
    bool operator==(const Marks&) const = default;
};

// Takes out the places first and looks for tags in what is left. Each place leaves "{}" behind, so
// "<color={COLOR}>" still counts as the tag "<color={}>". An opening brace without a closing one
// stays ordinary text.
Marks MarksOf(const std::string& text) {
    static const std::regex tag("</?[a-z]+(=[^<>]*)?>");
    Marks marks;
    std::string rest;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::size_t end = text[at] == '{' ? text.find('}', at) : text.npos;
        if (end == text.npos) {
            rest += text[at];
            continue;
        }
        const std::string place = text.substr(at + 1, end - at - 1);
        // Only the name before the first bar counts, so "{VALUE|level|levels}" and "{VALUE}" are
        // the same place.
        marks.places.insert(place.substr(0, place.find('|')));
        rest += "{}";
        at = end;
    }
    for (std::sregex_iterator found(rest.begin(), rest.end(), tag), none; found != none; ++found)
        if (found->str() != "<br>") marks.tags.insert(found->str());
    return marks;
}

// "{VALUE|level|levels}" has two.
std::set<std::size_t> FormsIn(const std::string& text) {
    // The first group runs from the first bar to the closing brace, so its bars are as many as the
    // forms. A text without such a choice gives an empty set.
    static const std::regex choice("\\{[^{}|]*((\\|[^{}|]*)+)\\}");
    std::set<std::size_t> forms;
    for (std::sregex_iterator found(text.begin(), text.end(), choice), none; found != none; ++found)
        forms.insert(std::size_t(std::ranges::count((*found)[1].str(), '|')));
    return forms;
}

struct Literal {
    std::string text, call;  // "Not enough coins!", ShowText
    int line;
};

// Of C++ or of the server's JavaScript, where a refusal may be one of several: refuse(isOver ? 'It is over' : 'Wait').
std::vector<Literal> LiteralsIn(const std::string& source, bool isServer) {
    // The first group is the word before the literal, often a function's name, and may be empty.
    // The second is a run of neighbouring double-quoted strings, or one literal in single quotes
    // or backticks.
    static const std::regex literal(R"re((\w*)\(?\s*((?:"(?:[^"\\\n]|\\.)*"\s*)+|'(?:[^'\\\n]|\\.)*'|`[^`\n]*`))re");
    static const std::regex piece(R"re(["'`]((?:[^"\\\n]|\\.)*)["'`])re"), filled(R"(\$\{[^}]*\})");
    static const std::regex refusal(R"(.*\b(refuse|Refusal|demand)\(.*)"), sentence("[A-Z][^{]* [^{]*");
    std::vector<Literal> literals;
    int line = 1;
    std::size_t counted = 0;
    for (std::sregex_iterator found(source.begin(), source.end(), literal), none; found != none; ++found) {
        // counted only moves forward, so each line break is counted once in the whole source. It
        // ends at the literal's start, which the server's branch below relies on.
        for (const auto at = std::size_t(found->position(2)); counted < at; ++counted) line += source[counted] == '\n';
        const std::string written = (*found)[2];
        Literal one{"", (*found)[1], line};
        // Neighbouring strings become one text, as the C++ compiler joins them.
        for (std::sregex_iterator part(written.begin(), written.end(), piece); part != none; ++part) one.text += (*part)[1];
        if (isServer) {
            // On the first line rfind finds nothing, and npos + 1 wraps to 0, the start of the
            // source.
            const std::size_t start = source.rfind('\n', counted) + 1;
            const std::string whole = source.substr(start, source.find('\n', counted) - start);
            one.text = std::regex_replace(one.text, filled, "{VALUE}");
            // The whole line is searched for a refusal, as the word right before the literal may
            // be something else. Only a text with a capital, a space and no brace counts, which
            // leaves out keys, single words and texts filled with {VALUE}.
            one.call = std::regex_match(whole, refusal) && std::regex_match(one.text, sentence) ? "refuse" : "";
        }
        // Line breaks come first: with the backslashes gone, "\n" would be left as a plain n.
        one.text = ReplacedAll(ReplacedAll(one.text, "\\n", "\n"), "\\", "");
        literals.push_back(std::move(one));
    }
    return literals;
}

std::string Joined(const std::vector<std::string>& lines) {
    std::string text;
    for (const std::string& line : lines) text += (text.empty() ? "" : "\n") + line;
    return text;
}

struct Listed {
    std::string text, place;
};
// Terms lie two levels deep, and group and term are joined by a slash. A name that is already in
// the map gets the later text and place.
void ReadTerms(const Value& language, const std::string& file, std::map<std::string, Listed>& terms) {
    if (!language["terms"].IsMap()) return;
    for (const auto& [group, texts] : language["terms"].Members())
        for (const auto& [term, text] : texts.Members()) terms[group + '/' + term] = {text.AsText(), At("content/" + file, text.line)};
}
// Of the language's own file, and of those beside it that hold one feature's.
std::map<std::string, Listed> TermsOf(const std::string& language, const Value& read) {
    std::map<std::string, Listed> terms;
    ReadTerms(read, "languages/" + language + ".yaml", terms);
    for (const std::string& part : Content::FilesIn("languages/" + language)) ReadTerms(Content::Load(part), part, terms);
    return terms;
}

const DeveloperTool list("Terms", "[WORDS]", "the game's terms (that have these words), their English and where each one shows",
                         [](const std::vector<std::string>& arguments) {
    // Only the first argument counts, in any case of letters. Without one the search is for empty
    // text, which is found in every term.
    const std::string wanted = arguments.empty() ? "" : UpperCase(arguments.front());
    const Terms terms;
    std::vector<std::string> lines;
    for (const auto& [name, term] : terms.All()) {
        if (UpperCase(name + term.english).find(wanted) == std::string::npos) continue;
        lines.push_back(name + ": " + term.english);
        for (const std::string& place : term.places) lines.push_back("    " + place);
    }
    return ToolReport{Joined(lines)};
});

const DeveloperTool check("CheckTerms", "[LANGUAGE]", "terms that English.yaml or a language lacks, has too much or says with other places",
                          [](const std::vector<std::string>& arguments) {
    const Terms terms;
    std::vector<std::string> faults;
    // The game's own faults are listed only when no language is named; then every language that
    // isn't made up is checked too.
    if (arguments.empty()) faults = terms.Faults();
    for (const Language::Offered& language : Language::All())
        if (!language.isMadeUp && (arguments.empty() || arguments.front() == language.name))
            for (std::string& fault : terms.FaultsOf(language.name)) faults.push_back(std::move(fault));
    if (faults.empty()) return ToolReport{"All " + std::to_string(terms.All().size()) + " terms are there."};
    return ToolReport{Joined(faults) + "\nA new term stands in content/languages/English.yaml, an event's in English/EVENT.yaml, and so in each language.", false};
});

}  // namespace

// A term's places are where its name stands, or its English; of one that is made from data, where its beginning does.
Terms::Terms() {
    // English comes before the readers, since both look names up in all_ to tell a known term from
    // a lacking one.
    for (const auto& [name, listed] : TermsOf("English", Content::Load("languages/English.yaml")))
        all_[name] = {listed.text, listed.place, {}};
    ReadTemplates();
    for (const char* folder : {"src", "server"}) ReadSources(folder);
    for (auto& [name, term] : all_) {
        // The part after the slash is looked up as well, for code that names the group elsewhere:
        // "PLAY" for "0_Shared/PLAY".
        const std::string own = name.substr(name.find('/') + 1);
        for (const std::string& said : {name, own})
            if (const auto found = literals_.find(said); found != literals_.end())
                term.places.insert(term.places.end(), found->second.begin(), found->second.end());
        // "9_Popups/CARDS.SET_" and a number
        for (std::size_t end = name.size(); term.places.empty() && end > name.find('/') + 2; --end)
            if (name[end - 1] == '_' || name[end - 1] == '.')
                for (const std::string& start : {name.substr(0, end), own.substr(0, end - (name.size() - own.size()))})
                    if (const auto found = literals_.find(start); found != literals_.end()) term.places = found->second;
        // By now the templates, the full literals and the beginnings have all been tried.
        if (term.places.empty()) faults_.push_back(term.listedAt + ": nothing says '" + name + "'");
        // One place can come in twice, by the full name and by the part after the slash. Sorting
        // puts equals side by side, and unique drops only neighbours.
        std::ranges::sort(term.places);
        const auto same = std::ranges::unique(term.places);
        term.places.erase(same.begin(), same.end());
    }
    std::ranges::sort(faults_);
}

// Each is built anew, since one that is loaded already says nothing more. What it uses has its own turn.
void Terms::ReadTemplates() {
    std::string file;
    // The listener refers to file, which changes with each template below, and so hears only the
    // one being built. As file is local, the listener is removed before the function returns.
    const SignalToken reading = WordsRead::Event().Add([&](const WordsRead& words) {
        if (words.file != file || words.term.starts_with(Language::kUntranslated)) return;
        const std::string name(words.term), place = At(file, words.line);
        if (const auto listed = all_.find(name); listed != all_.end()) listed->second.places.push_back(place);
        else faults_.push_back(place + ": English.yaml lacks '" + name + "': " + std::string(words.english));
    });
    for (const char* folder : {"templates", "scenes"})
        for (const auto& entry : fs::recursive_directory_iterator(Files::ContentFolder() / folder)) {
            if (entry.path().extension() != ".yaml") continue;
            const std::string name = entry.path().lexically_relative(Files::ContentFolder()).generic_string();
            // Set before Build, because the listener compares against it while the template is
            // being built.
            file = "content/" + name;
            Templates::Build(entry.path().stem(), Content::Load(name), file);
        }
    WordsRead::Event().Remove(reading);
}

void Terms::ReadSources(const std::string& folder) {
    const fs::path top = Files::ContentFolder().parent_path();
    // Written with an iterator, as only that can keep the walk out of a folder; this must happen
    // before it moves on.
    for (auto entry = fs::recursive_directory_iterator(top / folder); entry != fs::recursive_directory_iterator(); ++entry) {
        if (entry->path().filename() == "node_modules") entry.disable_recursion_pending();
        const std::string kind = entry->path().extension(), file = entry->path().lexically_relative(top).generic_string();
        const bool isServer = kind == ".js";
        if ((!isServer && kind != ".cpp" && kind != ".h") || !Language::IsTranslated(file)) continue;
        // A file that can't be read counts as empty.
        for (const Literal& one : LiteralsIn(Files::Read(entry->path()).value_or(""), isServer)) NoteLiteral(one.text, one.call, At(file, one.line));
    }
}

void Terms::NoteLiteral(const std::string& literal, const std::string& call, const std::string& place) {
    if (literal.empty()) return;
    const std::string loud = UpperCase(literal);
    // Each literal is kept under the forms a term may have: "Play" also as "PLAY", "0_Shared/PLAY"
    // and "8_Toast/PLAY". The set keeps a place from being noted twice when two forms are equal,
    // as for a literal already in capitals.
    for (const std::string& said : std::set<std::string>{literal, loud, "0_Shared/" + loud, ToastTerm(literal)})
        literals_[said].push_back(place);
    // A full term is a digit, a group and a name that doesn't end in "_", "." or "/".
    // "9_Popups/CARDS.SET_" is only a beginning, so it isn't reported as lacking.
    static const std::regex whole(R"(\d_[A-Z][a-z]+/.*[^_./])");
    const std::string term = std::regex_match(literal, whole) ? literal : TermOfCall(call, literal);
    if (!term.empty() && !all_.contains(term)) faults_.push_back(place + ": English.yaml lacks '" + term + "'");
}

std::vector<std::string> Terms::FaultsOf(const std::string& language) const {
    return FaultsIn(Content::Load("languages/" + language + ".yaml"), language);
}

std::vector<std::string> Terms::FaultsIn(const Value& read, const std::string& language) const {
    // A language lists a rule for each form but the last, so one rule means two forms. Without a
    // list there is one.
    const std::size_t forms = read["plurals"].IsList() ? read["plurals"].Items().size() + 1 : 1;
    const std::map<std::string, Listed> own = TermsOf(language, read);
    std::vector<std::string> faults;
    // A lacking term has no line in the language's file, so the fault points to the English one.
    for (const auto& [name, term] : all_)
        if (!own.contains(name)) faults.push_back(term.listedAt + ": " + language + " lacks '" + name + "': " + term.english);
    for (const auto& [name, value] : own) {
        const std::string text = value.text, place = value.place + ": '" + name + "' ";
        const auto listed = all_.find(name);
        // Without an English text there is nothing to compare, so the other checks are skipped.
        if (listed == all_.end()) {
            faults.push_back(place + "is no term of the game");
            continue;
        }
        const Marks marks = MarksOf(text), english = MarksOf(listed->second.english);
        // Only the first of these three faults is told, so an empty text isn't also blamed for its
        // missing places and tags.
        if (text.empty()) faults.push_back(place + "has no words");
        else if (marks.places != english.places) faults.push_back(place + "has other places than the English: " + listed->second.english);
        else if (marks.tags != english.tags) faults.push_back(place + "has other tags than the English: " + listed->second.english);
        // Separate from the chain above, so a wrong number of forms is told beside another fault.
        // The set gives each wrong number once per term.
        for (const std::size_t count : FormsIn(text))
            if (count != forms) faults.push_back(place + "has " + std::to_string(count) + " forms of a counted word, not " + std::to_string(forms));
    }
    return faults;
}

}  // namespace talmo
