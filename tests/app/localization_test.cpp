// The player's language: what is said in it, and that all that shows follows.
#include <cstdlib>
#include <map>

#include "../engine/ui/ui_test.h"
#include "app/localization/localize_data.h"
#include "app/localization/localize_font_data.h"
#include "app/localization/texts.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/ui/text.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/time_units.h"

namespace talmo {
namespace {

struct Localization : UiTest {
    // The language is shared by the whole process, so it is put back here for whichever test comes
    // next.
    ~Localization() override { LocalizeData::ApplyNewLanguage("English"); }
};

TEST_F(Localization, TermsAndTheirPlaces) {
    namespace Toast = ZeroZuzirizo_Toast;
    std::string log;
    // The sink stands before the table so that it also catches what is logged while the cases are
    // being built.
    Log::Sink sink([&](const LogLine& line) { log += line.text + '|'; });
    const struct { Words made; const char* text; } cases[] = {
        {Toast::UpStringToast("Not enough coins!"), "Not enough coins!"},
        {Toast::UpStringToast("No Internet.<br>Connect!"), "No Internet.<br>Connect!"},
        {ZeroZuzirizo_Team::RoleName("Online"), "Online"},
        {ZeroZuzirizo_Team::TypeTeam("Secret"), "SECRET"},
        {ZeroZuzirizo_Team::GetTextLeader(true), "Remove co-leader"},
        {ZeroZuzirizo_Shared::Wins(), "Wins"},
        {ZeroZuzirizo_Shared::LevelX(5), "Level 5"},
        {ZeroZuzirizo_Home::Level(5), "Level 5"},
        {ZeroZuzirizo_Popup::CompleteLevel("10", "Gold"),
         "Complete <color=#FFD630>10 levels</color> to receive a <color=#FFD630>Bonus Chest</color>"},
        {Toast::UserNotFoundToast("Ann"), "User with name or ID <color=yellow>Ann</color> not found!"},
        {Toast::Refusal("Reach Level 50 to join teams!"), "Reach Level 50 to join teams!"},
        {InUnits("2d 4h <size=60%>30s"), "2d 4h <size=60%>30s"},
        {DayInWords("1 May 2025"), "1 May 2025"},
        {DayInWords("yesterday"), "yesterday"},
    };
    for (const auto& one : cases) EXPECT_EQ(std::string(one.made), one.text);
    // Keys are made from the English text: upper case, underscores for spaces, <br> dropped, and
    // the number 50 turned into {VALUE}, so that one key serves every level.
    EXPECT_EQ(log, "8_Toast/NOT_ENOUGH_COINS!|8_Toast/NO_INTERNET.CONNECT!|8_Toast/REACH_LEVEL_{VALUE}_TO_JOIN_TEAMS!|");
    // The digit stays with the letter before it, and the space at the end goes.
    EXPECT_EQ(StringExtensions::CamelCaseToNormal("TowerClimbX2 "), "Tower Climb X2");
}

TEST_F(Localization, WhatShowsFollows) {
    GameObject& screen = Show("Rect:\nchildren:\n"
                              "  - Own: {Text: Play now}\n  - Named: {Text: {text: {0_Shared/WINS: Victory}}}\n"
                              "  - Filled: {Text: \"\"}\n  - Written: {Text: \"\"}\n  - Hidden: {active: false, Text: Play}");
    // Gives a reference, so the test can write into a text as well as read it.
    const auto text = [&](const char* name) -> Words& { return screen.Find(name)->GetComponent<Text>()->text; };
    // The key decides, not the words beside it in the template: WINS reads "Wins", although
    // "Victory" is written there.
    EXPECT_EQ(text("Named"), "Wins");
    text("Filled") = ZeroZuzirizo_Popup::ClimRowPushYou("Ann", 3);
    text("Written") = ZeroZuzirizo_Shared::LevelX(3);
    // Adding plain characters cuts the text loose from its term, so it must stay "Level 3 of Ann"
    // when the language changes, while Filled, which was only assigned, is translated with its
    // name and number.
    text("Written") += " of Ann";  // by a player, say
    int told = 0;
    const SignalToken token = LocalizeData::OnChangedLanguageEvent.Add([&] { ++told; });
    LocalizeData::ApplyNewLanguage("Longish");
    // Neither the language already in use nor an unknown one raises the event, so three calls tell
    // the listener once.
    LocalizeData::ApplyNewLanguage("Longish");
    LocalizeData::ApplyNewLanguage("Klingon");
    // The listener holds a reference to a local variable, so it has to be removed before the test
    // ends.
    LocalizeData::OnChangedLanguageEvent.Remove(token);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(text("Own"), "Pläyen nöwen");
    EXPECT_EQ(text("Filled"), "Ann püshédens yöüen tö stépen 3!");
    EXPECT_EQ(text("Written"), "Level 3 of Ann");
    // This text was inactive during the change and has to catch up when it is switched on.
    screen.Find("Hidden")->SetActive(true);
    EXPECT_EQ(text("Hidden"), "Pläyen");
    LocalizeData::ApplyNewLanguage("Leftish");
    EXPECT_EQ(text("Hidden"), "פלאט");
    EXPECT_EQ(std::string(ZeroZuzirizo_Home::Level(5)), "להוהל 5");
    LocalizeData::ApplyNewLanguage("Spanish");
    EXPECT_EQ(std::string(DayInWords("1 May 2025")), "1 de mayo de 2025");
    LocalizeData::ApplyNewLanguage("English");
    EXPECT_EQ(text("Own"), "Play now");
}

// 0, 1, 2, 5, 11, 21 and 101 levels.
TEST_F(Localization, CountedWordsGoWithTheirNumber) {
    constexpr int kNumbers[] = {0, 1, 2, 5, 11, 21, 101};
    // French takes the singular for 0 as well as for 1. Russian goes by the last digits: 1, 21 and
    // 101 share a form, 2 has its own, and 11 goes with 0 and 5 although it ends in 1.
    const std::map<std::string, std::vector<std::string>> languages{
        {"English", {"levels", "level", "levels", "levels", "levels", "levels", "levels"}},
        {"French", {"niveau", "niveau", "niveaux", "niveaux", "niveaux", "niveaux", "niveaux"}},
        {"Russian", {"уровней", "уровень", "уровня", "уровней", "уровней", "уровень", "уровень"}}};
    for (const auto& [language, levels] : languages) {
        // A language that cannot be found is passed over, so its row then checks nothing.
        if (!Language::Find(language)) continue;
        LocalizeData::ApplyNewLanguage(language);
        for (std::size_t i = 0; i < std::size(kNumbers); ++i)
            for (const Words& number : {Words(std::to_string(kNumbers[i])), Words("<b>" + std::to_string(kNumbers[i]) + "</b>")}) {
                // The number comes once plain and once in bold tags; the choice of the word must
                // see through the tags.
                const std::string text = ZeroZuzirizo_Popup::CompleteLevel(number, "");
                // The '<' opens the closing colour tag right after the word. Without it "1 level"
                // would also be found in "1 levels".
                EXPECT_NE(text.find(number + ' ' + levels[i] + '<'), text.npos) << text;
            }
    }
}

TEST_F(Localization, ThousandsStandApartAsTheLanguageWritesThem) {
    // The value stays tied to its number, not to the characters "12,086", and can be written anew
    // for another language.
    Words points = NumberFormatter::FormatWithComma(12086);
    // A number written straight into a template is recognised too and changes with the language.
    Words& inTemplate = Show("Text: \"12,086\"").GetComponent<Text>()->text;
    EXPECT_EQ(points, "12,086");
    for (const auto& [language, written] : {std::pair("German", "12.086"), {"French", "12\u00A0" "086"}, {"Longish", "12,086"}}) {
        LocalizeData::ApplyNewLanguage(language);
        // This one belongs to no Text component, so it has to be told to follow; the one in the
        // template does so by itself.
        points.Follow();
        EXPECT_EQ(points, written);
        EXPECT_EQ(inTemplate, written);
        // The number must still count as 12086 when it is written with a dot or a no-break space,
        // or the wrong form could be picked.
        EXPECT_EQ(Words("{N} {N|coin|coins}").With("{N}", points), written + std::string(" coins"));
        // With three forms on offer, 1 takes the first.
        EXPECT_EQ(Words("{N} {N|x|y|z}").With("{N}", NumberFormatter::FormatWithComma(1)), "1 x");
    }
}

TEST_F(Localization, StartsWithTheStoredOrTheDevicesLanguage) {
    // A stored choice beats the device: Longish stays although the device says en_GB. A device
    // language that is not offered, such as ko_KR, ends in English.
    const struct { const char *stored, *device, *name; } cases[] = {
        {"", "ko_KR.UTF-8", "English"}, {"", "en_GB.UTF-8", "English"}, {"", "de_DE.UTF-8", "German"},
        {"", "pt_BR.UTF-8", "Portuguese"}, {"Longish", "en_GB.UTF-8", "Longish"}};
    for (const auto& one : cases) {
        ::setenv("LC_ALL", one.device, 1);
        Preferences::SetText(LocalizeData::LanguagePrefKey, one.stored);
        // Init reads both the environment and the preference, so they have to be set before it.
        LocalizeData::Init();
        EXPECT_EQ(LocalizeData::LanguageName(), one.name);
        EXPECT_EQ(Language::Now().name, one.name);
        // Init also stores what it settled on, so the next start finds a stored language.
        EXPECT_EQ(Preferences::GetText(LocalizeData::LanguagePrefKey), one.name);
    }
    ::unsetenv("LC_ALL");
}

TEST_F(Localization, LooksHaveAStyleInEachLanguage) {
    using enum LocalizeMaterialPreset;
    LocalizeFontDataSO table;
    // A style's place in its row matches the language's place in this list: "en" is 0 and "ja" is
    // 1.
    table.languageCodes = {"en", "ja"};
    table.fontAssets = {"latin"};
    table.data = {{Default, {"white"}}, {OutlineBlue, {"on_blue", "title"}}};
    EXPECT_EQ(table.GetMaterialOf(OutlineBlue, "ja"), "title");
    // A language outside the list gets the first style of the row.
    EXPECT_EQ(table.GetMaterialOf(OutlineBlue, "de"), "on_blue");
    // A look without a row falls back to Default, and as that row has no second style for "ja", to
    // its first, "white".
    EXPECT_EQ(table.GetMaterialOf(OutlineRed, "ja"), "white");
    // Works backwards: "title" is found in the OutlineBlue row, which then gives its style for the
    // current language, English.
    EXPECT_EQ(table.GetMaterialLocalizedOf("title"), "on_blue");
    std::string font;
    EXPECT_TRUE(table.TryGetCurrentFontAssets(font) && font == "latin");
    // There is one font for two languages, so index 1 has none and the call says so instead of
    // falling back.
    EXPECT_FALSE(table.TryGetCurrentFontAssets("ja", font));
    // Adding or removing a look in the real table means changing this number as well.
    EXPECT_EQ(LocalizeDataSource::fontDataSO().data.size(), 43u);
}

}  // namespace
}  // namespace talmo
