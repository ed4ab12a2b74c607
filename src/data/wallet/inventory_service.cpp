/*
 * Credits boosters through DataManager and saves at once, after turning away a type that is None
 * or has no name.
 */
#include "data/wallet/inventory_service.h"

#include "data/save/data_manager.h"

namespace talmo::InventoryService {

void ClaimBoosters(Booster_PowerUp_Type type, int amount, SourceSinkTypeEnum source,
                   const ResourceDetail& detail) {
    const std::string name(NameOf(type));
    // A refusal is only logged; the caller gets no result.
    if (type == Booster_PowerUp_Type::None || name.empty())
        return Log::Error("Không thể nhận x" + std::to_string(amount) + " " + name + ". CHECK LẠI Ở ĐÂY!!!");
    DataManager::Instance().AddBooster(type, amount, source, detail, true);
}

}  // namespace talmo::InventoryService
