#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Properties.h"
#include "engine/render/Shader.h"

namespace Engine {

// A shader with values for its inputs. Copies are independent of each other. Objects whose materials are equal in
// content are drawn together, so an own copy for each costs little.
class Material {
public:
    // A name without a shader gives a material that draws nothing.
    explicit Material(std::string_view shaderName) : shader_(Shader::Find(shaderName)) {}
    explicit Material(std::shared_ptr<const Shader> shader) : shader_(std::move(shader)) {}

    // The resource's, with its scale: "sprite@1".
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

    const std::shared_ptr<const Shader>& GetShader() const { return shader_; }
    void SetShader(std::shared_ptr<const Shader> shader) { shader_ = std::move(shader); }

    // Takes all that is not set here from another material, as it is at each moment. That one has no original itself.
    void SetOriginal(std::shared_ptr<const Material> original) { original_ = std::move(original); }
    const std::shared_ptr<const Material>& Original() const { return original_; }

    // Whether the shader has this input, or somebody set it.
    bool HasProperty(PropertyName name) const;

    // What nobody set reads as the shader's own value.
    float GetFloat(PropertyName name) const { return Holder(name).GetFloat(name); }
    int GetInt(PropertyName name) const { return Holder(name).GetInt(name); }
    Vector4 GetVector(PropertyName name) const { return Holder(name).GetVector(name); }
    Color GetColor(PropertyName name) const { return Holder(name).GetColor(name); }
    Matrix4x4 GetMatrix(PropertyName name) const { return Holder(name).GetMatrix(name); }
    std::shared_ptr<Texture> GetTexture(PropertyName name) const { return Holder(name).GetTexture(name); }

    void SetFloat(PropertyName name, float value) { values_.SetFloat(name, value); }
    void SetInt(PropertyName name, int value) { values_.SetInt(name, value); }
    void SetVector(PropertyName name, const Vector4& value) { values_.SetVector(name, value); }
    void SetColor(PropertyName name, const Color& value) { values_.SetColor(name, value); }
    void SetMatrix(PropertyName name, const Matrix4x4& value) { values_.SetMatrix(name, value); }
    void SetTexture(PropertyName name, std::shared_ptr<Texture> value) { values_.SetTexture(name, std::move(value)); }

    static constexpr PropertyName kMainTexture{"_MainTex"};
    std::shared_ptr<Texture> MainTexture() const { return GetTexture(kMainTexture); }
    void SetMainTexture(std::shared_ptr<Texture> texture) { SetTexture(kMainTexture, std::move(texture)); }

    // Perspective cameras draw lower numbers first. At first 2000 for a solid shader and 3000 for a transparent one.
    int Queue() const;
    void SetQueue(int queue) { queue_ = queue; }

    // Names that the shader's text can test with #ifdef.
    const std::vector<std::string>& Keywords() const { return keywords_; }
    void SetKeywords(std::vector<std::string> keywords) { keywords_ = std::move(keywords); }
    bool IsKeywordEnabled(std::string_view keyword) const;
    void EnableKeyword(std::string_view keyword);
    void DisableKeyword(std::string_view keyword);

    const Properties& Values() const { return values_; }
    bool LooksLike(const Material& other) const {
        return this == &other || (shader_ == other.shader_ && original_ == other.original_ &&
                                  keywords_ == other.keywords_ && values_ == other.values_);
    }

private:
    const Properties& Holder(PropertyName name) const;

    std::string name_;
    std::shared_ptr<const Shader> shader_;
    std::shared_ptr<const Material> original_;
    std::vector<std::string> keywords_;
    std::optional<int> queue_;
    Properties values_;
};

}  // namespace Engine
