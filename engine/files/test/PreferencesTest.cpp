/*
 * Checks PreferenceStore and Preferences by what a second store reads back from the same file.
 * Changes travel from a store through the FileWriter to the disk, so tests that look at the files
 * themselves first wait with Finish or let the store go, which saves. Other tests damage the file,
 * make it unreadable for a while or kill the process during a save. Log echo is off where
 * complaints are expected.
 */
#include "engine/files/Preferences.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cmath>
#include <limits>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Folders.h"
#include "engine/files/test/Kill.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Engine {
namespace {

TEST(Preferences, KeepEachKindOfValue) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    {
        PreferenceStore store(file);
        store.SetInt("int", std::numeric_limits<int>::min());
        store.SetFloat("float", 0.1f);
        // A whole number must come back as a float: read as an int, it would be of another kind
        // and GetFloat would give its fallback, 0.
        store.SetFloat("whole", 3);
        // JSON has no number for this. The fallback is 0, so a NaN below can only come from the
        // entry itself.
        store.SetFloat("none", std::nanf(""));
        store.SetString("text", "\"Größe\" \n🌌");
        // The byte FF occurs nowhere in UTF-8; it comes back as the replacement character.
        store.SetString("broken", "a\xFF");
        store.SetBool("bool", true);
        store.Save();
    }
    const PreferenceStore store(file);
    EXPECT_EQ(store.GetInt("int"), std::numeric_limits<int>::min());
    EXPECT_EQ(store.GetFloat("float"), 0.1f);
    EXPECT_EQ(store.GetFloat("whole"), 3);
    EXPECT_TRUE(std::isnan(store.GetFloat("none")));
    EXPECT_EQ(store.GetString("text"), "\"Größe\" \n🌌");
    EXPECT_EQ(store.GetString("broken"), "a\uFFFD");
    EXPECT_EQ(store.GetInt("bool"), 1);
}

TEST(Preferences, OneKeyHasOneEntry) {
    const TemporaryFolder folder;
    PreferenceStore store(folder / "p.json");
    store.SetInt("key", 2);
    EXPECT_FALSE(store.GetBool("key", true));
    EXPECT_EQ(store.GetString("key", "other kind"), "other kind");
    // The text takes the place of the int, so GetInt falls back to 7 from here on.
    store.SetString("key", "text");
    EXPECT_EQ(store.GetInt("key", 7), 7);
    EXPECT_TRUE(store.GetBool("missing", true));
    EXPECT_EQ(store.GetString("missing"), "");
    EXPECT_TRUE(store.HasKey("key"));
    store.DeleteKey("key");
    EXPECT_FALSE(store.HasKey("key"));
    store.SetInt("a", 1);
    store.DeleteAll();
    store.Save();
    EXPECT_FALSE(PreferenceStore(folder / "p.json").HasKey("a"));
}

TEST(Preferences, PrivateStoresAreApartAndKeepBools) {
    const TemporaryFolder folder;
    Global<Folders>().SetPersistent(folder.Path());
    Global<Preferences>().SetInt("key", 1);
    // A name with path parts must not lead out of the folder; the count of two files at the end
    // shows that this one stays inside.
    Global<Preferences>().Private("../up").SetBool("key", true);
    Global<Preferences>().Private("other").SetInt("key", 3);
    // Nobody called Save. The private stores have saved by themselves and only need the writer to
    // finish, while the shared one still keeps its change in memory.
    Global<FileWriter>().Finish();
    EXPECT_TRUE(Files::Exists(folder / "preferences/other.json"));
    EXPECT_FALSE(Files::Exists(folder / "preferences.json"));
    ResetGlobals();  // saves
    // The reset has also dropped the folder that was set, so it is set again before Preferences is
    // asked for.
    Global<Folders>().SetPersistent(folder.Path());
    EXPECT_EQ(Global<Preferences>().GetInt("key"), 1);
    EXPECT_TRUE(Global<Preferences>().Private("../up").GetBool("key"));
    // A private store keeps true as a bool, so asking for an int gives the fallback.
    EXPECT_EQ(Global<Preferences>().Private("../up").GetInt("key", 9), 9);
    EXPECT_EQ(Global<Preferences>().Private("other").GetInt("key"), 3);
    EXPECT_EQ(Files::List(folder / "preferences", "*.json").size(), 2u);
    ResetGlobals();
}

TEST(Preferences, KeepABrokenFileAside) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    // Cut off, empty, valid JSON that is no object, and bytes that are no text.
    for (const std::string content : {"{\"a\": 1, \"b", "", "[1]", "\xFF\xFE"}) {
        // The copy has to go too: from the second round on it would bring back the 5 of the round
        // before, and the store would not start empty.
        ASSERT_TRUE(Files::Write(file, content) && Files::Delete(FileWriter::CopyOf(file)));
        std::string logged;
        Log::SetEcho(false);
        const int listener = Log::AddListener([&](const Log::Line& line) { logged += line.message; });
        {
            PreferenceStore store(file);
            // The cut content does say a is 1, but nothing is taken from a file that is not whole.
            EXPECT_FALSE(store.HasKey("a"));
            store.SetInt("a", 5);
        }
        // The listener refers to a local string, so it must be gone before the round ends.
        Log::RemoveListener(listener);
        Log::SetEcho(true);
        EXPECT_NE(logged.find(file + ".broken"), logged.npos) << logged;
        EXPECT_EQ(Files::Read(file + ".broken"), content);
        EXPECT_EQ(PreferenceStore(file).GetInt("a"), 5);
    }
}

TEST(Preferences, ADamagedFileCostsNothing) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    {
        PreferenceStore store(file);
        store.SetString("place", "Funchal");
        store.Save();
        // Saved only when the store goes. The copy must hold this change as well, since the grid
        // is expected back from it below.
        store.SetInt("grid", 2);
    }
    const std::string whole = *Files::Read(file);
    Log::SetEcho(false);
    // Half of the file, then its full length in zeros: one damage shows in the size, the other
    // only in the content.
    for (const std::string& damaged : {whole.substr(0, whole.size() / 2), std::string(whole.size(), '\0')}) {
        ASSERT_TRUE(Files::Write(file, damaged));
        // No setter is called on this store: opening it is enough to fetch the values from the
        // copy, write the file anew and keep the damaged one aside.
        const PreferenceStore store(file);
        EXPECT_EQ(store.GetString("place"), "Funchal");
        EXPECT_EQ(store.GetInt("grid"), 2);
        Global<FileWriter>().Finish();
        EXPECT_EQ(Files::Read(file), whole);
        EXPECT_EQ(Files::Read(file + ".broken"), damaged);
    }
    Log::SetEcho(true);
}

TEST(Preferences, TwoStoresOfOneFileKeepEachOthersChanges) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    PreferenceStore(file).SetString("place", "Funchal");
    {
        // Both stores read Funchal here. When the first one saves at the end, its own place is out
        // of date, but only grid was changed in it, so Quito stays.
        PreferenceStore first(file);
        PreferenceStore second(file);
        second.SetString("place", "Quito");
        second.Save();
        // Puts Quito on the disk before the first store saves, so that there is something to keep.
        Global<FileWriter>().Finish();
        first.SetInt("grid", 2);
    }
    const PreferenceStore store(file);
    EXPECT_EQ(store.GetString("place"), "Quito");
    EXPECT_EQ(store.GetInt("grid"), 2);
}

TEST(Preferences, AFileThatCannotBeReadJustNowIsNotBroken) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    ASSERT_TRUE(Files::Write(file, R"({"city": 7, "other": 1})"));
    PreferenceStore(folder / "first.json").SetInt("other", 1);  // what opens files only once, has
    Log::SetEcho(false);
    rlimit usual{};
    getrlimit(RLIMIT_NOFILE, &usual);
    // With a soft limit of 0 no further file can be opened. The hard limit stays, because without
    // privileges it could not be raised again.
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    {
        PreferenceStore store(file);
        EXPECT_FALSE(store.HasKey("city"));
        store.SetInt("other", 2);
        store.Save();
        // Lifted while the store still lives, so that its last save can read the file after all
        // and merge: city stays 7, other goes from 1 to 2.
        setrlimit(RLIMIT_NOFILE, &usual);
    }
    Log::SetEcho(true);
    EXPECT_FALSE(Files::Exists(file + ".broken"));
    const PreferenceStore store(file);
    EXPECT_EQ(store.GetInt("city"), 7);
    EXPECT_EQ(store.GetInt("other"), 2);
}

TEST(Preferences, AreForTheirOwnerOnly) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    // The closing brace is missing, so that a .broken file comes into being and its mode can be
    // checked too.
    ASSERT_TRUE(Files::Write(file, "{\"place\": 4"));
    Log::SetEcho(false);
    // The store is a temporary: it saves and goes within this statement, before the modes are
    // looked at.
    PreferenceStore(file).SetInt("place", 1);
    Log::SetEcho(true);
    struct stat status {};
    for (const std::string& path : {file, file + ".broken"}) {
        ASSERT_EQ(stat(path.c_str(), &status), 0);
        EXPECT_EQ(status.st_mode & 0777, 0600u) << path;
    }
    Global<Folders>().SetPersistent(folder / "data");
    ASSERT_EQ(stat((folder / "data").c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0700u);
    ResetGlobals();
}

// Counts on from what the file says and reports each number that is saved.
TEST(Preferences, LoseAtMostTheLastChangeWhenTheProcessIsKilled) {
    const TemporaryFolder folder;
    const std::string file = folder / "p.json";
    // Each work runs through to Finish, so the writer's changes to the file fall within the number
    // they belong to.
    KillBeforeEachChange(
        [&](int number) {
            PreferenceStore store(file);
            store.SetInt("count", number);
            // The length repeats the number, 5007 for 7, so a text and a count from different
            // saves would not fit together.
            store.SetString("text", std::string(static_cast<std::size_t>(5000 + number), 'x'));
            store.Save();
            Global<FileWriter>().Finish();
        },
        [&](int number) {
            const PreferenceStore store(file);
            const int count = store.GetInt("count");
            // Broken off in work 7, the file says 7 or still 6, depending on whether the new
            // content had already taken its place.
            EXPECT_TRUE(count == number || count == number - 1) << count << " after " << number;
            EXPECT_EQ(store.GetString("text").size(), static_cast<std::size_t>(5000 + count));
        });
    EXPECT_FALSE(Files::Exists(file + ".broken"));
}

}  // namespace
}  // namespace Engine
