#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/render/Gpu.h"
#include "engine/render/Properties.h"
#include "engine/render/Shader.h"

namespace Engine::Detail {

// What programs draw with, one input after the other.
class Values {
public:
    struct Picture {
        std::shared_ptr<Texture> texture;
        std::uint64_t state;

        friend bool operator==(const Picture&, const Picture&) = default;
    };

    void Clear();
    void Add(const void* numbers, std::size_t count);
    void Add(const std::shared_ptr<Texture>& texture);
    friend bool operator==(const Values&, const Values&) = default;

    struct Place {
        std::size_t word;
        std::size_t picture;

        friend bool operator==(const Place&, const Place&) = default;
    };
    Place End() const { return {words_.size(), pictures_.size()}; }

    // Goes through them in the same order.
    class Reader {
    public:
        Reader(const Values& values, Place from)
            : word_(values.words_.data() + from.word), picture_(values.pictures_.data() + from.picture) {}
        const std::uint32_t* Numbers(std::size_t count) { return std::exchange(word_, word_ + count); }
        Texture& Picture() { return *picture_++->texture; }

    private:
        const std::uint32_t* word_;
        const Values::Picture* picture_;
    };

private:
    std::vector<std::uint32_t> words_;  // the bits of all numbers
    std::vector<Picture> pictures_;
};

// A shader compiled for one pass and one set of keywords.
class Program {
public:
    Program(const Shader& shader, int pass, std::span<const std::string> keywords);

    // False for a text with errors; those are logged once, when it is compiled.
    explicit operator bool() const { return static_cast<bool>(program_); }

    // Adds a value for each input, from the first of the sources that has it.
    void Note(std::span<const Properties* const> sources, Values& values) const;
    // Makes it the one to draw with, with the next of these values.
    void Use(Values::Reader values) const;
    // Many devices compile it only when something is drawn with it.
    bool IsNew() const { return isNew_; }

private:
    struct Input {
        PropertyName name;
        GLint location;
        GLenum type;
        int unit;  // of a texture
    };

    GpuObject program_;
    std::vector<Input> inputs_;
    mutable std::vector<std::uint32_t> numbers_;  // that it was last used with: it keeps them
    mutable bool isNew_ = true;
};

}  // namespace Engine::Detail
