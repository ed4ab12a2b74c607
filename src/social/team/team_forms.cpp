/*
 * Runs the logo picker and the two forms that found a team and edit one. TeamForm keeps the chosen
 * logo, openness and required level in its members and mirrors them in the controls, so Send reads
 * the members and not the screen. Both forms check the texts with TeamRules, switch their button
 * off, hand the request over and switch the button on again when the answer comes. Since the
 * answer can arrive late, callbacks hold a Ref to the form and test it first.
 */
#include "social/team/team_forms.h"

#include "app/localization/texts.h"
#include "app/players/team_avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/characters.h"
#include "foundation/text/number_formatter.h"
#include "foundation/text/split.h"
#include "net/session/future.h"
#include "net/teams/team_messages.h"

namespace talmo {

DESCRIBE(ChooseLogoPopup)
DESCRIBE(TeamForm)
DESCRIBE(CreateTeamUI)
DESCRIBE(EditTeamInfo)

// --- The logo

void ChooseLogoPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    // The loop index serves as the logo's id, as the tile's place in logoObjs_ and as the value
    // reported on a click, so the order of the tiles must not change.
    for (int i = 0; i < std::ssize(TeamLogo::All()); ++i) {
        GameObject* tile = Instantiate(*logoTemplate, container);
        tile->GetComponentInChildren<TeamAvatarUI>(true)->InitAvatar(0, i, false);
        tile->GetComponent<Button>()->onClick.Add([this, i] { OnChooseLogo(i); });
        logoObjs_.push_back(tile);
    }
}

void ChooseLogoPopup::Choose(int chosen, std::function<void(int logo)> onChoose) {
    onChoose_ = std::move(onChoose);
    OnShow();
    // Styles all tiles anew, which also clears the mark from the last time. An index without a
    // tile marks none.
    for (int i = 0; i < std::ssize(logoObjs_); ++i)
        logoObjs_[std::size_t(i)]->GetComponent<Box>()->style = i == chosen ? "chosen_slot" : "slot";
}

void ChooseLogoPopup::OnChooseLogo(int logo) {
    // The callback may be empty, as in ShowSample; the popup closes either way.
    if (onChoose_) onChoose_(logo);
    OnClose();
}

// --- Both forms

void TeamForm::OnCreate() {
    // Text that is no number falls back to the level held so far: with 20 set, typing "abc" brings
    // 20 back into the field.
    inputRequiredLevel->onEndEdit.Add([this](const std::string& text) { SetRequiredLevel(ParseInt(text).value_or(requiredLevel)); });
}

void TeamForm::BtnChooseLogo() {
    picker_ = &Popups::Get<ChooseLogoPopup>();
    // The popup keeps this callback and may outlive the form.
    picker_->Choose(avatarChange, [self = Ref(this)](int chosen) {
        if (self) self->SetLogo(chosen);
    });
}

// The link may go while the player chooses.
void TeamForm::OnDisable() {
    if (picker_ && picker_->IsShowing()) picker_->OnClose();
}

void TeamForm::SetLogo(int index) {
    avatarChange = index;
    logo->InitAvatar(0, index, false);
}

void TeamForm::OpenOrClose() { SetOpen(!open); }
void TeamForm::SetOpen(bool isOpen) {
    open = isOpen;
    txtType->text = ZeroZuzirizo_Team::TypeTeam(isOpen ? "Open" : "Close");
}

void TeamForm::SetRequiredLevel(int level) {
    // The typed level and the two step buttons all come through here, so the member and the field
    // show the same permitted value.
    requiredLevel = TeamRules::LevelInRange(level);
    inputRequiredLevel->SetSilently(std::to_string(requiredLevel));
}

std::string TeamForm::Description() const { return std::string(Trim(inputDescription->text)); }

// --- A new team

void CreateTeamUI::OnCreate() {
    TeamForm::OnCreate();
    inputName->onEndEdit.Add([this](const std::string& text) { inputName->SetSilently(TeamRules::TidyName(text)); });
    // The defaults are set once and not in OnEnable, so what the player has filled in survives
    // closing the form.
    SetLogo(0);
    SetOpen(true);
    SetRequiredLevel(0);
}

void CreateTeamUI::OnEnable() {
    SetRequiredLevel(requiredLevel);  // the player may have come further
    txtPrice->text = NumberFormatter::FormatWithComma(GameConfig::Now().TEAM_CREATION_FEE);
}

void CreateTeamUI::Send() {
    // Tidied again, so that the name sent does not depend on the field's end of editing having
    // been reported.
    const std::string name = TeamRules::TidyName(inputName->text);
    if (const auto wrong = TeamRules::WrongWith(name, inputDescription->text)) return Notify::Instance().OnShowToast(*wrong);
    // This just compares; no coins are taken here.
    if (DataManager::Instance().Coin() < GameConfig::Now().TEAM_CREATION_FEE)
        return Notify::Instance().ShowText("Not enough coin!");
    // Stays off until the answer, so a second press cannot found another team.
    btnSend->interactable = false;
    TeamRules::Found({avatarChange, name, Description(), open, requiredLevel}, [self = Ref(this)](bool success, const std::string& message) {
        // The result is told even if the form has gone; a failure without a message shows nothing.
        if (success) Notify::Instance().SuccessShowToast();
        else if (!message.empty()) Notify::Instance().ShowText(message);
        if (self) self->btnSend->interactable = true;
    });
}

// --- The player's own

void EditTeamInfo::Init(const TeamData& team) {
    // A copy, so the page's own team data stays as it is until the change is saved.
    teamData_ = team;
    // A save begun before the form was last closed may still be running.
    btnSend->interactable = !TeamRules::IsSaving();
    txtName->text = team.name;
    SetLogo(team.avatar_id);
    SetOpen(team.open);
    inputDescription->SetSilently(team.description);
    // Set directly, since SetRequiredLevel would pass it through LevelInRange and could change it
    // unasked.
    requiredLevel = team.required_levels;  // also where it is above a co-leader's own level
    inputRequiredLevel->SetSilently(std::to_string(requiredLevel));
}

void EditTeamInfo::Send() {
    if (const auto wrong = TeamRules::WrongWith(teamData_.name, inputDescription->text)) return Notify::Instance().OnShowToast(*wrong);
    CSEditTeamInfo request;
    request.avatar_id = avatarChange;
    request.name = std::string(Trim(teamData_.name));
    request.description = Description();
    request.open = open;
    request.required_level = requiredLevel;
    btnSend->interactable = false;
    // The request is captured by value: the controls may change before the answer, and what was
    // sent is what has been saved.
    TeamRules::Save(request, [self = Ref(this), request](bool isSaved, const std::string& refusal) {
        Notify::ShowRefusal(refusal);
        if (!self) return;
        self->btnSend->interactable = true;
        if (!isSaved) return;
        // The name is left out, because this form offers no way to change it.
        TeamData& team = self->teamData_;
        team.avatar_id = request.avatar_id;
        team.description = request.description;
        team.open = request.open;
        team.required_levels = request.required_level;
        // Comes last, as the listener reads Edited() at once.
        self->onEditTeamInfo();
    });
}

}  // namespace talmo
