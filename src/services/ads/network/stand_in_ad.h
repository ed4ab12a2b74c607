#pragma once
// An ad over the whole screen, for where no network sells any: it tells of a made-up shop. It can always be closed; a
// rewarded one earns its reward after a few seconds. It goes on across scenes, so whoever waits for its end hears of it.
#include "engine/ui/controls.h"
#include "services/ads/standstill.h"

namespace talmo {

struct StandInShop {
    RECORD(StandInShop)
    FIELD(std::string, name);
    FIELD(std::string, slogan);
    FIELD(Color, color);
    FIELD(std::vector<Sprite>, pictures);  // the large one first
};

class StandInAd : public Component {
    COMPONENT(StandInAd, Component);
    FIELD(std::vector<StandInShop>, shops);
    FIELD(std::vector<Ref<Graphic>>, colored);
    FIELD(std::vector<Ref<Image>>, pictures);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, name);
    FIELD(Ref<Text>, slogan);
    FIELD(Ref<Text>, countdown);
    FIELD(Ref<GameObject>, waiting);  // for the reward
    FIELD(Ref<GameObject>, earned);
    FIELD(int, secondsToReward) = 5;

    Signal<> OnEarned, OnClicked, OnClosed;

    static StandInAd& Open(bool isRewarded);
    void Close();
    void Visit() { OnClicked(); }
    OPERATION(Close);
    OPERATION(Visit);

protected:
    void OnCreate() override;

private:
    Task EarnReward();
    std::optional<Standstill> standstill_;
};

}  // namespace talmo
