/*
 * Checks that what a game writes to disk outlives restarts, damage, lost keys and kills: plain
 * preferences, the sealed SecureStore, and the codecs beside them. A test of the Stores fixture
 * works in a fresh temporary folder, damages or swaps files there by hand and reads back through
 * the public calls. A saved value lies under the store's name in a file called after the SHA-1 of
 * its key, with .copy and .other files beside it, sealed with what device.key holds. Workers may
 * still be writing after Set returns, which is why Workers::WaitUntilIdle stands before steps that
 * count on a finished copy.
 */
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core_test.h"
#include "engine/core/codec.h"
#include "engine/core/files.h"
#include "engine/core/threads.h"

namespace fs = std::filesystem;

namespace talmo {
namespace {

class Stores : public CoreTest {
protected:
    Stores() {
        // mkdtemp writes the final name over the six X's, so it needs a string of its own that may
        // be changed, not a literal.
        std::string made = (fs::temp_directory_path() / "talmo-test-XXXXXX").string();
        folder = ::mkdtemp(made.data());
        Files::SetDataFolder(folder);
    }
    ~Stores() override {
        // A worker that still wrote here could put a file back while remove_all empties the
        // folder.
        Workers::WaitUntilIdle();
        fs::remove_all(folder);
    }
    // The main file has no extension while its companions end in .copy or .other, so the first
    // name without one is the answer. This fits a store with a single key; with none the path
    // comes back empty.
    fs::path OnlyFileOf(const char* store) {
        for (const auto& item : fs::directory_iterator(folder / "store" / store))
            if (!item.path().has_extension()) return item.path();
        return {};
    }
    fs::path folder;
};

TEST_F(Stores, PreferencesOutliveTheProcess) {
    EXPECT_EQ(Preferences::GetInt("count", 7), 7);
    Preferences::SetInt("count", 3);
    Preferences::SetFloat("volume", 0.1f);
    Preferences::SetFloat("whole", 2);
    Preferences::SetText("name", "Zo\xC3\xAB \"quoted\"\n");
    Preferences::SetText("gone", "");
    Preferences::Delete("gone");
    Frames(1);  // written with the frame, without anybody asking
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("count"), 3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole"), 2);
    EXPECT_EQ(Preferences::GetText("name"), "Zo\xC3\xAB \"quoted\"\n");
    EXPECT_FALSE(Preferences::Has("gone"));
    // A value of another kind counts as absent: "name" holds text, so the default 9 is returned.
    EXPECT_EQ(Preferences::GetInt("name", 9), 9);

    // JSON cut off in the middle, as a broken write would leave it. Reload must not throw but log
    // the damage and fall back to defaults, so "count" is 7 again and not 3.
    Files::Replace(folder / "preferences.json", "{\"count\":");
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("count", 7), 7);
    EXPECT_TRUE(Logged("damaged"));
}

TEST_F(Stores, TheSecureStoreIsForItsUserOnly) {
    // The length of 10 keeps the zero byte inside the text (5 + 1 + 4); without it the string
    // would end after "coins".
    const std::string secret = std::string("coins\0=250", 10);
    SecureStore store("player");
    EXPECT_EQ(store.Get("save"), std::nullopt);
    ASSERT_TRUE(store.Set("save", secret));
    // Taken as a file name this key would climb out of the store's folder. It has to work like any
    // other and come back from Keys unchanged.
    ASSERT_TRUE(store.Set("../odd key", "x"));
    EXPECT_EQ(SecureStore("player").Get("save"), secret);
    EXPECT_EQ(SecureStore("other").Get("save"), std::nullopt);
    EXPECT_EQ(store.Keys(), (std::vector<std::string>{"../odd key", "save"}));
    Workers::WaitUntilIdle();
    for (const auto& item : fs::recursive_directory_iterator(folder)) {
        if (!item.is_regular_file()) continue;
        struct stat info{};
        ::stat(item.path().c_str(), &info);
        // The mask leaves the nine permission bits; 0600 is reading and writing for the owner and
        // nothing for anybody else.
        EXPECT_EQ(info.st_mode & 0777, 0600u) << item.path();
        EXPECT_EQ(Files::Read(item.path())->find("coins"), std::string::npos);
    }
    EXPECT_TRUE(store.Delete("save"));
    EXPECT_FALSE(store.Has("save"));
    EXPECT_EQ(store.Get("save"), std::nullopt);
}

TEST_F(Stores, ADamagedFileIsReadFromItsCopy) {
    SecureStore store("player");
    ASSERT_TRUE(store.Set("save", "all of it"));
    Workers::WaitUntilIdle();
    const fs::path file = OnlyFileOf("player");
    const std::string whole = *Files::Read(file);
    std::string flipped = whole;
    // One changed bit leaves the length as it was, so nothing but a check of the content can
    // notice it.
    flipped.back() ^= 1;
    // Empty, cut in half and altered: in each case Get has to pass over the main file and answer
    // from the copy.
    for (const std::string& damaged : {std::string(), whole.substr(0, whole.size() / 2), flipped}) {
        Files::Replace(file, damaged);
        EXPECT_EQ(store.Get("save"), "all of it");
    }
    fs::remove(file);
    EXPECT_EQ(store.Get("save"), "all of it");
    // The cast makes a temporary path, so += adds the ending to that and leaves file as it is.
    // With the copy gone and the main file altered, Get finds nothing, yet Has still says that
    // something was saved.
    fs::remove(fs::path(file) += ".copy");
    Files::Replace(file, flipped);
    EXPECT_EQ(store.Get("save"), std::nullopt);
    EXPECT_TRUE(store.Has("save"));
}

// A loss of power emptied what had not been waited for; the game is then killed before the next copy is written.
TEST_F(Stores, ANewSaveOutranksTheCopyThatSurvived) {
    SecureStore store("player");
    for (const char* text : {"one", "two", "three"}) store.Set("save", text);
    Workers::WaitUntilIdle();
    const fs::path file = folder / "store/player" / Codec::Sha1Hex("save");
    const fs::path copy = file.string() + ".copy";
    const std::string survived = *Files::Read(copy);
    // Both the main file and .other are emptied, which leaves "three" in the copy alone.
    for (const char* ending : {"", ".other"}) Files::Replace(file.string() + ending, "");
    ASSERT_EQ(store.Get("save"), "three");
    store.Set("save", "four");
    Workers::WaitUntilIdle();
    // Puts back the copy that holds "three", as if the worker had not got round to "four". The new
    // save must therefore have been ranked above that copy when it was written, although the main
    // files it replaced were empty.
    Files::Replace(copy, survived);
    EXPECT_EQ(store.Get("save"), "four");
}

TEST_F(Stores, ANewSaveOutranksTheCopyOfAFileFullOfNonsense) {
    SecureStore store("player");
    for (const char* text : {"one", "two"}) store.Set("save", text);
    Workers::WaitUntilIdle();
    const fs::path file = folder / "store/player" / Codec::Sha1Hex("save");
    for (const char* ending : {"", ".other"}) {
        // An unsigned number taken unchecked from these bytes would be the largest of its width,
        // and no later save could outrank it. The main file is spoiled in the first round, .other
        // in the second.
        Files::Replace(file.string() + ending, std::string(200, '\xff'));
        store.Set("save", "new");
        EXPECT_EQ(store.Get("save"), "new") << ending;
    }
}

TEST_F(Stores, OneGameAloneHasTheDataFolder) {
    // The lock is the process's own: a second one asks.
    const auto claimInChild = [] {
        const pid_t child = ::fork();
        // _exit ends the child without running the destructors and test code it inherited, which
        // would otherwise delete the parent's folder. Status 1 means that the child got the claim.
        if (child == 0) ::_exit(Files::ClaimDataFolder() ? 1 : 0);
        int status = 0;
        ::waitpid(child, &status, 0);
        return WEXITSTATUS(status) == 1;
    };
    // The order matters: the child has to ask before this process claims the folder, and once more
    // after.
    EXPECT_TRUE(claimInChild()) << "and gives it back when it ends";
    EXPECT_TRUE(Files::ClaimDataFolder());
    EXPECT_FALSE(claimInChild());
}

TEST_F(Stores, WithoutItsKeyTheStoreChangesNothing) {
    SecureStore("player").Set("save", "months of play");
    const std::string key = *Files::Read(folder / "device.key");
    // Using a store in another folder makes the process drop the key it holds in memory; otherwise
    // the changes to device.key below would go unnoticed.
    Files::SetDataFolder(folder / "elsewhere");
    SecureStore("player").Set("save", "forgets the first key");
    for (const char* file : {"device.key", "device.key.copy"}) {
        fs::remove(folder / file);
        fs::create_directory(folder / file);  // is there, but can't be read
    }
    Files::SetDataFolder(folder);
    // A key that exists but can't be read may come back, so Set must fail and not make a new one
    // that would shut out the old save.
    EXPECT_FALSE(SecureStore("player").Set("save", "nothing"));
    fs::remove(folder / "device.key");
    Files::Replace(folder / "device.key", key);
    EXPECT_EQ(SecureStore("player").Get("save"), "months of play");
}

TEST_F(Stores, WhenItsKeyIsLostForGoodTheStoreBeginsAnewBesideTheOldOne) {
    SecureStore("player").Set("save", "months of play");
    Workers::WaitUntilIdle();
    const fs::path file = fs::path("store/player") / Codec::Sha1Hex("save");
    const auto sealed = Files::Read(folder / file);
    Files::SetDataFolder(folder / "elsewhere");
    SecureStore("player").Set("save", "forgets the first key");
    // Unlike the directories in the test before, these files can be read but hold no usable key,
    // and the copy is no better.
    for (const char* lost : {"device.key", "device.key.copy"}) Files::Replace(folder / lost, "short");
    Files::SetDataFolder(folder);
    EXPECT_EQ(SecureStore("player").Get("save"), std::nullopt);
    EXPECT_TRUE(SecureStore("player").Set("save", "a new start"));
    EXPECT_EQ(SecureStore("player").Get("save"), "a new start");
    // The old store is moved under lost-1 with its inner path and bytes unchanged, so it could
    // still be opened if the key turned up.
    EXPECT_EQ(Files::Read(folder / "lost-1" / file), sealed);
}

TEST_F(Stores, ADamagedKeyIsMendedFromItsCopy) {
    SecureStore("player").Set("save", "months of play");
    const std::string key = *Files::Read(folder / "device.key");
    std::string flipped = key;
    flipped[5] ^= 1;
    for (const char* file : {"device.key", "device.key.copy"}) {
        for (const std::string& damage : {std::string(), key.substr(0, 9), flipped}) {
            Files::SetDataFolder(folder / "elsewhere");
            SecureStore("player").Set("save", "forgets the first key");
            // An empty damage stands for a missing file here.
            if (damage.empty()) fs::remove(folder / file);
            else Files::Replace(folder / file, damage);
            Files::SetDataFolder(folder);
            EXPECT_EQ(SecureStore("player").Get("save"), "months of play") << file;
            // Whichever of the two files was hurt is rewritten from the other, so the next round
            // starts with two good ones again.
            EXPECT_EQ(Files::Read(folder / file), key);
        }
    }
}

// Another process saves 1, 2, 3, ... and is killed somewhere on the way.
TEST_F(Stores, AKillInTheMiddleOfASaveLosesNothing) {
    const std::string padding(20'000, 'x');
    SecureStore store("player");
    ASSERT_TRUE(store.Set("save", "0" + padding) && Files::Replace(folder / "plain", "0" + padding));
    for (int round = 0; round < 40; ++round) {
        Workers::WaitUntilIdle();  // the child gets no worker, and must find no lock taken
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t child = ::fork();
        if (child == 0) {
            for (int number = 1;; ++number) {
                const std::string text = std::to_string(number) + padding;
                if (!store.Set("save", text) || !Files::Replace(folder / "plain", text, false)) ::_exit(1);
                // The number is sent after both writes have returned, so a number in the pipe
                // vouches for a finished save.
                if (::write(pipe[1], &number, sizeof number) != sizeof number) ::_exit(1);
            }
        }
        ::close(pipe[1]);
        // The parent's writing end had to be closed first, or the draining loop below would wait
        // for ever after the child's death. The first read blocks until one save is done; the kill
        // follows 0 to 39 * 137 = 5343 microseconds later.
        int finished = 0, number = 0;
        ASSERT_EQ(::read(pipe[0], &finished, sizeof finished), ssize_t(sizeof finished));
        ::usleep(round * 137);
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        while (::read(pipe[0], &number, sizeof number) == sizeof number) finished = number;
        ::close(pipe[0]);

        const auto saved = store.Get("save"), plain = Files::Read(folder / "plain");
        ASSERT_TRUE(saved && plain);
        ASSERT_TRUE(saved->ends_with(padding) && plain->ends_with(padding));
        // stoi stops at the first x of the padding, so "12xxx..." gives 12.
        const int reached = std::stoi(*saved);
        // The kill may fall between a save and its report: if 5 was the last number sent, the
        // store may hold 5 or 6, but nothing older.
        EXPECT_TRUE(reached == finished || reached == finished + 1) << reached << " after " << finished;
        // The next child counts from 1 again, so a high number left from this round would spoil
        // the comparison.
        store.Set("save", "0" + padding);
    }
}

TEST(Codec, PacksAndDigests) {
    // Random bytes hardly shrink and a run of one letter shrinks to almost nothing, so both
    // extremes are packed together.
    const std::string bytes = Codec::RandomBytes(1000) + std::string(100'000, 'a');
    EXPECT_EQ(Codec::Gunzip(Codec::Gzip(bytes)), bytes);
    EXPECT_EQ(Codec::Gunzip(Codec::Gzip("")), "");
    EXPECT_EQ(Codec::Gunzip(Codec::Gzip(bytes), 50'000), std::nullopt);  // a small text can unpack to a huge one
    // The packed form is longer than 500 bytes because of the 1000 random ones, so this cuts it
    // off in the middle.
    EXPECT_EQ(Codec::Gunzip(Codec::Gzip(bytes).substr(0, 500)), std::nullopt);
    EXPECT_EQ(Codec::Gunzip("not packed"), std::nullopt);

    for (const auto& [plain, coded] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
        EXPECT_EQ(Codec::Base64(plain), coded);
        EXPECT_EQ(Codec::FromBase64(coded), plain);
    }
    // Missing or excess padding, text after the padding and a character outside the alphabet are
    // all refused, whereas a line break inside the text is skipped.
    for (const char* wrong : {"Zg=", "Z===", "Zg==Zg==", "Zm9*", "Zm9"}) EXPECT_EQ(Codec::FromBase64(wrong), std::nullopt) << wrong;
    EXPECT_EQ(Codec::FromBase64("Zm\n9v"), "foo");
    EXPECT_EQ(Codec::Md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Codec::Sha1Hex("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Codec::NewGuid().size(), 36u);
}

}  // namespace
}  // namespace talmo
