/*
 * Puts the event on screen: the invitation, a member's row and the main popup with its clock,
 * chests, bar and standings. On opening, the main popup shows the time and total known from
 * InfoData and asks the server; the answer arrives through a signal, is kept in data_ and fills
 * the rest. Later news leads to a new question only where its numbers differ from data_. Claims
 * are sent from here, and their callbacks mark the reward in data_ without waiting for fresh data.
 * Until the first answer data_ is empty, so code that can run earlier has to test it.
 */
#include "events/team_collection/team_collection_popups.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/localization/texts.h"
#include "app/players/team_avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/rewards/stage_chest.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/listening.h"
#include "events/team_collection/team_bar.h"
#include "events/team_collection/team_collection_controller.h"
#include "events/team_collection/team_offer_popups.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(DoubleScoreTag)
DESCRIBE(TeamCollectionJoinPopup)
DESCRIBE(TeamCollectionMemberRow)
DESCRIBE(TeamCollectionPopup)

namespace {

using Controller = TeamCollectionController;

constexpr std::string_view kGuideKey = "TEAM_COLLECTION_GUIDE";
// In ms: 4 days and 6 hours.
constexpr std::int64_t kSampleTime = 367'200'000;

TeamCollectionData Sample() {
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    // The numbers agree with each other: the member scores below add up to 3380, which lies past
    // the second of the three thresholds. So one chest is claimed, one can be claimed and one is
    // locked.
    TeamCollectionData data{.eventId = 1, .timeEnd = now + kSampleTime, .bonusTimeEnd = now + 2'530'000, .totalScores = 3380,
                            .rewardsReceived = {1, 0, 0}, .teamInfo = {7, "Night Owls", 0, 7, 30}};
    for (int scores : {1000, 3000, 6000}) data.rewards.push_back({scores, {}});
    // The player's real code, so that ShowMembers finds his own row among the samples.
    const int me = DataManager::Instance().User().code;
    for (const auto& [code, name, avatar, score] : {std::tuple(43845, "Mia", 3, 1020), {46972, "Leo", 5, 880}, {me, "You", 1, 690},
                                                    {53226, "Bruno the Bear of the Woods", 2, 410}, {56353, "Luna", 6, 380},
                                                    {59480, "Rocky", 4, 0}, {62607, "Koala", 7, 0}})
        data.members.push_back({{.code = code, .displayName = name, .avatar_id = avatar}, int(data.members.size()) + 1, score});
    return data;
}

}  // namespace

void DoubleScoreTag::OnUpdate() { x2TagGo->SetActive(Controller::IsX2Bonus() && !Controller::IsShowNotice()); }

// --- Joining ----------------------------------------------------------------------------------------

void TeamCollectionJoinPopup::OnShow() {
    InGamePopupBase::OnShow();
    countDownFormatDHM->StartCountDown(Controller::GetTimeLeft());
}

void TeamCollectionJoinPopup::ShowSample() {
    OnShow();
    // Set after OnShow, which starts the clock with the real time left. The countdown takes
    // seconds, here 367200.
    countDownFormatDHM->StartCountDown(kSampleTime / 1000);
}

void TeamCollectionJoinPopup::Join() {
    if (!SystemRealTime::IsConnected()) return Notify::Instance().ShowText("Unable to connect to server");
    if (!Controller::InEventTime()) return Notify::Instance().EventFinished();
    // Stored before the news is raised, so listeners already find the invitation no longer due.
    Controller::Join();
    LiveEvents::changed.RaiseGuarded();
    GoOnTo(Popups::Get<TeamCollectionPopup>());
}

// --- A member ---------------------------------------------------------------------------------------

void TeamCollectionMemberRow::Show(const TeamCollectionMemberData& member, const RewardData* reward) {
    const PlayerSortData& player = member.memberData;
    RankedPlayer ranked{{player.code, player.displayName, player.avatar_id, player.avatar_url, player.avatar_frame,
                         player.avatar_frame_expiration, player.nameStyleData}, member.rank, member.score};
    // The reward is copied here, so the pointer need only last for this call; null means a place
    // without a prize.
    if (reward) ranked.reward = MultipleRewardData("", {*reward});
    Init(ranked);
    txtScore->text = NumberFormatter::FormatWithComma(member.score);
    nothingYet->SetActive(member.score < 1 && !IsMe(ranked));
}

// --- The event --------------------------------------------------------------------------------------

void TeamCollectionPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    for (int i = 0; i < std::ssize(rewardUis); ++i) rewardUis[std::size_t(i)]->onClaim = [this, i] { Claim(i); };
    // Rows read data_ whenever they are filled, so a newer answer shows without registering again.
    // An index beyond the members leaves the row as it is.
    infScroll->OnRow<TeamCollectionMemberRow>([this](TeamCollectionMemberRow& row, int index) {
        const auto rewards = TeamCollectionData::GetTeamCollectionTopMemberReward();
        const auto place = std::size_t(index);
        if (data_ && place < data_->members.size()) row.Show(data_->members[place], place < rewards.size() ? &rewards[place] : nullptr);
    });
}

void TeamCollectionPopup::OnEnable() {
    // Listening starts before OnRefresh sends its question, and data_ is emptied so that nothing
    // from an earlier showing is compared or claimed.
    ListenWhileEnabled(Controller::GetTeamCollectionData, this, &TeamCollectionPopup::OnGetTeamCollectionData);
    ListenWhileEnabled(LiveEvents::changed, this, &TeamCollectionPopup::OnNews);
    data_.reset();
    hadInfo_ = false;
    ShowSummary();
    OnRefresh();
    if (Preferences::GetInt(kGuideKey) != 0) return;
    Preferences::SetInt(kGuideKey, 1);
    ShowGuide();
}

void TeamCollectionPopup::ShowSample() {
    // OnEnable leaves the guide out when this key is set, so it is written before OnShow.
    Preferences::SetInt(kGuideKey, 1);
    OnShow();
    const TeamCollectionData data = Sample();
    // Two answers in a row let the bar show a gain: the best member goes from 996 to 1020 and the
    // total from 3356 to 3380.
    TeamCollectionData before = data;
    constexpr int kNew = 24;
    before.members[0].score -= kNew;
    before.totalScores -= kNew;
    OnGetTeamCollectionData(before);
    OnGetTeamCollectionData(data);
}

// Until the server has answered only time and total are known. All else may be of another team or edition.
void TeamCollectionPopup::ShowSummary() {
    timeCount->CountDownWhileLeft(Controller::GetTimeLeft(), [this] { OnRefresh(); });
    // Total is -1 without an edition, which must not be shown.
    txtScore->text = NumberFormatter::FormatWithComma(std::max(0, Controller::Total()));
    teamName->text = "";
    for (GameObject* part : {&teamAvatar->Owner(), &bar->Owner(), x2Obj.Get(), defaulObj.Get()}) part->SetActive(false);
    // No real count is -1, so the first answer sets the list up anew instead of refilling rows.
    active_ = -1;
    infScroll->ResetAll();
    if (ownRow->detectedElement) ownRow->InitDetectedIndex(0, false);
}

void TeamCollectionPopup::OnRefresh() {
    // While this is set OnNews asks nothing; the answer clears it, whether the popup is still
    // showing or not.
    isAsking_ = true;
    CSGetTeamCollectionData().Send();
}

// Somebody has brought something or bought a pack while the player looks on.
void TeamCollectionPopup::OnNews() {
    // The exchange below clears hadInfo_ before OnClose raises the news, so the second pass does
    // not close once more.
    const auto& info = Controller::InfoData;
    // He is in no team any more. Closing raises this news again.
    if (!info && std::exchange(hadInfo_, false) && IsShowing()) return OnClose();
    // The total of another edition says nothing about data_; without the test on eventId the
    // difference would be taken for a new gain.
    if (isAsking_ || !data_ || !info || info->eventId != data_->eventId) return;
    if (Controller::Total() != data_->totalScores || info->bonusTimeEnd != data_->bonusTimeEnd) OnRefresh();
}

void TeamCollectionPopup::OnGetTeamCollectionData(const TeamCollectionData& data) {
    isAsking_ = false;
    if (!IsShowing()) return;
    // Over, with nothing left to claim; the next one begins with its invitation.
    if (data.members.empty() || (data_ && data_->eventId != data.eventId)) {
        Notify::Instance().EventFinished();
        return OnClose();
    }
    // The helpers below read data_, so it is filled first.
    data_ = data;
    hadInfo_ = Controller::InfoData.has_value();
    const std::int64_t left = Controller::SecondsUntil(data.timeEnd);
    timeCount->CountDownWhileLeft(left, [this] { OnRefresh(); });
    ClaimTopReward();
    ShowDoubleScore();
    teamAvatar->Owner().SetActive(true);
    bar->Owner().SetActive(true);
    teamName->text = Literally(data.teamInfo.teamName);
    teamAvatar->InitAvatar(data.teamInfo.teamCode, data.teamInfo.teamAvatar, true);
    ShowChests();
    ShowMembers();
    bar->Show(data);
    // The answer raises LiveEvents::changed and so reaches OnNews, which asks no further once
    // total and bonus end agree with data_.
    Controller::AskForInfo();
}

void TeamCollectionPopup::ShowDoubleScore() {
    const std::int64_t left = Controller::SecondsUntil(data_->bonusTimeEnd);
    x2Obj->SetActive(left > 0);
    defaulObj->SetActive(left <= 0);
    // When the time is up it calls itself again, finds nothing left and swaps the two looks.
    if (left > 0) timeX2->StartCountDown(left, [this] { ShowDoubleScore(); });
}

void TeamCollectionPopup::ShowChests() {
    int next = 0;  // what the bar goes to
    for (int i = 0; i < int(std::min(rewardUis.size(), data_->rewards.size())); ++i) {
        using enum StageStatus;
        const int threshold = data_->rewards[std::size_t(i)].scores;
        const int received = i < std::ssize(data_->rewardsReceived) ? data_->rewardsReceived[std::size_t(i)] : 0;
        // With 2 a former team had reached the chest: it counts as reached even if this team's
        // total is lower, and can still be claimed.
        const bool isReached = data_->totalScores >= threshold || received != 0, isReceived = received == 1;
        const MultipleRewardData reward = TeamCollectionData::GetTeamCollectionReward(i);
        StageChest& chest = *rewardUis[std::size_t(i)];
        chest.Init(&reward, !isReached ? Locked : isReceived ? Claimed : CanClaim, isReached && !isReceived, NumberFormatter::FormatWithComma(threshold));
        chest.defaultField->SetActive(!isReached);
        // At 3380 with chests at 1000, 3000 and 6000 this climbs to 6000 and stays there. At 7000
        // it also ends at 6000, the last threshold.
        if (next <= data_->totalScores) next = threshold;
    }
    txtScore->text = Words("{N}<size=42>/{MAX}</size>")
                         .With("{N}", NumberFormatter::FormatWithComma(data_->totalScores))
                         .With("{MAX}", NumberFormatter::FormatWithComma(next));
}

void TeamCollectionPopup::ShowMembers() {
    const auto& members = data_->members;
    const int count = int(members.size());
    // The best come first, so this count is also the index of the first member without a score, 5
    // in the sample.
    const int active = int(std::ranges::count_if(members, [](const TeamCollectionMemberData& member) { return member.score >= 1; }));
    // Rows are refilled in place only if both the size and the number of those with a score are
    // unchanged; otherwise the list is set up anew.
    if (count == infScroll->MaxIndex && active == std::exchange(active_, active)) {
        for (RecyclableBase* row : infScroll->Items()) row->Init(row->Index);  // the player may be looking further down
    } else {
        infScroll->Init(count, 0, active == count ? std::vector<int>() : std::vector{active});
    }
    const auto me = std::ranges::find_if(members, [](const TeamCollectionMemberData& member) {
        return member.memberData.code == DataManager::Instance().User().code;
    });
    const bool isIn = me != members.end();
    // The player may be missing from the members; the call is then made just to take away a row
    // that is already there.
    if (isIn || ownRow->detectedElement) ownRow->InitDetectedIndex(isIn ? int(me - members.begin()) : 0, isIn);
}

// --- Rewards. The counters lie below this screen, so nothing flies and nothing is held back from them.

void TeamCollectionPopup::Claim(int index) {
    if (!SystemRealTime::IsConnected()) return Notify::Instance().UnConnectToServer();
    StageChest& chest = *rewardUis[std::size_t(index)];
    if (!data_ || chest.chest->MultipleReward().rewardDatas.empty()) return Notify::Instance().SomethingWrong();
    // The answer can come after the popup has closed or taken up other data. Self is tested and
    // the edition compared, so a late grant doesn't mark a chest of another edition.
    Controller::ClaimChest(data_->eventId, index, [self = Ref(this), edition = data_->eventId, index](const Claims::Ending&) {
        if (!self || !self->IsShowing() || !self->data_ || self->data_->eventId != edition) return false;
        auto& received = self->data_->rewardsReceived;
        // The server's list may be too short for this chest: with one entry and index 2 it grows
        // to three, the new ones 0.
        received.resize(std::max(received.size(), std::size_t(index) + 1));
        received[std::size_t(index)] = 1;
        RewardPopup::PresentChest(*self->rewardUis[std::size_t(index)]->chest);
        self->ShowChests();
        return true;
    });
}

void TeamCollectionPopup::ClaimTopReward() {
    // Before the end the order of the members can still change, so no place is claimed until then.
    if (Controller::SecondsUntil(data_->timeEnd) > 0 || data_->topRewardReceived) return;
    const auto rewards = TeamCollectionData::GetTeamCollectionTopMemberReward();
    // The position in members is the place, counted from 0, and only the first ones have a prize:
    // with three rewards the fourth member makes no claim.
    for (std::size_t place = 0; place < std::min(rewards.size(), data_->members.size()); ++place) {
        if (data_->members[place].memberData.code != DataManager::Instance().User().code) continue;
        Controller::ClaimTopReward(data_->eventId, int(place), [self = Ref(this), reward = rewards[place]](const Claims::Ending&) {
            if (!self || !self->IsShowing()) return false;
            self->data_->topRewardReceived = true;
            RewardPopup::Present({reward});
            return true;
        });
    }
}

// --- Around it

void TeamCollectionPopup::ShowGuide() { guidePanel->OnShow(); }

void TeamCollectionPopup::OpenOfferPopup() {
    if (data_ && Controller::SecondsUntil(data_->timeEnd) > 0) Popups::Get<TCX2BonusPopup>().OnShow();
    else Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::OfferEnded());
}

void TeamCollectionPopup::OnClose() {
    InGamePopupBase::OnClose();
    if (!Controller::InEventTime()) Controller::AskForInfo();  // once all is claimed, the next one begins
    LiveEvents::changed.RaiseGuarded();
}

}  // namespace talmo
