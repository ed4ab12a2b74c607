// Makes what the game reads of levels, from the texts in content/levels and content/presets: make_levels CONTENT OUTPUT
// For each level the game gets its file of version 1, the editor its own, and older games the one of version 0.
//
//     make_levels --text FILE     prints an editor's file as such a text
#include <cstdio>
#include <filesystem>
#include <iostream>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "foundation/codec/json_extension.h"
#include "level/map/create_map_service.h"
#include "level/map/level_forms.h"
#include "level/map/level_text.h"
#include "tools/levels/presets.h"

namespace fs = std::filesystem;
using namespace talmo;

namespace {

void Save(const fs::path& file, const std::string& json) {
    if (!Files::Replace(file, JsonCompress::Compress(json), false)) throw std::runtime_error("cannot write " + file.string());
}

void MakeLevel(const fs::path& output, const fs::path& text) {
    const std::string file = ("levels" / text).string();
    const LevelMapDataVer1 level = LevelText::Read(Content::Load(file), "content/" + file);
    Save(output / fs::path(text).replace_extension(".txt"), Json::Write(level, JsonExtension::JsonWriteRoundFloatSettings));
    const std::string name = text.stem().string(), mark = "1Lvl_";
    if (!name.starts_with(mark)) return;  // coin maps go by names of their own
    const std::string number = name.substr(mark.size());
    const Editor_LevelMapData editors = LevelForms::ToEditor(level);
    Save(output / CreateMapService::NormalizeLevelTextName(number, 0, true), Json::Write(LevelForms::ToVersion0(editors)));
    Save(output / CreateMapService::NormalizeELevelTextName(number, 0, true), Json::Write(editors));
}

void PrintText(const fs::path& file) {
    const auto level = Editor_LevelMapData::FromText(Files::Read(file).value_or(""));
    if (!level) throw std::runtime_error(file.string() + " is no editor's file");
    std::cout << LevelText::Write(*level);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return std::fputs("usage: make_levels CONTENT OUTPUT | --text FILE\n", stderr), 2;
    try {
        if (arguments[1] == std::string_view("--text")) return PrintText(arguments[2]), 0;
        const fs::path levels = fs::path(arguments[1]) / "levels", output = arguments[2];
        for (const auto& entry : fs::recursive_directory_iterator(levels))
            if (entry.is_regular_file()) MakeLevel(output / "resources", entry.path().lexically_relative(levels));
        MakePresets(output / "bundles" / "presets", Content::Load("bundles/index.yaml"));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
