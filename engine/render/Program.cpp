#include "engine/render/Program.h"

#include <algorithm>
#include <array>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"
#include "engine/render/Texture.h"

namespace Engine::Detail {
namespace {

GpuObject Compile(GLenum stage, const std::string& text, std::string& errors) {
    GpuObject shader(glCreateShader(stage), [](GLuint n) { glDeleteShader(n); });
    const char* source = text.c_str();
    glShaderSource(shader.Name(), 1, &source, nullptr);
    glCompileShader(shader.Name());
    GLint isCompiled = 0;
    glGetShaderiv(shader.Name(), GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled) {
        std::array<char, 2000> log{};
        glGetShaderInfoLog(shader.Name(), log.size(), nullptr, log.data());
        errors += log.data();
    }
    return shader;
}

void SetInput(GLint location, GLenum type, const Properties::Value* value) {
    static const Properties::Value kZero = 0.0f;
    if (!value) value = &kZero;
    Vector4 v;
    if (const auto* number = std::get_if<float>(value)) v = {*number, *number, *number, *number};
    if (const auto* number = std::get_if<int>(value)) v.x = static_cast<float>(*number);
    if (const auto* vector = std::get_if<Vector4>(value)) v = *vector;
    switch (type) {
        case GL_FLOAT:
            glUniform1f(location, v.x);
            break;
        case GL_FLOAT_VEC2:
            glUniform2f(location, v.x, v.y);
            break;
        case GL_FLOAT_VEC3:
            glUniform3f(location, v.x, v.y, v.z);
            break;
        case GL_FLOAT_VEC4:
            glUniform4f(location, v.x, v.y, v.z, v.w);
            break;
        case GL_INT:
        case GL_BOOL: {
            const auto* number = std::get_if<int>(value);
            glUniform1i(location, number ? *number : static_cast<int>(v.x));
            break;
        }
        case GL_FLOAT_MAT4: {
            const auto* matrix = std::get_if<Matrix4x4>(value);
            const Matrix4x4 identity;
            glUniformMatrix4fv(location, 1, GL_TRUE, &(matrix ? matrix : &identity)->m[0][0]);
            break;
        }
        default:
            break;
    }
}

}  // namespace

Program::Program(const Shader& shader, int pass, std::span<const std::string> keywords) {
    std::string head = "#version 300 es\n#define PASS " + std::to_string(pass) + "\n";
    for (const std::string& keyword : keywords) head += "#define " + keyword + "\n";
    const std::string body =
        Global<Resources>().ReadText("shaders/Common", "glsl").value_or("") + "\n#line 1\n" + shader.Source();
    std::string errors;
    const GpuObject vertex = Compile(GL_VERTEX_SHADER, head + "#define VERTEX\n" + body, errors);
    const GpuObject fragment = Compile(GL_FRAGMENT_SHADER, head + "#define FRAGMENT\n" + body, errors);
    GpuObject program(glCreateProgram(), [](GLuint n) { glDeleteProgram(n); });
    const GLuint name = program.Name();
    glAttachShader(name, vertex.Name());
    glAttachShader(name, fragment.Name());
    glLinkProgram(name);
    GLint isLinked = 0;
    glGetProgramiv(name, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        std::array<char, 2000> log{};
        glGetProgramInfoLog(name, log.size(), nullptr, log.data());
        errors += log.data();
        std::ranges::replace(errors, '\n', ' ');
        Log::Error("Shader." + shader.Name() + ": " + errors);
        return;
    }

    GLint count = 0;
    glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
    int unit = 0;
    for (GLuint i = 0; i < static_cast<GLuint>(count); ++i) {
        std::array<char, 200> text{};
        GLint size = 0;
        Input input{"", 0, 0, -1};
        glGetActiveUniform(name, i, text.size(), nullptr, &size, &input.type, text.data());
        input.name = PropertyName(text.data());
        input.location = glGetUniformLocation(name, text.data());
        if (input.type == GL_SAMPLER_2D) input.unit = unit++;
        inputs_.push_back(input);
    }
    program_ = std::move(program);
}

void Program::Use(std::span<const Properties* const> sources) const {
    glUseProgram(program_.Name());
    for (const Input& input : inputs_) {
        const Properties::Value* value = nullptr;
        for (std::size_t i = 0; !value && i < sources.size(); ++i) value = sources[i]->Find(input.name);
        if (input.unit < 0) {
            SetInput(input.location, input.type, value);
            continue;
        }
        const auto* texture = value ? std::get_if<std::shared_ptr<Texture>>(value) : nullptr;
        GpuTexture::Bind(texture && *texture ? **texture : *WhiteTexture(), input.unit);
        glUniform1i(input.location, input.unit);
    }
}

}  // namespace Engine::Detail
