/*
 * Writes the transforms of the items in the groups on the editor's board as JSON, and below an
 * empty line the same JSON once more in compressed form.
 */
#include "editor/checks/level_tool.h"
#include "editor/document/shape_export.h"
#include "foundation/codec/json_compress.h"

namespace talmo {
namespace {

const LevelTool genLevelDataStr("GenLevelDataStr", "the places of all items on the editor's board, plain and packed", [](const ToolInput&) {
    const ShapeData board = ShapeExport::MakeShape("", CreateMapData::Instance().Groups(), Vec3(0));
    const std::string json = Json::Write(board.itemTransformDataDic);
    return ToolReport{json + "\n\n" + JsonCompress::Compress(json)};
});

}  // namespace
}  // namespace talmo
