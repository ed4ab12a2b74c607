#pragma once
// Packing and digests. Failures give nothing, never an exception.
#include <optional>
#include <string>
#include <string_view>

namespace talmo::Codec {

std::string Gzip(std::string_view bytes);
std::optional<std::string> Gunzip(std::string_view bytes, std::size_t maxSize = 256u << 20);
std::string Base64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);
std::string Md5Hex(std::string_view bytes);   // lower case
std::string Sha1Hex(std::string_view bytes);
bool IsSignedBy(std::string_view publicKey, std::string_view text, std::string_view signature);  // Ed25519, 32 bytes
std::string UrlPath(std::string_view path);   // "a b/c" gives "a%20b/c"
std::string UrlValue(std::string_view value); // of a query: "a/b&c" gives "a%2Fb%26c"
std::string RandomBytes(std::size_t count);   // from the system's secure source
std::string NewGuid();                        // "8-4-4-4-12" lower case

}  // namespace talmo::Codec
