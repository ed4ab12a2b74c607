#include "screens/flow/lost_panel.h"

#include "data/lives/lives_manager.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(LostPanel)

void LostPanel::OnCreate() { iconTemplate->SetActive(false); }

void LostPanel::Add(const std::string& picture, int amount) {
    GameObject& icon = *Instantiate(*iconTemplate, &grid->Owner());
    icon.GetComponentInChildren<Image>(true)->sprite = Sprite::Get(picture);
    icon.GetComponentInChildren<Text>(true)->text = amount > 0 ? std::to_string(amount) : "✕";
    icon.SetActive(true);
    icon.SetLocalScale(0);
    icons_.push_back(&icon);
}

void LostPanel::Show() {
    Owner().SetActive(true);
    for (const auto& icon : icons_) Destroy(icon.Get());
    icons_.clear();
    Add("fire", 0);
    if (LivesManager::GetLivesQuantity(true) > LivesManager::GetLivesQuantity(false)) Add("broken_heart", 0);
    for (const LiveEvent* event : LiveEvents::InOrder())
        if (const auto amount = event->AtStake()) Add(event->icon, *amount);

    grid->cell = Vec2(icons_.size() < 3 ? 300.f : icons_.size() == 3 ? 230.f : 190.f);
    txtLost->SetLocalScale(0);
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(0, Tween::Scale(txtLost, 1, 0.15f));
    float at = 0.15f;
    for (const auto& icon : icons_) {
        showSeq_.Insert(at, Tween::Scale(icon, 1, 0.2f).SetEase(Ease::OutBack));
        at += 0.05f;
    }
}

}  // namespace talmo
