// Makes the game's art from the packages that npm fetched: bake CONTENT PACKAGES OUTPUT
//   OUTPUT/sprites/NAME.webp   the pictures by name; those for emoji in texts by their code points
//   OUTPUT/solids/NAME.mesh    board items, and their colours as NAME.webp
//   OUTPUT/fonts/*.woff2
// Only what is older than its source is made again.
#include <webp/encode.h>
#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "drawn.h"
#include "fitted.h"
#include "lines.h"
#include "solid.h"

namespace fs = std::filesystem;
using namespace talmo;

namespace {

struct Job {
    std::string name;
    fs::path source;  // empty: drawn
    bool solid;
    bool enlarged = false;
};

[[noreturn]] void Fail(const std::string& message) {
    std::cerr << message << "\n";
    std::exit(1);
}

bool IsFresh(const fs::path& made, fs::file_time_type source) {
    std::error_code absent;
    const auto time = fs::last_write_time(made, absent);
    return !absent && time >= source;
}

Pixels Read(const fs::path& source) {
    auto picture = Pixels::Load(source);
    if (!picture) Fail("cannot read " + source.string());
    return std::move(*picture);
}

bool SaveWebp(const Pixels& pixels, const fs::path& file) {
    std::uint8_t* bytes = nullptr;
    const std::size_t size =
        WebPEncodeRGBA(pixels.rgba.data(), pixels.width, pixels.height, pixels.width * 4, 92, &bytes);
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes), std::streamsize(size));
    WebPFree(bytes);
    return size && out.flush();
}

// art.yaml and what one feature alone has: art/party.yaml
std::vector<fs::path> Lists(const fs::path& content) {
    std::vector<fs::path> lists;
    if (fs::exists(content / "art"))
        for (const auto& entry : fs::directory_iterator(content / "art"))
            if (entry.path().extension() == ".yaml") lists.push_back(entry.path());
    std::ranges::sort(lists);
    lists.insert(lists.begin(), content / "art.yaml");
    return lists;
}

void RemoveOthers(const fs::path& folder, const std::set<std::string>& names) {
    for (const auto& entry : fs::directory_iterator(folder))
        if (!names.contains(entry.path().stem().string())) fs::remove(entry.path());
}

// All skins share one picture, and marks of style don't count. Empty for what is left out.
std::string EmojiName(std::string code) {
    for (int skin = 0; skin < 5; ++skin)
        if (code.find("-1f3f" + std::string(1, "bcdef"[skin])) != code.npos) return "";
    for (std::size_t mark; (mark = code.find("-fe0f")) != code.npos;) code.erase(mark, 5);
    return code.substr(std::min(code.find_first_not_of('0'), code.size()));
}

// Flags are named by the code points of their country's two letters.
std::string RegionalLetter(char letter) {
    std::ostringstream code;
    code << std::hex << 0x1f1e6 + (letter - 'A');
    return code.str();
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) Fail("usage: bake CONTENT PACKAGES OUTPUT");
    const fs::path content = arguments[1], packages = arguments[2], output = arguments[3];
    const fs::path pictures = packages / "@lobehub/fluent-emoji-3d/assets";
    const std::vector<fs::path> lists = Lists(content);
    for (const char* folder : {"sprites", "solids", "fonts"}) fs::create_directories(output / folder);

    std::vector<Job> jobs;
    std::map<std::string, fs::path> sources;
    std::set<std::string> solids;
    std::map<std::string, Cover> drawn = DrawnPictures();
    fs::path list;
    const auto fail = [&](const YAML::Node& node, const std::string& text) {
        Fail(list.string() + ":" + std::to_string(node.Mark().line + 1) + ": " + text);
    };
    try {
        std::vector<YAML::Node> arts;
        for (const fs::path& file : lists) {
            list = file;
            const YAML::Node art = arts.emplace_back(YAML::LoadFile(file));
            const auto enlarged = art["enlarged"].as<std::vector<std::string>>(std::vector<std::string>());
            for (const auto& entry : art["pictures"]) {
                const auto name = entry.first.as<std::string>(), code = entry.second.as<std::string>();
                fs::path source = pictures / (code + ".webp");
                if (!fs::exists(source)) source = pictures / (code + "-fe0f.webp");
                if (!fs::exists(source)) fail(entry.second, "no picture " + code);
                if (!sources.emplace(name, source).second) fail(entry.first, "there is a picture " + name + " already");
                jobs.push_back({name, source, false, std::ranges::count(enlarged, name) > 0});
            }
            for (const auto& entry : art["lines"]) try {
                    drawn["line_" + entry.first.as<std::string>()] = LineDrawing(entry.second.as<std::string>());
                } catch (const std::exception& error) {
                    fail(entry.second, error.what());
                }
        }
        // flag_us and so on; the package has no flag for a few territories.
        for (const auto& country : YAML::LoadFile(content / "catalogue/countries.yaml")) {
            const auto code = country.first.as<std::string>();
            std::string name = "flag_";
            for (char letter : code) name += char(std::tolower(letter));
            const fs::path source =
                pictures / (RegionalLetter(code[0]) + "-" + RegionalLetter(code[1]) + ".webp");
            if (!fs::exists(source)) continue;
            sources[name] = source;
            jobs.push_back({name, source, false});
        }
        for (const auto& picture : fs::directory_iterator(pictures)) {
            const std::string name = EmojiName(picture.path().stem().string());
            if (!name.empty() && sources.emplace(name, picture.path()).second) jobs.push_back({name, picture.path(), false});
        }
        for (std::size_t i = 0; i < lists.size(); ++i) {
            list = lists[i];
            for (const auto& group : arts[i]["solids"])
                for (const auto& entry : group) {
                    const auto name = entry.as<std::string>();
                    if (!sources.contains(name)) fail(entry, "no picture is named " + name);
                    if (solids.insert(name).second) jobs.push_back({name, sources[name], true});
                }
        }
    } catch (const YAML::Exception& error) {
        Fail(list.string() + ": " + error.what());
    }

    for (const auto& [name, cover] : drawn) {
        if (!sources.emplace(name, "").second)
            Fail(name + " is the name of a drawn picture");
        jobs.push_back({name, "", false});
    }

    // A name may have got another picture, and this program may have changed.
    auto newest = fs::last_write_time(arguments[0]);
    for (const fs::path& file : lists) newest = std::max(newest, fs::last_write_time(file));
    std::atomic<std::size_t> next = 0, made = 0;
    auto work = [&] {
        for (std::size_t i = next++; i < jobs.size(); i = next++) {
            const Job& job = jobs[i];
            const fs::path file = output / (job.solid ? "solids" : "sprites") / (job.name + ".webp");
            if (IsFresh(file,
                        job.source.empty() ? newest : std::max(newest, fs::last_write_time(job.source))))
                continue;
            ++made;
            const fs::path unfinished = file.string() + ".part";  // a build that is stopped leaves no half pictures
            bool saved = true;
            if (job.source.empty()) {
                saved = SaveWebp(Draw(drawn.at(job.name)), unfinished);
            } else if (job.solid) {
                const Solid solid = Inflate(Read(job.source));
                saved = solid.mesh.Save(fs::path(file).replace_extension(".mesh")) &&
                        SaveWebp(solid.picture, unfinished);
            } else if (const auto fitted = Fitted(Read(job.source), job.enlarged)) {
                saved = SaveWebp(*fitted, unfinished);
            } else {
                fs::copy_file(job.source, unfinished, fs::copy_options::overwrite_existing);
                fs::last_write_time(unfinished, fs::file_time_type::clock::now());
            }
            if (!saved) Fail("cannot write " + file.string());
            fs::rename(unfinished, file);
        }
    };
    {
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back(work);
    }
    std::set<std::string> names;
    for (const auto& [name, source] : sources) names.insert(name);
    RemoveOthers(output / "sprites", names);
    RemoveOthers(output / "solids", solids);

    for (const char* font : {"fredoka", "baloo-2"})
        for (const auto& entry : fs::directory_iterator(packages / "@fontsource" / font / "files"))
            if (entry.path().extension() == ".woff2")
                fs::copy_file(entry.path(), output / "fonts" / entry.path().filename(), fs::copy_options::update_existing);
    std::cout << made << " of " << jobs.size() << " pictures and solids baked\n";
}
