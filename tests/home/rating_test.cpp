/*
 * Follows a player through the rating prompt and the thanks after it. A hand sweeps over the stars
 * and lights them until a star is tapped; the chosen number then decides whether the store is
 * opened and which thanks appear. The callback given to the prompt is handed on, so it runs when
 * the thanks close.
 */
#include "home/rating/rate_popup.h"

#include "../data/player_fixture.h"
#include "app/popups/popups_loader.h"
#include "engine/core/log.h"
#include "engine/motion/animator.h"

namespace talmo {
namespace {

class Rating : public PlayerTest {
protected:
    static int Lit(const RatePopup& popup) {
        int lit = 0;
        for (const auto& star : popup.rateStars) lit += star->Owner().Find("Lit")->IsActive();
        return lit;
    }
};

TEST_F(Rating, TheHandSweepsUntilTheFirstTap) {
    auto& popup = Popups::Get<RatePopup>();
    popup.OnShow();
    // Stops the animation, so that the hand stays where pointAt puts it.
    popup.rateHand->GetComponent<Animator>()->speed = 0;
    Run(0.5);
    const auto pointAt = [&](float x) {
        popup.rateHand->hand->SetPosition({x, 0, 0});
        Run(0.5);
        return Lit(popup);
    };
    const auto placeOf = [&](int star) { return popup.rateStars[std::size_t(star)]->Owner().Position().x; };
    const float width = placeOf(1) - placeOf(0);
    // Half a step past the second star lights two, and past the last lights five.
    EXPECT_EQ(pointAt(placeOf(1) + width / 2), 2);
    EXPECT_EQ(pointAt(placeOf(4) + width), 5);
    EXPECT_EQ(pointAt(placeOf(3) + width / 2), 4);
    // Four were lit just before, so the five here are a full row and not a leftover.
    EXPECT_EQ(pointAt(placeOf(0) - width), 5) << "beside the row";
    popup.rateStars[2]->OnClick();
    EXPECT_EQ(pointAt(placeOf(4) + width), 3) << "the hand is gone";
}

TEST_F(Rating, WhoeverWaitsForThePromptWaitsForTheThanks) {
    std::string opened;
    const Log::Sink sink([&](const LogLine& line) {
        if (line.text.starts_with("Opening ")) opened += line.text;
    });
    for (const int stars : {4, 5}) {
        // At the second pass this shows that four stars opened no store page.
        EXPECT_EQ(opened, "") << "only happy players are sent to the store";
        int closed = 0;
        auto& popup = Popups::Get<RatePopup>();
        popup.ShowThen([&] { ++closed; });
        Run(0.5);
        popup.OnStarRate(stars);
        popup.Rate();
        Run(1);
        auto& thanks = Popups::Get<ThanksPopup>();
        EXPECT_EQ(closed, 0);
        EXPECT_EQ(thanks.fiveStarsField->IsActive(), stars == 5);
        EXPECT_EQ(thanks.oneToForStarsField->IsActive(), stars != 5);
        thanks.OnClose();
        Run(1);
        EXPECT_EQ(closed, 1);
    }
    // The sink strings the lines together, so a page opened twice would fail here.
    EXPECT_EQ(opened, "Opening " + RatePopup::AndroidMarketUrl());
    auto& thanks = Popups::Get<ThanksPopup>();
    thanks.coArtKip = false;
    int closed = 0;
    thanks.ShowThen([&] { ++closed; });
    // There is no Run in between: the callback is called within ShowThen itself.
    EXPECT_EQ(closed, 1) << "without its pictures nobody sees it";
}

}  // namespace
}  // namespace talmo
