/*
 * Finds the text style or font that belongs to a named look in a given language. The place of a
 * code in languageCodes is also the place in a look's materials and in fontAssets, so these lists
 * must keep the same order. GetMaterialLocalizedOf goes from a style to its look and from there to
 * the player's language. The components at the end use the table and pass on language changes.
 */
#include "app/localization/localize_font_data.h"

#include <algorithm>

#include "app/localization/localize_data.h"
#include "data/wallet/constant.h"
#include "engine/core/content.h"
#include "engine/core/listening.h"

namespace talmo {

DESCRIBE(LocalizeFontMaterialSwitcher)
DESCRIBE(LocalizeLanguageChangedCallback)

namespace {
// Loads the whole table, so an error in it surfaces when this callback runs. The name passed in
// isn't needed.
const ContentKind fonts("fonts.yaml", [](const std::string&) { LocalizeDataSource::fontDataSO(); });
}

const LocalizeFontDataSO& LocalizeDataSource::fontDataSO() {
    // Read once, on first use. If reading throws, the static stays uninitialised and the next call
    // tries again.
    static const LocalizeFontDataSO table = [] {
        auto read = Content::Read<LocalizeFontDataSO>("fonts.yaml");
        const auto isEmpty = [](const LocalizeMaterialPresetInfo& info) { return info.materials.empty(); };
        // The lookups below fall back on data.front() and materials.front(), which would be
        // undefined on empty lists.
        if (read.data.empty() || std::any_of(read.data.begin(), read.data.end(), isEmpty))
            throw ContentError("content/fonts.yaml", 0, "every look needs one style at least");
        return read;
    }();
    return table;
}

const LocalizeMaterialPresetInfo& LocalizeFontDataSO::GetInfoOf(std::string_view material) const {
    const auto found = std::find_if(data.begin(), data.end(), [&](const LocalizeMaterialPresetInfo& info) {
        // A style that several looks share leads to the first of them in the table.
        return std::find(info.materials.begin(), info.materials.end(), material) != info.materials.end();
    });
    return found == data.end() ? data.front() : *found;
}

const LocalizeMaterialPresetInfo& LocalizeFontDataSO::GetInfoOf(LocalizeMaterialPreset presetType) const {
    const auto found = std::find_if(data.begin(), data.end(), [&](const auto& info) { return info.presetType == presetType; });
    return found == data.end() ? data.front() : *found;
}

std::string LocalizeFontDataSO::GetMaterialOf(LocalizeMaterialPreset presetType, std::string_view languageCode) const {
    const auto& materials = GetInfoOf(presetType).materials;
    const std::size_t place = std::find(languageCodes.begin(), languageCodes.end(), languageCode) - languageCodes.begin();
    // An unknown code gives place == languageCodes.size() and so the first style. A look with two
    // styles also answers with its first for the language at place 2.
    return place < languageCodes.size() && place < materials.size() ? materials[place] : materials.front();
}

std::string LocalizeFontDataSO::GetMaterialOf(LocalizeMaterialPreset presetType) const {
    return GetMaterialOf(presetType, Constant::Setting::UILanguage());
}

std::string LocalizeFontDataSO::GetMaterialLocalizedOf(std::string_view material) const {
    return GetMaterialOf(GetInfoOf(material).presetType);
}

bool LocalizeFontDataSO::TryGetCurrentFontAssets(std::string& font) const {
    return TryGetCurrentFontAssets(Constant::Setting::UILanguage(), font);
}

bool LocalizeFontDataSO::TryGetCurrentFontAssets(std::string_view code, std::string& font) const {
    const std::size_t place = std::find(languageCodes.begin(), languageCodes.end(), code) - languageCodes.begin();
    // There is no fallback here, unlike with styles: an unknown code or a short font list empties
    // font and returns false.
    const bool found = place < languageCodes.size() && place < fontAssets.size();
    font = found ? fontAssets[place] : "";
    return found;
}

void LocalizeFontMaterialSwitcher::OnEnable() {
    // Looked up anew on each enabling, so a language chosen while the text was hidden is picked
    // up.
    if (tmp) tmp->style = LocalizeDataSource::fontDataSO().GetMaterialOf(preset);
}

void LocalizeLanguageChangedCallback::OnEnable() {
    ListenWhileEnabled(LocalizeData::OnChangedLanguageEvent, this, &LocalizeLanguageChangedCallback::OnChanged);
}

}  // namespace talmo
