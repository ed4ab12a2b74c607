/*
 * Holds the vector members that need JSON or rounding, which keeps those includes out of the
 * header.
 */
#include "foundation/common/vectors.h"

#include "engine/core/json.h"
#include "foundation/common/core_extensions.h"

namespace talmo {
namespace {
// Reading past the end gives 0, so short or empty lists are accepted and extra entries are
// ignored.
int At(const std::vector<int>& list, std::size_t index) { return index < list.size() ? list[index] : 0; }
}

void Vec3Float::Round(int precision) { *this = CoreExtensions::RoundFloat(ToVector3(), precision); }

Vec3Int::Vec3Int(const std::vector<int>& list) : x(At(list, 0)), y(At(list, 1)), z(At(list, 2)) {}
std::string Vec3Int::ToString() const { return Json::Write(*this); }

Vec2Int::Vec2Int(const std::vector<int>& list) : x(At(list, 0)), y(At(list, 1)) {}
std::string Vec2Int::ToString() const { return Json::Write(*this); }

}  // namespace talmo
