/*
 * Builds the program for one pass and set of keywords, then feeds its inputs in two steps. Note
 * looks up a value for each input and packs it into Values, as 32-bit words or as a texture; Use
 * reads them back and sends the numbers that changed. Both walk inputs_ in the same order and take
 * sizes from WordCount, so Use needs values that a Note of the same program made. numbers_ keeps
 * the words sent last, in that order too.
 */
#include "engine/render/Program.h"

#include <algorithm>
#include <array>
#include <cstring>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"
#include "engine/math/Rounding.h"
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
    // A failure still goes on to the link, which then fails as well, so that one message holds the
    // errors of both stages.
    if (!isCompiled) {
        std::array<char, 2000> log{};
        glGetShaderInfoLog(shader.Name(), log.size(), nullptr, log.data());
        errors += log.data();
    }
    return shader;
}

// In 32-bit words. A type that is not listed takes no room, and SetNumbers passes over it.
std::size_t WordCount(GLenum type) {
    switch (type) {
        case GL_FLOAT:
        case GL_INT:
        case GL_BOOL:
            return 1;
        case GL_FLOAT_VEC2:
            return 2;
        case GL_FLOAT_VEC3:
            return 3;
        case GL_FLOAT_VEC4:
            return 4;
        case GL_FLOAT_MAT4:
            return 16;
        default:
            return 0;
    }
}

void NoteNumbers(GLenum type, const Properties::Value* value, Values& values) {
    const auto add = [&](const void* numbers) { values.Add(numbers, WordCount(type)); };
    static const Properties::Value kZero = 0.0f;
    // An input that no source sets reads as zero, or as the identity if it is a matrix.
    if (!value) value = &kZero;
    if (type == GL_FLOAT_MAT4) {
        static const Matrix4x4 kIdentity;
        const auto* matrix = std::get_if<Matrix4x4>(value);
        return add(matrix ? matrix : &kIdentity);
    }
    Vector4 v;
    const auto* whole = std::get_if<int>(value);
    // A float fills the whole vector: 0.5 gives a vec3 of (0.5, 0.5, 0.5). An int sets x alone.
    if (const auto* number = std::get_if<float>(value)) v = {*number, *number, *number, *number};
    if (whole) v.x = static_cast<float>(*whole);
    if (const auto* vector = std::get_if<Vector4>(value)) v = *vector;
    if (type != GL_INT && type != GL_BOOL) return add(&v);
    // An int for an int input skips the way through float, which would turn 16777217 into
    // 16777216.
    const std::int32_t number = whole ? *whole : Truncate<std::int32_t>(v.x);
    add(&number);
}

void SetNumbers(GLint location, GLenum type, const std::uint32_t* words) {
    std::array<float, 16> v;
    std::memcpy(v.data(), words, WordCount(type) * sizeof(std::uint32_t));
    switch (type) {
        case GL_FLOAT:
            return glUniform1fv(location, 1, v.data());
        case GL_FLOAT_VEC2:
            return glUniform2fv(location, 1, v.data());
        case GL_FLOAT_VEC3:
            return glUniform3fv(location, 1, v.data());
        case GL_FLOAT_VEC4:
            return glUniform4fv(location, 1, v.data());
        case GL_FLOAT_MAT4:
            // GL_TRUE because the numbers come row by row, while GL keeps columns.
            return glUniformMatrix4fv(location, 1, GL_TRUE, v.data());
        case GL_INT:
        case GL_BOOL:
            return glUniform1i(location, static_cast<GLint>(words[0]));
        default:
            return;
    }
}

}  // namespace

void Values::Clear() {
    words_.clear();
    pictures_.clear();
}

void Values::Add(const void* numbers, std::size_t count) {
    const std::size_t begin = words_.size();
    words_.resize(begin + count);
    std::memcpy(words_.data() + begin, numbers, count * sizeof(std::uint32_t));
}

void Values::Add(const std::shared_ptr<Texture>& texture) {
    pictures_.push_back({texture, GpuTexture::StateOf(*texture)});
}

Program::Program(const Shader& shader, int pass, std::span<const std::string> keywords) {
    // The #version line must come before all else in the text, so the defines follow it.
    std::string head = "#version 300 es\n#define PASS " + std::to_string(pass) + "\n";
    for (const std::string& keyword : keywords) head += "#define " + keyword + "\n";
    // #line starts the count again after the common text, so that errors name lines of the
    // shader's own source.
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
        // Uniforms in the order mat4, sampler2D, vec4, sampler2D get texture units 0 and 1, and 16
        // + 4 = 20 words in numbers_.
        if (input.type == GL_SAMPLER_2D) input.unit = unit++;
        if (input.unit < 0) numbers_.resize(numbers_.size() + WordCount(input.type));
        inputs_.push_back(input);
    }
    program_ = std::move(program);
}

void Program::Note(std::span<const Properties* const> sources, Values& values) const {
    for (const Input& input : inputs_) {
        const Properties::Value* value = nullptr;
        // The first source that has the name wins, so the order of the sources is their rank.
        for (std::size_t i = 0; !value && i < sources.size(); ++i) value = sources[i]->Find(input.name);
        if (input.unit < 0) {
            NoteNumbers(input.type, value, values);
            continue;
        }
        // A null texture or a value of another type gives the white one.
        const auto* given = value ? std::get_if<std::shared_ptr<Texture>>(value) : nullptr;
        values.Add(given && *given ? *given : WhiteTexture());
    }
}

void Program::Use(Values::Reader values) const {
    glUseProgram(program_.Name());
    std::uint32_t* known = numbers_.data();
    for (const Input& input : inputs_) {
        if (input.unit >= 0) {
            // Bound at each use, since texture units belong to the context and other programs
            // share them. Which unit a sampler reads is kept by the program, so that is sent once.
            GpuTexture::Bind(values.Picture(), input.unit);
            if (isNew_) glUniform1i(input.location, input.unit);
            continue;
        }
        const std::size_t count = WordCount(input.type);
        const std::uint32_t* numbers = values.Numbers(count);
        // A program keeps its uniforms while others are in use, so equal words need no call. The
        // bits are compared: 0.0 and -0.0 differ, which costs one call and changes nothing else.
        if (isNew_ || !std::equal(numbers, numbers + count, known)) SetNumbers(input.location, input.type, numbers);
        // Moves on even when nothing was sent, or the next input would be compared with the wrong
        // words.
        known = std::copy_n(numbers, count, known);
    }
    isNew_ = false;
}

}  // namespace Engine::Detail
