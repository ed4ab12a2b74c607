#include <fcntl.h>
#include <openssl/evp.h>
#include <unistd.h>

#include <mutex>

#include "engine/core/codec.h"
#include "engine/core/files.h"
#include "engine/core/log.h"
#include "engine/core/threads.h"

namespace fs = std::filesystem;

namespace talmo {
namespace {

// A file: the number of the save, nonce, tag, then the encrypted "key\0text". The number and the file's name are
// signed with it, so that one value can't be passed off as another.
constexpr std::size_t kKeySize = 32, kNumberSize = 8, kNonceSize = 12, kTagSize = 16;

unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<unsigned char*>(const_cast<char*>(text.data()));
}

fs::path With(fs::path file, const char* ending) { return file += ending; }

// A key's file: the key and its check sum. One cut off after the key is still good.
std::string WithSum(const std::string& key) { return key + Codec::Sha1Hex(key); }

std::optional<std::string> ReadKey(const fs::path& file) {
    const std::string text = Files::Read(file).value_or("");
    const std::string key = text.substr(0, kKeySize);
    return key.size() == kKeySize && WithSum(key).starts_with(text) ? std::optional(key) : std::nullopt;
}

// There is none in it, and never will be: it is missing, or reads as something else.
bool HoldsNoKey(const fs::path& file) {
    std::error_code error;
    return Files::Read(file) || (!fs::exists(file, error) && !error);
}

// What was stored under a lost key is moved away, never written over, and the player can save again.
bool PutAsideWhatIsLost() {
    std::error_code error;
    const fs::path& folder = Files::DataFolder();
    fs::path aside;
    for (int number = 1; aside.empty() || fs::exists(aside, error); ++number)
        aside = folder / ("lost-" + std::to_string(number));
    for (const char* name : {"store", "device.key", "device.key.copy"}) {
        if (!fs::exists(folder / name, error)) continue;
        fs::create_directories(aside, error);
        fs::rename(folder / name, aside / name, error);
        if (error) return false;
        Log::Error("Without its key it can't be read: " + (aside / name).string());
    }
    return true;
}

// Made at first use and kept twice, since all that is stored hangs on it. Nothing when it is there but the device
// doesn't give it out: a new one would lose all that was stored.
std::optional<std::string> DeviceKey() {
    static std::mutex mutex;
    static fs::path readFrom;
    static std::string key;
    std::lock_guard lock(mutex);
    const fs::path file = Files::DataFolder() / "device.key", copy = With(file, ".copy");
    std::error_code error;
    if (readFrom == file && fs::exists(file, error)) return key;
    std::optional<std::string> found = ReadKey(file);
    if (!found) found = ReadKey(copy);
    const bool isNew = !found && HoldsNoKey(file) && HoldsNoKey(copy) && PutAsideWhatIsLost();
    if (isNew) found = Codec::RandomBytes(kKeySize);
    auto keep = [&](const fs::path& place) {
        return Files::Read(place) == WithSum(*found) || Files::Replace(place, WithSum(*found));
    };
    if (!found || (!keep(file) && isNew)) {
        Log::Error("The key of the encrypted store can't be used: " + file.string());
        return std::nullopt;
    }
    keep(copy);
    readFrom = file;
    key = *found;
    return key;
}

struct Cipher {
    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    ~Cipher() { EVP_CIPHER_CTX_free(context); }
};

std::string Encrypt(std::string_view plain, std::string_view key, std::string_view label) {
    const std::string nonce = Codec::RandomBytes(kNonceSize);
    std::string sealed(kNonceSize + kTagSize + plain.size(), '\0');
    nonce.copy(sealed.data(), kNonceSize);
    Cipher cipher;
    int size = 0;
    const bool done = EVP_EncryptInit_ex(cipher.context, EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
        EVP_EncryptUpdate(cipher.context, nullptr, &size, Bytes(label), int(label.size())) &&
        EVP_EncryptUpdate(cipher.context, Bytes(sealed) + kNonceSize + kTagSize, &size, Bytes(plain), int(plain.size())) &&
        EVP_EncryptFinal_ex(cipher.context, Bytes(sealed) + sealed.size(), &size) &&
        EVP_CIPHER_CTX_ctrl(cipher.context, EVP_CTRL_GCM_GET_TAG, kTagSize, Bytes(sealed) + kNonceSize);
    if (!done) throw std::runtime_error("The encryption library failed");
    return sealed;
}

std::optional<std::string> Decrypt(std::string_view sealed, std::string_view key, std::string_view label) {
    if (sealed.size() < kNonceSize + kTagSize) return std::nullopt;
    const std::string_view nonce = sealed.substr(0, kNonceSize), tag = sealed.substr(kNonceSize, kTagSize);
    const std::string_view body = sealed.substr(kNonceSize + kTagSize);
    std::string plain(body.size(), '\0');
    Cipher cipher;
    int size = 0;
    const bool done = EVP_DecryptInit_ex(cipher.context, EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
        EVP_DecryptUpdate(cipher.context, nullptr, &size, Bytes(label), int(label.size())) &&
        EVP_DecryptUpdate(cipher.context, Bytes(plain), &size, Bytes(body), int(body.size())) &&
        EVP_CIPHER_CTX_ctrl(cipher.context, EVP_CTRL_GCM_SET_TAG, kTagSize, Bytes(tag)) &&
        EVP_DecryptFinal_ex(cipher.context, Bytes(plain) + plain.size(), &size) > 0;
    return done ? std::optional(std::move(plain)) : std::nullopt;
}

struct Entry {
    std::uint64_t number = 0;
    std::string key, text;
};

std::string NumberBytes(std::uint64_t number) { return {reinterpret_cast<const char*>(&number), kNumberSize}; }

std::optional<Entry> ReadEntry(const fs::path& file, std::string_view deviceKey, std::string_view label) {
    const std::string sealed = Files::Read(file).value_or("");
    if (sealed.size() < kNumberSize) return std::nullopt;
    const std::string number = sealed.substr(0, kNumberSize);
    const auto plain = Decrypt(std::string_view(sealed).substr(kNumberSize), deviceKey, number + std::string(label));
    const std::size_t end = plain ? plain->find('\0') : std::string::npos;
    if (end == std::string::npos) return std::nullopt;
    Entry entry{0, plain->substr(0, end), plain->substr(end + 1)};
    std::memcpy(&entry.number, number.data(), kNumberSize);
    return entry;
}

// The main thread saves into two files by turns, in place: replacing a file by a new one may wait for the disk for
// many milliseconds. A save that is cut short leaves the other file, and since the number is written last, the
// next save takes the damaged file again.
class Slot {
public:
    Slot(const fs::path& file, std::string_view deviceKey, std::string_view label)
        : descriptor_(::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
        if (descriptor_ < 0 || ::pread(descriptor_, &number_, kNumberSize, 0) != kNumberSize) number_ = 0;
        if (number_ < kManySaves) return;
        // Damage, unless it is signed. A number near its limit would leave none for the saves to come.
        const auto entry = ReadEntry(file, deviceKey, label);
        number_ = entry ? entry->number : 0;
    }
    ~Slot() {
        if (descriptor_ >= 0) ::close(descriptor_);
    }
    Slot(const Slot&) = delete;
    std::uint64_t Number() const { return number_; }
    bool Write(std::string_view sealed) {
        return WriteAt(kNumberSize, sealed.substr(kNumberSize)) && ::ftruncate(descriptor_, sealed.size()) == 0 &&
            WriteAt(0, sealed.substr(0, kNumberSize));
    }

private:
    static constexpr std::uint64_t kManySaves = 1ull << 32;

    bool WriteAt(off_t place, std::string_view bytes) {
        while (!bytes.empty()) {
            const ssize_t written = ::pwrite(descriptor_, bytes.data(), bytes.size(), place);
            if (written < 0 && errno == EINTR) continue;
            if (written <= 0) return false;
            bytes.remove_prefix(written);
            place += written;
        }
        return true;
    }

    int descriptor_;
    std::uint64_t number_ = 0;
};

constexpr const char* kOther = ".other";

// The newest save that can be read.
std::optional<Entry> Newest(const fs::path& file, std::string_view deviceKey, std::string_view label) {
    std::optional<Entry> newest;
    for (const char* ending : {"", kOther, ".copy"}) {
        auto entry = ReadEntry(With(file, ending), deviceKey, label);
        if (entry && (!newest || entry->number > newest->number)) newest = std::move(entry);
    }
    return newest;
}

// Second copies, written by a worker that waits for the disk, which the main thread must not do.
class Copies {
public:
    void Write(const fs::path& file, std::string sealed) {
        std::lock_guard lock(mutex_);
        const bool queued = waiting_.contains(file);
        waiting_[file] = std::move(sealed);
        if (!queued) Workers::Run([this, file] { WriteNow(file); });
    }
    void Delete(const fs::path& file) {
        std::scoped_lock lock(writing_, mutex_);
        waiting_.erase(file);
        std::error_code ignored;
        fs::remove(With(file, ".copy"), ignored);
    }

private:
    void WriteNow(const fs::path& file) {
        std::lock_guard writing(writing_);
        std::string sealed;
        {
            std::lock_guard lock(mutex_);
            const auto found = waiting_.find(file);
            if (found == waiting_.end()) return;
            sealed = std::move(found->second);
            waiting_.erase(found);
        }
        Files::Replace(With(file, ".copy"), sealed);
    }

    std::mutex writing_;  // held while the disk is at work; only a deletion waits for it
    std::mutex mutex_;
    std::map<fs::path, std::string> waiting_;
};

Copies& TheCopies() {
    static Copies& copies = *new Copies;
    return copies;
}

}  // namespace

SecureStore::SecureStore(std::string name) : name_(std::move(name)) {}

fs::path SecureStore::Folder() const { return Files::DataFolder() / "store" / name_; }
fs::path SecureStore::FileOf(std::string_view key) const { return Folder() / Codec::Sha1Hex(key); }

std::optional<std::string> SecureStore::Get(std::string_view key) {
    if (!Has(key)) return std::nullopt;
    const auto deviceKey = DeviceKey();
    if (!deviceKey) return std::nullopt;
    const fs::path file = FileOf(key);
    auto entry = Newest(file, *deviceKey, name_ + '/' + file.filename().string());
    if (entry) return std::move(entry->text);
    Log::Error("A stored text is damaged: " + std::string(key));
    return std::nullopt;
}

bool SecureStore::Has(std::string_view key) {
    std::error_code ignored;
    const fs::path file = FileOf(key);
    return fs::exists(file, ignored) || fs::exists(With(file, ".copy"), ignored);
}

bool SecureStore::Set(std::string_view key, std::string_view text) {
    const auto deviceKey = DeviceKey();
    if (!deviceKey) return false;
    const fs::path file = FileOf(key);
    std::string plain(key);
    plain += '\0';
    plain += text;

    static std::mutex turns;
    std::lock_guard turn(turns);
    std::error_code ignored;
    fs::create_directories(Folder(), ignored);
    // The copy's number counts too: it may be all that a loss of power has left, and must not outrank this save.
    const std::string label = name_ + '/' + file.filename().string();
    Slot first(file, *deviceKey, label), second(With(file, kOther), *deviceKey, label);
    Slot copy(With(file, ".copy"), *deviceKey, label);
    const std::string number = NumberBytes(std::max({first.Number(), second.Number(), copy.Number()}) + 1);
    std::string sealed = number + Encrypt(plain, *deviceKey, number + label);
    if (!(first.Number() <= second.Number() ? first : second).Write(sealed)) {
        Log::Error("Cannot write " + file.string() + ": " + std::strerror(errno));
        return false;
    }
    TheCopies().Write(file, std::move(sealed));
    return true;
}

bool SecureStore::Delete(std::string_view key) {
    const fs::path file = FileOf(key);
    TheCopies().Delete(file);
    std::error_code error, otherError;
    fs::remove(file, error);
    fs::remove(With(file, kOther), otherError);
    return !error && !otherError;
}

std::vector<std::string> SecureStore::Keys() {
    std::vector<std::string> keys;
    const auto deviceKey = DeviceKey();
    std::error_code error;
    for (const auto& item : fs::directory_iterator(Folder(), error)) {
        if (!deviceKey || item.path().has_extension()) continue;
        if (auto entry = Newest(item.path(), *deviceKey, name_ + '/' + item.path().filename().string()))
            keys.push_back(std::move(entry->key));
    }
    std::sort(keys.begin(), keys.end());
    return keys;
}

}  // namespace talmo
