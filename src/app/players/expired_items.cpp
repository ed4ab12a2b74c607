/*
 * Takes expired frames and an expired name style from the player and tells him in a popup. Check
 * removes them and collects them in untold; Tell empties that list into the popup. Both run either
 * through the live event entry or through CheckAndTell, which the time signal calls when the
 * player is at home.
 */
#include "app/players/expired_items.h"

#include "app/players/avatar_ui.h"
#include "app/players/player_name.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "data/catalogue/reward_data.h"
#include "data/save/data_manager.h"
#include "data/wallet/frame_data_manager.h"
#include "engine/core/templates.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(ExclusiveExpiredPopup)
namespace {

// Filled by Check and emptied by Tell; what hasn't been told yet stays for the next Tell.
std::vector<RewardData> untold;

bool Check() {
    for (const int form : FrameDataManager::RemoveExpired()) untold.emplace_back(RewardItemType::AvatarFrame, 1, form);
    DataManager& player = DataManager::Instance();
    NameStyleOwned& names = player.Game().nameStyleOwned;
    // Read before the removal, because untold needs the form of the style that is lost.
    const int form = names.UsingNameStyle().form;
    if (names.CheckAndRemoveExpiredNameStyle(form)) {
        Log::Warning("Name style just expired! Use default name style!");
        untold.emplace_back(RewardItemType::NameStyle, 1, form);
        player.SaveData_Local(false);
    }
    return !untold.empty();
}

void Tell(std::function<void()> onClosed) {
    auto& popup = Popups::Get<ExclusiveExpiredPopup>();
    // The exchange leaves untold empty, so the same loss isn't told twice.
    popup.Init(std::exchange(untold, {}));
    popup.ShowThen(std::move(onClosed));
}

const LiveEvents::Entry expired{{
    .name = "expired_items",
    .popups = {{HomeTurn::ForceClaimReward, "ExclusiveExpired", &Check, &Tell}},
}};

// The player may be home already when the server tells the time. In a level it waits until he comes home.
const SignalToken timeKnown = SystemRealTime::OnGetSystemTimeEvent.Add([] {
    // The null test has to come first, as Instance() is used right after it.
    if (PlaySceneManager::IsNullUnchecked() || PlaySceneManager::Instance().currentScene != PlayScene::Home) return;
    ExpiredItems::CheckAndTell();
});

}  // namespace

void ExpiredItems::CheckAndTell() {
    if (Check()) Tell({});
}

// Rebuilds the rows from scratch. DestroyNow matters here: the loop ends only once the children
// are really gone. Whatever isn't a frame is shown as a name style.
void ExclusiveExpiredPopup::Init(const std::vector<RewardData>& items) {
    while (!frameExpiredContainer->Children().empty()) DestroyNow(frameExpiredContainer->Children().back());
    for (const RewardData& item : items) {
        if (item.GetRewardItemType() == RewardItemType::AvatarFrame)
            Templates::Create("app/expired_frame", frameExpiredContainer)->GetComponent<FrameRewardUI>()->Init(item.form);
        else
            Templates::Create("app/expired_name", frameExpiredContainer)->GetComponent<PlayerNameController>()->SetData(
                DataManager::Instance().User().displayName, {item.form, -1});
    }
}

void ExclusiveExpiredPopup::ShowSample() {
    Init({{RewardItemType::AvatarFrame, 1, 5}, {RewardItemType::NameStyle, 1, 1}, {RewardItemType::AvatarFrame, 1, 7}});
    OnShow();
}

}  // namespace talmo
