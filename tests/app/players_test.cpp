// How players show, and what one makes of himself.
#include "../data/player_fixture.h"
#include "app/players/avatar_ui.h"
#include "app/players/expired_items.h"
#include "app/players/player_info_popup.h"
#include "app/players/player_name.h"
#include "app/players/profile_popup.h"
#include "app/popups/popups_loader.h"
#include "app/sign_in/fb_result_popup.h"
#include "data/catalogue/item_config.h"
#include "data/wallet/frame_data_manager.h"
#include "engine/core/templates.h"
#include "engine/picture/pixels.h"
#include "foundation/singletons/event_manager.h"
#include "net/account/avatar_pictures.h"
#include "net/account/player_requests.h"

namespace talmo {
namespace {

struct Players : PlayerTest {
    // Nine frames are registered, forms 0 to 8, so 99 further down is a form that does not exist.
    // The player himself has code 1001, avatar 0 and the name Foxy, which the tests compare with.
    Players() {
        Templates::Create("app/notify");
        auto* catalogue = GameObject::Create("Catalogue")->AddComponent<ItemConfig>();
        for (int form = 0; form < 9; ++form) catalogue->listFrame.push_back("frames/" + std::to_string(form));
        Player().User().code = kMe;
        Player().User().displayName = "Foxy";
        Player().User().avatar_id = 0;
    }
    static constexpr int kMe = 1001, kOther = 7;

    template <class T> static T& Make(const char* name) { return *Templates::Create<T>(name); }
    static std::string PictureOf(const AvatarUI& avatar) { return avatar.avatarIcon->sprite.Name(); }
    // Gives the name of the frame object that was made, hence "3(Clone)" for form 3.
    static std::string FrameOf(const AvatarUI& avatar) { return avatar.frameUi->Frame()->name; }
    // Hands the reply over as if it had just arrived, so a test decides when it comes and for
    // whom.
    static void Answer(UserBasicInfo info) {
        ScUserBasicInfo reply;
        reply.userInfo = std::move(info);
        reply.OnData();
    }
    // The time is worked out once, at the call, and every answer repeats it. The hours may be a
    // fraction: 0.5 gives 1,800,000 ms. The caller has to keep the returned server for as long as
    // it should answer.
    static TimeServer TellTime(double hoursFromNow) {
        const auto now = std::to_string(Time::EpochMilliseconds() + std::int64_t(hoursFromNow * 3'600'000));
        GameObject::Create("Clock")->AddComponent<SystemRealTime>();
        return TimeServer([now](auto reply) { MainThread::Post([reply, now] { reply(true, now); }); });
    }
};

TEST_F(Players, ARowShowsOneAfterAnother) {
    auto& row = Make<AvatarUI>("base/avatar");
    row.Init(kOther, 5, "", 3, -1);
    EXPECT_EQ(PictureOf(row), "rabbit");
    EXPECT_EQ(FrameOf(row), "3(Clone)");
    for (const int code : {8, 9}) {  // both have a picture of their own
        // The picture is as many pixels wide as the player's code, 8 or 9, so its width tells
        // whose was loaded. Both rows give the same address, which shows that the file goes by the
        // code.
        Pixels photo(code, 1);
        ASSERT_TRUE(photo.SavePng(AvatarPictures::FileOf(code)));
        row.Init(code, -1, "https://pictures.example/same", 99, -1);
        EXPECT_EQ(row.avatarIcon->sprite.Size().x, code);
        EXPECT_EQ(FrameOf(row), "0(Clone)") << "there is no frame 99";
    }
    row.Init(kMe, -1, "", 3, -1);  // the server's word for the player himself is older than the device's
    EXPECT_EQ(PictureOf(row), "smile");
    EXPECT_EQ(FrameOf(row), "0(Clone)");
    // A visible row hears of the change at once.
    Player().UseFrameByForm(2, false);
    EXPECT_EQ(FrameOf(row), "2(Clone)");
    row.Owner().SetActive(false);  // on another page
    Player().UseFrameByForm(4, false);
    // The change to frame 4 came while the row was off, so it has to read the frame again when it
    // is switched on.
    row.Owner().SetActive(true);
    EXPECT_EQ(FrameOf(row), "4(Clone)");
}

TEST_F(Players, ARowThatNeverShowedDoesNotListenAfterItsEnd) {
    auto& row = Make<AvatarUI>("base/avatar");
    // Switched off before Init, so Init alone must not leave a listener behind.
    row.Owner().SetActive(false);
    row.Init(kMe, 0, "", 0, -1);
    EXPECT_TRUE(EventManager::Instance().OnChangeMyFrameEvent.IsEmpty()) << "it would be called when it is gone";
}

TEST_F(Players, NamesAreCutAndWearTheirStyle) {
    GameObject& row = *Templates::Create("base/player_name");
    auto& name = *row.GetComponent<NameDisplay>();
    const auto shown = [&](int code, const char* text) {
        // The last argument is the longest length shown whole. Sixteen characters pass; a longer
        // name keeps its first 16 and gets three dots.
        name.Init(code, text, 16);
        return name.DisplayName();
    };
    EXPECT_EQ(shown(kOther, "Sixteen letters!"), "Sixteen letters!");
    // Tags count as plain characters: "<size=900>" is 10, and "Sevent" makes it 16. They are not
    // carried out either, so a name cannot change its own size.
    EXPECT_EQ(shown(kOther, "<size=900>Seventeen"), "<size=900>Sevent...");
    EXPECT_FALSE(name.nameTmp->tags);
    // For the player's own code the name passed in is ignored in favour of the one on the device.
    EXPECT_EQ(shown(kMe, "An old name"), "Foxy");
    Player().User().displayName = "Foxy Lady";
    // A name already on show changes with this event, not with the field alone.
    EventManager::Instance().OnChangeName();
    EXPECT_EQ(name.DisplayName(), "Foxy Lady");

    // A row that is used again, for styles that have ended and begun anew
    auto& style = *row.GetComponent<PlayerNameController>();
    const std::int64_t now = SystemRealTime::EpochMilliseconds();
    const int golden = int(NameStyle::Golden);
    struct Case { NameStyleData style; bool isGolden; };
    // Expirations are in milliseconds, a minute either side of now, and -1 means no end. The cases
    // share one row, so each that is not golden must also undo what a golden one left.
    for (const Case& one : {Case{{golden, now + 60'000}, true}, Case{{golden, now - 60'000}, false}, Case{{golden, -1}, true},
                            Case{{0, -1}, false}, Case{{5, -1}, false}}) {
        style.SetNameStyle(one.style);
        EXPECT_EQ(name.nameTmp->style == "gold_name", one.isGolden) << one.style.form << ' ' << one.style.expiration - now;
    }
}

TEST_F(Players, AProfileShowsWhomItWasAskedFor) {
    auto& profile = Popups::Get<ProfilePopup>();
    // Two questions are out at once. The answer about 8 no longer matches the profile on show and
    // must leave it loading.
    profile.ShowPlayerProfile(8, true, nullptr);
    profile.ShowPlayerProfile(kOther, true, nullptr);
    UserBasicInfo info;
    info.code = 8;
    Answer(info);
    EXPECT_TRUE(profile.loadingObj->IsActive()) << "an answer that came late";

    info = {};
    info.code = kOther;
    info.displayName = "Mia";
    info.team_name = "Gone";
    // The field itself is the counter: 0 offers to add, 1 shows the request, 2 offers to remove.
    // One button shows at a time.
    for (info.friend_status = 0; info.friend_status < 3; ++info.friend_status) {
        Answer(info);
        EXPECT_EQ(profile.btnAdd->IsActive(), info.friend_status == 0);
        EXPECT_EQ(profile.btnRequest->IsActive(), info.friend_status == 1);
        EXPECT_EQ(profile.btnRemove->IsActive(), info.friend_status == 2);
    }
    EXPECT_EQ(profile.txtName->DisplayName(), "Mia");
    // A team name alone, with no team set in the answer, does not count as membership.
    EXPECT_EQ(profile.txtTeamName->text, "No Team");
    EXPECT_FALSE(profile.btnEditInfo->IsActive());

    // One's own needs no server
    profile.ShowPlayerProfile(kMe, true, nullptr);
    // The content is there at once, before an answer, with the edit button in place of the three
    // for friends.
    EXPECT_TRUE(profile.contentInfo->IsActive() && profile.btnEditInfo->IsActive());
    EXPECT_FALSE(profile.btnAdd->IsActive() || profile.btnRequest->IsActive() || profile.btnRemove->IsActive());
    EXPECT_EQ(profile.txtName->DisplayName(), "Foxy");
    info.code = kMe;
    info.avatar_id = 4;
    info.duelWin = 12;
    Answer(info);
    EXPECT_EQ(profile.txtDuelWin->text, "12");
    // The picture now goes by avatar 4 from the answer and no longer by the 0 set at the start.
    EXPECT_EQ(PictureOf(*profile.avatar), "fox");
}

TEST_F(Players, NamesThatAreTaken) {
    auto& editor = Popups::Get<PlayerInfoPopup>();
    editor.OnShow();
    // Does what typing and leaving the field would do: the text is set without a callback, then
    // the end of editing is raised by hand. What stands in the field afterwards is what the editor
    // accepted or put back.
    const auto write = [&](const std::string& text) {
        editor.inputName->SetSilently(text);
        editor.inputName->onEndEdit.Raise(text);
        return editor.inputName->text;
    };
    const std::string longest(24, 'x');
    // Refused are an empty or blank name, one of two letters, one like the given "Player_" names
    // in whatever case, and one of 25 letters; 24 is the most that passes.
    for (const std::string& refused : {std::string(), std::string("   "), std::string("Al"), std::string("pLaYeR_77"), longest + 'x'})
        EXPECT_EQ(write(refused), "Foxy") << refused;
    EXPECT_FALSE(editor.btnSave->IsActive());
    EXPECT_EQ(write(longest), longest);
    // Spaces at the ends go, and several in a row become one.
    EXPECT_EQ(write("  Émile   the  Owl "), "Émile the Owl");
    EXPECT_TRUE(editor.btnSave->IsActive());
    EXPECT_EQ(write("Al"), "Émile the Owl") << "what was taken before still stands";
    // Back at the saved name there is nothing to save, so the button goes again.
    EXPECT_EQ(write("Foxy"), "Foxy");
    EXPECT_FALSE(editor.btnSave->IsActive());
    write("Émile");
    editor.BtnSave();
    EXPECT_EQ(Player().User().displayName, "Émile");
    // Gives the save time to be written before the restart reads it back.
    Run(0.5);
    Restart();
    EXPECT_EQ(Player().User().displayName, "Émile");
}

TEST_F(Players, WhatIsChosenCountsWhenItIsSaved) {
    FrameDataManager::AddNewFrameWithExpirationDate(7, 0, SourceSinkTypeEnum::RivirePass, {}, false);
    auto& editor = Popups::Get<PlayerInfoPopup>();
    editor.OnShow();
    // Tiles are found by their number as a name; -1 is the one for the social picture.
    const auto tile = [&](GameObject& all, int index) -> Toggle& { return *all.Find(std::to_string(index))->GetComponent<Toggle>(); };
    EXPECT_TRUE(tile(*editor.avatarContainer, 0).on && tile(*editor.frameContainer, 0).on);
    // Frame 8 was never given to the player, so it cannot be picked, unlike 7, which was added
    // above.
    EXPECT_FALSE(tile(*editor.frameContainer, 8).interactable);
    tile(*editor.avatarContainer, 2).SetOn(true);
    EXPECT_EQ(PictureOf(*editor.avatarUI), "cat");
    tile(*editor.avatarContainer, -1).SetOn(true);  // there is no social profile yet
    EXPECT_EQ(Popups::Get<FbSignOut>().PopupStatus, PopupBaseShowingStatus::Showing);
    // The refused tile gives the choice back to the one picked before.
    EXPECT_TRUE(tile(*editor.avatarContainer, 2).on);
    tile(*editor.frameContainer, 7).SetOn(true);
    // The preview wears the new frame already, while the player keeps frame 0 until the save.
    EXPECT_EQ(FrameOf(*editor.avatarUI), "7(Clone)");
    EXPECT_EQ(Player().FrameUsingIndex(), 0);
    editor.BtnSave();
    EXPECT_EQ(Player().User().avatar_id, 2);
    EXPECT_EQ(Player().FrameUsingIndex(), 7);
}

TEST_F(Players, AFrameEndsWhileThePlayerLooksAtIt) {
    FrameDataManager::AddNewFrameWithExpirationDate(7, 60, SourceSinkTypeEnum::RivirePass, {}, false);
    Player().UseFrameByForm(7, false);
    auto& editor = Popups::Get<PlayerInfoPopup>();
    editor.OnShow();
    // The time label lies inside this tab and counts as active only while the tab is.
    editor.frameTab->SetActive(true);
    GameObject& time = *editor.frameContainer->Find("7/Time");
    Run(1);
    EXPECT_TRUE(time.IsActive());
    EXPECT_EQ(editor.PopupStatus, PopupBaseShowingStatus::Showing);

    Player().SetLoginSuccess(true);
    // The frame was given for 60 minutes, or 3,600 seconds. One has been run, and the clock jumps
    // 3,596.5 ahead, which leaves 2.5; the five seconds below run past the end.
    const TimeServer server = TellTime((3600 - 1 - 2.5) / 3600);  // it lasts for some seconds and a half
    Run(5);
    EXPECT_FALSE(editor.Owner().IsActive());
    EXPECT_EQ(Popups::Get<ExclusiveExpiredPopup>().PopupStatus, PopupBaseShowingStatus::Showing);
    // The end closes the editor, announces itself in a popup and puts the player back on frame 0.
    EXPECT_EQ(Player().FrameUsingIndex(), 0);
}

// The two largest units are shown, and hours start at 3,600: 3,599 is still 59m:59s, while 3,720
// is one hour and two minutes.
TEST(FrameTime, Texts) {
    for (const auto& [seconds, text] : {std::pair{86'400, "01d:00h"}, std::pair{90'000, "01d:01h"}, std::pair{3'720, "01h:02m"},
                                        std::pair{3'599, "59m:59s"}, std::pair{59, "00m:59s"}})
        EXPECT_EQ(FrameToggle::ConvertSecondsToTime(seconds), text);
}

}  // namespace
}  // namespace talmo
