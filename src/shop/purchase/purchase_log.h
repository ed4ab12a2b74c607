#pragma once
// How often each product was shown, begun, failed and sold. The server keeps the sums of all runs.
#include <string>
#include <vector>

#include "net/messages/gated_message.h"

namespace talmo {

struct PackData {
    RECORD(PackData)
    FIELD(std::string, iapKey);
    FIELD(int, displayed_num) = 0;
    FIELD(int, total_buy) = 0;
    FIELD(int, total_fail) = 0;
    FIELD(int, total_success) = 0;
    FIELD(int, session_displayed) = 0;        // sessions in which it was shown
    FIELD(int, last_session) = 0;
    FIELD(int, day_displayed) = 0;            // days on which it was shown
    FIELD(std::int64_t, last_displayed) = 0;  // epoch ms
    FIELD(int, carefully_num) = 0;
};

struct LogPackData {
    RECORD(LogPackData)
    FIELD(std::vector<PackData>, list_pack);

    PackData* GetPackData(std::string_view key);
};

PLAIN_REQUEST(CSGetPurchaserLog, "cs_get_purchase_log")
struct SCGetPurchaserLog : SCMessage {
    SERVER_MESSAGE(SCGetPurchaserLog, "sc_get_purchase_log")
    FIELD(std::string, data);  // compressed JSON of a LogPackData
    void OnData() override;
};
struct CSSendPurchaserLog : CSMessageWaitLoginSuccess {
    MESSAGE(CSSendPurchaserLog, CSMessageWaitLoginSuccess, "cs_send_purchase_log")
    FIELD(std::string, data);
    FIELD(int, session) = 0;
};

namespace PurchaseLogController {

PackData* GetPackData(const std::string& packName);  // made at the first question; null for an empty name
int GetPackDisplayed(const std::string& packName);
int DisplaysInThisRun(const std::string& packName);
void CountDisplay(const std::string& packName);
void GetDataFromServer(const std::string& jsonCompress);  // merged once a run for each account
void SendResult();

}  // namespace PurchaseLogController
}  // namespace talmo
