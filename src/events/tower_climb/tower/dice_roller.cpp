/*
 * Throws a die by physics, records its flight and makes one clip for each face from such throws.
 * The tool runs the frames itself until a throw has settled, cuts off its still end and keeps it
 * only if its length suits. EndWith then turns the recorded frames so that the wanted face ends on
 * top, so it doesn't matter how the die really fell. The clips are gathered as text and written
 * into one file at the end.
 */
#include "events/tower_climb/tower/dice_roller.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/script/developer_tool.h"
#include "events/tower_climb/tower/dice.h"

namespace talmo {

DESCRIBE(DiceRoller)

void DiceRoller::OnStart() { rb_ = GetComponent<Body>(); }

void DiceRoller::RollDice() {
    if (!isRolling_) StartTask(RollDiceRoutine());
}

Task DiceRoller::RollDiceRoutine() {
    // Set before the first co_await, because the tool asks IsRolling straight after RollDice.
    isRolling_ = true;
    recordedFrames.clear();
    Owner().SetLocalPosition(throwStartPosition);
    Owner().SetLocalRotation(glm::normalize(Quat(Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f))));
    const Vec3 way = throwTargetPosition - throwStartPosition;
    const float length = glm::length(way);
    rb_->SetVelocity(Vec3(0));
    rb_->SetAngularVelocity(Vec3(0));
    // Where start and target are the same there is no direction, and dividing by the length would
    // spoil the velocity. With the defaults the way is (0, 2, 0), so the impulse is (0, 5, 0).
    if (length >= 0.00001f) rb_->AddImpulse(way / length * throwForce);
    const Vec3 spin = Vec3(Random::Range(-0.2f, 0.2f), Random::Range(0.8f, 1.2f), Random::Range(-0.2f, 0.2f)) * torqueForce;
    // Shortens a spin that is too fast but keeps its axis. With the default torque of 20 the
    // upright part alone is at least 16, so the limit of 9 sets the speed.
    rb_->SetAngularVelocity(spin * std::min(1.f, fastestSpin / std::max(0.001f, glm::length(spin))));

    const double start = Time::Now();
    for (bool isSettled = false; !isSettled;) {
        const float time = float(Time::Now() - start);
        const Vec3 at = Owner().LocalPosition();
        if (recordAnimation) recordedFrames.push_back({at, Owner().LocalRotation(), time});
        Vec3 back(0);
        // Only x and z are pushed back; the height is left to physics. At x = 0.5, with 0.3
        // allowed and a frame of 0.02 s, the speed along x changes by -0.04.
        for (int axis : {0, 2})
            if (std::abs(at[axis]) > maxHorizontalDeviation) back[axis] = -std::copysign(horizontalRestoreForce * Time::Delta(), at[axis]);
        if (back != Vec3(0)) rb_->SetVelocity(rb_->Velocity() + back);
        isSettled = time > settleTime && glm::length(rb_->Velocity()) < 0.01f && glm::length(rb_->AngularVelocity()) < 0.01f;
        co_await NextFrame();
    }
    isRolling_ = false;
}

std::string DiceRoller::SaveRecordedAnimation() const {
    if (recordedFrames.empty()) {
        Log::Warning("No animation frames recorded");
        return "";
    }
    std::string x, y, z, turn;
    char key[96];
    for (std::size_t i = 0; i < recordedFrames.size(); ++i) {
        const auto& [at, to, time] = recordedFrames[i];
        const char* comma = i ? ", " : "";
        for (const auto& [text, value] : {std::pair(&x, at.x), {&y, at.y}, {&z, at.z}}) {
            // Two decimals keep the keys apart as long as frames last 0.01 s or more; the tool's
            // last 0.02 s.
            std::snprintf(key, sizeof key, "%s%.2f %.3f", comma, time, value);
            *text += key;
        }
        std::snprintf(key, sizeof key, "%s%.2f %.4f %.4f %.4f %.4f", comma, time, to.w, to.x, to.y, to.z);
        turn += key;
    }
    return animationName + ":\n  length: " + std::to_string(recordedFrames.back().time) + "\n  keys:\n    Die/x: " + x + "\n    Die/y: " + y +
           "\n    Die/z: " + z + "\n    Die/turn: " + turn + "\n";
}

namespace {

constexpr float kFrame = 0.02f, kLongest = 1.6f;

// Seen from the front left, as the camera looks at it.
constexpr float kTurnAtRest = 30;

using KeyframeData = DiceRoller::KeyframeData;

// Turns the whole flight so that `face` lies above at its end, in the middle, and the die's edges as they look best.
void EndWith(DiceRoller& roller, Dice& dice, int face) {
    auto& frames = roller.recordedFrames;
    dice.LookUp();
    const Vec3 above = dice.vectorPoints[std::size_t(dice.selectedVector)], wanted = dice.vectorPoints[std::size_t(face - 1)];
    // Applied on the right, this turns the die before its recorded rotation, so the flight stays
    // and only the faces change places. It has to bring the wanted face to where the upper one
    // was. Opposite faces take a half turn about an axis square to them. Neighbours take a quarter
    // turn: from (1, 0, 0) to (0, 1, 0) it goes about (0, 0, 1). The same face needs none.
    Quat other(1, 0, 0, 0);  // of the die before it flies
    if (const float same = glm::dot(wanted, above); same < -0.5f)
        other = glm::angleAxis(glm::pi<float>(), Vec3(above.y, above.z, above.x));
    else if (same < 0.5f)
        other = glm::angleAxis(glm::half_pi<float>(), glm::cross(wanted, above));
    for (auto& frame : frames) frame.rotation = frame.rotation * other;

    // The direction has to lie level to be measured on the ground. If the die's x axis stands
    // upright at the end, its z axis is level.
    Vec3 side = frames.back().rotation * Vec3(1, 0, 0);
    if (std::abs(side.y) > 0.5f) side = frames.back().rotation * Vec3(0, 0, 1);
    const float turned = std::atan2(side.x, side.z), quarter = glm::half_pi<float>();
    // A die's edges look alike after each quarter turn, so less than a quarter is enough. From 150
    // degrees the rest is -120, which fmod makes -30, and the edge ends at 120, which looks like
    // 30.
    float rest = std::fmod(glm::radians(kTurnAtRest) - turned, quarter);
    const Quat around = glm::angleAxis(rest, Vec3(0, 1, 0));
    for (auto& frame : frames) {
        frame.rotation = around * frame.rotation;
        frame.position = around * frame.position;
    }
    const KeyframeData last = frames.back();
    // Spreads the shift over the flight, so the start stays and the end lies in the middle. If it
    // ends at x = 0.4 after 1.2 s, the frame at 0.6 s moves by 0.2. The last frame is copied
    // beforehand because the loop changes it too.
    for (auto& frame : frames) frame.position -= Vec3(last.position.x, 0, last.position.z) * (frame.time / last.time);
}

ToolReport Roll() {
    GameObject& stage = *Templates::Create("events/tower_climb/dice_throw");
    DiceRoller& roller = *stage.GetComponentInChildren<DiceRoller>();
    Dice& dice = *stage.GetComponentInChildren<Dice>();
    Random::Seed(7);
    std::string clips = "# How the die falls, by what it shows at its end. ./play --tool RollDice makes new ones.\n", report;
    // RollDice needs the body that OnStart looks up, so a frame runs first.
    FrameLoop::Run(kFrame);
    for (int face = 1, tries = 0; face <= 6; ++tries) {
        if (tries == 1000) throw std::runtime_error("The die doesn't come to rest");
        roller.RollDice();
        for (int frame = 0; roller.IsRolling() && frame < 1000; ++frame) FrameLoop::Run(kFrame);
        const auto& frames = roller.recordedFrames;
        // What still creeps at the end isn't seen.
        const auto still = std::find_if(frames.begin(), frames.end(), [&](auto& frame) {
            // Compares without the sign, as a quaternion and its negative are the same rotation.
            // The last frame matches itself, so a recorded throw has a match.
            return glm::length(frame.position - frames.back().position) < 0.004f && std::abs(glm::dot(frame.rotation, frames.back().rotation)) > 0.99999f;
        });
        // A throw turned down counts as a try but leaves the face as it is, so the next throw is
        // for the same face.
        if (roller.IsRolling() || still->time > kLongest || still->time < 0.9f) continue;
        roller.recordedFrames.erase(still + 1, frames.end());
        EndWith(roller, dice, face);
        roller.animationName = "DiceRoll_" + std::to_string(face);
        clips += roller.SaveRecordedAnimation();
        report += roller.animationName + ": " + std::to_string(frames.back().time) + " s\n";
        ++face;
    }
    // Written only after all six faces have their clip; a run that gives up leaves the former file
    // as it was.
    Files::Replace(Files::ContentFolder() / roller.animationSavePath / "tower_dice.yaml", clips, false);
    return {report};
}

const DeveloperTool tool("RollDice", "", "new flights of the tower's die, one for each face", [](auto&) { return Roll(); });

}  // namespace
}  // namespace talmo
