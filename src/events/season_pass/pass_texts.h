/*
 * Gathers the wording of the season pass as small functions, which give Words built from a text
 * key and the English line for it. The keys go through Of, which puts them all under one popup
 * prefix. Where a sentence mentions the pass, the keys or a number, With fills its placeholder, so
 * names come from the same functions here and can't differ between sentences.
 */
#pragma once
#include "engine/core/words.h"

namespace talmo::ZeroZuzirizo_QuorellPass {

inline Words Of(const std::string& key, const char* english) { return Words::Of("9_Popups/" + key, english); }

inline Words EventHasEnded() { return Of("PASS.EVENT_ENDED", "The event has ended!"); }
inline Words PremiumPassName() { return Of("PASS_NAME.PREMIUM_PASS", "Premium Pass"); }
// GetThemeById gives theme 0 when an event id doesn't start with a readable number, so such a pass
// goes by the other name.
inline Words GetPassName(int theme) { return theme == 0 ? Of("PASS_NAME.ZERURIR_PASS", "Zerurir Pass") : PremiumPassName(); }  // of a month, or of none
inline Words KeyName() { return Of("PASS.KEY_NAME", "Paw Keys"); }
inline Words UnlockBonusChest() { return Of("PASS.UNLOCK_BONUS_CHEST", "Unlock Bonus Chest at the end of the stages"); }
inline Words BonusChestDetail() {
    return Of("PASS.BONUS_CHEST_DETAIL", "Activate the {PREMIUM_PASS} to unlock the Bonus Chest at the end of stage!")
        .With("{PREMIUM_PASS}", PremiumPassName());
}
inline Words CollectKeys() { return Of("PASS.COLLECT_KEYS", "Collect {PASS_ITEM}!").With("{PASS_ITEM}", KeyName()); }
inline Words YouCanActive() {
    return Of("PASS.YOU_CAN_ACTIVE", "You can active the {PREMIUM_PASS} to get additional exclusive reward!")
        .With("{PREMIUM_PASS}", PremiumPassName());
}
inline Words GetKeysToSkip() { return Of("PASS.GET_KEYS_TO_SKIP", "Get {PASS_ITEM} to skip tier!").With("{PASS_ITEM}", KeyName()); }
inline Words BuyWillGiveYou() {
    return Of("PASS.BUY_WILL_GIVE_YOU", "The {PREMIUM_PASS} will give you a chance to get special rewards!")
        .With("{PREMIUM_PASS}", PremiumPassName());
}
// Both numbers come from the caller: 8 and 5 read "8 lives instead of 5".
inline Words BuyLivesReward(int lives, int usual) {
    return Of("PASS.BUY_LIVES_REWARD", "{REWARD_MAX_LIVES} lives instead of {DEFAULT_LIVES}")
        .With("{REWARD_MAX_LIVES}", lives).With("{DEFAULT_LIVES}", usual);
}
inline Words BuyPremiumProfile() { return Of("PASS.BUY_PREMIUM_PROFILE", "Premium profile frame and premium name"); }
inline Words BuyPremiumFrame() { return Of("PASS.BUY_PREMIUM_FRAME", "Premium profile frame"); }
inline Words CollectMoreKey() {
    return Of("PASS.COLLECT_MORE_KEY", "Collect more key to unlock this stage and claim rewards!");
}

}  // namespace talmo::ZeroZuzirizo_QuorellPass
