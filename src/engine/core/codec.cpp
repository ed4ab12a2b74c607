/*
 * Packs, digests, checks and escapes byte strings, with zlib and OpenSSL for the heavy work and
 * small loops for hex, Base64 decoding and URLs. The functions keep no state between calls and
 * share only a constant Base64 table. Input that cannot be unpacked or decoded gives an empty
 * optional, and a signature that does not fit gives false. A packer that cannot be set up or a
 * lack of random bytes throws.
 */
#include "engine/core/codec.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <stdexcept>

namespace talmo::Codec {
namespace {

constexpr int kGzip = 15 + 16;  // largest window, gzip's own frame

std::string Hex(std::string_view bytes) {
    static constexpr char kDigits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (unsigned char byte : bytes) {
        text += kDigits[byte >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

std::string DigestHex(std::string_view bytes, const EVP_MD* kind) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), &size, kind, nullptr);
    digest.resize(size);
    return Hex(digest);
}

// Both libraries want pointers to unsigned bytes, partly without const even for what they only
// read. Gzip, Base64 and RandomBytes also use this for output, which is fine as those strings are
// their own and already have their full size.
Bytef* Input(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }

// The last four bytes tell how long the text is, or should: nothing packs tighter than a thousandth.
std::size_t StatedSize(std::string_view bytes) {
    // The length is stored lowest byte first, so the loop reads from the end: 10 27 00 00 gives
    // 0x2710, or 10000. It only sets the first buffer size in Gunzip, so a wrong value costs time
    // or memory but not the result.
    std::uint32_t size = 0;
    for (std::size_t i = 0; i < 4 && i < bytes.size(); ++i) size = size << 8 | std::uint8_t(bytes[bytes.size() - 1 - i]);
    return std::clamp<std::size_t>(size, 1024, bytes.size() * 1032 + 1024);
}

// What each character adds to its group of four, by its place in it.
constexpr std::uint32_t kNoBase64 = 1u << 24;
// 'B' stands for 1, so it adds 1 << 18 at place 0 and 1 at place 3. Other characters add bit 24,
// which lies above the 24 bits of a proper group.
constexpr auto kBase64Values = [] {
    constexpr std::string_view kAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::array<std::array<std::uint32_t, 256>, 4> values{};
    for (int place = 0; place < 4; ++place) {
        values[place].fill(kNoBase64);
        for (std::uint32_t i = 0; i < 64; ++i) values[place][std::uint8_t(kAlphabet[i])] = i << (18 - 6 * place);
    }
    return values;
}();

std::optional<std::string> FromPlainBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    if (text.empty()) return "";
    // "TQ==" has two signs of padding: 'T' is 19 and 'Q' is 16, which makes the group 0x4D0000,
    // and without its last two bytes "M" remains.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;

    std::string bytes(text.size() / 4 * 3, '\0');
    // Gathers all groups, so that one test after the loop finds a wrong character anywhere.
    std::uint32_t faults = 0;
    auto* out = reinterpret_cast<std::uint8_t*>(bytes.data());
    auto decode = [&](const char* in) {
        std::uint32_t group = 0;
        for (int place = 0; place < 4; ++place) group |= kBase64Values[place][std::uint8_t(in[place])];
        faults |= group;
        *out++ = std::uint8_t(group >> 16);
        *out++ = std::uint8_t(group >> 8);
        *out++ = std::uint8_t(group);
    };
    // The last group is decoded apart, with 'A', which counts as 0, in place of the padding. A '='
    // anywhere else meets the table and counts as a fault.
    const char* last = text.data() + text.size() - 4;
    for (const char* in = text.data(); in < last; in += 4) decode(in);
    char end[4];
    for (std::size_t i = 0; i < 4; ++i) end[i] = i < 4 - padding ? last[i] : 'A';
    decode(end);
    if (faults & kNoBase64) return std::nullopt;
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace

std::string Gzip(std::string_view bytes) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzip, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // The bound covers the worst case, so a single call with Z_FINISH packs everything; it must be
    // asked after the set-up, on which it depends.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = Input(bytes);
    stream.avail_in = uInt(bytes.size());
    stream.next_out = Input(packed);
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Gunzip(std::string_view bytes, std::size_t maxSize) {
    z_stream stream{};
    if (inflateInit2(&stream, kGzip) != Z_OK) return std::nullopt;
    stream.next_in = Input(bytes);
    stream.avail_in = uInt(bytes.size());
    std::string unpacked;
    int state = Z_OK;
    while (state == Z_OK) {
        const std::size_t before = unpacked.size();
        // Stops with the state still Z_OK, so a text that would outgrow maxSize gives nothing
        // instead of a cut text.
        if (before >= maxSize) break;
        // Starts from the stated size and then doubles: with a first size of 1024 and a limit of
        // 5000, a long text gets 1024, 2048, 4096 and 5000 bytes.
        unpacked.resize(std::min(maxSize, std::max<std::size_t>(before * 2, before ? 0 : StatedSize(bytes))));
        stream.next_out = Input(unpacked) + before;
        stream.avail_out = uInt(unpacked.size() - before);
        state = inflate(&stream, Z_NO_FLUSH);
        unpacked.resize(unpacked.size() - stream.avail_out);
        // A file may consist of several packed pieces.
        if (state == Z_STREAM_END && stream.avail_in > 0) state = inflateReset(&stream);
    }
    inflateEnd(&stream);
    return state == Z_STREAM_END ? std::optional(std::move(unpacked)) : std::nullopt;
}

std::string Base64(std::string_view bytes) {
    // EVP_EncodeBlock also writes a closing zero, hence the extra byte: 4 bytes of input need 8
    // characters and 1 more, and the resize drops the last.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    const int size = EVP_EncodeBlock(Input(text), Input(bytes), int(bytes.size()));
    text.resize(size);
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    // Text without white space is decoded without a copy. If nothing was erased below, a second
    // try would fail in the same way.
    if (auto bytes = FromPlainBase64(text)) return bytes;
    std::string plain(text);  // white space between the characters counts for nothing
    const auto blanks = std::erase_if(plain, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    return blanks > 0 ? FromPlainBase64(plain) : std::nullopt;
}

std::string Md5Hex(std::string_view bytes) { return DigestHex(bytes, EVP_md5()); }
std::string Sha1Hex(std::string_view bytes) { return DigestHex(bytes, EVP_sha1()); }

bool IsSignedBy(std::string_view publicKey, std::string_view text, std::string_view signature) {
    using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
    using Context = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;
    const Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Input(publicKey), publicKey.size()), &EVP_PKEY_free);
    const Context context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    // A key of the wrong length gives null and ends the check here. Ed25519 does its own hashing,
    // so no digest is named and the text goes in as a whole.
    return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), Input(signature), signature.size(), Input(text), text.size()) == 1;
}

static std::string Escaped(std::string_view text, std::string_view plainSigns) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    // Bytes must be unsigned here, or those from 0x80 up would give negative places in `digits`. A
    // '/' is 0x2F and becomes "%2F" unless it is among the plain signs.
    for (const unsigned char c : text) {
        if (std::isalnum(c) || plainSigns.find(char(c)) != std::string_view::npos) escaped += char(c);
        else escaped += {'%', digits[c >> 4], digits[c & 15]};
    }
    return escaped;
}
std::string UrlPath(std::string_view path) { return Escaped(path, "/-._~"); }
std::string UrlValue(std::string_view value) { return Escaped(value, "-._~"); }

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(Input(bytes), int(count)) != 1) throw std::runtime_error("The system gives no random bytes");
    return bytes;
}

std::string NewGuid() {
    std::string bytes = RandomBytes(16);
    bytes[6] = char((bytes[6] & 0x0f) | 0x40);  // marks it as a random one
    // The top two bits become 10, so the fourth group starts with 8, 9, a or b.
    bytes[8] = char((bytes[8] & 0x3f) | 0x80);
    std::string text = Hex(bytes);
    // Goes from back to front, so that a dash does not shift the places still to come.
    for (int at : {20, 16, 12, 8}) text.insert(at, 1, '-');
    return text;
}

}  // namespace talmo::Codec
