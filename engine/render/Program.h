#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/render/Gpu.h"
#include "engine/render/Properties.h"
#include "engine/render/Shader.h"

namespace Engine::Detail {

// A shader compiled for one pass and one set of keywords.
class Program {
public:
    Program(const Shader& shader, int pass, std::span<const std::string> keywords);

    // False for a text with errors; those are logged once, when it is compiled.
    explicit operator bool() const { return static_cast<bool>(program_); }

    // Makes it the one to draw with. Each input takes its value from the first of the sources that has it.
    void Use(std::span<const Properties* const> sources) const;

private:
    struct Input {
        PropertyName name;
        GLint location;
        GLenum type;
        int unit;  // of a texture
    };

    GpuObject program_;
    std::vector<Input> inputs_;
};

}  // namespace Engine::Detail
