/*
 * Answers which items look like a given one, from a fixed table of number groups per theme. The
 * table is expanded to full item ids on the first lookup and then kept unchanged, so returned
 * pointers hold for the rest of the run. A lookup goes from the item's theme to a place in the
 * table and then searches that theme's groups in order.
 */
#include "gameplay/difficulty/same_same_item.h"

#include <algorithm>
#include <array>

#include "data/ids/data_service.h"
#include "foundation/text/split.h"

namespace talmo::SameSameItem {
namespace {

struct Theme {
    const char* suffix;
    const char* groups;  // by the items' numbers
};

// The order matters: a theme's place is its number modulo 1000, so 1002 stands at 2 and 1003 at 3.
// Semicolons part groups, commas numbers. A number may stand in two groups, and the first wins: 3
// of theme 1002 finds the group starting with 0, while 10 finds the one starting with 3.
constexpr std::array<Theme, 5> kThemes = {{
    {"0", "1,2,6,9,11,76,73;3,15,70,10,14,69,71;4,5,13;7,8,20,68,74,75;12;16,18;17,19;21,23,30,60,88,89;24,25;"
          "27,32,57,90;29,56;33,82,58,64,83;38,40;41,48,93;42,46,47,49,50,51,52,53;54,55,91;61,62;66,67;78,79;80,81;"
          "84,85"},
    {"1", "0,13,15;1,2,20;4,5;14,71;17,18,19;23,33,54;24,25,30,34;26,27,55,56,89;28,60,90;35,38,40,80;36,37;"
          "41,42,59,92;43,44,45;46,47,49,51;48,50,52,53,78,95;57,62,64;58,61,66,67;65,72;79,81;88,91;93,94"},
    {"1002", "0,1,2,3,12,13,14,20,68,69;3,10,15,17,18;6,8,9,11,16,19,76;"
             "21,23,24,25,28,29,30,32,33,34,54,55,56,57,58,60,61,62,64,65,66,67,72;26,27;35,36,37;"
             "41,46,47,48,49,50,59;43,44;51,52,53;70,71,73,74,75;78,79;80,81;83,84,85;88,89,90,91;92,93,94,95"},
    {"1003", "0,2;3,4,5,6,7;8,9,10,11;12,14,16,18;13,15,17,19;20,68,70,71,82;21,23,30;24,25;26,28;27,29;32,60;33,34;"
             "35,36;37,38,40,86;41,42,46,47,59;43,44,45;48,49;50,51,52,53;54,55,56,57;58,72;61,62,64;66,67;"
             "73,74,75,76;78,79;84,85;88,89;90,91;92,93,94,95"},
    {"4", "0,6,7,11;1,3,9,10,20,68,74;2,14;4,5;8,13,76;12,70,71,73,75,82;16,17,18,19;21,23,24,25,27,28,30;26,32;"
          "33,34,66,67,72,88,89;35,38;36,37;40,41,42;43,45;46,48,49,59;54,55,56,57,58,60;61,62,64,77;78,79;80,81;"
          "84,85;90,91;94,95"},
}};

using Groups = std::vector<std::vector<std::string>>;

// Number 21 under suffix 1002 becomes "f.21.1002". The result keeps the order of kThemes, on which
// the lookup relies.
std::array<Groups, kThemes.size()> ReadAll() {
    std::array<Groups, kThemes.size()> all;
    for (std::size_t theme = 0; theme < kThemes.size(); ++theme) {
        for (std::string_view group : Split(kThemes[theme].groups, ';')) {
            std::vector<std::string>& ids = all[theme].emplace_back();
            for (std::string_view number : Split(group, ','))
                ids.push_back("f." + std::string(number) + "." + kThemes[theme].suffix);
        }
    }
    return all;
}

}  // namespace

const std::vector<std::string>* GetSameList(std::string_view itemId) {
    static const std::array<Groups, kThemes.size()> SameSameDictionary = ReadAll();
    bool ok = false;
    const int theme = DataService::GetItemThemeIntFasterNotSafe(itemId, ok) % 1000;
    // The remainder of a negative number is negative in C++, hence the lower check.
    if (!ok || theme < 0 || theme >= int(SameSameDictionary.size())) return nullptr;
    // Whole ids are compared, so a theme that merely folds to the same place finds nothing. The
    // group returned contains the item itself.
    for (const auto& group : SameSameDictionary[std::size_t(theme)])
        if (std::ranges::find(group, itemId) != group.end()) return &group;
    return nullptr;
}

}  // namespace talmo::SameSameItem
