#pragma once
// The plain and the golden look of a player's name.
#include <set>
#include <string>
#include <vector>

#include "app/localization/localize_font_data.h"
#include "engine/core/component.h"
#include "engine/motion/curve.h"

namespace talmo {

ENUM(TMPUIEffectType, Default, Golden)
ENUM(TMPMaterialPresetType, Default, Golden)

// Which look of content/fonts.yaml each type has: content/name_looks.yaml.
struct TMPStyle_MaterialPresetAssetData {
    RECORD(TMPStyle_MaterialPresetAssetData)
    FIELD(TMPMaterialPresetType, type) = TMPMaterialPresetType::Default;
    FIELD(LocalizeMaterialPreset, fontMaterialPreset) = LocalizeMaterialPreset::Default;
};
namespace TMPStyle_MaterialPresetAssets {
std::string MaterialOf(TMPMaterialPresetType type);  // a text style
}

// A light that runs over the text or picture beside it, again and again.
class UIEffect : public Component {
    COMPONENT(UIEffect, Component);
    FIELD(float, delay) = 0;
    FIELD(float, duration) = 0;  // of one run; 0: there is no light
    FIELD(float, interval) = 0;  // between two
    FIELD(Curve, curve) = Ease::InOutSine;

    void LoadPreset(const UIEffect& preset);

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void Show(float shine);
    double shownAt_ = 0;
};

// The effect of a style type, shared by every text that wears it. It ships with the game, or comes with a bundle.
class TMPStyle_UIEffect {
public:
    explicit TMPStyle_UIEffect(bool isAddressableAsset = false) : isAddressableAsset_(isAddressableAsset) {}

    std::string UIEffectAssetName() const { return std::string(NameOf(type_)); }
    const UIEffect* Effect();  // none for the default style until the type has changed
    void SetNewType(TMPUIEffectType newType);
    void Refresh();

    Signal<> onCompleteLoadAsset;  // the effect is there, or known to be missing

private:
    void GetUIEffectSharedAssetAddressable(std::function<void(const UIEffect*)> onLoaded);

    bool isAddressableAsset_;
    TMPUIEffectType type_ = TMPUIEffectType::Default, typeDirty_ = TMPUIEffectType::Default;
    const UIEffect* uiEffect_ = nullptr;
    std::shared_ptr<std::set<TMPUIEffectType>> loadingKeys_ = std::make_shared<std::set<TMPUIEffectType>>();
};

}  // namespace talmo
