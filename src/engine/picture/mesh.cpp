/*
 * Turns names or raw triangles into shared Shapes and answers questions about them. Find keeps
 * each named shape it has made, so asking again gives the same one, whereas Of and Combine make a
 * new shape on each call that the table doesn't know. The driver's buffers come later, when
 * GetGeometry is first called. An empty Mesh answers with empty data and zero bounds.
 */
#include "engine/picture/mesh.h"

#include <map>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/picture/mesh_shape.h"
#include "engine/picture/named_asset.h"
#include "engine/picture/plain_shapes.h"

namespace talmo {

namespace {
// Bounds come from the vertices, and `reach` is measured from the middle of the box. Vertices at x
// = 0 and x = 2 give a middle of 1 and a reach of 1. Without vertices they all stay 0.
std::shared_ptr<Mesh::Shape> MakeShape(std::string name, MeshData data) {
    static std::uint32_t lastId = 0;
    auto shape = std::make_shared<Mesh::Shape>();
    shape->name = std::move(name);
    shape->data = std::move(data);
    shape->id = ++lastId;
    if (!shape->data.vertices.empty()) {
        shape->min = shape->max = shape->data.vertices.front().position;
        for (const MeshVertex& vertex : shape->data.vertices) {
            shape->min = glm::min(shape->min, vertex.position);
            shape->max = glm::max(shape->max, vertex.position);
        }
        shape->middle = (shape->min + shape->max) * 0.5f;
        for (const MeshVertex& vertex : shape->data.vertices)
            shape->reach = std::max(shape->reach, glm::length(vertex.position - shape->middle));
    }
    return shape;
}

// Plain shapes are tried first, so a baked solid of the same name is never reached. Failures are
// not remembered: a missing name goes to the disk again each time.
std::shared_ptr<Mesh::Shape> Find(std::string_view name) {
    static auto& known = *new std::map<std::string, std::shared_ptr<Mesh::Shape>, std::less<>>;
    if (auto found = known.find(name); found != known.end()) return found->second;
    MeshData data;
    Sprite picture;
    if (!MakePlainShape(name, data)) {
        if (name.empty() || name.find('/') != name.npos) return nullptr;
        const auto file = Files::BakedFolder() / "solids" / (std::string(name) + ".mesh");
        if (!MeshData::Load(file, data)) return nullptr;
        picture = Sprite::OfSolid(name);
    }
    auto shape = MakeShape(std::string(name), std::move(data));
    shape->picture = picture;
    return known[shape->name] = shape;
}
}  // namespace

Mesh Mesh::Get(std::string_view name) {
    auto shape = Find(name);
    if (!shape)
        throw ContentError("No mesh is named \"" + std::string(name) +
                           "\" (content/art.yaml lists the solids)");
    return Mesh(std::move(shape));
}
bool Mesh::Exists(std::string_view name) { return Find(name) != nullptr; }
Mesh Mesh::Of(std::string name, MeshData data) { return Mesh(MakeShape(std::move(name), std::move(data))); }

// Flattens the chosen part of each piece into one list of triangles. The result has neither
// further parts nor a coarse shape.
Mesh Mesh::Combine(std::string name, const std::vector<Piece>& pieces) {
    MeshData all;
    for (const Piece& piece : pieces) {
        const MeshData& data = piece.mesh.Data();
        const auto [first, count] = piece.mesh->Part(piece.part);
        // Maps old vertex numbers to new ones; ~0u means not copied yet. It starts afresh for each
        // piece, since the same vertex lands elsewhere under another place.
        std::vector<std::uint32_t> moved(data.vertices.size(), ~0u);  // only the vertices that this part uses
        // Normals need the inverse transpose to stay upright on their surface under uneven
        // scaling. Stretched by 2 along x, the normal direction (1, 1, 0) becomes (0.5, 1, 0)
        // before it is normalized.
        const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(piece.place)));
        const bool mirrored = glm::determinant(turn) < 0;
        for (int i = 0; i < count; ++i) {
            // Mirroring turns the winding of a triangle round, so its corners are read backwards:
            // i = 3, 4, 5 reads 5, 4, 3. Otherwise its front would count as its back.
            const int corner = mirrored ? i - i % 3 + 2 - i % 3 : i;
            const std::uint32_t from = data.indices[std::size_t(first + corner)];
            if (moved[from] == ~0u) {
                moved[from] = std::uint32_t(all.vertices.size());
                const MeshVertex& vertex = data.vertices[from];
                all.vertices.push_back({Vec3(piece.place * Vec4(vertex.position, 1)),
                                        glm::normalize(turn * vertex.normal), vertex.place});
            }
            all.indices.push_back(moved[from]);
        }
    }
    Mesh combined = Of(std::move(name), std::move(all));
    // One shape has one picture, so the first piece's serves for all.
    if (!pieces.empty()) combined.shape_->picture = pieces.front().mesh.Picture();
    return combined;
}

const std::string& Mesh::Name() const {
    static const std::string none;
    return shape_ ? shape_->name : none;
}
const MeshData& Mesh::Data() const {
    static const MeshData none;
    return shape_ ? shape_->data : none;
}
Vec3 Mesh::Min() const { return shape_ ? shape_->min : Vec3(0); }
Vec3 Mesh::Max() const { return shape_ ? shape_->max : Vec3(0); }
Sprite Mesh::Picture() const { return shape_ ? shape_->picture : Sprite(); }

// Made on first use and kept; later changes to `data` would not reach it. The coarse indices
// follow the full ones in the same buffer, which is where Part(kCoarse) looks for them.
Geometry& Mesh::Shape::GetGeometry() const {
    if (!geometry) {
        geometry =
            std::make_unique<Geometry>(VertexLayout{Element::Float3, Element::Float3, Element::Float2});
        geometry->SetVertices(data.vertices);
        std::vector<std::uint32_t> indices = data.indices;
        indices.insert(indices.end(), data.coarse.begin(), data.coarse.end());
        // Up to 65535 vertices the highest index is 65534, which fits 16 bits and halves the index
        // buffer.
        if (data.vertices.size() > 65535) {
            geometry->SetIndices(indices);
        } else {
            geometry->SetIndices(std::vector<std::uint16_t>(indices.begin(), indices.end()));
        }
    }
    return *geometry;
}

// `part` must be below PartCount() or be kCoarse. With partStarts {30, 90} and 120 indices, part 0
// is {0, 30}, part 1 is {30, 60} and part 2 is {90, 30}.
std::pair<int, int> Mesh::Shape::Part(int part) const {
    if (part == kCoarse) return {int(data.indices.size()), int(data.coarse.size())};
    const auto& starts = data.partStarts;
    const int first = part == 0 ? 0 : int(starts[std::size_t(part) - 1]);
    const int end = part < int(starts.size()) ? int(starts[std::size_t(part)]) : int(data.indices.size());
    return {first, end - first};
}

Type DescribeType(Mesh*) { return detail::NamedAsset<Mesh>("mesh"); }

}  // namespace talmo
