// Reminders, consent, attribution and the update prompt.
#include "../data/player_fixture.h"

#include "engine/core/language.h"
#include "engine/script/state.h"
#include "foundation/sdk/f_data_pool.h"
#include "services/analytics/orlek_firebase.h"
#include "services/notifications/push_notification.h"
#include "services/start/consent.h"
#include "services/start/force_update.h"
#include "services/start/orlek_apps_flyer.h"

namespace talmo {
namespace {

using Services = PlayerTest;

// Reads the list of planned reminders from the shared state as it is at this moment, one text for
// each, in the order of the list. Call it again after each change.
std::vector<std::string> Scheduled() {
    std::vector<std::string> list;
    const Value all = StateValue::Read("notifications");
    for (const Value& one : all.Items()) list.push_back(one.Text());
    return list;
}

TEST_F(Services, RemindersComeInTheirTime) {
    PushNotification& reminders = PushNotification::Instance();
    PushNotificationLocal daily;
    daily.day = 1;
    daily.hour = 19;
    daily.title = Words::Of("0_Shared/TALMO", "Talmo");
    daily.content = Words::Of("0_Shared/COME BACK", "Come back");
    reminders.pushLocals = {daily, {}};
    Run(0.2);
    // The expected text holds a fixed date, so it depends on the clock that the fixture sets.
    EXPECT_EQ(Scheduled(), (std::vector<std::string>{"2026-03-17 19:00:00 Talmo: Come back"})) << "one without content is none";

    // Due after 60 seconds, while the gift below is due after 5. The ten seconds that are run
    // reach only the gift, so this one is still planned afterwards, next to the daily one.
    const int id = reminders.CreateNotification("Pass", "It ends", DateTime::Now().AddSeconds(60));
    PushSchedule gift;
    gift.push_seconds_from_now = 5;
    gift.title = "Gift";
    gift.body = "Today";
    reminders.PushFromServer({gift});
    std::vector<std::string> told;
    {
        // The sink lives only in this block and so hears just these ten seconds. Lines that don't
        // begin with "Notification" are passed over.
        Log::Sink sink([&](const LogLine& line) {
            if (line.text.starts_with("Notification")) told.push_back(line.text);
        });
        Run(10);
    }
    EXPECT_EQ(told, (std::vector<std::string>{"Notification: Gift: Today"}));
    Language::Set(*Language::Find("Longish"));
    EXPECT_EQ(Scheduled().size(), 2u);
    EXPECT_EQ(Scheduled().back(), "2026-03-17 19:00:00 Tälmöens: Cöméen bäcken") << "the game's own follow the language";
    // The language is shared by the whole process, so it is set back before anything else is
    // compared.
    Language::Set(*Language::Find("English"));
    reminders.RemoveScheduledNotification(id);
    EXPECT_EQ(Scheduled().size(), 1u);

    // Whoever has reminders of his own sets them again.
    const SignalToken again = PushNotification::OnCleared.Add([&] {
        reminders.CreateNotification("Pass", "It ends", DateTime::Now().AddSeconds(60));
    });
    ScDeleteAllPush().OnData();
    // Without this the handler would go on adding its reminder whenever a later test clears them.
    PushNotification::OnCleared.Remove(again);
    EXPECT_EQ(Scheduled().size(), 1u);

    // The names are parted at the comma, freed of spaces and put in small letters. The name that
    // is asked for is compared as it comes, so the one with capitals isn't found.
    Configure("PUSH_NOTI_EVENTS", " QuorellPass_Start ,race");
    EXPECT_TRUE(ScDeleteAllPush::CanPushEvent("quorellpass_start"));
    EXPECT_TRUE(ScDeleteAllPush::CanPushEvent("race"));
    EXPECT_FALSE(ScDeleteAllPush::CanPushEvent("QuorellPass_Start"));
}

TEST_F(Services, TheNetworkHearsWhatThePlayerChose) {
    // The configured value, the stored choices, the error with which the form ends, and the calls
    // that must follow, in their order.
    struct Case {
        const char *wanted, *choices, *error, *heard;
    };
    // The order counts, as each callback adds its word when it is called. With "0" the network
    // comes before the tracking, with the others after it. With "2" the same form gives yes or no
    // depending on the stored choices, and after an error the network isn't called at all.
    for (const Case& one : {Case{"0", "", "", "yes network tracking "}, {"1", "", "", "yes tracking network "},
                            {"2", "1~70.2878", "", "yes tracking network "}, {"2", "1~70", "", "no tracking network "},
                            {"2", "1~70", "offline", "no tracking "}, {"3", "1~70", "", "no tracking network "}}) {
        SCOPED_TRACE(testing::Message() << one.wanted << " " << one.choices << " " << one.error);
        Configure("f_ump_consent", one.wanted);
        Preferences::SetText("IABTCF_AddtlConsent", one.choices);
        // The form is answered at once with the error of the case; an empty one means that it went
        // well. The hook is replaced anew in each round.
        const StandIn form(ConsentService::update, [&](ConsentService::Done done) { done(one.error); });
        std::string heard;
        OrlekUMP::ShowConsentForm({[&](bool agreed) { heard += agreed ? "yes " : "no "; }, [&] { heard += "network "; },
                                   [&] { heard += "tracking "; }});
        Run(0.2);
        EXPECT_EQ(heard, one.heard);
    }
}

TEST_F(Services, AttributionThatCantBeReadChangesNothing) {
    Player();
    OrlekAppsFlyer::onConversionDataSuccess(R"({"media_source": "friends", "campaign_id": 12, "is_first_launch": "true"})");
    const auto kept = [] {
        return FDataPool::Instance().GetOrDefault("orlek_analytics_appsflyer_conversion_data", std::string());
    };
    const std::string before = kept();
    // Two of these are no complete JSON, the other two can be parsed but are no object. After all
    // four, both the kept text and the values that were read from it must be the old ones.
    for (const char* nonsense : {"", "null", "[1]", "{\"media_source\":"}) OrlekAppsFlyer::onConversionDataSuccess(nonsense);
    EXPECT_EQ(kept(), before);
    EXPECT_EQ(OrlekAppsFlyer::Data().appsflyerMediaSource, "friends");
    EXPECT_TRUE(OrlekAppsFlyer::Data().appsflyerIsFirstLaunch);
    // The campaign came as a number and is kept as text, just as the "true" above came as text and
    // is read as a yes.
    EXPECT_EQ(Player().ThirdParty().appsflyer_data.appsflyerCampaignID, "12");
}

TEST_F(Services, WhatBroughtThePlayerOutlivesAStartThatKnowsNothingYet) {
    Player().ThirdParty().appsflyer_data.appsflyerMediaSource = "friends";
    // Saved by hand, because the restart below has to find the source in the stored record.
    Player().SaveData_Local(true);
    // An attribution with nothing in it, as at a start before the answer is there. Its empty
    // source must not replace the stored one.
    const StandIn nobody(Insights::attribution, [] { return AppsFlyerData(); });
    Restart();
    EXPECT_EQ(Player().ThirdParty().appsflyer_data.appsflyerMediaSource, "friends");
    // Nothing is saved explicitly after this, and still the token has to be there after the next
    // restart.
    OrlekFirebase::OnTokenReceived("push");
    Restart();
    EXPECT_EQ(Player().ThirdParty().firebase_data.token, "push");
}

TEST(Versions, OnlyANewerOneAsksForAnUpdate) {
    struct Case {
        const char *configured, *mine;
        int result;
    };
    // The parts are compared as numbers, so 1.10 is newer than 1.9.9. "1.2" against "1.2.5" gives
    // 0, as the part that only one of them has doesn't count. A version that can't be read gives
    // -1, just like an older one, so neither asks for an update.
    for (const Case& one : {Case{"2.0.0", "1.9.9", 1}, {"1.10", "1.9.9", 1}, {"1.2", "1.2.5", 0}, {"1.2b", "1.1", -1},
                            {"", "1.0", -1}, {"1.0", "1.1", -1}})
        EXPECT_EQ(OrlekPopupForceUpdate::CompareVersion(one.configured, one.mine), one.result) << one.configured;
}

}  // namespace
}  // namespace talmo
