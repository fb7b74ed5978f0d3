#include "engine/host/SingleWindow.h"

#include <fcntl.h>

#include <atomic>
#include <csignal>

#include "engine/files/Files.h"

namespace Engine {
namespace {

std::atomic<bool> isCalled = false;
static_assert(std::atomic<bool>::is_always_lock_free);  // a signal sets it

}  // namespace

// The system knows who holds the lock, and ends it with the process, however that ends.
bool SingleWindow::Take(const std::string& folder) {
    std::signal(SIGUSR1, [](int) { isCalled = true; });
    const int file = open(Files::Join(folder, "window.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return true;  // nothing can be written there
    struct flock lock {};
    lock.l_type = F_WRLCK;
    if (fcntl(file, F_SETLK, &lock) == 0) return true;
    const bool isTaken = fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0;
    if (isTaken) kill(lock.l_pid, SIGUSR1);
    return !isTaken;
}

bool SingleWindow::IsCalled() {
    return isCalled.exchange(false);
}

}  // namespace Engine
