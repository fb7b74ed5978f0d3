#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <thread>
#include <type_traits>

#include "common/foundation/startup/Singleton.h"

namespace Tovu {

// The way back to the main thread: any thread may post, and everything posted runs at the beginning of the next frame,
// in the order in which it came.
//
//   Dispatcher::Add([listener, answer] { if (listener) listener->Show(answer); });
//
// Dispatcher::Instance() must be asked on the main thread before anybody posts. What is posted without a dispatcher is
// lost: with an error line before the first one exists, silently after its end.
class Dispatcher : public Singleton<Dispatcher> {
public:
    static void Add(std::function<void()> action);
    // The routine starts on the dispatcher's object in the next frame.
    static void Add(Engine::Routine routine);
    // A coroutine must be called before it is posted: its arguments are then its own.
    template <class F>
    requires std::same_as<std::invoke_result_t<F&>, Engine::Routine>
    static void Add(F) = delete;

    // The main thread, once a dispatcher was made.
    static std::optional<std::thread::id> CurrentThreadId();

    void OnCreate() override;

private:
    void Run();

    Engine::Subscription frame_;
};

}  // namespace Tovu
