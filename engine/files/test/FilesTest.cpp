/*
 * Checks Files, and the Folders and Resources that build on it, against the real file system.
 * Tests that touch the disk work in a TemporaryFolder of their own, so they can count what is left
 * in it. Those that change global objects end with ResetGlobals, and Variable puts the environment
 * back, so that no test depends on the one before.
 */
#include "engine/files/Files.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <cstdlib>
#include <optional>
#include <thread>

#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Engine {
namespace {

using namespace std::string_literals;

TEST(Files, WriteReplacesTheWholeFile) {
    const TemporaryFolder folder;
    const std::string file = folder / "state";
    // A zero byte and a carriage return would show a text mode or a C string on the way. The s
    // suffix keeps the literal's zero; the whole is 100005 bytes.
    const std::string content = "a\0b\r\n"s + std::string(100000, 'x');
    EXPECT_TRUE(Files::Write(file, content));
    EXPECT_EQ(Files::Read(file), content);
    EXPECT_TRUE(Files::Write(file + ".new", content));  // a crash may have left a longer one
    // Five bytes after 100005: a remnant that was not cut off would show as a tail. The file.new
    // from above must also be gone by the time the folder is listed.
    EXPECT_TRUE(Files::Write(file, "short", Files::Flush::Start));
    EXPECT_EQ(Files::Read(file), "short");
    EXPECT_EQ(Files::List(folder.Path()), std::vector{file});  // nothing stays beside it

    EXPECT_FALSE(Files::Write(folder / "missing/state", "x"));
    // Checked right after the failed write, before another call can change errno.
    EXPECT_EQ(errno, ENOENT);
    EXPECT_EQ(Files::Read(folder / "missing/state"), std::nullopt);
    // Linux lets a folder be opened for reading and fails only at the read itself; that must not
    // pass for an empty file.
    EXPECT_EQ(Files::Read(folder.Path()), std::nullopt);
}

TEST(Files, ManyWritersLeaveOneWholeFile) {
    const TemporaryFolder folder;
    const std::string file = folder / "shared";
    std::vector<std::thread> writers;
    for (char c = 'a'; c < 'e'; ++c) {
        writers.emplace_back([&file, c] {
            for (int i = 0; i < 200; ++i) {
                // The length follows from the letter: 'a' is 97, so its content is 3097 long, that
                // of 'b' 3098. A reader may meet the content of any writer, but a mixture or a
                // part has a length that does not fit its first letter. A failed read gives
                // "none", which does not fit either.
                EXPECT_TRUE(Files::Write(file, std::string(3000u + static_cast<unsigned>(c), c), Files::Flush::Start));
                const std::string read = Files::Read(file).value_or("none");
                EXPECT_EQ(read, std::string(3000u + static_cast<unsigned char>(read[0]), read[0]));
            }
        });
    }
    for (std::thread& writer : writers) writer.join();
    EXPECT_EQ(Files::List(folder.Path()), std::vector{file});
}

TEST(Files, TextFollowsItsByteOrderMark) {
    const TemporaryFolder folder;
    const std::string file = folder / "text";
    // The marks are those of UTF-8 and of UTF-16 in both byte orders; without one the bytes are
    // UTF-8. The galaxy, U+1F30C, takes the surrogates D83C DF0C in UTF-16. In the fifth case D83C
    // is followed by 0041 instead of a second half, so it becomes U+FFFD and the A survives, while
    // the odd byte at the end is dropped.
    for (const auto& [bytes, text] : std::vector<std::pair<std::string, std::string>>{
             {"plain \xC3\xA9", "plain é"},
             {"\xEF\xBB\xBF\xC3\xA9", "é"},
             {"\xFF\xFE\xE9\x00\x3C\xD8\x0C\xDF"s, "é🌌"},
             {"\xFE\xFF\x00\xE9\xD8\x3C\xDF\x0C"s, "é🌌"},
             {"\xFE\xFF\xD8\x3C\x00\x41\x00"s, "\uFFFDA"},
             {"", ""},
         }) {
        ASSERT_TRUE(Files::Write(file, bytes));
        EXPECT_EQ(Files::ReadText(file), text);
    }
}

TEST(Files, TimesFollowTheClock) {
    const TemporaryFolder folder;
    const Clock::TimePoint moment = std::chrono::sys_days(std::chrono::year(1999) / 8 / 11) + std::chrono::hours(11);
    // The comparisons below are exact, so the clock must not run on between SetUtc and the write.
    Global<Clock>().SetFixedStep(1.0 / 60);
    Global<Clock>().SetUtc(moment);
    EXPECT_TRUE(Files::Write(folder / "eclipse", "x"));
    EXPECT_EQ(Files::LastWriteTime(folder / "eclipse"), moment);
    // Five hours later, so that a copy stamped with the time of copying would differ from its
    // source.
    Global<Clock>().SetUtc(moment + std::chrono::hours(5));
    EXPECT_TRUE(Files::Copy(folder / "eclipse", folder / "copy"));
    EXPECT_EQ(Files::LastWriteTime(folder / "copy"), moment);
    EXPECT_EQ(Files::LastWriteTime(folder / "missing"), std::nullopt);
    ResetGlobals();
}

TEST(Files, MoveAndCopyMakeTheTargetsFolder) {
    const TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder / "a", "1"));
    EXPECT_TRUE(Files::Copy(folder / "a", folder / "x/b"));
    ASSERT_TRUE(Files::Write(folder / "a", "2"));
    EXPECT_TRUE(Files::Move(folder / "a", folder / "y/a"));
    // The target exists already, with "1" from the copy, and is replaced.
    EXPECT_TRUE(Files::Move(folder / "y/a", folder / "x/b"));
    EXPECT_EQ(Files::Read(folder / "x/b"), "2");
    EXPECT_FALSE(Files::Exists(folder / "a"));
    // The source is gone by now. A move that fails must leave the target as it was.
    EXPECT_FALSE(Files::Move(folder / "a", folder / "x/b"));
    EXPECT_EQ(Files::Read(folder / "x/b"), "2");

    EXPECT_TRUE(Files::Delete(folder / "x/b"));
    // Deleting what is not there succeeds, since the file is gone either way. A folder is refused,
    // and Exists does not count it as a file.
    EXPECT_TRUE(Files::Delete(folder / "x/b"));
    EXPECT_FALSE(Files::Delete(folder / "x"));
    EXPECT_FALSE(Files::Exists(folder / "x"));
    EXPECT_TRUE(Files::FolderExists(folder / "x"));
    EXPECT_TRUE(Files::DeleteFolder(folder / "x"));
    EXPECT_FALSE(Files::FolderExists(folder / "x"));
}

TEST(Files, ListsByPattern) {
    const TemporaryFolder folder;
    for (const char* file : {"b.json", "a.json", "a.txt", "n/c.json"}) {
        // Runs in each round, so it also has to succeed for a folder that exists.
        ASSERT_TRUE(Files::MakeFolder(folder / "n"));
        ASSERT_TRUE(Files::Write(folder / file, ""));
    }
    using List = std::vector<std::string>;
    // The files were made with b first; the list comes sorted, and without the one in the
    // subfolder.
    EXPECT_EQ(Files::List(folder.Path(), "*.json"), (List{folder / "a.json", folder / "b.json"}));
    // The pattern is held against the name alone: "n/c.json" fits "?.json" although its path is
    // longer.
    EXPECT_EQ(Files::List(folder.Path(), "?.json", Files::Depth::AllFolders),
              (List{folder / "a.json", folder / "b.json", folder / "n/c.json"}));
    EXPECT_EQ(Files::List(folder / "missing"), List{});
}

TEST(Files, PatternsMatchWholeNames) {
    struct Case {
        const char* name;
        const char* pattern;
        bool matches;
    };
    // A star may have to take more after a first attempt: in "ab.b.c" it begins with nothing,
    // which leaves ".c" over, and fits once it has taken "b.". A question mark stands for one
    // character, not one byte, as the two bytes of é show. Dots and brackets mean themselves.
    for (const Case& c : {Case{"image/png", "image/*", true},
                          {"image/png; x", "image/*", true},
                          {"text/html", "image/*", false},
                          {"aab", "*ab", true},
                          {"ab.b.c", "a*b.?", true},
                          {"a", "?*", true},
                          {"", "?", false},
                          {"", "**", true},
                          {"é", "?", true},
                          {"a.b", "a?b", true},
                          {"a[1]", "a[1]", true},
                          {"a1", "a[1]", false},
                          {"ab", "a", false}}) {
        EXPECT_EQ(Files::Matches(c.name, c.pattern), c.matches) << c.name << " " << c.pattern;
    }
}

// Of the environment, until the end of a test.
class Variable {
public:
    Variable(const char* name, const std::string& value) : name_(name) {
        // Copied before setenv, which may invalidate what getenv points to.
        if (const char* before = std::getenv(name)) before_ = before;
        setenv(name, value.c_str(), 1);
    }
    Variable(const Variable&) = delete;
    // A variable that did not exist is removed again, not left empty. The name is kept as a bare
    // pointer, so it must outlive this object, as a literal does.
    ~Variable() { before_ ? setenv(name_, before_->c_str(), 1) : unsetenv(name_); }

private:
    const char* name_;
    std::optional<std::string> before_;
};

TEST(Folders, FollowTheDesktopUnlessSet) {
    const TemporaryFolder folder;
    const Variable data("XDG_DATA_HOME", folder / "data");
    // The desktop's rules for these variables ask for absolute paths, so this one is passed over
    // and the cache is found below HOME.
    const Variable cache("XDG_CACHE_HOME", "relative");
    const Variable home("HOME", folder / "home");
    EXPECT_EQ(Folders().Persistent(), folder / "data/quenvar");
    EXPECT_EQ(Folders().TemporaryCache(), folder / "home/.cache/quenvar");
    EXPECT_TRUE(Files::FolderExists(folder / "home/.cache/quenvar"));
    Folders folders;
    folders.KeepAllIn(folder / "own");
    EXPECT_EQ(folders.Persistent(), folder / "own");
    EXPECT_TRUE(Files::FolderExists(folders.TemporaryCache()));
    // The folder was made by the call before; asking once more has to make it again.
    ASSERT_TRUE(Files::DeleteFolder(folders.TemporaryCache()));
    EXPECT_TRUE(Files::FolderExists(folders.TemporaryCache())) << "somebody has cleared it meanwhile";
}

TEST(Resources, AreFoundWithoutExtension) {
    const TemporaryFolder folder;
    ASSERT_TRUE(Files::MakeFolder(folder / "Textures"));
    ASSERT_TRUE(Files::Write(folder / "Textures/Arrow@1.5.png", "picture"));
    ASSERT_TRUE(Files::Write(folder / "Textures/Arrow@1.5.txt", "\xEF\xBB\xBFtext"));
    ASSERT_TRUE(Files::Write(folder / "LICENCE", "free"));
    // Set before Resources is constructed, which lists the folder at once. The added slash must
    // not shift where the paths are cut.
    Global<Folders>().SetBuiltInResources(folder.Path() + "/");
    const Resources resources;
    EXPECT_EQ(resources.Read("Textures/Arrow@1.5", "jpg png"), "picture");
    EXPECT_EQ(resources.ReadText("Textures/Arrow@1.5", "txt"), "text");
    EXPECT_EQ(resources.Read("LICENCE"), "free");
    EXPECT_EQ(resources.Find("LICENCE", "png"), nullptr);
    EXPECT_EQ(resources.Find("Textures/Arrow@1.5", "jpg"), nullptr);
    // A key has to fit whole; the beginning of one finds nothing.
    EXPECT_EQ(resources.Read("Textures/Arrow"), std::nullopt);
    ResetGlobals();
}

TEST(Files, PathsJoinWithOneSlash) {
    for (const char* folder : {"a", "a/"}) {
        for (const char* path : {"b/c", "/b/c"}) EXPECT_EQ(Files::Join(folder, path), "a/b/c");
    }
}

TEST(Files, ExtensionsChange) {
    struct Case {
        const char* path;
        const char* extension;
        const char* changed;
    };
    // The new extension may come with its dot or without. In "a.b/c" the dot belongs to the
    // folder, so the extension is appended instead of replacing "b/c".
    const Case cases[] = {{"a/b.txt", "png", "a/b.png"},
                          {"a/b.txt", ".png", "a/b.png"},
                          {"a.b/c", "png", "a.b/c.png"},
                          {"a/b.tar.gz", "", "a/b.tar.gz"},
                          {"b", "", "b"}};
    for (const Case& c : cases) EXPECT_EQ(Files::ChangeExtension(c.path, c.extension), c.changed) << c.path;
}

TEST(Files, AFolderIsCopiedIntoAnother) {
    const TemporaryFolder folder;
    ASSERT_TRUE(Files::MakeFolder(folder / "from/deep"));
    ASSERT_TRUE(Files::Write(folder / "from/a", "1") && Files::Write(folder / "from/deep/b", "2"));
    // The target already holds a file of its own, which must survive next to what is copied in.
    ASSERT_TRUE(Files::MakeFolder(folder / "to") && Files::Write(folder / "to/c", "3"));
    EXPECT_TRUE(Files::CopyFolder(folder / "from", folder / "to"));
    EXPECT_EQ(Files::Read(folder / "to/a"), "1");
    EXPECT_EQ(Files::Read(folder / "to/deep/b"), "2");
    EXPECT_EQ(Files::Read(folder / "to/c"), "3");
    EXPECT_FALSE(Files::CopyFolder(folder / "missing", folder / "to"));
}

}  // namespace
}  // namespace Engine
