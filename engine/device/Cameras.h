#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Engine.h"

namespace Engine {

// The device's cameras.
class Cameras {
public:
    struct Camera {
        std::string name;
        bool isFrontFacing = false;
        float fieldOfView = 0;    // degrees, along the longer side
        bool isMirrored = false;  // delivers its pictures with the first row at the top
    };

    virtual const std::vector<Camera>& List() const = 0;
    // Null for a camera that is not there or that the person does not allow.
    virtual std::shared_ptr<CameraPicture> Open(const std::string& name, int width, int height) = 0;

protected:
    ~Cameras() = default;
};

}  // namespace Engine
