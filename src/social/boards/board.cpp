/*
 * Passes a chosen tab on through the event manager and makes the board that is enabled show that
 * tab's list or ask for it.
 */
#include "social/boards/board.h"

#include "engine/core/listening.h"

namespace talmo {

DESCRIBE(LBToggle)
DESCRIBE(LBNameToggle)
DESCRIBE(LBTypeToggle)
DESCRIBE(Board)

void LBToggle::OnCreate() {
    onChange.Add([this](bool isOn) {
        if (isOn) Tell();
    });
}

void LBToggle::SelectToggle() {
    if (on) Tell();
    else SetOn(true);
}

void Board::OnCreate() { controller = GetComponentInParent<LeaderboardController>(); }
void Board::OnEnable() { ListenWhileEnabled(LeaderBoardEventManager::Instance().SelectLeaderBoardType, this, &Board::OnSelectLeaderboardType); }

// The flag is spent on the first opening, so coming back to the board keeps the tab the player
// chose, until OnControllerDisable.
void Board::Open() {
    if (std::exchange(setDefault, false)) defaultType->SelectToggle();
}

void Board::OnSelectLeaderboardType(LeaderboardType type) {
    lbType = type;
    SendCS();
}

void Board::OnControllerDisable() { setDefault = true; }

}  // namespace talmo
