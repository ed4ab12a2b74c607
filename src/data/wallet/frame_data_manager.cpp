/*
 * Gives the player frames and takes back those that have ended. Both ways of giving meet in
 * AddNewFrameWithExpirationEpoch, a length in minutes first being turned into an end in epoch
 * milliseconds. The frames are kept in the game data of DataManager, and the frame in use is
 * mirrored in the user record.
 */
#include "data/wallet/frame_data_manager.h"

#include "data/save/data_manager.h"
#include "data/catalogue/reward_data.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"

namespace talmo::FrameDataManager {

void AddNewFrameWithExpirationDate(int form, int minutes, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData) {
    // Widened before the multiplication, since an int product would overflow above 35,791 minutes.
    // 60 minutes end 3,600,000 ms from now; zero or less gives -1 in place of an end.
    const std::int64_t end = minutes > 0 ? SystemRealTime::EpochMilliseconds() + std::int64_t(minutes) * 60'000 : -1;
    AddNewFrameWithExpirationEpoch(form, end, source, detail, saveData);
}

void AddNewFrameWithExpirationEpoch(int form, std::int64_t expiration, SourceSinkTypeEnum source, const ResourceDetail& detail,
                                    bool saveData) {
    DataManager& player = DataManager::Instance();
    FrameData& frames = player.Game().frame;
    // The payout is told not to save, as the line after this choice does so once for both cases.
    if (frames.HasForeverFrame(form)) player.ClaimDuplicateExclusiveItem(source, detail, false);
    else frames.Add(form, expiration);
    if (saveData) player.SaveData_Server();
}

void AddFrame(const RewardData& reward, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData) {
    if (reward.quantity != 0) AddNewFrameWithExpirationDate(reward.form, reward.quantity, source, detail, saveData);
    else AddNewFrameWithExpirationEpoch(reward.form, reward.expiration, source, detail, saveData);
}

std::vector<int> RemoveExpired() {
    // Until the server's time is known nothing counts as ended, and the caller gets the same empty
    // list as when nothing was due.
    if (!SystemRealTime::GetServerTimeSuccess()) return {};
    DataManager& player = DataManager::Instance();
    // Must be read before the removal, which can change the frame in use.
    const int before = player.FrameUsingIndex();
    std::vector<int> removed = player.Game().frame.RemoveExpired(SystemRealTime::EpochMilliseconds());
    if (removed.empty()) return removed;
    player.User().avatar_frame = player.FrameUsingIndex();
    if (player.FrameUsingIndex() != before) EventManager::Instance().OnChangeMyFrame();
    player.SaveData_Local(false);
    return removed;
}

}  // namespace talmo::FrameDataManager
