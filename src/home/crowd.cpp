// For developers: `--set crowd=14` lets so many made-up events run at once, so that one sees whether home, board, HUD and
// the popup of a lost level have room for them.
#include "engine/core/run_options.h"
#include "foundation/text/any_text.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

// One made-up event. An empty item means that it puts nothing on the board and has nothing at
// stake; a place left out is Left.
struct Guest {
    const char *name, *picture, *item;  // the item of one that puts something on the board
    HomePlace place = HomePlace::Left;
};
// The order counts, as a crowd of n takes the first n. Right and left take turns up to the last
// one, which goes above the play button, so a small crowd fills both sides evenly.
constexpr Guest kGuests[]{{"castle", "castle", "e.700.0", HomePlace::Right}, {"gifts", "gift", ""}, {"boxing", "boxing_glove", "e.500.0", HomePlace::Right},
                          {"money", "money_bag", ""}, {"rocket", "rocket", "", HomePlace::Right}, {"cards", "joker", ""},
                          {"bumper", "basketball", "e.200.0", HomePlace::Right}, {"balloons", "balloon", ""}, {"digging", "gem", "e.100.0", HomePlace::Right},
                          {"poppers", "party", "e.300.0"}, {"stars", "star", "e.400.0", HomePlace::Right}, {"keys", "small_key", ""},
                          {"cars", "race_car", "", HomePlace::Right}, {"treasure", "gem", "e.800.0", HomePlace::AbovePlay}};

std::vector<std::unique_ptr<LiveEvents::Entry>> guests;

void Invite(int count) {
    // The former guests go first, so a second call replaces the crowd instead of adding to it. A
    // count of 0 leaves none; one above the table's length, or below zero, is never met and
    // invites the whole table.
    guests.clear();
    for (const Guest& guest : kGuests) {
        // The number is captured by value below, because the callbacks outlive this loop. It
        // spreads the cases: guests 1, 5, 9 and 13 have a notice, and time left runs from 40,000
        // seconds for the first to 560,000 for the fourteenth.
        const int number = int(guests.size());
        if (number == count) return;
        LiveEvent event{.name = std::string("crowd ") + guest.name, .title = guest.name, .icon = guest.picture};
        event.button = {.place = guest.place, .isShown = [] { return true; }, .hasNotice = [number] { return number % 4 == 1; },
                        .secondsLeft = [number] { return std::int64_t(40'000) * (number + 1); }};
        if (number % 7 == 4) event.button.count = [] { return Words("3"); };
        // Comparing with a string_view compares the letters; two plain pointers would compare
        // addresses. This block comes after the general settings because it overrides notice and
        // count.
        if (guest.name == std::string_view("keys") || guest.place == HomePlace::AbovePlay) {
            event.button.progress = [] { return 0.64f; };
            event.button.hasNotice = [] { return true; };
            event.button.count = [place = guest.place] { return Words(place == HomePlace::AbovePlay ? "7/10" : "3"); };
        }
        if (guest.place == HomePlace::AbovePlay) event.button.view = "home/wide_button";
        if (*guest.item)
            event.item = {.id = [item = guest.item] { return std::string(item); }, .drawAmount = [number] { return 1 + number % 5; }, .needs = EventItem::Link::None};
        // Runs from 0 to 4, and 0 is still a value, not an empty optional. Guest 6 draws 2 and has
        // 1 at stake.
        if (*guest.item) event.atStake = [number] { return std::optional(number % 5); };
        guests.push_back(std::make_unique<LiveEvents::Entry>(std::move(event)));
    }
}

const PlayerValue crowd("crowd", [](const std::string& text) { Invite(*ParseInt(text)); },
                        [](const std::string& text) { return ParseInt(text).has_value(); });

}  // namespace
}  // namespace talmo
