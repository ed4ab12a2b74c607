/*
 * Declares the popup for choosing a logo and the forms for a new and an existing team. TeamForm
 * holds the shared controls and values, and the derived forms add their own fields and decide what
 * Send does. The picker reports its choice through a callback, and a saved edit is announced by a
 * signal, after which the owner fetches the result with Edited().
 */
#pragma once
// How a team presents itself: its logo, its words, and whom it takes.
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text_field.h"
#include "social/team/team_rules.h"

namespace talmo {

class TeamAvatarUI;

class ChooseLogoPopup : public InGamePopupBase {
    COMPONENT(ChooseLogoPopup, InGamePopupBase);
    FIELD(Ref<GameObject>, container);
    FIELD(Ref<GameObject>, logoTemplate);

    void Choose(int chosen, std::function<void(int logo)> onChoose);
    void ShowSample() override { Choose(3, {}); }

protected:
    void OnCreate() override;

private:
    void OnChooseLogo(int logo);

    // One tile for each logo, at the index that is also the logo's id.
    std::vector<Ref<GameObject>> logoObjs_;
    // Replaced by each Choose, so a choice goes to whoever opened the popup last.
    std::function<void(int logo)> onChoose_;
};

// What both forms have in common.
class TeamForm : public Component {
    COMPONENT(TeamForm, Component);
    FIELD(Ref<TeamAvatarUI>, logo);
    FIELD(Ref<TextField>, inputDescription);
    FIELD(Ref<TextField>, inputRequiredLevel);
    FIELD(Ref<Text>, txtType);
    FIELD(Ref<Button>, btnSend);

    void BtnChooseLogo();
    void OpenOrClose();
    // Steps past a limit need no check here, because SetRequiredLevel applies the range.
    void NextRequiredLevel() { SetRequiredLevel(requiredLevel + 1); }
    void PreviosRequiredLevel() { SetRequiredLevel(requiredLevel - 1); }
    // Virtual, so the one operation registered below reaches the derived form's version.
    virtual void Send() {}
    OPERATION(BtnChooseLogo);
    OPERATION(OpenOrClose);
    OPERATION(NextRequiredLevel);
    OPERATION(PreviosRequiredLevel);
    OPERATION(Send);

protected:
    void OnCreate() override;
    void OnDisable() override;
    void SetLogo(int index);
    void SetOpen(bool isOpen);
    void SetRequiredLevel(int level);
    std::string Description() const;

    // The values that Send passes on; avatarChange is the index of the logo now shown, whether or
    // not it was changed.
    int avatarChange = 0, requiredLevel = 0;
    bool open = true;

private:
    // Empty until the link is first used; OnDisable needs it to close a picker left open.
    Ref<ChooseLogoPopup> picker_;
};

class CreateTeamUI : public TeamForm {
    COMPONENT(CreateTeamUI, TeamForm);
    FIELD(Ref<TextField>, inputName);
    FIELD(Ref<Text>, txtPrice);

    void Send() override;

protected:
    void OnCreate() override;
    void OnEnable() override;
};

class EditTeamInfo : public TeamForm {
    COMPONENT(EditTeamInfo, TeamForm);
    FIELD(Ref<Text>, txtName);
    // Raised after the edited copy has been updated, and not when the save is refused.
    FIELD(Signal<>, onEditTeamInfo);  // it is saved

    void Init(const TeamData& team);
    const TeamData& Edited() const { return teamData_; }
    void Send() override;

private:
    // The form's own copy: set by Init, changed after a successful save.
    TeamData teamData_;
};

}  // namespace talmo
