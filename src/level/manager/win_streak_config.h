#pragma once
// Levels won in a row bring lightnings and chronos that burst out on the next board.

namespace talmo::WinStreakConfig {

inline constexpr int MaxStreak = 3;

int GetLightningItemAmountByWinStreak(int streak);
int GetChronoItemAmountByWinStreak(int streak);

inline bool LastLevelWinAtFirstTry = false;

}  // namespace talmo::WinStreakConfig
