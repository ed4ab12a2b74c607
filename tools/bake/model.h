#pragma once
// Pictures that the package lacks, put together in the `models` of content/art: docs/adding.md shows one.
#include <yaml-cpp/yaml.h>

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "bodies.h"
#include "solid.h"

namespace talmo {

struct Model {
    struct Layer {  // another picture, behind the bodies
        std::filesystem::path picture;
        Vec2 at{0};
        float width = 1, turn = 0;
        Vec4 cut{0, 0, 1, 1};   // what is kept of it: left, top, right, bottom
        Vec3 dye{1, 1, 0};      // brightness, colour as a share, hue turned by degrees
    };
    std::vector<Layer> layers;
    std::vector<Body> bodies;
    glm::mat3 turn{1};  // of all bodies before the eye
    std::optional<Frame> frame;
    int size = 0;
    bool isRound = false;  // its solid has sides of its own
    std::string text;  // changes when the picture does

    Pixels Draw() const;
};
Solid RoundSolid(const Model& model);

// Models and the parts that they share, of all files. What is wrong is a YAML::Exception with its line.
class ModelBook {
public:
    void Add(const YAML::Node& art);  // one file's `models` and `parts`
    std::vector<std::string> Names() const;
    Model Read(const std::string& name, const std::map<std::string, std::filesystem::path>& pictures) const;

private:
    std::map<std::string, YAML::Node> models_, parts_;
};

}  // namespace talmo
