/*
 * Reads the head of a PVR file and finds its pixel type in a table, which gives the format and the
 * bits for each pixel. Parse() stores both, and LevelSize() later turns the bits into the bytes of
 * a level.
 */
#include "sky/render/textures/PVRImage.h"

#include <array>

namespace Tovu::ManagedLoader {
namespace {

using Engine::PixelFormat;

// Places of the head's words.
enum PvrWord { kPvrHeight = 1, kPvrWidth, kPvrFlags = 4, kPvrAlphaMask = 10, kPvrWordCount = 13 };

// By the lowest byte of the flags.
struct PixelType {
    int code;
    int bits;
    PixelFormat format;
    PixelFormat withAlpha;
};

// Each code may stand here only once, because the search in Parse() does not stop at a match.
// Types that make no difference for alpha name the same format twice.
constexpr PixelType kTypes[] = {
    {12, 2, PixelFormat::PvrtcRgb2, PixelFormat::PvrtcRgba2},  // MGLPT_PVRTC2
    {24, 2, PixelFormat::PvrtcRgb2, PixelFormat::PvrtcRgba2},  // OGL_PVRTC2
    {13, 4, PixelFormat::PvrtcRgb4, PixelFormat::PvrtcRgba4},  // MGLPT_PVRTC4
    {25, 4, PixelFormat::PvrtcRgb4, PixelFormat::PvrtcRgba4},  // OGL_PVRTC4
    {18, 32, PixelFormat::Rgba32, PixelFormat::Rgba32},        // OGL_RGBA_8888
    {21, 24, PixelFormat::Rgb24, PixelFormat::Rgb24},          // OGL_RGB_888
    {22, 8, PixelFormat::R8, PixelFormat::R8},                 // OGL_I_8
    {27, 8, PixelFormat::R8, PixelFormat::R8},                 // OGL_A_8
    {32, 4, PixelFormat::Dxt1, PixelFormat::Dxt1},             // D3D_DXT1
    {36, 8, PixelFormat::Dxt5, PixelFormat::Dxt5},             // D3D_DXT5
    {54, 4, PixelFormat::Etc1, PixelFormat::Etc1},             // ETC_RGB_4BPP
};

}  // namespace

void PVRImage::Parse(std::istream& file) {
    std::array<std::uint32_t, kPvrWordCount> head{};
    file.read(reinterpret_cast<char*>(head.data()), sizeof head);
    if (!file) return;
    // The head has the height before the width, while SetSize() takes the width first.
    SetSize(head[kPvrWidth], head[kPvrHeight]);
    for (const PixelType& type : kTypes) {
        // An unknown code matches no row and leaves bitsPerPixel_ and format_ as they were.
        if (type.code != static_cast<int>(head[kPvrFlags] & 0xff)) continue;
        bitsPerPixel_ = static_cast<std::uint64_t>(type.bits);
        format_ = head[kPvrAlphaMask] != 0 ? type.withAlpha : type.format;
    }
}

std::uint64_t PVRImage::LevelSize(std::uint64_t width, std::uint64_t height) const {
    // Multiplies before dividing, since 2 or 4 bits alone would give 0 bytes: 256 x 256 pixels of
    // 4 bits take 32768.
    return width * height * bitsPerPixel_ / 8;
}

}  // namespace Tovu::ManagedLoader
