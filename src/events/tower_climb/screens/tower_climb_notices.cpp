/*
 * Shows what a player is told around a race: the invitation with the group he is matched with, the
 * news that someone has reached the top, and the news that he was pushed. The invitation leads on
 * to TowerClimbPopup once whole race data is there. The end notice gets its winner from the
 * caller, while the push notice takes its content out of Race::LastKnockOut.
 */
#include "events/tower_climb/screens/tower_climb_notices.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rankings/matched_group.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "engine/motion/figure.h"
#include "engine/picture/particles.h"
#include "engine/ui/rich_text.h"
#include "events/tower_climb/screens/tower_climb_lists.h"
#include "events/tower_climb/screens/tower_climb_popup.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(TowerClimbJoinPopup)
DESCRIBE(TowerClimbFinishPopup)
DESCRIBE(TowerClimbKnockOutPopup)

namespace {

using Race = TowerClimbController;

// A long name is cut, and shows as it is written.
std::string ShownName(const std::string& name) {
    // Length is counted in letters, not bytes, so that a cut can't split a UTF-8 character. Up to
    // 14 letters stay whole; a longer name keeps 11 and gets three dots, 14 in all: "Anna
    // Magdalena of Troy" becomes "Anna Magdal...". Tags lose their meaning after the cut, so the
    // cut can't break what that step adds.
    constexpr std::size_t kLongest = 14, kKept = 11;
    const std::u32string letters = Utf8ToLetters(name);
    return WithoutMeaning(letters.size() > kLongest ? LettersToUtf8(letters.substr(0, kKept)) + "..." : name);
}

TowerClimbPlayerData Sample(const char* name) {
    TowerClimbPlayerData player;
    player.data.displayName = name;
    player.data.code = 7;
    return player;
}

}  // namespace

// --- Joining --------------------------------------------------------------------------------------

void TowerClimbJoinPopup::OnShow() {
    JoinPopup::OnShow();
    // The popup can be shown again after a group was on display, and GoOn refuses to work while
    // that group is active.
    joining->Hide();
}

void TowerClimbJoinPopup::ShowSample() {
    Race::TimeEnd = SystemRealTime::DateTimeUtcNow().AddSeconds(32 * 3600);
    OnShow();
}

void TowerClimbJoinPopup::GoOn() {
    // A second tap while the group is showing does nothing, and neither does one made before the
    // race data is whole.
    if (joining->Owner().IsActiveSelf() || !Race::Data || !Race::Data->IsWhole()) return;
    std::vector<UserInfo> others;
    for (const TowerClimbPlayerData& one : Race::Data->playerData) others.push_back(InfoOf(one.data));
    joining->Show(InfoOf(Race::Data->myData->data), others, [this] { GoOnTo(Popups::Get<TowerClimbPopup>()); }, Race::Data->totalPlayer);
}

// --- The end --------------------------------------------------------------------------------------

Words TowerClimbFinishPopup::FinishDetail(const std::string& color, const Words& name) {
    return Words::Of("9_Popups/TOWER_CLIMB.FINISH", "<color=#{COLOR}>{NAME}</color> has reached the top! <br>The race is about to finish.")
        .With("{COLOR}", color).With("{NAME}", name);
}

// A null winner is allowed and is then called "One player". The pointer is read during this call
// and not kept.
void TowerClimbFinishPopup::InitAndShow(const TowerClimbPlayerData* winner) {
    OnShow();
    const bool isMe = winner && winner->data.code == DataManager::Instance().User().code;
    champion->SetSkin(isMe ? "green" : "blue");
    if (isMe) confetti->Restart();
    detailTmp->text = isMe ? Words::Of("9_Popups/TOWER_CLIMB.FINISH_ME", "<color=#{COLOR}>{NAME}</color> have reached the top! <br>The race is about to finish.")
                                 .With("{COLOR}", "71FF00").With("{NAME}", You())
                           : FinishDetail("FF5F79", winner ? Words(ShownName(winner->data.displayName))
                                                           : Words::Of("9_Popups/TOWER_CLIMB.ONE_PLAYER", "One player"));
}

void TowerClimbFinishPopup::ShowSample() {
    const TowerClimbPlayerData winner = Sample("Anna Magdalena of <b>Troy</b>");
    InitAndShow(&winner);
}

// --- A push ---------------------------------------------------------------------------------------

void TowerClimbKnockOutPopup::OnShow() {
    InGamePopupBase::OnShow();
    // Taking the push out empties LastKnockOut, so one push is told once. Without a push the text
    // stays as it was.
    if (const auto push = std::exchange(Race::LastKnockOut, {}))
        detailTmp->text = ZeroZuzirizo_Popup::KnockOut(ShownName(push->by.data.displayName), push->floor);
}

void TowerClimbKnockOutPopup::ShowSample() {
    Race::LastKnockOut = {137, Sample("Anna Magdalena of Troy")};
    OnShow();
}

}  // namespace talmo
