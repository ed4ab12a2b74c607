/*
 * Declares the popups for places, pushes and rewards, and the row that the push history repeats.
 * The first two fill themselves from OnGetDataSuccess once data arrives, while the reward ladder
 * is filled directly in OnShow.
 */
#pragma once
// The lists that open from the tower: who is where, who pushed whom, and what waits on the way.
#include "app/popups/in_game_popup_base.h"
#include "events/tower_climb/rules/tower_climb_controller.h"

namespace talmo {

// Naming these types is enough for the Ref fields and for a return type; code that calls
// GetLeaderBoardPlayer needs the full RankedPlayer.
class AvatarUI;
class Box;
class InfScroll;
class Milestones;
class Ranking;
class Text;
struct RankedPlayer;

UserInfo InfoOf(const PlayerSortData& player);

class TowerClimbLeaderboardPopup : public InGamePopupBase {
    COMPONENT(TowerClimbLeaderboardPopup, InGamePopupBase);
    static constexpr std::string_view File = "TowerClimbLeaderboard Popup";
    FIELD(Ref<Ranking>, ranking);
    FIELD(Ref<GameObject>, loadingObj);

    void ShowSample() override;
    // Static, since it reads nothing but the shared race data and needs no open popup.
    static std::vector<RankedPlayer> GetLeaderBoardPlayer();

protected:
    void OnEnable() override;

private:
    void OnGetDataSuccess();
};

class TowerClimbHistoryRowUI : public Component {
    COMPONENT(TowerClimbHistoryRowUI, Component);
    FIELD(Ref<Box>, bgImage);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<AvatarUI>, avatar);

    // The flag is seen from the local player: true if he pushed the other down, false if the other
    // pushed him.
    void Init(const PlayerSortData& other, bool playerPushed, int floor);
};

class TowerClimbHistoryPopup : public InGamePopupBase {
    COMPONENT(TowerClimbHistoryPopup, InGamePopupBase);
    static constexpr std::string_view File = "TowerClimbHistory Popup";
    FIELD(Ref<InfScroll>, infScroll);
    FIELD(Ref<GameObject>, loadingObj);
    FIELD(Ref<GameObject>, nothingHappenedObj);

    void ShowSample() override;

protected:
    void OnEnable() override;

private:
    void OnGetDataSuccess(const TowerClimbHistory& history);

    // Has to stay unchanged while rows are shown, as they look up their entries here by index.
    TowerClimbHistory history_;
};

class TowerClimbRewardPopup : public InGamePopupBase {
    COMPONENT(TowerClimbRewardPopup, InGamePopupBase);
    static constexpr std::string_view File = "TowerClimbReward Popup";
    FIELD(Ref<Milestones>, ladder);

    void OnShow() override;
    void ShowSample() override;
};

}  // namespace talmo
