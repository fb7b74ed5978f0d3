#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"

namespace Engine {

// The name of a shader's input, "_MainTex". Made from a literal it costs nothing at run time.
struct PropertyName {
    constexpr PropertyName(const char* name) : PropertyName(std::string_view(name)) {}
    constexpr PropertyName(std::string_view name) {
        for (const char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 0x100000001b3u;
    }
    friend constexpr auto operator<=>(const PropertyName&, const PropertyName&) = default;

    std::uint64_t hash = 0xcbf29ce484222325u;
};

// Values for the inputs of shaders. What nobody set reads as zero or none.
class Properties {
public:
    using Value = std::variant<float, int, Vector4, Matrix4x4, std::shared_ptr<Texture>>;

    bool IsSet(PropertyName name) const { return Find(name) != nullptr; }

    float GetFloat(PropertyName name) const;
    int GetInt(PropertyName name) const;
    Vector4 GetVector(PropertyName name) const;
    Color GetColor(PropertyName name) const;
    Matrix4x4 GetMatrix(PropertyName name) const;
    std::shared_ptr<Texture> GetTexture(PropertyName name) const;

    void SetFloat(PropertyName name, float value) { Set(name, value); }
    void SetInt(PropertyName name, int value) { Set(name, value); }
    void SetVector(PropertyName name, const Vector4& value) { Set(name, value); }
    void SetColor(PropertyName name, const Color& c) { Set(name, Vector4{c.r, c.g, c.b, c.a}); }
    void SetMatrix(PropertyName name, const Matrix4x4& value) { Set(name, value); }
    void SetTexture(PropertyName name, std::shared_ptr<Texture> texture) { Set(name, std::move(texture)); }

    const Value* Find(PropertyName name) const;
    friend bool operator==(const Properties&, const Properties&) = default;

private:
    struct Entry {
        PropertyName name;
        Value value;
        friend bool operator==(const Entry&, const Entry&) = default;
    };
    void Set(PropertyName name, Value value);

    std::vector<Entry> entries_;  // by name
};

// Values for all materials that do not set their own: Global<GlobalProperties>().
class GlobalProperties : public Properties {};

}  // namespace Engine
