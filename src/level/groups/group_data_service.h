#pragma once
// How many items a shape has and where they stand: the arithmetic behind the item groups.
#include <vector>

#include "engine/core/math.h"
#include "foundation/common/math_utils.h"

namespace talmo {

// The places 0 ... n-1 of a ring, of which a run may be hidden. Items take the visible ones in order.
class Ring {
public:
    Ring(int places, int hideStart, int hideAmount, int hideReverse);
    int CountVisible() const;
    int PlaceOf(int item) const;  // -1 beyond the last item

private:
    bool IsHidden(int place) const;
    int places_;
    bool reverse_;
    MathUtils::IndexRanges hidden_;
};

// Which layer of a pyramid an item is on; layers are counted from the bottom.
template <class Factor>
struct LayerPlace {
    int indexOnLayer = 0;
    int layerAmount = 1;
    Factor layerFactor = 1;
};

namespace GroupDataService {

// On any board that a level could have.
bool IsPlace(Vec3 place);
bool IsPlace(const std::vector<float>& numbers);  // false too for fewer than three
constexpr const char* kNoPlace = " lies more than 500 from where the hole starts";

inline int GetAmount_Mono() { return 1; }
int GetAmount_Rect(float sizeX, float sizeY, bool fill);
inline int GetFullAmount_Circle(int amount) { return amount; }
int GetAmount_Circle(int amount, int hideStart, int hideAmount, int hideReverse);
int GetFullAmount_Polygon(int vertices, int amountPerEdge);
int GetAmount_Polygon(int vertices, int amountPerEdge, int hideStart, int hideAmount, int hideReverse);

float RectPyramid_GetFactor(int layer, int layers);  // 1 at the bottom, 0 on top
int GetAmount_RectPyramidByFactor(float factor, float sizeX, float sizeY, bool fill);
int GetAmount_RectPyramid(int layers, float sizeX, float sizeY, bool fill);
LayerPlace<float> RectPyramid_GetItemInfo(int itemIndex, int layers, float sizeX, float sizeY, bool fill);
int RectPyramid_GetItemIndexOnLayer(int layers, float sizeX, float sizeY, bool fill, int itemIndex,
                                    float& layerFactor);

double CirclePyramid_GetFactor(int layer, int layers);
int GetAmountOnLayer_CirclePyramid(double factor, int floorAmount);
int GetAmount_CirclePyramid(int layers, int floorAmount);
LayerPlace<double> CirclePyramid_GetItemInfo(int itemIndex, int layers, int floorAmount);

Vec3 Polygon_GetLocalPosition(int index, int vertices, int amountPerEdge, float space);
inline bool IsIndexHidden(int index, bool reverse, const MathUtils::IndexRanges& hideRanges) {
    return MathUtils::IsIndexHidden(index, reverse, hideRanges);
}

// Columns and rows of one layer of a rectangle pyramid.
std::pair<int, int> RectPyramid_GetLayerSize(float factor, float sizeX, float sizeY);
// The column and row of the index-th cell that holds an item: all cells, or only those on the border.
std::pair<int, int> GetCell(int index, int columns, int rows, bool fill);

int RoundToInt(float value);  // ties to the even number; what no int holds gives the nearest one

}  // namespace GroupDataService
}  // namespace talmo
