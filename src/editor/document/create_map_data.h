#pragma once
// The level that is being edited. Views compare `Changes` with what they showed last.
#include <map>
#include <memory>

#include "editor/document/create_map_group.h"
#include "foundation/singletons/singleton_object.h"
#include "level/map/level_map_data.h"

namespace talmo {

ENUM(TileEditType, TileMap = 0, CoinMap = 1, EventItem = 2)

// It outlives the editor's scene, so that a test play loses nothing.
class CreateMapData : public SingletonObject<CreateMapData> {
public:
    using Tiles = std::map<Editor_TilePosData, Editor_MapTileData>;
    using Group = std::shared_ptr<CreateMapGroup>;

    CreateMapData();

    // Times, coins, objectives and markers. Its tiles and groups are worked on below; they join it when it is saved.
    Editor_LevelMapData level;
    void Touch() { ++changes_; }  // after a change in it
    int Changes() const { return changes_; }

    std::string LevelInput;                   // the level that the designer names
    std::optional<std::string> CachedEditingLevel;  // the one that was loaded or saved; saving goes there

    // --- Tiles and markers
    const Tiles& MapTiles() const { return mapTileDictionary_; }
    void SetNewTile(const Editor_MapTileData& tile);  // in place of what lies there
    void RemoveTile(Editor_TilePosData cell);
    std::vector<Vec3Int>& Markers(TileEditType kind);
    void SetNewRrTile(TileEditType kind, Editor_TilePosData cell);
    void RemoveRrTile(TileEditType kind, Editor_TilePosData cell);
    // Gives the rim its edges and corners; what is one tile wide goes. New tiles take the theme.
    void NormalizeTiles(const std::string& theme);
    void FillInnerBlankTiles(const std::string& id);  // holes in the board

    // --- Groups, in the order of their rows
    const std::vector<Group>& Groups() const { return groups_; }
    Group CreateNewGroup(std::shared_ptr<ItemGroupDataBase> data, const CreateMapGroup* after = nullptr);
    void AddGroupData(Group group, const CreateMapGroup* after = nullptr);  // null: at the end
    void DestroyGroup(const CreateMapGroup& group);
    void MoveToTop(const CreateMapGroup& group);

    void ClearAll();
    void Translate(float x, float z);  // what lies in tiles moves by whole ones
    bool IsEmptyMapCurrent() const { return mapTileDictionary_.empty() && groups_.empty(); }

    // --- Objectives
    // One for each kind on the board, in its order; what is gone from the board is no longer asked for. Ids that
    // differ only in their suffix are one kind.
    std::vector<Editor_ItemRequire> RefreshRequireDic();
    void SetRequire(const std::string& id, int amount);

    // --- Files
    Editor_LevelMapData GenEditorLevel() const;
    LevelMapDataVer1 GenLevelMapDataVer1() const;
    LevelMapData GenLevelMapData() const;
    void Load(const Editor_LevelMapData& saved);

    // What keeps the level from being saved, in words for the designer; empty when nothing does.
    std::string FindFault() const;
    bool SaveData(const std::string& level) const;  // false when a file could not be written
    bool IsCurrentDataSameAsLevel(const std::string& level) const;
    bool IsSaved() const;  // or there is nothing to save

    // What the editor stored, or what the game ships. Null, with a log line, when there is none or it doesn't read.
    static std::shared_ptr<Editor_LevelMapData> LoadEditorData(const std::string& level);
    static bool HasEditorData(const std::string& level);
    static std::shared_ptr<LevelMapDataBase> LoadMapData(int level, int version);
    static bool IsLevelName(const std::string& text);  // one that may become part of a file's name

private:
    std::string FindShortObjective() const;
    int CountItemsOffBoard() const;

    Tiles mapTileDictionary_;
    std::vector<Group> groups_;
    int changes_ = 0;
};

}  // namespace talmo
