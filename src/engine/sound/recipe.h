#pragma once
// How a sound is written down. content/instruments.yaml holds the instruments, content/sounds a recipe a clip:
//
//     step: 0.06                  # seconds
//     tracks:
//       - {instrument: marimba, notes: "C5 E5 G5 . C6:4"}
//
// Notes stand a step apart. `.` is a rest, C4+E4 a chord, :4 lasts four steps, *0.5 is played at half the
// strength, [C5 E5]x3 comes three times, and | only helps the eye.
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

struct Instrument {
    RECORD(Instrument)
    FIELD(std::vector<Vec3>, partials);     // each: pitch factor, strength, seconds until it has faded
    FIELD(float, attack) = 0.002f;          // seconds
    FIELD(bool, held) = false;              // partials keep their strength while the note lasts, then fade
    FIELD(float, bend) = 0;                 // half-tones above its pitch at which the note begins
    FIELD(float, bendTime) = 0.05f;
    FIELD(float, vibrato) = 0;              // half-tones
    FIELD(float, vibratoRate) = 5;
    FIELD(float, noise) = 0;                // strength of the breath in it
    FIELD(float, noiseTime) = 0.05f;
    FIELD(float, noiseFrom) = 2000;         // Hz at which the breath is brightest, at its start and end
    FIELD(float, noiseTo) = 2000;
    FIELD(float, noiseWidth) = 0.7f;        // 0.05 whistles, 1 hisses

    float Ring() const;                     // seconds that a note sounds after its length, or after its start
};

struct SoundTrack {
    RECORD(SoundTrack)
    FIELD(std::string, instrument);
    FIELD(std::string, notes);
    FIELD(float, gain) = 1;
    FIELD(float, pan) = 0;                  // -1 left, 1 right
    FIELD(float, at) = 0;                   // steps
};

struct SoundRecipe {
    RECORD(SoundRecipe)
    FIELD(float, step) = 0.1f;
    FIELD(float, level) = -6;               // dB of the loudest moment
    FIELD(float, room) = 0.12f;             // share of echo
    FIELD(bool, seamless) = false;          // for loops: what rings on at the end is heard at the start
    FIELD(std::vector<SoundTrack>, tracks);
};

struct Note {
    float start = 0;   // seconds
    float length = 0;
    float frequency = 0;
    float strength = 1;
};

// Throws std::invalid_argument with the faulty word. `end` is where the last step ends.
std::vector<Note> ReadNotes(std::string_view text, float step, float& end);

// A recipe with its notes read and its instruments found.
class Score {
public:
    Score(const SoundRecipe& recipe, const std::string& file);  // throws ContentError

    float Length() const { return length_; }    // seconds
    std::vector<std::int16_t> Render() const;    // two channels; may run on any thread

    static constexpr int kRate = 44100;

private:
    struct Part {
        const Instrument* instrument;
        std::vector<Note> notes;
        float gain, pan;
    };
    SoundRecipe recipe_;
    std::vector<Part> parts_;
    float length_ = 0;
};

}  // namespace talmo
