/*
 * Cuts the number of renderers by joining mesh parts with the same mesh name, material and tint
 * into one object for each group, then switching off the source objects. Two lists remember the
 * combined objects and the sources. Revert uses both to restore the scene, and Combine calls it
 * first, so it can be run again after the sources change.
 */
#include "level/board/mesh_combiner.h"

#include "engine/picture/renderers.h"

namespace talmo {

DESCRIBE(MeshCombinerOptimized)
namespace {

struct Group {
    std::string meshName;
    Material material;
    Color tint;
    std::vector<Mesh::Piece> pieces;
};

}  // namespace

void MeshCombinerOptimized::OnStart() {
    if (!combinerParent) combinerParent = &Owner();
}

void MeshCombinerOptimized::Combine() {
    // Combined objects of an earlier run have to go before the gathering below, or they could be
    // taken as sources themselves.
    Revert();
    std::vector<Group> groups;
    // Combined objects are children of this one, so places are expressed relative to it: with this
    // object at x = 10 and a source at x = 13, both unrotated and unscaled, the piece lies at 3.
    Mat4 intoOwn = glm::inverse(Owner().WorldMatrix());
    GameObject& parent = combinerParent ? *combinerParent : Owner();
    for (MeshRenderer* source : parent.GetComponentsInChildren<MeshRenderer>()) {
        if (!source->mesh || &source->Owner() == &Owner()) continue;
        Mat4 place = intoOwn * source->Owner().WorldMatrix();
        // Scaling the first three columns applies the renderer's size to the mesh, while the
        // fourth, which holds the position, stays as it is.
        for (int axis = 0; axis < 3; ++axis) place[axis] *= source->size;
        for (int part = 0; part < source->mesh.PartCount(); ++part) {
            Material material = source->MaterialOf(part);
            auto group = std::find_if(groups.begin(), groups.end(), [&](const Group& g) {
                return g.meshName == source->mesh.Name() && g.material == material && g.tint == source->tint;
            });
            if (group == groups.end())
                group = groups.insert(groups.end(), {source->mesh.Name(), material, source->tint, {}});
            group->pieces.push_back({source->mesh, part, place});
        }
        disabledSources_.push_back(&source->Owner());
    }
    for (const Ref<GameObject>& source : disabledSources_) source->SetActive(false);

    for (std::size_t i = 0; i < groups.size(); ++i) {
        // The index keeps names apart when groups share a mesh but differ in material or tint, as
        // in Box_0 and Box_1.
        std::string name = groups[i].meshName + "_" + std::to_string(i);
        GameObject* combined = GameObject::Create("Combined_" + name, &Owner());
        combined->layer = layerIndex;
        auto* renderer = combined->AddComponent<MeshRenderer>();
        renderer->mesh = Mesh::Combine("CombinedMesh_" + name, groups[i].pieces);
        renderer->material = groups[i].material;
        renderer->tint = groups[i].tint;
        renderer->castShadow = castShadow;
        combinedObjects_.push_back(combined);
    }
    Log::Info("✅ Combined into " + std::to_string(groups.size()) + " groups based on MeshName + Material.");
}

void MeshCombinerOptimized::DestroyCombined() {
    for (const Ref<GameObject>& object : combinedObjects_) DestroyNow(object);
    combinedObjects_.clear();
}

void MeshCombinerOptimized::Revert() {
    DestroyCombined();
    // A source may have been destroyed since it was switched off, so empty references are passed
    // over.
    for (const Ref<GameObject>& source : disabledSources_)
        if (source) source->SetActive(true);
    disabledSources_.clear();
    Log::Info("↩️ Reverted combined meshes.");
}

void MeshCombinerOptimized::Release() {
    // The list of sources is kept, so a later Revert or Combine can still switch them back on.
    DestroyCombined();
    Log::Info("🗑️ Released combined meshes (originals remain disabled).");
}

}  // namespace talmo
