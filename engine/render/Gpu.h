#pragma once

#include <GLES3/gl3.h>

#include <array>
#include <cstdint>
#include <memory>

#include "engine/Engine.h"
#include "engine/render/Area.h"
#include "engine/render/CompressedPixels.h"

namespace Engine {

// What textures and meshes own in the OpenGL context. For the sources of this folder only.
namespace Detail {

// An object of the context, released with its owner. Once the context is gone, it reads as none.
class GpuObject {
public:
    using Release = void (*)(GLuint);

    GpuObject() = default;
    GpuObject(GLuint name, Release release);
    GpuObject(GpuObject&& other) noexcept { *this = std::move(other); }
    GpuObject& operator=(GpuObject&& other) noexcept;
    ~GpuObject();

    // The context is gone, or another one: none that was made until now is there any more.
    static void ForgetAll();

    explicit operator bool() const { return name_ != 0 && !context_.expired(); }
    GLuint Name() const { return name_; }

private:
    GLuint name_ = 0;
    Release release_ = nullptr;
    std::weak_ptr<const int> context_;
};

GpuObject NewBuffer();

class GpuTexture {
public:
    // For drawing with it; uploads what changed.
    static void Bind(Texture& texture, int unit);
    // What is drawn goes there from now on; null is the screen. False when the graphics side does not know the format.
    static bool DrawTo(const std::shared_ptr<RenderTexture>& target, bool needsDepth = true);
    // Whatever is read comes from there, with all that was drawn.
    static void ReadFrom(const std::shared_ptr<RenderTexture>& target);

    static void CopyToScreen(const std::shared_ptr<RenderTexture>& source, const Area& area);

    // Another number after each change of what the texture shows.
    static std::uint64_t StateOf(const Texture& texture);
    // For drawing that nobody else can know of.
    static void MarkChanged(RenderTexture& texture);

    // Whether the device reads such pixels as they are.
    static bool Reads(PixelFormat format);

private:
    static void Upload(Texture& texture, bool isNew);
    static bool BindAsTarget(RenderTexture& texture, bool needsDepth);
    static void Finish(RenderTexture& texture);

    GpuObject texture_;
    GpuObject framebuffer_;
    // Scenes are drawn with several samples a pixel, for smooth edges.
    GpuObject smoothFramebuffer_;
    GpuObject smoothColor_;
    GpuObject smoothDepth_;
};

// Where each part of a vertex goes; the same in all shaders.
enum Attribute : GLuint { kPosition, kColor, kUv, kUv2, kNormal, kTangent, kAttributeCount };

class GpuMesh {
public:
    // Uploads what changed and draws some of the triangles.
    static void Draw(Mesh& mesh, std::uint32_t first, std::uint32_t count);
    static std::uint64_t StateOf(const Mesh& mesh);

private:
    GpuObject layout_;
    std::array<GpuObject, kAttributeCount> parts_;
    std::array<bool, kAttributeCount> isWhole_{};  // the parts that the layout has
    GpuObject triangles_;
    bool isSound_ = false;  // no triangle points beyond the vertices
};

}  // namespace Detail
}  // namespace Engine
