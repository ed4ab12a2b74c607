/*
 * Counts for each product how often it was shown, tried, failed and bought. The purchaser's events
 * and CountDisplay change a log in memory; after a login the server's sums are asked for and added
 * once, and when the game stops the totals go back. The flag isMerged ties these steps together:
 * until the answer has come, nothing is sent.
 */
#include "shop/purchase/purchase_log.h"

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "shop/purchase/purchaser.h"

namespace talmo {
namespace {

LogPackData log;
int account = 0;        // whose it is; 0: of a player who has none yet
bool isMerged = false;  // with what the server has of him
// Kept apart from the log, so it is neither sent nor merged.
Dict<int> displaysInThisRun;

void Count(const std::string& product, int PackData::*what) {
    if (PackData* pack = PurchaseLogController::GetPackData(product)) ++(pack->*what);
}

[[maybe_unused]] const SignalToken tokens[] = {
    DataManager::OnLoginSuccessEvent.Add([] {
        const int code = DataManager::Instance().User().code;
        if (code != account) {
            // Counts gathered before the player had an account go to the first one that logs in.
            // On a change from one account to another they are dropped, as they belong to the
            // former.
            if (account != 0) log = {};
            account = code;
            isMerged = false;
        }
        // Asks again at each login until an answer has come.
        if (!isMerged) CSGetPurchaserLog().Send();
    }),
    FGameObj::OnGameStop.Add(&PurchaseLogController::SendResult),
    Purchaser::onStartBuyEvent.Add([](const std::string& product) { Count(product, &PackData::total_buy); }),
    Purchaser::onBuyFailedEvent.Add([](const std::string& product) { Count(product, &PackData::total_fail); }),
    Purchaser::onBuySuccessEvent.Add([](const std::string& product, const std::vector<RewardData>&) {
        Count(product, &PackData::total_success);
        // The other counters go on growing; this one starts over with a purchase.
        if (PackData* pack = PurchaseLogController::GetPackData(product)) pack->carefully_num = 0;
    }),
};

const Fill timesDisplayed(Products::timesDisplayed, &PurchaseLogController::GetPackDisplayed);

}  // namespace

PackData* LogPackData::GetPackData(std::string_view key) {
    for (PackData& pack : list_pack)
        if (pack.iapKey == key) return &pack;
    return nullptr;
}

void SCGetPurchaserLog::OnData() { PurchaseLogController::GetDataFromServer(data); }

// Adds an entry for a name that isn't known yet, so even reading a count through it makes one;
// null is only for an empty name. Use the pointer at once, as adding another product may move the
// entries.
PackData* PurchaseLogController::GetPackData(const std::string& packName) {
    if (packName.empty()) return nullptr;
    if (PackData* known = log.GetPackData(packName)) return known;
    log.list_pack.emplace_back().iapKey = packName;
    return &log.list_pack.back();
}

int PurchaseLogController::GetPackDisplayed(const std::string& packName) {
    const PackData* pack = GetPackData(packName);
    return pack ? pack->displayed_num : 0;
}

int PurchaseLogController::DisplaysInThisRun(const std::string& packName) {
    const int* displays = displaysInThisRun.Find(packName);
    return displays ? *displays : 0;
}

void PurchaseLogController::CountDisplay(const std::string& packName) {
    PackData* pack = GetPackData(packName);
    if (!pack) return;
    ++pack->displayed_num;
    ++displaysInThisRun[packName];
    const int session = DataManager::Instance().Game().loginAndSessionData.sessions;
    // Counts a session or a day once, however often the pack is shown in it: three displays in one
    // session of one day add 3 to displayed_num but 1 each to session_displayed and day_displayed.
    if (pack->last_session < session) {
        ++pack->session_displayed;
        pack->last_session = session;
    }
    const DateTime now = SystemRealTime::DateTimeNow();
    if (DateTimeExtension::LocalDateTimeFromMilSecond(pack->last_displayed).Date() < now.Date()) {
        ++pack->day_displayed;
        // Written only with the first display of a day, which is enough for comparing dates.
        pack->last_displayed = DateTimeExtension::DateTimeToMilSecond(now);
    }
}

void PurchaseLogController::GetDataFromServer(const std::string& jsonCompress) {
    // The flag is set before anything else, so a second answer can't add the sums twice: 2 here
    // and 5 there make 7, not 12. An empty answer also sets it, as there is nothing to add and the
    // log may be sent.
    if (std::exchange(isMerged, true) || jsonCompress.empty()) return;
    LogPackData server;
    if (Json::Read(JsonCompress::Decompress(jsonCompress), server)) return;
    for (const PackData& theirs : server.list_pack) {
        PackData* ours = log.GetPackData(theirs.iapKey);
        if (!ours) {
            log.list_pack.push_back(theirs);
            continue;
        }
        // Counts from both sides are added, while the two marks below take the later value, so
        // that a session or day already counted isn't counted again.
        for (auto sum : {&PackData::displayed_num, &PackData::total_buy, &PackData::total_fail, &PackData::total_success,
                         &PackData::session_displayed, &PackData::day_displayed, &PackData::carefully_num})
            ours->*sum += theirs.*sum;
        ours->last_session = std::max(ours->last_session, theirs.last_session);
        ours->last_displayed = std::max(ours->last_displayed, theirs.last_displayed);
    }
}

void PurchaseLogController::SendResult() {
    // It takes the place of the server's sums, so it must hold them.
    if (DataManager::IsNull() || !isMerged || account != DataManager::Instance().User().code) return;
    // The log is not cleared after sending: it holds totals, and the next message replaces this
    // one.
    const std::string text = Json::Write(log);
    Log::Info("Purchase log: " + text);
    CSSendPurchaserLog message;
    message.data = JsonCompress::Compress(text);
    message.session = DataManager::Instance().Game().loginAndSessionData.sessions;
    message.Send();
}

}  // namespace talmo
