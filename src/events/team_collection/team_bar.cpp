/*
 * Draws what a team has collected as a bar, with chests and marks at the rewards' scores and a
 * piece for each larger contributor. Show lays it out from the data, compares the members' scores
 * with those stored at the last look, and lets the bar grow from the old total to the new one,
 * gain by gain. SetScore is what the growth drives: it keeps score_, the fill and the mover
 * together. Show sets full_ first, since the layout divides by it.
 */
#include "events/team_collection/team_bar.h"

#include <algorithm>

#include "app/players/avatar_ui.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/ui/text.h"

namespace talmo {

DESCRIBE(TeamBar)

namespace {

constexpr std::string_view kSeen = "TEAM_COLLECTION_SEEN";
constexpr std::size_t kMostMovers = 3;
constexpr float kNarrowest = 14;  // a piece that can still be told from its neighbours

// What everybody had brought when the player last looked.
struct SeenScore {
    RECORD(SeenScore)
    FIELD(int, code) = 0;
    FIELD(int, score) = 0;
};
// The scores can be compared only within the same event and team, so both are stored with them.
struct SeenTeam {
    RECORD(SeenTeam)
    FIELD(int, eventId) = 0;
    FIELD(int, team) = 0;
    FIELD(std::vector<SeenScore>, members);
};

}  // namespace

// Reads the stored scores and overwrites them, so a second call with the same data finds no news.
std::vector<TeamBar::Gain> TeamBar::NewsIn(const TeamCollectionData& data) {
    SeenTeam seen, now{data.eventId, data.teamInfo.teamCode, {}};
    // Json::Read returns something false on success. On a first look, or after a change of event
    // or team, isKnown is false: the scores are stored, but none counts as a gain.
    const bool isKnown = !Json::Read(Preferences::GetText(kSeen), seen) && seen.eventId == now.eventId && seen.team == now.team;
    std::vector<Gain> gains;
    for (const TeamCollectionMemberData& member : data.members) {
        const auto before = std::ranges::find(seen.members, member.memberData.code, &SeenScore::code);
        // A member who isn't among the stored ones counts from 0.
        const int gain = member.score - (before == seen.members.end() ? 0 : before->score);
        if (isKnown && gain > 0) gains.push_back({member.memberData, gain});
        now.members.push_back({member.memberData.code, member.score});
    }
    Preferences::SetText(kSeen, Json::Write(now));
    // The smallest gains come first and are dropped first, so the largest is shown last. Gains of
    // 5, 2, 9 and 4 become 4, 5 and 9.
    std::ranges::stable_sort(gains, {}, &Gain::score);
    if (gains.size() > kMostMovers) gains.erase(gains.begin(), gains.end() - kMostMovers);
    return gains;
}

void TeamBar::Show(const TeamCollectionData& data) {
    // The last reward is taken as the full bar, so rewards must be in rising order. At least 1
    // keeps the divisions by full_ valid.
    full_ = data.rewards.empty() ? 1 : std::max(1, data.rewards.back().scores);
    PlaceMarks(data);
    ShowPieces(data);
    const std::vector<Gain> gains = NewsIn(data);
    // Data without news doesn't disturb a growth that is still running.
    if (gains.empty() && growing_.IsActive()) return;
    growing_.Kill();
    // With a total of 100 and gains of 4, 5 and 9 the bar starts at 82 and stops at 86, 91 and
    // 100. A gain that was dropped is in it from the start.
    int score = data.totalScores;
    for (const Gain& gain : gains) score -= gain.score;
    SetScore(float(std::max(0, score)));
    mover->Owner().SetActive(false);
    growing_ = Tween::Sequence(this).SetRealTime();
    for (const Gain& gain : gains) {
        growing_.AppendCall([this, gain] { ShowMover(gain); });
        score += gain.score;
        growing_.Append(Tween::To([this] { return score_; }, [this](float value) { SetScore(value); }, float(score), growDuration)
                            .SetEase(Ease::OutCubic));
        growing_.AppendPause(lookDuration);
    }
}

// Completed rather than killed, so the bar isn't left at a score halfway.
void TeamBar::OnDisable() { growing_.Complete(); }

void TeamBar::PlaceMarks(const TeamCollectionData& data) {
    const float width = GetComponent<Rect>()->Width();
    const auto place = [&](const std::vector<Ref<Rect>>& parts, std::size_t count, float leftmost) {
        for (std::size_t i = 0; i < parts.size(); ++i) {
            parts[i]->Owner().SetActive(i < count);
            // A chest of a very low score would stick out on the left, so it is held at leftmost.
            if (i < count) parts[i]->position.x = std::max(leftmost, width * float(data.rewards[i].scores) / float(full_));
        }
    };
    constexpr float kHalfAChest = 90;
    place(chests, data.rewards.size(), kHalfAChest);
    // The last reward gets no mark, as it stands at the bar's end. The test for empty keeps the
    // unsigned size() - 1 from wrapping around.
    place(marks, data.rewards.empty() ? 0 : data.rewards.size() - 1, 0);
}

// Too small parts, and those of members who have left, stand together at the end.
void TeamBar::ShowPieces(const TeamCollectionData& data) {
    for (GameObject* piece : pieces_) Destroy(piece);
    pieces_.clear();
    const int me = DataManager::Instance().User().code;
    // Beyond the goal the total sets the scale, so the pieces still fit. At a width of 600, a goal
    // of 300 and a total of 400, a point is 1.5 wide.
    const float unit = GetComponent<Rect>()->Width() / float(std::max(full_, data.totalScores));
    float x = 0;
    const auto add = [&](GameObject& original, float width) {
        GameObject* piece = Instantiate(original, &fill->Owner());
        piece->SetActive(true);
        Rect& rect = *Rect::Of(*piece);
        rect.position.x = x;
        rect.size.x = width;
        pieces_.push_back(piece);
        x += width;
    };
    for (const TeamCollectionMemberData& member : data.members) {
        const bool isMe = member.memberData.code == me;
        const float width = unit * float(member.score);
        // The player's own piece is kept down to a width of 1. At 1.5 a point, another member's 9
        // points make 13.5, which is below 14 and goes into the rest.
        if (width >= (isMe ? 1 : kNarrowest)) add(isMe ? *ownPieceTemplate : *pieceTemplate, width);
    }
    if (const float rest = unit * float(data.totalScores) - x; rest >= 1) add(*pieceTemplate, rest);
}

void TeamBar::SetScore(float score) {
    score_ = score;
    const float width = GetComponent<Rect>()->Width(), end = width * std::clamp(score / float(full_), 0.f, 1.f);
    fill->size.x = end;
    // The mover runs 16 ahead of the fill but stops at the bar's right edge.
    mover->position.x = std::min(end + 16, width - mover->Width());
}

void TeamBar::ShowMover(const Gain& gain) {
    const PlayerSortData& player = gain.player;
    moverAvatar->Init(player.code, player.avatar_id, player.avatar_url, player.avatar_frame, player.avatar_frame_expiration);
    moverGain->text = "+" + std::to_string(gain.score);
    mover->Owner().SetActive(true);
    mover->Owner().SetLocalScale(0.5f);
    Tween::Scale(mover, 1, 0.25f).SetEase(Ease::OutBack).SetRealTime();
}

}  // namespace talmo
