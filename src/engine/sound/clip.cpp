/*
 * Finds sound clips by name, loading each recipe once, and renders their samples on a worker.
 * Callers repeat Prepare until it returns true, then take the samples.
 */
#include "engine/sound/clip.h"

#include "engine/core/content.h"
#include "engine/core/threads.h"

namespace talmo {

SoundClip* SoundClip::Find(std::string_view name) {
    static auto& clips = *new std::unordered_map<std::string, std::unique_ptr<SoundClip>>();  // workers may outlive us
    auto [entry, isNew] = clips.try_emplace(std::string(name));
    if (isNew && !name.empty()) {
        std::string file = "sounds/" + entry->first + ".yaml";
        if (Content::Has(file))
            entry->second.reset(new SoundClip(Content::Read<SoundRecipe>(file), "content/" + file));
    }
    return entry->second.get();
}

static const ContentKind sounds("sounds/", [](const std::string& name) { SoundClip::Find(name); });

bool SoundClip::Prepare() {
    // Only the first call starts the work.
    if (!std::exchange(begun_, true))
        Workers::Run([this] {
            samples_ = score_.Render();
            // Set last: whoever reads true also sees the finished samples.
            ready_ = true;
        });
    return ready_;
}

}  // namespace talmo
