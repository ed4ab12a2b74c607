/*
 * Shows what is at stake as a row or grid of icons that pop in one by one. Show throws away the
 * old icons, collects the new ones, lets Arrange find the grid and scale that fill the room best,
 * and then plays the tweens.
 */
#include "screens/flow/lost_panel.h"

#include "data/lives/lives_manager.h"
#include "engine/ui/layout.h"
#include "engine/ui/rect.h"
#include "engine/ui/text.h"
#include "gameplay/run/in_game_manager.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(LostPanel)

void LostPanel::OnCreate() { iconTemplate->SetActive(false); }

void LostPanel::Add(const std::string& picture, int amount) {
    GameObject& icon = *Instantiate(*iconTemplate, &grid->Owner());
    icon.GetComponentInChildren<Image>(true)->sprite = Sprite::Get(picture);
    // An amount of 0 stands for something lost whole, so it gets a cross instead of a number, as
    // the broken heart does.
    icon.GetComponentInChildren<Text>(true)->text = amount > 0 ? std::to_string(amount) : "✕";
    // The template is switched off in OnCreate, so its copy has to be switched on.
    icon.SetActive(true);
    icon.SetLocalScale(0);
    icons_.push_back(&icon);
}

// As large as they fit, one or two of them larger than many.
void LostPanel::Arrange() {
    const int count = int(icons_.size());
    Rect &things = *Rect::Of(grid->Owner()), &room = *things.ParentRect();
    const Vec2 cells = grid->cell + grid->spacing;
    float best = 0;
    for (int columns = 1; columns <= count; ++columns) {
        // Rounded up: 5 things in 2 columns need (5 + 1) / 2 = 3 rows.
        const int rows = (count + columns - 1) / columns;
        const Vec2 needed = cells * Vec2(columns, rows) - Vec2(grid->spacing.x, 0);  // amounts hang below the last row too
        const float scale = std::min(room.Width() / needed.x, room.Height() / needed.y);
        // On a tie the earlier try stays, which is the one with fewer columns.
        if (scale <= best) continue;
        best = scale;
        grid->columns = columns;
        things.SetSize(needed);
    }
    // Capped at 1.5 for one or two things, 1.2 for three and 1 beyond: two that could grow to 1.8
    // stop at 1.5, while six that fit at 0.8 keep 0.8.
    grid->Owner().SetLocalScale(std::min(best, count < 3 ? 1.5f : count == 3 ? 1.2f : 1.f));
}

void LostPanel::Show() {
    Owner().SetActive(true);
    for (const auto& icon : icons_) Destroy(icon.Get());
    icons_.clear();
    const int streak = InGameManager::CacheWinStreak();
    // Something is added in either case, so Arrange always has at least one icon to place.
    Add(streak > 0 ? "fire" : "flag", streak);
    if (LivesManager::LiveInCache()) Add("broken_heart", 0);
    for (const LiveEvent* event : LiveEvents::InOrder())
        if (const auto amount = event->AtStake()) Add(event->icon, *amount);

    Arrange();
    txtLost->SetLocalScale(0);
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(0, Tween::Scale(txtLost, 1, 0.15f));
    // Icons begin once the text is in, 0.05 s apart but 0.2 s long, so they overlap: three start
    // at 0.15, 0.20 and 0.25 and are done at 0.45.
    float at = 0.15f;
    for (const auto& icon : icons_) {
        showSeq_.Insert(at, Tween::Scale(icon, 1, 0.2f).SetEase(Ease::OutBack));
        at += 0.05f;
    }
}

}  // namespace talmo
