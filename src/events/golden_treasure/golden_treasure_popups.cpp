/*
 * Fills the golden treasure's small widgets and its two popups from the controller's static state;
 * nothing about the edition is kept here. The ladder popup rebuilds its content when it is shown,
 * and again whenever LiveEvents::changed is raised while it is enabled. The guide names the
 * edition's item and leads the player on to a level. The ShowSample methods first put a made-up
 * edition in place, then take the normal way.
 */
#include "events/golden_treasure/golden_treasure_popups.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/downloads/resource_manager.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/milestones.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/motion/figure.h"
#include "events/golden_treasure/golden_treasure_controller.h"
#include "events/golden_treasure/golden_treasure_progress.h"
#include "home/menu/menu_ui.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(GoldenTreasureItemNeededImage)
DESCRIBE(GoldenTreasureLock)
DESCRIBE(GoldenTreasurePopup)
DESCRIBE(GoldenTreasureGuide)

using Treasure = GoldenTreasureController;

namespace {

// Writes into the live save data, not into a copy: score and progress are replaced, and a level
// below the unlock level is raised to it. The 187'200 seconds are 52 hours, that is 2 days and 4
// hours.
void TakeSample() {
    SCGoldenTreasureData status;
    status.eventIndex = 1;
    status.timeLeft = 187'200;
    status.itemType = 801;
    DataManager::Instance().Game().level = std::max(DataManager::Instance().CurrentLevel(), Treasure::LevelUnlock());
    Treasure::TakeStatus(status);
    auto& saved = DataManager::Instance().Events().goldenTreasureData;
    saved.score = 27;
    saved.progress = 4;
}

}  // namespace

void GoldenTreasureItemNeededImage::OnEnable() {
    // The picture may arrive after this component is gone, hence the Ref that is checked first.
    ResourceManager::GetIconSprite(Treasure::ItemId(), [self = Ref(this)](const Sprite& picture) {
        if (self) self->GetComponent<Image>()->sprite = picture;
    });
}

void GoldenTreasureLock::OnEnable() { lockTmp->text = ZeroZuzirizo_Inventory::UnlockAtLevelX(Treasure::LevelUnlock()); }

// --- The ladder -------------------------------------------------------------------------------------

void GoldenTreasurePopup::OnEnable() { ListenWhileEnabled(LiveEvents::changed, this, &GoldenTreasurePopup::Refresh); }

void GoldenTreasurePopup::OnShow() {
    InGamePopupBase::OnShow();
    bannerAnim->Play("open");
    bannerAnim->Queue("idle_open", true);
    Refresh();
}

void GoldenTreasurePopup::Refresh() {
    countdown->StartCountDown(Treasure::GetTimeLeftTotalSecond());
    std::vector<MultipleRewardData> rewards;
    for (const GoldenTreasureMilestoneData& milestone : Treasure::MilestoneData()) rewards.push_back(milestone.InChest());
    // Goes by the banked score, so the ladder can be ahead of a home bar that still has points to
    // play. With all of, say, 5 milestones reached, the index is -1 and the ladder gets 5, one
    // past the last.
    const int next = Treasure::GetNextMilestoneIndex(Treasure::BankedScore());
    ladder->Show(std::move(rewards), next < 0 ? int(Treasure::MilestoneData().size()) : next);
}

void GoldenTreasurePopup::ShowSample() {
    TakeSample();
    OnShow();
}

void GoldenTreasurePopup::OpenGuide() { Popups::Get<GoldenTreasureGuide>().OnShow(); }

// --- How it goes ------------------------------------------------------------------------------------

void GoldenTreasureGuide::OnShow() {
    InGamePopupBase::OnShow();
    detailTmp->text = Words::Of("9_Popups/TREASURE_HUNT.COLLECT", "Collect {ITEM} in levels and win to reach the next reward!")
                          .With("{ITEM}", "<sprite=" + std::to_string(Treasure::ItemType()) + ">");
}

void GoldenTreasureGuide::ShowSample() {
    TakeSample();
    OnShow();
}

void GoldenTreasureGuide::PlayOnClick() {
    MenuUI::Instance().OnPlayClick([self = Ref(this)] {
        // The guide may be gone when this runs, and the ladder needn't be open beneath it, so each
        // is checked separately.
        if (self) self->OnClose();
        if (auto& parent = Popups::Get<GoldenTreasurePopup>(); parent.IsShowing()) parent.OnClose();
    });
}

}  // namespace talmo
