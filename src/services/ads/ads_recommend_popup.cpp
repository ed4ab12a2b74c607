/*
 * Decides whether the notice is due at the highest unlocked level and, on showing, saves that
 * level, so that it counts against ADS_MAX_RECOMMEND and is not offered there again.
 */
#include "services/ads/ads_recommend_popup.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "level/manager/level_manager.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(AdsRecommendPopup)

bool AdsRecommendPopup::IsShowAdsRcm() {
    const GameConfig& config = GameConfig::Now();
    const std::vector<int>& shown = DataManager::Instance().Game().adsRecommend;
    const int level = LevelManager::GetMaxLevelUnlocked();
    if (AdsManager::IsRemoveAds() || int(shown.size()) >= config.ADS_MAX_RECOMMEND ||
        std::find(shown.begin(), shown.end(), level) != shown.end())
        return false;
    // Unless both splits give the same count, the whole list is ignored and no level asks for the
    // notice.
    const auto texts = Split(config.ADS_LEVEL_RECOMMEND, ',');
    const auto levels = SplitInts(config.ADS_LEVEL_RECOMMEND, ',');
    return levels.size() == texts.size() && std::find(levels.begin(), levels.end(), level) != levels.end();
}

void AdsRecommendPopup::OnShow() {
    InGamePopupBase::OnShow();
    DataManager& player = DataManager::Instance();
    player.Game().adsRecommend.push_back(LevelManager::GetMaxLevelUnlocked());
    player.SaveData_Server();
}

void AdsRecommendPopup::OnPlayWithAds() {
    // The action is emptied before it runs, so a second press starts no second level.
    if (const auto play = std::exchange(PlayWithAdsAction, {})) play();
    OnClose();
}

void AdsRecommendPopup::CheckOffer() {
    openOffer();
    OnClose();
}

}  // namespace talmo
