/*
 * Puts the icon of an item into a hint's words when the hint is enabled. One hint takes the first
 * goal still open, the other the closest food within the hole's level; both hand the item's id to
 * ShowIn.
 */
#include "screens/tutorial/tut_words.h"

#include "app/downloads/resource_manager.h"
#include "engine/ui/text.h"
#include "gameplay/items/items.h"
#include "gameplay/run/in_game_manager.h"
#include "level/board/map_controller.h"

namespace talmo {

DESCRIBE(TUTObjectiveIcon)
DESCRIBE(TUTObjectsToLevelUpIcon)

namespace {

void ShowIn(Component& beside, const std::string& itemId) {
    // The component must sit on the same object as a Text, which is used without a check.
    Text& words = *beside.GetComponent<Text>();
    words.text = words.text.With("{VALUE}", "<sprite=" + ResourceManager::ItemIcon(itemId).Name() + ">");
}

}  // namespace

std::string FirstOpenGoal() {
    if (InGameManager::IsNullUnchecked()) return "";
    // With 0 left of the first and 3 of the second, the second's id is returned.
    for (const auto& [id, left] : InGameManager::Instance().ItemRequire())
        if (left > 0) return id;
    return "";
}

void TUTObjectiveIcon::OnEnable() {
    if (const std::string goal = FirstOpenGoal(); !goal.empty()) ShowIn(*this, goal);
}

void TUTObjectsToLevelUpIcon::OnEnable() {
    if (InGameManager::IsNullUnchecked()) return;
    InGameManager& run = InGameManager::Instance();
    const ItemInGame_Food* nearest = nullptr;
    float distance = 0;
    for (const Ref<ItemInGame>& item : run.mapController->SpawnedItems()) {
        const auto* food = dynamic_cast<ItemInGame_Food*>(item.Get());
        if (!food || !food->ActiveFlag || food->Data()->level > run.ZaduLevel()) continue;
        const float way = glm::distance(food->Owner().Position(), run.ZaduGo()->Position());
        // At equal distance the one found first stays.
        if (!nearest || way < distance) nearest = food, distance = way;
    }
    if (nearest) ShowIn(*this, nearest->Data()->id);
}

}  // namespace talmo
