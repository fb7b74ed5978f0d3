#include "engine/host/SingleWindow.h"

#include <fcntl.h>

#include <atomic>
#include <csignal>

#include "engine/files/Files.h"

namespace Engine {
namespace {

std::atomic<bool> isCalled = false;
static_assert(std::atomic<bool>::is_always_lock_free);  // a signal sets it

// What is locked apart: bytes of a file that has none.
constexpr int kContent = 0;
constexpr int kWindow = 1;
int lockFile = -1;

struct flock LockOf(int part) {
    struct flock lock {};
    lock.l_type = F_WRLCK;
    lock.l_start = part;
    lock.l_len = 1;
    return lock;
}

}  // namespace

// The system knows who holds the locks, and ends them with the process, however that ends.
bool SingleWindow::Take(const std::string& folder) {
    std::signal(SIGUSR1, [](int) { isCalled = true; });
    lockFile = open(Files::Join(folder, "window.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lockFile < 0) return true;  // nothing can be written there
    struct flock window = LockOf(kWindow);
    if (fcntl(lockFile, F_SETLK, &window) != 0) {
        const bool isTaken = fcntl(lockFile, F_GETLK, &window) == 0 && window.l_type != F_UNLCK && window.l_pid > 0;
        if (isTaken) kill(window.l_pid, SIGUSR1);
        return !isTaken;
    }
    struct flock content = LockOf(kContent);
    fcntl(lockFile, F_SETLKW, &content);
    return true;
}

void SingleWindow::Close() {
    struct flock window = LockOf(kWindow);
    window.l_type = F_UNLCK;
    if (lockFile >= 0) fcntl(lockFile, F_SETLK, &window);
}

bool SingleWindow::IsCalled() {
    return isCalled.exchange(false);
}

}  // namespace Engine
