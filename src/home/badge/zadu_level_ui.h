#pragma once
// The level that is played next, over the mascot. After a win the old number flies away, the mascot leaves and comes
// back, and the new number flies in digit by digit; then the digits hop, one after another.
#include "data/config/game_config_service.h"
#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"
#include "engine/ui/text.h"

namespace talmo {

class Figure;

class ZaduLevelUI : public Component {
    COMPONENT(ZaduLevelUI, Component);
    FIELD(Ref<GameObject>, title);              // the band above the number
    FIELD(std::vector<Ref<GameObject>>, titleSkins);  // normal, hard, super hard
    FIELD(Ref<Figure>, mascot);                 // wears the skin of the level: normal, hard or coin
    FIELD(Ref<Text>, numberLevelTemplate);      // one digit
    FIELD(Ref<GameObject>, levelTxtContainer);
    FIELD(float, idleInterval) = 2;
    FIELD(float, intervalBounceDuration) = 0.2f;
    FIELD(float, bounceDuration) = 1;
    FIELD(float, bounceHeight) = 10;
    FIELD(float, hideDelay) = 0.5f;
    FIELD(float, showDelay) = 0.1f;
    FIELD(float, spawnInterval) = 0.1f;
    FIELD(float, showDuration) = 0.35f;
    FIELD(Vec2, startPos){0, -400};             // where digits fly from and to
    FIELD(Vec2, A){0, 0.3f};                    // how their way bends, in shares of it
    FIELD(Vec2, B){-0.3f, 0};

    static inline int PreLevel = -1;            // shown last in this run of the app

    void PlayRivireAnim(const std::string& state, bool isIdle);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Task ShowLevel(int previous, int level);
    void Build(int level, bool shown);
    Tween Fly(bool arrives);
    void Hop();
    void Dress(int level);

    std::vector<Ref<Text>> numberList_;
    Tween showSeq_, idleSeq_;
    TaskHandle showing_;
};

}  // namespace talmo
