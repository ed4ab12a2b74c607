#include "level/board/mesh_combiner.h"

#include "engine/picture/renderers.h"

namespace talmo {

DESCRIBE(MeshCombinerOptimized)
namespace {

struct Group {
    std::string meshName;
    Material material;
    MeshData data;
};

void Append(MeshData& to, const MeshData& from, int part, const Mat4& place) {
    std::size_t begin = part == 0 ? 0 : from.partStarts[std::size_t(part) - 1];
    std::size_t end = std::size_t(part) < from.partStarts.size() ? from.partStarts[std::size_t(part)] : from.indices.size();
    glm::mat3 turn = glm::inverse(glm::transpose(glm::mat3(place)));
    std::unordered_map<std::uint32_t, std::uint32_t> moved;
    for (std::size_t i = begin; i < end; ++i) {
        auto [found, isNew] = moved.try_emplace(from.indices[i], std::uint32_t(to.vertices.size()));
        if (isNew) {
            MeshVertex vertex = from.vertices[from.indices[i]];
            vertex.position = Vec3(place * Vec4(vertex.position, 1));
            vertex.normal = glm::normalize(turn * vertex.normal);
            to.vertices.push_back(vertex);
        }
        to.indices.push_back(found->second);
    }
}

}  // namespace

void MeshCombinerOptimized::OnStart() {
    if (!combinerParent) combinerParent = &Owner();
}

void MeshCombinerOptimized::Combine() {
    Revert();
    std::vector<Group> groups;
    Mat4 intoOwn = glm::inverse(Owner().WorldMatrix());
    GameObject& parent = combinerParent ? *combinerParent : Owner();
    for (MeshRenderer* source : parent.GetComponentsInChildren<MeshRenderer>()) {
        if (!source->mesh || &source->Owner() == &Owner()) continue;
        for (int part = 0; part < source->mesh.PartCount(); ++part) {
            Material material = source->MaterialOf(part);
            auto group = std::find_if(groups.begin(), groups.end(), [&](const Group& g) {
                return g.meshName == source->mesh.Name() && g.material == material;
            });
            if (group == groups.end()) group = groups.insert(groups.end(), {source->mesh.Name(), material, {}});
            Append(group->data, source->mesh.Data(), part, intoOwn * source->Owner().WorldMatrix());
        }
        disabledSources_.push_back(&source->Owner());
    }
    for (const Ref<GameObject>& source : disabledSources_) source->SetActive(false);

    for (std::size_t i = 0; i < groups.size(); ++i) {
        std::string name = groups[i].meshName + "_" + std::to_string(i);
        GameObject* combined = GameObject::Create("Combined_" + name, &Owner());
        combined->layer = layerIndex;
        auto* renderer = combined->AddComponent<MeshRenderer>();
        renderer->mesh = Mesh::Of("CombinedMesh_" + name, std::move(groups[i].data));
        renderer->material = groups[i].material;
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
    for (const Ref<GameObject>& source : disabledSources_)
        if (source) source->SetActive(true);
    disabledSources_.clear();
    Log::Info("↩️ Reverted combined meshes.");
}

void MeshCombinerOptimized::Release() {
    DestroyCombined();
    Log::Info("🗑️ Released combined meshes (originals remain disabled).");
}

}  // namespace talmo
