/*
 * Plays sounds through OpenAL on a fixed set of sources, which callers know as channels. Open
 * makes them all at once; Start claims a free one, and it stays claimed until Stop, even when its
 * sound has run out. Update, Pause and Stop expect a channel that Start returned, not its -1.
 */
#include "engine/sound/device.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace talmo {

struct SoundDevice::State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::vector<ALuint> sources;
    std::vector<char> busy;
    LPALCDEVICEPAUSESOFT pauseDevice = nullptr;
    LPALCDEVICERESUMESOFT resumeDevice = nullptr;

    // Also cleans up when Open gives up halfway, hence the null checks. The order matters: sources
    // belong to the context, and the context must go before its device can close.
    ~State() {
        alDeleteSources(ALsizei(sources.size()), sources.data());
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }
};

SoundDevice::SoundDevice(std::unique_ptr<State> state) : state_(std::move(state)) {}
SoundDevice::~SoundDevice() = default;

std::unique_ptr<SoundDevice> SoundDevice::Open() {
    constexpr int kChannels = 32;
    auto state = std::make_unique<State>();
    state->device = alcOpenDevice(nullptr);
    if (!state->device) return nullptr;
    state->context = alcCreateContext(state->device, nullptr);
    if (!state->context || !alcMakeContextCurrent(state->context)) return nullptr;
    state->sources.resize(kChannels);
    state->busy.resize(kChannels);
    alGenSources(kChannels, state->sources.data());
    // Without this extension both pointers stay null and PauseAll does nothing.
    if (alcIsExtensionPresent(state->device, "ALC_SOFT_pause_device")) {
        state->pauseDevice = LPALCDEVICEPAUSESOFT(alcGetProcAddress(state->device, "alcDevicePauseSOFT"));
        state->resumeDevice = LPALCDEVICERESUMESOFT(alcGetProcAddress(state->device, "alcDeviceResumeSOFT"));
    }
    return std::unique_ptr<SoundDevice>(new SoundDevice(std::move(state)));
}

unsigned SoundDevice::MakeBuffer(const std::vector<std::int16_t>& stereo, int rate) {
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    // OpenAL wants the size in bytes, not in samples.
    alBufferData(buffer, AL_FORMAT_STEREO16, stereo.data(), ALsizei(stereo.size() * sizeof(std::int16_t)),
                 rate);
    return buffer;
}

int SoundDevice::Start(unsigned buffer, const Sounding& how, float fromSecond) {
    for (std::size_t channel = 0; channel < state_->busy.size(); ++channel) {
        if (state_->busy[channel]) continue;
        state_->busy[channel] = true;
        ALuint source = state_->sources[channel];
        alSourcei(source, AL_BUFFER, ALint(buffer));
        alSourcef(source, AL_SEC_OFFSET, fromSecond);
        // Far sounds stay audible: the board is small and its camera far above.
        alSourcef(source, AL_REFERENCE_DISTANCE, 30);
        // Without a point the source is placed at 0 relative to the listener, so it sounds the
        // same wherever that is.
        alSourcei(source, AL_SOURCE_RELATIVE, !how.point);
        alSourcei(source, AL_SOURCE_SPATIALIZE_SOFT, how.point ? AL_TRUE : AL_FALSE);
        Vec3 point = how.point.value_or(Vec3(0));
        // z is negated here and in SetListener; both have to agree, or sounds would come from the
        // wrong side.
        alSource3f(source, AL_POSITION, point.x, point.y, -point.z);
        Update(int(channel), how);
        alSourcePlay(source);
        return int(channel);
    }
    return -1;
}

void SoundDevice::Update(int channel, const Sounding& how) {
    ALuint source = state_->sources[channel];
    // OpenAL refuses a negative gain and a pitch of 0 or less.
    alSourcef(source, AL_GAIN, std::max(how.volume, 0.0f));
    alSourcef(source, AL_PITCH, std::max(how.pitch, 0.01f));
    alSourcei(source, AL_LOOPING, how.loop);
}

void SoundDevice::Pause(int channel, bool paused) {
    // Playing a paused source goes on from where it stopped.
    if (paused) alSourcePause(state_->sources[channel]);
    else alSourcePlay(state_->sources[channel]);
}

void SoundDevice::Stop(int channel) {
    // A source has to be stopped before its buffer can be taken away.
    alSourceStop(state_->sources[channel]);
    alSourcei(state_->sources[channel], AL_BUFFER, 0);
    state_->busy[channel] = false;
}

void SoundDevice::SetListener(Vec3 position) {
    alListener3f(AL_POSITION, position.x, position.y, -position.z);
}

void SoundDevice::PauseAll(bool paused) {
    if (paused && state_->pauseDevice) state_->pauseDevice(state_->device);
    if (!paused && state_->resumeDevice) state_->resumeDevice(state_->device);
}

}  // namespace talmo
