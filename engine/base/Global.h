#pragma once

#include <atomic>
#include <mutex>

namespace Engine {

// The process-wide object of a class: made at the first question, the same one from then on.
//
//   Global<Clock>().FrameTime()
//
// Nothing exists before it is asked for. ResetGlobals() waits for the works of the ThreadPool and then destroys all of
// them, the newest first: a test starts with a fresh process that way. Derive the process-wide objects of a whole
// application from this and from nothing else.
template <class T>
T& Global();

void ResetGlobals();

namespace Detail {
void RegisterGlobal(void (*destroy)());

template <class T>
struct GlobalSlot {
    static inline std::atomic<T*> object = nullptr;
    static inline std::mutex making;  // of this class alone: whoever makes another one never waits for it
    static void Destroy() { delete object.exchange(nullptr); }
};
}  // namespace Detail

template <class T>
T& Global() {
    using Slot = Detail::GlobalSlot<T>;
    if (T* object = Slot::object.load(std::memory_order_acquire)) return *object;
    const std::lock_guard lock(Slot::making);
    if (T* object = Slot::object.load(std::memory_order_relaxed)) return *object;
    T* object = new T;
    Detail::RegisterGlobal(&Slot::Destroy);  // before others see it, who then count as newer
    Slot::object.store(object, std::memory_order_release);
    return *object;
}

}  // namespace Engine
