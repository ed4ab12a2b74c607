/*
 * Keeps several ad units per format loaded and shows the ready one with the highest recorded
 * revenue. The constructor reads both tables and subscribes to the network's events, which then
 * drive the cycle. Load, a failed load, a failed display and a closed ad all go through LoadLater,
 * which waits and then calls LoadFloor. The events carry only a unit id, so each handler looks its
 * floor up with Find and leaves units that aren't in the table alone.
 */
#include "services/ads/mediation/multi_call_max.h"

#include "engine/core/time.h"
#include "foundation/sdk/f_game_obj.h"
#include "foundation/text/split.h"

namespace talmo {
namespace {

// The arguments are taken by value because the coroutine outlives the call that starts it. The
// weak pointer is checked after the wait, so an action that captured a destroyed MultiCallMax is
// dropped instead of run.
Task After(double seconds, std::weak_ptr<int> alive, std::function<void()> act) {
    if (seconds > 0) co_await RealSeconds(seconds);
    if (!alive.expired()) act();
}

}  // namespace

// The first delay grows by 5 seconds per entry, from 0 for "d" to 40 for "d3". For "rewarded" the
// second entry reads h13_talmo-rewarded-h13_10,15,20,25,30_5, while prefixes that start with "d"
// get the single retry 10.
std::string DefaultFloors(std::string_view kind) {
    std::string table;
    int delay = 0;
    for (const char* prefix : {"d", "h13", "h8", "h5", "h3", "h2", "d1", "d2", "d3"}) {
        table += (table.empty() ? "" : "|") + std::string(prefix) + "_talmo-" + std::string(kind) + '-' + prefix +
                 (*prefix == 'h' ? "_10,15,20,25,30_" : "_10_") + std::to_string(delay);
        delay += 5;
    }
    return table;
}

MultiCallMax::MultiCallMax() {
    const auto& config = OrlekConfig::Instance<MultiCallMaxConfig>();
    interstitial_ = Read(config.moMulInterstitialAdunitVer3Android);
    rewarded_ = Read(config.moMulRewardedAdunitVer3Android);
    enableLog_ = config.moMulEnableLog;
    Listen(AdFormat::Interstitial);
    Listen(AdFormat::Rewarded);
}

// Fields are cut at every underscore, so a unit id can't contain one. An entry with fewer than
// three fields is skipped, a missing or unreadable delay becomes 0, and so does an unreadable
// retry.
MultiCallMax::Floors MultiCallMax::Read(const std::string& table) {
    Floors floors;
    for (std::string_view entry : Split(table, '|')) {
        const auto fields = Split(entry, '_');
        if (fields.size() < 3) continue;
        AdTypeMultiCall floor;
        floor.prefix = fields[0];
        floor.unit = fields[1];
        for (std::string_view seconds : Split(fields[2], ',')) floor.listTimeRetry.push_back(ParseInt(seconds).value_or(0));
        if (fields.size() > 3) floor.delayTime = ParseFloat(fields[3]).value_or(0);
        // The first entry for a unit wins. Find stops at the first match, so a second floor with
        // the same unit would never have its state updated.
        const bool isKnown = std::any_of(floors.begin(), floors.end(), [&](auto& one) { return one.unit == floor.unit; });
        if (!isKnown) floors.push_back(std::move(floor));
    }
    return floors;
}

// LoadFloor counts the attempt before it asks, so the first failure arrives with a count of 1.
// With 10,15,20,25,30 that picks index 0, 10 seconds; the sixth failure is clamped to index 4, 30
// seconds. An empty list gives 0.
int MultiCallMax::AdTypeMultiCall::RetrySeconds() const {
    const int last = int(listTimeRetry.size()) - 1;
    return last < 0 ? 0 : std::max(0, listTimeRetry[std::clamp(countLoadAttempt - 1, 0, last)]);
}

// Floors that are switched off are listed too, so the network's settings cover them as well.
std::vector<std::string> MultiCallMax::GetInitParams() const {
    std::vector<std::string> units;
    for (const Floors* floors : {&interstitial_, &rewarded_})
        for (const AdTypeMultiCall& floor : *floors) units.push_back(floor.unit);
    return units;
}

void MultiCallMax::CallBeforeInit() {
    std::string units;
    for (const std::string& unit : GetInitParams()) units += (units.empty() ? "" : ",") + unit;
    AdNetwork::Instance().SetExtraParameter("disable_b2b_ad_unit_ids", units);
}

// Retries are scheduled by OnLoadFailed, so the network's own are turned off for each unit;
// otherwise both would ask again after one failure.
void MultiCallMax::CallAfterInit() {
    for (const std::string& unit : GetInitParams())
        AdNetwork::Instance().SetExtraParameter("disable_auto_retries/" + unit, "true");
}

// --- Loading

MultiCallMax::AdTypeMultiCall* MultiCallMax::Find(AdFormat format, const std::string& unit) {
    // The pointer stays valid because the lists are filled in the constructor and not resized
    // afterwards.
    for (AdTypeMultiCall& floor : Of(format))
        if (floor.unit == unit) return &floor;
    return nullptr;
}

void MultiCallMax::Load(AdFormat format) {
    for (const AdTypeMultiCall& floor : Of(format)) LoadLater(format, floor.unit, floor.delayTime);
}

void MultiCallMax::LoadLater(AdFormat format, const std::string& unit, double seconds) {
    // The unit is copied and its floor looked up again after the wait. The task belongs to
    // FGameObj and may outlast this object, which is why alive_ goes with it.
    FGameObj::Instance().StartTask(After(seconds, alive_, [=, this] { LoadFloor(format, unit); }));
}

void MultiCallMax::LoadFloor(AdFormat format, const std::string& unit) {
    // The result of Find isn't checked, so a unit must belong to the format's list before it is
    // passed to LoadLater.
    AdTypeMultiCall& floor = *Find(format, unit);
    // Several waits can end for the same floor, for instance a retry and a Load from Show. Only
    // the first one asks; the others find it waiting or ready.
    if (floor.IsOff() || floor.isWaiting || AdNetwork::Instance().IsReady(format, unit)) return;
    floor.timeLoad = Time::UnscaledNow();
    ++floor.countLoadAttempt;
    floor.isWaiting = true;
    try {
        AdNetwork::Instance().Load(format, unit);
    } catch (const std::exception& error) {
        // An exception takes the same path as a failure told by the network, so isWaiting is
        // cleared and the retry is scheduled.
        OnLoadFailed(format, unit, error.what());
    }
}

void MultiCallMax::OnLoadFailed(AdFormat format, const std::string& unit, const std::string& message) {
    AdTypeMultiCall* floor = Find(format, unit);
    if (!floor) return;
    floor->isWaiting = false;
    LogToServer("ads_load_failed", format, unit, nullptr, &message, floor->countLoadAttempt,
                Time::UnscaledNow() - floor->timeLoad);
    // The attempt count is kept here, so the waits move along the list until a load succeeds.
    LoadLater(format, unit, floor->RetrySeconds());
}

void MultiCallMax::Listen(AdFormat format) {
    AdNetwork::Events& events = AdNetwork::Instance().Of(format);
    events.loaded.Add([=, this](const AdOffer& ad) {
        AdTypeMultiCall* floor = Find(format, ad.adUnitId);
        if (!floor) return;
        floor->isWaiting = false;
        floor->eCpm = ad.revenue;
        // The exchange logs how many attempts this load took and resets the count, so the next
        // failure starts again with the first retry.
        LogToServer("ads_load_success", format, ad.adUnitId, &ad, nullptr, std::exchange(floor->countLoadAttempt, 0),
                    Time::UnscaledNow() - floor->timeLoad);
    });
    events.loadFailed.Add([=, this](const std::string& unit, const AdFailure& failure) {
        OnLoadFailed(format, unit, failure.message);
    });
    events.displayed.Add([=, this](const AdOffer& ad) { LogToServer("ads_displayed", format, ad.adUnitId, &ad); });
    events.revenuePaid.Add([=, this](const AdOffer& ad) { LogToServer("ads_revenue_paid", format, ad.adUnitId, &ad); });
    events.displayFailed.Add([=, this](const AdOffer& ad, const AdFailure& failure) {
        LogToServer("ads_display_failed", format, ad.adUnitId, &ad, &failure.message);
        if (Find(format, ad.adUnitId)) LoadLater(format, ad.adUnitId, 1);
    });
    events.hidden.Add([=, this](const AdOffer& ad) {
        if (Find(format, ad.adUnitId)) LoadLater(format, ad.adUnitId, format == AdFormat::Rewarded ? 0.5 : 1);
    });
}

// --- Showing

bool MultiCallMax::IsReady(AdFormat format) const {
    const Floors& floors = Of(format);
    return std::any_of(floors.begin(), floors.end(), [&](const AdTypeMultiCall& floor) {
        return !floor.IsOff() && AdNetwork::Instance().IsReady(format, floor.unit);
    });
}

bool MultiCallMax::Show(AdFormat format, const std::string& where) {
    AdTypeMultiCall* best = nullptr;
    // The comparison is strict, so of equal revenues the earlier floor wins: with 0.01, 0.03 and
    // 0.03 the second is shown.
    for (AdTypeMultiCall& floor : Of(format))
        if (!floor.IsOff() && AdNetwork::Instance().IsReady(format, floor.unit) && (!best || floor.eCpm > best->eCpm))
            best = &floor;
    if (!best) {
        // This starts every floor with its first delay, so an ad may be ready only some seconds
        // after the false.
        Load(format);
        return false;
    }
    // The revenue belongs to the ad now being used up; the next successful load sets it again.
    best->eCpm = 0;
    AdNetwork::Instance().Show(format, best->unit, where);
    return true;
}

void MultiCallMax::LogToServer(const char* eventName, AdFormat format, const std::string& unit, const AdOffer* ad,
                               const std::string* error, int loadTimes, double loadingTime) const {
    if (!enableLog_) return;
    const bool isReward = format == AdFormat::Rewarded;
    MultiCallMaxLog log;
    log.eventName = eventName;
    log.loadTimes = loadTimes;
    log.adType = isReward ? AdType::Reward : AdType::Interstitial;
    log.adWhere = NameOf(log.adType);
    // Without an ad the record keeps its defaults, "Unknown" and a revenue of 0.
    if (ad) log.networkName = ad->networkName, log.revenue = ad->revenue;
    if (error) log.errorMess = *error;
    log.adUnitId = unit;
    if (const AdTypeMultiCall* floor = const_cast<MultiCallMax*>(this)->Find(format, unit)) log.floor = floor->prefix;
    log.loadingTime = loadingTime;
    log.Send();
}

}  // namespace talmo
