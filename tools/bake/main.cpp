// Makes the game's art from the packages that npm fetched: bake CONTENT PACKAGES OUTPUT
//   OUTPUT/sprites/NAME.webp   the pictures by name; those for emoji in texts by their code points
//   OUTPUT/large/NAME.webp     those that fill half of the screen
//   OUTPUT/solids/NAME.mesh    board items, and their colours as NAME.webp
//   OUTPUT/fonts/NAME/usual and bold, by which content/fonts.yaml knows them
//   OUTPUT/recipes             what each was made of
// Only what has changed is made again.
#include <atomic>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <thread>

#include "art.h"
#include "engine/picture/baked_sides.h"
#include "engine/picture/pixels.h"

namespace fs = std::filesystem;
using namespace talmo;

namespace {

constexpr const char* kFolders[] = {"sprites", "large", "solids"};

[[noreturn]] void Fail(const std::string& message) {
    std::cerr << message << "\n";
    std::exit(1);
}

bool IsNewer(const fs::path& made, fs::file_time_type source) {
    std::error_code absent;
    const auto time = fs::last_write_time(made, absent);
    return !absent && time >= source;
}

void CheckAsTheGameDoes(const Job& job, const fs::path& file) {
    const int side = job.folder == "large" ? BakedSides::kLarge : BakedSides::kUsual;
    const auto picture = Pixels::Load(file);
    if (picture && picture->width == side && picture->height == side) return;
    const auto size = [](int width, int height) { return std::to_string(width) + " by " + std::to_string(height); };
    throw std::runtime_error("the game would refuse " + job.folder + "/" + job.name + ": it " +
                             (picture ? "is " + size(picture->width, picture->height) + ", not " + size(side, side) : "can't be read"));
}

using Recipes = std::map<std::string, std::size_t>;

// Taken away until the end: a build that is stopped leaves none that is wrong.
Recipes TakeRecipes(const fs::path& file) {
    Recipes recipes;
    std::ifstream in(file);
    for (std::string name; in >> name;) in >> recipes[name];
    fs::remove(file);
    return recipes;
}

void RemoveOthers(const fs::path& output, const Recipes& recipes) {
    for (const char* folder : kFolders)
        for (const auto& entry : fs::directory_iterator(output / folder))
            if (!recipes.contains(folder + ("/" + entry.path().stem().string()))) fs::remove(entry.path());
}

}  // namespace

int main(int count, char** arguments) try {
    if (count != 4) Fail("usage: bake CONTENT PACKAGES OUTPUT");
    const fs::path content = arguments[1], packages = arguments[2], output = arguments[3];
    for (const char* folder : {"sprites", "large", "solids", "fonts"}) fs::create_directories(output / folder);

    const std::vector<Job> jobs = ReadArt(content, packages);
    const Recipes known = TakeRecipes(output / "recipes");
    const auto program = fs::last_write_time(arguments[0]);
    std::atomic<std::size_t> next = 0, made = 0;
    const auto work = [&] {
        for (std::size_t i = next++; i < jobs.size(); i = next++) try {
                const Job& job = jobs[jobs.size() - 1 - i];  // what takes longest stands last
                const std::string name = job.folder + "/" + job.name;
                const fs::path file = output / (name + ".webp"), unfinished = file.string() + ".part";
                const auto recipe = known.find(name);
                if (recipe != known.end() && recipe->second == std::hash<std::string>()(job.recipe) &&
                    IsNewer(file, job.source.empty() ? program : std::max(program, fs::last_write_time(job.source))))
                    continue;
                ++made;
                job.make(unfinished);
                CheckAsTheGameDoes(job, unfinished);
                fs::rename(unfinished, file);
            } catch (const std::exception& error) {
                Fail(error.what());
            }
    };
    {
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    }
    Recipes recipes;
    for (const Job& job : jobs) recipes[job.folder + "/" + job.name] = std::hash<std::string>()(job.recipe);
    RemoveOthers(output, recipes);
    std::ofstream written(output / "recipes");
    for (const auto& [name, recipe] : recipes) written << name << " " << recipe << "\n";

    fs::remove_all(output / "fonts");
    for (const auto& [name, font] : std::map<std::string, fs::path>{{"fredoka", "@fontsource/fredoka/files"},
                                                                    {"baloo", "@fontsource/baloo-2/files"},
                                                                    {"rounded", "@expo-google-fonts/m-plus-rounded-1c/800ExtraBold"}})
        for (const auto& entry : fs::directory_iterator(packages / font)) {
            const std::string file = entry.path().filename().string();
            const bool isLight = name == "baloo";  // it looks lighter than it says
            const char* weight = file.ends_with(isLight ? "-700-normal.woff2" : "-600-normal.woff2") || file.ends_with(".ttf") ? "usual"
                                 : file.ends_with(isLight ? "-800-normal.woff2" : "-700-normal.woff2")                        ? "bold"
                                                                                                                               : nullptr;
            if (!weight) continue;
            fs::create_directories(output / "fonts" / name / weight);
            fs::copy_file(entry.path(), output / "fonts" / name / weight / file);
        }
    std::cout << made << " of " << jobs.size() << " pictures and solids baked\n";
} catch (const std::exception& error) {
    Fail(error.what());
}
