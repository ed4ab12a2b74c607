#pragma once
// A stream of small pictures from one place to another: coins to their counter, points to an event's button.
#include <memory>

#include "app/flights/coin_in_play_reward.h"
#include "app/widgets/des_fx.h"
#include "engine/ui/text.h"

namespace talmo {

class SoundPool;

class FlyItem : public Component {
    COMPONENT(FlyItem, Component);
    FIELD(Ref<CoinInPlayReward>, coinTemplate);
    FIELD(Ref<GameObject>, coinContainer);
    FIELD(Ref<Animator>, amountLabel);      // plays "Show" beside the goal; a copy for each flight
    FIELD(Ref<DesFxManager>, desFx);        // at the goal
    FIELD(int, maxDisplay) = 15;            // more don't fly, however much it is
    FIELD(float, spawnInterval) = 0.05f;
    FIELD(float, delayMove) = 0.1f;
    FIELD(int, playDesFxInterval) = 3;      // at the first arrival and at each third one after it; 0: at each
    FIELD(float, delayShowAmount) = 0;
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(std::string, explodeSound);       // at each arrival

    struct Flight {
        int amount = 0;
        Ref<GameObject> from, to;
        Sprite icon;                            // none: the template's own
        std::string label;                      // none: no label
        Vec2 labelAt{90, -100};                 // from the goal
        std::function<void(int landed, int of)> onLand;
        std::function<void()> onComplete;       // once: with the last one, or when the screen goes
    };
    float Play(Flight flight);  // and how many seconds that takes
    void Skip(float timeScale);

protected:
    void OnDisable() override;

private:
    struct Running {
        Flight flight;
        int count, landed = 0;
        std::vector<Ref<CoinInPlayReward>> icons;
        Tween launches;
    };
    void Launch(const std::shared_ptr<Running>& running, Vec3 start);
    void Land(const std::shared_ptr<Running>& running);
    void ShowLabel(const Flight& flight, float at);

    std::vector<std::shared_ptr<Running>> running_;
};

}  // namespace talmo
