/*
 * Forks a child that takes the window of a folder, and checks what a second taker gets. The
 * parent's first Take fails while the child holds the window, and that attempt is the call on
 * which the child closes it. The next Take must succeed only once the child has written its last
 * file. Bytes through a pipe keep the two in step.
 */
#include "engine/host/SingleWindow.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/files/Files.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Engine {
namespace {

constexpr std::chrono::milliseconds kMoment{100};

// Closes its window when it is called, and then has something to write.
[[noreturn]] void BeTheFirst(const std::string& folder, int report) {
    const auto tell = [report] { return write(report, "!", 1) == 1; };
    if (!SingleWindow::Take(folder) || !tell()) _exit(1);
    while (!SingleWindow::IsCalled()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    SingleWindow::Close();
    if (!tell()) _exit(1);
    std::this_thread::sleep_for(kMoment);
    _exit(Files::Write(Files::Join(folder, "last"), "!") ? 0 : 1);
}

TEST(SingleWindowTest, WhoeverStartsAgainGetsTheWindowThatIsThereOrTheNextOne) {
    const TemporaryFolder folder;
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t first = fork();
    if (first == 0) BeTheFirst(folder.Path(), ends[1]);
    // With no writer left in the parent, read returns 0 instead of blocking for ever if the child
    // dies early.
    close(ends[1]);
    char word = 0;
    ASSERT_EQ(read(ends[0], &word, 1), 1);
    EXPECT_FALSE(SingleWindow::Take(folder.Path()));
    ASSERT_EQ(read(ends[0], &word, 1), 1) << "it has been called";
    EXPECT_TRUE(SingleWindow::Take(folder.Path()));
    EXPECT_TRUE(Files::Exists(Files::Join(folder.Path(), "last"))) << "two would write at a time";
    int status = 0;
    waitpid(first, &status, 0);
    EXPECT_EQ(status, 0);
    close(ends[0]);
}

}  // namespace
}  // namespace Engine
