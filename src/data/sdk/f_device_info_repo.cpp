/*
 * Answers questions about the device and the build from build constants, system calls, files under
 * /sys and the environment. Only the device id is stored; the other answers that come from the
 * system are read again at each call. Where a source is silent there is a fallback: the machine
 * type for the model, "en" for the language, the device's memory for that of the graphics.
 */
#include "data/sdk/f_device_info_repo.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

#include "data/ids/build_constant.h"
#include "engine/core/codec.h"
#include "engine/core/files.h"
#include "foundation/text/characters.h"

namespace talmo::FDeviceInfoRepo {

namespace {
struct LanguageName {
    std::string_view iso, name;
};
constexpr LanguageName kLanguages[] = {
    {"ar", "Arabic"},     {"de", "German"},     {"en", "English"},    {"es", "Spanish"},  {"fr", "French"},
    {"hi", "Hindi"},      {"id", "Indonesian"}, {"it", "Italian"},    {"ja", "Japanese"}, {"ko", "Korean"},
    {"nl", "Dutch"},      {"pl", "Polish"},     {"pt", "Portuguese"}, {"ru", "Russian"},  {"th", "Thai"},
    {"tr", "Turkish"},    {"uk", "Ukrainian"},  {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

utsname System() {
    // Zeroed first, so that all names are empty texts should uname fail.
    utsname system{};
    uname(&system);
    return system;
}
}  // namespace

std::string PackageName() { return std::string(BuildConstant::PackageName); }
std::string Platform() { return "android"; }
std::string AppVersion() { return std::string(BuildConstant::AppVersion); }

std::string DeviceId() {
    constexpr std::string_view key = "Device_Id";
    std::string id = Preferences::GetText(key);
    // The id is flushed as soon as it is made. If the app ended before it was written, the next
    // start would make another one and the device would look like a new one.
    if (id.empty()) {
        id = Codec::NewGuid();
        Preferences::SetText(key, id);
        Preferences::Flush();
    }
    return id;
}

std::string DeviceName() { return System().nodename; }

std::string DeviceModel() {
    // The file's text ends in a line break, which Trim removes. A missing file and a blank one
    // both lead to the machine type.
    const std::string model(Trim(Files::Read("/sys/devices/virtual/dmi/id/product_name").value_or("")));
    return model.empty() ? System().machine : model;
}

std::string DeviceOs() {
    const utsname system = System();
    return std::string(system.sysname) + ' ' + system.release;
}

std::string LanguageIso() {
    // In the order of precedence that POSIX gives them. The first one that is set and not empty
    // decides alone: "de_DE.UTF-8" gives "de", while "C" gives "en" even if LANG names a language.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;
        const std::string iso = std::string(value).substr(0, 2);
        return std::islower(static_cast<unsigned char>(iso[0])) ? iso : "en";  // "C" is no language
    }
    return "en";
}

std::string Language() {
    const std::string iso = LanguageIso();
    for (const LanguageName& language : kLanguages)
        if (language.iso == iso) return std::string(language.name);
    return "Unknown";
}

// Widened to 64 bits before the multiplication, since the bytes wouldn't fit into 32. 2097152
// pages of 4096 bytes are 8589934592 bytes, and shifted by 20 that makes 8192 MB.
int DeviceMemory() { return int(std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20); }

// A graphics card tells its own memory; all others use the device's.
int GraphicsMemory() {
    // With an error code given, a missing directory yields an empty loop instead of an exception.
    std::error_code none;
    std::int64_t most = 0;
    for (const auto& card : std::filesystem::directory_iterator("/sys/class/drm", none)) {
        std::int64_t bytes = 0;
        // Entries without this file leave the count at 0 and so never win. With several cards the
        // largest one counts.
        std::ifstream(card.path() / "device/mem_info_vram_total") >> bytes;
        most = std::max(most, bytes);
    }
    return most ? int(most >> 20) : DeviceMemory();
}

}  // namespace talmo::FDeviceInfoRepo
