/*
 * Enters two tools that hand the same folder of pinball paths to PathRecorder, one to record and
 * one to check; neither looks at the folder or items it is given.
 */
#include "editor/checks/developer_tool.h"
#include "engine/core/files.h"
#include "events/pinball/table/path_recorder.h"
namespace talmo { namespace {
const DeveloperTool record("RecordPaths", "new ways for the pinball table", [](const ToolInput&) { return ToolReport{PathRecorder::Record(Files::ContentFolder() / "resources/PinBallPath")}; });
const DeveloperTool check("ValidateRecords", "whether the recorded ways fit the pinball table", [](const ToolInput&) { auto c = PathRecorder::ValidateRecords(Files::ContentFolder() / "resources/PinBallPath"); return ToolReport{c.text, c.isSound}; });
}}
