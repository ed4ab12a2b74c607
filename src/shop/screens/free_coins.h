#pragma once
// Coins for nothing, from time to time. There are two kinds, and the configuration opens each:
//
//   for an ad   a few times in a row, then a pause that this device keeps
//   at once     then a pause that goes with the player to another device
#include <cstdint>

#include "engine/core/component.h"

namespace talmo {

class ButtonUIBase;
class Text;
class TimeCountDownFormatDHM;

namespace FreeCoins {

enum class Kind { ForAnAd, AtOnce };

bool IsOpen(Kind kind);
int Coins(Kind kind);
std::int64_t SecondsLeft(Kind kind);  // until the next ones
bool CanClaim();                      // those at once: the shop's button says so

struct Claims {
    int left, most;
};
Claims ClaimsForAds();  // before the next pause

void Claim(Kind kind);  // pays them; whoever asks has seen that it may, and has shown the ad
inline Signal<> RefreshClaimStatusEvent;  // they were claimed, or the server has told the time

}  // namespace FreeCoins

// A card of the shop.
class FreeCoinShopPack : public Component {
    COMPONENT(FreeCoinShopPack, Component);
    FIELD(bool, forAnAd) = false;
    FIELD(Ref<TimeCountDownFormatDHM>, cooldownCountdown);
    FIELD(Ref<Text>, txtValue);
    FIELD(Ref<Text>, freeTmp);
    FIELD(Ref<ButtonUIBase>, claimBtn);
    FIELD(Ref<GameObject>, dotNotice);

    void Refresh();
    void OnClaimButtonClick();
    OPERATION(OnClaimButtonClick);

protected:
    void OnEnable() override;

private:
    FreeCoins::Kind Kind() const { return forAnAd ? FreeCoins::Kind::ForAnAd : FreeCoins::Kind::AtOnce; }
};

}  // namespace talmo
