/*
 * Loads figures from YAML, joins them with the figures they build on, checks them and keeps them
 * for good. FigureData::Get leads the way: LoadFigure gives the joined content, the checks make
 * sure that parts refer only to earlier parts, and Finish turns the written keys into channels.
 * The code that shows a figure counts on these checks and doesn't repeat them. Errors carry the
 * file and a line.
 */
#include "engine/motion/figure_data.h"

#include "engine/core/content.h"
#include "engine/motion/figure.h"

namespace talmo {
namespace {

struct Movement {
    std::string_view name;
    void (*apply)(FigurePose& pose, float value);
};
// The first part of a key names the part and the rest one of these. The functions set and don't
// add, so of "scale" and "scale.x" in one animation the later key decides the width.
constexpr Movement kMovements[] = {
    {"x", [](FigurePose& pose, float value) { pose.x = value; }},
    {"y", [](FigurePose& pose, float value) { pose.y = value; }},
    {"turn", [](FigurePose& pose, float value) { pose.turn = value; }},
    {"scale", [](FigurePose& pose, float value) { pose.scaleX = pose.scaleY = value; }},
    {"scale.x", [](FigurePose& pose, float value) { pose.scaleX = value; }},
    {"scale.y", [](FigurePose& pose, float value) { pose.scaleY = value; }},
    {"alpha", [](FigurePose& pose, float value) { pose.alpha = value; }},
};

void Finish(FigureAnimation& animation, const FigureData& data) {
    float lastKey = 0;
    for (const auto& [key, text] : animation.keys) {
        // Splits at the first dot: "arm.scale.x" is the part "arm" and the value "scale.x".
        // Without a dot the value comes out empty, which ends in one of the errors below.
        std::size_t dot = std::min(key.find('.'), key.size() - 1);
        std::string_view value = std::string_view(key).substr(dot + 1);
        FigureAnimation::Channel channel{
            data.PartIndex(std::string_view(key).substr(0, dot)), {}, nullptr, {}};
        for (const Movement& movement : kMovements)
            if (movement.name == value) channel.apply = movement.apply;
        // PartIndex answers an unknown name with the count of parts.
        if (channel.part == data.parts.Count()) throw ContentError("there is no part for \"" + key + "\"");
        if (value == "picture")
            for (const StepKey& step : ReadSteps(text)) channel.pictures.emplace_back(step.time, Sprite::Get(step.value));
        else if (!channel.apply) throw ContentError("a part has no \"" + std::string(value) + "\"");
        else if (!Curve::Parse(text, channel.curve)) throw ContentError("\"" + text + "\" has no keys");
        // The animation lasts as long as its longest channel: "0 0, 1 8, 2 0" gives 2 unless a
        // length above 0 is written. A bare easing name counts as 1.
        lastKey = std::max(
            lastKey, channel.pictures.empty() ? channel.curve.LastTime() : channel.pictures.back().first);
        animation.channels.push_back(std::move(channel));
    }
    if (animation.length <= 0) animation.length = lastKey;
}

// Entries that both have are joined, down to single values; later parts are drawn over earlier ones.
Value Joined(Value base, const Value& own) {
    // Only two maps are joined; otherwise own replaces base whole, lists included.
    if (!base.IsMap() || !own.IsMap()) return own;
    for (const auto& [name, value] : own.Members()) base[name] = Joined(base[name], value);
    // Errors name the file that was asked for, so a joined map takes its line from there.
    base.line = own.line;
    return base;
}

Value LoadFigure(const std::string& name) {
    Value content = Content::Load("figures/" + name + ".yaml");
    const std::string base = content["use"].AsText("");
    // The base is loaded the same way, so it may build on yet another figure.
    return base.empty() ? content : Joined(LoadFigure(base), content);
}

}  // namespace

void FigureLook::Take(const FigureLook& changes) {
    auto take = [](auto& mine, const auto& theirs) {
        // What the changes leave unset stays. A skin can therefore replace a value, but not take
        // it away.
        if (theirs) mine = theirs;
    };
    take(box, changes.box);
    take(radius, changes.radius);
    take(picture, changes.picture);
    take(size, changes.size);
    take(color, changes.color);
    take(hidden, changes.hidden);
}

std::size_t FigureData::PartIndex(std::string_view name) const {
    std::size_t index = 0;
    while (index < parts.Count() && parts.Entries()[index].first != name) ++index;
    return index;
}

bool FigureNames::Has(std::string_view name) {
    return Content::Has("figures/" + std::string(name) + ".yaml");
}

static const ContentKind figures("figures/", [](const std::string& name) { FigureData::Get(name); });

std::shared_ptr<const FigureData> FigureData::Get(const std::string& name) {
    static auto& figures = *new std::unordered_map<std::string, std::shared_ptr<const FigureData>>();
    // The entry stays empty until the last line. If loading throws, the next call tries again.
    auto& figure = figures[name];
    if (figure) return figure;
    const std::string file = "figures/" + name + ".yaml";
    const Value content = LoadFigure(name);
    auto made = std::make_shared<FigureData>(Content::Read<FigureData>(content, "content/" + file));
    auto check = [&](bool fine, const Value& at, const std::string& what) {
        if (!fine) throw ContentError("content/" + file, at.line, what);
    };
    for (const auto& [part, data] : made->parts)
        check(data.under.empty() || made->PartIndex(data.under) < made->PartIndex(part), content["parts"][part],
              part + " is under \"" + data.under + "\", which must stand before it");
    for (const auto& [part, data] : made->parts)
        check(data.dyedLike.empty() || made->PartIndex(data.dyedLike) < made->PartIndex(part), content["parts"][part],
              part + " is dyed like \"" + data.dyedLike + "\", which must stand before it");
    for (const auto& [skin, looks] : made->skins)
        for (const auto& [part, look] : looks)
            check(made->parts.Has(part), content["skins"][skin][part],
                  "skin " + skin + " dresses \"" + part + "\", which is no part");
    for (auto& [animation, data] : made->animations) {
        try {
            Finish(data, *made);
        } catch (const std::exception& error) {
            // Finish knows neither file nor line, so whatever it throws is thrown again with both
            // and the animation's name.
            check(false, content["animations"][animation], animation + ": " + error.what());
        }
    }
    return figure = made;
}

}  // namespace talmo
