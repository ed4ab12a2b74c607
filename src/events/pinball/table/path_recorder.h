#pragma once
// Makes and looks through the recorded ways of the table that ships.
#include <filesystem>

#include "events/pinball/table/path_data.h"

namespace talmo::PathRecorder {

TableShape TableThatShips();
std::string Record(const std::filesystem::path& folder);  // in place of what is there; how many there are of each value

struct Check {
    std::string text;
    bool isSound = true;
};
Check ValidateRecords(const std::filesystem::path& folder);

}  // namespace talmo::PathRecorder
