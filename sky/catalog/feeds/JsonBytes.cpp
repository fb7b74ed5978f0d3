#include "sky/catalog/feeds/JsonBytes.h"

#include <bit>
#include <cstdint>
#include <cstring>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace Tovu::Sky {
namespace {

using Json = nlohmann::ordered_json;

static_assert(std::endian::native == std::endian::little);

enum class Type : char { Array = 1, Object, Text, Number, Null, Boolean };

template <class T>
void WriteRaw(std::string& bytes, T value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

void WriteText(std::string& bytes, std::string_view text) {
    std::size_t size = text.size();
    for (; size >= 0x80; size >>= 7) bytes += static_cast<char>(size | 0x80);
    bytes += static_cast<char>(size);
    bytes += text;
}

void WriteNode(std::string& bytes, const Json& node) {
    const auto begin = [&](Type type) { bytes += static_cast<char>(type); };
    if (node.is_array()) {
        begin(Type::Array);
        WriteRaw(bytes, static_cast<std::int32_t>(node.size()));
        for (const Json& element : node) WriteNode(bytes, element);
    } else if (node.is_object()) {
        begin(Type::Object);
        WriteRaw(bytes, static_cast<std::int32_t>(node.size()));
        for (const auto& [name, member] : node.items()) {
            WriteText(bytes, name);
            WriteNode(bytes, member);
        }
    } else if (node.is_string()) {
        begin(Type::Text);
        WriteText(bytes, node.get_ref<const std::string&>());
    } else if (node.is_number()) {
        begin(Type::Number);
        WriteRaw(bytes, node.get<double>());
    } else if (node.is_boolean()) {
        begin(Type::Boolean);
        bytes += static_cast<char>(node.get<bool>());
    } else {
        begin(Type::Null);
    }
}

struct Reader {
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
    Json Node(int depth = 0) {
        constexpr int mostDepth = 100;
        if (depth > mostDepth) throw std::runtime_error("too many nodes within one another");
        switch (Raw<Type>()) {
            case Type::Array: {
                Json array = Json::array();
                for (auto count = Raw<std::int32_t>(); count > 0; --count) array.push_back(Node(depth + 1));
                return array;
            }
            case Type::Object: {
                Json object = Json::object();
                for (auto count = Raw<std::int32_t>(); count > 0; --count) {
                    const std::string name = Text();
                    object[name] = Node(depth + 1);
                }
                return object;
            }
            case Type::Text:
                return Text();
            case Type::Number:
                return Raw<double>();
            case Type::Null:
                return nullptr;
            case Type::Boolean:
                return Raw<char>() != 0;
        }
        throw std::runtime_error("a node of no known type");
    }
};

}  // namespace

std::string JsonBytes::Write(const Json& node) {
    std::string bytes;
    WriteNode(bytes, node);
    return bytes;
}

std::optional<Json> JsonBytes::Read(std::string_view bytes) {
    try {
        Reader reader{bytes};
        Json node = reader.Node();
        return reader.bytes.empty() ? std::optional(std::move(node)) : std::nullopt;
    } catch (const std::runtime_error&) {
        return std::nullopt;
    }
}

}  // namespace Tovu::Sky
