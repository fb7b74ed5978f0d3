#pragma once

#include <memory>
#include <optional>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"
#include "engine/render/Image.h"
#include "engine/render/PixelCopy.h"
#include "engine/render/RenderTexture.h"

namespace Engine {

class Shader;

// Everything that is drawn goes through here: Global<Graphics>(). It needs a Window; without one nothing may be drawn,
// while meshes, textures and materials work as ever.
class Graphics {
public:
    Graphics();
    ~Graphics();

    // All cameras of the scene, by their depth. False when that gives the picture that the screen has already: then
    // nothing is drawn, and there is nothing to show.
    bool DrawFrame();
    // The screen lost its picture: the next frame is drawn in any case.
    void ForgetFrame();
    // The device lost all that it held, as a phone may do in the background. What is drawn next gets there once more;
    // who draws a picture only once does it again.
    void ForgetAll();
    Event<> PicturesLost;
    // Compiles what such a material draws with, so that no frame has to wait for it. False when it is there already.
    bool Prepare(const Material& material);
    // Cameras compile so many looks from now on, and leave out what needs more; without a number they compile them all.
    // For scenes that begin in the dark, and would hold up their first frame.
    void AllowNewLooks(std::optional<std::size_t> count);
    // One camera to its target, see Camera::Render.
    void Draw(Camera& camera, const std::shared_ptr<const Shader>& replacement = nullptr);

    // Where the following operations draw to; null is the screen. Whoever sets another one puts the old one back.
    const std::shared_ptr<RenderTexture>& Target() const;
    void SetTarget(std::shared_ptr<RenderTexture> target);
    // Whether what is drawn to such a target can be read back.
    bool Supports(TargetFormat format);
    // Whether the device reads such pixels as they are. Compressed ones that it cannot read are unpacked when they are
    // drawn first, which is better done before, on another thread.
    static bool Supports(PixelFormat format);

    void Clear(const Color& color);
    // 3 channels leave the coverage out. Targets of floats are cut to 0 to 1.
    Image ReadPixels(int channels = 3);
    // The same of the screen or a target of bytes, beside the frames that follow.
    PixelCopy CopyPixels();

    // Draws the source over the whole target, as it is or with a material, whose main texture it then is.
    void Blit(const std::shared_ptr<Texture>& source, std::shared_ptr<RenderTexture> target);
    void Blit(const std::shared_ptr<Texture>& source, std::shared_ptr<RenderTexture> target, const Material& material,
              int pass = 0);

    // One rectangle, at once. Its place counts in the pixel matrix, which spans the viewport; a new target resets both
    // to its size in pixels from the bottom left.
    struct Quad {
        Rect place;
        Rect uv{0, 0, 1, 1};
        Rect uv2{0, 0, 1, 1};
        Color color;
    };
    void SetViewport(const Rect& pixels);
    void SetPixelMatrix(float left, float right, float bottom, float top);
    void DrawQuad(const Quad& quad, const Material& material, int pass = 0);
    // A whole mesh, at once, from its own axes to the corners -1 and 1 of the picture.
    void DrawMesh(const std::shared_ptr<Mesh>& mesh, const Matrix4x4& toScreen, const Material& material, int pass = 0);

private:
    struct State;

    std::unique_ptr<State> state_;
};

}  // namespace Engine
