#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "engine/render/Changes.h"
#include "engine/render/CompressedPixels.h"
#include "engine/render/Image.h"

namespace Engine {

enum class TextureWrap {
    Repeat,
    Clamp,
    RepeatAcross,  // to the left and right only, as the map of a globe does
};
enum class TextureFilter { Point, Bilinear, Trilinear };

// A picture that materials draw with. Its pixels stay readable; what changes is uploaded with the next drawing, and
// only that part. v = 0 is the bottom row, which also comes first in memory.
class Texture {
public:
    // Transparent black, with one mip level or all of them.
    Texture(int width, int height, PixelFormat format = PixelFormat::Rgba32, bool hasMipLevels = false);
    explicit Texture(Image image, bool hasMipLevels = false);
    virtual ~Texture();
    Texture(const Texture&) = delete;

    // The resource's, with its scale: "clock@2".
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

    int Width() const { return width_; }
    int Height() const { return height_; }
    PixelFormat Format() const { return format_; }
    int Channels() const;
    int MipLevels() const { return static_cast<int>(levels_.size()); }

    TextureWrap Wrap() const { return wrap_; }
    void SetWrap(TextureWrap wrap);
    TextureFilter Filter() const { return filter_; }
    void SetFilter(TextureFilter filter);

    // Whether nothing shines through. Only a texture without transparency or of one pixel is known to be.
    bool IsSolid() const;
    // Whether it is one white pixel.
    bool IsWhite() const { return width_ * height_ == 1 && Pixel(0, 0) == Color{1, 1, 1, 1}; }
    // As the format keeps them; empty for a texture that lives on the graphics side only.
    std::span<const std::uint8_t> Pixels(int level = 0) const;
    // Both ignore what does not fit: a wrong size, a part beyond the edge.
    void SetPixels(std::span<const std::uint8_t> pixels, int level = 0);
    void SetPixels(int x, int y, int width, int height, std::span<const std::uint8_t> pixels);
    // Fills the smaller levels from the full picture. A compressed one loses them: nobody packs them here, and they
    // would show as black.
    void ComputeMipLevels();
    // The first drawing takes the pixels away, and they read as nothing from then on: for large pictures that are only
    // shown. `again` makes the same picture once more, when the graphics side has lost it.
    void GiveAwayPixels(std::function<std::shared_ptr<Texture>()> again) { again_ = std::move(again); }

    // One channel reads as white with that coverage; compressed pixels read as nothing.
    Color Pixel(int x, int y) const;
    // Between the four nearest pixels, wrapped as the texture says.
    Color Sample(Vector2 uv) const;

protected:
    struct OnGraphicsSide {};
    Texture(OnGraphicsSide, int width, int height, PixelFormat format);

private:
    friend class Detail::GpuTexture;

    enum Part : unsigned { kPixels = 1, kSampling = 2 };
    struct Level {
        int width = 0;
        int height = 0;
        std::vector<std::uint8_t> pixels;
        // What the graphics side does not know yet.
        int changedLeft = 0;
        int changedBottom = 0;
        int changedRight = 0;
        int changedTop = 0;
    };
    // The largest one begins with these pixels, whatever is missing is transparent black.
    void AddLevels(std::vector<std::uint8_t> pixels, bool all);
    void MarkChanged(Level& level, int x, int y, int width, int height);
    // Giving back the memory of a large picture takes milliseconds: another thread does it.
    static void Release(std::vector<std::uint8_t> pixels);

    std::string name_;
    int width_ = 0;
    int height_ = 0;
    PixelFormat format_ = PixelFormat::Rgba32;
    TextureWrap wrap_ = TextureWrap::Clamp;
    TextureFilter filter_ = TextureFilter::Bilinear;
    std::vector<Level> levels_;
    std::function<std::shared_ptr<Texture>()> again_;  // none while the pixels stay
    Detail::Changes changed_;
    std::unique_ptr<Detail::GpuTexture> gpu_;
};

// One white pixel.
const std::shared_ptr<Texture>& WhiteTexture();

}  // namespace Engine
