#pragma once
// Whether the food on the board lets the hole grow through the levels of food that it meets.
#include <map>

#include "editor/document/create_map_data.h"

namespace talmo {

struct ExperienceCheck {
    explicit ExperienceCheck(const CreateMapData& data);

    int total = 0;    // of the food
    int reached = 0;  // with the points that the hole starts with
    struct Row {
        int level;    // of food
        int has, needed;  // of the step that makes the hole large enough for it
        int missing;  // 0: enough
        std::string Text() const;
    };
    std::vector<Row> rows;
    int CountShort() const;
    bool CheckValidMap() const;  // whether each level of food leads on to the next one; the log tells which don't
};

}  // namespace talmo
