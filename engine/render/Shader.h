#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Properties.h"

namespace Engine {

enum class Blend { None, Alpha, Premultiplied, Add };
enum class Cull { None, Back, Front };

// How triangles get their colours: a GLSL file of resources/shaders/, with both stages in one text and its settings in
// lines of their own (resources/shaders/README.md). The text is read when somebody asks for the name; the graphics side
// compiles it with the first drawing, each pass and set of keywords for itself.
class Shader {
public:
    // Null for a name without a file, which is logged. The same object for the same name.
    static std::shared_ptr<const Shader> Find(std::string_view name);

    Shader(std::string name, std::string_view text);

    const std::string& Name() const { return name_; }
    bool HasProperty(PropertyName name) const;
    // The values that the shader's file gives to inputs which nobody sets.
    const Properties& Defaults() const { return defaults_; }
    int PassCount() const { return passCount_; }
    const std::string& Source() const { return source_; }

    Blend BlendMode() const { return blend_; }
    Cull CullMode() const { return cull_; }
    bool IsTransparent() const { return blend_ != Blend::None; }
    bool WritesDepth() const { return writesDepth_; }
    // Whether it looks at nothing but place, colour and texture coordinates, so that many objects can be drawn as one.
    bool AllowsBatches() const { return allowsBatches_; }
    // Whether nothing shows where the colours of the vertices are transparent.
    bool IsTinted() const { return isTinted_; }
    // Whether nothing shines through where these colours and the main texture are solid.
    bool IsSolid() const { return isSolid_; }
    // What kind of thing it draws, for a camera that draws with one shader in place of all others.
    const std::string& RenderType() const { return renderType_; }
    // Whether it can stand in for the shaders of such a kind.
    bool Replaces(std::string_view renderType) const;

private:
    void ReadSetting(std::string_view line);
    void ReadUniform(std::string_view line);

    std::string name_;
    std::string source_;
    std::vector<PropertyName> properties_;
    Properties defaults_;
    int passCount_ = 1;
    Blend blend_ = Blend::None;
    Cull cull_ = Cull::None;
    bool writesDepth_ = true;
    bool allowsBatches_ = true;
    bool isTinted_ = false;
    bool isSolid_ = false;
    std::string renderType_;
    std::vector<std::string> replaced_;
};

}  // namespace Engine
