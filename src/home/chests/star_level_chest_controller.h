#pragma once
// The two treasures of the home screen: one fills with levels won, one with the stars earned in them. A full one opens
// when the player comes home, and the next is drawn from the configured ones.
#include "data/catalogue/reward_data.h"
#include "data/save/event_records.h"
#include "data/catalogue/source_sink.h"

namespace talmo {

struct GameConfig;

class StarLevelChestController {
public:
    ENUM_IN_CLASS(StarLevelProgress, Star, Level)
    static const StarLevelChestController& Of(StarLevelProgress kind);

    static int GetLevelUnlock();
    static bool IsUnlocked();

    int Step() const;           // levels or stars that fill a chest
    int Total() const;          // since the chests have opened
    int Threshold() const;      // the total at which the present chest is full
    int Shown(int onTheWay = 0) const;          // in the present chest, up to a step
    int MostProgress() const;   // no more is counted
    bool IsShown() const { return MostProgress() >= Threshold(); }
    bool IsDue() const { return IsUnlocked() && Total() >= Threshold(); }

    MultipleRewardData Reward() const;                // what the present chest holds
    static std::optional<std::vector<MultipleRewardData>> GetChestReward(std::string_view list, ChestType type);

    int Count(int amount) const;                      // after a won level; gives what was counted
    MultipleRewardData Claim() const;                 // pays the full chest and draws the next; saves
    void CheckAndResetData() const;                   // after the configuration has changed the step; saves a change

    ChestType chestType;
    std::string_view where;

private:
    using Data = StarLevelChestData;
    StarLevelChestController(StarLevelProgress kind);
    std::vector<MultipleRewardData> Chests() const;
    int IndexIn(const std::vector<MultipleRewardData>& chests) const;

    int Data::*progress_, Data::*threshold_, Data::*index_;
    int GameConfig::*step_;
    std::string GameConfig::*list_;
    std::size_t capPlace_;
    SourceSinkTypeEnum source_;
};

}  // namespace talmo
