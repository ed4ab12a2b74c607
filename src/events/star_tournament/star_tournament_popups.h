#pragma once
#include "app/invitations/join_popup.h"
#include "app/rankings/player_row.h"
#include "events/star_tournament/star_tournament_messages.h"

namespace talmo {

class Particles;
class TimeCountDownFormatDHM;

// Invites into a tournament.
class StarTournamentJoinPopup : public JoinPopup {
    COMPONENT(StarTournamentJoinPopup, JoinPopup);
    static constexpr std::string_view File = "StarTournament Join Popup";

    void ShowSample() override;

protected:
    void GoOn() override;
};

class StarTournamentPlayerRow : public PlayerRow {
    COMPONENT(StarTournamentPlayerRow, PlayerRow);
    FIELD(Ref<GameObject>, infoTrans);  // all that it shows
    FIELD(Ref<GameObject>, arrow);      // marks the player's own row
    FIELD(Ref<GameObject>, podium);     // and so does its light

    void Show(const StarTournamentPlayerData& player, std::optional<MultipleRewardData> reward);
    void IdleMyRow();
};

// The players by their stars: three with their chests, the others below. When the player has gained places since he last
// looked, his row climbs past those that he has overtaken. Once the tournament is over it gives him his chest.
class StarTournamentPopup : public InGamePopupBase {
    COMPONENT(StarTournamentPopup, InGamePopupBase);
    static constexpr std::string_view File = "StarTournament Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, eventCountDown);
    FIELD(Ref<TimeCountDownFormatDHM>, phaseCountDown);
    FIELD(std::vector<Ref<StarTournamentPlayerRow>>, top3PlayerRows);
    FIELD(std::vector<Ref<StarTournamentPlayerRow>>, overTop3PlayerRows);
    FIELD(Ref<GameObject>, lockGo);    // takes all touches while something moves
    FIELD(Ref<GameObject>, ruleGo);
    FIELD(Ref<GameObject>, congraGo);
    FIELD(Ref<GameObject>, loseGo);
    FIELD(Ref<Particles>, appearRowFx);
    FIELD(Ref<GameObject>, loadingGo);
    FIELD(Ref<GameObject>, dataGo);
    FIELD(float, moveDuration) = 0.2f;      // for each place
    FIELD(float, scaleDuration) = 0.3f;     // to lift a row and to set it down
    FIELD(float, pickIdleDuration) = 0.1f;  // between the steps
    FIELD(float, pickOffsetY) = 25;         // how far it is lifted

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    using Players = std::vector<StarTournamentPlayerData>;
    using Step = void (StarTournamentPopup::*)();

    void OnGetDataSuccess();
    void CloseWithoutTournament();
    void PutRowsBack();
    void InitToShow(const StarTournamentData& data, int rank, Step next);
    void InitData(const Players& players, int prizes);
    static Players GetOldPlayerDatas(Players players, int rank, int oldRank);
    void MarkMyRow(int rank);
    float ClimbDuration(int places) const;
    Tween MoveRowUp(int from, int to);
    void SparkleAt(const GameObject& row);
    void Pass(StarTournamentPlayerRow& climber, int passed);
    void CheckAndFinishTour();
    void Present(const MultipleRewardData& reward, ChestIconRW* chest);
    void Unlock();

    std::vector<Vec2> overTop3Pos_;  // where the rows of the column belong
    int rank_ = -1;                  // the player's
    Tween showSeq_;
};

}  // namespace talmo
