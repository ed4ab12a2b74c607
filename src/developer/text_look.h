#pragma once
// Looks at all texts that show: is each one whole, in its place and large enough to read? Translations are often longer.
#include <map>
#include <string>
#include <vector>

#include "engine/ui/text.h"

namespace talmo {

class TextLook {
public:
    struct Seen {
        std::string words;
        float out = 0;  // how far its letters leave their place, in units
    };
    using Texts = std::map<const Text*, Seen>;

    // A text that reads as in `before`, the same screen in English, has nothing to answer for; nor does one that leaves its
    // place no farther than that.
    explicit TextLook(const Texts& before = {});

    const Texts& All() const { return all_; }
    const std::vector<std::string>& Faults() const { return faults_; }

private:
    void LookAt(Text& text, const Seen* before);
    Texts all_;
    std::vector<std::string> faults_;
};

}  // namespace talmo
