/*
 * Counts the items of the shapes and maps an item index to a place, a layer or a grid cell. Ring
 * resolves hidden places for circles and polygons: its constructor fixes the hidden ranges, and
 * CountVisible and PlaceOf read them. Pyramids derive a factor from the layer and an amount from
 * the factor, which FindLayer subtracts layer by layer. Counting and placing share these
 * functions, so both have to change together.
 */
#include "level/groups/group_data_service.h"

#include "engine/core/log.h"

namespace talmo {

Ring::Ring(int places, int hideStart, int hideAmount, int hideReverse)
    : places_(std::max(places, 0)), reverse_(hideReverse == 0) {
    if (places_ == 0 || hideAmount <= 0) return;
    // Counting backwards mirrors the start, and the remainder can be negative, so it is wrapped
    // into the ring: with 8 places and hideStart 3, -3 becomes 5.
    int start = (reverse_ ? -hideStart : hideStart) % places_;
    if (start < 0) start += places_;
    int amount = std::min(hideAmount, places_);
    hidden_ = reverse_ ? MathUtils::GetCircleRangesReverse(places_, start, amount)
                       : MathUtils::GetCircleRanges(places_, start, amount);
}

bool Ring::IsHidden(int place) const { return GroupDataService::IsIndexHidden(place, reverse_, hidden_); }

int Ring::CountVisible() const {
    int count = places_;
    // Both ends of a range are hidden, so 2 to 4 takes 3 places away. The absolute value also
    // serves a range that runs downwards.
    for (const auto& [first, last] : hidden_) count -= std::abs(last - first) + 1;
    return count;
}

int Ring::PlaceOf(int item) const {
    if (hidden_.empty()) return item >= 0 && item < places_ ? item : -1;
    // The item number drops only at visible places. With 5 places and 1 and 2 hidden, item 1 drops
    // to 0 at place 0 and is found at place 3.
    for (int place = 0; place < places_ && item >= 0; ++place)
        if (!IsHidden(place) && item-- == 0) return place;
    return -1;
}

namespace GroupDataService {

bool IsPlace(Vec3 place) {
    constexpr float kFarthest = 500;
    // A NaN fails its comparison, so it counts as no place.
    return std::abs(place.x) <= kFarthest && std::abs(place.y) <= kFarthest && std::abs(place.z) <= kFarthest;
}
bool IsPlace(const std::vector<float>& numbers) {
    return numbers.size() >= 3 && IsPlace(Vec3(numbers[0], numbers[1], numbers[2]));
}
namespace {

// Walks the layers from the bottom until the item's own is found.
template <class Factor, class FactorOf, class AmountOf>
LayerPlace<Factor> FindLayer(int itemIndex, int layers, FactorOf factorOf, AmountOf amountOf) {
    for (int layer = 0; layer < layers; ++layer) {
        Factor factor = factorOf(layer, layers);
        int amount = amountOf(factor);
        // With layers of 9, 4 and 1 items, index 10 becomes 1 on the second layer. An index past
        // the top gets the default LayerPlace.
        if (itemIndex < amount) return {itemIndex, amount, factor};
        itemIndex -= amount;
    }
    return {};
}

}  // namespace

int RoundToInt(float value) {
    constexpr float kBeyond = 2147483648;  // the first that no int holds
    return value >= kBeyond ? std::numeric_limits<int>::max() : value < -kBeyond ? std::numeric_limits<int>::min() : int(std::nearbyint(value));
}

int GetAmount_Rect(float sizeX, float sizeY, bool fill) {
    int all = RoundToInt(sizeX) * RoundToInt(sizeY);
    // A hollow 5 by 4 rectangle has 20 - 3 * 2 = 14 items; a side of 2 or less leaves no inside to
    // remove.
    return fill ? all : all - RoundToInt(std::max(sizeX - 2, 0.0f)) * RoundToInt(std::max(sizeY - 2, 0.0f));
}

int GetAmount_Circle(int amount, int hideStart, int hideAmount, int hideReverse) {
    return Ring(amount, hideStart, hideAmount, hideReverse).CountVisible();
}

int GetFullAmount_Polygon(int vertices, int amountPerEdge) {
    // A corner is counted with one edge only: 4 vertices with 5 items per edge give 4 * 4 = 16.
    return amountPerEdge < 2 || vertices < 2 ? 0 : vertices * (amountPerEdge - 1);
}

int GetAmount_Polygon(int vertices, int amountPerEdge, int hideStart, int hideAmount, int hideReverse) {
    return Ring(GetFullAmount_Polygon(vertices, amountPerEdge), hideStart, hideAmount, hideReverse).CountVisible();
}

float RectPyramid_GetFactor(int layer, int layers) {
    // A single layer would divide by zero; it gets 0 and so shrinks to one item.
    return layers == 1 ? 0 : 1 - float(layer) / float(layers - 1);
}

std::pair<int, int> RectPyramid_GetLayerSize(float factor, float sizeX, float sizeY) {
    return {std::max(RoundToInt(factor * sizeX), 1), std::max(RoundToInt(factor * sizeY), 1)};
}

int GetAmount_RectPyramidByFactor(float factor, float sizeX, float sizeY, bool fill) {
    auto [columns, rows] = RectPyramid_GetLayerSize(factor, sizeX, sizeY);
    int inner = fill ? 0 : (std::max(columns, 2) - 2) * (std::max(rows, 2) - 2);
    return std::max(columns * rows - inner, 1);
}

int GetAmount_RectPyramid(int layers, float sizeX, float sizeY, bool fill) {
    std::int64_t sum = 0;
    for (int layer = 0; layer < layers; ++layer)
        sum += GetAmount_RectPyramidByFactor(RectPyramid_GetFactor(layer, layers), sizeX, sizeY, fill);
    return int(std::min<std::int64_t>(sum, std::numeric_limits<int>::max()));
}

LayerPlace<float> RectPyramid_GetItemInfo(int itemIndex, int layers, float sizeX, float sizeY, bool fill) {
    return FindLayer<float>(itemIndex, layers, RectPyramid_GetFactor, [&](float factor) {
        return GetAmount_RectPyramidByFactor(factor, sizeX, sizeY, fill);
    });
}

int RectPyramid_GetItemIndexOnLayer(int layers, float sizeX, float sizeY, bool fill, int itemIndex,
                                    float& layerFactor) {
    LayerPlace<float> place = RectPyramid_GetItemInfo(itemIndex, layers, sizeX, sizeY, fill);
    layerFactor = place.layerFactor;
    return place.indexOnLayer;
}

double CirclePyramid_GetFactor(int layer, int layers) {
    return layers == 1 ? 0 : 1 - double(layer) / double(layers - 1);
}

int GetAmountOnLayer_CirclePyramid(double factor, int floorAmount) {
    // The small addend keeps a product such as 5.9999999999 from being floored to 5. The top
    // layer, with factor 0, still gets one item.
    return std::max(1, int(std::floor(floorAmount * factor + 0.00000001)));
}

int GetAmount_CirclePyramid(int layers, int floorAmount) {
    int sum = 0;
    for (int layer = 0; layer < layers; ++layer)
        sum += GetAmountOnLayer_CirclePyramid(CirclePyramid_GetFactor(layer, layers), floorAmount);
    return sum;
}

LayerPlace<double> CirclePyramid_GetItemInfo(int itemIndex, int layers, int floorAmount) {
    return FindLayer<double>(itemIndex, layers, CirclePyramid_GetFactor, [&](double factor) {
        return GetAmountOnLayer_CirclePyramid(factor, floorAmount);
    });
}

Vec3 Polygon_GetLocalPosition(int index, int vertices, int amountPerEdge, float space) {
    constexpr float kPi = 3.14159274f, kHalfPi = 1.57079637f;
    int perEdge = amountPerEdge - 1;  // the far corner belongs to the next edge
    // This also turns away an amountPerEdge of 1 before anything is divided by perEdge.
    if (index < 0 || index >= vertices * perEdge) {
        Log::Error("Index must be in range [0, " + std::to_string(vertices * perEdge - 1) + "]");
        return Vec3(0);
    }
    // Radius of the circle through the corners, from the edge length: a square with perEdge 2 and
    // space 1 gives 2 / (2 * sin 45 degrees) = 1.414.
    float radius = perEdge * space / (2 * std::sin(kPi / vertices));
    int edge = index / perEdge;
    float along = Clamp01(float(index % perEdge) / perEdge);
    auto corner = [&](int number) {
        float angle = 2 * kPi / vertices * number + kHalfPi;
        return Vec3(radius * std::cos(angle), 0, radius * std::sin(angle));
    };
    Vec3 from = corner(edge), to = corner((edge + 1) % vertices);
    return from + along * (to - from);
}

std::pair<int, int> GetCell(int index, int columns, int rows, bool fill) {
    if (fill || columns <= 2 || rows <= 2) return {index % columns, index / columns};
    if (index < columns) return {index, 0};
    int beside = index - columns;  // the rows between first and last hold two items each
    int row = 1 + beside / 2;
    // In a hollow 5 by 4 grid, index 7 has beside 2 and so row 2, column 0. Index 9 has beside 4,
    // which reaches the last row, and becomes column 0 there.
    if (row < rows - 1) return {beside % 2 ? columns - 1 : 0, row};
    return {beside - 2 * (rows - 2), rows - 1};
}

}  // namespace GroupDataService
}  // namespace talmo
