/*
 * Checks that a link is handed to the desktop's opener. The test stands in for SDL's question
 * about the display, and a PATH with nothing but a temporary folder keeps real programs out of
 * reach.
 */
#include "engine/device/Person.h"

#include <SDL.h>
#include <dlfcn.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/test/Frames.h"

namespace {

bool isSomebodyThere = false;

}  // namespace

// Tests have no display. With one, the engine counts on a person.
extern "C" const char* SDL_GetCurrentVideoDriver() {
    // This definition hides the one in the SDL library, so the real function has to be looked up
    // behind it.
    static const auto ask =
        reinterpret_cast<decltype(&SDL_GetCurrentVideoDriver)>(dlsym(RTLD_NEXT, "SDL_GetCurrentVideoDriver"));
    return isSomebodyThere ? "x11" : ask();
}

namespace Engine {
namespace {

class PersonTest : public testing::Test {
protected:
    PersonTest() {
        isSomebodyThere = true;
        setenv("PATH", folder_.Path().c_str(), 1);
    }
    ~PersonTest() override {
        isSomebodyThere = false;
        setenv("PATH", path_.c_str(), 1);
    }

    // Initialised before the constructor's body replaces PATH, so it holds the old value for the
    // destructor.
    const std::string path_ = std::getenv("PATH");
    TemporaryFolder folder_;
};

TEST_F(PersonTest, ALinkOpensWhereTheDesktopHasAProgramForIt) {
    const std::string link = "https://example.org/terms";
    EXPECT_FALSE(Person::Open(link)) << "nothing would happen";

    const std::string opened = folder_ / "opened";
    const std::string opener = folder_ / "xdg-open";
    ASSERT_TRUE(Files::Write(opener, "#!/bin/sh\necho \"$1\" > " + opened));
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    EXPECT_TRUE(Person::Open(link));
    // The script runs on its own, and the shell creates the file before echo fills it, so waiting
    // for its existence would not be enough.
    WaitFor([&] { return !Files::Read(opened).value_or("").empty(); });
    EXPECT_EQ(Files::Read(opened), link + "\n");
    EXPECT_FALSE(Person::Open("market://details"));
}

}  // namespace
}  // namespace Engine
