/*
 * Offers a fixed list of reasons and a small record of two free texts that can go with them.
 */
#pragma once
// Where a change of the player's possessions comes from or goes to, as the resource log names it.
#include "engine/core/type.h"

namespace talmo {

// No entry sets its number, so they count up from 0. A name put in the middle shifts the numbers
// of all that follow; one added at the end leaves them alone.
ENUM(SourceSinkTypeEnum, Buy_In_app, CSKH, InGame, Leaderboard, WinGame, WinGameBonusCoin, WinGameWatchAds,
     DailyLogin, GoldenTreasure, TUT, StarLevelChest, StarChest, LevelChest, BuyBooster, RefillLives,
     RatePopup, RacePopup, HiddenTreasurePopup, PinBallPopup, PartyPopup, SpaceJumpPopup, Booster_SizeUp,
     Booster_Magnet, Booster_Compass, Booster_Freeze, PreBooster_Lightning, PreBooster_Chrono,
     Revive_Exploded, Revive_TimesUp, EditName_LB, Coin_Booster, Team_Help, Team_Creation_Fee, Booster_RW,
     LoginFacebook, MountainStreak, RivirePass, RivirePass_Skip, Booster_SpeedUp, Free_Coin_IAP, CardChest,
     CardFinishGroup, CardGrandPrice, RivirePass_Activated, TeamCollection, TeamGift, TeamCollectionOffer,
     Duel, StarTournament, EndlessTreasure, TowerClimb, Skin_Inventory)

struct ResourceDetail {
    RECORD(ResourceDetail)
    FIELD(std::string, where);
    FIELD(std::string, detail);

    // Has to be written out, because the constructor below keeps the compiler from supplying one.
    ResourceDetail() = default;
    ResourceDetail(std::string where, std::string detail)
        : where(std::move(where)), detail(std::move(detail)) {}
};

}  // namespace talmo
