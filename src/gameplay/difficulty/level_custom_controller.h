#pragma once
// Decides at each start of a level how much easier or harder it is made for the player, and learns from how it went.
//
// Who failed often in earlier sessions is helped first. Otherwise the game server says how much harder the level is
// for this player than it should be, and may send the relief itself; without one the band tables tell it.
#include <memory>
#include <optional>

#include "data/config/game_config_service.h"
#include "net/sync/level_custom_info.h"

namespace talmo {

struct LevelCustomData;
struct LevelCustomService;

namespace LevelCustomController {

using Relief = std::shared_ptr<LevelCustomRuntimeInfo>;  // null: the level stays as it is

int ConfigType();  // 0: off
bool IsRichPlayer();
void GetEloDif();  // asks the server ahead of the current level

Relief GetRuntimeLevelCustomInfo(bool isGenerateLevel);
void OnLevelFailed();     // counts only above the level from which bands apply
void OnLevelCompleted();

// --- Fails of this session, and those of the sessions before since the last win
int SessionFails();
int PreSessionFails();

// --- The rules alone
struct Player {
    LevelCustomData& data;
    bool isRich = false;
    int eloDif = 0;
    int sessionFails = 0;
};
Relief FromBands(const LevelCustomService& service, const Player& player, LevelType type);
// Steps of percentage, amount and time that a config point stands for.
struct Steps {
    int percentage, amount, time;
    bool operator==(const Steps&) const = default;
};
Steps GetFieldPointsByConfigPoint(int configPoint);

}  // namespace LevelCustomController
}  // namespace talmo
