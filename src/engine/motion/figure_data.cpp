#include "engine/motion/figure_data.h"

#include <charconv>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/motion/figure.h"

namespace talmo {
namespace {

struct Movement {
    std::string_view name;
    void (*apply)(FigurePose& pose, float value);
};
constexpr Movement kMovements[] = {
    {"x", [](FigurePose& pose, float value) { pose.x = value; }},
    {"y", [](FigurePose& pose, float value) { pose.y = value; }},
    {"turn", [](FigurePose& pose, float value) { pose.turn = value; }},
    {"scale", [](FigurePose& pose, float value) { pose.scaleX = pose.scaleY = value; }},
    {"scale.x", [](FigurePose& pose, float value) { pose.scaleX = value; }},
    {"scale.y", [](FigurePose& pose, float value) { pose.scaleY = value; }},
    {"alpha", [](FigurePose& pose, float value) { pose.alpha = value; }},
};

// "0 smile, 0.4 laugh"
std::vector<std::pair<float, Sprite>> ReadPictures(std::string_view text) {
    std::vector<std::pair<float, Sprite>> pictures;
    while (!text.empty()) {
        text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
        float time = 0;
        auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), time);
        text.remove_prefix(rest - text.data());
        if (error != std::errc() || !text.starts_with(' '))
            throw ContentError("a picture key is a time and a name");
        std::size_t end = std::min(text.find(','), text.size());
        pictures.emplace_back(time, Sprite::Get(text.substr(1, end - 1)));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pictures;
}

void Finish(FigureAnimation& animation, const FigureData& data) {
    float lastKey = 0;
    for (const auto& [key, text] : animation.keys) {
        std::size_t dot = std::min(key.find('.'), key.size() - 1);
        std::string_view value = std::string_view(key).substr(dot + 1);
        FigureAnimation::Channel channel{
            data.PartIndex(std::string_view(key).substr(0, dot)), {}, nullptr, {}};
        for (const Movement& movement : kMovements)
            if (movement.name == value) channel.apply = movement.apply;
        if (channel.part == data.parts.Count()) throw ContentError("there is no part for \"" + key + "\"");
        if (value == "picture") channel.pictures = ReadPictures(text);
        else if (!channel.apply) throw ContentError("a part has no \"" + std::string(value) + "\"");
        else if (!Curve::Parse(text, channel.curve)) throw ContentError("\"" + text + "\" has no keys");
        lastKey = std::max(
            lastKey, channel.pictures.empty() ? channel.curve.LastTime() : channel.pictures.back().first);
        animation.channels.push_back(std::move(channel));
    }
    if (animation.length <= 0) animation.length = lastKey;
}

}  // namespace

void FigureLook::Take(const FigureLook& changes) {
    auto take = [](auto& mine, const auto& theirs) {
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
    std::error_code unreadable;
    return std::filesystem::exists(Files::ContentFolder() / "figures" / (std::string(name) + ".yaml"),
                                   unreadable);
}

static const ContentKind figures("figures/", [](const std::string& name) { FigureData::Get(name); });

std::shared_ptr<const FigureData> FigureData::Get(const std::string& name) {
    static auto& figures = *new std::unordered_map<std::string, std::shared_ptr<const FigureData>>();
    auto& figure = figures[name];
    if (figure) return figure;
    std::string file = "figures/" + name + ".yaml";
    auto made = std::make_shared<FigureData>(Content::Read<FigureData>(file));
    auto check = [&](bool fine, const std::string& what) {
        if (!fine) throw ContentError("content/" + file + ": " + what);
    };
    for (const auto& [part, data] : made->parts)
        check(data.under.empty() || made->PartIndex(data.under) < made->PartIndex(part),
              part + " is under \"" + data.under + "\", which must stand before it");
    for (const auto& [skin, looks] : made->skins)
        for (const auto& [part, look] : looks)
            check(made->parts.Has(part), "skin " + skin + " dresses \"" + part + "\", which is no part");
    for (auto& [animation, data] : made->animations) {
        try {
            Finish(data, *made);
        } catch (const ContentError& error) {
            check(false, animation + ": " + error.what());
        }
    }
    return figure = made;
}

}  // namespace talmo
