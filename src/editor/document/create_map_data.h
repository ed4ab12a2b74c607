#pragma once
// The level that is being edited. Views compare `Changes` with what they showed last.
#include <map>
#include <memory>

#include "editor/document/create_map_group.h"
#include "engine/core/signal.h"
#include "foundation/singletons/singleton_object.h"
#include "level/map/level_map_data.h"

namespace talmo {

ENUM(TileEditType, TileMap = 0, CoinMap = 1, EventItem = 2)

// It outlives the editor's scene, so that a test play loses nothing.
class CreateMapData : public SingletonObject<CreateMapData> {
public:
    using Tiles = std::map<Editor_TilePosData, Editor_MapTileData>;
    using Group = std::shared_ptr<CreateMapGroup>;
    using GroupData = std::shared_ptr<ItemGroupDataBase>;

    CreateMapData();

    // Times, coins, objectives and markers. Its tiles and groups are worked on below; they join it when it is saved.
    Editor_LevelMapData level;
    void Touch() { ++changes_; }  // after a change in it
    int Changes() const { return changes_; }

    // A level that its readers refuse is lost. What the designer places, changes or moves they are asked about first, and
    // about no more than that. Where they would refuse, all stays as it was, the answer is false or empty, and this says why.
    static inline Signal<const std::string&> refused;

    std::string LevelInput;                   // the level that the designer names
    std::optional<std::string> CachedEditingLevel;  // the one that was loaded or saved; saving goes there

    // --- Tiles and markers
    const Tiles& MapTiles() const { return mapTileDictionary_; }
    bool HasPlaceFor(Editor_TilePosData cell) const;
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
    Group CreateNewGroup(GroupData data, const CreateMapGroup* after = nullptr);  // null: at the end
    std::vector<Group> Place(const std::vector<GroupData>& data, const CreateMapGroup* after = nullptr);
    bool Change(CreateMapGroup& group, const std::function<void(ItemGroupDataBase&)>& change);
    bool Move(const std::vector<Group>& groups, Vec3 way);
    void DestroyGroup(const CreateMapGroup& group);
    void MoveToTop(const CreateMapGroup& group);

    void ClearAll();
    bool Translate(float x, float z);  // what lies in tiles moves by whole ones
    bool IsEmptyMapCurrent() const { return mapTileDictionary_.empty() && groups_.empty(); }

    // --- Numbers and objectives
    bool SetNumber(int& number, int wanted);  // one of `level`
    // One for each kind that groups have, in their order, and then what is asked for without a group. Ids that differ
    // only in their suffix are one kind.
    std::vector<Editor_ItemRequire> Objectives() const;
    std::vector<Editor_ItemRequire> RefreshRequireDic();  // what has no group is no longer asked for
    void SetRequire(const std::string& id, int amount);

    // --- Files
    Editor_LevelMapData GenEditorLevel() const;
    LevelMapDataVer1 GenLevelMapDataVer1() const;
    LevelMapData GenLevelMapData() const;
    void Load(const Editor_LevelMapData& saved);

    // What keeps the level from being saved, in words for the designer; empty when nothing does.
    std::string FindFault() const;
    std::string SaveData(const std::string& level) const;  // the same; the old files stand then
    bool IsCurrentDataSameAsLevel(const std::string& level) const;
    bool IsSaved() const;  // or there is nothing to save

    // What the editor stored, or what the game ships. Null, with a log line, when there is none or it doesn't read.
    static std::shared_ptr<Editor_LevelMapData> LoadEditorData(const std::string& level);
    static bool HasEditorData(const std::string& level);
    static std::shared_ptr<LevelMapDataBase> LoadMapData(int level, int version);
    static bool IsLevelName(const std::string& text);  // one that may become part of a file's name

private:
    static bool Refuse(const std::string& damage);  // false when there is none
    std::string FindDamage(const std::vector<GroupData>& added, const CreateMapGroup* inPlaceOf = nullptr) const;
    Dict<int> CountKinds() const;
    std::string FindShortObjective() const;
    int CountItemsOffBoard() const;

    Tiles mapTileDictionary_;
    std::vector<Group> groups_;
    int changes_ = 0;
};

}  // namespace talmo
