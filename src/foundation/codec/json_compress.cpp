/*
 * Packs and unpacks JSON text, with the four public functions all passing through Guarded. They
 * differ only in the conversion they hand over and in whether a failure is logged.
 */
#include "foundation/codec/json_compress.h"

#include <exception>
#include <stdexcept>

#include "engine/core/codec.h"
#include "engine/core/log.h"

namespace talmo {
namespace {

std::string Pack(std::string_view text) { return Codec::Base64(Codec::Gzip(text)); }

// Undoes Pack in reverse order. Each failed stage throws its own message, which Guarded can log.
std::string Unpack(std::string_view packed) {
    auto bytes = Codec::FromBase64(packed);
    if (!bytes) throw std::runtime_error("The compressed JSON is not Base64 text");
    auto text = Codec::Gunzip(*bytes);
    if (!text) throw std::runtime_error("The compressed JSON is damaged");
    if (text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);  // a byte-order mark
    // Moving avoids a copy of the text, which returning the optional's content would otherwise
    // make.
    return std::move(*text);
}

// An empty result can mean empty input or a failure, so callers cannot tell these apart from it.
std::string Guarded(std::string (*convert)(std::string_view), std::string_view text, bool log) {
    if (text.empty()) return "";
    try {
        return convert(text);
    } catch (const std::exception& error) {
        if (log) Log::Error(error.what());
        return "";
    }
}

}  // namespace

std::string JsonCompress::Compress(std::string_view text) { return Guarded(Pack, text, true); }
std::string JsonCompress::Decompress(std::string_view packed) { return Guarded(Unpack, packed, true); }
std::string JsonCompressing::Compressing(std::string_view text) { return Guarded(Pack, text, false); }
std::string JsonCompressing::Decompressing(std::string_view packed) { return Guarded(Unpack, packed, false); }

}  // namespace talmo
