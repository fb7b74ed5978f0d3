#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

// The pieces of binary files: little-endian numbers, and texts with their size before them, 7 bits at a time, the
// lowest first, the high bit on all but the last byte.
namespace Engine {

static_assert(std::endian::native == std::endian::little);

template <class T>
void AppendRaw(std::string& bytes, T value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

inline void AppendText(std::string& bytes, std::string_view text) {
    std::size_t size = text.size();
    for (; size >= 0x80; size >>= 7) bytes += static_cast<char>(size | 0x80);
    bytes += static_cast<char>(size);
    bytes += text;
}

// Takes one piece after the other from the front, and throws where the bytes end too early.
struct ByteReader {
    std::string_view bytes;

    std::string_view Take(std::size_t size) {
        if (size > bytes.size()) throw std::runtime_error("the bytes end too early");
        const std::string_view taken = bytes.substr(0, size);
        bytes.remove_prefix(size);
        return taken;
    }
    template <class T>
    T Raw() {
        T value;
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    std::string Text() {
        std::uint64_t size = 0;
        for (int shift = 0;; shift += 7) {
            const auto byte = Raw<std::uint8_t>();
            size |= static_cast<std::uint64_t>(byte & 0x7f) << shift;
            if (byte < 0x80) return std::string(Take(size));
            if (shift > 28) throw std::runtime_error("a text is too long");
        }
    }
};

}  // namespace Engine
