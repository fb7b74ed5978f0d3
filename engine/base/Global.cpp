#include "engine/base/Global.h"

#include <vector>

#include "engine/base/ThreadPool.h"

namespace Engine {
namespace {

struct Made {
    std::mutex mutex;
    std::vector<void (*)()> destroyers;  // the newest last
};

Made& AllMade() {
    static auto* made = new Made;
    return *made;
}

}  // namespace

void Detail::RegisterGlobal(void (*destroy)()) {
    Made& made = AllMade();
    const std::lock_guard lock(made.mutex);
    made.destroyers.push_back(destroy);
}

void ResetGlobals() {
    Detail::GlobalSlot<ThreadPool>::Destroy();  // its works may use any of the others, also newer ones
    Made& made = AllMade();
    while (true) {
        void (*destroy)() = nullptr;
        {
            const std::lock_guard lock(made.mutex);
            if (made.destroyers.empty()) return;
            destroy = made.destroyers.back();
            made.destroyers.pop_back();
        }
        destroy();  // without the lock: a destructor may wait for threads that ask for other globals
    }
}

}  // namespace Engine
