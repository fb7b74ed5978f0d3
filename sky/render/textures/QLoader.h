#pragma once

#include <memory>

#include "sky/render/textures/RawLoader.h"

namespace Tovu::Sky {

// The numbers by which a texture library of the device tells formats, and the application's name for each.
enum class TextureFormat {
    Alpha8 = 1,
    ARGB4444,
    RGB24,
    RGBA32,
    ARGB32,
    RGB565,
    R16,
    DXT1,
    DXT5,
    RGBA4444,
    BGRA32,
    RHalf,
    RGHalf,
    RGBAHalf,
    RFloat,
    RGFloat,
    RGBAFloat,
    YUY2,
    PVRTC_RGB2,
    PVRTC_RGBA2,
    PVRTC_RGB4,
    PVRTC_RGBA4,
    ETC_RGB4,
    EAC_R = 26,
    EAC_RG_SIGNED = 29,
    ETC2_RGB,
    ETC2_RGBA1,
    ETC2_RGBA8,
    ASTC_4x4,
    ASTC_5x5,
    ASTC_6x6,
    ASTC_8x8,
    ASTC_10x10,
    ASTC_12x12,
};

namespace PluginFormatConverter {

// RGBA32 for a number that means nothing.
constexpr TextureFormat SceneFormat(int pluginFormat) {
    constexpr int kFirstAstc = static_cast<int>(TextureFormat::ASTC_4x4);
    constexpr int kAstcSizes = 6;                              // first without alpha, then with it
    if (pluginFormat == 24) return TextureFormat::ETC_RGB4;    // ATC_RGB4
    if (pluginFormat == 25) return TextureFormat::ETC2_RGBA8;  // ATC_RGBA8
    if (pluginFormat == 27 || pluginFormat == 28) return TextureFormat::Alpha8;
    if (pluginFormat >= kFirstAstc && pluginFormat < kFirstAstc + 2 * kAstcSizes) {
        return static_cast<TextureFormat>(kFirstAstc + (pluginFormat - kFirstAstc) % kAstcSizes);
    }
    return pluginFormat >= 1 && pluginFormat < kFirstAstc ? static_cast<TextureFormat>(pluginFormat)
                                                          : TextureFormat::RGBA32;
}

}  // namespace PluginFormatConverter

// The same queue as RawLoader for a texture library of the device, which reads files and fills textures by itself. Its
// textures have all mip levels.
class QLoader : public RawLoader {
public:
    explicit QLoader(std::unique_ptr<IRawLoaderImpl> impl) : RawLoader(std::move(impl), true) {}
};

}  // namespace Tovu::Sky

namespace Tovu::NullImpl {

// For devices without such a library: every file exists, and none can be read.
class QLoaderImpl : public Sky::IRawLoaderImpl {
public:
    bool FileExists(const std::string&) const override { return true; }
    void LoadTextureData(const Sky::TextureLoadItem&, std::function<void(TextureLevel)> loaded) override { loaded({}); }
    void LoadTexture(const std::shared_ptr<Engine::Texture>&, TextureLevel, std::function<void()> filled) override {
        filled();
    }
    TextureLevel LoadTextureDataSynch(const Sky::TextureLoadItem&) override { return {}; }
};

}  // namespace Tovu::NullImpl
