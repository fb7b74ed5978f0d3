#pragma once

#include <functional>
#include <string>
#include <string_view>

// The one log of the process. A failure is one line that names its place: "Class.Operation: what".
namespace Engine::Log {

enum class Kind { Error, Assert, Warning, Info, Exception };

struct Line {
    Kind kind;
    std::string_view message;
    std::string_view stack;  // known only for exceptions
};

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
void Exception(std::string_view message, std::string_view stack = {});

// Called from the thread that logs, for every line. A listener that logs itself is not called for those lines.
using Listener = std::function<void(const Line&)>;
int AddListener(Listener listener);
// No other thread is in a call of it any more when this returns.
void RemoveListener(int id);

// Whether failures and warnings also go to the standard error stream (they do at first).
void SetEcho(bool on);

// Runs a callback; what it throws becomes a line "place: what" and the answer false.
bool Guard(std::string_view place, const std::function<void()>& callback);
// Inside a catch block: logs the exception in flight.
void CurrentException(std::string_view place);

}  // namespace Engine::Log
