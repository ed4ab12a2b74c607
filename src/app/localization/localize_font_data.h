#pragma once
// The named looks of texts, and what they are in each language: content/fonts.yaml. A look is a text style of
// content/styles.yaml; a language may need another one, where its letters are finer or need another font.
#include <string>
#include <vector>

#include "engine/core/content_name.h"
#include "engine/ui/style.h"
#include "engine/ui/text.h"

namespace talmo {

ENUM(LocalizeMaterialPreset, Original, Default, OutlineBlueDarkLight, OutlineBlueDark, OutlineBlue, OutlineBrown,
     OutlineBrownStrong, OutlineGoldName1, OutlineGray, OutlineGreen, OutlineLightRed, OutlineNormal, OutlineNormalThin,
     OutlineOrangeLight, OutlineOrange, OutlineOverPlayBigGreen, OutlineOverPlayBlueBold, OutlineOverPlayBlue,
     OutlineOverPlayBrownBold, OutlineOverPlayGrayBold, OutlineOverPlayGray, OutlineOverPlayGreen,
     OutlineOverPlayGreenNew, OutlineOverPlayLightBlueBold, OutlineOverplayNormal, OutlineOverPlayOrangeBold,
     OutlineOverPlayOrange, OutlineOverPlayPurple, OutlineOverPlayRed, OutlineOverPlayRed1, OutlineOverPlayTitleBlue,
     OutlineOverPlayTopBlack, OutlineOverPlayTopBlue, OutlineOverPlayTopPurple, OutlineOverPlayTopRed,
     OutlineOverPlayWhite, OutlineOverPlayWinePurple, OutlineRedLight, OutlineRed, OutlineTopTitleBlue,
     OverlayLightBrown, OverPlayAlphaBlack, OverPlayBrown)

struct LocalizeMaterialPresetInfo {
    RECORD(LocalizeMaterialPresetInfo)
    using Style = ContentName<TextStyleNames>;
    FIELD(LocalizeMaterialPreset, presetType) = LocalizeMaterialPreset::Original;
    FIELD(std::vector<Style>, materials);  // one a language
};

struct LocalizeFontDataSO {
    RECORD(LocalizeFontDataSO)
    FIELD(std::vector<std::string>, languageCodes);
    FIELD(std::vector<std::string>, fontAssets);  // one a language
    FIELD(std::vector<LocalizeMaterialPresetInfo>, data);

    // What the table lacks is answered with its first entry.
    const LocalizeMaterialPresetInfo& GetInfoOf(std::string_view material) const;
    const LocalizeMaterialPresetInfo& GetInfoOf(LocalizeMaterialPreset presetType) const;
    std::string GetMaterialOf(LocalizeMaterialPreset presetType, std::string_view languageCode) const;
    std::string GetMaterialOf(LocalizeMaterialPreset presetType) const;  // in the player's language
    std::string GetMaterialLocalizedOf(std::string_view material) const;
    bool TryGetCurrentFontAssets(std::string& font) const;
    bool TryGetCurrentFontAssets(std::string_view code, std::string& font) const;
};

class LocalizeDataSource {
public:
    static const LocalizeFontDataSO& fontDataSO();
};

// Gives a text its named look, each time that it shows.
class LocalizeFontMaterialSwitcher : public Component {
    COMPONENT(LocalizeFontMaterialSwitcher, Component);
    FIELD(LocalizeMaterialPreset, preset) = LocalizeMaterialPreset::Original;
    FIELD(Ref<Text>, tmp);

protected:
    void OnEnable() override;
};

// What else is to follow the player's language.
class LocalizeLanguageChangedCallback : public Component {
    COMPONENT(LocalizeLanguageChangedCallback, Component);
    FIELD(Signal<>, languageChangedCallback);

protected:
    void OnEnable() override;

private:
    void OnChanged() { languageChangedCallback.Raise(); }
};

}  // namespace talmo
