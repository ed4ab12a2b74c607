#include "social/boards/board.h"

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
void Board::OnEnable() { LeaderBoardEventManager::Instance().SelectLeaderBoardType.Add(this, &Board::OnSelectLeaderboardType); }
void Board::OnDisable() { LeaderBoardEventManager::Instance().SelectLeaderBoardType.Remove(this, &Board::OnSelectLeaderboardType); }

void Board::Open() {
    if (std::exchange(setDefault, false)) defaultType->SelectToggle();
}

void Board::OnSelectLeaderboardType(LeaderboardType type) {
    lbType = type;
    SendCS();
}

void Board::OnControllerDisable() { setDefault = true; }

}  // namespace talmo
