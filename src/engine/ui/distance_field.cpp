#include "engine/ui/distance_field.h"

#include <algorithm>
#include <cmath>

namespace talmo {
namespace {

constexpr float kFar = 1e12f;

// Squared distances along one line to the nearest of its seeds: the lower envelope of parabolas.
void Spread(float* line, int count, int step, std::vector<int>& roots, std::vector<float>& borders,
            std::vector<float>& seeds) {
    for (int i = 0; i < count; ++i) seeds[i] = line[i * step];
    int last = 0;
    roots[0] = 0;
    borders[0] = -kFar;
    borders[1] = kFar;
    for (int i = 1; i < count; ++i) {
        float border;
        do {
            const int root = roots[last];
            border = (seeds[i] - seeds[root] + float(i * i - root * root)) / float(2 * (i - root));
        } while (border <= borders[last] && --last >= 0);
        ++last;
        roots[last] = i;
        borders[last] = border;
        borders[last + 1] = kFar;
    }
    for (int i = 0, k = 0; i < count; ++i) {
        while (borders[k + 1] < float(i)) ++k;
        const int away = i - roots[k];
        line[i * step] = seeds[roots[k]] + float(away * away);
    }
}

void SpreadBothWays(std::vector<float>& grid, int width, int height) {
    const int longest = std::max(width, height);
    std::vector<int> roots(longest);
    std::vector<float> borders(longest + 1), seeds(longest);
    for (int x = 0; x < width; ++x) Spread(&grid[x], height, width, roots, borders, seeds);
    for (int y = 0; y < height; ++y) Spread(&grid[y * width], width, 1, roots, borders, seeds);
}

}  // namespace

Distances Distances::FromCoverage(const Coverage& coverage, int reach) {
    constexpr int finer = Coverage::kFiner;
    Distances result;
    if (coverage.width == 0 || coverage.height == 0) return result;

    // Room for the reach on all sides, and whole final pixels.
    const int room = reach * finer;
    result.width = (coverage.width + 2 * room + finer - 1) / finer;
    result.height = (coverage.height + 2 * room + finer - 1) / finer;
    result.left = float(coverage.left - room) / finer;
    result.top = float(coverage.top + room) / finer;
    const int width = result.width * finer, height = result.height * finer;

    // A pixel that is covered in part lies that much nearer to the outline.
    std::vector<float> outside(std::size_t(width) * height, kFar), inside(outside.size(), 0);
    for (int y = 0; y < coverage.height; ++y)
        for (int x = 0; x < coverage.width; ++x) {
            const float covered = coverage.values[std::size_t(y) * coverage.width + x] / 255.0f;
            const std::size_t at = std::size_t(y + room) * width + x + room;
            if (covered <= 0) continue;
            const float toOutline = 0.5f - covered;
            outside[at] = covered >= 1 ? 0 : toOutline > 0 ? toOutline * toOutline : 0;
            inside[at] = covered >= 1 ? kFar : toOutline < 0 ? toOutline * toOutline : 0;
        }
    SpreadBothWays(outside, width, height);
    SpreadBothWays(inside, width, height);

    result.values.resize(std::size_t(result.width) * result.height);
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x) {
            float sum = 0;
            for (int dy = 0; dy < finer; ++dy)
                for (int dx = 0; dx < finer; ++dx) {
                    const std::size_t at = std::size_t(y * finer + dy) * width + x * finer + dx;
                    sum += std::sqrt(inside[at]) - std::sqrt(outside[at]);
                }
            const float distance = sum / float(finer * finer * finer);  // in final pixels
            const float share = 0.5f + distance / float(2 * reach);
            result.values[std::size_t(y) * result.width + x] =
                std::uint8_t(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f);
        }
    return result;
}

}  // namespace talmo
