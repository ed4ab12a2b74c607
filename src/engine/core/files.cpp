/*
 * Reads and replaces whole files through POSIX calls and settles which folders the game works in.
 * The content and baked folders are looked up once and then stay as they are. The data folder
 * begins as a temporary one, made when first asked for, until SetDataFolder puts another in its
 * place; ClaimDataFolder locks whichever is current at that moment.
 */
#include "engine/core/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/core/log.h"

namespace fs = std::filesystem;

namespace talmo::Files {
namespace {

class Descriptor {
public:
    Descriptor(const fs::path& file, int flags) : number_(::open(file.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~Descriptor() { Close(); }
    Descriptor(const Descriptor&) = delete;
    explicit operator bool() const { return number_ >= 0; }
    int Number() const { return number_; }
    // The number becomes -1 before the result is known, so the destructor never closes it a second
    // time. Replace calls this itself because closing can still report a failed write.
    bool Close() { return number_ < 0 || ::close(std::exchange(number_, -1)) == 0; }

private:
    int number_;
};

// The system may take only part of the content: of 10 bytes with 4 written, the last 6 go into the
// next turn.
bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(written);
    }
    return true;
}

// Writers of the same file take turns, since they share its temporary file.
std::mutex& TurnOf(const fs::path& file) {
    // Never deleted, so a write during the end of the process still finds its mutex. Two files may
    // share one of the 64, which only makes them wait for each other.
    static std::mutex* turns = new std::mutex[64];
    return turns[fs::hash_value(file) % 64];
}

fs::path ProgramFolder() {
    std::error_code error;
    fs::path program = fs::read_symlink("/proc/self/exe", error);
    return error ? fs::current_path() : program.parent_path();
}

fs::path FindContent() {
    // From /opt/game/bin this tries content in /opt/game/bin, /opt/game and /opt, and stops before
    // the root itself. The program's place wins over the current folder.
    for (const fs::path& start : {ProgramFolder(), fs::current_path()})
        for (fs::path folder = start; folder.has_relative_path(); folder = folder.parent_path())
            if (fs::is_directory(folder / "content")) return folder / "content";
    return "content";
}

struct Data {
    fs::path folder;
    // The process that made the folder, or 0 when it is not ours to remove. A forked child has
    // another number and so leaves its parent's folder alone.
    pid_t temporaryOf = 0;

    ~Data() {
        std::error_code ignored;
        if (temporaryOf == ::getpid()) fs::remove_all(folder, ignored);
    }
};

Data& TheData() {
    static Data data;
    return data;
}

}  // namespace

std::optional<std::string> Read(const fs::path& file) {
    Descriptor input(file, O_RDONLY);
    struct stat info{};
    if (!input || ::fstat(input.Number(), &info) != 0 || !S_ISREG(info.st_mode)) return std::nullopt;
    // The size is an upper limit: what is appended meanwhile is left out, and a file that shrinks
    // ends the loop early and is cut to what came.
    std::string content(info.st_size, '\0');
    std::size_t filled = 0;
    while (filled < content.size()) {
        const ssize_t got = ::read(input.Number(), content.data() + filled, content.size() - filled);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return std::nullopt;
        if (got == 0) break;
        filled += got;
    }
    content.resize(filled);
    return content;
}

bool Replace(const fs::path& file, std::string_view content, bool waitForDisk) {
    std::lock_guard turn(TurnOf(file));
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    fs::path temporary = file;
    temporary += ".tmp";
    Descriptor output(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    // The order matters: the content must be on disk before the rename makes it visible, or a loss
    // of power could leave the new name with half the content.
    const bool written = output && WriteAll(output.Number(), content) &&
        (!waitForDisk || ::fsync(output.Number()) == 0) && output.Close() &&
        ::rename(temporary.c_str(), file.c_str()) == 0;
    if (!written) {
        // Taken before unlink, which may overwrite errno.
        const std::string why = std::strerror(errno);
        ::unlink(temporary.c_str());
        Log::Error("Cannot write " + file.string() + ": " + why);
        return false;
    }
    if (waitForDisk) {
        Descriptor folder(file.parent_path(), O_RDONLY | O_DIRECTORY);
        if (folder) ::fsync(folder.Number());  // the rename itself
    }
    return true;
}

const fs::path& ContentFolder() {
    static const fs::path folder = FindContent();
    return folder;
}

const fs::path& BakedFolder() {
    static const fs::path folder = ProgramFolder() / "baked";
    return folder;
}

const fs::path& DataFolder() {
    Data& data = TheData();
    if (data.folder.empty()) {
        std::string folder = (fs::temp_directory_path() / "talmo-XXXXXX").string();
        if (!::mkdtemp(folder.data())) throw std::runtime_error("No room for temporary files at " + folder);
        data.folder = folder;
        data.temporaryOf = ::getpid();
    }
    return data.folder;
}

void SetDataFolder(fs::path folder) {
    Data& data = TheData();
    std::error_code ignored;
    if (data.temporaryOf == ::getpid()) fs::remove_all(data.folder, ignored);
    // Cleared before the new path is set, so that the player's own folder is never removed at
    // exit.
    data.temporaryOf = 0;
    data.folder = fs::absolute(std::move(folder));
    fs::create_directories(data.folder, ignored);
    // Better not to play at all than to lose at the end what was earned.
    if (::access((data.folder / ".").c_str(), W_OK) != 0)
        throw std::runtime_error("Cannot save in " + data.folder.string() + ": " + std::strerror(errno));
    Preferences::Reload();
}

bool ClaimDataFolder() {
    // Never closed: the system gives it back with the process, however that ends.
    const int file = ::open((DataFolder() / "in-use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Only a lock held elsewhere gives false; any other failure counts as claimed. A second call
    // in this process opens the file anew and would be refused too.
    return file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace talmo::Files
