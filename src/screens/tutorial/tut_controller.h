#pragma once
// What a new player is taught: to steer, to clear the goals and to grow on the first two levels, what a bomb does, and each
// booster on the level that opens it. Nobody has to follow: each hint goes once the level has gone past it.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class BoosterTUT;
class Bubble;

class TUTController : public Component {
    COMPONENT(TUTController, Component);
    FIELD(Ref<Bubble>, steer);  // templates
    FIELD(Ref<Bubble>, clear);
    FIELD(Ref<Bubble>, next);
    FIELD(Ref<Bubble>, grow);
    FIELD(Ref<BoosterTUT>, boosterTUT);
    FIELD(Ref<GameObject>, shadow);  // may be missing

    void OnTut(int step);
    void CheckAndShowIntroduceBooster(int level);
    void CheckAndShowBoosterTUT(int level);
    void DestroyAllTUT();

    static inline int stepIndex = 0;  // the last one that took effect

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    bool Take(int step);
    void Say(const Ref<Bubble>& words);
    void BeQuiet();
    Task AddBorder();
    void RemoveBorder();

    Ref<Bubble> bubble_;
    Ref<GameObject> border_;  // keeps the hole in the first level's still picture
    TaskHandle bordering_;
    Ref<GameObject> tutShadow_;  // over all that isn't asked for yet
};

// What a bomb does, the first time that one lies on a board.
class BombTUT : public InGamePopupBase {
    COMPONENT(BombTUT, InGamePopupBase);
    static constexpr std::string_view File = "Bomb TUT";

protected:
    std::optional<PauseConditionType> PausesLevel() const override { return PauseConditionType::PauseByTut; }
};

}  // namespace talmo
