/*
 * Lists the ids that the pickers offer and looks up the templates behind them. Both lists are
 * built at the first call and stay the same until the program ends. The lookups for food and its
 * points all go through TemplateOf, so its fallback to theme 0 holds for them too.
 */
#include "editor/document/editor_items.h"

#include "data/ids/data_service.h"
#include "engine/core/assets.h"
#include "engine/core/game_object.h"

namespace talmo::EditorItems {
namespace {

// By theme, then by type.
std::vector<std::string> KeysOf(std::initializer_list<const char*> bundles) {
    std::vector<std::string> all;
    for (const char* bundle : bundles) {
        std::vector<std::string> keys = Assets::Locate(bundle);
        // Each bundle is sorted by itself, so food stays ahead of extras. The tuple compares from
        // left to right: type 120 of theme 0 comes after type 5 of theme 3, and the prefix decides
        // before the type does.
        std::ranges::sort(keys, {}, [](const std::string& id) {
            bool ok;
            const int type = DataService::GetItemType(id, ok);
            // The tiles of coin maps come last.
            return std::tuple(type >= 100, DataService::GetItemThemeInt(id, ok), std::string(DataService::GetPrefix(id)), type);
        });
        all.insert(all.end(), keys.begin(), keys.end());
    }
    return all;
}

}  // namespace

const std::vector<std::string>& Items() {
    static const std::vector<std::string> items = [] {
        std::vector<std::string> all = KeysOf({"food", "extras", "placeholders"});
        std::erase_if(all, [](const std::string& id) {  // these come onto the board by themselves
            const std::string_view kind = DataService::GetPrefix(id);
            return kind == DataService::PrefixCoin || kind == DataService::PrefixEventItem || kind == DataService::PrefixPower;
        });
        return all;
    }();
    return items;
}

const std::vector<std::string>& Tiles() {
    static const std::vector<std::string> tiles = KeysOf({"ground"});
    return tiles;
}

GameObject* TemplateOf(const std::string& id) {
    GameObject* own = Assets::LoadTemplate(std::string(DataService::GetRawId(id)));
    return own ? own : Assets::LoadTemplate(DataService::ReplaceItemIdTheme(DataService::GetRawId(id), 0));
}

const FoodInGameProps* FoodProps(const std::string& id) {
    GameObject* found = TemplateOf(id);
    // Each step may find nothing: no template, no item component, or data of another kind than
    // food. All of these end in null.
    const auto* item = found ? found->GetComponent<ItemInGame>() : nullptr;
    return item ? dynamic_cast<FoodInGameProps*>(item->Data()) : nullptr;
}

int GetExpById(const std::string& id) {
    const FoodInGameProps* food = FoodProps(id);
    return food ? food->score : 0;
}

}  // namespace talmo::EditorItems
