/*
 * Turns lists of rewards into credits. AddReward hands its entries to Credit one by one, which
 * picks the wallet, boosters, lives, frames or a feature by type and passes false wherever the
 * callee takes a save flag, so that a list is saved once at its end. While AddedBy runs, the same
 * lists are also collected for its caller. The remaining methods handle name styles, skins and
 * frames, and what is owned for ever.
 */
#include "data/catalogue/item_config.h"
#include "data/catalogue/own_currency.h"
#include "data/config/game_config_service.h"
#include "data/lives/lives_manager.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "data/wallet/frame_data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

void DataManager::AddReward(const std::vector<RewardData>& rewards, SourceSinkTypeEnum source,
                            const std::string& where, const std::string& detail, bool saveData) {
    const ResourceDetail context(where, detail);
    for (const RewardData& reward : rewards) Credit(reward, source, context);
    // Set only while AddedBy runs. It notes the rewards as listed, including those for which
    // Credit does nothing, such as NoAds.
    if (added_) added_->insert(added_->end(), rewards.begin(), rewards.end());
    if (saveData) SaveData_Server();
}

// Points added_ at a local list, runs the payment, and hands back what AddReward noted meanwhile.
// The payment must credit before it returns, as later rewards aren't collected. Calls must not be
// nested: the inner one clears added_ and would end the collecting of the outer one.
std::vector<RewardData> DataManager::AddedBy(const std::function<void()>& pay) {
    std::vector<RewardData> added;
    added_ = &added;
    Guarded("What a claim brings", pay);
    // Has to be cleared before returning, or the next AddReward would write to a list that is
    // gone.
    added_ = nullptr;
    return added;
}

void DataManager::AddMultipleReward(const MultipleRewardData& chest, SourceSinkTypeEnum source,
                                    const std::string& where, const std::string& detail, bool saveData) {
    AddReward(chest.rewardDatas, source, where, detail, saveData);
}

// Types that are missing here are given by their features alone.
void DataManager::Credit(const RewardData& reward, SourceSinkTypeEnum source, const ResourceDetail& detail) {
    const int quantity = reward.quantity;
    // Looked up by the text of the type and settled before the switch, so these currencies need no
    // case there.
    if (const auto* own = OwnCurrency::Find(reward.rewardType)) return own->add(quantity);
    // Multiplied in 64 bits, so a large quantity can't overflow before BoundedInt brings it back
    // to an int. 45 minutes give 2,700 seconds. Only the unlimited rewards below use it.
    const int seconds = MathUtils::BoundedInt(std::int64_t(quantity) * 60);  // of what is counted in minutes
    const DateTime now = SystemRealTime::DateTimeUtcNow();
    switch (const RewardItemType type = reward.GetRewardItemType()) {
        case RewardItemType::Coin:
            return Constant::CurrencyManager::AddCurrency(quantity, source, detail, false);
        case RewardItemType::SizeUp:
        case RewardItemType::Magnet:
        case RewardItemType::Compass:
        case RewardItemType::Freeze:
        case RewardItemType::SpeedUp:
        case RewardItemType::Lightning:
        case RewardItemType::Chrono:
            // The cast relies on both enums giving these items the same numbers; renumbering one
            // alone would credit the wrong booster.
            return AddBooster(Booster_PowerUp_Type(type), quantity, source, detail, false);
        case RewardItemType::LightningUnlimited:
            // The unlimited kinds go to the plain booster as seconds of use, not as a count.
            return AddTimeBooster(Booster_PowerUp_Type::Lightning, seconds, now, source, detail, false);
        case RewardItemType::ChronoUnlimited:
            return AddTimeBooster(Booster_PowerUp_Type::Chrono, seconds, now, source, detail, false);
        case RewardItemType::LivesUnlimited:
            return LivesManager::AddUnlimitedLivesTime(seconds, now, source, false);
        case RewardItemType::NameStyle: return AddNameStyle(reward, detail, false);
        case RewardItemType::Skin: return AddSkin(reward.form, false);
        case RewardItemType::AvatarFrame: return FrameDataManager::AddFrame(reward, source, detail, false);
        case RewardItemType::Dandelion: return FeatureRewards::balloons({reward, source, detail});
        case RewardItemType::CardPack: return FeatureRewards::cardPacks({reward, source, detail});
        case RewardItemType::NoAds: return;    // the shop's
        case RewardItemType::MaxLive: return;  // follows from the season pass itself
        default: return Log::Warning("Nobody gives the reward " + reward.rewardType);
    }
}

void DataManager::AddNameStyle(const RewardData& reward, const ResourceDetail&, bool saveData) {
    // A quantity above 0 decides, otherwise the expiration does. Frames differ: there any quantity
    // other than 0 goes the way of minutes.
    const bool duplicated = reward.quantity > 0
        ? Game().nameStyleOwned.AddNameStyleByQuantity(reward.form, reward.quantity)
        : Game().nameStyleOwned.AddNameStyleByEpochTime({reward.form, reward.expiration});
    if (duplicated)
        Log::Warning("NameStyleData " + std::to_string(reward.form) + " is duplicated! Convert to something...");
    if (saveData) SaveData_Server();
}

void DataManager::AddSkin(int form, bool saveData) {
    Game().skinOwned.AddSkin(form);
    if (saveData) SaveData_Server();
}

// Only frames and name styles can be owned for ever in this sense. For other types, and for a
// style that isn't found, style stays null and the answer is false.
bool DataManager::HasExclusiveItemForever(RewardItemType type, int form) {
    if (type == RewardItemType::AvatarFrame) return Game().frame.HasForeverFrame(form);
    const NameStyleData* style = type == RewardItemType::NameStyle ? Game().nameStyleOwned.Find(form) : nullptr;
    return style && style->IsInfinite();
}

void DataManager::ClaimDuplicateExclusiveItem(SourceSinkTypeEnum source, const ResourceDetail& detail,
                                              bool saveData) {
    // The coins come from the configuration and are the same whichever item was the duplicate.
    Constant::CurrencyManager::AddCurrency(GameConfigService::ExclusiveValue(), source, detail, saveData);
}

// --- Avatar frames

void DataManager::SetFrameUsingIndex(int form) {
    // The two records have to change together, as RemoveExpired keeps them in step too. Ownership,
    // the event and saving are left to UseFrameByForm.
    Game().frame.Use(form);
    User().avatar_frame = form;
}

bool DataManager::UseFrameByForm(int form, bool saveData) {
    const auto& forms = Game().frame.frameList;
    // Checked before anything changes, so an unknown form leaves the current frame on.
    if (std::find(forms.begin(), forms.end(), form) == forms.end()) {
        Log::Info("Frame form " + std::to_string(form) + " not found!");
        return false;
    }
    SetFrameUsingIndex(form);
    // The frame can be changed while no event manager exists; then nobody is told.
    if (!EventManager::IsNull()) EventManager::Instance().OnChangeMyFrame();
    if (saveData) SaveData_Server();
    return true;
}

}  // namespace talmo
