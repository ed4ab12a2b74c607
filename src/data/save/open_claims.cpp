#include "data/save/open_claims.h"

#include "foundation/text/any_text.h"
#include "foundation/time/date_time.h"
#include "foundation/time/system_real_time.h"

namespace talmo {
namespace {

constexpr std::int64_t kDay = 24 * 60 * 60'000;
// An old device may still know what the record has forgotten. So it must forget first.
constexpr std::int64_t kKept = 42 * kDay, kCarriedOver = 28 * kDay;

std::int64_t Latest(const std::vector<OpenClaim>& history) {
    std::int64_t latest = 0;
    for (const OpenClaim& claim : history) latest = std::max(latest, claim.date);
    return latest;
}

// An event's end is told anew each time, in whole seconds and after a way through the network.
bool IsSameEdition(const std::string& one, const std::string& other) {
    if (one == other) return true;
    const auto end = ParseLong(one), otherEnd = ParseLong(other);
    static const std::int64_t kFirstEnd = DateTime(2000, 1, 1).Ticks();  // smaller numbers are no ends
    if (!end || !otherEnd || *end < kFirstEnd || *otherEnd < kFirstEnd) return false;
    return std::abs((DateTime(*end) - DateTime(*otherEnd)).TotalMinutes()) < 10;
}

}  // namespace

std::int64_t OpenClaim::DateNow() { return SystemRealTime::GetServerTimeSuccess() ? SystemRealTime::EpochMilliseconds() : 0; }

// Where nothing tells the edition, the time of the question does.
bool OpenClaim::IsSame(const OpenClaim& other) const {
    if (of != other.of || step != other.step || !IsSameEdition(edition, other.edition)) return false;
    return !edition.empty() || date == other.date;
}

void SettledClaims::Note(std::vector<OpenClaim>& history, OpenClaim claim) {
    history.push_back(std::move(claim));
    const std::int64_t oldest = Latest(history) - kKept;
    std::erase_if(history, [&](const OpenClaim& one) { return one.date != 0 && one.date < oldest; });
}

bool SettledClaims::Has(const std::vector<OpenClaim>& history, const OpenClaim& claim) {
    return std::ranges::any_of(history, [&](const OpenClaim& one) { return one.IsSame(claim); });
}

bool SettledClaims::Lacks(const std::vector<OpenClaim>& history, const OpenClaim& claim) {
    const bool isRemembered = claim.date == 0 || claim.date > Latest(history) - kCarriedOver;
    return isRemembered && !Has(history, claim);
}

}  // namespace talmo
