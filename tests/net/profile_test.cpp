// Pictures and social profiles, against an HTTP server and a social network of the test's own.
#include <gmock/gmock.h>

#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/json.h"
#include "engine/picture/gpu.h"
#include "net/account/avatar_pictures.h"
#include "net/account/binding.h"
#include "net/account/fb_manager.h"
#include "net/link/net_monobehavior.h"
#include "net_fixture.h"

using namespace talmo;
using testing::ElementsAre;

namespace {

// There is no link to the game server here; `TestServer` serves merely as a host for pictures. A
// picture is recognised by its width, which `Save` chooses and `Note` writes down, and 256 is the
// width of the default.
class ProfileTest : public testing::Test {
protected:
    ProfileTest() {
        UseNewDataFolder();
        NetMonobehavior::connectsByItself = false;
        GameObject::Create("Data")->AddComponent<DataManager>();
        // One short frame, so that the new component has run before a test uses it.
        FrameLoop::Run(0.02);
    }
    ~ProfileTest() override {
        // Static like the switch below, so it would send the next test's pictures to this host.
        AvatarPictures::host.clear();
        NetMonobehavior::connectsByItself = true;
        FrameLoop::Shutdown();
    }
    static DataManager& Player() { return DataManager::Instance(); }
    static void Save(int width, const std::filesystem::path& file) {
        Pixels pixels(width, 1);
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), 255);
        ASSERT_TRUE(pixels.SavePng(file));
    }
    AvatarPictures::Show Note() {
        return [this](const Sprite& picture) { widths_.push_back(int(picture.Size().x)); };
    }
    std::string Address(const std::string& path) {
        return "http://127.0.0.1:" + std::to_string(TestServer().Port()) + path;
    }
    std::vector<int> widths_;  // of the pictures shown
};

TEST_F(ProfileTest, ShowsAKeptPictureAndReplacesADamagedOne) {
    Save(3, AvatarPictures::FileOf(5));
    // Nothing answers at this address. The kept file is three pixels wide and is shown within the
    // call, before a frame has run.
    AvatarPictures::Load(Player(), 5, "http://127.0.0.1:1/never-asked", Note());
    EXPECT_THAT(widths_, ElementsAre(3));

    Files::Replace(AvatarPictures::FileOf(6), "no picture");
    // The damaged file is deleted, so it can't get in the way of a later load. The address names a
    // local file instead of a web address and is not read.
    AvatarPictures::Load(Player(), 6, "file:///etc/passwd", Note());
    EXPECT_FALSE(std::filesystem::exists(AvatarPictures::FileOf(6)));
    EXPECT_THAT(widths_, ElementsAre(3, 256)) << "the default, since there is no host to ask";
}

TEST_F(ProfileTest, FetchesFromTheAddressAndElseFromTheHost) {
    std::filesystem::create_directories(PicturesOfServer() / "avatars");
    Save(4, PicturesOfServer() / "own.png");
    // The content is PNG although the name says otherwise. The host keeps its pictures under the
    // player's number.
    Save(6, PicturesOfServer() / "avatars/8.jpg");
    AvatarPictures::host = Address("/pictures");
    AvatarPictures::Load(Player(), 7, Address("/pictures/missing.png"), Note());
    AvatarPictures::Load(Player(), 7, Address("/pictures/own.png"), Note());  // the first one is wanted no more
    ASSERT_TRUE(RunUntil([&] { return !widths_.empty(); }));
    // Time for the first request to show itself too. If it were still alive, its failure would add
    // the default, 256, to the list.
    RunFor(0.2);
    EXPECT_THAT(widths_, ElementsAre(4));
    EXPECT_TRUE(std::filesystem::exists(AvatarPictures::FileOf(7)));

    widths_.clear();
    // This time the address fails with no newer call behind it, so the default is shown and the
    // host is asked for number 8.
    AvatarPictures::Load(Player(), 8, Address("/pictures/missing.png"), Note());
    ASSERT_TRUE(RunUntil([&] { return widths_.size() == 2; }));
    EXPECT_THAT(widths_, ElementsAre(256, 6)) << "the default stands in until the host has answered";
}

TEST_F(ProfileTest, TheFirstBindingTakesTheProfileAndPaysOnce) {
    Preferences::SetText("DailyQuest", "x");
    const int coins = Player().Coin();
    ScBindRsp reply;
    reply.bind_type = "facebook";
    reply.bind_id = "77";
    reply.bind_data = R"({"displayName":"Ann","fb_id":"77","avatar_url":"https://a/b"})";
    // A status other than that of a first binding leaves the profile as it was.
    reply.bind_status = "other";
    reply.OnData();
    EXPECT_EQ(Player().User().fb_id, "");
    reply.bind_status = "First_Time";
    reply.OnData();
    // The same reply twice, as after a repeated message: from 100 coins the player comes to 150,
    // not 200.
    reply.OnData();
    EXPECT_EQ(Player().User().fb_id, "77");
    EXPECT_EQ(Player().User().displayName, "Ann");
    EXPECT_EQ(Player().User().avatar_id, -1);
    EXPECT_EQ(Player().Coin(), coins + 50);
    EXPECT_FALSE(Preferences::Has("DailyQuest"));

    FbMessage profile;
    // The account is bound to 77 by now. A login as 78 is therefore refused although the network
    // accepted it, while 77 passes.
    profile.id = "78";
    EXPECT_EQ(FbResult::Of(true, profile).content, "Your account is linked to another Facebook!");
    profile.id = "77";
    EXPECT_TRUE(FbResult::Of(true, profile).success);
}

TEST_F(ProfileTest, ALoginBringsTheProfileOrTellsThatItFailed) {
    std::vector<std::string> heard;
    auto result = FbManager::OnResult.Add([&](bool loggedIn, const FbMessage& profile) {
        heard.push_back(FbResult::Of(loggedIn, profile).title + " " + profile.name);
    });
    auto* manager = GameObject::Create("Fb")->AddComponent<FbManager>();
    // The network isn't ready yet, so this attempt fails at once and without a profile. That is
    // why the first text ends in a space.
    manager->LoginWithFacebook();
    const StandIn initialized(SocialNetwork::isInitialized, [] { return true; });
    const StandIn loggedIn(SocialNetwork::isLoggedIn, [] { return true; });
    // Answers within the call, so no frames are needed. Friends and profile are separate requests,
    // and the path tells them apart.
    const StandIn get(SocialNetwork::get, [](const std::string& path, auto done) {
        done({"", path == "/me/friends" ? "{}" : R"({"id":"5","name":"Bo","picture":{"data":{"url":"https://x"}}})"});
    });
    manager->LoginWithFacebook();
    // Taken away before the list it writes to goes out of scope.
    FbManager::OnResult.Remove(result);
    EXPECT_THAT(heard, ElementsAre("Failed ", "Success Bo"));
}

}  // namespace
