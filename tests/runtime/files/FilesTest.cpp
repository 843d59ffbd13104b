/*
 * Tests a folder's reads and writes on the real file system, then the reading of ZIP archives
 * built by zipOf. Each test starts without the directory `place`. The folder under test is its
 * subdirectory `home`, so a test can put a file next to it and check that names can't reach it.
 * The write tests also count directory entries, which shows temporary files that were left behind.
 */
#include "runtime/base/Log.h"
#include "runtime/files/Folder.h"
#include "runtime/files/Zip.h"
#include "runtime/files/ZipArchive.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

namespace rt {
namespace {
namespace fs = std::filesystem;

struct FilesTest : testing::Test {
    // The process number keeps test processes that run at the same time out of each other's
    // directories, which SetUp and TearDown delete.
    fs::path place = fs::path(testing::TempDir()) / ("files-" + std::to_string(getpid()));
    Folder folder{place / "home"};
    void SetUp() override { fs::remove_all(place); }
    void TearDown() override { fs::remove_all(place); }
    // A missing file gives "?", so that it can't pass for an empty one.
    std::string text(std::string_view name) { return std::string(textOf(folder.read(name).value_or(Data{'?'}))); }
};

TEST_F(FilesTest, WritesAndRemoves) {
    EXPECT_FALSE(folder.has("a/b.txt"));
    EXPECT_TRUE(folder.write("a/b.txt", "one"));
    EXPECT_TRUE(folder.write("a/b.txt", "二"));
    EXPECT_EQ(text("a/b.txt"), "二");
    EXPECT_EQ(std::distance(fs::directory_iterator(place / "home/a"), {}), 1) << "no temporary file remains";
    EXPECT_TRUE(folder.remove("a/b.txt"));
    EXPECT_EQ(folder.read("a/b.txt"), std::nullopt);
}

TEST_F(FilesTest, AFailedWriteKeepsTheOldFileAndIsLoggedOnce) {
    int warnings = 0;
    addLogSink([&](LogLevel, std::string_view) { ++warnings; });
    folder.write("a/old", "old");  // a folder can't be replaced by a file
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(folder.write("a", "new"));
    clearLogSinks();
    EXPECT_EQ(text("a/old"), "old");
    EXPECT_EQ(warnings, 1);
    EXPECT_EQ(std::distance(fs::directory_iterator(place / "home"), {}), 1) << "no temporary file remains";
}

TEST_F(FilesTest, ConcurrentWritesNeverMixContents) {
    // The contents differ in length and letter, so neither a partly overwritten nor a truncated
    // file equals one of them.
    const std::string mine(300'000, 'a'), other(200'000, 'b');
    folder.write("shared", mine);
    const pid_t child = fork();
    for (int i = 0; i < 200; ++i) folder.write("shared", child == 0 ? other : mine);
    // _exit skips the child's TearDown, which would delete the directory while the parent is still
    // reading.
    if (child == 0) _exit(0);
    int mixed = 0, ended = 0;
    // waitpid gives 0 while the child runs, so the parent reads for as long as the child may still
    // write.
    while (waitpid(child, &ended, WNOHANG) == 0)
        if (const std::string content = text("shared"); content != mine && content != other) ++mixed;
    EXPECT_EQ(mixed, 0);
}

TEST_F(FilesTest, RejectsNamesOutsideItsFolder) {
    fs::create_directories(place);
    std::ofstream(place / "secret") << "x";
    const std::string absolute = (place / "secret").string();
    for (const std::string_view name :
         std::initializer_list<std::string_view>{"../secret", "a/../../secret", absolute, "", ".."}) {
        EXPECT_EQ(folder.read(name), std::nullopt) << name;
        EXPECT_FALSE(folder.write(name, "y")) << name;
    }
    EXPECT_EQ(textOf(*readFile(place / "secret")), "x");
}

TEST_F(FilesTest, ReadsArchives) {
    fs::create_directories(place);
    const std::string large(3'000'000, 'x');
    const Data zip = zipOf(place / "z.zip", {{"skins/甲.xml", "<skin/>"}, {"much", large}, {"empty", ""}});
    const ZipArchive archive(zip);
    EXPECT_EQ(archive.entries().size(), 3u);
    EXPECT_EQ(textOf(archive.read("skins/甲.xml")), "<skin/>");
    EXPECT_EQ(textOf(archive.read("much")), large);
    EXPECT_TRUE(archive.read("empty").empty());
    EXPECT_THROW(archive.read("none"), std::runtime_error);
}

TEST_F(FilesTest, DamagedArchivesThrow) {
    EXPECT_THROW(ZipArchive(Data{}), std::runtime_error);
    fs::create_directories(place);
    const Data zip = zipOf(place / "z.zip", {{"a", "some text that is worth packing, worth packing, worth packing"}});
    int readable = 0;
    for (std::size_t i = 0; i < zip.size(); ++i) {
        // One byte is inverted per round. Where i is a multiple of 7, the copy is also cut to i
        // bytes, which drops the inverted byte again; i = 0 leaves nothing.
        Data damaged = zip;
        damaged[i] ^= 0xFF;
        damaged.resize(i % 7 == 0 ? i : zip.size());
        try {
            readable += textOf(ZipArchive(damaged).read("a")).starts_with("some text");
        } catch (const std::runtime_error&) {
        }
    }
    EXPECT_GT(readable, 0) << "damage to dates and the like is harmless";
}

}  // namespace
}  // namespace rt
