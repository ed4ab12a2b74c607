/*
 * Changes of coins and stars pass through here on their way to the player's save. The resource log
 * is written first, then the balance is set, then listeners are told, and the save to the server
 * comes last and only on request. The balances themselves live in DataManager, so nothing is kept
 * here between calls.
 */
#include "data/wallet/constant.h"

#include <glm/geometric.hpp>

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/common/some_common_function.h"
#include "foundation/singletons/event_manager.h"

namespace talmo::Constant {

std::string NumberFormat(int number) { return SomeCommonFunction::NumberFormat(number); }
std::string NumberFormatShort(int number) { return SomeCommonFunction::NumberFormatShort(number); }
// Positions are floats, so closeness stands in for equality: (0, 0) and (0.03, 0.02) are about
// 0.036 apart and count as the same.
bool SamePos(Vec2 a, Vec2 b) { return glm::distance(a, b) < 0.04f; }
bool InsideInteractZone(Vec2 a, Vec2 b) { return glm::distance(a, b) < 0.3f; }

namespace CurrencyManager {

int Currency() { return DataManager::Instance().Coin(); }
int Star() { return DataManager::Instance().StarsLeft(); }

void AddCurrency(int value, SourceSinkTypeEnum source, std::int64_t valueBefore, std::int64_t valueAfter,
                 const ResourceDetail& detail, bool saveData) {
    Insights::logResource({value, source, CoinItem, valueBefore, valueAfter, detail});
    // The sum is made in 64 bits, so a balance near the limit of int doesn't overflow before
    // SetCoin gets it.
    DataManager::Instance().SetCoin(std::int64_t(Currency()) + value);
    // The balance is read again, so listeners hear what was kept and not the computed sum.
    EventManager::Instance().UpdateCoin(Currency());
    if (saveData) DataManager::Instance().SaveData_Server();
}

void AddCurrency(int value, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData) {
    const std::int64_t before = Currency();
    AddCurrency(value, source, before, before + value, detail, saveData);
}

void AddStar(int value, SourceSinkTypeEnum source, std::int64_t valueBefore, std::int64_t valueAfter,
             const ResourceDetail& detail, bool saveData) {
    if (value == 0) return;
    Insights::logResource({value, source, StarItem, valueBefore, valueAfter, detail, /*toServer*/ false});
    DataManager& data = DataManager::Instance();
    if (value < 0) {
        // The value is negative here, so subtracting it raises the count: 5 used and a value of -2
        // give 7.
        data.SetStarsUsed(data.Game().starsUsed - value);
    } else if (value <= 3) {
        // Won levels are counted by their stars, 3 stars raising levelStar[2]. The bounds above
        // keep the index within 0 to 2.
        ++data.Game().levelStar[value - 1];
        EventManager::Instance().UpdateStars(data.StarsLeft());
    }
    if (saveData) data.SaveData_Server();
}

}  // namespace CurrencyManager
}  // namespace talmo::Constant
