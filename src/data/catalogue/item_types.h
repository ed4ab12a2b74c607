#pragma once
// The vocabulary of things a player can be given. The numbers are part of saves and configuration texts.
#include "engine/core/type.h"

namespace talmo {

ENUM(RewardItemType, None, Coin, SizeUp, Magnet, Compass, Freeze, Lightning, Chrono, Lives, NoAds,
     LightningUnlimited, LivesUnlimited, ChronoUnlimited, X2Item, AvatarFrame, MaxLive, NameStyle,
     Dandelion, CardPack, SpeedUp = 20, TCX2, Skin, Star)

ENUM(Booster_PowerUp_Type, None, SizeUp = 2, Magnet, Compass, Freeze, Lightning, Chrono, SpeedUp = 20)

ENUM(RewardTitleType, None, Default, Bonus_Unlock, New_Booster, New_Skin)

ENUM(ChestType, None, WoodenChest, BronzeChest, SilverChest, GoldenChest, DiamondChest, StarChest, RedBox,
     PurpleBox, HT_1, HT_2, HT_3, HT_4, HT_5, Party_1, Party_2, Party_3, ST_1, ST_2, ST_3, Duel_1, Duel_2,
     Duel_3, TC_1, TC_2, TC_3)

ENUM(CardPackType, CardPackGreen, CardPackBlue, CardPackPurple, CardPackRed, CardPackGold)

}  // namespace talmo
