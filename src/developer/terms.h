#pragma once
// All terms of the game, and who says them.
#include <map>
#include <string>
#include <vector>

namespace talmo {

class Value;

struct Term {
    std::string english;
    std::string listedAt;             // "content/languages/English.yaml:12"
    std::vector<std::string> places;  // "templates/Popups/Win Popup.yaml:12"
};

class Terms {
public:
    Terms();  // reads all templates, and the code's own words from its sources

    const std::map<std::string, Term>& All() const { return all_; }
    // What English.yaml lacks or has too much.
    const std::vector<std::string>& Faults() const { return faults_; }
    std::vector<std::string> FaultsOf(const std::string& language) const;
    std::vector<std::string> FaultsIn(const Value& language, const std::string& name) const;

private:
    void ReadTemplates();
    void ReadSources(const std::string& folder);
    void NoteLiteral(const std::string& literal, const std::string& call, const std::string& place);

    std::map<std::string, Term> all_;
    std::map<std::string, std::vector<std::string>> literals_;
    std::vector<std::string> faults_;
};

}  // namespace talmo
