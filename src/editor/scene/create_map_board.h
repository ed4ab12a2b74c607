#pragma once
// Shows the edited level as it is at the end of each frame.
#include <map>
#include <unordered_map>

#include "editor/document/create_map_selection.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderers.h"
#include "foundation/singletons/singleton.h"
#include "level/board/item_in_game.h"

namespace talmo {

// Objects that are used again, by the template that they were made from.
class ObjectPool {
public:
    GameObject* Spawn(GameObject& original, GameObject& parent);
    void DeSpawn(GameObject& copy);
    bool IsCopyOf(const GameObject& copy, const GameObject& original) const { return originals_.at(&copy) == &original; }

private:
    std::map<const GameObject*, std::vector<Ref<GameObject>>> idle_;
    std::unordered_map<const GameObject*, const GameObject*> originals_;
};

class CreateMapBoard : public Singleton<CreateMapBoard> {
    COMPONENT(CreateMapBoard, Singleton<CreateMapBoard>);
    FIELD(Ref<Camera>, cam);
    FIELD(Ref<GameObject>, coinMarker);   // templates
    FIELD(Ref<GameObject>, eventMarker);
    FIELD(Ref<GameObject>, frame);        // below each group that is edited or in the grouping
    FIELD(Ref<GameObject>, selection);    // the frame that the mouse draws, 1 x 1
    FIELD(Ref<GameObject>, hole);         // where it starts
    FIELD(Ref<GameObject>, centerPoint);  // marks the middle of the ground

    using Group = CreateMapData::Group;

    std::optional<Vec3> GroundAt(Vec2 screen) const;
    Group GroupAt(Vec2 screen) const;              // whose item shows there; null when none does
    std::vector<Group> GroupsIn(Vec3 corner, Vec3 opposite) const;  // with an item on that part of the ground
    std::vector<Group> OverlappingGroups() const;  // with an item that stands in one of another group
    struct Overlaps {
        int changes = -1;  // of the level, when it was checked
        std::size_t groups = 0;
    } overlaps;

    // What the brush would lay there; null: nothing.
    void ShowHolder(std::shared_ptr<CreateMapGroup> holder) { holder_ = std::move(holder); }
    void ShowTileHolder(const std::optional<Editor_MapTileData>& tile) { tileHolder_ = tile; }
    void ShowSelection(const std::optional<std::pair<Vec3, Vec3>>& corners);
    bool ShowsHole = true;

protected:
    void OnLateUpdate() override;

private:
    struct ShownGroup {
        std::shared_ptr<CreateMapGroup> group;
        int changes = -1;
        std::vector<Ref<ItemInGame>> items;
        Ref<GameObject> frame;
    };
    struct ShownTile {
        Editor_MapTileData data;
        Ref<GameObject> object;
    };
    using ShownTiles = std::map<Editor_TilePosData, ShownTile>;

    void FollowTiles();
    void FollowTileHolder();
    void FollowMarkers();
    void FollowGroups();
    void Follow(ShownGroup& shown, bool visible, float alpha);
    void ShowFrame(ShownGroup& shown, bool framed);
    void ShowHole();

    ObjectPool pool_;
    ShownTiles tiles_;
    std::vector<Ref<GameObject>> markers_;
    std::unordered_map<const CreateMapGroup*, ShownGroup> groups_;
    std::shared_ptr<CreateMapGroup> holder_;
    std::optional<Editor_MapTileData> tileHolder_;
    Ref<GameObject> shownTileHolder_;
    int changes_ = -1;
};

}  // namespace talmo
