#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Engine {

enum class PermissionAnswer { Granted = 0, Cancelled = 1, Denied = 2 };

// What the person allows the application, by names such as "android.permission.CAMERA".
class Permissions {
public:
    // True when all of them are granted.
    virtual bool Has(const std::vector<std::string>& names) = 0;

    // Asks the person in a dialog that pauses the application and resumes it. The answer carries the code of its
    // request and comes from another thread.
    using Answer = std::function<void(int code, PermissionAnswer answer)>;
    virtual void Request(std::vector<std::string> names, int code, Answer answer) = 0;

protected:
    ~Permissions() = default;
};

}  // namespace Engine
