#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Global.h"

namespace Engine {

// Whether a stopped thread is about to change a file.
inline bool IsChangingFiles(pid_t thread) {
    constexpr long kChanges[] = {
        SYS_write,  SYS_writev, SYS_pwrite64, SYS_ftruncate, SYS_renameat, SYS_renameat2, SYS_unlinkat,
#ifdef SYS_rename
        SYS_rename, SYS_unlink,
#endif
    };
    __ptrace_syscall_info call{};
    if (ptrace(PTRACE_GET_SYSCALL_INFO, thread, sizeof call, &call) <= 0 || call.op != PTRACE_SYSCALL_INFO_ENTRY) {
        return false;
    }
    return std::ranges::count(kChanges, static_cast<long>(call.entry.nr)) > 0;
}

// Whether all other threads of this process wait for something. One that works may hold a lock, of the allocator say,
// that a forked process would find closed for ever.
inline bool DoOthersSleep() {
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        if (thread.path().filename() == std::to_string(gettid())) continue;
        std::ifstream file(thread.path() / "stat");  // "17 (its name) S ..."; empty for one that has ended
        std::string line;
        std::getline(file, line);
        const std::size_t name = line.rfind(')');
        if (name != line.npos && line.substr(name + 2, 1) != "S") return false;
    }
    return true;
}

// Ends a process that does this work over and over before the first change that one of them makes to a file, before the
// second one and so on, and each time looks at what is left. Between two changes the disk stays as it is, so no other
// moment is left out. The works of all processes are numbered; the check gets the number of the one that was broken
// off.
inline void KillBeforeEachChange(const std::function<void(int number)>& work,
                                 const std::function<void(int number)>& check) {
    const auto shared = std::unique_ptr<void, void (*)(void*)>(
        mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0),
        [](void* memory) { munmap(memory, sizeof(std::atomic<int>)); });
    auto& number = *new (shared.get()) std::atomic<int>(0);
    bool isWhole = false;
    for (int change = 1; !isWhole; ++change) {
        ResetGlobals();                 // a child process has no threads
        const int second = number + 2;  // the first one has more to prepare
        // A test's server may still be busy with the last process; threads that it began meanwhile show the second
        // time.
        while (!DoOthersSleep() || !DoOthersSleep()) usleep(100);
        const pid_t process = fork();
        ASSERT_GE(process, 0);
        if (process == 0) {
            raise(SIGSTOP);
            while (true) work(++number);
        }
        waitpid(process, nullptr, WUNTRACED);
        ASSERT_EQ(ptrace(PTRACE_SEIZE, process, nullptr, PTRACE_O_TRACESYSGOOD | PTRACE_O_TRACECLONE), 0);
        kill(process, SIGCONT);
        int left = change;
        int status = 0;
        for (pid_t thread; (thread = waitpid(-1, &status, __WALL)) > 0;) {
            if (!WIFSTOPPED(status)) continue;
            isWhole = number > second;
            if (isWhole || (number == second && IsChangingFiles(thread) && --left == 0)) {
                kill(process, SIGKILL);
            } else {
                const int signal = WSTOPSIG(status);
                const bool isOwn = signal == (SIGTRAP | 0x80) || status >> 16 != 0;
                ptrace(PTRACE_SYSCALL, thread, nullptr, isOwn ? 0 : signal);
            }
        }
        ASSERT_TRUE(isWhole || left == 0) << "the work ended by itself, with the status " << status;
        check(number);
        if (testing::Test::HasFailure()) return;
    }
}

}  // namespace Engine
