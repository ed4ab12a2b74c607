// Bundles: what is missing is fetched, and a failure never counts as success.
#include "../engine/ui/ui_test.h"
#include "app/downloads/progress_field.h"
#include "app/downloads/require_extended_bundles.h"
#include "app/popups/popups_loader.h"
#include "app/text_styles/text_effects.h"
#include "engine/core/assets.h"
#include "engine/core/http.h"
#include "foundation/common/addressable_utility.h"

namespace talmo {

// Wants the component that the bundle's template carries.
class GoldButton : public RequireExtendedBundles<UIEffect> {
    COMPONENT(GoldButton, ExtendedBundlesBase);
    std::string AssetKey() const override { return "Golden"; }
    // Counts the finished instantiations, so a test can tell a success from a popup that merely
    // closed.
    void OnCompleteInstantiateObject() override {
        ++shown;
        ExtendedBundlesBase::OnCompleteInstantiateObject();
    }
    int shown = 0;
};
DESCRIBE(GoldButton)

namespace {

struct Downloads : UiTest {
    // The tests begin online and without the effects bundle, so that there is something to fetch.
    Downloads() {
        Device::SetOnline(true);
        Assets::SetDownloaded("effects", false);
    }
    ~Downloads() override {
        Assets::SetFailing("effects", false);
        Device::SetOnline(std::nullopt);
    }
};

TEST_F(Downloads, SizesAndProgress) {
    using namespace AddressableUtility;
    // Units are steps of 1024. A negative size counts as 0, and 2560 bytes, exactly 2.5 KB, are
    // rounded up to 3.
    for (const auto& [bytes, text] : std::vector<std::pair<std::int64_t, const char*>>{
             {-5, "0B"}, {0, "0B"}, {1023, "1023 B"}, {1024, "1 KB"}, {2560, "3 KB"}, {MB, "1.0 MB"}, {GB, "1.00 GB"}})
        EXPECT_EQ(GetSizeStr(bytes), text);
    AssetDownload download;
    // A total of 0 must give 0% and not a division by zero.
    EXPECT_EQ(GetProgressStr(download), "0B/0B (0%)");
    download.downloadedBytes = 3 * MB / 2;
    download.totalBytes = 3 * MB;
    download.progress = 0.5f;
    EXPECT_EQ(GetProgressStr(download), "1.5 MB/3.0 MB (50%)");
}

TEST_F(Downloads, OfAnEventsPopup) {
    auto& button = *Show("Rect:\nGoldButton:").GetComponent<GoldButton>();
    auto& popup = Popups::Get<DownloadExtendBundlePopup>();
    const auto isOpen = [&] { return popup.PopupStatus == PopupBaseShowingStatus::Showing; };

    Device::SetOnline(false);
    button.DownloadAndInstantiate();
    EXPECT_FALSE(isOpen());
    Device::SetOnline(true);
    button.DownloadAndInstantiate();
    button.DownloadAndInstantiate();  // refused meanwhile
    EXPECT_TRUE(isOpen());
    // The connection is lost while the popup waits: it closes, and nothing is instantiated.
    Device::SetOnline(false);  // it fails
    RunFrames(20);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(button.shown, 0);

    Device::SetOnline(true);
    button.DownloadAndInstantiate();
    RunFrames(2);
    // Closing the popup drops the waiting button but not the download: nothing is shown, while the
    // size still to fetch falls to 0.
    popup.OnCloseClick();  // nobody waits for it any more, but it goes on
    RunFrames(20);
    EXPECT_EQ(button.shown, 0);
    EXPECT_EQ(Assets::DownloadSize("Golden"), 0);
    // With the bundle there, both presses finish inside the call, with no popup and no frame
    // between them. The second also shows that the button is free again after the first.
    button.DownloadAndInstantiate();
    EXPECT_FALSE(isOpen());
    button.DownloadAndInstantiate();
    EXPECT_EQ(button.shown, 2);
}

TEST_F(Downloads, TheNecessaryOnesOnceAtATime) {
    GameObject& shown = Show("Rect:\nchildren:\n  - Progress: {use: base/progress_field}");
    auto& manager = *shown.AddComponent<DownloadNecessaryBundlesManager>();
    manager.progressField = shown.Find("Progress")->GetComponent<ProgressField>();
    std::string ends;
    // Each end adds one sign, so a missing or doubled callback shows up in the text.
    const auto check = [&] { manager.CheckUpdate([&](bool success) { ends += success ? "+" : "-"; }); };
    Device::SetOnline(false);
    check();
    check();  // refused: it never hears of an end
    RunFrames(3);
    EXPECT_EQ(ends, "-");
    EXPECT_FALSE(manager.progressField->Owner().IsActive());
    Device::SetOnline(true);
    check();
    RunFrames(2);
    EXPECT_TRUE(manager.progressField->Owner().IsActive());
    RunFrames(20);
    check();
    // The minus is the offline try, the first plus is the fetch, and the second comes from a check
    // with no frame run after it.
    EXPECT_EQ(ends, "-++") << "the last one at once: all is there";
    EXPECT_FALSE(manager.progressField->Owner().IsActive());
}

TEST_F(Downloads, AnEffectBelongsToTheStyleItWasLoadedFor) {
    TMPStyle_UIEffect first(true), second(true);
    EXPECT_EQ(first.Effect(), nullptr);
    first.SetNewType(TMPUIEffectType::Golden);
    // The golden effect arrives after the style has turned to Default and must not replace what it
    // has now. The second style asks once the effect is loaded and gets it without a frame, with a
    // duration above 0, while the first stays at 0.
    first.SetNewType(TMPUIEffectType::Default);  // while the golden one is on its way
    RunFrames(30);
    second.SetNewType(TMPUIEffectType::Golden);
    ASSERT_TRUE(second.Effect());
    EXPECT_GT(second.Effect()->duration, 0);
    ASSERT_TRUE(first.Effect());
    EXPECT_EQ(first.Effect()->duration, 0);
}

}  // namespace
}  // namespace talmo
