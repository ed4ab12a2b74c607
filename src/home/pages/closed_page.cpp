/*
 * Shows a lock and an invitation while the highest unlocked level is below the one the page asks
 * for, and "Coming soon!" from then on.
 */
#include "home/pages/closed_page.h"

#include "app/localization/texts.h"
#include "data/config/game_config.h"
#include "data/config/orlek_config.h"
#include "engine/ui/text.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(ClosedPage)
DESCRIBE(RankingPage)

void ClosedPage::OnEnable() {
    // With an unlock level of 10, level 9 is locked and 10 is open.
    const bool isLocked = LevelManager::GetMaxLevelUnlocked() < UnlockLevel();
    lock->SetActive(isLocked);
    words->text = isLocked ? Invitation() : Words::Of("0_Shared/COMING_SOON", "Coming soon!");
}

int RankingPage::UnlockLevel() const { return OrlekConfig::Instance<GameConfig>().LB_LEVEL_UNLOCK; }
Words RankingPage::Invitation() const { return ZeroZuzirizo_LeaderBoard::UnLockLevel(UnlockLevel()); }

}  // namespace talmo
