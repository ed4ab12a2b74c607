#pragma once
#include "app/popups/in_game_popup_base.h"
#include "app/rankings/player_row.h"
#include "events/team_collection/team_collection_messages.h"

namespace talmo {

class EventGuide;
class StageChest;
class TeamAvatarUI;
class TeamBar;
class TimeCountDownFormatDHM;

// On the event's home button: says that pieces count twice.
class DoubleScoreTag : public Component {
    COMPONENT(DoubleScoreTag, Component);
    FIELD(Ref<GameObject>, x2TagGo);

protected:
    void OnUpdate() override;
};

class TeamCollectionJoinPopup : public InGamePopupBase {
    COMPONENT(TeamCollectionJoinPopup, InGamePopupBase);
    FIELD(Ref<TimeCountDownFormatDHM>, countDownFormatDHM);

    void OnShow() override;
    void ShowSample() override;
    void Join();
    OPERATION(Join);
};

class TeamCollectionMemberRow : public PlayerRow {
    COMPONENT(TeamCollectionMemberRow, PlayerRow);
    FIELD(Ref<GameObject>, nothingYet);  // in place of the score's ground

    void Show(const TeamCollectionMemberData& member, const RewardData* reward);
};

// The team's bar with its chests, and all members by what they brought. After the end it gives the best ones their prizes.
class TeamCollectionPopup : public InGamePopupBase {
    COMPONENT(TeamCollectionPopup, InGamePopupBase);
    static constexpr std::string_view File = "TeamCollection Popup";
    FIELD(Ref<InfScrollInsertLabels>, infScroll);
    FIELD(Ref<DetectElement>, ownRow);
    FIELD(Ref<TeamAvatarUI>, teamAvatar);
    FIELD(Ref<Text>, teamName);
    FIELD(Ref<Text>, txtScore);
    FIELD(Ref<TimeCountDownFormatDHM>, timeCount);
    FIELD(Ref<TimeCountDownFormatDHM>, timeX2);
    FIELD(Ref<GameObject>, x2Obj);      // while pieces count twice
    FIELD(Ref<GameObject>, defaulObj);  // at all other times
    FIELD(Ref<EventGuide>, guidePanel);
    FIELD(Ref<TeamBar>, bar);
    FIELD(std::vector<Ref<StageChest>>, rewardUis);

    void ShowGuide();
    void OpenOfferPopup();
    void OnClose() override;
    void ShowSample() override;
    OPERATION(ShowGuide);
    OPERATION(OpenOfferPopup);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnRefresh();
    void OnNews();
    void OnGetTeamCollectionData(const TeamCollectionData& data);
    void ShowSummary();
    void ShowDoubleScore();
    void ShowChests();
    void ShowMembers();
    void Claim(int index);
    void ClaimTopReward();

    std::optional<TeamCollectionData> data_;
    int active_ = -1;  // members who have brought something, as the list shows it
    bool isAsking_ = false, hadInfo_ = false;
};

}  // namespace talmo
