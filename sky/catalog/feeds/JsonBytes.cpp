/*
 * Turns a JSON tree into compact bytes and back, for caches. WriteNode and Reader::Node mirror one
 * another, type byte first and then the content, so a change to one needs the same change in the
 * other. Read accepts only bytes that hold exactly one node and gives nothing for others.
 */
#include "sky/catalog/feeds/JsonBytes.h"

#include <cstdint>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/foundation/basics/Json.h"
#include "engine/files/Bytes.h"

namespace Tovu::Sky {
namespace {

using Engine::AppendRaw;
using Engine::AppendText;

// These values are written into the cached files, so a new order would make existing files read as
// something else.
enum class Type : char { Array = 1, Object, Text, Number, Null, Boolean };

void WriteNode(std::string& bytes, const Json& node) {
    const auto begin = [&](Type type) { bytes += static_cast<char>(type); };
    if (node.is_array()) {
        begin(Type::Array);
        AppendRaw(bytes, static_cast<std::int32_t>(node.size()));
        for (const Json& element : node) WriteNode(bytes, element);
    } else if (node.is_object()) {
        begin(Type::Object);
        AppendRaw(bytes, static_cast<std::int32_t>(node.size()));
        for (const auto& [name, member] : node.items()) {
            AppendText(bytes, name);
            WriteNode(bytes, member);
        }
    } else if (node.is_string()) {
        begin(Type::Text);
        AppendText(bytes, node.get_ref<const std::string&>());
    } else if (node.is_number()) {
        begin(Type::Number);
        // Integers are stored as floating point too: 5 comes back as 5.0, and beyond 2^53 not
        // every integer is kept exactly.
        AppendRaw(bytes, node.get<double>());
    } else if (node.is_boolean()) {
        begin(Type::Boolean);
        bytes += static_cast<char>(node.get<bool>());
    } else {
        begin(Type::Null);
    }
}

struct Reader : Engine::ByteReader {
    Json Node(int depth = 0) {
        constexpr int mostDepth = 100;
        // Keeps damaged bytes from exhausting the stack; the outermost node has depth 0.
        if (depth > mostDepth) throw std::runtime_error("too many nodes within one another");
        switch (Raw<Type>()) {
            case Type::Array: {
                Json array = Json::array();
                // A count of zero or below gives an empty array.
                for (auto count = Raw<std::int32_t>(); count > 0; --count) array.push_back(Node(depth + 1));
                return array;
            }
            case Type::Object: {
                Json object = Json::object();
                for (auto count = Raw<std::int32_t>(); count > 0; --count) {
                    // The name needs a statement of its own: in an assignment the right side is
                    // evaluated first, so object[Text()] = Node() would read the node before its
                    // name.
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
        // Reached when the type byte is none of the enum's values.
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
        Reader reader{{bytes}};
        Json node = reader.Node();
        // Bytes left over after the node mean that this is not what Write made.
        return reader.bytes.empty() ? std::optional(std::move(node)) : std::nullopt;
    } catch (const std::runtime_error&) {
        return std::nullopt;
    }
}

}  // namespace Tovu::Sky
