#pragma once
#include "data/catalogue/item_types.h"
#include "data/catalogue/source_sink.h"

namespace talmo::InventoryService {

// Credits boosters and saves.
void ClaimBoosters(Booster_PowerUp_Type type, int amount, SourceSinkTypeEnum source, const ResourceDetail& detail);

}  // namespace talmo::InventoryService
