/*
 * Builds the words for the space jump popups from a key and an English fallback. Get puts Prefix
 * before the key; With also adds the part that the popups' keys share and fills {VALUE}. Coin
 * amounts are formatted with commas first, while counts of levels and players are plain digits.
 */
#pragma once
#include "engine/core/words.h"
#include "foundation/text/number_formatter.h"

namespace talmo::ZeroZuzirizo_SpaceJump {

inline constexpr std::string_view Prefix = "9_Popups/";
inline Words Get(const std::string& key, const std::string& fallback) { return Words::Of(std::string(Prefix) + key, fallback); }
// The key is given here without its common part: "PRIZE" ends up as
// "9_Popups/SPACE_JUMP_POPUP.PRIZE". Functions that call Get directly have to write that part
// themselves.
inline Words With(const std::string& key, const std::string& fallback, const Words& value) {
    return Get("SPACE_JUMP_POPUP." + key, fallback).With("{VALUE}", value);
}

inline Words Prize(int value) { return With("PRIZE", "Grand Prize <sprite=0> {VALUE}", NumberFormatter::FormatWithComma(std::int64_t(value))); }
inline Words Detail(int value) { return With("DETAIL", "Beat {VALUE} more levels to complete the challenge!", std::to_string(value)); }
inline Words DetailWin() { return Get("SPACE_JUMP_POPUP.DETAIL_WIN", "Congratulation! You completed the showdown!"); }
inline Words GuideStart() { return Get("SPACE_JUMP_POPUP.GUIDE_START", "Start the challenge with other players"); }
inline Words GuideReward(int value) {
    return With("GUIDE_REWARD", "Get your share of {VALUE} coins!!!", NumberFormatter::FormatWithComma(std::int64_t(value)));
}
inline Words ShareReward(int value) {
    return With("SHARE_REWARD", "You are sharing the reward <br>with {VALUE} other winners!", std::to_string(value));
}
inline Words Lose(int value) { return With("LOSE", "{VALUE} other will continue their showdown", std::to_string(value)); }
inline Words JoinDelay() {
    return Get("SPACE_JUMP_POPUP.JOIN_DELAY", "You’ve win a showdown!<br>Please wait before joining another");
}

}  // namespace talmo::ZeroZuzirizo_SpaceJump
