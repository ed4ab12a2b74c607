#pragma once
// The moving parts behind tween.h.
#include "engine/core/game_object.h"
#include "engine/motion/tween.h"

namespace talmo {

// Time inside a motion: a delay, then rounds of equal length. The position counts from the very start.
class Tween::Node {
public:
    virtual ~Node() = default;

    double Total() const;
    void MoveTo(double position);   // forward or back, with the callbacks that come due
    void Finish();                  // to its end; one that loops forever ends its present round
    virtual void Stop();            // no more moves
    bool HasEnded();                // also notices that its object is gone
    virtual void Rewind();          // shows the start again, without callbacks
    virtual void Forget();          // the next move begins anew, from wherever things stand then
    virtual int StopAll(const GameObject* target, bool complete);  // null: every one
    virtual void Release();         // ends it without a word and lets go of all that its calls hold

    double Position() const { return position_; }
    bool IsComplete() const { return complete_; }

    Curve ease;
    double delay = 0;
    int loops = 1;
    Loop loop = Loop::Restart;
    bool relative = false;
    bool realTime = false;
    bool paused = false;
    bool isPart = false;            // its sequence moves it
    float speed = 1;
    std::optional<TweenTarget> target;
    std::int64_t madeInFrame = 0;
    std::function<void()> onStart, onUpdate, onComplete, onKill;

protected:
    static constexpr double kBeforeStart = -1;

    virtual double Round() const = 0;                 // seconds
    virtual void Begin() {}                           // reads the starting values
    virtual void Travel(int round, double time) = 0;  // to that time of that round, or kBeforeStart
    double Share(int round, double time) const;       // of the way, eased
    static void Guarded(const std::function<void()>& call);

    double position_ = 0;
    bool begun_ = false;
    bool complete_ = false;

private:
    bool ended_ = false;
};

// A number or a few that go from where they are to where they shall be.
class NumberNode : public Tween::Node {
public:
    using Packed = std::array<double, 4>;
    NumberNode(std::function<Packed()> get, std::function<void(const Packed&)> set, Packed to, double duration)
        : get_(std::move(get)), set_(std::move(set)), to_(to), duration_(duration) {}

protected:
    double Round() const override { return duration_; }
    void Begin() override;
    void Travel(int round, double time) override;
    void Release() override;

private:
    std::function<Packed()> get_;
    std::function<void(const Packed&)> set_;
    Packed to_, start_{}, way_{};
    double duration_;
};

// Anything that can be shown for a share of its way.
class ShareNode : public Tween::Node {
public:
    ShareNode(std::function<void(bool relative)> begin, std::function<void(float)> show, double duration)
        : begin_(std::move(begin)), show_(std::move(show)), duration_(duration) {}

protected:
    double Round() const override { return duration_; }
    void Begin() override {
        if (begin_) begin_(relative);
    }
    void Travel(int round, double time) override { show_(float(Share(round, time))); }
    void Release() override;

private:
    std::function<void(bool)> begin_;
    std::function<void(float)> show_;
    double duration_;
};

class SequenceNode : public Tween::Node {
public:
    void Add(double at, std::shared_ptr<Node> part);
    void AddCall(double at, std::function<void()> call) { AddItem({at, nullptr, std::move(call)}); }
    void AddPause(double seconds) { pauseEnd_ = Length() + seconds; }
    double Length() const;           // of what it holds so far
    double LastStart() const { return lastStart_; }

    void Rewind() override;
    void Forget() override;
    int StopAll(const GameObject* target, bool complete) override;
    void Stop() override;
    void Release() override;

protected:
    double Round() const override { return Length(); }
    void Travel(int round, double time) override;

private:
    struct Item {
        double at;
        std::shared_ptr<Node> part;
        std::function<void()> call;
        bool called = false;
    };
    void AddItem(Item item);
    bool IsWayBack(int round) const { return loop == Loop::BackAndForth && round % 2 == 1; }
    void Run(double to);                          // inside the round
    void MoveParts(double to, std::size_t count);  // the first `count` items
    void StartRound(int round);

    std::vector<Item> items_;        // by time; equal times in the order of adding
    double pauseEnd_ = 0;
    double lastStart_ = 0;
    int round_ = 0;
    double time_ = 0;                // inside the round, mirrored on the way back
};

}  // namespace talmo
