#pragma once
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

// A text that ships with the game, below content/resources; templates name it by its path there.
class TextAsset {
public:
    TextAsset() = default;
    explicit TextAsset(std::string path) : path_(std::move(path)) {}
    std::string Name() const { return path_.substr(path_.rfind('/') + 1); }
    std::string Text() const;
    explicit operator bool() const { return !path_.empty(); }
    bool operator==(const TextAsset&) const = default;
    const std::string& Path() const { return path_; }

private:
    std::string path_;
};

Type DescribeType(TextAsset*);

}  // namespace talmo
