#pragma once
// What a file in content/figures says.
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/content_name.h"
#include "engine/motion/curve.h"
#include "engine/picture/sprite.h"
#include "engine/ui/style.h"

namespace talmo {

// A skin names only what it changes.
struct FigureLook {
    RECORD(FigureLook)
    FIELD(std::optional<ContentName<BoxStyleNames>>, box);
    FIELD(std::optional<float>, radius);
    FIELD(std::optional<Sprite>, picture);
    FIELD(std::optional<Vec2>, size);
    FIELD(std::optional<Color>, color);
    FIELD(std::optional<bool>, hidden);

    void Take(const FigureLook& changes);
};

struct FigurePart : FigureLook {
    RECORD_FROM(FigurePart, FigureLook)
    FIELD(std::string, under);
    FIELD(std::string, dyedLike);     // wears that part's colour, whatever the skin
    FIELD(bool, behind) = false;      // drawn before the part that it is under
    FIELD(Vec2, at){0};
    FIELD(float, turn) = 0;           // degrees
    FIELD(Vec2, pivot){0.5f};         // the point of its picture that stands at `at`
};

struct FigurePose {
    float x = 0, y = 0, turn = 0, scaleX = 1, scaleY = 1, alpha = 1;
    const Sprite* picture = nullptr;
};

struct FigureAnimation {
    RECORD(FigureAnimation)
    using Texts = Dict<std::string>;
    FIELD(float, length) = 0;  // 0: the last key's time
    FIELD(Texts, keys);

    struct Channel {
        std::size_t part;
        Curve curve;
        void (*apply)(FigurePose& pose, float value);
        std::vector<std::pair<float, Sprite>> pictures;
    };
    std::vector<Channel> channels;
};

struct FigureData {
    RECORD(FigureData)
    using Looks = Dict<FigureLook>;
    FIELD(std::string, use);          // another figure, of which this one says only what differs
    FIELD(Vec2, size){400};
    FIELD(Dict<FigurePart>, parts);
    FIELD(Dict<Looks>, skins);
    FIELD(Dict<FigureAnimation>, animations);

    std::size_t PartIndex(std::string_view name) const;  // the count of parts when missing
    static std::shared_ptr<const FigureData> Get(const std::string& name);  // throws ContentError
};

}  // namespace talmo
