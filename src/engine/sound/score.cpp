/*
 * Renders a recipe to interleaved 16-bit samples. The constructor finds each track's instrument,
 * reads its notes and works out the length. Render then adds the notes one by one to a float
 * canvas, mixes in the echo, and scales the loudest sample to the wanted level last, so strengths
 * and gains matter only relative to each other. It changes no member, and the parts point into an
 * instrument list that is never freed.
 */
#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/core/content.h"
#include "engine/sound/recipe.h"

namespace talmo {
namespace {

constexpr int kRate = Score::kRate;

const Dict<Instrument>& Instruments() {
    static const auto& instruments = *new auto(Content::Read<Dict<Instrument>>("instruments.yaml"));  // workers play on
    return instruments;
}

const ContentKind instruments("instruments.yaml", [](const std::string&) { Instruments(); });

float Sine(float turns) {
    // One entry more than the 4096 of a turn, so that blending from entry 4095 still has a right
    // neighbour. A quarter turn gives place 1024, where the sine is 1.
    static const std::array<float, 4097> table = [] {
        std::array<float, 4097> made{};
        for (std::size_t i = 0; i < made.size(); ++i)
            made[i] = float(std::sin(2 * std::numbers::pi * i / 4096));
        return made;
    }();
    float place = (turns - std::floor(turns)) * 4096;
    int index = int(place);
    return table[index] + (table[index + 1] - table[index]) * (place - index);
}

// The factor that, applied once a sample, leaves a thousandth (-60 dB) after the given time: for 1
// second about 0.99984. The lower bound of a millisecond keeps 0 from dividing by zero.
float FadePerSample(float seconds) { return std::pow(0.001f, 1 / (std::max(seconds, 0.001f) * kRate)); }

// Where the notes go: two channels; a seamless one is a ring.
struct Canvas {
    Canvas(std::size_t size, bool ring) : left(size), right(size), ring(ring) {}
    void Add(std::size_t at, float l, float r) {
        if (at >= left.size()) {
            if (!ring) return;
            at %= left.size();
        }
        left[at] += l;
        right[at] += r;
    }
    std::vector<float> left, right;
    bool ring;
};

void PlayNote(const Instrument& instrument, const Note& note, float gain, float pan, Canvas& canvas) {
    struct Partial {
        float factor, strength, fade, phase;
    };
    std::vector<Partial> partials;
    // Partials from 19845 Hz up are left out, as they come near or pass half the sample rate,
    // beyond which they fold back as false tones.
    for (Vec3 numbers : instrument.partials)
        if (note.frequency * numbers[0] < kRate * 0.45f)
            partials.push_back({numbers[0], numbers[1], FadePerSample(numbers[2]), 0});

    const std::size_t first = std::size_t(note.start * kRate);
    const int held = int((instrument.held ? note.length : 0) * kRate);
    const int count = held + int(instrument.Ring() * kRate);
    const int attack = std::max(1, int(instrument.attack * kRate));
    // The squares of both sides have the same sum at any pan from -1 to 1, so a sound keeps its
    // power wherever it stands; in the middle each side gets about 0.707.
    const float left = gain * note.strength * std::sqrt((1 - pan) / 2);
    const float right = gain * note.strength * std::sqrt((1 + pan) / 2);

    float pitch = 1, low = 0, band = 0, filter = 0;
    float noise = instrument.noise;
    const float noiseFade = FadePerSample(instrument.noiseTime);
    std::uint32_t random = 0x9e3779b9u ^ std::uint32_t(first);
    for (int i = 0; i < count; ++i) {
        // Pitch and filter change slowly, so their costly functions run once in 16 samples, about
        // every 0.36 ms.
        if (i % 16 == 0) {
            float seconds = float(i) / kRate;
            float halfTones = instrument.bend * std::exp(-5 * seconds / instrument.bendTime) +
                              instrument.vibrato * Sine(seconds * instrument.vibratoRate);
            pitch = std::exp2(halfTones / 12);
            float way = std::min(seconds / instrument.noiseTime, 1.0f);
            float bright = instrument.noiseFrom * std::pow(instrument.noiseTo / instrument.noiseFrom, way);
            // The cap of 0.16, or 7056 Hz, holds the factor at about 0.96 at most; the filter
            // below feeds on its own output and would run away with a much larger one.
            filter = 2 * std::sin(std::numbers::pi_v<float> * std::min(bright / kRate, 0.16f));
        }
        float sample = 0;
        for (Partial& partial : partials) {
            sample += Sine(partial.phase) * partial.strength;
            partial.phase += note.frequency * partial.factor * pitch / kRate;
            partial.phase -= std::floor(partial.phase);
            if (i >= held) partial.strength *= partial.fade;
        }
        if (noise > 0.0001f) {
            random ^= random << 13, random ^= random >> 17, random ^= random << 5;
            float hiss = float(std::int32_t(random)) / 2147483648.0f;
            low += filter * band;
            band += filter * (hiss - low - instrument.noiseWidth * band);
            sample += band * noise;
            noise *= noiseFade;
        }
        if (i < attack) sample *= 0.5f - 0.5f * std::cos(std::numbers::pi_v<float> * i / attack);
        canvas.Add(first + i, sample * left, sample * right);
    }
}

// A small room: four echoes of unlike length on each side, their ends softened.
void AddRoom(Canvas& canvas, float share) {
    constexpr int kDelays[2][4] = {{1116, 1277, 1422, 1617}, {1139, 1300, 1445, 1640}};
    std::vector<float> dry(canvas.left.size());
    // Mixed down before anything is added, because out is the canvas itself and later lines must
    // not hear earlier echoes.
    for (std::size_t i = 0; i < dry.size(); ++i) dry[i] = (canvas.left[i] + canvas.right[i]) / 2;
    for (int side = 0; side < 2; ++side) {
        std::vector<float>& out = side == 0 ? canvas.left : canvas.right;
        for (int delay : kDelays[side]) {
            std::vector<float> line(delay);
            float soft = 0;
            std::size_t at = 0;
            for (int round = canvas.ring ? 0 : 1; round < 2; ++round)  // a ring first hears its own end
                for (std::size_t i = 0; i < dry.size(); ++i, at = (at + 1) % delay) {
                    float echo = line[at];
                    soft = echo * 0.7f + soft * 0.3f;
                    // What leaves the line goes back in duller and at 0.78 of its strength, so
                    // each echo repeats and dies away.
                    line[at] = dry[i] + soft * 0.78f;
                    if (round == 1) out[i] += echo * share * 0.5f;
                }
        }
    }
}

}  // namespace

float Instrument::Ring() const {
    float ring = noise > 0 ? noiseTime : 0;
    for (Vec3 numbers : partials) ring = std::max(ring, numbers[2]);
    return ring;
}

Score::Score(const SoundRecipe& recipe, const std::string& file) : recipe_(recipe) {
    float steps = 0;
    for (const SoundTrack& track : recipe.tracks) {
        Part part{Instruments().Find(track.instrument), {}, track.gain, track.pan};
        if (!part.instrument)
            throw ContentError(file, 0, "there is no instrument \"" + track.instrument + "\"");
        float end = 0;
        try {
            part.notes = ReadNotes(track.notes, recipe.step, end);
        } catch (const std::invalid_argument& error) {
            throw ContentError(file, 0, std::string("no such note: ") + error.what());
        }
        for (Note& note : part.notes) {
            note.start += track.at * recipe.step;
            length_ = std::max(length_, note.start + part.instrument->Ring() +
                                            (part.instrument->held ? note.length : 0));
        }
        steps = std::max(steps, end);
        parts_.push_back(std::move(part));
    }
    // A loop is as long as the steps of its longest track, trailing rests included; what rings
    // past that wraps round. Otherwise the echo gets 0.2 seconds to fade.
    if (recipe.seamless) length_ = steps;
    else if (recipe.room > 0) length_ += 0.2f;
}

std::vector<std::int16_t> Score::Render() const {
    Canvas canvas(std::max<std::size_t>(1, std::size_t(length_ * kRate)), recipe_.seamless);
    for (const Part& part : parts_)
        for (const Note& note : part.notes) PlayNote(*part.instrument, note, part.gain, part.pan, canvas);
    if (recipe_.room > 0) AddRoom(canvas, recipe_.room);

    float loudest = 0.0001f;
    for (std::size_t i = 0; i < canvas.left.size(); ++i)
        loudest = std::max({loudest, std::abs(canvas.left[i]), std::abs(canvas.right[i])});
    // A level of -6 gives 32767 * 0.501, so the loudest sample comes to about 16422. The start
    // value of loudest keeps silence from dividing by zero.
    const float gain = 32767 * std::pow(10.0f, recipe_.level / 20) / loudest;
    // The last 2205 samples go down in a straight line, so that a cut tail does not click; in a
    // loop this would be a dip in each round.
    const std::size_t fade = recipe_.seamless ? 0 : std::min<std::size_t>(canvas.left.size(), kRate / 20);
    std::vector<std::int16_t> samples;
    samples.reserve(canvas.left.size() * 2);
    for (std::size_t i = 0; i < canvas.left.size(); ++i) {
        std::size_t rest = canvas.left.size() - i;
        float out = gain * (rest < fade ? float(rest) / fade : 1);
        samples.push_back(std::int16_t(canvas.left[i] * out));
        samples.push_back(std::int16_t(canvas.right[i] * out));
    }
    return samples;
}

}  // namespace talmo
