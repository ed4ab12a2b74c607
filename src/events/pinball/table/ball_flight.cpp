/*
 * Simulates one launch in very small time steps and turns it into a path with a point for each
 * physics step. FlyBall runs a Flight: Advance moves the ball, pushes it out of whatever it has
 * entered and stores its place in way_, while Push and Note mark in corners_ where its direction
 * changes suddenly. Once the ball rests, Steps samples way_ again so that the corners it keeps
 * fall on path points. Nothing here is random, so the same table and speed give the same path.
 */
#include "events/pinball/table/ball_flight.h"

#include <cmath>

#include "engine/core/time.h"

namespace talmo {
namespace {

// At 3000 units/s the ball moves 1.5 units in such a step, so a contact is noticed close to the
// edge.
constexpr float kStep = 0.0005f;      // s
constexpr float kGravity = 2400;      // units/s²
constexpr float kLongest = 5;         // s
// What is left of a ball's speed against a thing.
constexpr float kPinBounce = 0.55f, kWallBounce = 0.45f, kArchBounce = 0.05f, kFloorBounce = 0.3f;
constexpr float kHard = 50;           // a slower bounce shows no corner in the way
constexpr float kRest = 45;

class Flight {
public:
    // way_ and corners_ both begin with the launch place, so corners_.back() is valid from the
    // first Note. way_ is filled from ball_, which must stay declared before it.
    Flight(const TableShape& table, float speed)
        : table_(table), ball_(table.start), speed_(0, speed), touched_(table.pins.size()), corners_{{0, false}}, way_{ball_} {}

    PathData Run() {
        while (!isAtRest_ && float(way_.size()) * kStep < kLongest) Advance();
        return isAtRest_ ? Steps() : PathData();
    }

private:
    struct Corner {
        std::size_t at;  // place in the way
        bool isHit;
    };

    // The checks share ball_ and speed_, so each one works on what the one before it corrected.
    // The place is stored last: until then way_.size() is the index it will get, and Note relies
    // on that.
    void Advance() {
        speed_.y -= kGravity * kStep;
        ball_ += speed_ * kStep;
        MeetPins();
        MeetField();
        for (const RectArea& wall : table_.walls) MeetPost(wall);
        // The door at the end of the lane is closed behind the ball.
        isOut_ = isOut_ || table_.doorTrigger.Contains(ball_);
        if (isOut_) MeetDoor();
        way_.push_back(ball_);
    }

    void MeetPins() {
        for (std::size_t pin = 0; pin < table_.pins.size(); ++pin) {
            const float gap = table_.ToPin(ball_, pin);
            // Between 0 and kApart the flag keeps its value, so a ball that trembles on a pin
            // counts as one hit.
            if (gap > PinBallPath::kApart) touched_[pin] = false;
            if (gap > 0) continue;
            const bool isHit = !touched_[pin];
            touched_[pin] = true;
            // hits_ is read before it goes up: the first eleven hits bounce, and from the twelfth
            // on the ball only loses its speed into the pin.
            Push(glm::normalize(ball_ - table_.pins[pin]), -gap, hits_ > PinBallPath::PINS_TRIGGER ? 0 : kPinBounce);
            if (!isHit) continue;
            ++hits_;
            Note(true);
        }
    }

    void MeetField() {
        const RectArea& field = table_.field;
        const float r = table_.ballRadius;
        if (const float in = field.x + r - ball_.x; in > 0) Push({1, 0}, in, kWallBounce);
        if (const float in = ball_.x - (field.Right() - r); in > 0) Push({-1, 0}, in, kWallBounce);
        if (const float in = ball_.y - (field.Top() - r); in > 0) Push({0, -1}, in, kArchBounce);
        if (const float in = field.y + r - ball_.y; in > 0) {
            // This must come before Push, which changes the speed. A landing at 100 goes back up
            // at 30, so the next one is slower than kRest and ends the flight.
            isAtRest_ = std::abs(speed_.y) < kRest;
            Push({0, 1}, in, kFloorBounce);
            speed_.x *= 0.5f;
        }
        // The arch
        const Vec2 middle = field.Center();
        // The centre of the rounded corner on the ball's side. Only a ball above and outside this
        // centre can touch the curve.
        const Vec2 corner{ball_.x > middle.x ? field.Right() - table_.corner : field.x + table_.corner, field.Top() - table_.corner};
        const Vec2 from = ball_ - corner;
        if (from.y <= 0 || (from.x > 0) != (ball_.x > middle.x)) return;
        if (const float in = glm::length(from) + r - table_.corner; in > 0) Push(-glm::normalize(from), in, kArchBounce);
    }

    void MeetPost(const RectArea& wall) {
        const float half = wall.width / 2;
        // The wall is a line with a radius of half its width. The line ends half a width below the
        // top, which rounds the top off.
        const Vec2 nearest{wall.x + half, std::clamp(ball_.y, wall.y, wall.Top() - half)};
        const Vec2 from = ball_ - nearest;
        if (const float in = half + table_.ballRadius - glm::length(from); in > 0) Push(glm::normalize(from), in, kWallBounce);
    }

    // It falls from the lane's outer wall towards the pins.
    void MeetDoor() {
        const RectArea& door = table_.door;
        const Vec2 low{door.x, door.y}, high{door.Right(), door.Top()}, way = high - low;
        const float share = Clamp01(glm::dot(ball_ - low, way) / glm::dot(way, way));
        const Vec2 from = ball_ - (low + way * share);
        if (const float in = table_.ballRadius - glm::length(from); in > 0) Push(glm::normalize(from), in, kWallBounce);
    }

    void Push(Vec2 outwards, float depth, float bounce) {
        ball_ += outwards * depth;
        const float against = -glm::dot(speed_, outwards);
        if (against <= 0) return;
        // Speed along the surface stays. Against a pin, 100 inwards becomes 55 outwards; at 25 or
        // less the inward part is just removed, so the ball slides.
        speed_ += outwards * against * (1 + (against > kHard / 2 ? bounce : 0));
        if (against > kHard) Note(false);
    }

    void Note(bool isHit) {
        const std::size_t at = way_.size();
        // A hard pin hit arrives here twice in one step, from Push and from MeetPins. Both become
        // one corner, and the hit wins.
        if (corners_.back().at == at) corners_.back().isHit = corners_.back().isHit || isHit;
        else corners_.push_back({at, isHit});
    }

    // Each corner of the way falls on a step, or the ball would seem to turn before it touches anything. So the time
    // between two corners is a little longer or shorter than it was.
    PathData Steps() {
        constexpr float kInStep = Time::kPhysicsStep / kStep;
        PathData path;
        const auto add = [&](float at, bool isHit) {
            const auto before = std::size_t(at);
            const Vec2 place = glm::mix(way_[before], way_[std::min(before + 1, way_.size() - 1)], at - float(before));
            path.points.push_back({.x = std::round(place.x * 10) / 10, .y = std::round(place.y * 10) / 10, .point = isHit});
        };
        std::vector<Corner> corners;
        for (const Corner& corner : corners_) {
            const bool isNear = !corners.empty() && float(corner.at - corners.back().at) < kInStep / 2;
            if (isNear && !corner.isHit) continue;
            // A hit is never dropped. It takes the place of a plain corner just before it, except
            // the first, which is the start.
            if (isNear && !corners.back().isHit && corners.size() > 1) corners.pop_back();
            corners.push_back(corner);
        }
        corners.push_back({way_.size() - 1, false});
        add(0, false);
        for (std::size_t i = 1; i < corners.size(); ++i) {
            const float from = float(corners[i - 1].at), length = float(corners[i].at) - from;
            // With kInStep at 40, corners 130 apart get 3 steps of about 43. Two close hits still
            // get one step, so each keeps its own point.
            const int steps = std::max(1, int(std::round(length / kInStep)));
            for (int step = 1; step <= steps; ++step)
                add(from + length * float(step) / float(steps), step == steps && corners[i].isHit);
        }
        return path;
    }

    const TableShape& table_;
    Vec2 ball_, speed_;
    std::vector<bool> touched_;
    std::vector<Corner> corners_;  // where the way bends at once
    std::vector<Vec2> way_;
    int hits_ = 0;
    bool isOut_ = false, isAtRest_ = false;
};

}  // namespace

PathData FlyBall(const TableShape& table, float launchSpeed) { return Flight(table, launchSpeed).Run(); }

}  // namespace talmo
