#pragma once
// Makes and looks through the recorded ways of the table that ships.
#include <filesystem>

#include "engine/script/developer_tool.h"
#include "events/pinball/table/path_data.h"

namespace talmo::PathRecorder {

TableShape TableThatShips();
std::string Record(const std::filesystem::path& folder);  // in place of what is there; how many there are of each value
ToolReport ValidateRecords(const std::filesystem::path& folder);

}  // namespace talmo::PathRecorder
