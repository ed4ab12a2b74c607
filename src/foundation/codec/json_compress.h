#pragma once
// Compressed JSON: the text packed with gzip and written as Base64. Nothing packs to nothing, and whatever
// cannot be packed or unpacked gives the empty text.
#include <string>
#include <string_view>

namespace talmo {

// Tells the error log what went wrong.
namespace JsonCompress {
std::string Compress(std::string_view text);
std::string Decompress(std::string_view packed);
}  // namespace JsonCompress

// Keeps quiet about it.
namespace JsonCompressing {
std::string Compressing(std::string_view text);
std::string Decompressing(std::string_view packed);
}  // namespace JsonCompressing

}  // namespace talmo
