#pragma once
// Draws many fixed meshes as few: one for each mesh name, material and tint.
#include <vector>

#include "engine/core/component.h"

namespace talmo {

class MeshRenderer;

class MeshCombinerOptimized : public Component {
    COMPONENT(MeshCombinerOptimized, Component);
    FIELD(Ref<GameObject>, combinerParent);  // its own object where none is set
    FIELD(int, layerIndex) = 0;
    FIELD(bool, castShadow) = true;

    void Combine();
    void Revert();   // shows the sources again
    void Release();  // removes the combined meshes and leaves the sources hidden
    OPERATION(Combine);
    OPERATION(Revert);
    OPERATION(Release);

protected:
    void OnStart() override;

private:
    void DestroyCombined();
    std::vector<Ref<GameObject>> combinedObjects_;
    std::vector<Ref<GameObject>> disabledSources_;
};

}  // namespace talmo
