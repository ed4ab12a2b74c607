#pragma once
// One reward: its picture and how much of it.
#include "app/players/frame_ui.h"
#include "data/catalogue/item_types.h"
#include "data/catalogue/reward_data.h"
#include "engine/ui/text.h"

namespace talmo {

class SkinUI;

class RewardUIBase : public Component {
    COMPONENT(RewardUIBase, Component);
    FIELD(Ref<FrameUI>, frameUi);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, txtQuantity);

    // `prefix` stands before the quantity ("x"); coins have none. `coloured`: limited times are green, all else white.
    virtual void Init(const RewardData& reward, const std::string& prefix = "x", bool coloured = false);
    virtual Words GetQuantityString(RewardItemType type, int quantity, const std::string& prefix) const;
    const RewardData& Data() const { return data; }

protected:
    RewardData data;

private:
    Ref<SkinUI> skin_;  // in the icon's place
    void ShowIcon(const std::string& sprite);
    void ShowSkin(int form);
    void ShowQuantity(RewardItemType type, const std::string& prefix, std::optional<Color> color);
};

}  // namespace talmo
