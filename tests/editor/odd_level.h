#pragma once
// Opens a text as a level file, the way the editor, its tools and the game do. The first letter says which kind:
// e the editor's own, 1 and 0 the game's newer and older ones. Whatever it holds, nothing may break.
#include <string_view>

#include "editor/document/create_map_data.h"
#include "foundation/codec/json_compress.h"

inline void OpenOddLevel(std::string_view input) {
    using namespace talmo;
    if (input.empty()) return;
    const std::string text = JsonCompress::Compress(std::string(input.substr(1)));
    std::shared_ptr<LevelMapDataBase> level;
    if (input[0] == 'e') {
        const auto saved = Editor_LevelMapData::FromText(text);
        if (!saved) return;
        CreateMapData data;
        data.Load(*saved);
        data.FindFault();
        data.RefreshRequireDic();
        data.NormalizeTiles("4");
        data.GenEditorLevel();
        data.GenLevelMapData();
        level = std::make_shared<LevelMapDataVer1>(data.GenLevelMapDataVer1());
    } else if (input[0] == '1') {
        level = LevelMapDataVer1::FromText(text);
    } else if (auto older = std::make_shared<LevelMapData>(); !Json::Read(input.substr(1), *older) && older->FindDamage().empty()) {
        level = older;
    }
    if (!level) return;
    level->GetItems();
    level->GetItemAmountDic();
    level->FindFault();
}
