/*
 * Turns the format numbers of scenes into texture formats, and those into the pixel formats of the
 * engine. A number can pass the first step and still have no counterpart in the second: 25 becomes
 * ETC2_RGBA8, for which PixelFormatOf() returns nothing.
 */
#include "sky/render/textures/QLoader.h"

namespace Tovu::Sky::PluginFormatConverter {

TextureFormat SceneFormat(int number) {
    constexpr int kFirstAstc = static_cast<int>(TextureFormat::ASTC_4x4);
    constexpr int kAstcSizes = 6;                        // first without alpha, then with it
    if (number == 24) return TextureFormat::ETC_RGB4;    // ATC_RGB4
    if (number == 25) return TextureFormat::ETC2_RGBA8;  // ATC_RGBA8
    if (number == 27 || number == 28) return TextureFormat::Alpha8;
    if (number >= kFirstAstc && number < kFirstAstc + 2 * kAstcSizes) {
        // Both runs of six fold onto the first one: kFirstAstc + 8 gives 8 % 6 = 2, the third
        // size.
        return static_cast<TextureFormat>(kFirstAstc + (number - kFirstAstc) % kAstcSizes);
    }
    // Zero, negative numbers and those behind the ASTC runs fall back to RGBA32.
    return number >= 1 && number < kFirstAstc ? static_cast<TextureFormat>(number) : TextureFormat::RGBA32;
}

std::optional<Engine::PixelFormat> PixelFormatOf(TextureFormat format) {
    using Engine::PixelFormat;
    switch (format) {
        case TextureFormat::Alpha8:
            return PixelFormat::R8;
        case TextureFormat::RGB24:
            return PixelFormat::Rgb24;
        case TextureFormat::RGBA32:
            return PixelFormat::Rgba32;
        case TextureFormat::DXT1:
            return PixelFormat::Dxt1;
        case TextureFormat::DXT5:
            return PixelFormat::Dxt5;
        case TextureFormat::PVRTC_RGB2:
            return PixelFormat::PvrtcRgb2;
        case TextureFormat::PVRTC_RGBA2:
            return PixelFormat::PvrtcRgba2;
        case TextureFormat::PVRTC_RGB4:
            return PixelFormat::PvrtcRgb4;
        case TextureFormat::PVRTC_RGBA4:
            return PixelFormat::PvrtcRgba4;
        case TextureFormat::ETC_RGB4:
            return PixelFormat::Etc1;
        // The ASTC sizes end here too, so callers must be ready for an empty result.
        default:
            return std::nullopt;
    }
}

}  // namespace Tovu::Sky::PluginFormatConverter
