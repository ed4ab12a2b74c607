#pragma once
// The level as it was after each change, so that the designer can go back and forth.
#include "editor/document/create_map_data.h"

namespace talmo {

struct ItemGroupDataNorm;

class EditHistory : public SingletonObject<EditHistory> {
public:
    void Follow();  // called while nothing is half done: what changed since the last call is one step
    void Begin();   // another level was opened: no step leads back to the former one
    bool CanUndo() const { return now_ > 0; }
    bool CanRedo() const { return now_ + 1 < steps_.size(); }
    void Undo() { if (CanUndo()) GoTo(now_ - 1); }
    void Redo() { if (CanRedo()) GoTo(now_ + 1); }

private:
    struct Step {
        std::string text;  // tells whether anything is different
        Editor_LevelMapData level;
        CreateMapData::Tiles tiles;
        std::vector<std::pair<std::shared_ptr<ItemGroupDataNorm>, bool>> groups;  // and whether each is shown
    };
    void GoTo(std::size_t step);

    std::vector<Step> steps_;
    std::size_t now_ = 0;
    int changes_ = -1;
};

}  // namespace talmo
