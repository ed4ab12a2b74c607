#pragma once
// Frames around the player's picture: how they are won and when they end.
#include <cstdint>
#include <vector>

#include "data/catalogue/source_sink.h"

namespace talmo {

struct RewardData;

namespace FrameDataManager {

// One that is owned for ever already is paid out in coins.
void AddNewFrameWithExpirationDate(int form, int minutes, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData);
void AddNewFrameWithExpirationEpoch(int form, std::int64_t expiration, SourceSinkTypeEnum source, const ResourceDetail& detail,
                                    bool saveData);
// Its quantity is in minutes; without one it lasts until its expiration.
void AddFrame(const RewardData& reward, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData);

// Takes what is over, once the server's time is known, and says which frames those were.
std::vector<int> RemoveExpired();

}  // namespace FrameDataManager
}  // namespace talmo
