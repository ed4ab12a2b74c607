#pragma once
// What is to be baked: all that the art lists of content/ name.
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace talmo {

struct Job {
    std::string folder, name;  // sprites/coin
    std::string recipe;        // all that the result depends on, beside the source's own content
    std::filesystem::path source;  // empty: drawn
    std::function<void(const std::filesystem::path& file)> make;  // writes it; throws when that fails
};

// Throws std::runtime_error with file and line for a list that is wrong.
std::vector<Job> ReadArt(const std::filesystem::path& content, const std::filesystem::path& packages);

}  // namespace talmo
