#include "lines.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/core/math.h"

namespace talmo {
namespace {

constexpr float kField = 16, kWidth = 1.5f;

struct Line {
    Vec2 from, to;
};

class Pen {
public:
    explicit Pen(const std::string& path) : text_(path) {}

    std::vector<Line> Follow() {
        char command = 0;
        for (Skip(); at_ < text_.size(); Skip()) {
            if (std::isalpha(static_cast<unsigned char>(text_[at_]))) command = text_[at_++];
            Step(command);
            if (command == 'M') command = 'L';  // further points go on from the first
            if (command == 'm') command = 'l';
        }
        return std::move(lines_);
    }

private:
    void Skip() {
        while (at_ < text_.size() && (text_[at_] == ' ' || text_[at_] == ',')) ++at_;
    }
    float Number() {
        Skip();
        std::size_t end = at_ + (at_ < text_.size() && text_[at_] == '-');
        for (bool dot = false; end < text_.size() && (std::isdigit(static_cast<unsigned char>(text_[end])) || (text_[end] == '.' && !dot)); ++end)
            dot = dot || text_[end] == '.';
        if (end == at_) throw std::invalid_argument("a number is missing at " + std::to_string(at_));
        const float number = std::stof(text_.substr(at_, end - at_));
        at_ = end;
        return number;
    }
    bool Flag() {  // needs no blank behind it
        Skip();
        return text_.at(at_++) == '1';
    }
    Vec2 Point(bool relative) {
        const float x = Number(), y = Number();
        return Vec2(x, y) + (relative ? place_ : Vec2(0));
    }
    void LineTo(Vec2 to) {
        lines_.push_back({place_, to});
        place_ = to;
    }

    void Step(char command) {
        const bool relative = std::islower(static_cast<unsigned char>(command));
        const Vec2 before = place_;
        Vec2 control = place_;
        switch (std::toupper(static_cast<unsigned char>(command))) {
            case 'M': place_ = start_ = Point(relative); break;
            case 'L': LineTo(Point(relative)); break;
            case 'H': LineTo({Number() + (relative ? before.x : 0), before.y}); break;
            case 'V': LineTo({before.x, Number() + (relative ? before.y : 0)}); break;
            case 'Z': LineTo(start_); break;
            case 'C': control = Curve(Point(relative), relative); break;
            case 'S': control = Curve(place_ * 2.0f - control_, relative); break;
            case 'A': Arc(relative); break;
            default: throw std::invalid_argument(std::string("unknown command ") + command);
        }
        control_ = control == before ? place_ : control;
    }

    Vec2 Curve(Vec2 first, bool relative) {
        const Vec2 from = place_, second = Point(relative), to = Point(relative);
        for (int i = 1; i <= 12; ++i) {
            const float t = float(i) / 12, s = 1 - t;
            LineTo(s * s * s * from + 3 * s * s * t * first + 3 * s * t * t * second + t * t * t * to);
        }
        return second;
    }

    void Arc(bool relative) {  // of a circle
        float radius = Number();
        Number(), Number();
        const bool large = Flag(), clockwise = Flag();
        const Vec2 from = place_, to = Point(relative), half = (to - from) * 0.5f;
        radius = std::max(radius, glm::length(half));
        const float away = std::sqrt(std::max(radius * radius - glm::dot(half, half), 0.0f)) / std::max(glm::length(half), 1e-6f);
        const Vec2 center = from + half + Vec2(-half.y, half.x) * (large == clockwise ? -away : away);
        const float first = std::atan2(from.y - center.y, from.x - center.x);
        float turn = std::atan2(to.y - center.y, to.x - center.x) - first;
        if (clockwise && turn < 0) turn += 2 * std::numbers::pi_v<float>;
        if (!clockwise && turn > 0) turn -= 2 * std::numbers::pi_v<float>;
        for (int i = 1; i <= 16; ++i) {
            const float angle = first + turn * float(i) / 16;
            LineTo(center + radius * Vec2(std::cos(angle), std::sin(angle)));
        }
    }

    const std::string& text_;
    std::size_t at_ = 0;
    Vec2 place_{0}, start_{0}, control_{0};
    std::vector<Line> lines_;
};

float Distance(Vec2 point, const Line& line) {
    const Vec2 way = line.to - line.from;
    const float along = std::clamp(glm::dot(point - line.from, way) / std::max(glm::dot(way, way), 1e-9f), 0.0f, 1.0f);
    return glm::distance(point, line.from + way * along);
}

}  // namespace

Cover LineDrawing(const std::string& path) {
    return [lines = Pen(path).Follow()](float x, float y) {
        const Vec2 point = Vec2(x + 1, 1 - y) * (kField / 2);
        return std::ranges::any_of(lines, [&](const Line& line) { return Distance(point, line) < kWidth / 2; }) ? 1.0f : 0.0f;
    };
}

}  // namespace talmo
