/*
 * Offers the player's texts as functions that return Words, which pair a term with English words.
 * Fixed texts are written out here and have their placeholders filled by With; those that build
 * their term from a free string are mostly defined in texts.cpp. The number and name at the start
 * of a term are those of its namespace's Prefix, and Pass shares the one of the popups around it.
 * A term or placeholder changed here has to be changed in the language tables too.
 */
#pragma once
// The game's texts for the player, by the screens that they belong to. Each has its term and its English words.
//
//     label->text = ZeroZuzirizo_Shared::LevelX(5);  // and it follows when the player changes the language
//
// Templates need none of these for their own words (see engine/core/words.h).
#include <string>
#include <string_view>

#include "engine/core/hook.h"
#include "engine/core/words.h"
#include "engine/ui/rich_text.h"

namespace talmo {

namespace ZeroZuzirizo_Shared {
// UpString puts this before its text, while the fixed terms below spell it out, so a new prefix
// has to be entered in both.
inline constexpr std::string_view Prefix = "0_Shared/";
Words UpString(const std::string& text);  // its own English is the term
// The name given to With must be the one in the text, and a translation has to carry it too. It
// differs from text to text: {VALUE} here, {value} in Level, {LEVEL} in LvX.
inline Words UnLockLevel(int level) {
    return Words::Of("0_Shared/UNLOCK_AT_LEVEL", "Unlock at level {VALUE}").With("{VALUE}", level);
}
inline Words Wins() { return Words::Of("0_Shared/WINS", ""); }
// Takes Words rather than a number, so that a caller can also pass a level that is itself a text.
inline Words Level(const Words& levelText) {
    return Words::Of("0_Shared/LEVEL_N", "Level {value}").With("{value}", levelText);
}
// Goes through Level with the digits as text: 12 reads "Level 12" in English.
inline Words LevelX(int level) { return Level(std::to_string(level)); }
// The short form has a term of its own: 12 reads "Lv. 12".
inline Words LvX(int level) { return Words::Of("0_Shared/LV_N", "Lv. {LEVEL}").With("{LEVEL}", level); }
// The dots belong to the term, as they do in PLEASE_WAIT... below; without them the entry wouldn't
// be found.
inline Words Loading___() { return Words::Of("0_Shared/LOADING...", "Loading..."); }
inline Words Success() { return Words::Of("0_Shared/SUCCESS", "Success"); }
inline Words UnableToConnectToTheServer_PleaseCheckYourNetwork() {
    return Words::Of("0_Shared/UNABLE_TO_CONNECT", "Unable to connect to the server, please check your network.");
}
inline Words NoInternetConnection() { return Words::Of("0_Shared/NO_INTERNET", "No internet connection"); }
inline Words Finished() { return Words::Of("0_Shared/FINISHED", "Finished"); }
inline Words PleaseWaitAMoment___() { return Words::Of("0_Shared/PLEASE_WAIT...", "Please wait a moment..."); }
inline Words SomethingGoesWrong_PleaseTryAgain___() {
    return Words::Of("0_Shared/SOME_THING_GOES_WRONG", "Something goes wrong! Please try again...");
}
// The dot in the term sets a group apart within the prefix, as BOOSTER. and PIGGY_BANK. do further
// down.
inline Words SomethingSWrongWithYourPurchase() {
    return Words::Of("0_Shared/PURCHASE.FAIL_DETAIL", "Something's wrong with your purchase!");
}
inline Words DownloadingResources() { return Words::Of("0_Shared/DOWNLOADING_RESOURCES", "Downloading resource"); }
inline Words OfferEnded() { return Words::Of("0_Shared/OFFER_ENDED", "Offer ended"); }
inline Words NotUnlockYet() { return Words::Of("0_Shared/NOT_UNLOCK_YET", "Not unlock yet"); }
}  // namespace ZeroZuzirizo_Shared

namespace ZeroZuzirizo_Shop {
inline constexpr std::string_view Prefix = "1_Shop/";
// Looks up the text in capitals and keeps the text itself as the English: "Sale" gives the term
// 1_Shop/SALE.
Words FreeDom(const std::string& text);
inline Words BonusJR() { return Words::Of("1_Shop/BONUS_JR", "Bonus"); }
}  // namespace ZeroZuzirizo_Shop

namespace ZeroZuzirizo_LeaderBoard {
inline constexpr std::string_view Prefix = "2_Leaderboard/";
// Follows the same rule as the shop's function of this name but under its own prefix, so a word
// used on both screens needs two entries.
Words FreeDom(const std::string& text);
// The code lands inside the colour tag: "AB12" gives "My ID: <color=white>AB12</color>", with only
// the code in white.
inline Words MyID(const Words& code) {
    return Words::Of("2_Leaderboard/FRIEND_SEARCH_ID", "My ID: <color=white>{ID}</color>").With("{ID}", code);
}
// Has the same name as a function in ZeroZuzirizo_Shared but its own term, and its placeholder is
// {levelUnlock}, so a translation of one can't be copied to the other.
inline Words UnLockLevel(int level) {
    return Words::Of("2_Leaderboard/REACH_LEVEL_X", "Reach <color=#F5DC06>Level {levelUnlock}</color> to unlock<br>"
                                                    "<color=#71F43B>Leaderboard</color>").With("{levelUnlock}", level);
}
}  // namespace ZeroZuzirizo_LeaderBoard

namespace ZeroZuzirizo_Home {
inline constexpr std::string_view Prefix = "3_Home/";
inline Words Level(int level) {
    // Joins the translated word and the number by hand, as in "Level 7". The term has no
    // placeholder, so the number follows the word in every language. The level is captured by
    // value because the function may run later.
    return Words::Made([level] { return Words::Of("3_Home/LEVEL", "Level") + ' ' + std::to_string(level); });
}
}  // namespace ZeroZuzirizo_Home

namespace ZeroZuzirizo_Team {
inline constexpr std::string_view Prefix = "4_Team/";
// The status is in capitals in the English as well as in the term: "Open" gives 4_Team/OPEN with
// "OPEN".
Words TypeTeam(const std::string& status);
// Keeps the role's own spelling as the English and uses capitals only for the term.
Words RoleName(const std::string& roleName);
inline Words GetTextLeader(bool isDelete) {
    // True picks the text for removing a co-leader, false the one for making one.
    return Words::Of(isDelete ? "4_Team/DELETE_CO_LEADER" : "4_Team/MAKE_CO_LEADER", "");
}
inline Words CreateLevel() { return Words::Of("4_Team/CREATE", "CREATE"); }
// The colour is filled into the tag itself, so it has to be something the tag accepts, such as
// "white" or "#FFD630". With 20 and "#FFD630" the middle becomes <color=#FFD630>Level 20</color>.
inline Words ReachLevel(int level, const Words& color) {
    return Words::Of("4_Team/REACH_LEVEL", "Reach <color={COLOR}>Level {LEVEL}</color> to Join teams!")
        .With("{LEVEL}", level).With("{COLOR}", color);
}
}  // namespace ZeroZuzirizo_Team

namespace ZeroZuzirizo_Inventory {
inline constexpr std::string_view Prefix = "5_Inventory/";
// ZaduName calls this hook at once to get its English words, so it has to be filled before the
// first such name is asked for.
inline Hook<std::string(int skin)> skinName{"ZeroZuzirizo_Inventory::skinName"};
// Keeps upper and lower case in the term, unlike UpString and the FreeDom functions, so entries
// for themes must be spelled in the same case.
Words ThemeName(const std::string& nameTheme);
// The number makes the term: skin 3 is looked up as 5_Inventory/ZADU_3, with the result of
// skinName(3) as its English. A new skin therefore needs an entry and a name, but no code here.
inline Words ZaduName(int skin) { return Words::Of("5_Inventory/ZADU_" + std::to_string(skin), skinName(skin)); }
inline Words UnlockAtLevelX(int level) {
    // The size and colour tags are part of the text, so a translation has to repeat them to look
    // the same.
    return Words::Of("5_Inventory/UNLOCK_AT_LEVEL_X",
                     "<size=64>Unlocks at <color=#FFFC3C>level {LEVEL}</color></size>").With("{LEVEL}", level);
}
inline Words Comming() { return Words::Of("5_Inventory/COMMING", "Comming Soon"); }
}  // namespace ZeroZuzirizo_Inventory

namespace ZeroZuzirizo_Item {
inline constexpr std::string_view Prefix = "6_Item/";
inline Words SizeUp() { return Words::Of("6_Item/BOOSTER.SIZE_UP", "Enlarge"); }
// The player reads other words than the function and the term suggest: Magnet is "Vacuum", Freeze
// is "Time Stop" and Lightning is "Bonus EXP". Search by the term, not by the English, when
// looking for an entry.
inline Words Magnet() { return Words::Of("6_Item/BOOSTER.MAGNET", "Vacuum"); }
inline Words Compass() { return Words::Of("6_Item/BOOSTER.COMPASS", "Compass"); }
inline Words Freeze() { return Words::Of("6_Item/BOOSTER.FREEZE", "Time Stop"); }
inline Words SpeedUp() { return Words::Of("6_Item/BOOSTER.SPEED_UP", "Speed Up"); }
inline Words Lightning() { return Words::Of("6_Item/BOOSTER.LIGHTNING", "Bonus EXP"); }
inline Words Chrono() { return Words::Of("6_Item/BOOSTER.CHRONO", "Bonus Time"); }
// How long they last, in seconds.
inline Words SizeUpDes(int duration) {
    // The number and its unit share the colour tag: 10 gives "<color=#22aa22>10 seconds</color>".
    // The unit is fixed in the plural, so 1 gives "1 seconds".
    return Words::Of("6_Item/BOOSTER.SIZE_UP_DES", "Increase the size of your hole for <color=#22aa22>{DURATION} "
                                                   "seconds</color>").With("{DURATION}", duration);
}
inline Words MagnetDes(int duration) {
    return Words::Of("6_Item/BOOSTER.MAGNET_DES", "Attract items into your hole for <color=#22aa22>{DURATION} "
                                                  "seconds</color>").With("{DURATION}", duration);
}
inline Words CompassDes(int duration) {
    return Words::Of("6_Item/BOOSTER.COMPASS_DES", "Indicates the position of goal items for <color=#22aa22>{DURATION} "
                                                   "seconds</color>").With("{DURATION}", duration);
}
inline Words FreezeDes(int duration) {
    // The duration is a whole number of seconds and goes in unchanged, without conversion to
    // minutes: 90 reads "90 seconds".
    return Words::Of("6_Item/BOOSTER.FREEZE_DES", "Stop the timer for <color=#22aa22>{DURATION} seconds</color>")
        .With("{DURATION}", duration);
}
inline Words SpeedUpDes(int duration) {
    return Words::Of("6_Item/BOOSTER.SPEED_UP_DES", "Increase the hole's movement speed for <color=#22aa22>{DURATION} "
                                                    "seconds</color>").With("{DURATION}", duration);
}
// This one and ChronoDes take a number like the other descriptions, so that they can be called
// alike, but their texts have no place for it.
inline Words LightningDes(int) { return Words::Of("6_Item/BOOSTER.LIGHTNING_DES", "Add XP to level up your hole"); }
inline Words ChronoDes(int) { return Words::Of("6_Item/BOOSTER.CHRONO_DES", "Add extra time for the level"); }
}  // namespace ZeroZuzirizo_Item

namespace ZeroZuzirizo_Toast {
// ToastTerm puts this before every term that it builds, so Refusal and UpStringToast find only
// entries under it.
inline constexpr std::string_view Prefix = "8_Toast/";
Words UpStringToast(const std::string& text);  // "Not enough coins!" is the term 8_Toast/NOT_ENOUGH_COINS!
// What the server says. With a number in it, "Reach Level 50!", the term may be 8_Toast/REACH_LEVEL_{VALUE}!
Words Refusal(const std::string& message);
inline Words OOPWrong() {
    return Words::Of("8_Toast/OOP_WRONG", "Oops! Something went wrong.< br > Please try again later.");
}
inline Words REACH_LV_X(int level) {
    // The placeholder looks like an expression, but nothing evaluates it; With replaces it letter
    // by letter. A level of 20 gives "Reach <color=#CB331E>20</color> to join teams!".
    return Words::Of("8_Toast/REACH_LEVEL_X", "Reach <color=#CB331E>{teamData.required_levels}</color> to join teams!")
        .With("{teamData.required_levels}", level);
}
// Takes what was searched for, a name or an ID, and puts it into the sentence in yellow.
Words UserNotFoundToast(const std::string& value);
inline Words TheStoreHasNotBeenInitializedYet_PleaseWait() {
    return Words::Of("8_Toast/STORE_NOT_INIT_YET", "The store has not been initialized yet. Please wait!");
}
inline Words TheEventHasEnded() { return Words::Of("8_Toast/THE_EVENT_HAS_END", "The event has ended!"); }
inline Words AdsNotAvailable_PleaseTryAgainLater() {
    return Words::Of("8_Toast/ADS_NOT_AVAILABLE", "Ads not available. Please try again later!");
}
}  // namespace ZeroZuzirizo_Toast

namespace ZeroZuzirizo_Popup {
inline constexpr std::string_view Prefix = "9_Popups/";
// The key ends the term and is also the English. It isn't put in capitals, so it must match the
// entry's case.
inline Words DuelDetail(const std::string& tempKey) { return Words::Of("9_Popups/DUEL_POPUP.DETAIL_" + tempKey, tempKey); }
// The key only changes the term; the English is the same for each key, so texts that differ by key
// have to come from the language tables.
inline Words FBLogin(const std::string& key) { return Words::Of("9_Popups/FB_LOGIN." + key, "Facebook..."); }
inline Words Stage() { return Words::Of("9_Popups/DUEL_POPUP.STAGE", "Stage"); }
inline Words ReachLevel() {  // the caller fills the level and the event's name
    return Words::Of("9_Popups/EVENT_UNLOCK.REACH_LEVEL_X",
                     "Reach <color=#FFE400>Level {LEVEL}</color> to join {EVENT_NAME}");
}
inline Words Ver() { return Words::Of("9_Popups/PAUSE.VER", "VER"); }
inline Words CompleteLevel(const Words& level, const Words& /*chest*/) {
    return Words::Of("9_Popups/PASS.COMPLETE_X_LEVELS", "Complete <color=#FFD630>{N_LEVELS} levels</color> to receive "
                                                        "{N_CHEST}<color=#FFD630>Bonus Chest</color>")
        .With("{N_LEVELS}", level).With("{N_CHEST}", "");
}
inline Words ClimRowYouPush(const std::string& name, int floor, int coin) {
    // The long placeholder contains angle brackets and is replaced as a whole, so its spelling in
    // With and in the text must agree to the letter. The name goes through Literally because it
    // lands in rich text, where a character such as < could be read as the start of a tag. A coin
    // of 50 reads "gain 50", followed by the sprite.
    return Words::Of("9_Popups/CLIMB_ROW.YOU_PUSH",
                     "You pushed {playerData.displayName} to step {floor} and gain "
                     "{OrlekConfig.Instance<GameConfig>().TOWER_CLIMB_KICK_REWARD} <sprite=0>")
        .With("{playerData.displayName}", Literally(name)).With("{floor}", floor)
        .With("{OrlekConfig.Instance<GameConfig>().TOWER_CLIMB_KICK_REWARD}", coin);
}
// The same event seen by the one who was pushed: "Mia" and 3 read "Mia pushed you to step 3!".
inline Words ClimRowPushYou(const std::string& name, int floor) {
    return Words::Of("9_Popups/CLIMB_ROW.PUSH_YOU", "{playerData.displayName} pushed you to step {floor}!")
        .With("{playerData.displayName}", Literally(name)).With("{floor}", floor);
}
// The step is {FloorCache} here and {floor} in the two texts above, so their translations can't be
// exchanged. The name stays outside the white part.
inline Words KnockOut(const std::string& name, int floor) {
    return Words::Of("9_Popups/TOWER_CLIMB.KNOCK_OUT",
                     "{trimmedName} <color=white>Pushed you to step {FloorCache}<br>when you were gone!</color>")
        .With("{trimmedName}", Literally(name)).With("{FloorCache}", floor);
}
inline Words PiggyBank_Detail() {
    return Words::Of("9_Popups/PIGGY_BANK.DETAIL",
                     "Play to collect coins in your<br>Savings Jar and get a Special offer!");
}
inline Words PiggyBank_DetailOffer() {
    return Words::Of("9_Popups/PIGGY_BANK.DETAIL_OFFER", "Piggy Bank is Full<br>Hurry up and buy it at a great price!");
}

namespace Pass {
// The new value comes first: "8" and "5" read "8 lives instead of 5". Both are Words, and swapping
// them would still compile.
inline Words LivesInsteadOf(const Words& newValueText, const Words& defaultValueText) {
    return Words::Of("9_Popups/PASS.BUY_MORE_LIVES", "{new_value} lives instead of {default_value}")
        .With("{new_value}", newValueText).With("{default_value}", defaultValueText);
}
// Each of the four notices below has a Title and a Content function whose terms share a stem, here
// START_PASS. The pass name comes as Words, so that a translated name can go into the translated
// sentence.
inline Words QuorellPass_NotiStartPassTitle(const Words& passName) {
    return Words::Of("9_Popups/PASS.NOTI.START_PASS_TITLE", "{PASS_NAME} BEGIN 🌟🌟🌟!").With("{PASS_NAME}", passName);
}
inline Words QuorellPass_NotiStartPassContent(const Words& passName) {
    return Words::Of("9_Popups/PASS.NOTI.START_PASS_CONTENT",
                     "🌟 New Adventure Begins! Join the {PASS_NAME} now and unlock exclusive rewards! 💎✨")
        .With("{PASS_NAME}", passName);
}
inline Words QuorellPass_NotiNotifyTitle() {
    return Words::Of("9_Popups/PASS.NOTI.NOTIFY_TITLE", "Don't miss out on your rewards! 💰💰💰");
}
inline Words QuorellPass_NotiNotifyContent(const Words& passName) {
    return Words::Of("9_Popups/PASS.NOTI.NOTIFY_CONTENT", "⏰Time is running out! Join the {PASS_NAME} now! 🚀💰")
        .With("{PASS_NAME}", passName);
}
// Puts the name before the fixed words, while the matching Content takes no name at all.
inline Words QuorellPass_NotiFinishPassTitle(const Words& passName) {
    return Words::Of("9_Popups/PASS.NOTI.FINISH_PASS_TITLE", "{PASS_NAME} HAS ENDED 🎉 🎉 🎉").With("{PASS_NAME}", passName);
}
inline Words QuorellPass_NotiFinishPassContent() {
    return Words::Of("9_Popups/PASS.NOTI.FINISH_PASS_CONTENT", "Claim your exclusive rewards now! 🏆🔥");
}
inline Words QuorellPass_NotiClaimRewardTitle() {
    return Words::Of("9_Popups/PASS.NOTI.CLAIM_REWARD_TITLE", "Milestone Achieved!  🏅 🏅 🏅");
}
// Needs the pass name although its Title doesn't, because the name stands in the middle of the
// sentence.
inline Words QuorellPass_NotiClaimRewardContent(const Words& passName) {
    return Words::Of("9_Popups/PASS.NOTI.CLAIM_REWARD_CONTENT",
                     "🏅 Milestone Achieved! You've reached a new tier in the {PASS_NAME}! Keep going for more rewards! "
                     "💎🚀").With("{PASS_NAME}", passName);
}
}  // namespace Pass
}  // namespace ZeroZuzirizo_Popup

namespace StringExtensions {
// Returns a plain string and not Words, so the result doesn't follow a change of language.
std::string CamelCaseToNormal(std::string_view input);  // "TowerClimb" gives "Tower Climb"
}

}  // namespace talmo
