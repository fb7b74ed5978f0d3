#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/Engine.h"

namespace Engine {

namespace Detail {

// One running routine together with those that it waits for.
struct RoutineState {
    enum class Wait { NextFrame, RunningTime, RealTime, EndOfFrame };

    std::coroutine_handle<> current;  // the innermost one, which goes on next
    Wait wait = Wait::NextFrame;
    double until = 0;
    bool stopped = false;
};

}  // namespace Detail

// Work over several frames, written as one function and owned by the component that starts it:
//
//   Routine Hint::Show() {
//       co_await Seconds{2};
//       while (alpha > 0) { alpha -= 0.1f; co_await NextFrame{}; }
//   }
//   StartRoutine(Show());
//
// Arguments are taken by value, because references would dangle over the frames. A routine that is stopped is
// destroyed where it waits: what it holds is released by destructors.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        Detail::RoutineState* state = nullptr;
        std::coroutine_handle<> caller;
        std::exception_ptr error;

        struct Final {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> self) noexcept;
            void await_resume() noexcept {}
        };

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        Final final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    // One routine may wait for another: co_await Show();
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle caller);
    void await_resume() const {
        if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
    }

private:
    friend class Scene;
    explicit Routine(Handle handle) : handle_(handle) {}

    Handle handle_;
};

// What a routine can wait for.

struct NextFrame {
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const noexcept {}
};

// Seconds of the running time.
struct Seconds {
    double seconds;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const noexcept {}
};

struct RealSeconds {
    double seconds;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const noexcept {}
};

// The moment after everything is drawn.
struct EndOfFrame {
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Handle routine) const;
    void await_resume() const noexcept {}
};

// Asked at once and then once a frame.
class Until : public Routine {
public:
    explicit Until(std::function<bool()> condition) : Routine(Ask(std::move(condition))) {}

private:
    static Routine Ask(std::function<bool()> condition);
};

class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::weak_ptr<Detail::RoutineState> state) : state_(std::move(state)) {}
    bool IsRunning() const;
    void Stop();

private:
    std::weak_ptr<Detail::RoutineState> state_;
};

}  // namespace Engine
