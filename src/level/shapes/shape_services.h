/*
 * Gives both versions of the shapes the same paths and icon lookup through templates; a version
 * adds its folder name and its list of icons. A request for an icon tries that list, then the
 * cache, then the file, and answers through a callback.
 */
#pragma once
// The editor's free shapes: where their files lie, and the icons that stand for them. Version 2 has folders of its own.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/picture/sprite.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

std::string ShapeRoot(const char* folder);  // in the data folder

// Self must have kFolder. It is looked up when Root is used, by which time Self is complete.
template <class Self>
struct ShapeFolders {
    static const std::string& Root() {
        // Each version has its own instance of this static, so the two roots don't mix.
        static const std::string root = ShapeRoot(Self::kFolder);
        return root;
    }
    static std::string GetShapeDataDirectoryPath() { return Root() + "/ShapeData"; }
    static std::string GetShapeDataFilePath(const std::string& fileName) {
        return GetShapeDataDirectoryPath() + "/" + fileName;
    }
};
struct ShapeDataService : ShapeFolders<ShapeDataService> {
    static constexpr const char* kFolder = "Shape";
};
struct ShapeDataServiceV2 : ShapeFolders<ShapeDataServiceV2> {
    static constexpr const char* kFolder = "ShapeV2";
};

using OnShapeIcon = std::function<void(Sprite icon)>;  // an empty one when there is none

// The scene's icons, and behind them files, which are read once.
class ShapeIconCache {
public:
    Sprite Find(const std::vector<Sprite>& icons, const std::string& id) const;
    Sprite Read(const std::string& id, const std::string& file);

private:
    std::map<std::string, Sprite> read_;
};

// Self must be the deriving class and own a shapeIconList; Folders says under which root the files
// lie.
template <class Self, class Folders>
class ShapeIcons : public Singleton<Self> {
public:
    static std::string GetDirectoryPath() { return Folders::Root() + "/ShapeIcon"; }
    static std::string GetFilePath(const std::string& fileNameIncludeExtend) {
        return GetDirectoryPath() + "/" + fileNameIncludeExtend;
    }
    // The callback runs before this returns and may be empty.
    void GetIconSprite(const std::string& id, const OnShapeIcon& onGetComplete) {
        // The list is a field of the deriving class, hence the cast.
        const Sprite icon = cache_.Find(static_cast<Self*>(this)->shapeIconList, id);
        if (!icon) return GetFallbackIcon(id, onGetComplete);
        if (onGetComplete) onGetComplete(icon);
    }
    void GetFallbackIcon(const std::string& id, const OnShapeIcon& onGetComplete) {
        // Runs without a callback too, which loads the icon into the cache ahead of its use.
        const Sprite icon = cache_.Read(id, GetFilePath(id + ".png"));
        if (onGetComplete) onGetComplete(icon);
    }

private:
    ShapeIconCache cache_;
};

class ShapeIconService : public ShapeIcons<ShapeIconService, ShapeDataService> {
    COMPONENT(ShapeIconService, Singleton<ShapeIconService>);
    // Declared in each service and not in the template, which reaches it through Self.
    FIELD(std::vector<Sprite>, shapeIconList);
};
class ShapeIconServiceV2 : public ShapeIcons<ShapeIconServiceV2, ShapeDataServiceV2> {
    COMPONENT(ShapeIconServiceV2, Singleton<ShapeIconServiceV2>);
    FIELD(std::vector<Sprite>, shapeIconList);
};

}  // namespace talmo
