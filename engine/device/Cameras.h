#pragma once

#include <string>
#include <vector>

namespace Engine {

// The device's cameras.
class Cameras {
public:
    struct Camera {
        std::string name;
        bool isFrontFacing = false;
        float fieldOfView = 0;  // degrees, along the longer side
    };

    virtual const std::vector<Camera>& List() const = 0;

protected:
    ~Cameras() = default;
};

}  // namespace Engine
