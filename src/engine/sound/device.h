#pragma once
// The loudspeaker.
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

struct Sounding {
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    std::optional<Vec3> point;  // of the world; without one it sounds the same everywhere
};

class SoundDevice {
public:
    static std::unique_ptr<SoundDevice> Open();  // null when there is none
    ~SoundDevice();

    unsigned MakeBuffer(const std::vector<std::int16_t>& stereo, int rate);
    int Start(unsigned buffer, const Sounding& how, float fromSecond);  // a channel; -1 when all are busy
    void Update(int channel, const Sounding& how);
    void Pause(int channel, bool paused);
    void Stop(int channel);
    void SetListener(Vec3 position);
    void PauseAll(bool paused);

private:
    struct State;
    explicit SoundDevice(std::unique_ptr<State> state);
    std::unique_ptr<State> state_;
};

}  // namespace talmo
