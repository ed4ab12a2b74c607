#pragma once
#include <atomic>
#include <memory>
#include <string_view>

#include "engine/sound/recipe.h"

namespace talmo {

// One recipe and, once they are rendered, its samples. Clips live until the app ends.
class SoundClip {
public:
    static SoundClip* Find(std::string_view name);  // null when there is no such recipe; a faulty one throws

    float Length() const { return score_.Length(); }
    bool Prepare();  // renders in the background; true when done
    std::vector<std::int16_t> TakeSamples() { return std::move(samples_); }  // once, for the device's buffer

    unsigned buffer = 0;  // the device's, once it has one

private:
    SoundClip(const SoundRecipe& recipe, const std::string& file) : score_(recipe, file) {}

    Score score_;
    std::vector<std::int16_t> samples_;
    bool begun_ = false;
    std::atomic<bool> ready_ = false;
};

}  // namespace talmo
