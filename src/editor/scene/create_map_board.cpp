/*
 * Keeps the scene in step with the edited document. On each late update the shown tiles, brush,
 * markers and groups are matched with what the document and the selection say, so editing code
 * changes only those and never the objects. Objects come from a pool and must go back to it when
 * they are no longer shown. The questions about groups use two sources: GroupsIn reads the
 * document, while GroupAt and OverlappingGroups work on the shown items and so see the state of
 * the last update.
 */
#include "editor/scene/create_map_board.h"

#include "editor/document/editor_items.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "gameplay/hole/growth.h"

namespace talmo {

DESCRIBE(CreateMapBoard)

namespace {

// A lift that keeps flat marks from flickering against the ground. Markers and frames use it once,
// the brush twice and the selection three times, so they also stay apart from each other.
constexpr float kAboveGround = 0.01f;

void Tint(GameObject& object, float alpha) {
    for (Renderer* renderer : object.GetComponentsInChildren<Renderer>(true)) renderer->tint.a = alpha;
}

}  // namespace

GameObject* ObjectPool::Spawn(GameObject& original, GameObject& parent) {
    // Idle copies are kept by the address of their original. A reused copy still has the place,
    // scale and tint of its last use, so the caller must set what it depends on. `parent` counts
    // only for a new copy.
    auto& idle = idle_[&original];
    if (!idle.empty()) {
        GameObject* copy = idle.back();
        idle.pop_back();
        copy->SetActive(true);
        return copy;
    }
    GameObject* copy = Instantiate(original, &parent);
    originals_[copy] = &original;
    return copy;
}

void ObjectPool::DeSpawn(GameObject& copy) {
    copy.SetActive(false);
    // Only objects made by this pool can come back; for others at() throws.
    idle_[originals_.at(&copy)].push_back(&copy);
}

// --- Questions ------------------------------------------------------------------------------------

std::optional<Vec3> CreateMapBoard::GroundAt(Vec2 screen) const { return cam->ScreenRay(screen).AtHeight(0); }

CreateMapBoard::Group CreateMapBoard::GroupAt(Vec2 screen) const {
    const Ray ray = cam->ScreenRay(screen);
    const auto hit = Physics::CastRay(ray.origin, ray.direction, cam->farDistance, Layers::Mask(Layers::Number("Normal")));
    const auto* item = hit ? hit->collider->GetComponentInParent<ItemInGame>() : nullptr;
    // The item under the pointer is looked up among the shown groups. The held group is skipped,
    // as it would otherwise hide what lies beneath it. Without a hit the result is null.
    for (const auto& [key, shown] : groups_)
        if (item && shown.group != holder_ && std::ranges::find(shown.items, item, &Ref<ItemInGame>::Get) != shown.items.end())
            return shown.group;
    return nullptr;
}

std::vector<CreateMapBoard::Group> CreateMapBoard::GroupsIn(Vec3 corner, Vec3 opposite) const {
    // The corners may come in any order: (3, 0, 1) and (1, 0, 4) give a low of (1, 0, 1) and a
    // high of (3, 0, 4).
    const Vec3 low = glm::min(corner, opposite), high = glm::max(corner, opposite);
    std::vector<Group> found;
    for (const Group& group : CreateMapData::Instance().Groups())
        if (group->IsGroupEnable && std::ranges::any_of(group->ItemInGamesList(), [&](const ItemTransformData& item) { return item.IsInRangeXZ(low, high); }))
            found.push_back(group);
    return found;
}

std::vector<CreateMapBoard::Group> CreateMapBoard::OverlappingGroups() const {
    // Maps each shown item to its group. The held group is left out, so its items are ignored as
    // neighbours below.
    std::unordered_map<const ItemInGame*, const CreateMapGroup*> owners;
    for (const auto& [key, shown] : groups_)
        for (const auto& item : shown.items)
            if (shown.group != holder_) owners[item] = key;
    const auto pose = [](const Collider& collider) {
        return Physics::Pose{collider.Owner().Position(), collider.Owner().Rotation()};
    };
    const auto overlaps = [&](ItemInGame& item, const CreateMapGroup* group) {
        for (const auto& collider : item.CollidersList()) {
            const Bounds bounds = collider->WorldBounds();
            // First a rough search with the collider's world box, which takes half sizes and no
            // turn, then the exact test with Penetration. Only colliders on the item's own layer
            // are found.
            for (Collider* other : Physics::OverlapBox(bounds.Center(), bounds.Size() * 0.5f, Quat(1, 0, 0, 0), Layers::Mask(item.Owner().layer))) {
                const auto owner = owners.find(other->GetComponentInParent<ItemInGame>());
                // Skips colliders that belong to no shown item, and those of the same group, whose
                // items may touch each other.
                if (owner == owners.end() || owner->second == group) continue;
                const auto found = Physics::Penetration(*collider, pose(*collider), *other, pose(*other));
                if (!found) continue;
                Log::Error("Overlap với: " + other->Owner().name + ", depth: " + std::to_string(found->depth));
                return true;
            }
        }
        return false;
    };
    std::vector<Group> found;
    // Each group is tested against the others, so both sides of an overlap can end up in the
    // result.
    for (const Group& group : CreateMapData::Instance().Groups()) {
        const auto shown = groups_.find(group.get());
        if (shown != groups_.end() && std::ranges::any_of(shown->second.items, [&](const auto& item) { return overlaps(*item, group.get()); }))
            found.push_back(group);
    }
    return found;
}

// --- Following the document -----------------------------------------------------------------------

void CreateMapBoard::OnLateUpdate() {
    if (std::exchange(changes_, CreateMapData::Instance().Changes()) != changes_) FollowTiles();
    FollowTileHolder();
    FollowMarkers();
    FollowGroups();
    ShowHole();
}

void CreateMapBoard::FollowTiles() {
    const CreateMapData::Tiles& wanted = CreateMapData::Instance().MapTiles();
    // First, tiles that are gone or differ are given back and forgotten. The second loop then
    // makes whatever is missing, so a changed tile is simply made anew, and an equal one keeps its
    // object.
    for (auto shown = tiles_.begin(); shown != tiles_.end();) {
        const auto tile = wanted.find(shown->first);
        if (tile != wanted.end() && tile->second == shown->second.data) {
            ++shown;
            continue;
        }
        if (shown->second.object) pool_.DeSpawn(*shown->second.object);
        shown = tiles_.erase(shown);
    }
    for (const auto& [cell, tile] : wanted) {
        // The entry is made before the template is looked up. A tile without a template is thus
        // remembered with no object, and isn't tried again until it changes.
        const auto [shown, isNew] = tiles_.try_emplace(cell, ShownTile{tile, nullptr});
        if (!isNew) continue;
        GameObject* original = EditorItems::TemplateOf(tile.id);
        if (!original) continue;
        shown->second.object = pool_.Spawn(*original, Owner());
        shown->second.object->SetPosition(tile.GetPos(0));
        shown->second.object->SetEuler(tile.GetRotateEuler());
    }
}

// The brush: a tile, or the marker that it would leave.
void CreateMapBoard::FollowTileHolder() {
    // The brush is given back and taken again on each update, which also covers a change of its
    // kind or id. The pool makes this cheap.
    if (shownTileHolder_) pool_.DeSpawn(*shownTileHolder_);
    shownTileHolder_ = nullptr;
    if (!tileHolder_) return;
    const TileEditType kind = CreateMapSelection::Instance().GetTileEditType();
    GameObject* original = kind == TileEditType::CoinMap     ? coinMarker.Get()
                           : kind == TileEditType::EventItem ? eventMarker.Get()
                                                             : EditorItems::TemplateOf(tileHolder_->id);
    if (!original) return;
    shownTileHolder_ = pool_.Spawn(*original, Owner());
    shownTileHolder_->SetPosition(tileHolder_->GetPos(kAboveGround * 2));
    shownTileHolder_->SetEuler(tileHolder_->GetRotateEuler());
}

void CreateMapBoard::FollowMarkers() {
    for (const auto& marker : std::exchange(markers_, {})) pool_.DeSpawn(*marker);
    if (!CreateMapSelection::Instance().ShowRrTiles) return;
    const Editor_LevelMapData& level = CreateMapData::Instance().level;
    for (const auto& [cells, original] : {std::pair(&level.coinTiles, coinMarker), std::pair(&level.evenItemTiles, eventMarker)})
        for (const Vec3Int& cell : *cells) {
            markers_.push_back(pool_.Spawn(*original, Owner()));
            // The cell's own y is ignored. With a tile size of 2, cell x = 3 stands at 6.
            markers_.back()->SetPosition(Vec3(cell.x, 0, cell.z) * level.tileSize + Vec3(0, kAboveGround, 0));
        }
}

void CreateMapBoard::FollowGroups() {
    const CreateMapSelection& selection = CreateMapSelection::Instance();
    std::vector<Group> wanted = CreateMapData::Instance().Groups();
    if (holder_) wanted.push_back(holder_);
    for (const Group& group : wanted) {
        ShownGroup& shown = groups_[group.get()];
        // Holding the group keeps it alive as long as its entry exists, so its address, which is
        // the key, can't pass to another group in the meantime.
        shown.group = group;
        Follow(shown, group->IsGroupEnable, group == holder_ ? 0.6f : 1);
        ShowFrame(shown, selection.EditTypeOf(*group) != ItemGroupEditType::None || selection.IsGrouping(*group));
    }
    // Every wanted group has an entry by now, so equal sizes mean that no entry is left over and
    // the search can be skipped.
    if (groups_.size() == wanted.size()) return;
    for (auto entry = groups_.begin(); entry != groups_.end();) {
        ShownGroup& shown = entry->second;
        if (std::ranges::find(wanted, shown.group) != wanted.end()) {
            ++entry;
            continue;
        }
        // The items and the frame go back to the pool before the entry is erased; otherwise they
        // would stay in the scene with nothing pointing to them.
        Follow(shown, false, 1);
        ShowFrame(shown, false);
        entry = groups_.erase(entry);
    }
}

void CreateMapBoard::Follow(ShownGroup& shown, bool visible, float alpha) {
    // A hidden group counts as -2 instead of its own change count, so both hiding and showing it
    // again get past the early return. This relies on Changes() never giving -2.
    const int changes = visible ? shown.group->Changes() : -2;
    if (std::exchange(shown.changes, changes) == changes) return;
    static const std::vector<ItemTransformData> kNone;
    const std::vector<ItemTransformData>& wanted = visible ? shown.group->ItemInGamesList() : kNone;
    const auto release = [&](Ref<ItemInGame>& item) { pool_.DeSpawn(item->Owner()); };
    while (shown.items.size() > wanted.size()) {
        release(shown.items.back());
        shown.items.pop_back();
    }
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        // Each id must have a template here, since the result is dereferenced at once.
        GameObject& original = *EditorItems::TemplateOf(wanted[i].id);
        const bool isThere = i < shown.items.size();
        // Item i is reused only if it was copied from the same original. Otherwise it is released,
        // and the new one takes the same index below, so shown items stay in the order of the
        // group's list.
        if (isThere && !pool_.IsCopyOf(shown.items[i]->Owner(), original)) release(shown.items[i]);
        else if (isThere) {
            GameObject& object = shown.items[i]->Owner();
            object.SetPosition(wanted[i].GetPos());
            object.SetEuler(wanted[i].GetRotationEuler());
            object.SetLocalScale(wanted[i].GetScale());
            continue;
        }
        GameObject& object = *pool_.Spawn(original, Owner());
        object.SetPosition(wanted[i].GetPos());
        object.SetEuler(wanted[i].GetRotationEuler());
        object.SetLocalScale(wanted[i].GetScale());
        // A copy from the pool may still have the 0.6 of a held group, so the alpha is set
        // whenever one is taken, even when it is 1.
        Tint(object, alpha);
        auto* item = object.GetComponent<ItemInGame>();
        // Kinematic, so that physics doesn't push the item away from where the document has it.
        item->SetRigidbodyKinematic(true);
        if (isThere) shown.items[i] = item;
        else shown.items.push_back(item);
    }
}

// --- Marks ----------------------------------------------------------------------------------------

void CreateMapBoard::ShowFrame(ShownGroup& shown, bool framed) {
    // Reads shown.items, so Follow must have run before for this group.
    framed = framed && shown.group->IsGroupEnable && !shown.items.empty();
    if (!framed) {
        if (shown.frame) pool_.DeSpawn(*shown.frame);
        shown.frame = nullptr;
        return;
    }
    if (!shown.frame) shown.frame = pool_.Spawn(*frame, Owner());
    // Starts the wrong way round, so that the first item sets both corners. There is at least one,
    // as groups without items have returned above.
    Vec3 low(1e9f), high(-1e9f);
    for (const ItemTransformData& item : shown.group->ItemInGamesList()) {
        low = glm::min(low, item.GetPos());
        high = glm::max(high, item.GetPos());
    }
    constexpr float kRoom = 0.45f;  // around the items' middles
    const Vec3 middle = (low + high) * 0.5f;
    shown.frame->SetPosition({middle.x, kAboveGround, middle.z});
    float radius = 0;
    for (const ItemTransformData& item : shown.group->ItemInGamesList())
        radius = std::max(radius, glm::distance(Vec2(item.GetPos().x, item.GetPos().z), Vec2(middle.x, middle.z)));
    // The frame is sized by its diameter: items at x = 0 and x = 2 have their middle at 1 and a
    // radius of 1, so the scale is (1 + 0.45) * 2 = 2.9.
    shown.frame->SetLocalScale((radius + kRoom) * 2);
}

void CreateMapBoard::ShowSelection(const std::optional<std::pair<Vec3, Vec3>>& corners) {
    selection->SetActive(corners.has_value());
    if (!corners) return;
    const auto& [a, b] = *corners;
    selection->SetPosition((a + b) * 0.5f + Vec3(0, kAboveGround * 3, 0));
    // The corners come as they were dragged, in any order, so the sides need abs to stay positive.
    selection->SetLocalScale({std::abs(a.x - b.x), 1, std::abs(a.z - b.z)});
}

void CreateMapBoard::ShowHole() {
    hole->SetActive(ShowsHole);
    // Set on each update, so a new start level shows at once in the size of the hole.
    hole->SetLocalScale(ZaduConfig::GetScaleByLevel(CreateMapData::Instance().level.startLevel));
}

}  // namespace talmo
