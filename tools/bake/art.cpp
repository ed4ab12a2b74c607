/*
 * Turns the lists of the content folder and the emoji package into jobs, each with a folder, a
 * name, a recipe, a source if it has one and a function that writes the file. Reading the lists
 * saves no picture; that happens when a job's function is called. ArtReader goes through the kinds
 * in a fixed order, because later ones look up in its maps what earlier ones have entered. A fault
 * in a list ends the reading with an exception that names the file and line.
 */
#include "art.h"

#include <webp/encode.h>
#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <memory>
#include <set>
#include <sstream>
#include <stdexcept>

#include "drawn.h"
#include "fitted.h"
#include "lines.h"
#include "model.h"
#include "engine/picture/baked_sides.h"

namespace fs = std::filesystem;

namespace talmo {
namespace {

Pixels Read(const fs::path& source) {
    auto picture = Pixels::Load(source);
    if (!picture) throw std::runtime_error("cannot read " + source.string());
    return std::move(*picture);
}

void SaveWebp(const Pixels& pixels, const fs::path& file) {
    std::uint8_t* bytes = nullptr;
    // The encoder allocates the bytes itself and returns 0 if it fails. A row is width * 4 bytes
    // long, four for each pixel.
    const std::size_t size = WebPEncodeRGBA(pixels.rgba.data(), pixels.width, pixels.height, pixels.width * 4, 92, &bytes);
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes), std::streamsize(size));
    WebPFree(bytes);
    // Flushing here brings a failed write to light, which the stream's destructor would pass over
    // in silence. The bytes are already freed, so throwing leaks nothing.
    if (!size || !out.flush()) throw std::runtime_error("cannot write " + file.string());
}

void SaveSolid(const Solid& solid, const fs::path& file) {
    // Two extensions may have to go: star.webp.part becomes star.webp and then star.mesh, while
    // star.webp becomes star and then star.mesh. So the mesh has the same name whether or not the
    // file carries a further ending.
    if (!solid.mesh.Save(fs::path(file).replace_extension().replace_extension(".mesh")))
        throw std::runtime_error("cannot write the mesh of " + file.string());
    SaveWebp(solid.picture, file);
}

// All skins share one picture, and marks of style don't count. Empty for what is left out.
std::string EmojiName(std::string code) {
    // The five skin tones are the code points 1f3fb to 1f3ff.
    for (int skin = 0; skin < 5; ++skin)
        if (code.find("-1f3f" + std::string(1, "bcdef"[skin])) != code.npos) return "";
    for (std::size_t mark; (mark = code.find("-fe0f")) != code.npos;) code.erase(mark, 5);
    // Leading zeros are dropped, so 00a9-fe0f ends up as a9. For a code of nothing but zeros the
    // search finds no place, and the size keeps substr in range and gives an empty name.
    return code.substr(std::min(code.find_first_not_of('0'), code.size()));
}

// Flags are named by the code points of their country's two letters.
std::string RegionalLetter(char letter) {
    std::ostringstream code;
    // Takes a capital letter. U is 20 places after A, so 1f1e6 becomes 1f1fa.
    code << std::hex << 0x1f1e6 + (letter - 'A');
    return code.str();
}

// art.yaml and what one feature alone has: art/party.yaml
std::vector<fs::path> Lists(const fs::path& content) {
    std::vector<fs::path> lists;
    if (fs::exists(content / "art"))
        for (const auto& entry : fs::directory_iterator(content / "art"))
            if (entry.path().extension() == ".yaml") lists.push_back(entry.path());
    // A directory is listed in no particular order, so sorting gives the same order of jobs on
    // each run. art.yaml is put in front afterwards and so comes first whatever the others are
    // called.
    std::ranges::sort(lists);
    lists.insert(lists.begin(), content / "art.yaml");
    return lists;
}

// Good for one Read, which moves the jobs out. sources_ and models_ hold the names known so far,
// and the methods use them to find pictures and to refuse a name given twice.
class ArtReader {
public:
    ArtReader(const fs::path& content, const fs::path& packages) : content_(content), package_(packages / "@lobehub/fluent-emoji-3d/assets") {}

    std::vector<Job> Read() {
        std::vector<std::pair<fs::path, YAML::Node>> lists;
        for (const fs::path& file : Lists(content_)) lists.emplace_back(file, YAML::Node());
        // Runs one step over all lists. The first pass loads the files and later ones reuse the
        // nodes. Whatever yaml-cpp or Fail throws is given the file's name here; the marks count
        // lines from 0, hence the 1 added.
        const auto each = [&](auto add) {
            for (auto& [file, art] : lists) try {
                    if (art.IsNull()) art = YAML::LoadFile(file.string());
                    add(art);
                } catch (const YAML::Exception& error) {
                    throw std::runtime_error(file.string() + ":" + std::to_string(error.mark.line + 1) + ": " + error.msg);
                }
        };
        // The listed pictures come before the emoji, which leave out names already taken. The book
        // gets all lists before the first model is read from it, so the order of the files doesn't
        // matter there. Solids come last, as they are made from pictures and models.
        each([&](const YAML::Node& art) { AddPictures(art); });
        AddFlags();
        AddEmoji();
        for (const auto& [name, cover] : DrawnPictures()) {
            // The rays are drawn at the large size and go to the folder for large pictures. The
            // added word keeps their recipe apart from one at the usual size.
            const bool fillsScreen = name == "rays";
            AddDrawn(name, cover, name + (fillsScreen ? " large" : ""), fillsScreen ? BakedSides::kLarge : BakedSides::kUsual);
        }
        each([&](const YAML::Node& art) { AddLines(art["lines"]); });
        each([&](const YAML::Node& art) { book_.Add(art); });
        each([&](const YAML::Node& art) { AddModels(art["models"]); });
        each([&](const YAML::Node& art) { AddSolids(art["solids"]); });
        return std::move(jobs_);
    }

private:
    // Throws yaml-cpp's own exception with the node's place, so that the handler in Read can add
    // file and line.
    [[noreturn]] static void Fail(const YAML::Node& node, const std::string& text) { throw YAML::Exception(node.Mark(), text); }

    void AddPicture(const std::string& name, const fs::path& source, bool isIcon = false) {
        sources_[name] = source;
        // The function holds copies of what it needs and not the reader, which is gone by the time
        // it is called. talmo::Read is spelled out because the class's own Read hides it.
        jobs_.push_back({"sprites", name, source.string() + (isIcon ? " enlarged" : ""), source, [=](const fs::path& file) {
                             if (const auto fitted = Fitted(talmo::Read(source), isIcon)) return SaveWebp(*fitted, file);
                             // Where Fitted gives no new picture, the source is taken over byte
                             // for byte. A copy can keep the source's old time on some systems, so
                             // it is stamped as written now.
                             fs::copy_file(source, file, fs::copy_options::overwrite_existing);
                             fs::last_write_time(file, fs::file_time_type::clock::now());
                         }});
    }

    void AddPictures(const YAML::Node& art) {
        for (const auto& entry : art["pictures"]) {
            const auto name = entry.first.as<std::string>(), code = entry.second.as<std::string>();
            fs::path source = package_ / (code + ".webp");
            // Some files carry the mark of style in their name, so code 2764 is looked for as
            // 2764.webp and then as 2764-fe0f.webp.
            if (!fs::exists(source)) source = package_ / (code + "-fe0f.webp");
            if (!fs::exists(source)) Fail(entry.second, "no picture " + code);
            if (sources_.contains(name)) Fail(entry.first, "there is a picture " + name + " already");
            AddPicture(name, source, true);
        }
    }

    void AddFlags() {  // flag_us and so on; the package has no flag for a few territories
        for (const auto& country : YAML::LoadFile(content_ / "catalogue/countries.yaml")) {
            const auto code = country.first.as<std::string>();
            std::string name = "flag_";
            for (char letter : code) name += char(std::tolower(letter));
            // US gives 1f1fa-1f1f8.webp. The code has to be in capitals, as RegionalLetter counts
            // from A.
            const fs::path source = package_ / (RegionalLetter(code[0]) + "-" + RegionalLetter(code[1]) + ".webp");
            if (fs::exists(source)) AddPicture(name, source);
        }
    }

    void AddEmoji() {
        for (const auto& picture : fs::directory_iterator(package_)) {
            const std::string name = EmojiName(picture.path().stem().string());
            // A name already entered stays with its first picture, be it a listed one or another
            // file whose code comes down to the same name.
            if (!name.empty() && !sources_.contains(name)) AddPicture(name, picture.path());
        }
    }

    void AddDrawn(const std::string& name, const Cover& cover, const std::string& recipe, int size = BakedSides::kUsual) {
        // The empty path marks the picture as drawn, and AddSolids relies on that. A name already
        // taken is refused instead of replacing the other picture.
        if (!sources_.emplace(name, "").second) throw std::runtime_error(name + " is the name of a drawn picture");
        jobs_.push_back({size > BakedSides::kUsual ? "large" : "sprites", name, recipe, {}, [=](const fs::path& file) { SaveWebp(Draw(cover, size), file); }});
    }

    void AddLines(const YAML::Node& lines) {
        for (const auto& entry : lines) try {
                const auto path = entry.second.as<std::string>();
                AddDrawn("line_" + entry.first.as<std::string>(), LineDrawing(path), path);
            } catch (const std::invalid_argument& error) {
                Fail(entry.second, error.what());
            }
    }

    void AddModels(const YAML::Node& models) {
        for (const auto& entry : models) {
            const auto name = entry.first.as<std::string>();
            if (sources_.contains(name)) Fail(entry.first, "there is a picture " + name + " already");
            // Shared between the job for the picture and the one for a solid, so the model is read
            // once and lives as long as either needs it.
            const auto model = std::make_shared<Model>(book_.Read(name, sources_));
            models_[name] = model;
            jobs_.push_back({model->size > BakedSides::kUsual ? "large" : "sprites", name, model->text, {},
                             [model](const fs::path& file) { SaveWebp(model->Draw(), file); }});
        }
    }

    void AddSolids(const YAML::Node& groups) {
        std::set<std::string> known;
        for (const auto& group : groups)
            for (const auto& entry : group) {
                const auto name = entry.as<std::string>();
                // A name that stands in several groups of a list gets one job.
                if (!known.insert(name).second) continue;
                // A model comes before a picture from a file. Round models have their own way to a
                // solid; the others are drawn and the picture is inflated.
                if (const auto model = models_.find(name); model != models_.end()) {
                    jobs_.push_back({"solids", name, model->second->text, {},
                                     [model = model->second](const fs::path& file) {
                                         SaveSolid(model->isRound ? RoundSolid(*model) : Inflate(model->Draw()), file);
                                     }});
                } else if (const auto source = sources_.find(name); source != sources_.end() && !source->second.empty()) {
                    jobs_.push_back({"solids", name, source->second.string(), source->second,
                                     [source = source->second](const fs::path& file) { SaveSolid(Inflate(talmo::Read(source)), file); }});
                } else {
                    Fail(entry, "no picture is named " + name);
                }
            }
    }

    fs::path content_, package_;
    std::vector<Job> jobs_;
    std::map<std::string, fs::path> sources_;  // empty for what is drawn
    std::map<std::string, std::shared_ptr<const Model>> models_;
    ModelBook book_;
};

}  // namespace

// The reader is a temporary that dies here, while the jobs live on with their own copies and
// shared models.
std::vector<Job> ReadArt(const fs::path& content, const fs::path& packages) { return ArtReader(content, packages).Read(); }

}  // namespace talmo
