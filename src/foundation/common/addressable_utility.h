#pragma once
#include <cstdint>
#include <string>

namespace talmo {

class AssetDownload;

namespace AddressableUtility {

inline constexpr std::int64_t KB = 1024, MB = 1024 * KB, GB = 1024 * MB;

std::string GetSizeStr(std::int64_t bytes);                 // "0B", "512 B", "3 KB", "1.5 MB", "2.00 GB"
std::string GetProgressStr(const AssetDownload& download);  // "1.5 MB/3.0 MB (50%)"

}  // namespace AddressableUtility
}  // namespace talmo
