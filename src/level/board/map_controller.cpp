/*
 * Moves a level from pending lists into the scene as the view reaches it. InitDataHandler has to
 * run first, since both spawning methods read the handler it builds. IEPreloadAssets fills the
 * first view over several frames, and CheckAndSpawnObjects later adds in one go what has newly
 * come into view. Due entries leave their pending list before they are spawned, so one whose spawn
 * fails isn't tried again. The questions at the end combine what is still pending with what has
 * been spawned.
 */
#include "level/board/map_controller.h"

#include "data/ids/data_service.h"
#include "engine/core/time.h"

namespace talmo {

DESCRIBE(BoardView)

DESCRIBE(MapController)
namespace {

// Takes out of a pending list what is in view, in its order.
template <class T, class IsDue>
std::vector<T> TakeDue(std::vector<T>& pending, IsDue isDue) {
    // From A, B, C, D with B and D due, the partition makes A, C, B, D. B and D are returned and
    // A, C stay pending.
    auto firstDue = std::stable_partition(pending.begin(), pending.end(), [&](const T& one) { return !isDue(one); });
    std::vector<T> due(std::make_move_iterator(firstDue), std::make_move_iterator(pending.end()));
    pending.erase(firstDue, pending.end());
    return due;
}

// Shares a long work out among frames, so that whatever moves on the screen goes on moving.
class Turn {
public:
    bool IsOver() const { return Time::SinceBoot() - begun_ > kLongest; }
    // Called after a wait for the next frame, so that the time spent waiting doesn't count against
    // the new turn.
    void Begin() { begun_ = Time::SinceBoot(); }

private:
    static constexpr double kLongest = 0.03;
    double begun_ = Time::SinceBoot();
};

auto IsIn(const BoardView::Area& view) {
    // The view is captured by copy, so the returned test doesn't depend on the caller's variable.
    return [view](const MapController::Placement& item) { return item->IsInRangeXZ(view.min, view.max); };
}

}  // namespace

void MapController::InitDataHandler(const LevelMapDataBase& level, BoardTemplates templates) {
    pools_.SetTemplates(std::move(templates));
    // The clone stays as the level was loaded, while the handler's lists and counts shrink during
    // play.
    origin_ = level.Clone();
    handler_ = std::make_unique<talmo::LevelMapDataHandler>(*origin_);
    itemInGame_.clear();
}

// --- Spawning -------------------------------------------------------------------------------------

bool MapController::SpawnTile(const TileData& data) {
    MapTile* tile = pools_.SpawnTile(data.id, tileContainer);
    if (!tile) {
        Log::Error("Null " + data.id);
        return false;
    }
    tile->Init(data);
    mapTiles_.push_back(tile);
    return true;
}

ItemInGame* MapController::SpawnItem(const Placement& placement, bool isMapItem) {
    ItemInGame* item = pools_.SpawnItem(placement->id, itemContainer);
    if (!item) return nullptr;
    // Rests before its body is asked for: a moving one takes many times as long to build.
    if (isMapItem && placement->id != DataService::BombItemId) item->SetRigidbodyKinematic(true);
    // An item from the pool may still carry speed from earlier use. Bodies at rest are skipped, so
    // this matters for bombs, coins and event items.
    item->ResetPhysics();
    item->Init(placement);
    itemInGame_.push_back(item);
    return item;
}

Task MapController::IEPreloadAssets() {
    BoardView::Area view = cameraView->GetMinMaxPos();
    // The lists are emptied before onPreload, so its listeners don't find objects of the previous
    // board in them.
    itemInGame_.clear();
    mapTiles_.clear();
    onPreload();

    // The rim stands before any item can move.
    auto tiles = TakeDue(handler_->tilesData, [&](const TileData& tile) {
        return DataService::IsEdgeTile(tile.id) || tile.posData.IsInRangeXZ(view.min, view.max);
    });
    Turn turn;
    for (const TileData& tile : tiles) {
        SpawnTile(tile);
        if (!turn.IsOver()) continue;
        co_await NextFrame();
        turn.Begin();
    }
    onTilesPlaced();
    for (auto* pending :
         {&handler_->itemTransformsData, &handler_->coinTransformsData, &handler_->eventItemTransformsData}) {
        // The list's address tells map items, which start at rest, from coins and event items,
        // which don't.
        bool isMapItem = pending == &handler_->itemTransformsData;
        for (const Placement& placement : TakeDue(*pending, IsIn(view))) {
            ItemInGame* item = SpawnItem(placement, isMapItem);
            if (!item) {
                Log::Error((isMapItem ? "" : "Null ") + placement->id);
                continue;
            }
            // Map items raise no signal during this first pass, whereas CheckAndSpawnObjects
            // raises it for them too.
            if (!isMapItem) onSpawned(*item, placement);
            if (!turn.IsOver()) continue;
            co_await NextFrame();
            turn.Begin();
        }
    }
    // Waking waits until the last item is placed. Otherwise a pile could start to fall while its
    // other items are still to come in later frames.
    WakeAllButFood();
}

void MapController::CheckAndSpawnObjects() {
    BoardView::Area view = cameraView->GetMinMaxPos();
    auto tiles = TakeDue(handler_->tilesData,
                         [&](const TileData& tile) { return tile.posData.IsInRangeXZ(view.min, view.max); });
    for (const TileData& tile : tiles) SpawnTile(tile);
    // Raised once for the whole batch rather than for single tiles, so listeners do their work on
    // the floor once.
    if (!tiles.empty()) onTilesPlaced();

    bool spawned = false;
    for (auto* pending :
         {&handler_->itemTransformsData, &handler_->coinTransformsData, &handler_->eventItemTransformsData}) {
        for (const Placement& placement : TakeDue(*pending, IsIn(view))) {
            ItemInGame* item = SpawnItem(placement, pending == &handler_->itemTransformsData);
            if (!item) {
                Log::Error("Null " + placement->id);
                continue;
            }
            onSpawned(*item, placement);
            spawned = true;
        }
    }
    if (spawned) WakeAllButFood();
}

// Food rests where it was put until something touches it; all else falls into place.
void MapController::WakeAllButFood() {
    // This goes through items spawned earlier as well. Those already awake cost little, since
    // bodies in the wanted state are skipped.
    for (const Ref<ItemInGame>& item : itemInGame_)
        if (item && !item->IsFood()) item->SetRigidbodyKinematic(false);
}

ItemInGame* MapController::SpawnItemInContainer(const std::string& id) {
    // The item is neither given a placement nor added to itemInGame_, so Init is left to the
    // caller and the questions below don't see it.
    return pools_.SpawnItem(id, itemContainer);
}

// --- Questions ------------------------------------------------------------------------------------

bool MapController::IsActivatingItemInGameEmpty() const {
    return std::none_of(itemInGame_.begin(), itemInGame_.end(),
                        [](const Ref<ItemInGame>& item) { return item && item->ActiveFlag; });
}

bool MapController::IsObjectsEmpty() const {
    // Without a loaded level the answer is false, so a board not yet set up doesn't pass for a
    // finished one.
    return handler_ && handler_->itemTransformsData.empty() && handler_->coinTransformsData.empty() &&
           IsActivatingItemInGameEmpty();
}

bool MapController::IsRequired(const std::string& id) const {
    // Ids with the same raw id share one count. A kind that is absent or down to 0 is not
    // required.
    const int* left = handler_ ? handler_->itemRequire.Find(DataService::GetRawId(id)) : nullptr;
    return left && *left > 0;
}

std::vector<ItemInGame*> MapController::GetObjectiveItemList(bool includeActive) const {
    std::vector<ItemInGame*> items;
    // With includeActive set, items whose object is inactive are listed too, such as those that
    // have left the board. Without it they are left out.
    for (const Ref<ItemInGame>& item : itemInGame_)
        if (item && IsRequired(item->Data()->id) && (includeActive || item->Owner().IsActive())) items.push_back(item);
    return items;
}

std::vector<MapController::Placement> MapController::GetObjectiveItemTransformList() const {
    std::vector<Placement> items;
    if (handler_)
        for (const Placement& item : handler_->itemTransformsData)
            if (IsRequired(item->id)) items.push_back(item);
    return items;
}

}  // namespace talmo
