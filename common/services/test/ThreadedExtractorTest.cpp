/*
 * Checks unpacking in the background, both of whole archives into a folder and of a single packed
 * file. Each test packs an archive in its data folder, extracts it through a helper that waits for
 * the result, and compares what lies on the disk. Entries that lead outside, damaged data, files
 * that are no archives and very large contents each have a test.
 */
#include "common/services/server/ThreadedExtractor.h"

#include <map>

#include "common/foundation/test/Fixture.h"
#include "common/services/test/Pack.h"
#include "engine/files/Files.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
using Mode = ThreadedExtractor::ExtractMode;
using Result = ThreadedExtractor::ExtractResult;

class ThreadedExtractorTest : public ServicesTest {
protected:
    Result Extract(const std::string& source, const std::string& destination, Mode mode) {
        // NotReady stands for "no answer yet". The callback writes to this local variable, so the
        // function has to wait for it before returning.
        Result result = Result::NotReady;
        ThreadedExtractor::Extract(data_ / source, data_ / destination, mode, [&](Result r) { result = r; });
        WaitFor([&] { return result != Result::NotReady; });
        return result;
    }
    std::map<std::string, std::string> Written(const std::string& folder) {
        std::map<std::string, std::string> files;
        for (const std::string& file : Files::List(data_ / folder, "*", Files::Depth::AllFolders)) {
            // The names are cut to be relative to the folder; the 1 takes off the slash after it.
            files[file.substr((data_ / folder).size() + 1)] = Files::Read(file).value_or("");
        }
        return files;
    }
};

// Entries that are not wanted are passed over without spoiling the result, which is still
// Extracted. Both paths with dots would end at "outside" next to the folder "out", where the last
// line looks. settings.ini is left out too, although its path stays inside.
TEST_F(ThreadedExtractorTest, OnlySafeFilesAreWritten) {
    Pack(data_ / "a.zip", {{"a/", ""},
                           {"a/b.txt", "text"},
                           {"settings.ini", "x"},
                           {"../outside", "x"},
                           {"a/../../outside", "x"},
                           {"/tmp/outside", "x"},
                           {"Größe/Луна.txt", "Moon"}});
    EXPECT_EQ(Extract("a.zip", "out", Mode::FolderMode), Result::Extracted);
    EXPECT_EQ(Written("out"), (std::map<std::string, std::string>{{"a/b.txt", "text"}, {"Größe/Луна.txt", "Moon"}}));
    EXPECT_FALSE(Files::Exists(data_ / "outside"));
}

TEST_F(ThreadedExtractorTest, ADamagedFileEndsTheExtraction) {
    Pack(data_ / "a.zip", {{"first", "sound"}, {"second", "damaged"}, {"third", "sound"}});
    std::string bytes = *Files::Read(data_ / "a.zip");
    // Changes one byte of the content, so it no longer fits its checksum. This needs the archive
    // to hold the text uncompressed, or find() would not meet it.
    bytes[bytes.find("damaged")] = 'D';
    ASSERT_TRUE(Files::Write(data_ / "a.zip", bytes));
    EXPECT_EQ(Extract("a.zip", "out", Mode::FolderMode), Result::ErrorBadArchive);
    // What was unpacked before the damage stays; the third file is sound but never reached.
    EXPECT_EQ(Written("out"), (std::map<std::string, std::string>{{"first", "sound"}}));
}

TEST_F(ThreadedExtractorTest, WhatIsNoArchiveIsAnError) {
    ASSERT_TRUE(Files::Write(data_ / "text", "no archive"));
    for (const char* source : {"text", "missing"}) {
        EXPECT_EQ(Extract(source, "out", Mode::FolderMode), Result::ErrorUndefined) << source;
        EXPECT_EQ(Extract(source, "out.txt", Mode::FileMode), Result::ErrorUndefined) << source;
    }
    EXPECT_FALSE(Files::Exists(data_ / "out.txt"));
    EXPECT_TRUE(Written("out").empty());
}

TEST_F(ThreadedExtractorTest, ASmallArchiveCannotFillTheDisk) {
    // 20 shifted by 20 bits is 20 MiB. Three such files, 60 MiB, are written and the fourth is
    // not. As one packed file the same 80 MiB leaves nothing behind.
    const std::string part(std::size_t{20} << 20, 'x');
    Pack(data_ / "a.zip", {{"1", part}, {"2", part}, {"3", part}, {"4", part}});
    EXPECT_NE(Extract("a.zip", "out", Mode::FolderMode), Result::Extracted);
    EXPECT_EQ(Written("out").size(), 3u);
    Pack(data_ / "a.gz", {{"a", part + part + part + part}}, false);
    EXPECT_NE(Extract("a.gz", "out.txt", Mode::FileMode), Result::Extracted);
    EXPECT_FALSE(Files::Exists(data_ / "out.txt"));
}

TEST_F(ThreadedExtractorTest, OneFileIsUnpacked) {
    Pack(data_ / "a.gz", {{"a", std::string(100000, 'x')}}, false);
    // The folder "deep" does not exist before; the extraction has to make it.
    EXPECT_EQ(Extract("a.gz", "deep/out.txt", Mode::FileMode), Result::Extracted);
    EXPECT_EQ(Files::Read(data_ / "deep/out.txt"), std::string(100000, 'x'));
}

}  // namespace
}  // namespace Tovu
