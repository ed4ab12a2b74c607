/*
 * Turns the YAML description of a model into placed bodies and picture layers, and draws them into
 * one square picture. ModelBook::Add gathers models and parts by name; Read takes one model, fills
 * in what it borrows through `like`, and sends its list through Builder, which carries a placement
 * and the named colours down into nested entries. Parts are looked up only during Read, so the
 * files that hold them must be added before it. Model::Draw lays the layers down first and the lit
 * bodies over them, working in colours multiplied by alpha until the end.
 */
#include "model.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/picture/baked_sides.h"

namespace talmo {
namespace {

using Colors = std::map<std::string, std::vector<Vec3>>;

// The mark carries the place in the YAML text, so pass the node nearest to the mistake.
[[noreturn]] void Fail(const YAML::Node& node, const std::string& text) { throw YAML::Exception(node.Mark(), text); }

// A misspelt key would otherwise go unnoticed and its default be used.
void CheckNames(const YAML::Node& node, const std::set<std::string>& known) {
    for (const auto& entry : node)
        if (!known.contains(entry.first.as<std::string>())) Fail(entry.first, "there is no '" + entry.first.as<std::string>() + "' here");
}

// A lone number counts as a list of one, so `link: 0.1` and `link: [0.1]` read alike.
std::vector<float> Numbers(const YAML::Node& node) {
    if (!node) return {};
    return node.IsScalar() ? std::vector{node.as<float>()} : node.as<std::vector<float>>();
}

// A missing node keeps the whole default, but a written one must have exactly as many numbers as
// the vector: a short list is refused, not filled up.
template <class Vector>
Vector Read(const YAML::Node& node, Vector otherwise) {
    if (!node) return otherwise;
    const auto numbers = Numbers(node);
    if (numbers.size() != std::size_t(Vector::length())) Fail(node, std::to_string(Vector::length()) + " numbers are needed");
    for (int i = 0; i < Vector::length(); ++i) otherwise[i] = numbers[std::size_t(i)];
    return otherwise;
}

// A missing node is white, a name brings its whole list, and a sequence joins what its entries
// give: a name that holds two colours beside one hex code makes three.
std::vector<Vec3> ReadColors(const YAML::Node& node, const Colors& named) {
    if (!node) return {Vec3(1)};
    std::vector<Vec3> colors;
    if (node.IsSequence()) {
        for (const auto& entry : node) std::ranges::copy(ReadColors(entry, named), std::back_inserter(colors));
        return colors;
    }
    const auto text = node.as<std::string>();
    if (const auto found = named.find(text); found != named.end()) return found->second;
    // Only lower-case digits pass, and after this check the conversion below cannot fail.
    if (text.size() != 7 || text[0] != '#' || text.find_first_not_of("0123456789abcdef", 1) != text.npos)
        Fail(node, "there is no colour '" + text + "'");
    const int code = std::stoi(text.substr(1), nullptr, 16);
    // For #ff8000 the shifts give 255, 128 and 0, so the colour is about (1, 0.5, 0).
    return {Vec3(code >> 16, code >> 8 & 255, code & 255) / 255.0f};
}

// One place, several, or the points of a rope: each link goes from one to the next.
std::vector<std::vector<float>> Places(const YAML::Node& at, const std::string& shape) {
    if (at && at.IsSequence() && at[0].IsSequence()) return at.as<std::vector<std::vector<float>>>();
    const std::vector<float> numbers = Numbers(at);
    // No `at` gives one empty list, not none, so the body is still made once. Whether the count
    // suits the shape is left to MakeShape.
    if (shape != "link" || numbers.size() < 6) return {numbers};
    std::vector<std::vector<float>> links;
    // Takes six numbers but steps by three, so neighbouring links share a point: nine numbers give
    // links from 0 to 5 and from 3 to 8.
    for (auto from = numbers.begin(); numbers.end() - from >= 6; from += 3) links.emplace_back(from, from + 6);
    return links;
}

// Holds references to the parts, the bodies and the text, so all three must outlive it.
class Builder {
public:
    Builder(const std::map<std::string, YAML::Node>& parts, std::vector<Body>& into, std::string& text)
        : parts_(parts), bodies_(into), text_(text) {}

    // The first key found decides the kind of entry, and that kind's CheckNames then refuses the
    // keys of the others. Colours go down unchanged, so a part uses the names of the model that
    // includes it.
    void Add(const YAML::Node& list, const Placement& place, const Colors& colors) {
        for (const YAML::Node& entry : list) {
            if (entry["around"]) AddAround(entry, place, colors);
            else if (entry["mirrored"]) AddMirrored(entry, place, colors);
            else if (entry["use"]) AddPart(entry, place, colors);
            else AddBody(entry, place, colors);
        }
    }

private:
    void AddAround(const YAML::Node& entry, const Placement& place, const Colors& colors) {
        CheckNames(entry, {"around", "bodies"});
        const int count = entry["around"].as<int>();
        // A count of 4 turns the copies by 0, 90, 180 and 270 degrees; zero or less adds nothing.
        for (int i = 0; i < count; ++i) Add(entry["bodies"], place * Placement{Turned({0, 360.0f * float(i) / float(count), 0})}, colors);
    }

    void AddMirrored(const YAML::Node& entry, const Placement& place, const Colors& colors) {
        CheckNames(entry, {"mirrored"});
        Add(entry["mirrored"], place, colors);
        // The twin has x negated inside the current placement. A body on the middle plane is
        // therefore added twice.
        Add(entry["mirrored"], place * Placement{glm::mat3(-1, 0, 0, 0, 1, 0, 0, 0, 1)}, colors);
    }

    void AddPart(const YAML::Node& entry, const Placement& place, const Colors& colors) {
        CheckNames(entry, {"use", "at", "turn", "scale"});
        const auto name = entry["use"].as<std::string>();
        const auto part = parts_.find(name);
        if (part == parts_.end()) Fail(entry["use"], "there is no part " + name);
        // Stops a part that includes itself before the stack runs out. Eight nested parts may be
        // open; a ninth is refused even if all differ.
        if (depth_ == 8) Fail(entry["use"], name + " uses itself");
        // Added at each use, so that a change in a part also changes the text of the models that
        // use it.
        text_ += YAML::Dump(part->second);
        ++depth_;
        Add(part->second, place * Placement{Turned(Read(entry["turn"], Vec3(0))), entry["scale"].as<float>(1.0f), Read(entry["at"], Vec3(0))},
            colors);
        --depth_;
    }

    void AddBody(const YAML::Node& entry, const Placement& place, const Colors& colors) {
        static const std::set<std::string> kShapes = {"ball", "box", "rod", "ring", "bag", "slab", "link"};
        std::string shape;
        // With two shapes written the last one stays, and CheckNames refuses the other as an
        // unknown key.
        for (const auto& member : entry)
            if (kShapes.contains(member.first.as<std::string>())) shape = member.first.as<std::string>();
        if (shape.empty()) Fail(entry, "this body has no shape");
        CheckNames(entry, {shape, "at", "turn", "colors", "melt", "gloss", "light", "foil", "cut", "dye"});
        Body body;
        body.colors = ReadColors(entry["colors"], colors);
        // Melt is a length, so it shrinks with its part: 0.1 at scale 0.5 becomes 0.05.
        body.melt = entry["melt"].as<float>(0.0f) * place.scale;
        body.gloss = entry["gloss"].as<float>(body.gloss);
        body.light = entry["light"].as<float>(0.0f);
        body.foil = entry["foil"].as<float>(0.0f);
        // The key's presence decides, whatever its value. With both keys, dye stays, as it is set
        // last.
        if (entry["cut"]) body.work = Body::Work::Cut;
        if (entry["dye"]) body.work = Body::Work::Dye;
        for (const auto& at : Places(entry["at"], shape)) {
            // MakeShape knows nothing of YAML, so its complaint is thrown again with the place of
            // this entry.
            try {
                body.shape = MakeShape(shape, Numbers(entry[shape]), at);
            } catch (const std::invalid_argument& error) {
                Fail(entry, error.what());
            }
            // A link has its six numbers inside its shape already, so only a place of three
            // numbers moves the body.
            body.place = place * Placement{Turned(Read(entry["turn"], Vec3(0))), 1, at.size() == 3 ? Vec3(at[0], at[1], at[2]) : Vec3(0)};
            bodies_.push_back(body);
        }
    }

    const std::map<std::string, YAML::Node>& parts_;
    std::vector<Body>& bodies_;
    std::string& text_;
    int depth_ = 0;
};

// `like: key` takes another model's values for those that are not written.
YAML::Node Filled(const YAML::Node& written, const std::map<std::string, YAML::Node>& models) {
    if (!written["like"]) return written;
    const auto other = models.find(written["like"].as<std::string>());
    // Borrowing goes one step deep, which also rules out circles.
    if (other == models.end() || other->second["like"]) Fail(written["like"], "there is no such model, or it is like another");
    // Copied YAML nodes share their data; without a clone the values set below would change the
    // other model too.
    YAML::Node filled = YAML::Clone(other->second);
    // Values are replaced whole: written `bodies` take the place of all the borrowed ones.
    for (const auto& entry : written)
        if (entry.first.as<std::string>() != "like") filled[entry.first.as<std::string>()] = entry.second;
    return filled;
}

// Goes through hue, saturation and lightness: dye.x multiplies lightness, dye.y saturation, and
// dye.z turns the hue. Greys have no chroma, so only lightness changes them.
Vec3 Dyed(Vec3 color, Vec3 dye) {
    const float high = std::max({color.x, color.y, color.z}), low = std::min({color.x, color.y, color.z});
    float light = (high + low) / 2, chroma = high - low, hue = 0;
    float full = chroma > 0 ? chroma / (1 - std::abs(2 * light - 1) + 1e-6f) : 0;
    if (chroma > 0) {
        if (high == color.x) hue = (color.y - color.z) / chroma;
        else if (high == color.y) hue = (color.z - color.x) / chroma + 2;
        else hue = (color.x - color.y) / chroma + 4;
    }
    light = std::min(light * dye.x, 1.0f), full = std::min(full * dye.y, 1.0f);
    const auto part = [&](float shift) {
        // Counts hue in twelfths of a circle; 24 keeps fmod's input positive for moderate negative
        // turns. Pure red gives 0, 8 and 4 for its channels, hence (1, 0, 0); a turn of 120
        // degrees adds 4 and makes it green.
        const float at = std::fmod(shift + hue * 2 + dye.z / 30 + 24, 12.0f);
        return light - full * std::min(light, 1 - light) * std::clamp(std::min(at - 3, 9 - at), -1.0f, 1.0f);
    };
    return {part(0), part(8), part(4)};
}

// The colour at a place of a picture multiplied by its alpha, x and y as shares.
Vec4 Sample(const Pixels& picture, Vec2 place) {
    // Half a pixel is taken off because colours sit at pixel centres. The upper limit leaves room
    // for a right neighbour: a width of 100 ends at 98.999.
    const Vec2 at = glm::clamp(place * Vec2(picture.width, picture.height) - 0.5f, Vec2(0), Vec2(picture.width, picture.height) - 1.001f);
    const int x = int(at.x), y = int(at.y);
    const auto pixel = [&](int right, int down) {
        const auto* from = picture.At(std::min(x + right, picture.width - 1), std::min(y + down, picture.height - 1));
        return Vec4(from[0], from[1], from[2], from[3]) / 255.0f;
    };
    return glm::mix(glm::mix(pixel(0, 0), pixel(1, 0), at.x - float(x)), glm::mix(pixel(0, 1), pixel(1, 1), at.x - float(x)), at.y - float(y));
}

void Put(const Model::Layer& layer, Pixels& onto) {
    constexpr int kFine = 3;
    auto picture = Pixels::Load(layer.picture);
    if (!picture) throw std::runtime_error("cannot read " + layer.picture.string());
    // Must come before sampling, or colours hidden in clear pixels would bleed into the edges.
    picture->Premultiply();
    const glm::mat3 turn = Turned({0, 0, layer.turn});
    for (int y = 0; y < onto.height; ++y)
        for (int x = 0; x < onto.width; ++x) {
            Vec4 sum(0);
            for (int i = 0; i < kFine * kFine; ++i) {
                // Nine points per pixel, at 1/6, 3/6 and 5/6 each way, smooth the edges. The
                // result runs from -1 to 1.
                const Vec2 fine = (Vec2(x, y) + (Vec2(i % kFine, i / kFine) + 0.5f) / float(kFine)) / float(onto.width) * 2.0f - 1.0f;
                // A vector left of a rotation matrix is turned backwards, which leads from the
                // target into the layer. Both axes are divided by width, so a layer of width 2
                // fills the target whatever its proportions.
                const Vec2 own = Vec2(Vec3(fine.x - layer.at.x, -fine.y - layer.at.y, 0) * turn) / layer.width;
                const Vec2 place(own.x + 0.5f, 0.5f - own.y);
                const bool isKept = place.x >= layer.cut.x && place.y >= layer.cut.y && place.x < layer.cut.z && place.y < layer.cut.w;
                if (isKept) sum += Sample(*picture, place);
            }
            sum /= float(kFine * kFine);
            if (sum.w <= 0) continue;
            // Dyed needs the plain colour, so alpha is divided out and multiplied in again; the
            // check above keeps zero out of the division.
            const Vec3 color = Dyed(Vec3(sum) / sum.w, layer.dye) * sum.w;
            std::uint8_t* pixel = onto.At(x, y);
            for (int i = 0; i < 4; ++i) {
                const float over = i < 3 ? color[i] : sum.w;
                pixel[i] = std::uint8_t(std::clamp(over * 255 + float(pixel[i]) * (1 - sum.w) + 0.5f, 0.0f, 255.0f));
            }
        }
}

}  // namespace

Pixels Model::Draw() const {
    std::vector<Body> placed = bodies;
    for (Body& body : placed) body.place = Placement{turn} * body.place;
    Pixels picture(size, size);
    for (const Layer& layer : layers) Put(layer, picture);
    if (!placed.empty()) {
        const Bodies seen(placed);
        Pixels lit = DrawLit(seen, size, frame ? *frame : FrameOf(seen));
        lit.Premultiply();
        for (std::size_t i = 0; i < lit.rgba.size(); ++i) {
            // i | 3 is the alpha of the same pixel: 4 to 7 all give 7.
            const int cover = lit.rgba[i | 3];
            // A lit 100 with cover 128 over 200 gives 100 + 99 = 199. Multiplied colours do not
            // exceed their cover, so the sum fits a byte.
            picture.rgba[i] = std::uint8_t(lit.rgba[i] + picture.rgba[i] * (255 - cover) / 255);
        }
    }
    picture.Unpremultiply();
    return picture;
}

void ModelBook::Add(const YAML::Node& art) {
    for (const auto& [place, into] : {std::pair(art["models"], &models_), std::pair(art["parts"], &parts_)})
        for (const auto& entry : place)
            if (!into->emplace(entry.first.as<std::string>(), entry.second).second) Fail(entry.first, "this name is taken");
}

std::vector<std::string> ModelBook::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, node] : models_) names.push_back(name);
    return names;
}

Model ModelBook::Read(const std::string& name, const std::map<std::string, std::filesystem::path>& pictures) const {
    const YAML::Node node = Filled(models_.at(name), models_);
    // `like` is not in this list because Filled has already left it out.
    CheckNames(node, {"large", "round", "turn", "frame", "colors", "bodies", "pictures"});
    Model model;
    model.text = YAML::Dump(node);
    model.size = node["large"].as<bool>(false) ? BakedSides::kLarge : BakedSides::kUsual;
    model.isRound = node["round"].as<bool>(false);
    // The namespace is needed: inside this method the plain name finds ModelBook::Read.
    model.turn = Turned(talmo::Read(node["turn"], Vec3(0)));
    if (node["frame"]) {
        const Vec3 frame = talmo::Read(node["frame"], Vec3(0));
        model.frame = Frame{Vec2(frame), frame.z};
    }
    Colors colors;
    // Gets no named colours, so one name cannot be defined by another.
    for (const auto& entry : node["colors"]) colors[entry.first.as<std::string>()] = ReadColors(entry.second, {});
    Builder(parts_, model.bodies, model.text).Add(node["bodies"], {}, colors);
    for (const YAML::Node& entry : node["pictures"]) {
        CheckNames(entry, {"picture", "at", "width", "turn", "cut", "brightness", "colour", "hue"});
        const auto picture = pictures.find(entry["picture"].as<std::string>());
        if (picture == pictures.end() || picture->second.empty()) Fail(entry, "there is no such picture");
        model.layers.push_back({picture->second, talmo::Read(entry["at"], Vec2(0)), entry["width"].as<float>(1.0f), entry["turn"].as<float>(0.0f),
                                talmo::Read(entry["cut"], Vec4(0, 0, 1, 1)),
                                {entry["brightness"].as<float>(1.0f), entry["colour"].as<float>(1.0f), entry["hue"].as<float>(0.0f)}});
    }
    if (model.bodies.empty() && model.layers.empty()) Fail(models_.at(name), name + " is empty");
    return model;
}

}  // namespace talmo
