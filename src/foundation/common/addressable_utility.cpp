/*
 * Writes byte counts and download progress as short text for display.
 */
#include "foundation/common/addressable_utility.h"

#include <cmath>
#include <cstdio>

#include "engine/core/assets.h"

namespace talmo {
namespace {

// Halves are rounded away from zero.
std::string Fixed(double number, int decimals) {
    const double scale = std::pow(10, decimals);
    char text[64];
    // Rounding before printing makes 2.5 come out as 3, where printf alone would choose the even
    // 2.
    std::snprintf(text, sizeof text, "%.*f", decimals, std::round(number * scale) / scale);
    return text;
}

}  // namespace

std::string AddressableUtility::GetSizeStr(std::int64_t bytes) {
    if (bytes <= 0) return "0B";
    const double number = float(bytes);
    // The unit is chosen before rounding, so 1048575 bytes, one short of a MB, read "1024 KB".
    if (bytes < KB) return Fixed(number, 0) + " B";
    if (bytes < MB) return Fixed(number / KB, 0) + " KB";
    if (bytes < GB) return Fixed(number / MB, 1) + " MB";
    return Fixed(number / GB, 2) + " GB";
}

std::string AddressableUtility::GetProgressStr(const AssetDownload& download) {
    return GetSizeStr(download.downloadedBytes) + '/' + GetSizeStr(download.totalBytes) + " (" +
           Fixed(download.progress * 100, 0) + "%)";
}

}  // namespace talmo
