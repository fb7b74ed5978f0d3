#include "engine/base/Global.h"

#include <vector>

#include "engine/base/ThreadPool.h"

namespace Engine {
namespace {

std::vector<void (*)()>& Destroyers() {
    static auto* list = new std::vector<void (*)()>;
    return *list;
}

}  // namespace

namespace Detail {

std::recursive_mutex& GlobalsMutex() {
    static auto* mutex = new std::recursive_mutex;
    return *mutex;
}

void RegisterGlobal(void (*destroy)()) {
    Destroyers().push_back(destroy);
}

}  // namespace Detail

void ResetGlobals() {
    Detail::GlobalSlot<ThreadPool>::Destroy();  // its works may use any of the others, also newer ones
    while (true) {
        void (*destroy)() = nullptr;
        {
            const std::lock_guard lock(Detail::GlobalsMutex());
            if (Destroyers().empty()) return;
            destroy = Destroyers().back();
            Destroyers().pop_back();
        }
        destroy();  // without the lock: a destructor may wait for threads that ask for other globals
    }
}

}  // namespace Engine
