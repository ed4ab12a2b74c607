/*
 * Writes and reads the four lists of a mesh in a fixed order, each as a 32-bit count followed by
 * its raw elements. Save and Load must keep the same order, and a change to MeshVertex makes
 * earlier files unreadable.
 */
#include "engine/picture/mesh_data.h"

#include <algorithm>
#include <fstream>

namespace talmo {

namespace {
template <class T> void Write(std::ofstream& out, const std::vector<T>& list) {
    const auto count = std::uint32_t(list.size());
    out.write(reinterpret_cast<const char*>(&count), sizeof count);
    out.write(reinterpret_cast<const char*>(list.data()), std::streamsize(count * sizeof(T)));
}
template <class T> void Read(std::ifstream& in, std::vector<T>& list) {
    std::uint32_t count = 0;
    in.read(reinterpret_cast<char*>(&count), sizeof count);
    // Checked before the resize, so that a damaged count doesn't claim huge memory. Once the
    // stream has failed, the later reads fail too, and Load needs to ask only at the end.
    if (!in || count > 10'000'000) return in.setstate(std::ios::failbit);
    list.resize(count);
    in.read(reinterpret_cast<char*>(list.data()), std::streamsize(count * sizeof(T)));
}
}  // namespace

bool MeshData::Save(const std::filesystem::path& file) const {
    std::ofstream out(file, std::ios::binary);
    Write(out, vertices);
    Write(out, indices);
    Write(out, partStarts);
    Write(out, coarse);
    return bool(out.flush());
}

// On false, `into` may be partly filled. Indices are checked against the vertices because
// Mesh::Combine uses them without a check.
bool MeshData::Load(const std::filesystem::path& file, MeshData& into) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return false;
    Read(in, into.vertices);
    Read(in, into.indices);
    Read(in, into.partStarts);
    Read(in, into.coarse);
    auto isVertex = [&](std::uint32_t index) { return index < into.vertices.size(); };
    return in && std::ranges::all_of(into.indices, isVertex) && std::ranges::all_of(into.coarse, isVertex);
}

}  // namespace talmo
