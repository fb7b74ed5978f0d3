#pragma once

#include <functional>
#include <string>

namespace Engine {

// What was copied last: Global<Clipboard>(). The host connects it with the desktop's; without one it is the
// application's own.
class Clipboard {
public:
    std::function<std::string()> read;
    std::function<void(const std::string&)> write;

    std::string Text() const { return read ? read() : text_; }
    void SetText(const std::string& text) {
        text_ = text;
        if (write) write(text);
    }

private:
    std::string text_;
};

}  // namespace Engine
